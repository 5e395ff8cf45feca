/*
 * Runs the page of a single training module: it finds the module in the shared journey store,
 * opens its lessons and starts the editing sheets. No copy of the module is kept here, so once a
 * sheet is done the store is loaded again and the getter then yields the fresh module.
 */
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { showFloatingSnack } from '../core/snack';
import { journeyStore, type TrainingLesson, type TrainingModule } from './journey';
import { academyText } from './journey.texts';

/** Most members change nothing here. */
const sheets = () => loadPart(() => import('./manage/sheets'));

export class ModuleScreenState {
  constructor(readonly page: Page<{ moduleId: number }>) {}

  start() {
    return journeyStore.server.follow(this.page);
  }

  get module(): TrainingModule | undefined {
    return journeyStore.findModule(this.page.props.moduleId);
  }

  openLesson({ id, is_unlocked, opens_tomorrow }: TrainingLesson) {
    if (is_unlocked)
      return navigator.push('academy/LessonPlayerScreen', { moduleId: this.page.props.moduleId, lessonId: id });
    showFloatingSnack(academyText(opens_tomorrow ? 'lesson_tomorrow' : 'lesson_locked'));
    // The lock may have been lifted since the last load, so the store is read again after the
    // notice.
    return journeyStore.server.load();
  }

  async addLesson({ id }: TrainingModule) {
    const lesson = await (await sheets())?.openNewLesson(id);
    // Also ends here when the sheets could not be had.
    if (!lesson) return;
    // Lists the new lesson before its media are edited; the load at the end brings the media.
    await journeyStore.server.load();
    await (await sheets())?.openLessonMediaEditor(lesson);
    await journeyStore.server.load();
  }

  async editLesson(lesson: TrainingLesson, module: TrainingModule) {
    await (await sheets())?.editLesson(lesson, module);
    await journeyStore.server.load();
  }

  async editModule(module: TrainingModule) {
    await (await sheets())?.openCourseEditor(module);
    await journeyStore.server.load();
  }
}
