import type { ComponentType } from 'preact';
import AutoStories from '~icons/ic/round-auto-stories';
import DirectionsRun from '~icons/ic/round-directions-run';
import MenuBook from '~icons/ic/round-menu-book';
import Psychology from '~icons/ic/round-psychology';
import RecordVoiceOver from '~icons/ic/round-record-voice-over';
import School from '~icons/ic/round-school';
import SelfImprovement from '~icons/ic/round-self-improvement';
import type { TraineeTask } from '../../common/daily_work/traineeTasks';

/** For what members tick off each day: trainees their tasks, IBOs their rituals. */
export const taskIcons: Record<TraineeTask | 'affirmation', ComponentType<{ class?: string | undefined }>> = {
  training: School,
  workbook: MenuBook,
  mental_bank: Psychology,
  prayer: SelfImprovement,
  reading: AutoStories,
  sport: DirectionsRun,
  affirmation: RecordVoiceOver,
};
