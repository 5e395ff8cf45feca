/*
 * Checks what becomes of work when the network is gone, an answer is lost or the phone ends the
 * app midway. A test opens a phone against one test server, does something while `fetch` is held
 * back, starts another phone on the first one's store, and asks the database whether the work
 * stands there once. `forms` holds what is typed and sent, `taps` what is done in one go, and
 * table tests run through both. The tests share one database and run in order, so they clear or
 * name their rows apart, and one of them counts rows that an earlier one left.
 */
import { expect, test, vi } from 'vitest';
import { each } from '../common/fields';
import type { Row } from '../server/core/database';
import { addMember } from '../server/core/members';
import { columns, type Sql, sql, valuesOf } from '../server/core/sql';
import { startTestServer } from '../server/core/testServer';
import type { Form } from './core/Form';
import { startPhone, storeAfterEnd, withoutAnswers } from './core/testPhone';
import type { ChatRoom } from './messenger/chatRecords';

type Work = () => Promise<unknown>;
/**
 * Vitest moves `vi.mock` above the imports, so what its factory uses at once has to be made by
 * `vi.hoisted`, which moves along with it.
 */
const pickPicture = vi.hoisted(() => vi.fn());
vi.mock('./platform/pictures', () => ({ pickPicture }));
// Whatever asks for a confirmation gets a yes, so no case stops at a question.
vi.mock('./core/ask', () => ({ ask: async () => true }));
/**
 * Says no unless a test decides otherwise: what is sent again then counts as the same thing. Being
 * a mock, it also shows whether the question came up at all.
 */
const asked = vi.hoisted(() => vi.fn(async () => false));
vi.mock('./core/askWhetherAnother', () => ({ askWhetherAnother: asked }));
vi.mock('./platform/pause', () => ({ pause: async () => {} }));
/** What fails is tried again soon. */
const nextTry = (_: number, end: number) => new Promise((next) => setTimeout(() => next(Date.now() < end), 5));
// Only `nextTry` is replaced, the rest of the module stays real. It waits 5 ms and then says
// whether the end is still ahead, so repeated attempts neither slow the tests down nor go on past
// their limit.
vi.mock('./platform/network', async (load) => ({ ...(await load<object>()), nextTry }));
// Who is asked for a moment chooses the same one at once.
const chosen = vi.hoisted(() => new Date('2031-03-05T19:00'));
// `save` is called at once with `chosen`, so an action that asks for a time goes on as if it had
// been picked. The cases then look for exactly that moment in the database.
vi.mock('./ui/MomentSheet', () => ({
  showMomentSheet: (_: string, __: string, { save }: { save: (at: Date) => unknown }) => save(chosen),
}));
// Opening a mail or phone app is said to have worked, which the cases that contact somebody need
// to go on.
vi.mock('./core/contacting', async (load) => ({ ...(await load<object>()), openChannel: async () => true }));

/** A sheet for one text that has opened. */
const textSheet = vi.hoisted(() => ({}) as { form: Form<{ text: string }>; save: Work });
/**
 * Instead of drawing a sheet, this keeps the form and the save it was given, so that a case can
 * fill in and send them itself. `Object.assign` writes into the same hoisted object each time: it
 * holds the sheet opened last, and a case must read it after opening its own.
 */
const openTextSheet = async (_: unknown, form: object, save: Work) => void Object.assign(textSheet, { form, save });
vi.mock('./ui/TextSheet', () => ({ showTextSheet: openTextSheet }));
const scriptSheet = vi.hoisted(() => ({}) as { form: Form<{ title: string }>; save: Work });
const openScript = async (_: unknown, __: string, form: object, save: Work) =>
  void Object.assign(scriptSheet, { form, save });
vi.mock('./outreach/scripts/sheets', () => ({ showScriptEditor: openScript }));
const askSheet = vi.hoisted(() => ({}) as { send: Work });
const openAskSheet = async (_: unknown, send: Work) => void Object.assign(askSheet, { send });
vi.mock('./academy/qna/AskSheet', () => ({ showAskSheet: openAskSheet }));

/**
 * One server and one database for all tests below. Rows stay from one test to the next unless a
 * test removes them.
 */
const { address, database } = await startTestServer();
/**
 * The imports stand in a function, so `startPhone` decides when they are loaded. Their exports are
 * spread into one object, in which the later of two equal names would win. Given the store of an
 * earlier phone, this is the same phone after a new start; without one it is a phone that knows
 * nothing yet.
 */
const phoneOf = (name: string, store?: object) =>
  startPhone(
    address,
    name,
    async () => ({
      ...(await import('./core/api')),
      ...(await import('./core/leftSaves')),
      ...(await import('./core/saves')),
      ...(await import('./core/keepForm')),
      ...(await import('./core/loading')),
      ...(await import('./core/page')),
      ...(await import('./prospects/form/ProspectFormScreen.state')),
      ...(await import('./prospects/detail/ProspectDetailScreen.state')),
      ...(await import('./prospects/OutcomeSheet.state')),
      ...(await import('./prospects/prospects')),
      ...(await import('./prospects/contacting')),
      ...(await import('./prospects/list/actions')),
      ...(await import('./prospects/list/ProspectsScreen.state')),
      ...(await import('./prospects/list/ProspectSheet.state')),
      ...(await import('./daily_work/agenda/TodoAgendaScreen.state')),
      ...(await import('./daily_work/agenda/items')),
      ...(await import('./daily_work/calendar/StrategicCalendarScreen.state')),
      ...(await import('./daily_work/calendar/calendarService')),
      ...(await import('./daily_work/reports/TraineeDailyReportScreen.state')),
      ...(await import('./daily_work/reports/IboDailyReportScreen.state')),
      ...(await import('./growth/goals/GoalSettingScreen.state')),
      ...(await import('./growth/goals/GoalsScreen.state')),
      ...(await import('./growth/habits/HabitsScreen.state')),
      ...(await import('./growth/journey/Journey90Screen.state')),
      ...(await import('../common/growth/routines')),
      ...(await import('./growth/dreams/DreamForm.state')),
      ...(await import('./growth/dreams/dreams')),
      ...(await import('./home/dreams')),
      ...(await import('./account/ProfilePhoto')),
      ...(await import('./account/profile_hub/HubItemEditor.state')),
      ...(await import('./account/profile_hub/profileHub')),
      ...(await import('./outreach/communication_hub/CommunicationHubScreen.state')),
      ...(await import('./outreach/viral/CommentsSheet')),
      ...(await import('./outreach/social/PostComposer')),
      ...(await import('./events/manage/EventEditorScreen.state')),
      ...(await import('./events/event/ExpenseSheet')),
      ...(await import('./calls/live/LiveSessionForm.state')),
      ...(await import('./academy/manage/calls')),
      ...(await import('./academy/journey')),
      ...(await import('./academy/qna/QnaScreen.state')),
      ...(await import('./daily_work/focus/focusLog')),
      ...(await import('./home/RecognitionChannel.state')),
      ...(await import('./network/LegSettingsScreen.state')),
      ...(await import('./network/ranks/MyRankScreen.state')),
      ...(await import('./outreach/social/usage')),
      ...(await import('./events/buy/BuyTicketScreen.state')),
      ...(await import('./events/event/CashTicketSheet')),
      ...(await import('./events/events')),
      ...(await import('./outreach/viral/NewPostSheet.state')),
      ...(await import('./account/EditProfileScreen.state')),
      ...(await import('./academy/coaching/CoachingDaysOffEditor')),
      ...(await import('./academy/coaching/CoachingHoursEditor.state')),
      ...(await import('./academy/coaching/CoachingServicesEditor.state')),
      ...(await import('./academy/coaching/PayoutAccountsEditor')),
      ...(await import('./academy/manage/LessonWordsEditor')),
      ...(await import('./core/Edit')),
      ...(await import('./growth/dreams/DreamDetailScreen.state')),
      ...(await import('./home/ContentAccessCard.state')),
      ...(await import('./library/documents/documents')),
      ...(await import('./network/ranks/ChangeRankSheet.state')),
      ...(await import('./network/ranks/RankRequestsScreen.state')),
      ...(await import('./outreach/communication_hub/CampaignAssistScreen.state')),
      ...(await import('./account/profile_hub/HubChange')),
      ...(await import('./core/session')),
      ...(await import('./core/snack')),
      ...(await import('./account/SettingsPage.state')),
      ...(await import('./calls/call/call')),
      ...(await import('./calls/voice/voice')),
      ...(await import('./calls/live/liveSessions')),
      ...(await import('./outreach/gate/visitors')),
      ...(await import('./outreach/orders/orders')),
      ...(await import('./outreach/scripts/ScriptsLibraryScreen.state')),
      ...(await import('./messenger/messengerApi')),
      ...(await import('./messenger/groups/GroupInfoScreen.state')),
      ...(await import('./growth/mental_bank/mentalBank')),
    }),
    store,
  );
type Phone = Awaited<ReturnType<typeof phoneOf>>;

/** A form in which a word can be written and sent; where that word is stored, and for whom. */
interface Case {
  /**
   * Handle of the member who is logged in; the tests take "ibo" when it is missing.
   */
  who?: string;
  /**
   * Table and column with a dot between them, as `wordsIn` and `clear` split it.
   */
  column: string;
  /** Finds one row once "Dehna" has its file. */
  hasFile?: Sql;
  /** What is there before the form opens. */
  make?(phone: Phone): Promise<any>;
  /**
   * Fills in all but the word. It is called a second time after a new start, so it has to cope
   * with a form that already holds its draft. `write` replaces the word and may be called again;
   * `send` does what the form's button does.
   */
  open(phone: Phone, made: any): Promise<{ write(word: string): unknown; send: Work }>;
  /** What has arrived is signed: nobody changes it any more. */
  isSigned?: boolean;
  /** What was typed since the last save is not there after a new start. */
  hasNoDraft?: boolean;
}
/** As the last row of a sheet, which keeps what is written above it, and closes once that is saved. */
function inSheet({ Page }: Phone, { form, save }: { form: Form<any>; save: Work }): Work {
  const page = new Page({});
  form.keepOn(page);
  // The page counts as closed only if the save gave something truthy. After a failed one it stays
  // open, as the sheet would.
  return async () => (await form.saving.run(save)) && page.closed();
}
/**
 * A piece of SQL, not a number: it can stand in any statement or among the values of `add`, and
 * the database looks the member up when that statement runs.
 */
const idOf = (handle: string) => sql`(select id from members where handle = ${handle})`;
const sheet = { shown: true, close() {}, onClose() {} } as never;
/**
 * The same moment as `chosen`, written as the fields of a form. Several cases enter this one and
 * compare the column with the other, so the two have to change together.
 */
