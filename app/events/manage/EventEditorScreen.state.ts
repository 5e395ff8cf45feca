/*
 * Holds the form in which an event is made or changed, and saves it. The constructor copies the
 * event from the page's props into editable values, or begins with usual ones, and the private
 * getter `event` turns them back into an event with trimmed text and numbers. The start and the
 * sessions are tied: another day shifts the sessions, and editing a session sets the start to the
 * first of them. Submitting runs the local checks, asks about a date that is past, saves the event
 * with its poster, and closes the page with the result.
 */
import { dateText, timeText } from '../../../common/dates';
import { eventFields, isApart } from '../../../common/events/event';
import { namesOf } from '../../../common/fields';
import { toText } from '../../../common/json';
import { phoneDigits } from '../../../common/phones';
import * as shared from '../../../common/sharedWords';
import { askForSum, readSum } from '../../../common/sums';
import { languages } from '../../../common/words';
import { ask } from '../../core/ask';
import { choosePicture } from '../../core/choosePicture';
import { clockInWords, combineDateAndTime, formatShortDate, momentInWords } from '../../core/dates';
import { Edit } from '../../core/Edit';
import { KeptPicture } from '../../core/KeptPicture';
import { keepForm } from '../../core/keepForm';
import { appLanguage, textOf } from '../../core/language';
import { messageOf, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import {
  type EventSession,
  eventClock,
  eventToJson,
  parseTicketEvent,
  parseTicketType,
  removeEventCover,
  saveEvent,
  saveEventChanges,
  type TicketEvent,
  uploadEventCover,
} from '../events';
import { editorText as text } from './EventEditorScreen.texts';
import { showSessionSheet } from './SessionSheet';

/** A ticket type while it is edited. */
export interface TicketTypeRow {
  /**
   * It is 0 until the type has been saved.
   */
  id: number;
  active: boolean;
  name: string;
  /**
   * Kept as typed, so that a half-written sum stays in the field; `findWrong` refuses what
   * `readSum` cannot read.
   */
  price: string;
  /**
   * Blank counts as 100 when the event is put together.
   */
  quantity: string;
  includes: string;
}

/**
 * Callers give only what differs from a blank row that is on sale.
 */
const typeRow = (row: Partial<TicketTypeRow>): TicketTypeRow => ({
  id: 0,
  active: true,
  name: '',
  price: '',
  quantity: '',
  includes: '',
  ...row,
});

/** On the day of `date`, or so many days after it. */
const at = (date: Date, hour: number, minute = 0, days = 0) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, hour, minute);
/**
 * Counts calendar days and not spans of 24 hours, so 9:00 stays 9:00 even when the clocks change
 * in between.
 */
const laterBy = (date: Date, days: number) => at(date, date.getHours(), date.getMinutes(), days);
/**
 * Counts elapsed time, unlike `laterBy`, and may therefore run past midnight; callers cap the
 * result at 23:59 where a session must end on its day.
 */
const hoursAfter = (date: Date, count: number) => new Date(date.getTime() + count * 3_600_000);

/**
 * The id 0 marks a session that has not been saved.
 */
const newSession = (title: string, starts_at: Date, ends_at: Date): EventSession => ({
  id: 0,
  title,
  starts_at,
  ends_at,
  state: 'future',
  actual_start_at: undefined,
  actual_end_at: undefined,
  opens_at: undefined,
});

/** What is usual for an event that begins then: a morning with its afternoon, or the part of the day that is left. */
function usualSessions(begins: Date, language = appLanguage.code): EventSession[] {
  // The language is a parameter so that `pickEventTime` can make the same plan in each language
  // and compare.
  const t = (key: 'morning' | 'afternoon' | 'evening') => text.in(language, key);
  // Three hours on, but still on the same day: a start at 18:00 gives 21:00, one at 22:00 gives
  // 23:59.
  const later = new Date(Math.min(hoursAfter(begins, 3).getTime(), at(begins, 23, 59).getTime()));
  const end = at(begins, 17, 30);
  if (begins >= at(begins, 17)) return [newSession(t('evening'), begins, later)];
  // Lasts until 17:30, or three hours if that is later: a start at 14:00 ends at 17:30, one at
  // 15:00 at 18:00.
  if (begins >= at(begins, 12)) return [newSession(t('afternoon'), begins, later > end ? later : end)];
  // With a start at 9:00 this gives 9:00 to 12:30 and 13:30 to 17:30.
  return [newSession(t('morning'), begins, at(begins, 12, 30)), newSession(t('afternoon'), at(begins, 13, 30), end)];
}
/**
 * Two plans are equal when titles and times are. Ids are left out, so that a saved plan can still
 * match a newly made one.
 */
