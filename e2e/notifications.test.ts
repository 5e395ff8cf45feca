/*
 * Drives the app in a browser beside its server and database, to check that a message reaches the
 * right member once, by the way that fits: the worker's notification, or a banner and sound in the
 * page. Messages enter either straight through `worker.push` or through the server with
 * `notifyFromJob`. Results are read from `worker.shown`, from the banner, list and bell of the
 * page, and from peaks that `listen` gathers in a global of the page. That global is shared by
 * `loudest`, which reads it, and `forgetSounds`, which empties it between two measurements.
 */
import { readdirSync } from 'node:fs';
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Database } from '../server/core/database';
import { sql } from '../server/core/sql';
import { startPushService } from '../server/core/testPhones';
import { notifyFromJob } from '../server/notifications/notify';
import { pushPlanned } from '../server/notifications/plan';
import { openApp, signIn, theServer } from './browser';
import { workerOf } from './worker';

const phone = { permissions: ['notifications'], oldNews: true };
/**
 * One text in all four languages, so a test finds its message whichever of them the member reads.
 */
const words = (text: string) => ({ am: text, en: text, om: text, ti: text });
const idOf = async (database: Database, handle: string): Promise<number> =>
  (await database.row(sql`select id from members where handle = ${handle}`))?.id;

/** Notes how loud each sound of the page gets, by its address; 0 is silence. */
const listen = (context: BrowserContext) =>
  context.addInitScript(() => {
    // Keyed by the full address of the sound. The script runs anew in each document, so a reload
    // starts with an empty record.
    const loudest: Record<string, number> = {};
    Object.assign(globalThis, { loudest });
    const { play } = HTMLMediaElement.prototype;
    let output: AudioContext | undefined;
    HTMLMediaElement.prototype.play = async function () {
      // One context serves all sounds of the page. It may begin suspended, and then the analyser
      // would see nothing but silence, hence the wait for `resume`.
      output ??= new AudioContext();
      await output.resume();
      const analyser = new AnalyserNode(output);
      // From here on the element is heard only through this graph, so the analyser has to be
      // connected on to the output.
      output.createMediaElementSource(this).connect(analyser).connect(output.destination);
      const samples = new Float32Array(analyser.fftSize);
      // The default window of 2048 samples lasts about 43 ms at 48 kHz, so looking each 20 ms
      // makes the windows overlap and no short peak slips between them.
      const timer = setInterval(() => {
        analyser.getFloatTimeDomainData(samples);
        // Samples swing around zero, so their size counts: after a peak of 0.2, samples of -0.3
        // and 0.1 raise it to 0.3. Keeping the maximum lets a test ask after the sound has ended.
        loudest[this.src] = Math.max(loudest[this.src] ?? 0, ...samples.map(Math.abs));
      }, 20);
      // Browsers fire `pause` at the natural end of a sound too, so this also stops the timer
      // then.
      this.addEventListener('pause', () => clearInterval(timer));
      return play.call(this);
    };
  });
const loudest = (page: Page, name: string) =>
  page.evaluate((name) => {
    const { loudest } = globalThis as unknown as { loudest: Record<string, number> };
    // Part of the address is enough, and a sound that was never played counts as 0, the same as a
    // silent one.
    return Object.entries(loudest).find(([address]) => address.includes(name))?.[1] ?? 0;
  }, name);

const forgetSounds = (page: Page) =>
  page.evaluate(() => {
    const { loudest } = globalThis as unknown as { loudest: Record<string, number> };
    // Emptied in place: the replaced `play` holds on to this very object, and would go on writing
    // to the old one if a new one were put there.
    for (const address of Object.keys(loudest)) delete loudest[address];
  });

const banner = (page: Page) => page.locator('[popover] [role=alert]');

