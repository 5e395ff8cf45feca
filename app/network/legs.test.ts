import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { ask } from '../core/ask';
import { createState, Page } from '../core/page';
import { login, logout } from '../core/session';
import { snack } from '../core/snack';
import { pickPicture } from '../platform/pictures';
import { LegSettingsScreenState } from './LegSettingsScreen.state';
import { legEdits } from './legEdits';
import { myLegs } from './myLegs';

vi.mock('../core/ask', () => ({ ask: vi.fn() }));
vi.mock('../platform/pictures', () => ({ pickPicture: vi.fn() }));

const { address, database } = await startTestServer();
const base = `${address}/api`;
apiClient.base = base;
const { fetch } = globalThis;
afterEach(() => void vi.restoreAllMocks());

async function openSettings() {
  const page = new Page({});
  const state = createState(LegSettingsScreenState, page);
  state.start();
  await myLegs().load();
  return { page, state };
}
const stored = async () => {
  const rows = await database.rows(sql`
    select leg, team_name, color, photo from leg_settings where member_id = ${apiClient.currentUser?.id ?? 0} order by leg`);
  return rows.map((row) => [row.leg, row.team_name, row.color, row.photo !== null]);
};
/** Lets calls through until `fails` is true for their path. */
const breakCalls = (fails: (path: string) => boolean) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    if (fails(String(url))) throw new TypeError('No connection');
    return fetch(url, request);
  });

test('two legs renamed quickly are both stored although the screen is left at once, and no other leg is touched', async () => {
  await login('ibo', 'demo1234');
  const { page, state } = await openSettings();
  state.typeName('አንበሳ');
  state.showLeg(2);
  state.typeName('Urj');
  state.typeName('Urjii');
  page.closed();
  expect(myLegs().nameOf(1)).toBe('አንበሳ');
  await vi.waitFor(() => expect(legEdits().waiting).toEqual([]));
  expect(await stored()).toEqual([
    [1, 'አንበሳ', '', false],
    [2, 'Urjii', '', false],
  ]);
  await myLegs().load();
  expect(myLegs().nameOf(2)).toBe('Urjii');
});

test('what could not be sent stays marked, is not left without a question, and follows when the network is back', async () => {
  await login('ibo', 'demo1234');
  const { page, state } = await openSettings();
  let isAway = true;
  breakCalls(() => isAway);
  state.chooseColor('#EF4444');
  await vi.waitFor(() => expect(legEdits().hasFailed).toBe(true));
  expect(legEdits().waiting).toEqual([1]);
  expect(snack.message).toMatch('ማስቀመጥ አልተቻለም');
  expect(page.beforeBack?.()).toBe(true);
  expect(ask).toHaveBeenCalled();

  isAway = false;
  apiClient.reachable = true;
  await vi.waitFor(() => expect(legEdits().waiting).toEqual([]));
  expect((await stored())[0]).toEqual([1, 'አንበሳ', '#EF4444', false]);
  expect(page.beforeBack?.()).toBe(false);
  page.closed();
});

test('a photo counts as saved only when its leg is, and a name does not wait for it', async () => {
  await login('ibo', 'demo1234');
  const { page, state } = await openSettings();
  const picture = new File([Buffer.from('ffd8ffe000104a46494600010100', 'hex')], 'a.jpg');
  vi.mocked(pickPicture).mockResolvedValue(picture);
  let isAway = true;
  const calls = breakCalls((url) => isAway && url.includes('legs/save'));
  state.showLeg(5);
  snack.hide();
  await state.choosePhoto();
  expect(snack.message).toMatch('ፎቶ ተጭኗል ግን ማስቀመጥ አልተቻለም');
  expect(legEdits().waiting).toEqual([5]);

  isAway = false;
  calls.mockClear();
  await state.save();
  expect(calls.mock.calls.map(([url]) => String(url).replace(base, ''))).toEqual(['/v1/legs/save.php']);
  expect((await stored()).at(-1)).toEqual([5, '', '', true]);
  // The phone has the picture already.
  expect(myLegs().of(5).photo).toMatch(/^blob:/);

  let arrive = () => {};
  calls.mockImplementation(async (url, request) => {
    if (String(url).includes('upload')) await new Promise<void>((resolve) => (arrive = resolve));
    return fetch(url, request);
  });
  const sent = state.choosePhoto();
  await vi.waitFor(() => expect(legEdits().saving).toBe(true));
  state.typeName('Haaraa');
  await vi.waitFor(async () => expect((await stored()).at(-1)).toEqual([5, 'Haaraa', '', true]));
  expect(legEdits().waiting).toEqual([5]);
  arrive();
  await sent;
  expect(legEdits().waiting).toEqual([]);
  page.closed();
});

test('the photo chosen last is the one that stays, whatever this or another phone sends meanwhile', async () => {
  await login('member15', 'demo1234');
  const { page, state } = await openSettings();
  const picture = (end: string) => new File([Buffer.from(`ffd8ffe000104a46494600010100${end}`, 'hex')], 'a.jpg');
  const photoBytes = async () => (await (await fetch(address + (await photoOf()))).arrayBuffer()).byteLength;
  const photoOf = async () =>
    (await database.row(sql`select photo from leg_settings where member_id = ${myLegs().member}`))?.photo;
  let arrive = () => {};
  const calls = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    if (String(url).includes('save')) await new Promise<void>((resolve) => (arrive = resolve));
    return fetch(url, request);
  });
  vi.mocked(pickPicture).mockResolvedValueOnce(picture('')).mockResolvedValueOnce(picture('00'));
  const first = state.choosePhoto();
  await vi.waitFor(() => expect(calls).toHaveBeenCalledTimes(2));
  const second = state.choosePhoto();
  calls.mockImplementation(fetch);
  arrive();
  await Promise.all([first, second]);
  expect([legEdits().waiting, await photoBytes()]).toEqual([[], 15]);

  // Another phone's upload comes between this one's and its saving.
  calls.mockImplementation(async (url, request) => {
    const answer = await fetch(url, request);
    if (String(url).includes('upload'))
      await fetch(url, { ...request, headers: { authorization: `Bearer ${apiClient.token}` } });
    return answer;
  });
  vi.mocked(pickPicture).mockResolvedValueOnce(picture('0000'));
  await state.choosePhoto();
  expect(legEdits().hasFailed).toBe(true);
  calls.mockImplementation(fetch);
  state.typeName('Leenca');
  await state.save();
  expect([legEdits().waiting, await photoBytes()]).toEqual([[], 16]);
  page.closed();
});

test('the next member on this phone sees nothing of it, and is not given what was still to be sent', async () => {
  await login('ibo', 'demo1234');
  const { state } = await openSettings();
  state.typeName('Gadaa');
  const edits = legEdits();
  await logout();
  expect(myLegs().nameOf(1)).toBe('ሌግ A');
  await login('leader2', 'demo1234');
  expect(myLegs().nameOf(1)).toBe('ሌግ A');
  expect(await edits.sendAll()).toBe(false);
  expect(await stored()).toEqual([]);
});