const planOf = (sessions: EventSession[]) =>
  JSON.stringify(sessions.map(({ title, starts_at, ends_at }) => [title, starts_at, ends_at]));

/**
 * The poster's file is not among these; `start` hands it over separately.
 */
const keptFields = [
  'fields',
  'startsAt',
  'endsAt',
  'maxPerOrder',
  'kind',
  'announce',
  'typeRows',
  'sessions',
  'removeCover',
] as const;
/**
 * These have values or controls of their own. The remaining event fields are plain text and go
 * through `fields` and `type`, so a new field that is not text must be added here.
 */
const chosen = ['starts_at', 'ends_at', 'max_per_order', 'status', 'kind'] as const;
type TextField = Exclude<keyof typeof eventFields, (typeof chosen)[number]>;
const textFields = namesOf(eventFields).filter((name) => !chosen.some((each) => each === name)) as TextField[];

export class EventEditorState {
  fields = Object.fromEntries(textFields.map((field) => [field, ''])) as Record<TextField, string>;
  startsAt: Date;
  endsAt: Date | undefined;
  maxPerOrder = 5;
  kind = 'training';
  /**
   * Goes along only when a new event is saved, not with changes to an existing one.
   */
  announce = true;
  typeRows: TicketTypeRow[] = [];
  sessions: EventSession[] = [];
  readonly poster: KeptPicture;
  /**
   * Counts only while no new poster is chosen, because `cover` looks at the new one first.
   */
  removeCover = false;
  /** What keeps the event from being saved, and at which field. */
  wrong: { at: TextField | TicketTypeRow | 'starts_at' | undefined; text: string } | undefined = undefined;
  readonly saving = new Saving();
  private readonly edit: Edit;

  constructor(readonly page: Page<{ event?: TicketEvent }, TicketEvent>) {
    const { event } = page.props;
    this.poster = new KeptPicture(page);
    // A new event is proposed for a week from today at 9:00.
    this.startsAt = event?.starts_at ?? at(eventClock(), 9, 0, 7);
    this.endsAt = event?.ends_at;
    if (event) {
      for (const field of textFields) this.fields[field] = event[field];
      this.maxPerOrder = event.max_per_order;
      this.kind = event.kind;
      // Only sessions with an id of 1 or more are taken into the form.
      this.sessions = event.sessions.filter(({ id }) => id >= 1);
      this.typeRows = event.types.map(({ id, is_active, name, price, quantity, description }) =>
        typeRow({
          id,
          active: is_active,
          name,
          price: String(price),
          quantity: String(quantity),
          includes: description,
        }),
      );
    } else this.applyDefaultSessions();
    // Gives the form a row to fill in, also when an existing event came without types.
    if (!this.typeRows.length) this.typeRows.push(typeRow({ name: 'Regular', quantity: '100' }));
    // Comes last because the function reads the whole form through `event`, which needs the values
    // set above. It reads them anew at each call.
    this.edit = new Edit(() => eventToJson(this.event));
  }

  /**
   * The name carries the event's id, which keeps the form of one event apart from another's; new
   * events share the name `event_new`. The poster travels as a file, with one function to read it
   * and one to show it again.
   */
  start() {
    const { poster } = this;
    const { event } = this.page.props;
    keepForm(this.page, {
      name: `event_${event?.id ?? 'new'}`,
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: keptFields,
      files: { cover: { hold: () => [poster.file], take: poster.show } },
    });
  }