const inAYear = { date: '2031-03-05', time: '19:00' };
const picture = (name: string) => new File([Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')], name);

/**
 * The keys are more than titles: tests and cases look some of them up by name, such as
 * `forms.task`. The order counts too, because the test that counts ticket types relies on the
 * event the last of the event cases left.
 */
const forms: Record<string, Case> = {
  prospect: {
    column: 'prospects.full_name',
    async open({ open, ProspectFormScreenState }) {
      const state = await open(ProspectFormScreenState, {});
      state.type('phone', '0911556613');
      state.choose({ gender: 'F', appointment: inAYear });
      return { write: (word) => state.type('full_name', word), send: state.saveProspectForm };
    },
  },
  'note about a prospect': {
    column: 'prospect_entries.body',
    async open({ open, ProspectDetailScreenState }) {
      // The lowest id gives the same prospect each time, so the form that is opened after a new
      // start is the one to which the draft belongs.
      const own = await database.row(sql`
        select p.id from prospects p join members m on m.id = owner_id where handle = 'ibo' order by p.id limit 1`);
      const state = await open(ProspectDetailScreenState, { id: own?.id });
      return { write: (word) => (state.note.text = word), send: state.addProspectNote };
    },
  },
  task: {
    column: 'tasks.title',
    async open({ open, TodoAgendaScreenState }) {
      const state = await open(TodoAgendaScreenState, {});
      return { write: state.typeTitle, send: state.addTodoTask };
    },
  },
  'calendar entry': {
    column: 'calendar_entries.title',
    async open({ open, StrategicCalendarScreenState, calendarService, Saving }) {
      const state = await open(StrategicCalendarScreenState, {});
      return {
        write: (word) => (state.draft.title = word),
        // The calendar's sheet is not opened here, so its call is made directly, within a `Saving`
        // of its own.
        send: () =>
          // biome-ignore lint/complexity/useLiteralKeys: only the sheet is given it
          new Saving().run(() => calendarService.createCalendarEvent({ ...state.draft, ...inAYear }, state['edit'])),
      };
    },
  },
  'life goal': {
    column: 'life_goals.title',
    async open(phone) {
      const state = await phone.open(phone.GoalSettingScreenState, {});
      const form = state.newLifeGoal('health');
      // The save is bound to this one form object, so what `write` puts into its fields later is
      // what goes out.
      const save = () => state.createLifeGoal(form);
      return { write: (word) => (form.fields.title = word), send: inSheet(phone, { form, save }) };
    },
  },
  habit: {
    column: 'habit_challenges.new_habit',
    async open({ open, HabitsScreenState }) {
      const state = await open(HabitsScreenState, {});
      state.plan.oldHabit = 'Late';
      return { write: (word) => (state.plan.newHabit = word), send: state.createHabitChallenge };
    },
  },
  'journey’s routine': {
    who: 'trainee',
    column: 'journey_routines.name',
    hasNoDraft: true,
    async open({ open, Journey90ScreenState, customRoutine }) {
      const state = await open(Journey90ScreenState, {});
      // Writing replaces the whole list of routines by a single one, so the table gets one row
      // with the word and not the usual routines beside it.
      return { write: (word) => (state.routines = [customRoutine(word)]), send: state.lockRoutineBlueprint };
    },
  },
  'start of the journey': {
    column: 'journeys.signature',
    isSigned: true,
    async open({ open, Journey90ScreenState }) {
      const state = await open(Journey90ScreenState, {});
      // The goals and both checks are filled in before the signature, which is the word of this
      // case. The checks are flipped one after the other, each awaited.
      for (const key of ['target_rank', 'target_bonus', 'target_ibo'] as const) state.written.enter({ [key]: '20' });
      for (const check of ['material_ready', 'schedule_set'] as const) await state.flipCheck(check);
      return { write: (word) => state.written.enter({ signature: word }), send: state.startJourney };
    },
  },
  dream: {
    column: 'dreams.title',
    async open({ open, DreamFormState }) {
      const state = await open(DreamFormState, { sheet, dream: undefined });
      return { write: (word) => (state.title = word), send: state.save };
    },
  },
  'dream with two photos and a film': {
    column: 'dreams.title',
    hasFile: sql`select from dreams where title = 'Dehna' and cardinality(images) = 2 and video = ''`,
    async open({ open, DreamFormState }) {
      const state = await open(DreamFormState, { sheet, dream: undefined });
      for (const name of ['one.png', 'two.png']) state.photos.push({ path: '', file: picture(name), address: name });
      // Five million bytes that do not go along after a new start: the query above expects both
      // photos and still an empty `video`.
      state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
      return { write: (word) => (state.title = word), send: state.save };
    },
  },
  'new photo and name of a dream': {
    column: 'dreams.title',
    hasFile: sql`select from dreams where title = 'Dehna' and cardinality(images) = 1`,
    // The dream is stored under another title first. The case is then about a change to it, and
    // "Dehna" can be found only once that change has arrived.
    make: async ({ apiPost, parseDream }) =>
      parseDream((await apiPost('/v1/dream/create.php', { title: 'Before' })).data),
    async open({ open, DreamFormState }, dream) {
      const state = await open(DreamFormState, { sheet, dream });
      state.photos.push({ path: '', file: picture('one.png'), address: 'one' });
      return { write: (word) => (state.title = word), send: state.save };
    },
  },
  'work of the portfolio': {
    column: 'portfolio_items.title',
    async open({ open, HubItemEditorState, readHubItem }) {
      const state = await open(HubItemEditorState, { item: readHubItem({ kind: 'book' }) });
      return { write: (word) => (state.title = word), send: state.form.save.bind(state.form) };
    },
  },
  campaign: {
    who: 'leader',
    column: 'campaigns.text',
    async open({ open, CommunicationHubState }) {
      const state = await open(CommunicationHubState, {});
      state.chooseChannel('whatsapp');
      if (!state.allSelected) state.selectAll();
      const send = async () => {
        void state.confirmAndSendCampaign().catch(() => {}); // the page that follows needs a browser
        // Over means that the message was emptied or that an error stands. With "Dehna" in it and
        // no error the value is true and the wait goes on; after 25 seconds it ends without
        // failing, and the test's own look into the database decides.
        const isOver = () => expect(state.message && !state.sending.error).toBeFalsy();
        await vi.waitFor(isOver, 25_000).catch(() => {});
      };
      return { write: (word) => (state.message = word), send };
    },
  },
  'post for elsewhere': {
    column: 'social_posts.text',
    async open(phone) {
      const state = await phone.open(phone.PostComposerState, {});
      // The state names its save `savePostDraft`, while `inSheet` wants `form` and `save`.
      const send = inSheet(phone, { ...state, save: state.savePostDraft });
      return { write: (word) => (state.draft.text = word), send };
    },
  },
  'event with its poster': {
    who: 'leader',
    column: 'events.title',
    hasFile: sql`select from events where title = 'Dehna' and cover like '%.png'`,
    async open({ open, EventEditorState }) {
      const state = await open(EventEditorState, {});
      // Lines up one picture for the next pick only, so it has to come before the call that picks.
      // A pick that nothing was lined up for gets undefined.
      pickPicture.mockResolvedValueOnce(picture('poster.png'));
      await state.pickEventCover();
      return { write: (word) => state.type('title', word), send: state.submitEventEditor };
    },
  },
  'new poster and name of an event': {
    who: 'leader',
    column: 'events.title',
    hasFile: sql`select from events where title = 'Dehna' and cover like '%.png'`,
    async make({ fetchEvents, fetchEvent, saveEvent }) {
      const [first] = await fetchEvents();
      // Saves the fields of the first event once more with id 0 and hands on what the server gives
      // back, so the case changes that one.
      return (await saveEvent({ ...(await fetchEvent(first?.id ?? 0)), id: 0 }, false)).event;
    },
    async open({ open, EventEditorState }, event) {
      const state = await open(EventEditorState, { event });
      pickPicture.mockResolvedValueOnce(picture('poster.png'));
      await state.pickEventCover();
      return { write: (word) => state.type('title', word), send: state.submitEventEditor };
    },
  },
  'name of an event that loses its poster': {
    who: 'leader',
    column: 'events.title',
    hasFile: sql`select from events where title = 'Dehna' and cover is null`,
    async make(phone) {
      // Begins with what the case above makes and gives it a poster, so that there is one to drop.
      // The other case is found by its key, which has to stay the same.
      const event = await forms['new poster and name of an event']?.make?.(phone);
      return phone.uploadEventCover(event.id, picture('poster.png'), '');
    },
    async open({ open, EventEditorState }, event) {
      const state = await open(EventEditorState, { event });
      // The poster is dropped in the form only; the query looks for `cover is null` beside the new
      // title, so both changes have to arrive.
      state.dropCover();
      return { write: (word) => state.type('title', word), send: state.submitEventEditor };
    },
  },
  event: {
    who: 'leader',
    column: 'events.title',
    async open({ open, EventEditorState }) {
      const state = await open(EventEditorState, {});
      return { write: (word) => state.type('title', word), send: state.submitEventEditor };
    },
  },
  'event’s expense': {
    who: 'leader',
    column: 'event_expenses.title',
    async open(phone) {
      const event = await database.row(sql`
        select e.id from events e join members m on m.id = leader_id where handle = 'leader' limit 1`);
      const state = await phone.open(phone.ExpenseState, { eventId: event?.id, expense: undefined });
      const send = inSheet(phone, state);
      state.form.fields.amount = '500';
      return { write: (word) => (state.form.fields.title = word), send };
    },
  },
  'live session': {
    who: 'leader',
    column: 'live_sessions.topic',
    async open({ open, LiveSessionFormState }) {
      const state = await open(LiveSessionFormState, { livekitAvailable: true });
      Object.assign(state, { now: false, startTime: inAYear });
      return { write: (word) => (state.topic = word), send: state.submitLiveSession };
    },
  },

  'struggle with a habit': {
    column: 'habit_struggles.text',
    make: beginHabit,
    async open({ open, HabitsScreenState }) {
      const state = await open(HabitsScreenState, {});
      return { write: (word) => (state.struggle = word), send: state.sendHabitStruggle };
    },
  },
  'reply about a habit': {
    who: 'leader',
    column: 'habit_struggles.reply',
    // A struggle needs a challenge it belongs to, so a habit is begun for the other member first;
    // the leader then replies to the row that comes back.
    make: async () =>
      one(sql`
        insert into habit_struggles (challenge_id, day, text) values (${await beginHabit()}, 1, 'Hard') returning id`),
    async open(phone, struggle) {
      // The reply has to be asked for first: that call fills `textSheet`. Fields read before it
      // would belong to whichever sheet was opened last.
      await (await phone.open(phone.HabitsScreenState, {})).replyToTeamHabit(struggle);
      const { fields } = textSheet.form;
      return { write: (word) => (fields.text = word), send: inSheet(phone, textSheet) };
    },
  },
  'answer to a question': {
    who: 'leader',
    column: 'questions.answer',
    make: () =>
      one(sql`
        insert into questions (user_id, question, category, is_public, leader_id)
        values (${idOf('ibo')}, 'Who helps?', 'general', true, ${idOf('leader')}) returning id`),
    async open(phone, question) {
      await (await phone.open(phone.QnaScreenState, {})).answerQuestion(question);
      const { fields } = textSheet.form;
      return { write: (word) => (fields.text = word), send: inSheet(phone, textSheet) };
    },
  },
  'name of a leg': {
    column: 'leg_settings.team_name',
    hasNoDraft: true,
    async open({ open, LegSettingsScreenState }) {
      const { typeName, save } = await open(LegSettingsScreenState, { leg: 2 });
      return { write: typeName, send: save };
    },
  },
  'ticket order with its receipt': {
    column: 'ticket_orders.buyer_name',
    async open({ open, TicketPurchaseState }) {
      const state = await open(TicketPurchaseState, { code: 'GEBEYA26' });
      // A form opened again may hold all this from its draft. The switch is set only if it is
      // still on, and a reference that is there is kept, so the order that is sent again bears the
      // one it had. A new form takes its reference from the clock, which differs from order to
      // order.
      if (state.isForMe) state.setForMe(false);
      state.typeReference(state.payReference || `PAID${Date.now()}`);
      state.receipt.show(picture('receipt.png'));
      return { write: (name) => state.typeHolder(0, { name, phone: '0911223344' }), send: state.submitTicketPurchase };
    },
  },
  'post with its photo': {
    who: 'leader',
    column: 'posts.description',
    async open({ open, NewPostState }) {
      const state = await open(NewPostState, { sheet });
      pickPicture.mockResolvedValueOnce(picture('post.png'));
      await state.pickViralPhoto();
      state.title = 'News';
      return { write: (word) => (state.description = word), send: state.submitNewPost };
    },
  },
  'daily report': {
    column: 'daily_reports.challenges',
    async open({ open, IboDailyReportScreenState }) {
      const { form, saveIboDailyReport } = await open(IboDailyReportScreenState, {});
      return { write: (challenges) => form.enter({ challenges }), send: saveIboDailyReport };
    },
  },
  'trainee’s daily report': {
    who: 'trainee',
    column: 'daily_reports.question',
    async open({ open, TraineeDailyReportScreenState }) {
      const { form, saveTraineeDailyReport } = await open(TraineeDailyReportScreenState, {});
      return { write: (question) => form.enter({ question }), send: saveTraineeDailyReport };
    },
  },
  'outcome of a call': {
    column: 'prospect_entries.body',
    make: () => prospect('Called'),
    async open(phone, id) {
      const state = await phone.open(phone.OutcomeSheetState, { id, channel: 'call' });
      const send = inSheet(phone, { ...state, save: state.submitOutcome });
      Object.assign(state.entered, { result: 'thinking', next: inAYear });
      return { write: (word) => (state.entered.note = word), send };
    },
  },
  'sale for cash': {
    who: 'leader',
    column: 'ticket_orders.buyer_name',
    make: async ({ fetchEvent }) => fetchEvent((await one(sql`select id from events where code = 'GEBEYA26'`)).id),
    async open({ open, CashTicketState, Saving }, event) {
      // The types are handed over beside the event, from the event that `make` has fetched whole.
      const state = await open(CashTicketState, { event, types: event.types, close() {} });
      const write = (name: string) => Object.assign(state.holders[0] as object, { name });
      return { write, send: () => new Saving().run(state.issue) };
    },
  },
  script: {
    column: 'sales_script_texts.title',
    async open(phone) {
      // Asking for the editor fills `scriptSheet`, from which the fields and the save are then
      // taken.
      await (await phone.open(phone.ScriptsLibraryState, {} as never)).editScript();
      const { fields } = scriptSheet.form;
      return { write: (word) => (fields.title = word), send: inSheet(phone, scriptSheet) };
    },
  },
  'question to the leader': {
    column: 'questions.question',
    async open({ open, QnaScreenState, Saving }) {
      const state = await open(QnaScreenState, {});
      await state.askQuestion();
      // Read after `askQuestion`, which puts the `send` of this very question there.
      const { send } = askSheet;
      return { write: (word) => (state.question.text = word), send: () => new Saving().run(send) };
    },
  },
  'lesson’s title': {
    who: 'leader',
    column: 'academy_lesson_texts.title',
    make: async ({ saveNewLesson, fetchLessonWords }) => {
      // The module is written straight into the table, the lesson through the app, because only
      // its words are what the case changes. The title "Before" keeps the search for "Dehna" empty
      // until the change arrives.
      const id = await saveNewLesson(await add('academy_modules', { owner_id: idOf('leader') }), { title: 'Before' });
      return { id, ...(await fetchLessonWords(id)) };
    },
    async open({ open, LessonWordsEditorState }, lesson) {
      const state = await open(LessonWordsEditorState, { ...lesson, sheet });
      return { write: (word) => (state.words.en.title = word), send: state.save };
    },
  },
  'coach’s service': {
    who: 'leader',
    column: 'coaching_services.title',
    async open({ open, CoachingServicesEditorState }) {
      const state = await open(CoachingServicesEditorState, { services: [] });
      // With no services given, the editor has to offer a draft of its own at place 0; without one
      // `Object.assign` would throw on undefined.
      return { write: (word) => Object.assign(state.drafts[0] as object, { title: word }), send: state.save };
    },
  },
  profile: {
    column: 'members.country',
    async open({ open, EditProfileScreenState }) {
      const state = await open(EditProfileScreenState, {});
      return { write: (country) => state.form.enter({ country }), send: state.saveEditedProfile };
    },
  },
};

/**
 * Gives the words as a list and not as a yes or no, so that something saved twice shows as two
 * entries. "tasks.title" becomes the table `tasks` and the column `title`, and whatever begins
 * with `start` counts.
 */
const wordsIn = async (column: string, start: string) => {
  const [table = '', name = ''] = column.split('.');
  const rows = await database.rows(sql`
    select ${columns([name])} as word from ${columns([table])} where ${columns([name])} like ${`${start}%`}`);
  return rows.map(({ word }) => word);
};
/** For what another case has written there. */
const clear = (column: string, start: string) => {
  // The condition is the same as in `wordsIn`, so what is cleared here is just what the other
  // would have found. The rows of `members` are needed to log in, so there only the column is
  // emptied.
  const [table = '', name = ''] = column.split('.');
  const found = sql`where ${columns([name])} like ${`${start}%`}`;
  return database.rows(
    table === 'members' // they stay
      ? sql`update members set ${columns([name])} = '' ${found}`
      : sql`delete from ${columns([table])} ${found}`,
  );
};

/** Words arrive, but no files. */
function withoutUploads() {
  // The real `fetch` is taken before it is replaced; afterwards the name would lead back to the
  // replacement, which would call itself without end.
  const { fetch } = globalThis;
  return vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation((...call) => (call[1]?.body instanceof FormData ? new Promise(() => {}) : fetch(...call)));
}

test.each(Object.entries(forms))(
  'a %s that was saved without a network is there, once, after the phone has ended the app, and is not offered again',
  async (_, { who = 'ibo', column, hasFile, make, open }) => {
    // Several cases write to the same column, such as the ones on `events.title`. What an earlier
    // one left would count as a second copy.
    await clear(column, 'Dehna');
    const before = await phoneOf(who);
    const form = await open(before, await make?.(before));
    form.write('Dehna');
    // What is sent never comes back; then the app is gone.
    const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
    // Not awaited, because its answer never comes.
    void form.send();
    // Waits until the save is written down among what has no answer yet. Ending the app before
    // that would test something else.
    await vi.waitFor(() => expect(before.unanswered.kept).not.toEqual([]));
    await new Promise((resolve) => setTimeout(resolve, 250)); // its draft follows
    network.mockRestore();
    // Nothing may have arrived yet, or the find further down would prove nothing about the second
    // start.
    expect(await wordsIn(column, 'Dehna')).toEqual([]);
    const after = await phoneOf(who, before.store);
    // Sent twice on purpose: the second round must find nothing left to do. If the first had not
    // crossed its work off, this could store it once more.
    await after.sendLeft();
    await after.sendLeft();
    expect(await wordsIn(column, 'Dehna')).toEqual(['Dehna']);
    // Nothing waits any more, and the word stands nowhere in the store, so the draft has gone too
    // and the form will not offer it again.
    expect([after.unanswered.kept, JSON.stringify(after.store).includes('Dehna')]).toEqual([[], false]);
    if (hasFile) expect(await database.rows(hasFile)).toHaveLength(1);
    // What there can be only one of makes room for the next test.
    await database.rows(sql`delete from prospects where full_name = 'Dehna'`);
    await database.rows(sql`delete from journeys`);
    await database.rows(sql`delete from journey_routines`);
  },
  30_000,
);

// In these two cases the words would get through but the file does not. What is left on the phone
// is then the form itself, and the next start has to bring both.
test.each(['new poster and name of an event', 'new photo and name of a dream'])(
  'a %s of which the file was still on its way is whole after a new start, and not offered again',
  async (name) => {
    const { who = 'ibo', column, hasFile, make, open } = forms[name] as Case;
    await clear(column, 'Dehna');
    const before = await phoneOf(who);
    const form = await open(before, await make?.(before));
    form.write('Dehna');
    const network = withoutUploads();
    void form.send();
    // `isForm` tells that the form as a whole is kept and not only one request. Compared with a
    // list of one, this also says that nothing else is waiting.
    await vi.waitFor(() => expect(before.unanswered.kept).toMatchObject([{ isForm: true }]));
    await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
    network.mockRestore();
    const after = await phoneOf(who, before.store);
    await after.sendLeft();
    // The query asks for the title and the file together, so a row with new words and no picture
    // does not pass.
    expect(await database.rows(hasFile as Sql)).toHaveLength(1);
    expect([after.unanswered.kept, JSON.stringify(after.store).includes('Dehna')]).toEqual([[], false]);
  },
);

/** Something done in a sheet or with one tap, and the query that finds one row once it is done. */
interface Tap {
  who?: string;
  /**
   * Without a network it may never finish, so the test does not wait for it. What a case does one
   * after the other has to be started without waiting for an answer that needs the server's
   * writing.
   */
  run(phone: Phone): Promise<unknown>;
  /**
   * Selects no columns, so each row found arrives as an empty object and "done, once" reads
   * `[{}]`. For a deletion the query is turned round: `select where not exists` gives that one row
   * when the thing is gone and none while it is there.
   */
  stands: Sql;
}
/** What lies on every phone. */
const always = ['phone_key', 'auth_token', 'app_language', 'last_member', 'notification_plan'];

const ibo = idOf('ibo');
/**
 * Rows are given this time of change, so that what a case does to them afterwards is the newer.
 */
const anHourAgo = sql`now() - interval '1 hour'`;
/** Somebody in the member’s list, with an appointment today. */
const prospect = async (full_name: string): Promise<number> =>
  (
    await database.row(sql`
      insert into prospects (owner_id, full_name, email, next_at, notes, updated_at)
      values (${ibo}, ${full_name}, 'hawi@example.org', now() + interval '1 minute', 'Met at church', ${anHourAgo})
      returning id`)
  )?.id;
const recordOf = async ({ fetchWholeProspect }: Phone, name: string) => fetchWholeProspect(await prospect(name));
const sheetOf = async (phone: Phone, name: string) => {
  const opened = await recordOf(phone, name);
  const list = await phone.open(phone.ProspectsScreenState, {});
  return phone.open(phone.ProspectSheetState, { list, opened, close() {} });
};
const task = (title: string) =>
  database.rows(
    sql`insert into tasks (member_id, title, due_at, updated_at) values (${ibo}, ${title}, now(), ${anHourAgo})`,
  );
const entry = (title: string) =>
  database.rows(sql`
    insert into calendar_entries (member_id, title, at, is_event, reminder, is_global)
    values (${ibo}, ${title}, now(), true, false, false)`);
/** Adds a row, and gives its number. */
const add = async (table: string, row: Row): Promise<number> => {
  // The names are taken once and used for both lists, so that the values stand in the order of
  // their columns. A value may itself be SQL, such as `idOf('leader')`.
  const names = Object.keys(row);
  const added = sql`insert into ${columns([table])} (${columns(names)}) values (${valuesOf(row, names)}) returning id`;
  return (await one(added)).id;
};
const lifeGoal = { member_id: ibo, area: 'health', horizon: 5, target_date: '2031-03-05' };
const event = { ...each(['description', 'venue', 'pay_phone', 'pay_name', 'pay_note'], () => ''), code: 'DELETED' };
const someday = { starts_at: chosen, max_per_order: 5, kind: 'event', status: 'draft' };
/** What such a thing is in the agenda. */
const inAgenda = async ({ open, TodoAgendaScreenState }: Phone, add: (name: string) => unknown, name: string) => {
  // The row is written before the state opens, so that it is among the items read then. The item
  // is found by its title, for which an appointment shows the person's name.
  await add(name);
  const state = await open(TodoAgendaScreenState, {});
  return { state, item: state.items.find(({ title }) => title === name) as (typeof state.items)[number] };
};
/** A chat, after all are as if they had never been opened. */
const roomOf = async ({ fetchRooms }: Phone) => {
  // Undoes what other cases have muted or read, so that the result can only come from the case at
  // hand. The chat chosen has a last message: with a `last_id` of 0 there would be nothing to mark
  // as read.
  await database.rows(sql`update chat_members set muted = false, read_id = 0 where member_id = ${ibo}`);
  return (await fetchRooms()).rooms.find(({ last_id }) => last_id) as ChatRoom;
};

/**
 * For rows that have to be there. A missing one is not reported here but at the first column that
 * is read from it.
 */
const one = async (row: Sql) => (await database.row(row)) as Row;

/** The member's newest, so the current one. */
async function beginHabit(): Promise<number> {
  // It starts today, so day 1, which the cases check in, is the current one.
  const habit = await database.row(sql`
    insert into habit_challenges (member_id, old_habit, new_habit, started_on, created_at)
    values (${idOf('ibo')}, 'Late', 'Early', current_date, now()) returning id`);
  return habit?.id;
}

/** It runs for the fifth day, with the usual routines. */
async function beginJourney() {
  await database.rows(sql`delete from journeys`);
  await database.rows(sql`delete from journey_routines`);
  // Four days back makes today the fifth, counting the first: days 2 and 3, which a case
  // completes, are already past. Journey and routines are removed first, so that this row is the
  // member's only one.
  await database.rows(sql`insert into journeys (member_id, started_on) values (${idOf('ibo')}, current_date - 4)`);
  await database.rows(sql`
    insert into journey_routines (member_id, place, routine_key, name, icon_key, color_key, target_count)
    values (${idOf('ibo')}, 0, 'invite', 'Invite', 'mail', 'blue', 3)`);
}

/** Removes a row of the member's, in which that column says "Deleted". */
function deletion(column: string, row: Row, remove: (phone: Phone, id: number) => unknown, who = 'ibo'): Tap {
  const [table = '', name = ''] = column.split('.');
  return {
    who,
    // The row is made directly in the database and only its removal goes through the app, so that
    // is what the missing network holds back. The query looks at the whole table: no other row may
    // say "Deleted" in that column, or the case could not pass.
    run: async (phone) => remove(phone, await add(table, { ...row, [name]: 'Deleted' })),
    stands: sql`select where not exists (select from ${columns([table])} where ${columns([name])} = 'Deleted')`,
  };
}

/**
 * A case that does several things at once leaves several saves waiting. Its query then asks for
 * all of them together, so a lost one, a doubled one or one that undoes another leaves the query
 * without its row.
 */
const taps: Record<string, Tap> = {
  'outcome of a call': {
    async run({ open, OutcomeSheetState }) {
      const state = await open(OutcomeSheetState, { id: await prospect('Outcome'), channel: 'call' });
      // One call changes two tables: the appointment stands with the person and the note in the
      // history. The query joins them, so half of it is not enough.
      Object.assign(state.entered, { result: 'appointment', next: inAYear, note: 'Likes tea' });
      await state.submitOutcome();
    },
    stands: sql`
      select from prospects p join prospect_entries on prospect_id = p.id
      where full_name = 'Outcome' and next_at = ${chosen} and body like '%Likes tea'`,
  },
  contact: {
    // The count has to be 1 after two rounds of sending; a contact counted again would make it 2.
    run: async (phone) => phone.contactProspect({ shown: true }, await recordOf(phone, 'Contact'), 'email'),
    stands: sql`select from prospects where full_name = 'Contact' and contact_count = 1`,
  },
  'prospect on hold': {
    // The pattern wants the old note and exactly one more line below it. A hold that was carried
    // out twice would add a second line, and one that replaced the notes would lose the first.
    run: async (phone) => phone.holdProspect(await recordOf(phone, 'Hold')),
    stands: sql`
      select from prospects where full_name = 'Hold' and status = 'hold' and notes ~ '^Met at church\n[^\n]+$'`,
  },
  'prospect’s follow-up': {
    async run({ open, ProspectDetailScreenState }) {
      const state = await open(ProspectDetailScreenState, { id: await prospect('Follow-up') });
      await state.loadProspectDetail();
      // The time is asked for in a sheet, which answers with `chosen` at once.
      await state.scheduleFollowUp();
    },
    stands: sql`select from prospects where full_name = 'Follow-up' and next_at = ${chosen}`,
  },
  'prospect’s status, appointment and notes': {
    async run(phone) {
      const { record, notes, saveSheetNotes } = await sheetOf(phone, 'Several');
      notes.text = 'Has a shop';
      const status = phone.changeStatus(record, 'registered');
      // Three changes to one person start together, none waiting for another's answer. The query
      // wants all three in one row, so none may bring back an old value of a field that another
      // has changed.
      await Promise.all([status, phone.rescheduleAppointment(record), saveSheetNotes()]);
    },
    stands: sql`
      select from prospects
      where full_name = 'Several' and next_at = ${chosen} and status = 'registered' and notes = 'Has a shop'`,
  },
  'note for a prospect’s history': {
    run: async (phone) => (await sheetOf(phone, 'Note')).addActivityNote('Has a car'),
    stands: sql`select from prospect_entries where body = 'Has a car'`,
  },
  'deleted prospect': {
    run: async ({ deleteProspectRequest }) => deleteProspectRequest(await prospect('Delete')),
    stands: sql`select where not exists (select from prospects where full_name = 'Delete')`,
  },
  'kept appointment': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, prospect, 'Kept');
      await state.toggleTodoItem(item);
    },
    stands: sql`select from prospects where full_name = 'Kept' and done_from is not null`,
  },
  'appointment put off until tomorrow': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, prospect, 'Tomorrow');
      // The call gives back a function, which does the work. The appointment was a minute away, so
      // one that lies more than 20 hours ahead can only have been put off.
      await state.postponeToTomorrow(item)();
    },
    stands: sql`select from prospects where full_name = 'Tomorrow' and next_at > now() + interval '20 hours'`,
  },
  'appointment taken off the agenda': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, prospect, 'Off');
      // An appointment is a person's, so taking it off the agenda puts that person on hold and
      // deletes nobody. The same call for a task, further down, removes the row.
      await state.removeTodoItem(item)();
    },
    stands: sql`select from prospects where full_name = 'Off' and status = 'hold'`,
  },
  'done task': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, task, 'Tick');
      await state.toggleTodoItem(item);
    },
    stands: sql`select from tasks where title = 'Tick' and completed_at is not null`,
  },
  'task at another time': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, task, 'Move');
      // First the item, then the time: the inner function is what a sheet for choosing the moment
      // would call.
      await state.reschedule(item)(chosen);
    },
    stands: sql`select from tasks where title = 'Move' and due_at = ${chosen}`,
  },
  'deleted task': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, task, 'Remove');
      await state.removeTodoItem(item)();
    },
    stands: sql`select where not exists (select from tasks where title = 'Remove')`,
  },
  'done entry of the calendar': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, entry, 'Entry');
      // For an entry of the calendar the tick is a row in a table of its own, while a task carries
      // its time of completion itself.
      await state.toggleTodoItem(item);
    },
    stands: sql`select from calendar_ticks join calendar_entries e on e.id = entry_id where title = 'Entry'`,
  },
  'muted chat': {
    run: async (phone) => phone.setRoomFlag((await roomOf(phone)).id, 'mute'),
    stands: sql`select from chat_members where member_id = ${ibo} and muted`,
  },
  'chat that was read': {
    async run(phone) {
      const { id, last_id } = await roomOf(phone);
      await phone.markRead(id, last_id);
    },
    stands: sql`select from chat_members where member_id = ${ibo} and read_id > 0`,
  },
  'deleted note about a prospect': {
    async run({ open, ProspectDetailScreenState }) {
      const id = await prospect('With note');
      const note_id = await add('prospect_entries', { prospect_id: id, author_id: ibo, type: 'note', body: 'Wrong' });
      // The note is written directly, so only its deletion is on its way. The person has no other
      // entries, and the query can ask for none at all.
      await (await open(ProspectDetailScreenState, { id })).send({ action: 'note_delete', note_id });
    },
    stands: sql`select from prospects p where full_name = 'With note' and not exists (
      select from prospect_entries where prospect_id = p.id)`,
  },
  'deleted entry of the calendar': deletion(
    'calendar_entries.title',
    { member_id: ibo, at: chosen, is_event: true, reminder: false, is_global: false },
    ({ calendarService }, id) => calendarService.deleteCalendarEvent(String(id)),
  ),
  'deleted life goal': deletion('life_goals.title', lifeGoal, async ({ open, GoalSettingScreenState }, id) =>
    (await open(GoalSettingScreenState, {})).deleteLifeGoal(id),
  ),
  'progress of a life goal': {
    async run({ open, GoalSettingScreenState, Edit }) {
      const fields = { priority: 1, progress: 0 };
      // The edit is given a function and not a copy, so it sees whatever `fields` holds when it
      // asks; here it is made at 0 and the progress goes to 50 afterwards.
      const edit = new Edit(() => fields);
      fields.progress = 50;
      const id = await add('life_goals', { ...lifeGoal, title: 'Half' });
      await (await open(GoalSettingScreenState, {})).editLifeGoal(id, edit);
    },
    stands: sql`select from life_goals where title = 'Half' and progress = 50`,
  },
  'deleted dream': deletion(
    'dreams.title',
    { member_id: ibo },
    async ({ open, DreamDetailScreenState, parseDream }, id) =>
      (await open(DreamDetailScreenState, { dream: parseDream({ id }) })).deleteDream(),
  ),
  // Events, outreach, account
  'deleted event': deletion(
    'events.title',
    { ...event, ...someday, leader_id: idOf('leader') },
    ({ deleteEvent }, id) => deleteEvent(id),
    'leader',
  ),
  'deleted folder': deletion(
    'document_folders.name',
    { owner_id: idOf('leader') },
    ({ documentsService }, id) => documentsService.deleteFolder(String(id), 0),
    'leader',
  ),
  'file that was renamed and moved': {
    who: 'leader',
    async run({ documentsService }) {
      const owner_id = idOf('leader');
      const [from, to] = [
        await add('document_folders', { owner_id, name: 'From' }),
        await add('document_folders', { owner_id, name: 'To' }),
      ];
      const file = { folder_id: from, uploader_id: owner_id, name: 'Old.pdf', path: '/old.pdf', extension: 'pdf' };
      const id = String(await add('documents', { ...file, kind: 'pdf', lang: 'all' }));
      // Not awaited: its answer never comes, and the move would not begin. Renaming and moving are
      // two saves about one file, and the query wants the new name in the new folder.
      void documentsService.updateFile(id, { name: 'New.pdf', was: { name: 'Old.pdf' } });
      await documentsService.moveDocument({ id, folder_id: String(from) } as never, String(to));
    },
    stands: sql`
      select from documents d join document_folders f on f.id = folder_id where d.name = 'New.pdf' and f.name = 'To'`,
  },
  'deleted work of the portfolio': deletion(
    'portfolio_items.title',
    { member_id: ibo, place: 0, kind: 'book' },
    async ({ open, HubItemEditorState, readHubItem }, id) =>
      (await open(HubItemEditorState, { item: readHubItem({ id, kind: 'book' }) })).form.delete(),
  ),
  'visitor’s status': {
    async run({ postToGate }) {
      const visitor = { member_id: ibo, full_name: 'Visitor', phone: '0911000001', lang: 'am' };
      const id = await add('presentation_visitors', visitor);
      // `was` says what the phone knew before the change, and the values match the row as it was
      // just made.
      await postToGate('status', { id, status: 'thinking', notes: 'Likes tea', was: { status: 'new', notes: '' } });
    },
    stands: sql`
      select from presentation_visitors where full_name = 'Visitor' and status = 'thinking' and notes = 'Likes tea'`,
  },
  'live session that has ended': {
    who: 'leader',
    async run({ postSessionEnd }) {
      const session = { host_id: idOf('leader'), type: 'Broadcast', topic: 'Ended', description: '', status: 'live' };
      await postSessionEnd(await add('live_sessions', { ...session, scheduled_at: anHourAgo, started_at: anHourAgo }));
    },
    stands: sql`select from live_sessions where topic = 'Ended' and status = 'ended'`,
  },
  'no to an order': {
    who: 'leader',
    async run({ fetchTicketOrders, rejectingTicketOrder }) {
      // The order gets a reference by which it can be found in the list. This case takes the
      // newest one that is pending and the yes further down takes the oldest, so that the two do
      // not reach for the same order.
      const { event_id } = await one(sql`
        update ticket_orders set pay_ref = 'MISSING' where id = (
          select max(o.id) from ticket_orders o join events e on e.id = event_id join members m on m.id = leader_id
          where o.status = 'pending' and handle = 'leader')
        returning event_id`);
      const { items } = await fetchTicketOrders(event_id, 'pending');
      await rejectingTicketOrder(items.find(({ pay_ref }) => pay_ref === 'MISSING') as (typeof items)[0])({
        reason: 'Not paid',
        pays_back: false,
      });
    },
    stands: sql`select from ticket_orders where pay_ref = 'MISSING' and status = 'rejected'`,
  },
  'message of a campaign that was sent': {
    async run({ open, CampaignAssistState }) {
      // Campaign and delivery are made in one statement: the second insert reads the new
      // campaign's id from the first. The name "Written to" is what the query finds it by.
      const { campaign_id } = await one(sql`
        with made as (
          insert into campaigns (owner_id, channel, text, state) values (${ibo}, 'sms', 'Selam', 'open') returning id)
        insert into campaign_deliveries (campaign_id, prospect_id, name)
        select id, ${await prospect('Written to')}, 'Written to' from made returning campaign_id`);
      const state = await open(CampaignAssistState, { campaignId: campaign_id });
      await state.mark(state.pending, 'sent');
    },
    stands: sql`select from campaign_deliveries where name = 'Written to' and status = 'sent'`,
  },
  'coach’s hours, days off and accounts': {
    who: 'leader',
    async run({ open, CoachingHoursEditorState, CoachingDaysOffEditorState, PayoutAccountsEditorState }) {
      // Every offer starts with empty lists, so a length of 1 can only come from this case.
      await database.rows(sql`update coaching_offers set hours = '[]', days_off = '[]', accounts = '[]'`);
      const hours = await open(CoachingHoursEditorState, { availability: [], noticeHours: 6, daysAhead: 21 });
      const days = await open(CoachingDaysOffEditorState, { blocked: [] });
      const accounts = await open(PayoutAccountsEditorState, { accounts: [] });
      hours.add();
      days.add('2031-03-05');
      accounts.add();
      Object.assign(accounts.accounts[0] as object, { name: 'Telebirr', number: '0911223344', holder: 'Hana' });
      // Three editors save at the same time, each its own column of one row. Were one of them to
      // send the whole row, it would empty what the others had written, and the query would find
      // nothing.
      for (const { editing } of [hours, days, accounts]) void editing.postHubAction();
    },
    stands: sql`
      select from coaching_offers
      where jsonb_array_length(hours) = 1 and jsonb_array_length(days_off) = 1 and jsonb_array_length(accounts) = 1`,
  },
  'new rank that is asked for': {
    async run({ open, ChangeRankSheetState, MyRankScreenState }) {
      // An earlier request of this member would count as a second row, so it goes first.
      await database.rows(sql`delete from rank_requests where member_id = ${ibo}`);
      const { rank } = await open(MyRankScreenState, {});
      const state = await open(ChangeRankSheetState, { rank: rank as never });
      // The picture is lined up before the pick, and the query asks for a proof that is not empty:
      // the request has to arrive together with its file.
      pickPicture.mockResolvedValueOnce(picture('proof.png'));
      await state.pickCompanyProofImage();
      await state.submitCompanyRankChange();
    },
    stands: sql`select from rank_requests where member_id = ${ibo} and status = 'pending' and proof <> ''`,
  },
  'no to a rank': {
    who: 'leader',
    async run({ open, RankRequestsScreenState }) {
      await database.rows(sql`delete from rank_requests where member_id = ${ibo}`);
      const { id } = await one(sql`
        insert into rank_requests (member_id, old_rank, new_rank, proof, note)
        select id, company_rank, 'SP', '', 'Asked' from members where handle = 'ibo' returning id`);
      await (await open(RankRequestsScreenState, {})).decideRankRequest(
        { id, name: 'Hana' } as never,
        'reject',
        'Too soon',
      );
    },
    stands: sql`select from rank_requests where status = 'rejected' and note = 'Too soon'`,
  },
  'access to the main content that is asked for': {
    who: 'leader',
    async run({ open, ContentAccessCardState }) {
      await database.rows(sql`delete from content_access`);
      await (await open(ContentAccessCardState, { area: 'docs' })).requestContentAccess('For my team');
    },
    stands: sql`select from content_access where area = 'docs' and status = 'requested' and note = 'For my team'`,
  },
  'new group': {
    // `add` hands the fields to the call that creates the group. The title is new, so a group that
    // was created twice would give two rows instead of one.
    run: ({ Edit, postGroupAction }) =>
      new Edit(() => ({ title: 'New group' })).add((group) => postGroupAction('create', { ...group, member_ids: [] })),
    stands: sql`select from chat_rooms where title = 'New group'`,
  },
  'two comments on a post': {
    async run({ open, CommentsState }) {
      const post = await one(sql`select id from posts limit 1`);
      // The sheet is opened anew for each comment and neither is awaited. `having count(*) = 2`
      // gives one row or none: it fails with one comment lost and also with one stored twice.
      for (const text of ['Berta!', 'Gobez!']) {
        const { line } = await open(CommentsState, { post, sheet: {} } as never);
        line.text = text;
        void line.send();
      }
    },
    stands: sql`select from post_comments where content in ('Berta!', 'Gobez!') having count(*) = 2`,
  },
  'ticket sale that begins again': {
    who: 'leader',
    async run({ fetchEvents, setEventStatus }) {
      const [event] = await fetchEvents();
      // The event is closed directly in the database, so opening the sale again is the only thing
      // that waits for the network.
      await database.rows(sql`update events set title = 'More places', status = 'closed' where id = ${event?.id}`);
      await setEventStatus(event?.id ?? 0, 'published');
    },
    stands: sql`select from events where title = 'More places' and status = 'published'`,
  },
  'yes to an order': {
    who: 'leader',
    async run({ fetchTicketOrders, approveTicketOrder }) {
      const { event_id } = await one(sql`
        update ticket_orders set pay_ref = 'FOUND' where id = (
          select min(o.id) from ticket_orders o join events e on e.id = event_id join members m on m.id = leader_id
          where o.status = 'pending' and handle = 'leader')
        returning event_id`);
      const { items } = await fetchTicketOrders(event_id, 'pending');
      // The list is read over the network, which still answers; only the yes itself is a POST and
      // stays on the way.
      await approveTicketOrder(items.find(({ pay_ref }) => pay_ref === 'FOUND') as (typeof items)[0]);
    },
    stands: sql`select from ticket_orders where pay_ref = 'FOUND' and status = 'approved'`,
  },
  'poster of an event': {
    who: 'leader',
    async run({ fetchEvents, uploadEventCover }) {
      const [event] = await fetchEvents();
      await database.rows(sql`update events set title = 'With poster' where id = ${event?.id}`);
      await uploadEventCover(event?.id ?? 0, picture('poster.png'), event?.cover_url ?? '');
    },
    stands: sql`select from events where title = 'With poster' and cover like '%.png'`,
  },
  'testimonial that is taken off the page': {
    who: 'leader',
    async run({ HubChange }) {
      const { id } = await one(sql`
        update testimonials set author_name = 'Taken off', status = 'approved' where id = (
          select min(t.id) from testimonials t join members m on m.id = member_id where handle = 'leader')
        returning id`);
      // The case tells the status it saw, approved, and the one it wants, pending; the row was
      // just set to the first.
      await new HubChange(async () => {}).setTestimonialStatus({ id, status: 'approved' }, 'pending');
    },
    stands: sql`select from testimonials where author_name = 'Taken off' and status = 'pending'`,
  },
  'profile photo': {
    run: ({ uploadProfilePhoto }) => uploadProfilePhoto(picture('me.png'), 'me.png'),
    stands: sql`select from members where handle = 'ibo' and profile_photo like '%.png'`,
  },
  'daily report with its receipt': {
    who: 'leader',
    async run(phone) {
      // The member's reports are removed, so that the form opens empty and the 31 belongs to this
      // case. The query joins the files: the receipt must have arrived, and the report must point
      // to it.
      await database.rows(sql`delete from daily_reports where member_id = ${idOf('leader')}`);
      const { state, pick, save } = await openReport(phone);
      state.form.enter({ sales_actual: '31' });
      await pick('receipt');
      await save();
    },
    stands: sql`
      select from daily_reports join files f on receipt_url like '%/' || f.name where sales_actual_usd = 31`,
  },
  // Growth, academy, network
  'day of a habit': {
    async run({ open, HabitsScreenState }) {
      await beginHabit();
      return (await open(HabitsScreenState, {})).checkInHabit(1, 'yes');
    },
    stands: sql`select from habit_days d join habit_challenges h on h.id = challenge_id where new_habit = 'Early' and done`,
  },
  'two days of the journey': {
    async run({ open, Journey90ScreenState }) {
      await beginJourney();
      const state = await open(Journey90ScreenState, {});
      // Two days are completed without waiting in between. The query wants both in the list and
      // nothing else: a second one that replaced the first would leave one day, and one added
      // twice would make three.
      for (const day of [2, 3]) state.completeJourneyDay(day);
    },
    stands: sql`select from journeys where completed_days @> '{2,3}' and cardinality(completed_days) = 2`,
  },
  'two steps of a routine': {
    async run({ open, Journey90ScreenState }) {
      await beginJourney();
      const state = await open(Journey90ScreenState, {});
      const [routine] = state.routines as [(typeof state.routines)[number]];
      // Two quick taps on the same routine have to make 2. Keeping only the last one as a single
      // step would give 1, and sending them again without noticing would give more.
      for (let step = 0; step < 2; step++) void state.raiseRoutineCount(routine);
    },
    stands: sql`select from journey_counts where count = 2`,
  },
  'goal with its proof': {
    async run({ open, GoalsScreenState }) {
      const state = await open(GoalsScreenState, {});
      const { monthly } = state.goals;
      pickPicture.mockResolvedValueOnce(picture('proof.png'));
      // The goal is opened for editing before a word is entered, and the picture is picked before
      // the save, so that both leave in one go.
      monthly.edit();
      monthly.enter({ awards: 'Dubai' });
      await state.pickGoalScreenshot(monthly);
      await state.saveGoalWithProof(monthly);
    },
    stands: sql`
      select from goals join files f on bonus_screenshot like '%/' || f.name where period = 'monthly' and awards = 'Dubai'`,
  },
  'session of focus': {
    run({ focusLog }) {
      const ended = Date.now();
      const session = { key: 'one', task: 'Dehna', planned_min: 25, actual_min: 25, completed: true };
      // 1,500,000 ms are 25 minutes, so the beginning agrees with `actual_min`.
      return focusLog.record({ ...session, began: ended - 1_500_000, ended });
    },
    stands: sql`select from focus_sessions where task = 'Dehna' and actual_min = 25`,
  },
  'time on another platform': {
    run: ({ socialUsage, platformForName }) => socialUsage.addSocialUsage(platformForName('tiktok'), 7, Date.now()),
    stands: sql`select from social_sessions where platform = 'tiktok' and minutes = 7`,
  },
  'two changes of a leg, and its photo': {
    async run({ open, LegSettingsScreenState }) {
      const state = await open(LegSettingsScreenState, { leg: 4 });
      state.typeName('Lions');
      // The name is on its way while the colour and the photo are still being chosen. All three
      // have to end in the one row of leg 4, the later saves keeping the earlier name.
      void state.save();
      state.chooseColor('#10B981');
      await state.sendPhoto(4, picture('leg.png'));
    },
    stands: sql`select from leg_settings where team_name = 'Lions' and color = '#10B981' and photo like '%.png'`,
  },
  'photo of a group': {
    async run({ open, GroupInfoScreenState }) {
      const { id: roomId } = await one(sql`select id from chat_rooms where title = 'ንስር ቡድን'`);
      await (await open(GroupInfoScreenState, { roomId })).sendPhoto(picture('group.png'));
    },
    stands: sql`select from chat_rooms where photo like '%.png'`,
  },
  'two recruits in their legs': {
    async run({ open, MyRankScreenState }) {
      const { id: sponsor_id } = await one(sql`select id from members where handle = 'ibo'`);
      // Two new members under "ibo" without a leg, who then appear among the recruits. They share
      // one name, by which both the list and the query find them.
      const recruit = { full_name: 'Recruit', password: '', role: 'ibo', sponsor_id };
      for (const email of ['one@example.org', 'two@example.org'])
        await database.transaction((db) => addMember(db, { ...recruit, email }));
      const state = await open(MyRankScreenState, {});
      const recruits = state.rank?.recruits.filter(({ name }) => name === 'Recruit') ?? [];
      // Both are placed in B first and then both in C, four calls in all. The last place counts
      // for each, so the query expects leg 3 twice; with an older call carried out later one of
      // them would be back in B.
      for (const leg of ['B', 'C']) for (const recruit of recruits) void state.placeRecruitInLeg(recruit, leg);
    },
    stands: sql`select from members where full_name = 'Recruit' and leg = 3 having count(*) = 2`,
  },
  'lesson that was finished': {
    who: 'trainee',
    async run({ journeyStore }) {
      // The journey has to be loaded first, because the lesson that is finished is the one it
      // names as next.
      await journeyStore.server.load();
      return journeyStore.saveLessonProgress(journeyStore.journey?.next?.lesson_id ?? 0, 77, 77, true);
    },
    stands: sql`select from lesson_progress where position = 77 and completed_at is not null`,
  },
  applause: {
    async run({ RecognitionChannelState }) {
      const leader = await database.row(sql`select id as user_id, full_name from members where handle = 'leader'`);
      return new RecognitionChannelState({ onClose() {} } as never).applaud(leader as never);
    },
    stands: sql`select from applauds where sender_id = ${idOf('ibo')} and recipient_id = ${idOf('leader')}`,
  },
};

