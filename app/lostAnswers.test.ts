import { expect, test, vi } from 'vitest';
import type { Row } from '../server/core/database';
import { addMember } from '../server/core/members';
import { columns, type Sql, sql } from '../server/core/sql';
import { startTestServer } from '../server/core/testServer';
import { startPhone, withoutAnswers } from './core/testPhone';
import type { ChatRoom } from './messenger/chatRecords';

const pickPicture = vi.hoisted(() => vi.fn());
vi.mock('./platform/pictures', () => ({ pickPicture }));
vi.mock('./core/ask', () => ({ ask: async () => true }));
const asked = vi.hoisted(() => vi.fn(async () => false));
vi.mock('./core/askWhetherAnother', () => ({ askWhetherAnother: asked }));
vi.mock('./platform/pause', () => ({ pause: async () => {} }));
// Who is asked for a moment chooses the same one at once.
const chosen = vi.hoisted(() => new Date('2031-03-05T19:00'));
vi.mock('./ui/MomentSheet', () => ({
  showMomentSheet: (_: string, __: string, { save }: { save: (at: Date) => unknown }) => save(chosen),
}));
vi.mock('./core/contacting', async (load) => ({ ...(await load<object>()), openChannel: async () => true }));

/** A sheet that has opened, as who writes in it has it. */
const sheetOpen = vi.hoisted(() => ({ draft: { text: '' }, send: async (): Promise<unknown> => undefined }));
const openSheet = async (_: unknown, draft: { text: string }, send: () => Promise<unknown>): Promise<undefined> => {
  Object.assign(sheetOpen, { draft, send });
  return undefined;
};
vi.mock('./ui/TextSheet', () => ({ showTextSheet: openSheet }));

const { address, database } = await startTestServer();
const phoneOf = (name: string, store?: object) =>
  startPhone(
    address,
    name,
    async () => ({
      ...(await import('./core/api')),
      ...(await import('./core/leftSaves')),
      ...(await import('./core/saves')),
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
      ...(await import('./network/legEdits')),
      ...(await import('./network/myLegs')),
      ...(await import('./network/ranks/MyRankScreen.state')),
      ...(await import('./outreach/social/usage')),
      ...(await import('./events/buy/BuyTicketScreen.state')),
      ...(await import('./events/event/CashTicketSheet')),
      ...(await import('./events/events')),
      ...(await import('./outreach/viral/NewPostSheet.state')),
      ...(await import('./account/EditProfileScreen.state')),
      ...(await import('./account/profile_hub/HubChange')),
      ...(await import('./core/session')),
      ...(await import('./account/SettingsPage.state')),
      ...(await import('./calls/call/call')),
      ...(await import('./calls/voice/voice')),
      ...(await import('./calls/live/liveSessions')),
      ...(await import('./outreach/gate/visitors')),
      ...(await import('./outreach/orders/orders')),
      ...(await import('./messenger/messengerApi')),
      ...(await import('./growth/mental_bank/mentalBank')),
    }),
    store,
  );
type Phone = Awaited<ReturnType<typeof phoneOf>>;