  /**
   * Typing clears what was wrong at this field, both from the local check and from the last
   * saving, since neither message fits the new text.
   */
  type(field: TextField, typed: string) {
    this.fields[field] = typed;
    if (this.wrong?.at === field) this.wrong = undefined;
    delete this.saving.errors[field];
  }

  /**
   * A clash is worked out afresh at each call and goes before the others, so it shows before
   * anybody submits. Then comes the local check, then the errors of the last saving.
   */
  errorAt(field: keyof typeof eventFields | 'sessions' | 'types'): string {
    if (field === 'starts_at' && this.clash) return this.clash;
    return this.wrong?.at === field ? this.wrong.text : toText(this.saving.errors[field]);
  }

  /** The address of the poster that the event will have. */
  get cover(): string {
    return this.poster.address || (this.removeCover ? '' : (this.page.props.event?.cover_url ?? ''));
  }

  /**
   * The page may have been left while the picture was being chosen, hence the check after the
   * wait.
   */
  async pickEventCover() {
    const file = await choosePicture({ width: 1600, quality: 85 });
    if (file && this.page.shown) this.poster.show(file);
  }

  /**
   * Both steps are needed: the first lets go of a newly chosen picture, the second hides the one
   * the event already had.
   */
  dropCover() {
    this.poster.show(undefined);
    this.removeCover = true;
  }

  /** The sessions keep their time of day when the event moves to another day. */
  pickEventDate(date: string) {
    // Only the day is taken from the picker; the time of day stays. Without a usable result
    // nothing changes.
    const day = combineDateAndTime(date, timeText(this.startsAt));
    if (!day) return;
    // Measured from midnight to midnight, and rounded because a day on which the clocks change has
    // 23 or 25 hours. From the 3rd to the 10th gives 7, and from the 10th back to the 3rd gives
    // -7.
    const days = Math.round((at(day, 0).getTime() - at(this.startsAt, 0).getTime()) / 86_400_000);
    this.startsAt = day;
    // An event without an end stays without one.
    this.endsAt &&= laterBy(this.endsAt, days);
    this.sessions = this.sessions.map((session) => ({
      ...session,
      starts_at: laterBy(session.starts_at, days),
      ends_at: laterBy(session.ends_at, days),
    }));
  }

  /** The usual sessions follow, until somebody has changed them. They keep the language in which they were made. */
  pickEventTime(time: string) {
    const { sessions, startsAt } = this;
    const begins = combineDateAndTime(dateText(startsAt), time) ?? startsAt;
    this.startsAt = begins;
    // Compares with the plan for the old start, which was read before `startsAt` was replaced. A
    // match in some language means nobody has changed the sessions; without one they stay as they
    // are. Ids pass on by place: if a start moves from 9:00 to 14:00, the single afternoon takes
    // the id of the morning.
    const language = languages.find((each) => planOf(sessions) === planOf(usualSessions(startsAt, each)));
    if (language)
      this.sessions = usualSessions(begins, language).map((session, place) => ({
        ...session,
        id: sessions[place]?.id ?? 0,
      }));
  }

  /** Whoever types one o'clock and means the evening, as Ethiopians count, gets one in the night. */
  get evening(): Date | undefined {
    // Adding 18 hours keeps the date: 1:00 becomes 19:00, and 0:30 becomes 18:30. From 6:00 on
    // nothing is suggested.
    const hour = this.startsAt.getHours();
    return hour < 6 ? at(this.startsAt, hour + 18, this.startsAt.getMinutes()) : undefined;
  }

  /**
   * Replaces whatever sessions there are, with titles in the app's present language.
   */
  applyDefaultSessions() {
    this.sessions = usualSessions(this.startsAt);
  }

  /** The door opens by the sessions: who comes when the event is said to begin would be late, or wait before it. */
  get clash(): string {
    const [first] = this.sessions;
    // The first session may begin with the event or up to an hour later. For an event at 9:00, a
    // session at 10:00 is fine, while one at 8:59 or 10:01 clashes.
    const ahead = first ? first.starts_at.getTime() - this.startsAt.getTime() : 0;
    if (!first || (ahead >= 0 && ahead <= 3_600_000)) return '';
    const isThatDay = dateText(first.starts_at) === dateText(this.startsAt);
    return text('clash', { time: (isThatDay ? clockInWords : momentInWords)(first.starts_at) });
  }

