import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiPost } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { MyTraineesScreenState } from './MyTraineesScreen.state';
import type { TraineeRecord } from './trainees';

const { address, signIn } = await startTestServer();
apiClient.base = `${address}/api`;

test('what a trainee reports and asks stands first in the leader’s list', async () => {
  const { id, phone } = await login('trainee', 'demo1234');
  await apiPost('/v1/trainee/daily_report.php', { training: true, sport: true, question: ' Whom do I call first? ' });
  await login('leader', 'demo1234');
  const state = createState(MyTraineesScreenState, new Page({}));
  await state.start();
  const trainee = state.list.people.find((each) => each.id === id) as TraineeRecord;
  expect(trainee).toMatchObject({
    question: 'Whom do I call first?',
    is_direct: true,
    today: { done: 2, sport: true, prayer: false },
  });

  const found = (filter: typeof state.filter, search = '') => {
    Object.assign(state, { filter, search });
    return state.shownTrainees.map((each) => each.id);
  };
  expect(found('question')).toEqual(found('all').slice(0, state.countOf('question')));
  expect(found('question')).toContain(id);
  expect(found('not')).not.toContain(id);
  expect(found('sent')).toHaveLength(state.summary.sent);
  expect(found('all', `0${phone?.slice(4)} `)).toEqual([id]);

  // Whoever answers ticks it off, for all above; another question waits again.
  const tick = (question: string) =>
    apiPost('/v1/trainee/my_trainees.php', { action: 'answered', trainee_id: id, question });
  const asked = async () => {
    await state.loadMyTrainees();
    return state.list.people.find((each) => each.id === id)?.question;
  };
  await tick('An older one');
  expect(await asked()).toBe('Whom do I call first?');
  await tick('Whom do I call first?');
  expect(await asked()).toBe('');
  await (await signIn('trainee')).post('/trainee/daily_report.php', { question: 'And whom then?' });
  expect(await asked()).toBe('And whom then?');
  const long = 'Why? '.repeat(100).trim();
  await (await signIn('trainee')).post('/trainee/daily_report.php', { question: `${long}\nAnd how?` });
  expect(await asked()).toBe(long);
  await tick(long);
  expect(await asked()).toBe('');

  // While a report lies over the list, or the phone in a pocket, the next one asks.
  const next = await signIn('member14');
  state.page.covered = true;
  await next.post('/trainee/daily_report.php', { training: true, question: 'And then?' });
  await new Promise((resolve) => setTimeout(resolve, 100 * state.list.people.length));
  state.page.covered = false;
  await vi.waitFor(() => expect(state.list.people.find((each) => each.id === next.id)?.question).toBe('And then?'));
  state.page.closed();
});