/** A form in which a word can be written and sent; where that word is stored, and for whom. */
interface Form {
  who?: string;
  column: string;
  /** Finds one row once "Dehna" has its file. */
  hasFile?: Sql;
  open(phone: Phone): Promise<{ write(word: string): unknown; send(): Promise<unknown> }>;
}
const idOf = (handle: string) => sql`(select id from members where handle = ${handle})`;
const sheet = { shown: true, close() {}, onClose() {} } as never;
const inAYear = { date: '2031-03-05', time: '19:00' };
const picture = (name: string) => new File([Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')], name);

const forms: Record<string, Form> = {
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
    async open({ open, StrategicCalendarScreenState, calendarService }) {
      const state = await open(StrategicCalendarScreenState, {});
      return {
        write: (word) => (state.draft.title = word),
        // biome-ignore lint/complexity/useLiteralKeys: only the sheet is given it
        send: () => calendarService.createCalendarEvent({ ...state.draft, ...inAYear }, state['edit']),
      };
    },
  },
  'life goal': {
    column: 'life_goals.title',
    async open({ open, GoalSettingScreenState }) {
      const state = await open(GoalSettingScreenState, {});
      const { draft } = state;
      return {
        write: (word) => (draft.title = word),
        send: () => state.createLifeGoal({ area: 'health', horizon: 5, priority: 1, ...draft }),
      };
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
    async open({ open, Journey90ScreenState, customRoutine }) {
      const state = await open(Journey90ScreenState, {});
      return { write: (word) => (state.routines = [customRoutine(word)]), send: state.lockRoutineBlueprint };
    },
  },
  'start of the journey': {
    column: 'journeys.signature',
    async open({ open, Journey90ScreenState }) {
      const state = await open(Journey90ScreenState, {});
      await state.lockRoutineBlueprint();
      for (const key of ['target_rank', 'target_bonus', 'target_ibo'] as const) state.enter(key, '20');
      for (const check of ['materialReady', 'scheduleSet'] as const) await state.flipCheck(check);
      return { write: (word) => state.enter('signature', word), send: state.startJourney };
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
      state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
      return { write: (word) => (state.title = word), send: state.save };
    },
  },
  'new photo and name of a dream': {
    column: 'dreams.title',
    hasFile: sql`select from dreams where title = 'Dehna' and cardinality(images) = 1`,
    async open({ open, DreamFormState, apiPost, parseDream }) {
      const { data } = await apiPost('/v1/dream/create.php', { title: 'Before' });
      const state = await open(DreamFormState, { sheet, dream: parseDream(data) });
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
      state.selectAll();
      return { write: (word) => (state.message = word), send: state.confirmAndSendCampaign };
    },
  },
  'post for elsewhere': {
    column: 'social_posts.text',
    async open({ open, PostComposerState }) {
      const state = await open(PostComposerState, { withAi: false, close() {} });
      return { write: (word) => (state.draft.text = word), send: state.savePostDraft };
    },
  },
  'event with its poster': {
    who: 'leader',
    column: 'events.title',
    hasFile: sql`select from events where title = 'Dehna' and cover like '%.png'`,
    async open({ open, EventEditorState }) {
      const state = await open(EventEditorState, {});
      pickPicture.mockResolvedValueOnce(picture('poster.png'));
      await state.pickEventCover();
      return { write: (word) => state.type('title', word), send: state.submitEventEditor };
    },
  },
  'new poster and name of an event': {
    who: 'leader',
    column: 'events.title',
    hasFile: sql`select from events where title = 'Dehna' and cover like '%.png'`,
    async open({ open, EventEditorState, fetchEvents, fetchEvent, saveEvent }) {
      const [first] = await fetchEvents();
      const { event } = await saveEvent({ ...(await fetchEvent(first?.id ?? 0)), id: 0 }, false);
      const state = await open(EventEditorState, { event });
      pickPicture.mockResolvedValueOnce(picture('poster.png'));
      await state.pickEventCover();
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
    async open({ open, ExpenseState }) {
      const event = await database.row(sql`
        select e.id from events e join members m on m.id = leader_id where handle = 'leader' limit 1`);
      const state = await open(ExpenseState, { eventId: event?.id, expense: undefined, close() {} });
      state.draft.amount = '500';
      return { write: (word) => (state.draft.title = word), send: state.save };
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
    async open({ open, HabitsScreenState }) {
      await beginHabit();
      const state = await open(HabitsScreenState, {});
      return { write: (word) => (state.struggle = word), send: state.sendHabitStruggle };
    },
  },
  'reply about a habit': {
    who: 'leader',
    column: 'habit_struggles.reply',
    async open({ open, HabitsScreenState }) {
      const struggle = await database.row(sql`
        insert into habit_struggles (challenge_id, day, text) values (${await beginHabit()}, 1, 'Hard') returning id`);
      const state = await open(HabitsScreenState, {});
      await state.replyToTeamHabit(struggle as never);
      const { draft, send } = sheetOpen;
      return { write: (word) => (draft.text = word), send };
    },
  },
  'answer to a question': {
    who: 'leader',
    column: 'questions.answer',
    async open({ open, QnaScreenState }) {
      const question = await database.row(sql`
        insert into questions (user_id, question, category, is_public, leader_id)
        values (${idOf('ibo')}, 'Who helps?', 'general', true, ${idOf('leader')}) returning id`);
      const state = await open(QnaScreenState, {});
      await state.answerQuestion(question as never);
      const { draft, send } = sheetOpen;
      return { write: (word) => (draft.text = word), send };
    },
  },
  'name of a leg': {
    column: 'leg_settings.team_name',
    async open({ editLeg, sendLeg, myLegs }) {
      await myLegs().load();
      return { write: (team_name) => editLeg(2, { team_name }, 60_000), send: () => sendLeg(2) };
    },
  },
  'ticket order with its receipt': {
    column: 'ticket_orders.buyer_name',
    async open({ open, TicketPurchaseState }) {
      const state = await open(TicketPurchaseState, { code: 'GEBEYA26' });
      state.setForMe(false);
      state.typeReference(`PAID${Date.now()}`);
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
  profile: {
    column: 'members.country',
    async open({ open, EditProfileScreenState }) {
      const state = await open(EditProfileScreenState, {});
      return { write: (word) => state.type('country', word), send: state.saveEditedProfile };
    },
  },
};

const wordsIn = async (column: string, start: string) => {
  const [table = '', name = ''] = column.split('.');
  const rows = await database.rows(sql`
    select ${columns([name])} as word from ${columns([table])} where ${columns([name])} like ${`${start}%`}`);
  return rows.map(({ word }) => word);
};
/** For what another case has written there. */
const clear = (column: string, start: string) => {
  const [table = '', name = ''] = column.split('.');
  return database.rows(sql`delete from ${columns([table])} where ${columns([name])} like ${`${start}%`}`);
};

/** Words arrive, but no files. */
function withoutUploads() {
  const { fetch } = globalThis;
  return vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation((...call) => (call[1]?.body instanceof FormData ? new Promise(() => {}) : fetch(...call)));
}

test.each(Object.entries(forms))(
  'a %s that was saved without a network is there, once, after the phone has ended the app, and is not offered again',
  async (_, { who = 'ibo', column, hasFile, open }) => {
    await clear(column, 'Dehna');
    const before = await phoneOf(who);
    const form = await open(before);
    form.write('Dehna');
    // What is sent never comes back; then the app is gone.
    const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
    void form.send();
    await vi.waitFor(() => expect(before.unanswered.kept).not.toEqual([]));
    await new Promise((resolve) => setTimeout(resolve, 250)); // its draft follows
    network.mockRestore();
    expect(await wordsIn(column, 'Dehna')).toEqual([]);
    const after = await phoneOf(who, before.store);
    await after.sendLeft();
    await after.sendLeft();
    expect(await wordsIn(column, 'Dehna')).toEqual(['Dehna']);
    expect([after.unanswered.kept, JSON.stringify(after.store).includes('Dehna')]).toEqual([[], false]);
    if (hasFile) expect(await database.rows(hasFile)).toHaveLength(1);
    // What there can be only one of makes room for the next test.
    await database.rows(sql`delete from prospects where full_name = 'Dehna'`);
    await database.rows(sql`delete from journeys`);
    await database.rows(sql`delete from journey_routines`);
  },
  30_000,
);

test.each(['new poster and name of an event', 'new photo and name of a dream'])(
  'a %s of which the file was still on its way is whole after a new start, and not offered again',
  async (name) => {
    const { who = 'ibo', column, hasFile, open } = forms[name] as Form;
    await clear(column, 'Dehna');
    const before = await phoneOf(who);
    const form = await open(before);
    form.write('Dehna');
    const network = withoutUploads();
    void form.send();
    await vi.waitFor(() => expect(before.unanswered.kept).toMatchObject([{ isForm: true }]));
    await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
    network.mockRestore();
    const after = await phoneOf(who, before.store);
    await after.sendLeft();
    expect(await database.rows(hasFile as Sql)).toHaveLength(1);
    expect([after.unanswered.kept, JSON.stringify(after.store).includes('Dehna')]).toEqual([[], false]);
  },
);

/** Something done in a sheet or with one tap, and the query that finds one row once it is done. */
interface Tap {
  who?: string;
  run(phone: Phone): Promise<unknown>;
  stands: Sql;
}
/** What lies on every phone. */
const always = ['phone_key', 'auth_token', 'app_language', 'last_member', 'notification_plan'];

const ibo = idOf('ibo');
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
/** What such a thing is in the agenda. */
const inAgenda = async ({ open, TodoAgendaScreenState }: Phone, add: (name: string) => unknown, name: string) => {
  await add(name);
  const state = await open(TodoAgendaScreenState, {});
  return { state, item: state.items.find(({ title }) => title === name) as (typeof state.items)[number] };
};
/** A chat, after all are as if they had never been opened. */
const roomOf = async ({ fetchRooms }: Phone) => {
  await database.rows(sql`update chat_members set muted = false, read_id = 0 where member_id = ${ibo}`);
  return (await fetchRooms()).rooms.find(({ last_id }) => last_id) as ChatRoom;
};

const one = async (row: Sql) => (await database.row(row)) as Row;

/** The member's newest, so the current one. */
async function beginHabit(): Promise<number> {
  const habit = await database.row(sql`
    insert into habit_challenges (member_id, old_habit, new_habit, started_on, created_at)
    values (${idOf('ibo')}, 'Late', 'Early', current_date, now()) returning id`);
  return habit?.id;
}

/** It runs for the fifth day, with the usual routines. */
async function beginJourney() {
  await database.rows(sql`delete from journeys`);
  await database.rows(sql`delete from journey_routines`);
  await database.rows(sql`insert into journeys (member_id, started_on) values (${idOf('ibo')}, current_date - 4)`);
  await database.rows(sql`
    insert into journey_routines (member_id, place, routine_key, name, icon_key, color_key, target_count)
    values (${idOf('ibo')}, 0, 'invite', 'Invite', 'mail', 'blue', 3)`);
}

const taps: Record<string, Tap> = {
  'outcome of a call': {
    async run({ open, OutcomeSheetState }) {
      const state = await open(OutcomeSheetState, { id: await prospect('Outcome'), channel: 'call', close() {} });
      Object.assign(state.entered, { result: 'appointment', next: inAYear, note: 'Likes tea' });
      await state.submitOutcome();
    },
    stands: sql`
      select from prospects p join prospect_entries on prospect_id = p.id
      where full_name = 'Outcome' and next_at = ${chosen} and body like '%Likes tea'`,
  },
  contact: {
    run: async (phone) => phone.contactProspect({ shown: true }, await recordOf(phone, 'Contact'), 'email'),
    stands: sql`select from prospects where full_name = 'Contact' and contact_count = 1`,
  },
  'prospect on hold': {
    run: async (phone) => phone.holdProspect(await recordOf(phone, 'Hold')),
    stands: sql`
      select from prospects where full_name = 'Hold' and status = 'hold' and notes ~ '^Met at church\n[^\n]+$'`,
  },
  'prospect’s follow-up': {
    async run({ open, ProspectDetailScreenState }) {
      const state = await open(ProspectDetailScreenState, { id: await prospect('Follow-up') });
      await state.loadProspectDetail();
      await state.scheduleFollowUp();
    },
    stands: sql`select from prospects where full_name = 'Follow-up' and next_at = ${chosen}`,
  },
  'prospect’s status, appointment and notes': {
    async run(phone) {
      const { record, notes, saveSheetNotes } = await sheetOf(phone, 'Several');
      notes.text = 'Has a shop';
      const status = phone.changeStatus(record, 'registered');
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
      await state.postponeToTomorrow(item)();
    },
    stands: sql`select from prospects where full_name = 'Tomorrow' and next_at > now() + interval '20 hours'`,
  },
  'appointment taken off the agenda': {
    async run(phone) {
      const { state, item } = await inAgenda(phone, prospect, 'Off');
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
  // Events, outreach, account
  'two comments on a post': {
    async run({ open, CommentsState }) {
      const post = await one(sql`select id from posts limit 1`);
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
      await database.rows(sql`update events set title = 'More places', status = 'closed' where id = ${event?.id}`);
      await setEventStatus(event?.id ?? 0, 'published');
    },
    stands: sql`select from events where title = 'More places' and status = 'published'`,
  },
  'sale for cash': {
    who: 'leader',
    async run({ open, CashTicketState, fetchEvent }) {
      const event = await fetchEvent((await one(sql`select id from events where code = 'GEBEYA26'`)).id);
      const state = await open(CashTicketState, { event, types: event.types, close() {} });
      Object.assign(state.holders[0] as object, { name: 'Almaz' });
      await state.issue();
    },
    stands: sql`select from ticket_orders where buyer_name = 'Almaz' and status = 'approved'`,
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
      for (const day of [2, 3]) state.completeJourneyDay(day);
    },
    stands: sql`select from journeys where completed_days @> '{2,3}' and cardinality(completed_days) = 2`,
  },
  'two steps of a routine': {
    async run({ open, Journey90ScreenState }) {
      await beginJourney();
      const state = await open(Journey90ScreenState, {});
      const [routine] = state.routines as [(typeof state.routines)[number]];
      for (let step = 0; step < 2; step++) void state.raiseRoutineCount(routine);
    },
    stands: sql`select from journey_counts where count = 2`,
  },
  'goal with its proof': {
    async run({ open, GoalsScreenState }) {
      const state = await open(GoalsScreenState, {});
      const { monthly } = state.goals;
      pickPicture.mockResolvedValueOnce(picture('proof.png'));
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
      return focusLog.record({ ...session, began: ended - 1_500_000, ended });
    },
    stands: sql`select from focus_sessions where task = 'Dehna' and actual_min = 25`,
  },
  'time on another platform': {
    run: ({ socialUsage, platformForName }) => socialUsage.addSocialUsage(platformForName('tiktok'), 7, Date.now()),
    stands: sql`select from social_sessions where platform = 'tiktok' and minutes = 7`,
  },
  'two changes of a leg, and its photo': {
    async run({ editLeg, sendLeg, sendPhoto, myLegs }) {
      await myLegs().load();
      for (const look of [{ team_name: 'Lions' }, { color: '#10B981' }]) {
        editLeg(4, look, 60_000);
        void sendLeg(4);
      }
      void sendPhoto(4, picture('leg.png'));
    },
    stands: sql`select from leg_settings where team_name = 'Lions' and color = '#10B981' and photo like '%.png'`,
  },
  'two recruits in their legs': {
    async run({ open, MyRankScreenState }) {
      const { id: sponsor_id } = await one(sql`select id from members where handle = 'ibo'`);
      const recruit = { full_name: 'Recruit', password: '', role: 'ibo', sponsor_id };
      for (const email of ['one@example.org', 'two@example.org'])
        await database.transaction((db) => addMember(db, { ...recruit, email }));
      const state = await open(MyRankScreenState, {});
      const recruits = state.rank?.recruits.filter(({ name }) => name === 'Recruit') ?? [];
      for (const leg of ['B', 'C']) for (const recruit of recruits) void state.placeRecruitInLeg(recruit, leg);
    },
    stands: sql`select from members where full_name = 'Recruit' and leg = 3 having count(*) = 2`,
  },
  'lesson that was finished': {
    who: 'trainee',
    async run({ journeyStore }) {
      const { next } = await journeyStore.fetchJourney();
      return journeyStore.saveLessonProgress(next?.lesson_id ?? 0, 77, 77, true);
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

/** Ten minutes later. */
function openAgain({ store }: Phone, who: string): Promise<Phone> {
  const saves: string = (store as any).saves;
  Object.assign(store, { saves: saves.replace(/"at":(\d+)/g, (_, at) => `"at":${at - 600_000}`) });
  return phoneOf(who, store);
}

test.each(Object.entries(taps))(
  '%s: without a network it is there, once, after the phone has ended the app, and nothing is offered or asked again',
  async (_, { who = 'ibo', run, stands }) => {
    const before = await phoneOf(who);
    const { fetch } = globalThis;
    const network = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation((address, request) =>
        request?.method === 'POST' ? new Promise(() => {}) : fetch(address, request),
      );
    void run(before);
    await vi.waitFor(() => expect(before.unanswered.kept).not.toEqual([]));
    network.mockRestore();
    expect(await database.rows(stands)).toHaveLength(0);
    const after = await openAgain(before, who);
    await after.sendLeft();
    await after.sendLeft();
    const left = Object.keys(after.store).filter((name) => !always.includes(name));
    expect([await database.rows(stands), left]).toEqual([[{}], []]);
  },
);

test('what is on its way since the last start stands in its list as it was saved', async () => {
  const before = await phoneOf('ibo');
  await beginHabit();
  const [ticked, moved] = [await inAgenda(before, task, 'Ticked'), await inAgenda(before, task, 'Moved')];
  const [status, told] = [await recordOf(before, 'Status'), await recordOf(before, 'Told')];
  const habits = await before.open(before.HabitsScreenState, {});
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void ticked.state.toggleTodoItem(ticked.item);
  void moved.state.reschedule(moved.item)(chosen);
  void before.changeStatus(status, 'registered');
  const outcome = { action: 'outcome', next_at: '2031-03-05T19:00' };
  void before.postProspectActivity({ ...outcome, id: status.id, result: 'no_answer' }).catch(() => {});
  void before.postProspectActivity({ ...outcome, id: told.id, result: 'thinking' }).catch(() => {});
  void habits.checkInHabit(1, 'yes');
  network.mockRestore();
  const { open, ...after } = await phoneOf('ibo', before.store);
  const { items } = await open(after.TodoAgendaScreenState, {});
  const shown = (title: string) => after.savedItem(items.find((item) => item.title === title) as (typeof items)[0]);
  expect([shown('Ticked').completed, shown('Moved').due]).toEqual([true, chosen]);
  const list = await open(after.ProspectsScreenState, {});
  for (const [{ id }, saved] of [
    [status, 'registered'],
    [told, 'progress'],
  ] as const) {
    const record = list.recordOf(id) as typeof status;
    expect([after.savedProspect(record).status, record.status]).toEqual([saved, 'new']);
  }
  expect((await open(after.HabitsScreenState, {})).shownChallenge?.checkHistory).toEqual({ 1: 'yes' });
  await after.sendLeft();
});

test('a tick in the agenda and the same person’s new status both count', async () => {
  const before = await phoneOf('ibo');
  const { state, item } = await inAgenda(before, prospect, 'Both');
  const record = await before.fetchWholeProspect(item.id);
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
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
    if (item.title === 'Twice') void state.toggleTodoItem({ ...item, completed: true });
  }
  network.mockRestore();
  const { apiPost } = await phoneOf('ibo');
  for (const status of ['done', 'pending']) await apiPost('/v1/ibo/todo_toggle.php', { id: tasks[1]?.item.id, status });
  for (const status of ['contacted', 'new'])
    await apiPost('/v1/prospect/update.php', { id: people[1]?.item.id, status });
  const after = await openAgain(before, 'ibo');
  await after.sendLeft();
  expect(after.unanswered.kept).toEqual([]);
  const done = sql`
    select title from tasks where title in ('Twice', 'Since') and completed_at is not null union all
    select full_name from prospects where full_name in ('Twice', 'Since') and done_from is not null`;
  expect(await database.rows(done)).toEqual([]);
});

test.each(Object.entries(forms))(
  'a %s whose answer was lost is one when a word is changed and it is sent again',
  async (_, { who = 'ibo', column, open }) => {
    await clear(column, 'Selam M');
    const stored = () => wordsIn(column, 'Selam M');
    const form = await open(await phoneOf(who));
    form.write('Selam Mene');
    await withoutAnswers(() => form.send().catch(() => {}));
    expect(await stored()).toEqual(['Selam Mene']);
    form.write('Selam Mine');
    await form.send().catch(() => {}); // the page that follows needs a browser
    expect(await stored()).toEqual(['Selam Mine']);
  },
  30_000,
);

test('what means something for its moment alone, or is secret, leaves nothing on the phone', async () => {
  const phone = await phoneOf('leader');
  const settings = await phone.open(phone.SettingsPageState, {});
  Object.assign(settings, { currentPassword: 'demo1234', newPassword: 'Dehna 2031', confirmPassword: 'Dehna 2031' });
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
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
  await vi.waitFor(() => expect(network).toHaveBeenCalledTimes(calls.length));
  expect(phone.unanswered.kept).toEqual([]);
  network.mockRestore();
});

test('after a lost answer, another task is another one, whatever has become of the first', async () => {
  const state = await forms.task?.open(await phoneOf('trainee'));
  const titles = async () =>
    (await database.rows(sql`select title from tasks where title like 'Door %' order by id`)).map(({ title }) => title);
  asked.mockResolvedValue(true);
  const add = async (title: string) => {
    state?.write(title);
    await state?.send();
  };
  await withoutAnswers(() => add('Door one'));
  state?.write('');
  await add('Door two');
  await withoutAnswers(() => add('Door three is blue'));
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
  asked.mockClear();
  await withoutAnswers(() => send('Comment one'));
  await withoutAnswers(() => send('Comment two'));
  await send('Comment two');
  await send('Comment two');
  expect(await wordsIn('post_comments.content', 'Comment')).toEqual(['Comment one', 'Comment two', 'Comment two']);
  expect(asked).not.toHaveBeenCalled();
});

test('what was put back in a report after a lost answer is still to be sent', async () => {
  const { open, TraineeDailyReportScreenState } = await phoneOf('trainee');
  const { form, saveTraineeDailyReport: save } = await open(TraineeDailyReportScreenState, {});
  const { sport } = form.fields;
  form.enter({ sport: !sport });
  await withoutAnswers(save);
  form.enter({ sport });
  expect(form.isChanged).toBe(true);
  await form.load(); // as when the app comes to the front
  await save();
  await form.load();
  expect(form).toMatchObject({ isChanged: false, fields: { sport } });
});

test('a report that the phone could not send yet stands in its form, until the server has it', async () => {
  const before = await phoneOf('trainee');
  const { form, saveTraineeDailyReport: save } = await before.open(before.TraineeDailyReportScreenState, {});
  form.enter({ workbook_note: 'Chapter 7' });
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void save();
  await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
  network.mockRestore();

  const after = await phoneOf('trainee', before.store);
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  await after.sendLeft();
  const { form: again } = await after.open(after.TraineeDailyReportScreenState, {});
  expect(again).toMatchObject({ isChanged: true, fields: { workbook_note: 'Chapter 7' } });
  away.mockRestore();
  await after.sendLeft();
  await vi.waitFor(() => expect(again).toMatchObject({ isChanged: false, fields: { workbook_note: 'Chapter 7' } }));
});

const openReport = async ({ open, IboDailyReportScreenState }: Phone) => {
  const state = await open(IboDailyReportScreenState, {});
  const pick = (name: string) => {
    const png = Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex');
    pickPicture.mockResolvedValueOnce(new File([png, name], name));
    return state.pickReceiptImage();
  };
  return { state, pick, save: state.saveIboDailyReport };
};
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
  expect([form.saving.error, form.elsewhere('sales_actual')]).toEqual(['', undefined]);
  expect(await storedReceipt()).toBe('second');

  await pick('third');
  await withoutAnswers(save, 'daily_report.php');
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
  const lose = async ({ pick, save }: Report) => {
    await pick('mine');
    await withoutAnswers(save, 'daily_report.php');
  };
  const ways: [string | undefined, (report: Report) => unknown][] = [
    ['mine', ({ pick }) => pick('mine')],
    [undefined, ({ state }) => state.removeReceipt()],
    ['mine', lose],
    [undefined, async (report) => [await lose(report), report.state.removeReceipt()]],
  ];
  for (const [mine, change] of ways)
    for (const isSeenAgain of [false, true]) {
      await send('first');
      const report = await openReport(phone);
      await change(report);
      await send('theirs');
      if (isSeenAgain) await report.state.form.load();
      await report.save();
      expect([report.state.form.saving.status, await storedReceipt()]).toEqual([409, 'theirs']);
      await report.save();
      expect([report.state.saved, await storedReceipt()]).toEqual([true, mine]);
    }
});

test('an event that is sent again has each ticket type and session once', async () => {
  const event = sql`select id from events where title = 'Selam Mine'`;
  const count = async (table: string) =>
    (await database.row(sql`select count(*) as n from ${columns([table])} where event_id = (${event})`))?.n;
  expect([await count('ticket_types'), await count('event_sessions')]).toEqual([1, 2]);
});

test('a dream whose files were still on their way gets its photo, says that its film is missing, and leaves the form for a new one empty', async () => {
  const before = await phoneOf('trainee');
  const state = await before.open(before.DreamFormState, { sheet, dream: undefined });
  state.title = 'Sheger';
  state.photos.push({ path: '', file: picture('one.png'), address: 'one' });
  state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
  const network = withoutUploads();
  void state.save();
  await vi.waitFor(() => expect(before.unanswered.kept).toMatchObject([{ isForm: true }]));
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  const after = await phoneOf('trainee', before.store);
  await after.sendLeft();
  const [listed] = await after.fetchDreams();
  const dream = after.parseDream(listed as object);
  expect(dream).toMatchObject({ title: 'Sheger', imagePaths: [expect.any(String)], awaitsFilm: true });
  const open = (dream?: typeof state.dream) => after.open(after.DreamFormState, { sheet, dream });
  expect(await open()).toMatchObject({ title: '', photos: [], film: undefined, dream: undefined });
  const again = await open(dream);
  await vi.waitFor(() => expect(again.film?.file?.name).toBe('film.mp4'));
  expect(again.photos).toHaveLength(1);
});

test('a film that was to follow a dream’s new words is in its form again after a new start', async () => {
  const before = await phoneOf('trainee');
  const { data } = await before.apiPost('/v1/dream/create.php', { title: 'Gondar' });
  const state = await before.open(before.DreamFormState, { sheet, dream: before.parseDream(data) });
  state.title = 'Gonder';
  state.film = { path: '', file: new File([new Uint8Array(5_000_000)], 'film.mp4') };
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void state.save();
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  const after = await phoneOf('trainee', before.store);
  await after.sendLeft();
  const dream = (await after.fetchDreams()).map((each) => after.parseDream(each)).find(({ id }) => id === data.id);
  expect(dream).toMatchObject({ title: 'Gonder', awaitsFilm: true });
  const again = await after.open(after.DreamFormState, { sheet, dream });
  await vi.waitFor(() => expect(again.film?.file?.name).toBe('film.mp4'));
});

test('a post that was called off while it waited for the network is not published later', async () => {
  const { open, NewPostState, unanswered, apiClient } = await phoneOf('leader');
  apiClient.holdsOut = true;
  const state = await open(NewPostState, { sheet });
  pickPicture.mockResolvedValueOnce(picture('post.png'));
  await state.pickViralPhoto();
  state.title = 'News';
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  const sending = state.submitNewPost();
  await vi.waitFor(() => expect(apiClient.isHeld).toBe(true), 5000);
  expect(unanswered.kept).toHaveLength(1);
  state.cancel();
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
  await withoutAnswers(() => up().catch(() => {}));
  await up();
  const lessons = await database.rows(
    sql`select id from academy_lessons where module_id = ${module?.id} order by place`,
  );
  expect(lessons.map(({ id }) => id)).toEqual([ids[2], ids[0], ids[1]]);
});