  /**
   * Passes the same sessions through, for the sake of the start that `keepSessions` sets.
   */
  beginWithSessions() {
    this.keepSessions(this.sessions);
  }

  moveSessions() {
    // One distance for the whole plan, so lengths and breaks stay the same: with the event at 9:00
    // and the first session at 8:00, each moves an hour later. Without sessions the number is not
    // used.
    const by = this.startsAt.getTime() - (this.sessions[0]?.starts_at.getTime() ?? 0);
    const moved = (date: Date) => new Date(date.getTime() + by);
    this.sessions = this.sessions.map((session) => ({
      ...session,
      starts_at: moved(session.starts_at),
      ends_at: moved(session.ends_at),
    }));
  }

  /** The event begins with its first session. */
  private keepSessions(sessions: EventSession[]) {
    // Sorts the given array in place, so that the first element is the earliest, on which the next
    // line relies.
    this.sessions = sessions.sort((one, other) => one.starts_at.getTime() - other.starts_at.getTime());
    this.startsAt = sessions[0]?.starts_at ?? this.startsAt;
  }

  removeSession(session: EventSession) {
    this.sessions = this.sessions.filter((each) => each !== session);
  }

  /** Opens one of the sessions, or a new one. */
  async editSession(session?: EventSession) {
    const { sessions, startsAt } = this;
    const last = sessions.at(-1)?.ends_at;
    // A new session is proposed an hour after the last one ends: after 17:30 it runs from 18:30 to
    // 21:30, after 21:30 from 22:30 to 23:59.
    const from = last ? hoursAfter(last, 1) : at(startsAt, 9);
    // A session ends on its day.
    const to = Math.min(hoursAfter(from, 3).getTime(), at(from, 23, 59).getTime());
    const proposed = newSession('', from, new Date(to));
    const edited = await showSessionSheet(session ?? proposed, !session);
    if (!edited || !this.page.shown) return;
    // Looked up in the array read before the sheet opened. For a new session the place is the
    // length, where `toSpliced` has nothing to remove and just adds.
    const place = session ? sessions.indexOf(session) : sessions.length;
    // A blank title becomes a numbered one. The number is the place before sorting.
    const named = { ...edited, title: edited.title.trim() || text('session_n', { n: place + 1 }) };
    this.keepSessions(sessions.toSpliced(place, 1, named));
  }

  addTicketTypeRow() {
    // Names follow the number of rows, so the second is proposed as VIP and the third is left
    // blank.
    const name = ['Regular', 'VIP'][this.typeRows.length] ?? '';
    this.typeRows.push(typeRow({ name, quantity: '50' }));
  }

  changeType(row: TicketTypeRow, change: Partial<TicketTypeRow>) {
    // Changes the row itself instead of replacing it, because `wrong.at` and `removeType`
    // recognise a row by identity.
    Object.assign(row, change);
    if (this.wrong?.at === row) this.wrong = undefined;
  }

  removeType(row: TicketTypeRow) {
    this.typeRows = this.typeRows.filter((each) => each !== row);
  }

  /** The rows that have a name. */
  private get types() {
    return this.typeRows.filter(({ name }) => name.trim());
  }

  /**
   * Reports the first problem only, in the order of these checks. Each call that finds one returns
   * a new object, which lets the screen react again to a repeated mistake.
   */
  private findWrong(): typeof this.wrong {
    const { fields, types } = this;
    if (!fields.title.trim()) return { at: 'title', text: text('e_name') };
    if (!types.length) return { at: undefined, text: text('e_types') };
    const [first] = this.sessions;
    if (first && isApart(this.startsAt, first.starts_at)) return { at: 'starts_at', text: this.clash };
    const unreadable = types.find(({ price }) => readSum(price) === undefined);
    if (unreadable) return { at: unreadable, text: `⚠️ ${textOf(askForSum(unreadable.price))}` };
    // A sum of 0 does not count, so an event with only free tickets needs no phone for payment.
    const costs = types.some(({ price }) => readSum(price));
    if (costs && phoneDigits(fields.pay_phone).length < 9) return { at: 'pay_phone', text: text('e_phone') };
    return undefined;
  }

