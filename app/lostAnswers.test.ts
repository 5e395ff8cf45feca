import { expect, test, vi } from 'vitest';
import { columns, type Sql, sql } from '../server/core/sql';
import { startTestServer } from '../server/core/testServer';
import { startPhone, storeAfterEnd, withoutAnswers } from './core/testPhone';

const pickPicture = vi.hoisted(() => vi.fn());
vi.mock('./platform/pictures', () => ({ pickPicture }));
vi.mock('./core/ask', () => ({ ask: async () => true }));
const asked = vi.hoisted(() => vi.fn(async () => false));
vi.mock('./core/askWhetherAnother', () => ({ askWhetherAnother: asked }));
vi.mock('./platform/pause', () => ({ pause: async () => {} }));
/** A sheet that has opened, as who writes in it has it. */
const sheetOpen = vi.hoisted(() => ({ draft: { text: '' }, send: async (): Promise<unknown> => undefined }));
const openSheet = async (_: unknown, draft: { text: string }, send: () => Promise<unknown>): Promise<undefined> => {
  Object.assign(sheetOpen, { draft, send });
  return undefined;
};
vi.mock('./academy/qna/sheets', () => ({ showAnswerSheet: openSheet }));
vi.mock('./growth/habits/ReplyDialog', () => ({ askForReply: openSheet }));

const { address, database } = await startTestServer();
const phoneOf = (name: string, store?: object) =>
  startPhone(
    address,
    name,
    async () => ({
      ...(await import('./core/leftSaves')),
      ...(await import('./core/saves')),
      ...(await import('./prospects/form/ProspectFormScreen.state')),
      ...(await import('./prospects/detail/ProspectDetailScreen.state')),
      ...(await import('./daily_work/agenda/TodoAgendaScreen.state')),
      ...(await import('./daily_work/reports/TraineeDailyReportScreen.state')),
      ...(await import('./daily_work/reports/IboDailyReportScreen.state')),
      ...(await import('./growth/goals/GoalSettingScreen.state')),
      ...(await import('./growth/habits/HabitsScreen.state')),
      ...(await import('./growth/journey/Journey90Screen.state')),
      ...(await import('../common/growth/routines')),
      ...(await import('./growth/dreams/DreamForm.state')),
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
      ...(await import('./outreach/social/usage')),
    }),
    store,
  );
type Phone = Awaited<ReturnType<typeof phoneOf>>;

/** A form in which a word can be written and sent; where that word is stored, and for whom. */
interface Form {
  who?: string;
  column: string;
  open(phone: Phone): Promise<{ write(word: string): unknown; send(): Promise<unknown> }>;
}
const idOf = (handle: string) => sql`(select id from members where handle = ${handle})`;
const sheet = { close() {} } as never;
const inAYear = { date: '2031-03-05', time: '19:00' };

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
    async open({ legEdits, myLegs }) {
      await myLegs().load();
      return { write: (name) => legEdits().edit(2, { name }, 60_000), send: () => legEdits().send(2) };
    },
  },
  dream: {
    column: 'dreams.title',
    async open({ open, DreamFormState }) {
      const state = await open(DreamFormState, { sheet, dream: undefined });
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
  'comment on a post': {
    column: 'post_comments.content',
    async open({ open, CommentsState }) {
      const post = await database.row(sql`select id from posts limit 1`);
      const state = await open(CommentsState, { post, sheet: {} } as never);
      return { write: (word) => (state.line.text = word), send: () => state.line.send() };
    },
  },
  'post for elsewhere': {
    column: 'social_posts.text',
    async open({ open, PostComposerState }) {
      const state = await open(PostComposerState, { withAi: false, close() {} });
      return { write: (word) => (state.draft.text = word), send: state.savePostDraft };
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
};

/** The member's newest, so the current one. */
async function beginHabit(): Promise<number> {
  const habit = await database.row(sql`
    insert into habit_challenges (member_id, old_habit, new_habit, started_on, created_at)
    values (${idOf('ibo')}, 'Late', 'Early', current_date, now()) returning id`);
  return habit?.id;
}

/** What is done with a tap, and what is found in the database once it is done. */
interface Tap {
  who?: string;
  run(phone: Phone): Promise<unknown>;
  stands: Sql;
}
const taps: Record<string, Tap> = {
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

/** It runs for the fifth day, with the usual routines. */
async function beginJourney() {
  await database.rows(sql`delete from journeys`);
  await database.rows(sql`delete from journey_routines`);
  await database.rows(sql`insert into journeys (member_id, started_on) values (${idOf('ibo')}, current_date - 4)`);
  await database.rows(sql`
    insert into journey_routines (member_id, place, routine_key, name, icon_key, color_key, target_count)
    values (${idOf('ibo')}, 0, 'invite', 'Invite', 'mail', 'blue', 3)`);
}

test('what was tapped without a network is there, once, after the phone has ended the app, and nothing is asked again', async () => {
  const { fetch } = globalThis;
  const count = async ({ stands }: Tap) => (await database.rows(stands)).length;
  for (const [name, tap] of Object.entries(taps)) {
    const { who = 'ibo', run } = tap;
    const before = await phoneOf(who);
    // What is sent never comes back; then the app is gone.
    const network = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation((address, request) =>
        request?.method === 'POST' ? new Promise(() => {}) : fetch(address, request),
      );
    void run(before);
    await vi.waitFor(() => expect(before.unanswered.kept, name).not.toEqual([]));
    network.mockRestore();
    expect([name, await count(tap)]).toEqual([name, 0]);
    const after = await phoneOf(who, await storeAfterEnd(before));
    await after.sendLeft();
    await after.sendLeft();
    expect([name, await count(tap), after.unanswered.kept]).toEqual([name, 1, []]);
  }
}, 60_000);

const wordsIn = async (column: string, start: string) => {
  const [table = '', name = ''] = column.split('.');
  const rows = await database.rows(sql`
    select ${columns([name])} as word from ${columns([table])} where ${columns([name])} like ${`${start}%`}`);
  return rows.map(({ word }) => word);
};

test.each(Object.entries(forms))(
  'a %s that was saved without a network is there, once, after the phone has ended the app, and is not offered again',
  async (_, { who = 'ibo', column, open }) => {
    const before = await phoneOf(who);
    const form = await open(before);
    form.write('Dehna');
    // What is sent never comes back; then the app is gone.
    const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
    void form.send();
    await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
    network.mockRestore();
    expect(await wordsIn(column, 'Dehna')).toEqual([]);
    const after = await phoneOf(who, await storeAfterEnd(before));
    await after.sendLeft();
    await after.sendLeft();
    expect(await wordsIn(column, 'Dehna')).toEqual(['Dehna']);
    expect([after.unanswered.kept, JSON.stringify(after.store).includes('Dehna')]).toEqual([[], false]);
    // What there can be only one of makes room for the next test.
    await database.rows(sql`delete from prospects where full_name = 'Dehna'`);
    await database.rows(sql`delete from journeys`);
    await database.rows(sql`delete from journey_routines`);
  },
  30_000,
);

test.each(Object.entries(forms))(
  'a %s whose answer was lost is one when a word is changed and it is sent again',
  async (_, { who = 'ibo', column, open }) => {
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
      select split_part(file_name, '.', 1) as name from files f join daily_reports on receipt_url like '%/' || f.name`)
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
