import { Loading } from '../core/loading';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { journeyStore, type TrainingLesson, type TrainingModule } from './journey';
import { academyText } from './journey.texts';

/** Most members change nothing here. */
const sheets = () => loadPart(() => import('./manage/sheets'));

export class ModuleScreenState {
  readonly loading: Loading;

  constructor(readonly page: Page<{ moduleId: number }>) {
    this.loading = new Loading(page);
  }

  start() {
    this.loading.done = !!this.module;
    onSeenAgain(this.page, this.reloadModuleScreen);
    return this.reloadModuleScreen();
  }

  get module(): TrainingModule | undefined {
    return journeyStore.findModule(this.page.props.moduleId);
  }

  reloadModuleScreen() {
    return this.loading.run(
      () => journeyStore.fetchJourney(),
      () => {},
    );
  }

  openLesson({ id, is_unlocked, opens_tomorrow }: TrainingLesson) {
    if (is_unlocked)
      return navigator.push('academy/LessonPlayerScreen', { moduleId: this.page.props.moduleId, lessonId: id });
    showFloatingSnack(academyText(opens_tomorrow ? 'lesson_tomorrow' : 'lesson_locked'));
    return this.reloadModuleScreen();
  }

  async addLesson({ id }: TrainingModule) {
    const lesson = await (await sheets())?.openNewLesson(id);
    if (!lesson) return;
    await this.reloadModuleScreen();
    await (await sheets())?.openLessonMediaEditor(lesson);
    await this.reloadModuleScreen();
  }

  async editLesson(lesson: TrainingLesson, module: TrainingModule) {
    await (await sheets())?.editLesson(lesson, module);
    await this.reloadModuleScreen();
  }

  async editModule(module: TrainingModule) {
    await (await sheets())?.openCourseEditor(module);
    await this.reloadModuleScreen();
  }
}
