export { openCourseEditor } from './CourseEditor';
export { openLessonMediaEditor } from './LessonMediaEditor';
export { openNewLesson } from './NewLesson';