/** All that is there was written long ago. */
const ageAll = () =>
  database.script(`
    do $$ declare name text; begin
      for name in select table_name from information_schema.columns where column_name = 'written_at' loop
        execute format('update %I set written_at = null where written_at is not null', name);
      end loop;
    end $$`);

/** Ten minutes later. */
function openAgain({ store }: Phone, who: string): Promise<Phone> {
  // Works on the store before the new phone reads it. In each saved entry the time goes back by
  // ten minutes: `"at":1000000` becomes `"at":400000`. The match is text, and the subtraction
  // turns it into a number again.
  for (const [key, text] of Object.entries<string>(store as any))
    if (key.startsWith('save_'))
      Object.assign(store, { [key]: text.replace(/"at":(\d+)/g, (_, at) => `"at":${at - 600_000}`) });
  return phoneOf(who, store);
}

test.each(Object.entries(taps))(
  '%s: without a network it is there, once, after the phone has ended the app, and nothing is offered or asked again',
  async (_, { who = 'ibo', run, stands }) => {
    const before = await phoneOf(who);
    const { fetch } = globalThis;
    // Only POST requests are held back. Many cases open a screen within `run`, and with reading
    // blocked as well they would never reach the change they are about.
    const network = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation((address, request) =>
        request?.method === 'POST' ? new Promise(() => {}) : fetch(address, request),
      );
    void run(before);
    await vi.waitFor(() => expect(before.unanswered.kept).not.toEqual([]));
    network.mockRestore();
    // Shows that the query does not pass by itself, from the starting data or from an earlier
    // case.
    expect(await database.rows(stands)).toHaveLength(0);
    // Time passes on both sides: the server's marks of when something was written are emptied, and
    // the phone's saves are made older below. Work that has waited this long has to be sent just
    // as well.
    await ageAll();
    const after = await openAgain(before, who);
    await after.sendLeft();
    await after.sendLeft();
    const left = Object.keys(after.store).filter((name) => !always.includes(name));
    // One row says done and done once, and the empty list says that neither a save nor a draft is
    // left in the store.
    expect([await database.rows(stands), left]).toEqual([[{}], []]);
  },
);

