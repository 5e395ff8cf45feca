/*
 * Checks over HTTP how closed work days add up to a balance, a streak and a rank, and which
 * covenants are refused. Each test starts from `begin`, which signs in the same member and deletes
 * the covenant. `send` lays the status, the covenant and the last record of today into one object,
 * so that one comparison covers them. Days pass by moving the records back in the table.
 */
import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';

const { database, signIn } = await startTestServer();

const covenant = {
  last_year_income: 200_000,
  future_target: 500_000,
  activities: ['ማንበብ', 'መደወል', 'ክትትል', 'ገለፃ', 'ስፖርት', 'ፀሎት', 'መጻፍ'],
  decisive_activity_index: 1,
  full_name: ' Chaltu Bekele ',
  is_agreed: 1,
};
/** Two hours of the decisive activity and one of another: 4,000 birr. */
const day = { today_goal: 'ሁለት ሰዎችን መጋበዝ', hours: [1, 2, 0, 0, 0, 0, 0], cash_deduction: 2500 };

/** As if the clock had moved on. */
const nextDay = () => database.rows(sql`update mental_bank_records set day = day - 1`);

async function begin() {
  const phone = await signIn('trainee');
  // The old records must go with the covenant. Otherwise the second test would inherit the 7,699
  // birr of the first, and a deduction of 5 could not bring it to 0.
  await phone.post('/mental_bank/delete_mental_bank.php', {});
  const send = async (name: 'save' | 'daily', body: Row) => {
    const { data, ...answer } = await phone.post(`/mental_bank/${name}.php`, body);
    return { ...answer, ...data?.master, daily: data?.daily };
  };
  return { phone, send };
}

test('the balance carries over once, and several work days on one date count once in the streak', async () => {
  const { phone, send } = await begin();
  expect((await phone.get('/mental_bank/get.php')).data).toEqual({ master: null, daily: null });
  expect(await send('daily', day)).toMatchObject({ status: 409 });
  // What a phone believes of its balance, streak and deposit does not count.
  const boast = { previous_balance: 10_000, streak_days: 99, todays_deposit: 1e9, final_remaining: 1e9 };
  expect(await send('save', { ...covenant, ...boast })).toMatchObject({
    full_name: 'Chaltu Bekele',
    is_agreed: true,
    ...{ previous_balance: 0, streak_days: 0, rank: 'novice', is_submitted_today: false, daily: null },
  });

  const first = await send('daily', { ...day, ...boast, key: 'a' });
  expect(first).toMatchObject({ previous_balance: 0, streak_days: 1, is_submitted_today: true });
  expect(first.daily).toMatchObject({ hours_data: day.hours, todays_deposit: 4000, final_remaining: 1500 });
  // The answer was lost, and the member corrected a figure before sending it again.
  expect((await send('daily', { ...day, key: 'a', cash_deduction: 500 })).daily.final_remaining).toBe(3500);
  // A new key on the same date makes a second record: 3,500 + 4,000 = 7,500. `previous_balance`
  // leaves out this last one.
  const second = await send('daily', { ...day, key: 'b', cash_deduction: 0, affirmations: ['እችላለሁ'] });
  expect(second).toMatchObject({ previous_balance: 3500, streak_days: 1, daily: { final_remaining: 7500 } });
  expect(second.daily.affirmations).toEqual(['እችላለሁ']);

  await nextDay();
  const open = { previous_balance: 7500, streak_days: 1, is_submitted_today: false };
  expect((await phone.get('/mental_bank/get.php')).data).toMatchObject({ master: open, daily: null });
  // A new covenant changes neither; from then on an hour is worth something else.
  expect(await send('save', { ...covenant, last_year_income: 99_999 })).toMatchObject(open);
  // The negative and the missing hours count as 0, and so does the deduction of -50. That leaves
  // one hour at the new rate: 7,500 + 199 = 7,699. The deposits stored earlier keep their old
  // worth.
  const third = await send('daily', { ...day, hours: [-3, null, 1], cash_deduction: -50 });
  expect(third).toMatchObject({ previous_balance: 7500, streak_days: 2, daily: { final_remaining: 7699 } });

  // After two days yesterday has no record either, which breaks the streak, while the balance
  // stays.
  await nextDay();
  await nextDay();
  expect((await phone.get('/mental_bank/get.php')).data.master).toMatchObject({
    previous_balance: 7699,
    streak_days: 0,
  });
});

test('the balance goes from nothing to 2^31, and ranks follow the streak', async () => {
  const { phone, send } = await begin();
  await send('save', { ...covenant, last_year_income: 1e12 });
  expect((await send('daily', { ...day, hours: [0], cash_deduction: 5 })).daily.final_remaining).toBe(0);
  // The deposit is kept whole at 192 billion, and it is the balance that is cut to 2^31.
  expect((await send('daily', { ...day, hours: [0, 24] })).daily).toMatchObject({
    todays_deposit: 192_000_000_000,
    final_remaining: 2_147_483_648,
  });
  // The hours of all records of a day count together, also when one of them is sent again.
  expect((await send('daily', { ...day, hours: [0, 1] })).errors).toHaveProperty('hours');
  const mine = sql`member_id = ${phone.id}`;
  // Copies the newest record to the 29 days before it, which makes 30 days in a row with today.
  await database.rows(sql`
    insert into mental_bank_records (member_id, key, day, today_goal, hours, deposit, cash_deduction, earned_in_words,
      affirmations, reflection, wealth_saving)
    select member_id, ago, day - ago, '', hours, 0, 0, '', affirmations, '', ''
    from mental_bank_records, generate_series(1, 29) ago where ${mine} and id = (select max(id) from mental_bank_records)`);
  // The numbers must fall, because each pass deletes the oldest days and none come back. With 30
  // the limit lies just before the oldest day, so nothing goes; 29 and 13 are the first values
  // below the two thresholds.
  for (const [days, rank] of [
    [30, 'grandmaster'],
    [29, 'achiever'],
    [14, 'achiever'],
    [13, 'novice'],
  ] as const) {
    await database.rows(sql`
      delete from mental_bank_records where ${mine} and day <= (select max(day) from mental_bank_records) - ${days}::int`);
    expect((await phone.get('/mental_bank/get.php')).data.master).toMatchObject({ streak_days: days, rank });
  }
});

test('nothing is signed that is not whole', async () => {
  const { phone, send } = await begin();
  // A blank counts as empty, so seven activities with one blank among them are refused just like a
  // list of one.
  for (const [field, value] of [
    ['last_year_income', 0],
    ['future_target', ''],
    ['activities', covenant.activities.with(3, ' ')],
    ['activities', ['one']],
    ['full_name', ' '],
    ['is_agreed', 0],
  ] as const)
    expect(await send('save', { ...covenant, [field]: value })).toMatchObject({
      status: 400,
      errors: { [field]: expect.any(String) },
    });
  expect((await phone.get('/mental_bank/get.php')).data.master).toBeNull();
});