test('a push to the closed app shows a notification, and its tap opens the right screen', async () => {
  const { page, context, address, database } = await openApp('ibo@example.org', phone);
  const ibo = await idOf(database, 'ibo');
  const trainee = await idOf(database, 'trainee');
  await banner(page).waitFor({ state: 'visible' });
  const worker = await workerOf(context, address);
  await page.close();
  // Tapped away so that the exact lists expected below hold only what this test pushes.
  if ((await worker.shown()).length) await worker.tap();

  // Addressed to somebody other than the member signed in. Had it been shown, it would stand in
  // the list beside the next one.
  await worker.push({ type: 'rank', title: 'For another', to: trainee });
  await worker.push({ type: 'prospect', link_type: 'prospect', title: 'Somebody new', body: 'Call', to: ibo });
  await expect.poll(worker.shown).toEqual(['Somebody new|Call']);
  await worker.tap();
  expect(await worker.shown()).toEqual([]);
  const again = await context.newPage();
  await again.goto(address);
  await again.getByRole('heading', { name: 'ፕሮስፔክቶች' }).waitFor();
  // Leaves the app, so the next tap again finds no page of it open.
  await again.goto('about:blank');

  // Another page of this site in front, such as the member's own questionnaire, is not the app.
  const questionnaire = await context.newPage();
  await questionnaire.goto(`${address}/prospect-landing?userId=ibo`);
  await questionnaire.locator('main').waitFor();
  // No `link_type` this time, so `type` alone has to lead to the prospects; the missing body
  // leaves nothing after the bar.
  await worker.push({ type: 'prospect', title: 'Somebody else', to: ibo });
  await expect.poll(worker.shown).toEqual(['Somebody else|']);
  await worker.tap();
  await again.goto(address);
  await again.getByRole('heading', { name: 'ፕሮስፔክቶች' }).waitFor();
});

test('a reminder planned without a network comes at its time to the closed app', async () => {
  const { token, read } = (await startPushService()).phone('/phone');
  const { page, context, address, database } = await openApp('leader@example.org', phone);
  await banner(page).waitFor({ state: 'visible' });
  // An hour ahead, so that it cannot fall due before the test moves it.
  const at = Date.now() + 3_600_000;
  await page.evaluate(
    async ([token, member, at]) => {
      // This browser has no push service, so the phone of the test stands for it.
      const headers = { authorization: `Bearer ${localStorage.auth_token}`, 'content-type': 'application/json' };
      const body = JSON.stringify({ token });
      await fetch('/api/v1/notifications/register_token.php', { method: 'POST', headers, body });
      const scheduled = { number: 5, at, title: 'Call Abdi', body: '10:00', channel: 'appointment_channel' };
      localStorage.notification_plan = JSON.stringify([{ member, number: 5, scheduled, changedAt: Date.now() }]);
    },
    [token, await idOf(database, 'leader'), at] as const,
  );
  // The plan was written behind the running app's back; starting again makes the app read it and
  // bring it to the server.
  await page.reload();
  const planned = () => database.rows(sql`select at from planned_notifications where open`);
  await expect.poll(planned).toEqual([{ at: new Date(at).toISOString() }]);
  const worker = await workerOf(context, address);
  await page.close();

  // Makes the reminder due at once, instead of waiting the hour.
  await database.rows(sql`update planned_notifications set at = now()`);
  await pushPlanned(database);
  // The app may have planned reminders of its own meanwhile.
  const message = () => read().find(({ title }) => title === 'Call Abdi');
  await expect.poll(message).toBeTruthy();
  await worker.push(message() as object);
  // The same message a second time must not add a second notification.
  await worker.push(message() as object);
  const reminders = async () => (await worker.shown()).filter((text) => text.includes('Abdi'));
  await expect.poll(reminders).toEqual(['Call Abdi|10:00']);
});

/** Signed in, with the first banner gone, and a clock that can be put forward. */
async function signedIn(name: string) {
  const app = await openApp(undefined, phone);
  // Init scripts reach only documents loaded later, so the reload has to come after this and the
  // clock, and the sign-in after the reload.
  await listen(app.context);
  await app.page.clock.install();
  await app.page.reload();
  await signIn(app.page, `${name}@example.org`);
  await banner(app.page).getByRole('button', { name: 'ዝጋ' }).click();
  return { ...app, member: await idOf(app.database, name) };
}

test('news slide in, and what is read on one phone is read on the other', async () => {
  const { page, database, member } = await signedIn('leader2');
  const { page: other } = await signedIn('leader2');
  const unread = (phone: Page) => phone.getByLabel('ያልተነበበ').count();
  const bell = page.getByRole('button', { name: 'ማሳወቂያዎች', includeHidden: true }); // also below an open page
  const counted = Number(await bell.textContent());
  // Over an open menu, too, and back leads there.
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('dialog').waitFor();
  await notifyFromJob(database, member, { type: 'news', title: words('Good news') });
  await banner(page).getByText('Good news').click();
  await expect.poll(async () => Number(await bell.textContent())).toBe(counted + 1);
  await page.getByRole('button', { name: 'Good news' }).waitFor();
  // Taken once the new entry is in the list, so it includes that one, and reading it must give
  // exactly one less.
  const before = await unread(page);
  await page.getByRole('button', { name: 'Good news' }).click();
  await expect.poll(() => unread(page)).toBe(before - 1);
  await page.goBack();
  await page.getByRole('dialog').waitFor();
  await page.goBack();
  await expect.poll(async () => Number(await bell.textContent())).toBe(counted);
  await other.getByRole('button', { name: 'ማሳወቂያዎች' }).click();
  await other.getByRole('button', { name: 'Good news' }).waitFor();
  expect(await unread(other)).toBe(before - 1);

  // What a banner has led to is read as well.
  await notifyFromJob(database, member, { type: 'todo', title: words('Open tasks') });
  await banner(page).getByText('Open tasks').click();
  // The home stays in the document beneath an opened page, so a second `main` means that a page
  // has opened.
  await page.locator('main').nth(1).waitFor();
  await page.goBack();
  await expect.poll(async () => Number(await bell.textContent())).toBe(counted);
});

