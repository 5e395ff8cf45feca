/*
 * Holds what the page of one prospect shows and sends its changes to the server. Data comes in two
 * ways, a full read by loadProspectDetail and the answer to a change handed to follow; both end in
 * applyDetailResponse, which swaps the shown objects for new ones. An owner starts from the row
 * the list already holds, so the page can be drawn before the first answer. The constructor only
 * fills and subscribes; start must follow it to load and to hook up the typed note. Methods are
 * passed on as bare functions, so they need an instance whose methods are bound.
 */
import { toDate, wallClock } from '../../../common/clock';
import { isObject, type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { firstName } from '../../../common/names';
import type { Channel } from '../../../common/phones';
import type { Language } from '../../../common/words';
import { ApiException, apiGet } from '../../core/api';
import { formatShortDateTime } from '../../core/dates';
import { Edit, momentEdit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { appLanguage } from '../../core/language';
import { newest } from '../../core/lastAnswers';
import { Loading, messageOf, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onArrivedLate } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { onLifeCycle } from '../../platform/lifeCycle';
import { showMomentSheet } from '../../ui/MomentSheet';
import { contactProspect } from '../contacting';
import { noteText } from '../NoteSheet';
import { showOutcomeSheet } from '../OutcomeSheet';
import {
  fetchProspectActivity,
  lastOwnProspects,
  onProspectAction,
  postProspectActivity,
  prospectFromJson,
} from '../prospects';
import { detailText } from './ProspectDetailScreen.texts';

interface Props {
  id: number;
}

interface MessageTemplate {
  title: string;
  text: string;
  /** Speaks of what this prospect has told. */
  personal: boolean;
}

/** Everything about one prospect. It answers with true when something was changed. */
export class ProspectDetailScreenState {
  /**
   * This class assigns these fields as whole new values and does not alter them in place; code
   * added here should keep to that.
   */
  static readonly replaced = [
    'prospect',
    'presentation',
    'counts',
    'timeline',
    'listed',
    'templates',
    'advice',
  ] as const;

  // The server's own objects, read leniently where they are shown.
  prospect: Json = {};
  presentation: Json | undefined = undefined;
  counts: Json = {};
  timeline: Json[] = [];
  presentationLink = '';
  /** The same prospect as lists hold it; there for its owner only. */
  listed: Json | undefined = undefined;
  readonly loading: Loading;
  /** Changes under way. */
  busy = 0;

  /**
   * The page, the note sheet and keepForm share this one object, so its fields are changed and the
   * object itself stays.
   */
  readonly note = { text: '', pinned: false };
  /**
   * Reads the note at the moment it is asked for, with the body trimmed: ' Likes football ' goes
   * out as 'Likes football' while the field keeps its spaces.
   */
  private readonly noteEdit = new Edit(() => ({ body: this.note.text.trim(), pinned: this.note.pinned }));
  readonly noteSaving = new Saving();

  templates: MessageTemplate[] = [];
  missingFields: string[] = [];
  /**
   * An index into personalTemplates, not into templates.
   */
  selectedTemplate = 0;
  templateLanguage: Language = appLanguage.code;
  readonly templatesLoading: Loading;

  advice: Json | undefined = undefined;
  adviceIsAi = false;
  readonly advising = new Saving();

  constructor(readonly page: Page<Props, true>) {
    this.loading = new Loading(page);
    this.templatesLoading = new Loading(page);
    // Subscribed before anything loads, and let go when the page closes.
    page.onClose(onProspectAction((detail) => this.follow(detail)));
    // What the list knows is there at once; the rest follows.
    const listed = lastOwnProspects().rows.find(({ id }) => id === page.props.id);
    if (!listed) return;
    // The list row names some things differently: its appointment_date serves as both appointment
    // and next_followup_at, and its intake_answers as intake. Without this the header and the
    // follow-up card would stay empty until the server answers.
    const { appointment_date: appointment, intake_answers: intake } = listed;
    this.listed = listed;
    this.prospect = { ...listed, is_mine: true, appointment, next_followup_at: appointment, intake };
  }

  start() {
    // Coming back to the app reads again, as things may have changed while it was in the
    // background.
    this.page.onClose(onLifeCycle((state) => state === 'resumed' && void this.loadProspectDetail()));
    onArrivedLate(this.page, this.loadProspectDetail);
    const { id, noteEdit: edit, noteSaving: saving, note: state } = this;
    // The id in the name keeps one draft per prospect, so a note typed for one does not turn up on
    // another.
    keepForm(this.page, { name: `note_${id}`, edit, saving, state });
    void this.loadProspectDetail();
  }

  get id(): number {
    return this.page.props.id;
  }
  get name(): string {
    return toText(this.prospect.full_name);
  }
  get firstName(): string {
    return firstName(this.name);
  }
  /** Those above the owner read, and write notes. */
  get isMine(): boolean {
    // Anything but a plain true counts as not mine, so the owner's buttons stay away until the
    // prospect is known.
    return this.prospect.is_mine === true;
  }
  get next(): Date | undefined {
    return toDate(this.prospect.next_followup_at);
  }

  async loadProspectDetail() {
    // Not awaited: the templates have a Loading of their own, and neither request holds up the
    // other.
    void this.loadMessageTemplates();
    await this.loading.run(
      () => newest('/v1/prospect', () => fetchProspectActivity(this.id)),
      this.applyDetailResponse,
    );
  }

  private applyDetailResponse(answer: Json) {
    // Must be read before the prospect is replaced, or there would be nothing to compare with.
    // Times are compared as numbers because two Date objects are never equal by identity.
    const before = this.next?.getTime();
    // An answer without a prospect keeps the one that is shown, while the fields below are emptied
    // when they are missing.
    if (isObject(answer.prospect)) this.prospect = answer.prospect;
    // During the first load done is still false, and loadProspectDetail has just asked for the
    // templates, so they are not asked for twice.
    if (this.loading.done && this.next?.getTime() !== before) {
      // Both name the appointment.
      this.advice = undefined;
      void this.loadMessageTemplates();
    }
    this.presentation = isObject(answer.presentation) ? answer.presentation : undefined;
    this.counts = toObject(answer.counts);
    this.timeline = toObjects(answer.timeline);
    this.presentationLink = toText(answer.presentation_link);
    this.listed = isObject(answer.listed) ? answer.listed : undefined;
  }

  /** Shows what a change has led to, and tells the opener that there was one. */
  private follow(detail: Json) {
    // Answers about other prospects arrive here too, as the subscription is not tied to an id.
    if (detail.prospect.id !== this.id) return;
    this.applyDetailResponse(detail);
    this.page.answer = true;
    if (this.busy > 1) void this.loadProspectDetail(); // it may know nothing of another one that has arrived before
  }

  /** Sends one change; it throws when the server did not accept. */
  async send(body: Json): Promise<Json> {
    // A count and not a flag, since changes may overlap: with two under way the first to end
    // leaves 1, and the page still shows that it is busy.
    this.busy++;
    try {
      // The await matters: without it finally would lower the count while the request is still
      // running.
      return await postProspectActivity(body);
    } finally {
      this.busy--;
    }
  }

  /** For changes with one tap: it says how they went. */
  private async act(body: Json, done = '') {
    // Failures end here, so callers may leave the promise alone. Without a text for done, success
    // is silent, as with toggleNotePin.
    try {
      await this.send(body);
      if (done) this.tell(done);
    } catch (error) {
      showFailure(`${this.name}: ${messageOf(error)}`);
      // Another phone has changed it meanwhile: here it is, to be looked at again.
      if (error instanceof ApiException && error.statusCode === 409) void this.loadProspectDetail();
    }
  }

  private tell(message: string) {
    if (this.page.shown) showFloatingSnack(message, { seconds: 2 });
  }

  /**
   * Only the owner's contact carries the prospect's id; for others it stays undefined.
   */
  contact(channel: Channel, message = '') {
    const { phone, email } = this.prospect;
    const reachable = {
      id: this.isMine ? this.id : undefined,
      fullName: this.name,
      phone: toText(phone),
      email: toText(email),
    };
    return contactProspect(this.page, reachable, channel, message);
  }

  recordOutcome() {
    return showOutcomeSheet(this.id, this.name);
  }

  setProspectHeat(heat: string, label: string) {
    const { heat: shown, heat_manual: isManual } = this.prospect;
    // Tells the server what this page showed before the tap. A warm that was set by hand gives {
    // heat: 'warm' }, a computed one gives { heat: 'auto' }. With heat_manual unknown this is
    // false, and spreading false adds nothing.
    const was = isManual !== undefined && { was: { heat: isManual === true ? shown : 'auto' } };
    return this.act({ action: 'heat', id: this.id, heat, ...was }, `✓ ${label}`);
  }

  async scheduleFollowUp() {
    // The sheet itself sends the change through save; the moment it returns is used only for the
    // message.
    const next = await showMomentSheet(`⏰ ${detailText('followup')}`, this.name, {
      now: this.next,
      save: momentEdit('next_at', this.next, (changes) => this.send({ action: 'followup', id: this.id, ...changes })),
    });
    if (next) this.tell(`⏰ ${formatShortDateTime(next)}`);
  }

  clearFollowUp() {
    // An empty next_at takes the appointment away, while was names the one this page showed.
    const was = { next_at: this.next && wallClock(this.next) };
    return this.act({ action: 'followup', id: this.id, next_at: '', was }, detailText('cleared'));
  }

  sendNote(): Promise<Json> {
    return this.noteEdit.add((note) => this.send({ action: 'note', id: this.id, ...note }));
  }

  /** What was typed stays until the server has it. */
  async addProspectNote() {
    // Taken before the wait because the field stays open for typing. If 'and tea' is added while
    // 'Likes football' is being sent, only the sent part is cut out afterwards.
    const { text } = this.note;
    if (await this.noteSaving.run(this.sendNote)) {
      this.note.text = this.note.text.replace(text, ''); // what was added meanwhile stays
      this.note.pinned = false;
      this.tell(noteText('saved'));
    } else if (this.noteSaving.error) showFailure(this.noteSaving.error);
  }

  toggleNotePin({ id, pinned }: Json) {
    return this.act({ action: 'note_update', note_id: toIntOrZero(id), pinned: pinned !== true });
  }

  async editInfo() {
    if (!this.listed) return;
    // The form starts from the list's row, whose field names differ from those of the detail
    // answer; without that row there is nothing to edit.
    const prospect = prospectFromJson(this.listed);
    if (!(await navigator.push('prospects/ProspectFormScreen', { prospect }))) return;
    this.page.answer = true;
    await this.loadProspectDetail();
  }

  async loadMessageTemplates(lang = this.templateLanguage) {
    await this.templatesLoading.run(
      () => apiGet('/v1/prospect/activity.php', { action: 'templates', id: this.id, lang }),
      ({ templates, missing }) => {
        // Set only together with the texts, so after a failure the chosen language still matches
        // the messages shown.
        this.templateLanguage = lang;
        this.templates = toObjects(templates).map(({ title, text, personal }) => ({
          title: toText(title),
          text: toText(text),
          personal: personal === true,
        }));
        this.missingFields = Array.isArray(missing) ? missing.map(String) : [];
        // A new set may be shorter: with index 2 and two personal messages left, the choice goes
        // back to the first.
        if (this.selectedTemplate >= this.personalTemplates.length) this.selectedTemplate = 0;
      },
    );
  }
  get personalTemplates(): MessageTemplate[] {
    return this.templates.filter(({ personal }) => personal);
  }

  /** A failure leaves earlier advice as it is. */
  async requestAiAdvice() {
    await this.advising.run(async () => {
      const answer = await postProspectActivity({ action: 'ai', id: this.id }, { thinks: true });
      // An answer without advice changes nothing, and the label is set only along with the advice
      // it belongs to.
      if (!isObject(answer.ai)) return;
      this.advice = answer.ai;
      this.adviceIsAi = answer.is_ai === true;
    });
    if (this.advising.error && this.page.shown) showFailure(this.advising.error);
  }
}