test('what is on its way since the last start stands in its list as it was saved', async () => {
  const before = await phoneOf('ibo');
  await beginHabit();
  // The rows are made and read while the network is there, so the phone knows them before anything
  // is changed.
  const [ticked, moved] = [await inAgenda(before, task, 'Ticked'), await inAgenda(before, task, 'Moved')];
  const [status, told] = [await recordOf(before, 'Status'), await recordOf(before, 'Told')];
  const habits = await before.open(before.HabitsScreenState, {});
  const report = await before.open(before.IboDailyReportScreenState, {});
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  report.form.enter({ challenges: 'Few came' });
  void report.saveIboDailyReport();
  void ticked.state.toggleTodoItem(ticked.item);
  void moved.state.reschedule(moved.item)(chosen);
  void before.changeStatus(status, 'registered');
  const outcome = { action: 'outcome', next_at: '2031-03-05T19:00' };
  // Follows the new status for the same person. The outcome "no_answer" has to leave "registered"
  // as it is, while "thinking" moves the other person from new to progress.
  void before.postProspectActivity({ ...outcome, id: status.id, result: 'no_answer' }).catch(() => {});
  void before.postProspectActivity({ ...outcome, id: told.id, result: 'thinking' }).catch(() => {});
  void habits.checkInHabit(1, 'yes');
  network.mockRestore();
  const { open, ...after } = await phoneOf('ibo', before.store);
  const { items } = await open(after.TodoAgendaScreenState, {});
  // The lists come from the server, which knows nothing of the changes yet. `savedItem` puts over
  // an item what still waits on the phone.
  const shown = (title: string) => after.savedItem(items.find((item) => item.title === title) as (typeof items)[0]);
  expect([shown('Ticked').completed, shown('Moved').due]).toEqual([true, chosen]);
  const list = await open(after.ProspectsScreenState, {});
  for (const [{ id }, saved] of [
    [status, 'registered'],
    [told, 'progress'],
  ] as const) {
    const record = list.recordOf(id) as typeof status;
    // Both are checked: the record itself still says new, as the server does, and only the view
    // through `savedProspect` shows the saved status. The waiting change must not be written into
    // the record.
    expect([after.savedProspect(record).status, record.status]).toEqual([saved, 'new']);
    const { prospect } = await open(after.ProspectDetailScreenState, { id: id as number });
    // The person is known in two forms, from the list and from the detail screen, and both have to
    // give the same result. The time was sent without a zone and is to be read as +03:00.
    for (const known of [record.json, prospect])
      expect(after.prospectFromJson(after.asSaved(known))).toMatchObject({
        status: saved,
        appointmentDate: new Date(`${outcome.next_at}+03:00`),
        contactCount: 1,
      });
  }
  const { form } = await open(after.IboDailyReportScreenState, {});
  // A form that holds just what was sent counts as on its way. One more word makes it differ, and
  // then there is something to send again.
  expect([form.fields.challenges, form.isOnItsWay]).toEqual(['Few came', true]);
  form.enter({ challenges: 'Few came today' });
  expect(form.isOnItsWay).toBe(false);
  // The check-in shows at its day, although the server has not heard of it.
  expect((await open(after.HabitsScreenState, {})).shownChallenge?.checkHistory).toEqual({ 1: 'yes' });
  await after.sendLeft();
});

