import { Loading } from '../core/loading';
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { journeyStore, type NextLessonRef, type TrainingJourney, type TrainingModule } from './journey';
import { academyText } from './journey.texts';

/** Why a training is still closed. */
export function lessonLockLabel({ lock_reason, lock_text }: TrainingModule): string {
  if (lock_reason === 'rank') return academyText('lock_rank_msg', { r: lock_text });
  if (lock_reason === 'prereq') return academyText('lock_prereq_msg', { t: lock_text });
  return academyText('lesson_locked');
}

export class JourneyScreenState {
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    // What was read last is there at once.
    this.loading.done = !!journeyStore.journey;
    onSeenAgain(this.page, this.loadJourneyScreen);
    return this.loadJourneyScreen();
  }

  get journey(): TrainingJourney | undefined {
    return journeyStore.journey;
  }

  /** A daily training goes on tomorrow, where nothing else is left for today. */
  get goesOnTomorrow(): boolean {
    return !!this.journey?.modules.some((module) => module.is_daily && module.is_unlocked && !module.is_complete);
  }

  loadJourneyScreen() {
    return this.loading.run(
      () => journeyStore.fetchJourney(),
      () => {},
    );
  }

  chooseLeader(id: number) {
    journeyStore.leader = id;
    return this.loadJourneyScreen();
  }

  openModule(module: TrainingModule) {
    if (module.is_unlocked) return navigator.push('academy/ModuleScreen', { moduleId: module.id });
    showFloatingSnack(lessonLockLabel(module));
    return this.loadJourneyScreen(); // another phone, or the new day, may have opened it
  }

  openLesson({ module_id, lesson_id }: NextLessonRef) {
    return navigator.push('academy/LessonPlayerScreen', { moduleId: module_id, lessonId: lesson_id });
  }
}
