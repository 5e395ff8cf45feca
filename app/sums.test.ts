/*
 * Checks that sums of money typed in different notations reach the database as the numbers meant,
 * and that an ambiguous one changes nothing. One table pairs money fields with a way to save them
 * and a query for what is stored; another pairs typed texts with their sums. Each field gets one
 * test, which goes through the texts in order and reads the query before and after a save. Server,
 * database and both phones are set up once and shared, so rows and drafts left by one save are
 * still there for the next. The last test posts work hours straight to the server.
 */
import { expect, test } from 'vitest';
import { type Sql, sql } from '../server/core/sql';
import { startTestServer } from '../server/core/testServer';
import { startPhone } from './core/testPhone';

const { address, database } = await startTestServer();
/**
 * The modules are imported inside the callback, so they load only when startPhone calls it. Static
 * imports would run before the test server has an address.
 */
const phoneOf = (name: string) =>
  startPhone(address, name, async () => ({
    ...(await import('./growth/mental_bank/MentalBankScreen.state')),
    ...(await import('./growth/goals/GoalsScreen.state')),
    ...(await import('./daily_work/reports/IboDailyReportScreen.state')),
    ...(await import('./academy/coaching/CoachingServicesEditor.state')),
    ...(await import('./events/manage/EventEditorScreen.state')),
    ...(await import('./events/event/ExpenseSheet')),
    ...(await import('./core/api')),
  }));
const phones = { ibo: await phoneOf('ibo'), leader: await phoneOf('leader') };

interface Field {
  who?: keyof typeof phones;
  isDollars?: boolean;
  /** Types it into its form and saves that. */
  save(phone: typeof phones.ibo, typed: string): Promise<unknown>;
  /**
   * Must give its number under the name sum, from the row that save writes to. It runs before and
   * after the save, so it may not depend on the typed text.
   */
  stored: Sql;
}

/**
 * Both incomes begin as a plain 9 and the computed key then overwrites the one under test, so a
 * refusal can only come from the typed text.
 */
const covenant = (name: 'last_year_income' | 'future_target'): Field => ({
  async save({ open, MentalBankScreenState }, typed) {
    const state = await open(MentalBankScreenState, {});
    const activities = Array(7).fill('Call');
    state.writeCovenant({ last_year_income: '9', future_target: '9', activities, full_name: 'Hana', [name]: typed });
    Object.assign(state, { isAgreed: true, signatureStrokes: [[{ x: 1, y: 1 }]] });
    state.validateGoalSetup();
    // The covenant is saved only if the validation has led to its view; otherwise nothing is sent
    // and the stored sum stays.
    if (state.view === 'covenant') await state.saveCovenant();
    state.page.closed(); // with the draft, which the next page would begin with
  },
  stored: sql`select ${name === 'future_target' ? sql`future_target` : sql`last_year_income`} as sum
    from mental_banks join members m on m.id = member_id where handle = 'ibo'`,
});
/**
 * The form's name and the column are given separately because they can differ, as bonusEarned and
 * bonus_earned do.
 */
const goal = (name: 'income' | 'sales' | 'bonusEarned', column: Sql): Field => ({
  isDollars: true,
  async save({ open, GoalsScreenState }, typed) {
    const { goals, page } = await open(GoalsScreenState, {});
    goals.weekly.edit();
    goals.weekly.enter({ [name]: typed });
    await goals.weekly.saveGoalWithProof();
    page.closed(); // with the draft, too
  },
  stored: sql`select ${column} as sum from goals join members m on m.id = member_id where handle = 'ibo' and period = 'weekly'`,
});
const report = (name: 'sales_target' | 'sales_actual' | 'bonus_target' | 'bonus_actual', column: Sql): Field => ({
  isDollars: true,
  async save({ open, IboDailyReportScreenState }, typed) {
    const state = await open(IboDailyReportScreenState, {});
    // What could not be sent is kept as a draft.
    state.form.enter({ sales_target: '', sales_actual: '', bonus_target: '', bonus_actual: '', [name]: typed });
    await state.saveIboDailyReport();
  },
  stored: sql`select ${column} as sum from daily_reports join members m on m.id = member_id
    where handle = 'ibo' order by day desc limit 1`,
});

/**
 * The lowest id makes the update and the later query meet the same visitor, as long as no order
 * for that visitor comes in between.
 */
const visitorOfIbo = sql`(
  select min(v.id) from presentation_visitors v join members m on m.id = member_id
  where handle = 'ibo' and not exists (select from presentation_orders where visitor_id = v.id))`;
const bookingOfLeader = sql`(
  select min(b.id) from coaching_bookings b join members m on m.id = leader_id where handle = 'leader' and price > 0)`;