test('a tick in the agenda and the same person’s new status both count', async () => {
  const before = await phoneOf('ibo');
  const { state, item } = await inAgenda(before, prospect, 'Both');
  const record = await before.fetchWholeProspect(item.id);
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  // Two saves about one person, started from different places in the app. The tick must not bring
  // the old status back, and the status must not take the tick away, so the query asks for both in
  // one row.
  void state.toggleTodoItem(item);
  void before.changeStatus(record, 'registered');
  network.mockRestore();
  const after = await openAgain(before, 'ibo');
  await after.sendLeft();
  const both = sql`select from prospects where full_name = 'Both' and status = 'registered' and done_from is not null`;
  expect([await database.rows(both), after.unanswered.kept]).toEqual([[{}], []]);
});

test('of quick taps the last one counts, and what was done since on another phone stays', async () => {
  const before = await phoneOf('ibo');
  const tasks = [await inAgenda(before, task, 'Twice'), await inAgenda(before, task, 'Since')];
  const people = [await inAgenda(before, prospect, 'Twice'), await inAgenda(before, prospect, 'Since')];
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  for (const { state, item } of [...tasks, ...people]) {
    void state.toggleTodoItem(item);
    // Passing the item as completed makes the second tap take the tick off again. "Twice" was
    // ticked and unticked on this phone, "Since" only ticked.
    if (item.title === 'Twice') void state.toggleTodoItem({ ...item, completed: true });
  }
  network.mockRestore();
  // Another phone of the same member, without the first one's store. It ticks "Since" and takes
  // the tick off again, as it does with the person of that name, all while the first phone's tick
  // still waits.
  const { apiPost } = await phoneOf('ibo');
  for (const status of ['done', 'pending']) await apiPost('/v1/ibo/todo_toggle.php', { id: tasks[1]?.item.id, status });
  for (const status of ['contacted', 'new'])
    await apiPost('/v1/prospect/update.php', { id: people[1]?.item.id, status });
  // Makes the waiting taps ten minutes old, so they are older than what the other phone did.
  const after = await openAgain(before, 'ibo');
  await after.sendLeft();
  expect(after.unanswered.kept).toEqual([]);
  const done = sql`
    select title from tasks where title in ('Twice', 'Since') and completed_at is not null union all
    select full_name from prospects where full_name in ('Twice', 'Since') and done_from is not null`;
  // Nothing is done in the end: "Twice" because of its second tap, "Since" because the older tick
  // must not win over the newer state, although it reaches the server later.
  expect(await database.rows(done)).toEqual([]);
});