test('a ring for open tasks sounds and shows its banner, and is silent once they are done', async () => {
  // As the built server knows it; this one runs from its sources.
  const sound = readdirSync('dist/app/assets').find((name) => name.startsWith('qvl_alarm'));
  const { database } = await theServer();
  await database.rows(sql`update reminders set sound_url = ${`assets/${sound}`}`);
  const { page, member } = await signedIn('office');
  // An open task that is already due gives the ring its reason; completing it below takes that
  // away.
  await database.rows(sql`insert into tasks (member_id, title, due_at) values (${member}, 'Call', now())`);
  const ring = () => notifyFromJob(database, member, { type: 'todo_ring', title: words('Ring'), link_type: 'todo' });
  await ring();
  await banner(page).getByText('Ring').waitFor();
  // Full loudness is 1, so this asks for a peak that is clearly more than silence.
  await expect.poll(() => loudest(page, 'qvl_alarm')).toBeGreaterThan(0.05);

  // On another phone.
  await database.rows(sql`update tasks set completed_at = now() where member_id = ${member}`);
  // Waved away by a slow finger.
  await banner(page).hover();
  await page.mouse.down();
  // Thirty small moves instead of one jump, so the page sees a drag under way.
  await page.mouse.move(180, 10, { steps: 30 });
  await page.mouse.up();
  await banner(page).waitFor({ state: 'detached' });
  await forgetSounds(page);
  // Waiting begins before the ring, or a quick answer could be missed.
  const answered = page.waitForResponse(/list\.php\?limit=15/);
  await ring();
  await answered;
  // Absence cannot be polled for, so a banner or sound gets half a second after the answer to
  // appear.
  await page.waitForTimeout(500);
  expect([await banner(page).count(), await loudest(page, '')]).toEqual([0, 0]);
});

test('the next member on a phone sees and gets nothing of the one before', async () => {
  const { page, context, address, database, member } = await signedIn('ibo');
  const worker = await workerOf(context, address);
  await page.bringToFront();
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ውጣ' }).click();
  await page.getByRole('button', { name: 'አዎ' }).click();
  await signIn(page, 'trainee@example.org');
  await banner(page).getByRole('button', { name: 'ዝጋ' }).click();
  await notifyFromJob(database, member, { type: 'news', title: words('For the IBO') });
  await notifyFromJob(database, await idOf(database, 'trainee'), { type: 'news', title: words('For the trainee') });
  // Handed to this phone although its member has signed out: `to` no longer fits the one signed
  // in.
  await worker.push({ type: 'news', title: 'For the IBO', to: member });
  await banner(page).getByText('For the trainee').waitFor();
  expect((await worker.shown()).filter((text) => text.includes('IBO'))).toEqual([]);
});

test('the sound tests come as the real ones do: through the phone, and the alarm to be heard in any case', async () => {
  const { page, context, address } = await signedIn('leader');
  const worker = await workerOf(context, address);
  await page.bringToFront();
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ቅንብር', exact: true }).click();
  await forgetSounds(page);
  await page.getByRole('button', { name: '🔊 ድምፅ ሞክር' }).click();
  for (const [title, seconds] of [
    ['💬', 4],
    ['📞', 6],
  ] as const) {
    await expect.poll(async () => (await worker.shown()).join()).toContain(title);
    // Moves the page's clock on by 4 and then 6 seconds, each time only after the expected
    // notification has come, so the test need not sit through the pauses.
    await page.clock.fastForward(seconds * 1000);
  }
  await expect.poll(() => loudest(page, 'qvl_alarm')).toBeGreaterThan(0.05);
  // Asked after the alarm was heard: the message and the call were shown by the worker, and the
  // page itself must not have played their sounds.
  expect([await loudest(page, 'qvl_msg'), await loudest(page, 'qvl_ring')]).toEqual([0, 0]);
});
