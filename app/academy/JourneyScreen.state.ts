/*
 * Holds the actions and derived values behind the journey page, while the data itself stays in the
 * shared journeyStore. Starting hands the page to the store's server object, and the getters read
 * whatever journey is there, undefined until one is. A tap pushes another page with ids alone or,
 * on a closed training, explains the lock and loads again.
 */
import { navigator } from '../core/navigator';
import type { Page } from '../core/page';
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
  constructor(readonly page: Page) {}

  start() {
    return journeyStore.server.follow(this.page);
  }

  get journey(): TrainingJourney | undefined {
    return journeyStore.journey;
  }

  /** A daily training goes on tomorrow, where nothing else is left for today. */
  get goesOnTomorrow(): boolean {
    // One unlocked, unfinished daily module is enough. Without a journey the optional chain yields
    // undefined, which the double negation turns into false.
    return !!this.journey?.modules.some((module) => module.is_daily && module.is_unlocked && !module.is_complete);
  }

  chooseLeader(id: number) {
    journeyStore.leader = id;
    return journeyStore.server.load();
  }

  openModule(module: TrainingModule) {
    if (module.is_unlocked) return navigator.push('academy/ModuleScreen', { moduleId: module.id });
    showFloatingSnack(lessonLockLabel(module));
    return journeyStore.server.load(); // another phone, or the new day, may have opened it
  }

  openLesson({ module_id, lesson_id }: NextLessonRef) {
    return navigator.push('academy/LessonPlayerScreen', { moduleId: module_id, lessonId: lesson_id });
  }
}