/**
 * Cases without a draft lose what was typed after the last save, so for them a change before the
 * app ends makes no sense.
 */
const withDraft = Object.entries(forms).filter(([, { hasNoDraft }]) => !hasNoDraft);
// Each case runs once for a word changed after the new start and, where there is a draft, once for
// a word changed before the end. The name and the kind of change fill the two places in the title.
test.each([
  ...Object.entries(forms).map(([name, form]) => [name, 'changed after the app has ended', form] as const),
  ...withDraft.map(([name, form]) => [name, 'changed before the app ends', form] as const),
])(
  'a %s whose answer was lost is one when a word is %s, and it is sent again',
  async (_, change, { who = 'ibo', column, make, open, isSigned }) => {
    await clear(column, 'Selam M');
    const stored = () => wordsIn(column, 'Selam M');
    const before = await phoneOf(who);
    const made = await make?.(before);
    const form = await open(before, made);
    form.write('Selam Mene');
    // Here the request does arrive and only its answer is lost, unlike in the tests above. The
    // next line proves it: the server has the word, and the phone does not know.
    await withoutAnswers(() => form.send().catch(() => {}));
    expect(await stored()).toEqual(['Selam Mene']);
    const isBefore = change === 'changed before the app ends';
    if (isBefore) form.write('Selam Mine');
    // The store as the ended app leaves it, including the draft with the changed word.
    const after = await phoneOf(who, await storeAfterEnd(before));
    if (isBefore) await after.sendLeft();
    const again = await open(after, made);
    if (!isBefore) again.write('Selam Mine');
    await again.send().catch(() => {}); // the page that follows needs a browser
    // Both words begin with "Selam M", so one that was added instead of changed would show as two
    // entries. What is signed keeps its first word, as the server takes no change to it.
    expect(await stored()).toEqual([isSigned ? 'Selam Mene' : 'Selam Mine']);
  },
  30_000,
);

