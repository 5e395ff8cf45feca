/*
 * Drives three phones on one server to see that a voice room goes on while its member walks
 * through other pages. The leader speaks and the trainee listens, so the sound that reaches the
 * trainee is the measure: away from the room's page, during a call from a third member, and after
 * that call. Signing out then has to take the leader out of the room, both on the page and in the
 * database.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { notifyFromJob } from '../server/notifications/notify';
import { connectionsOf, expectToReceive, openPhone } from './phone';

test('a room goes on behind other pages, hears nothing of a call, and ends with the session', async () => {
  const [{ page: leader, database, problems }, { page: trainee }] = await Promise.all([
    openPhone('leader'),
    openPhone('trainee'),
  ]);
  const button = (name: string) => leader.getByRole('button', { name, exact: true });
  const ringing = leader.locator('main:not([inert])').getByRole('button', { name: 'አንሳ' });
  await leader.getByRole('button', { name: 'መልእክቶች' }).click(); // its name also tells how many are unread
  await leader.locator('main').nth(1).getByText('ንስር ቡድን').click();
  await button('ቮይስ ቻት').click();
  await button('እሺ').click();
  await button('ጠፍቷል').click();
  await trainee.getByRole('button', { name: 'ሜኑ' }).click();
  await trainee.getByRole('dialog').getByText('መልእክቶች').click();
  await trainee.locator('main').nth(1).getByText('ንስር ቡድን').click();
  await trainee.getByText('ተቀላቀል').click();
  // Sound has to arrive once before anything else is tried, or the silence expected later would
  // prove nothing.
  await expectToReceive(trainee, { sound: true });

  // A reminder is shown there, and makes no sound.
  const alarms: string[] = [];
  leader.on('request', (request) => request.url().includes('alarm') && alarms.push(request.url()));
  const me = await database.row(sql`select id from members where handle = 'leader'`);
  await notifyFromJob(database, me?.id, { type: 'todo_ring', title: 'To-Do!' });
  await leader.getByText('To-Do!').waitFor();
  // A request could still follow after the text is shown, so the empty list counts only a second
  // later.
  await leader.waitForTimeout(1000);
  expect(alarms).toEqual([]);

  // Compared again once the leader is back by VOICE, to see that walking away and returning has
  // not changed it.
  const before = await connectionsOf(leader);
  for (let step = 0; step < 3; step++) {
    await leader.goBack();
    await leader.waitForTimeout(300);
  }
  await button('ፕሮስፔክቶች').last().click();
  await leader.getByRole('heading', { name: 'ፕሮስፔክቶች' }).waitFor();
  await expectToReceive(trainee, { sound: true });
  await button('VOICE').click();
  await button('ማይክ').waitFor();
  expect(await connectionsOf(leader)).toBe(before);

  const { page: ibo } = await openPhone('ibo');
  await ibo.getByRole('button', { name: 'መልእክቶች' }).click();
  await ibo.locator('main').nth(1).getByText('ሰላማዊት ተስፋዬ', { exact: true }).click();
  await ibo.getByRole('button', { name: 'የድምፅ ጥሪ' }).click();
  await ringing.click();
  await expectToReceive(ibo, { sound: true });
  await expectToReceive(trainee, { sound: false });
  // A notice above the call can be closed, too.
  await ibo.locator('main:not([inert])').getByRole('button', { name: 'ዝጋ' }).click();
  // The button has the same label as when the room was entered, and is pressed again before the
  // trainee is expected to hear the leader.
  await button('ጠፍቷል').click();
  await expectToReceive(trainee, { sound: true });

  await leader.goBack(); // the list of prospects
  await leader.goBack();
  await button('ሜኑ').click();
  await button('ውጣ').click();
  await button('አዎ').click();
  await leader.locator('input[autocomplete=username]').waitFor();
  expect(await button('VOICE').count()).toBe(0);
  // Polled, since the row may change a moment after the sign-in form is there. The whole list is
  // compared, so the leader must be gone and the trainee still in it.
  const people = () =>
    database.rows(
      sql`select m.handle from voice_people p join members m on m.id = p.member_id where seen_at is not null`,
    );
  await expect.poll(people).toEqual([{ handle: 'trainee' }]);
  // The demo's pictures are not there, and the home asks for its legs once more while its member leaves.
  expect(problems.filter((text) => !/status of 40[14]/.test(text))).toEqual([]);
});