const fields: Record<string, Field> = {
  'last year’s income': covenant('last_year_income'),
  'next year’s income': covenant('future_target'),
  'money earned on a work day': {
    async save({ open, MentalBankScreenState }, typed) {
      const state = await open(MentalBankScreenState, {});
      // Each round ends by locking the session, so the next one has to start a new work day before
      // it can write.
      if (state.locked) await state.startNewWorkDay();
      state.write({ cash_deduction: typed });
      await state.lockTodaySession();
    },
    stored: sql`select cash_deduction as sum from mental_bank_records r join members m on m.id = member_id
      where handle = 'ibo' order by r.id desc limit 1`,
  },
  'goal for the income': goal('income', sql`income`),
  'goal for sales': goal('sales', sql`sales`),
  bonus: goal('bonusEarned', sql`bonus_earned`),
  'planned sales': report('sales_target', sql`sales_target_usd`),
  sales: report('sales_actual', sql`sales_actual_usd`),
  'planned bonus': report('bonus_target', sql`bonus_target_usd`),
  'bonus of the day': report('bonus_actual', sql`bonus_actual_usd`),
  'coaching’s price': {
    who: 'leader',
    async save({ open, CoachingServicesEditorState }, typed) {
      const state = await open(CoachingServicesEditorState, { services: [] });
      Object.assign(state.drafts[0] as object, { title: `Talk ${typed}`, price: typed });
      await state.save();
    },
    stored: sql`select price as sum from coaching_services order by id desc limit 1`,
  },
  'ticket’s price': {
    who: 'leader',
    async save({ open, EventEditorState }, typed) {
      const state = await open(EventEditorState, {});
      state.type('title', 'Evening');
      state.type('pay_phone', '0911556677');
      Object.assign(state.typeRows[0] as object, { price: typed });
      await state.submitEventEditor();
    },
    stored: sql`select price as sum from ticket_types order by id desc limit 1`,
  },
  'event’s expense': {
    who: 'leader',
    async save({ open, ExpenseState }, typed) {
      const event = await database.row(sql`
        select e.id from events e join members m on m.id = leader_id where handle = 'leader' limit 1`);
      const state = await open(ExpenseState, { eventId: event?.id, expense: undefined });
      Object.assign(state.form.fields, { title: 'Hall', amount: typed });
      // A refusal is a valid outcome here. The test judges by the stored sum alone, so a wrongly
      // refused text still fails there.
      await state.save().catch(() => {});
    },
    stored: sql`select amount as sum from event_expenses order by id desc limit 1`,
  },
  'visitor’s payment': {
    async save({ apiPost }, amount) {
      // Sets the status back so that each amount meets an unpaid visitor. The stored amount is
      // left alone, since the test compares with it.
      const visitor = await database.row(sql`
        update presentation_visitors set pay_status = 'none' where id = ${visitorOfIbo} returning id`);
      // No form is involved: the text goes to the server as typed, so the server has to read the
      // notation itself.
      await apiPost('/v1/presentation/gate.php', { action: 'pay_confirm', id: visitor?.id, ok: true, amount }).catch(
        () => {},
      );
    },
    stored: sql`select pay_amount as sum from presentation_visitors where id = ${visitorOfIbo}`,
  },
  'coaching payment': {
    who: 'leader',
    async save({ apiPost }, amount) {
      const booking = await database.row(sql`
        update coaching_bookings set pay_status = 'pending' where id = ${bookingOfLeader} returning id`);
      await apiPost('/v1/profile/hub.php', { action: 'booking_update', id: booking?.id, pay: 'paid', amount }).catch(
        () => {},
      );
    },
    stored: sql`select paid as sum from coaching_bookings where id = ${bookingOfLeader}`,
  },
};

/**
 * The ambiguous text comes last, so that earlier rounds have left a sum which it could wrongly
 * replace.
 */
const ways: [typed: string, sum: number | undefined][] = [
  ['2,500', 2500],
  ['1.5', 1.5],
  ['1,500.50', 1500.5],
  ['3 500', 3500],
  ['4500 ETB', 4500],
  ['5500 ብር', 5500],
  // Which sum is meant, nobody knows: what was there stays.
  ['1,5', undefined],
];

test.each(Object.entries(fields))(
  'a %s is stored as it was typed, or not at all',
  async (_, { who = 'ibo', isDollars, save, stored }) => {
    for (const [typed, sum] of ways) {
      // Read anew in each round: when '1,5' is typed, this is the 5500 of the round before.
      // Queries for the newest row also notice a wrongly added row this way.
      const before = (await database.row(stored))?.sum;
      // Dollar fields get their own currency: '4500 ETB' becomes '4500 USD', and '5500 ብር' becomes
      // '5500 $'.
      await save(phones[who], isDollars ? typed.replace('ETB', 'USD').replace('ብር', '$') : typed);
      // The typed text stands on both sides only so that a failure shows which notation broke. An
      // undefined sum falls back to the one read before.
      expect([typed, (await database.row(stored))?.sum]).toEqual([typed, sum ?? before]);
    }
  },
  60_000,
);

test('a work day has 24 hours, whatever a phone sends', async () => {
  const close = (hours: number[]) => phones.ibo.apiPost('/v1/mental_bank/daily.php', { hours });
  // 20 and 4.5 make 24.5 hours, so the request is refused with a message tied to the hours field.
  await expect(close([20, 4.5])).rejects.toMatchObject({ statusCode: 400, errors: { hours: expect.any(String) } });
  // 20 and 3.5 make 23.5, which fits. The two hours sent come back filled up with zeros to seven
  // entries.
  expect((await close([20, 3.5])).data.daily.hours_data).toEqual([20, 3.5, 0, 0, 0, 0, 0]);
});