test('what means something for its moment alone, or is secret, leaves nothing on the phone', async () => {
  const phone = await phoneOf('leader');
  const settings = await phone.open(phone.SettingsPageState, {});
  Object.assign(settings, { currentPassword: 'demo1234', newPassword: 'Dehna 2031', confirmPassword: 'Dehna 2031' });
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  // Each of these would do harm if it were carried out later by itself: a call would ring, a
  // lesson would move, a password would be changed. They are started together and never answered.
  const calls = [
    settings.changePassword(),
    phone.postCallStart(1, 'voice', () => false),
    phone.postVoiceRoom(1, 'start'),
    phone.postSessionStart(1),
    phone.announceEvent(1),
    phone.approvingPresentationOrder({ id: 1 } as never)('Secret code'),
    phone.changeSessionState(1, 1, 'end'),
    phone.postToGate('pay_undo', { id: 1 }),
    phone.moveLesson(1, -1),
    phone.postGroupAction('invite_link', { id: 1, reset: true }),
    phone.deleteMentalBankOnServer(),
  ];
  // Waits until each has sent its request. Without this the empty list below could also mean that
  // nothing had begun.
  await vi.waitFor(() => expect(network).toHaveBeenCalledTimes(calls.length));
  expect(phone.unanswered.kept).toEqual([]);
  network.mockRestore();
});

test('after a lost answer, another task is another one, whatever has become of the first', async () => {
  const state = await forms.task?.open(await phoneOf('trainee'), undefined);
  const titles = async () =>
    (await database.rows(sql`select title from tasks where title like 'Door %' order by id`)).map(({ title }) => title);
  // The member says that it is another one, whenever the question comes.
  asked.mockResolvedValue(true);
  const add = async (title: string) => {
    state?.write(title);
    await state?.send();
  };
  await withoutAnswers(() => add('Door one'));
  // Emptying the field parts the next task from the one whose answer was lost, so "Door two" does
  // not become a new name for "Door one".
  state?.write('');
  await add('Door two');
  await withoutAnswers(() => add('Door three is blue'));
  // The third one arrived and was then removed. Its changed title has nothing left to change, so
  // it has to be stored as a new task instead of being lost.
  await database.rows(sql`delete from tasks where title = 'Door three is blue'`);
  await add('Door three is green');
  await add('Door four');
  expect(await titles()).toEqual(['Door one', 'Door two', 'Door three is green', 'Door four']);
});

test('a comment whose answer was lost stands once when it is sent again, and other words are another one', async () => {
  const post = await one(sql`select id from posts limit 1`);
  const phone = await phoneOf('trainee');
  const { line } = await phone.open(phone.CommentsState, { post, sheet: {} } as never);
  const send = (text: string) => {
    line.text = text;
    return line.send();
  };
  // Forgets earlier calls, since the last line is about this test alone; what the mock answers
  // stays as it was set.
  asked.mockClear();
  await withoutAnswers(() => send('Comment one'));
  await withoutAnswers(() => send('Comment two'));
  // The first time this completes the comment whose answer was lost, so it is not stored anew. The
  // next one has the same words but follows a comment that was answered, so it is another one:
  // "Comment two" stands twice, not three times.
  await send('Comment two');
  await send('Comment two');
  expect(await wordsIn('post_comments.content', 'Comment')).toEqual(['Comment one', 'Comment two', 'Comment two']);
  expect(asked).not.toHaveBeenCalled();
});

test('routines that have gone out with the start of the journey are not offered again', async () => {
  await database.rows(sql`delete from journeys`);
  await database.rows(sql`delete from journey_routines`);
  const before = await phoneOf('trainee');
  const state = await before.open(before.Journey90ScreenState, {});
  state.written.enter({ target_rank: '1', target_bonus: '2', target_ibo: '3', signature: 'Hana' });
  for (const check of ['material_ready', 'schedule_set'] as const) await state.flipCheck(check);
  // Changes the routines too, so that they would be a draft of their own beside the start of the
  // journey.
  state.removeRoutine(0);
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void state.startJourney();
  // One save carries both the start and the routines; a second one would offer the routines again
  // later.
  await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
  network.mockRestore();
  const after = await phoneOf('trainee', before.store);
  await after.sendLeft();
  const { journey, routines } = await after.open(after.Journey90ScreenState, {});
  // The journey has begun, the removed routine is still missing, which leaves 7, and no message
  // has come up. The next line looks for drafts that stayed behind.
  expect([journey.isLocked, routines.length, after.snack.message]).toEqual([true, 7, '']);
  expect(Object.keys(after.store).filter((name) => name.startsWith('journey'))).toEqual([]);
});

