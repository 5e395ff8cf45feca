import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page, type PageState } from '../core/page';
import { login } from '../core/session';
import { today } from '../core/today';
import { isDoneToday, setDoneToday } from '../services/reminders';
import { TraineeDailyReportScreenState } from './TraineeDailyReportScreen.state';

const { address, database } = await startTestServer();

async function signIn(name: string) {
  apiClient.base = `${address}/api`;
  const { id } = await login(name, 'demo1234');
  await database.rows(sql`delete from daily_reports where member_id = ${id}`);
  await setDoneToday('daily', id, false);
  return id;
}

/** Opens a screen as the navigator does, and waits for its first answer. */
async function open<State extends PageState>(Screen: new (page: Page<any, any>) => State) {
  const close = vi.fn();
  const page = new Page<any, any>({}, close);
  const state = createState(Screen, page);
  await state.start?.();
  return { state, close, page };
}

test('a trainee’s ticks and words stay on the phone until the server has them', async () => {
  const id = await signIn('trainee');
  const first = await open(TraineeDailyReportScreenState);
  expect(first.state.form).toMatchObject({ isSent: false, isChanged: false });
  first.state.form.enter({ sport: true, prayer: true, question: 'ሰላም' });
  first.page.closed();

  apiClient.base = 'http://127.0.0.1:9/api';
  const offline = await open(TraineeDailyReportScreenState);
  expect(offline.state.form).toMatchObject({ isOpen: true, loading: { done: false } });
  offline.state.form.enter({ reading: true });
  await offline.state.saveTraineeDailyReport();
  expect(offline.state.form.isChanged).toBe(true);
  offline.page.closed();

  apiClient.base = `${address}/api`;
  apiClient.reachable = true;
  const { state, close } = await open(TraineeDailyReportScreenState);
  expect(state.form.fields).toMatchObject({ sport: true, prayer: true, reading: true, question: 'ሰላም' });
  expect(state.traineeDoneCount).toBe(3);
  expect(state.last8Days.at(-1)).toMatchObject({ day: today(), count: undefined });
  await state.saveTraineeDailyReport();
  expect(close).toHaveBeenCalledExactlyOnceWith(true);
  expect(await isDoneToday('daily', id)).toBe(true);

  const { state: later } = await open(TraineeDailyReportScreenState);
  expect(later.form).toMatchObject({ isSent: true, isChanged: false, fields: { reading: true, training: false } });
  expect(later.last8Days.at(-1)?.count).toBe(3);
});
