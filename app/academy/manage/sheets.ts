export { openCourseEditor } from './CourseEditor';
export { editLesson } from './editLesson';
export { openLessonMediaEditor } from './LessonMediaEditor';
export { openNewLesson } from './NewLesson';
