import { expect, test } from 'vitest';
import { today } from '../../server/core/days';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { setAppLanguage } from '../core/language';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { snack } from '../core/snack';
import { DreamStripState } from './DreamStrip.state';
import { targetText, toDreamStripItem } from './dreams';
import { HomeScreenState } from './HomeScreen.state';
import { RecognitionChannelState } from './RecognitionChannel.state';
import { type RecognitionEntry, recognitionEntryPhotoUrl } from './recognition';
import { ViralStripState } from './ViralStrip.state';
import { parseViralPost } from './viral';

const { address, database } = await startTestServer();
const online = `${address}/api`;
apiClient.base = online;

test.each([
  [{ completed: true, target_date: '2027-12-31' }, 'COMPLETED'],
  [{ completed: 1, target_date: '2027-12-31' }, 'TARGET DEC 2027'],
  [{ target_date: '2027-01-01T00:30:00' }, 'TARGET JAN 2027'],
  [{ target_date: 'soon' }, 'IN PROGRESS'],
  [{}, 'IN PROGRESS'],
])('a dream %o says %s', (dream, target) => {
  setAppLanguage('en');
  const said = targetText(toDreamStripItem(dream));
  setAppLanguage('am');
  expect(said).toBe(target);
});

test.each([
  ['[[SUB:x|BADGE:y]]  Big day [[TKT:AB12]]', 'Big day', 'AB12'],
  ['[[TKT:A1]] one [[TKT:A1]] [[TKT:B2]]', 'one  [[TKT:B2]]', 'A1'],
  ['Come [[TKT:A-1]] [[TKT:]]', 'Come [[TKT:A-1]] [[TKT:]]', ''],
])('a post written %s reads "%s"', (description, words, eventCode) => {
  expect(parseViralPost({ description })).toMatchObject({ description: words, eventCode });
});

test('a strip moves on while it is seen, but not under a finger, and keeps what it has when a load fails', async () => {
  await login('ibo', 'demo1234');
  const page = new Page({});
  const { strip } = new DreamStripState(page);
  await strip.load();
  const count = strip.items.length;
  expect(count).toBeGreaterThan(2);
  strip.next();
  expect(strip.index).toBe(1);
  strip.touch();
  strip.next();
  expect(strip.index).toBe(1);
  strip.see(false);
  strip.next();
  expect(strip.index).toBe(1);
  strip.see(true);
  page.covered = true;
  strip.next();
  expect(strip.index).toBe(1);
  page.covered = false;
  strip.select(0);
  strip.move(-1);
  expect(strip.index).toBe(count - 1);

  apiClient.base = 'http://127.0.0.1:1/api';
  await strip.load();
  apiClient.base = online;
  expect(strip.loading.error).toBe('የኢንተርኔት ግንኙነት ተቋርጧል');
  expect(strip.items).toHaveLength(count);

  await database.rows(sql`
    delete from dreams where id <> ${strip.items[0]?.id} and member_id = ${apiClient.currentUser?.id}`);
  await strip.load();
  expect(strip).toMatchObject({ index: 0, loading: { error: '' } });
  expect(strip.items).toHaveLength(1);
});

test('a post counts as viewed once it has been on the screen, and once for each member', async () => {
  await login('leader', 'demo1234');
  await database.rows(sql`delete from post_views`);
  const views = async () => (await database.rows(sql`select post_id::text as id from post_views`)).map(({ id }) => id);
  const page = new Page({});
  const { strip } = new ViralStripState(page);
  await strip.load();
  await strip.load();
  expect(await views()).toEqual([]);
  strip.seeMiddle(true);
  await expect.poll(views).toEqual([strip.shown?.id]);
  await strip.load();
  expect(strip.shown).toMatchObject({ viewed: true, views: 1 });
  page.closed();
});

test('the channel shows the five best, asks for a missing photo, and applauds once a day', async () => {
  const me = await login('leader', 'demo1234');
  const channel = new RecognitionChannelState(new Page({}));
  await channel.strip.load();
  expect(channel.strip.items).toHaveLength(5);
  const [best] = channel.strip.items as [RecognitionEntry];
  channel.strip.items = [{ ...best, user_id: me.id, profile_photo: ' ', photo_url: '/uploads/me.jpg' }];
  expect(recognitionEntryPhotoUrl(channel.strip.items[0] as RecognitionEntry)).toBe(`${address}/uploads/me.jpg`);
  expect(channel.wantsMyPhoto).toBe(false);
  channel.strip.items = [{ ...best, user_id: me.id, profile_photo: null }];
  expect(channel.wantsMyPhoto).toBe(true);

  await database.rows(sql`delete from applauds`);
  await channel.applaud(best);
  expect(snack.message).toBe(`👏 ለ${best.full_name} አጨብጭበዋል! (በአጠቃላይ 1)`);
  await channel.applaud(best);
  expect(snack.message).toBe(`✓ ዛሬ ለ${best.full_name} አስቀድመው አጨብጭበዋል (በአጠቃላይ 1)`);
  await channel.applaud({ ...best, user_id: 0 });
  expect(snack.message).toBe('❌ ይህ አባል አልተገኘም።');
});

test("a trainee's card follows each refresh, and tells a report that was not sent from one that could not be loaded", async () => {
  const { id } = await login('trainee', 'demo1234');
  const { today: card, loadDashboardStats: refresh } = createState(HomeScreenState, new Page({ role: 'trainee' }));
  await database.rows(sql`delete from daily_reports where member_id = ${id}`);
  await refresh();
  expect(card).toMatchObject({ todayDoneCount: undefined, loading: { done: true, error: '' } });

  apiClient.base = 'http://127.0.0.1:1/api';
  await refresh();
  apiClient.base = online;
  expect(card.loading.error).not.toBe('');

  await database.rows(sql`
    insert into daily_reports (member_id, day, form, training, sport) values (${id}, ${today}, 'trainee', true, true)`);
  await refresh();
  expect(card).toMatchObject({ todayDoneCount: 2, loading: { error: '' } });
});
