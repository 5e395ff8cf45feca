import { autorun } from 'mobx';
import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { sendLeft } from '../core/leftSaves';
import { createState, Page } from '../core/page';
import { login, logout } from '../core/session';
import { pickPicture } from '../platform/pictures';
import { LegSettingsScreenState } from './LegSettingsScreen.state';
import { myLegs } from './myLegs';

vi.mock('../platform/pictures', () => ({ pickPicture: vi.fn() }));
vi.mock('../core/ask', () => ({ ask: async () => true }));

const { address, database } = await startTestServer();
const base = `${address}/api`;
apiClient.base = base;
const { fetch } = globalThis;
afterEach(() => void vi.restoreAllMocks());

async function openSettings() {
  const page = new Page({});
  const state = createState(LegSettingsScreenState, page);
  await state.start();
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
  expect(myLegs.nameOf(1)).toBe('አንበሳ');
  await vi.waitFor(() => expect(myLegs.isSending).toBe(false));
  expect(await stored()).toEqual([
    [1, 'አንበሳ', '', false],
    [2, 'Urjii', '', false],
  ]);
  await myLegs.server.load();
  expect(myLegs.nameOf(2)).toBe('Urjii');
});

test('who rests after a word and its space goes on with the next one', async () => {
  await login('member14', 'demo1234');
  const { state } = await openSettings();
  state.typeName('My ');
  await state.save();
  expect([myLegs.nameOf(1), state.config.name]).toEqual(['My', 'My ']);
  state.showLeg(2);
  expect(state.config.name).toBe('');
});

test('what could not be sent stays marked, also once the page is left, and follows when the network is back', async () => {
  await login('ibo', 'demo1234');
  const { page, state } = await openSettings();
  const calls = breakCalls(() => true);
  state.chooseColor('#EF4444');
  await vi.waitFor(() => expect(calls).toHaveBeenCalled());
  expect([page.beforeBack?.(), myLegs.isSending, myLegs.of(1).color]).toEqual([false, true, '#EF4444']);
  page.closed();
  calls.mockRestore();
  await vi.waitFor(async () => {
    await sendLeft();
    expect(myLegs.isSending).toBe(false);
  });
  expect((await stored())[0]).toEqual([1, 'አንበሳ', '#EF4444', false]);
});

const picture = (end: string) => new File([Buffer.from(`ffd8ffe000104a46494600010100${end}`, 'hex')], 'a.jpg');

test('a name does not wait for a photo; of several photos the last one stays, until it is taken away', async () => {
  await login('member15', 'demo1234');
  const { page, state } = await openSettings();
  const shown = new Set<string>();
  page.onClose(autorun(() => shown.add(myLegs.of(5).photo)));
  const photoOf = async () =>
    (await database.row(sql`select photo from leg_settings where member_id = ${apiClient.currentUser?.id} and leg = 5`))
      ?.photo;
  const photoBytes = async () => (await (await fetch(address + (await photoOf()))).arrayBuffer()).byteLength;
  let arrive = () => {};
  const calls = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    if (String(url).includes('upload')) await new Promise<void>((resolve) => (arrive = resolve));
    return fetch(url, request);
  });
  vi.mocked(pickPicture).mockResolvedValueOnce(picture('')).mockResolvedValueOnce(picture('00'));
  state.showLeg(5);
  const first = state.choosePhoto();
  await vi.waitFor(() => expect(calls).toHaveBeenCalled());
  state.typeName('Haaraa');
  await vi.waitFor(async () => expect((await stored()).at(-1)).toEqual([5, 'Haaraa', '', false]));
  expect(myLegs.isSending).toBe(true);
  const second = state.choosePhoto();
  calls.mockImplementation(fetch);
  arrive();
  await Promise.all([first, second]);
  expect([myLegs.isSending, await photoBytes()]).toEqual([false, 15]);
  // The phone has the pictures already.
  expect([...shown]).toEqual(['', expect.stringMatching(/^blob:/), expect.stringMatching(/^blob:/)]);
  await state.removePhoto();
  expect([myLegs.of(5).photo, await photoOf()]).toEqual(['', null]);
  page.closed();
});

test('the next member on this phone sees nothing of it, and is not given what was still to be sent', async () => {
  await login('ibo', 'demo1234');
  const { state } = await openSettings();
  state.typeName('Gadaa');
  await logout();
  expect(myLegs.nameOf(1)).toBe('ሌግ A');
  await login('leader2', 'demo1234');
  expect(myLegs.nameOf(1)).toBe('ሌግ A');
  await new Promise((resolve) => setTimeout(resolve, 900));
  expect(await stored()).toEqual([]);
});
