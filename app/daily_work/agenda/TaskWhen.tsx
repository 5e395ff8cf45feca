/*
 * Offers a task's day, time and priority as controls that hold no choice themselves: a tap goes up
 * through the callbacks, and the new value comes back in the props. Pills and tiles share one
 * `when`.
 */
import { dateText } from '../../../common/dates';
import look from '../../ui/look.module.css';
import type { Moment } from '../../ui/MomentChoice';
import { MomentTiles } from '../../ui/MomentTiles';
import { Pills } from '../../ui/Pills';
import { Segments } from '../../ui/Segments';
import { type Priority, priorities, slots, slotTimes } from './items';
import { agendaText } from './TodoAgendaScreen.texts';

interface Props {
  when: Moment;
  /**
   * Gets only the field that was tapped, so the caller has to merge it: `{ date }` alone must
   * leave the time as it was.
   */
  onWhen: (changes: Partial<Moment>) => void;
  priority: Priority;
  onPriority: (priority: Priority) => void;
}

/** When a task is due and how much it matters: the usual answers with one tap each. */
export function TaskWhen({ when, onWhen, priority, onPriority }: Props) {
  const now = new Date();
  // Counts calendar days on the phone's clock, and `Date` carries over the month's end: 31 January
  // plus 1 gives 1 February.
  const dayIn = (days: number) => dateText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days));
  return (
    <div class={look.column}>
      <Pills
        options={[
          [dayIn(0), agendaText('is_today')],
          [dayIn(1), agendaText('is_tomorrow')],
        ]}
        value={when.date}
        onValue={(date) => onWhen({ date })}
      />
      <Pills
        options={slots.map((slot) => [slotTimes[slot], `${slotSigns[slot]} ${agendaText(slot)}`] as const)}
        value={when.time}
        onValue={(time) => onWhen({ time })}
      />
      <MomentTiles
        {...when}
        onDate={(date) => onWhen({ date })}
        onTime={(time) => onWhen({ time })}
        dateLabel={agendaText('day')}
        timeLabel={agendaText('time')}
      />
      <Segments
        label={agendaText('priority')}
        options={priorities.map((each) => [each, agendaText(each)] as const)}
        value={priority}
        onValue={onPriority}
      />
    </div>
  );
}

/**
 * Read only while drawing, when the module has loaded, so it can stand below the component.
 */
const slotSigns = { morning: '🌅', afternoon: '☀️', evening: '🌙' };