test('what was put back in a report after a lost answer is still to be sent', async () => {
  const { open, TraineeDailyReportScreenState } = await phoneOf('trainee');
  const { form, saveTraineeDailyReport: save } = await open(TraineeDailyReportScreenState, {});
  const { sport } = form.fields;
  form.enter({ sport: !sport });
  await withoutAnswers(save);
  // The field is back to what the form showed at first, but the server has the other value by now.
  // Compared with the first reading nothing has changed; it still has to count as a change, or the
  // server would keep the wrong one.
  form.enter({ sport });
  expect(form.isChanged).toBe(true);
  // Reading the report again must not replace what was put back and not yet sent.
  await form.load(); // as when the app comes to the front
  await save();
  await form.load();
  expect(form).toMatchObject({ isChanged: false, fields: { sport } });
});

test('a report that the phone could not send yet stands in its form, until the server has it', async () => {
  const before = await phoneOf('ibo');
  const { form, saveIboDailyReport: save } = await before.open(before.IboDailyReportScreenState, {});
  form.enter({ sales_target: '2,500' });
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void save();
  await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
  network.mockRestore();

  const after = await phoneOf('ibo', before.store);
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  // This attempt fails, so the save stays and the form that opens next has to show it by itself.
  await after.sendLeft();
  const { form: again } = await after.open(after.IboDailyReportScreenState, {});
  expect(again).toMatchObject({ isChanged: true, fields: { sales_target: '2,500' } });
  away.mockRestore();
  await after.sendLeft();
  // The open form learns of the success without being opened again. It then shows the number as
  // the server writes it: "2,500" has become "2500.0", and that must not count as a change.
  await vi.waitFor(() => expect(again).toMatchObject({ isChanged: false, fields: { sales_target: '2500.0' } }));
});

/**
 * The report as the tests with receipts use it. `pick` lines up a picture under the given name and
 * picks it at once, so the stored file can later be told by that name.
 */
const openReport = async ({ open, IboDailyReportScreenState }: Phone) => {
  const state = await open(IboDailyReportScreenState, {});
  const pick = (name: string) => {
    const png = Buffer.from('89504e470d0a1a0a0000000d494844520000000200000002', 'hex');
    pickPicture.mockResolvedValueOnce(new File([png, name], name));
    return state.pickReceiptImage();
  };
  return { state, pick, save: state.saveIboDailyReport };
};
/**
 * Gives the name without an ending of the file to which the report points, and undefined when
 * there is no receipt.
 */
const storedReceipt = async () =>
  (
    await database.row(sql`
      select split_part(file_name, '.', 1) as name from files f join daily_reports r on receipt_url like '%/' || f.name
      where r.member_id = ${ibo}`)
  )?.name;

test('a receipt that was changed or removed after a lost answer is so on the server', async () => {
  const { state, pick, save } = await openReport(await phoneOf('ibo'));
  const { form } = state;
  form.enter({ sales_actual: '20' });
  await pick('first');
  await withoutAnswers(save, 'daily_report.php');
  await pick('second');
  await save();
  // The lost answer was to this phone's own save. The newer value on the server must therefore not
  // be shown as somebody else's, neither as an error nor at the field.
  expect([form.saving.error, form.elsewhere('sales_actual')]).toEqual(['', undefined]);
  expect(await storedReceipt()).toBe('second');

  await pick('third');
  await withoutAnswers(save, 'daily_report.php');
  // "third" has arrived by now, though the phone does not know it. Removing it has to reach the
  // server all the same.
  state.removeReceipt();
  await save();
  expect([form.saving.error, await storedReceipt()]).toEqual(['', undefined]);
});

test('a receipt takes the place of another phone’s, or removes it, once that was said', async () => {
  const [phone, other] = [await phoneOf('ibo'), await phoneOf('ibo')];
  const send = async (name: string) => {
    const { pick, save } = await openReport(other);
    await pick(name);
    await save();
  };
  type Report = Awaited<ReturnType<typeof openReport>>;
  // Here "mine" does reach the server, only unknown to this phone, before the other phone puts its
  // own in its place.
  const lose = async ({ pick, save }: Report) => {
    await pick('mine');
    await withoutAnswers(save, 'daily_report.php');
  };
  // What should stand at the end, and how the phone gets there: a new receipt, a removed one, and
  // each of the two after a lost answer. With and without reading the report again this makes
  // eight rounds.
  const ways: [string | undefined, (report: Report) => unknown][] = [
    ['mine', ({ pick }) => pick('mine')],
    [undefined, ({ state }) => state.removeReceipt()],
    ['mine', lose],
    [undefined, async (report) => [await lose(report), report.state.removeReceipt()]],
  ];
  for (const [mine, change] of ways)
    for (const isSeenAgain of [false, true]) {
      // Each round begins with the same receipt on the server, whatever the one before has left.
      await send('first');
      const report = await openReport(phone);
      await change(report);
      await send('theirs');
      if (isSeenAgain) await report.state.form.load();
      await report.save();
      // The first save is refused with 409, and the other phone's receipt stays. Reading the
      // report again in between must not count as having been told.
      expect([report.state.form.saving.status, await storedReceipt()]).toEqual([409, 'theirs']);
      // Saving once more after that refusal means that the member wants it so, and now this
      // phone's receipt, or its removal, goes through.
      await report.save();
      expect([report.state.saved, await storedReceipt()]).toEqual([true, mine]);
    }
});

test('an event that is sent again has each ticket type and session once', async () => {
  // Looks at the event that the test of lost answers left behind, so this one cannot run alone.
  // The id is used as a single value: with two events of that title the database would refuse the
  // query.
  const event = sql`select id from events where title = 'Selam Mine'`;
  const count = async (table: string) =>
    (await database.row(sql`select count(*) as n from ${columns([table])} where event_id = (${event})`))?.n;
  // Sending it again must have replaced or kept these rows; added ones would make 2 and 4.
  expect([await count('ticket_types'), await count('event_sessions')]).toEqual([1, 2]);
});

test('a dream whose files were still on their way gets its photo, says that its film is missing, and leaves the form for a new one empty', async () => {
  const before = await phoneOf('trainee');
  const state = await before.open(before.DreamFormState, { sheet, dream: undefined });
  state.title = 'Sheger';
  state.photos.push({ path: '', file: picture('one.png'), address: 'one' });
  state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
  // The title gets through, the photo and the film do not. So the dream may already be stored when
  // the app ends, while its files are still missing.
  const network = withoutUploads();
  void state.save();
  await vi.waitFor(() => expect(before.unanswered.kept).toMatchObject([{ isForm: true }]));
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  const after = await phoneOf('trainee', before.store);
  await after.sendLeft();
  const [listed] = await after.fetchDreams();
  const dream = after.parseDream(listed as object);
  // The small photo was kept on the phone and has arrived. The film has not, and the dream says so
  // itself, so that the member can be asked for it.
  expect(dream).toMatchObject({ title: 'Sheger', imagePaths: [expect.any(String)], awaitsFilm: true });
  const open = (dream?: typeof state.dream) => after.open(after.DreamFormState, { sheet, dream });
  // A new dream must not begin with what belonged to this one.
  expect(await open()).toMatchObject({ title: '', photos: [], film: undefined, dream: undefined });
  const again = await open(dream);
  // The film is still on this phone and comes back into the dream's own form, a little after the
  // form has opened.
  await vi.waitFor(() => expect(again.film?.file?.name).toBe('film.mp4'));
  expect(again.photos).toHaveLength(1);
});

test('a film that was to follow a dream’s new words is in its form again after a new start', async () => {
  const before = await phoneOf('trainee');
  const { data } = await before.apiPost('/v1/dream/create.php', { title: 'Gondar' });
  const state = await before.open(before.DreamFormState, { sheet, dream: before.parseDream(data) });
  state.title = 'Gonder';
  state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
  // Unlike in the test before, nothing at all gets through, and the dream exists already: its new
  // title and the film both wait.
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void state.save();
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  const after = await phoneOf('trainee', before.store);
  await after.sendLeft();
  const dream = (await after.fetchDreams()).map((each) => after.parseDream(each)).find(({ id }) => id === data.id);
  // The title has been sent on its own, while the film is marked as still to come.
  expect(dream).toMatchObject({ title: 'Gonder', awaitsFilm: true });
  const again = await after.open(after.DreamFormState, { sheet, dream });
  await vi.waitFor(() => expect(again.film?.file?.name).toBe('film.mp4'));
});

test('a post that was called off while it waited for the network is not published later', async () => {
  const { open, NewPostState, unanswered, apiClient } = await phoneOf('leader');
  // Lets a request wait for the network instead of failing at once, so that there is a moment in
  // which the member can call it off.
  apiClient.holdsOut = true;
  const state = await open(NewPostState, { sheet });
  pickPicture.mockResolvedValueOnce(picture('post.png'));
  await state.pickViralPhoto();
  state.title = 'News';
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  const sending = state.submitNewPost();
  await vi.waitFor(() => expect(apiClient.isHeld).toBe(true), 5000);
  // While it waits, the post is written down for a later start. Calling it off has to remove that
  // too, or the next start would publish it.
  expect(unanswered.kept).toHaveLength(1);
  state.saving.cancel();
  await sending;
  expect(unanswered.kept).toEqual([]);
  apiClient.holdsOut = false;
  away.mockRestore();
});

test('each tap that moves a lesson counts, also after one whose answer was lost', async () => {
  const { moveLesson, saveNewLesson } = await phoneOf('leader');
  const module = await database.row(sql`
    insert into academy_modules (owner_id) select id from members where handle = 'leader' returning id`);
  const titles = ['One', 'Two', 'Three'];
  const ids: number[] = [];
  for (const title of titles) ids.push(await saveNewLesson(module?.id, { title }));
  const up = () => moveLesson(ids[2] as number, -1);
  // The move arrives and its answer is lost. The three lessons stand as one, three, two now.
  await withoutAnswers(() => up().catch(() => {}));
  await up();
  const lessons = await database.rows(
    sql`select id from academy_lessons where module_id = ${module?.id} order by place`,
  );
  // The second tap moved the third lesson up once more, to the front. Had it been taken for a
  // repetition of the first, the lesson would still be in the middle.
  expect(lessons.map(({ id }) => id)).toEqual([ids[2], ids[0], ids[1]]);
});
