/*
 * Holds a usual week's bookable hours, the notice and the days ahead while they are edited. Props
 * are turned into editable values, and `entered` turns these back into what the section editing
 * sends. `save` checks the hours first.
 */
import { availabilityFields, type WeeklyHours } from '../../../common/academy/coachingOffer';
import { two } from '../../../common/dates';
import { type Json, type JsonOf, toIntOrZero, toText } from '../../../common/json';
import type { Page } from '../../core/page';
import { showFailure } from '../../core/snack';
import { coachingText } from './coaching.texts';
import { SectionEditing } from './SectionEditing';

interface Props {
  availability: JsonOf<WeeklyHours>[];
  noticeHours: number;
  daysAhead: number;
}

/**
 * '12' gives 12, while '', '-1' and '1.5' give the fallback.
 */
const wholeOr = (text: string, otherwise: number) => (/^\d+$/.test(text.trim()) ? Number(text) : otherwise);

export class CoachingHoursEditorState {
  slots: WeeklyHours[];
  /**
   * Kept as text, so the field can be empty while someone types.
   */
  notice: string;
  ahead: string;
  readonly editing: SectionEditing;

  constructor(readonly page: Page<Props, true>) {
    const { availability, noticeHours, daysAhead } = page.props;
    this.slots = availability.map(({ weekday, start, end }) => ({
      weekday: toIntOrZero(weekday),
      start: toText(start),
      end: toText(end),
    }));
    this.notice = toText(noticeHours);
    this.ahead = toText(daysAhead);
    this.editing = new SectionEditing(page, 'availability', () => this.entered);
  }

  start() {
    this.editing.keep(this, ['slots', 'notice', 'ahead']);
  }

  get sorted(): WeeklyHours[] {
    // Sorts a copy, but the slots in it are the same objects, so edits made through it reach
    // `slots`.
    return [...this.slots].sort((one, other) => one.weekday - other.weekday || one.start.localeCompare(other.start));
  }

  /** For the day after the last one that has hours. */
  add() {
    // The 0 covers an empty list, which then starts at weekday 1. After 7 it starts again at 1.
    const last = Math.max(0, ...this.slots.map((slot) => slot.weekday));
    this.slots.push({ weekday: last >= 7 ? 1 : last + 1, start: '09:00', end: '12:00' });
  }
  remove(slot: WeeklyHours) {
    this.slots = this.slots.filter((each) => each !== slot);
  }

  isWrong({ start, end }: WeeklyHours): boolean {
    // Compares padded 'HH:MM' as text. Equal times are wrong, and so are hours past midnight, such
    // as 22:00 to 02:00.
    return end <= start;
  }

  /** What three to six means as Ethiopians count the hours; nothing for hours that don't begin in the night. */
  inDaytime({ start, end }: WeeklyHours): Pick<WeeklyHours, 'start' | 'end'> | undefined {
    if (start >= '06:00') return undefined;
    const later = (time: string) => two(Number(time.slice(0, 2)) + 6) + time.slice(2);
    // 03:00 to 06:00 becomes 09:00 to 12:00. An end from 12:00 on stays, so 05:00 to 13:00 becomes
    // 11:00 to 13:00.
    return { start: later(start), end: end < '12:00' ? later(end) : end };
  }

  private get entered(): Json {
    return {
      slots: this.slots,
      notice_hours: wholeOr(this.notice, availabilityFields.notice_hours.usual),
      days_ahead: wholeOr(this.ahead, availabilityFields.days_ahead.usual),
    };
  }

  async save() {
    if (this.slots.some(this.isWrong)) return showFailure(coachingText('wrongHours'));
    await this.editing.postHubAction();
  }
}