  /** The event as it is saved. */
  private get event(): TicketEvent {
    const { fields, sessions, startsAt, endsAt, maxPerOrder, kind, types } = this;
    const { event } = this.page.props;
    // The trimmed texts come after the parsed ones and replace them. The fallbacks let a
    // half-filled form be read too: an unreadable price becomes 0 here, though `findWrong` stops
    // it before saving.
    return {
      ...parseTicketEvent(fields),
      ...(Object.fromEntries(textFields.map((field) => [field, fields[field].trim()])) as typeof fields),
      id: event?.id ?? 0,
      status: event?.status ?? 'published',
      starts_at: startsAt,
      ends_at: endsAt,
      max_per_order: maxPerOrder,
      kind,
      sessions,
      types: types.map(({ id, name, includes, price, quantity, active }) => ({
        ...parseTicketType({ id, name: name.trim(), description: includes.trim(), is_active: active }),
        price: readSum(price) ?? 0,
        quantity: quantity ? Number(quantity) : 100,
      })),
    };
  }

  /** An event that is over before it is made is mostly a slip. */
  private async isDateMeant(): Promise<boolean> {
    const { startsAt, sessions, page } = this;
    // Today's event is not over before 23:59, and a session that ends later pushes this further.
    const ends = Math.max(at(startsAt, 23, 59).getTime(), ...sessions.map(({ ends_at }) => ends_at.getTime()));
    // True for a new event as well, whose props hold no start to compare with. An old event whose
    // start is untouched is saved without the question.
    const isNew = startsAt.getTime() !== page.props.event?.starts_at.getTime();
    if (!isNew || ends > eventClock().getTime()) return true;
    const isMeant = await ask({
      title: text('past_title'),
      text: text('past_text', { date: formatShortDate(startsAt) }),
      no: text('past_no'),
      yes: text('past_yes'),
      kind: 'primary',
    });
    // Closing the question without an answer counts as no.
    return isMeant === true && page.shown;
  }

  async submitEventEditor() {
    this.wrong = this.findWrong();
    if (this.wrong) return showFloatingSnack(this.wrong.text);
    if (!(await this.isDateMeant())) return;
    const { page } = this;
    let saved: TicketEvent | undefined;
    const accepted = await this.saving.run(async () => {
      const { event: before } = page.props;
      const { file } = this.poster;
      // Does nothing while the form shows a poster, or when the event has none to remove.
      const remove = ({ id, cover_url }: TicketEvent, sending = {}) =>
        this.cover || !cover_url ? undefined : removeEventCover(id, cover_url, sending);
      // Not awaited yet, because the poster's request is given this promise as `after`. A new
      // event takes its file along in the same call.
      const saving = before
        ? saveEventChanges(before.id, this.edit)
        : saveEvent(this.event, this.announce, this.edit, file);
      const sending = { client_id: this.edit.clientId, after: saving };
      const poster =
        before && (file ? uploadEventCover(before.id, file, before.cover_url, sending) : remove(before, sending));
      poster?.catch(() => {}); // told below, unless the event itself has failed
      // A failure here ends the run and leaves the page open; only what follows is forgiven.
      const { event, message } = await saving;
      // Set before the poster is awaited, so that the page can still answer with the event if the
      // poster fails.
      saved = event;
      // In the place of a warning that an earlier try may have left.
      if (page.shown) showFloatingSnack(message.includes('📣') ? message : textOf(shared.signedSaved));
      try {
        // A new one may have its poster from an earlier try, whose answer was lost.
        saved = (await (before ? poster : remove(event))) ?? event;
      } catch (error) {
        // The event is saved by now, so a failed poster is told but does not keep the page from
        // closing.
        showFloatingSnack(text('e_poster', { why: messageOf(error) }));
      }
    });
    if (accepted && page.shown) page.close(saved);
  }
}
