import { expect, test } from 'vitest';
import { languages } from '../../common/words';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, apiPost } from '../core/api';
import { setAppLanguage, textOf } from '../core/language';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { memberAdviceRule } from './member/memberAdvice';
import { TeamMemberReportScreenState } from './member/TeamMemberReportScreen.state';
import { legAdviceRule } from './trainee_hub/hubAdvice';
import { TraineeHubReportScreenState } from './trainee_hub/TraineeHubReportScreen.state';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

test('advice follows the figures, the most urgent first', () => {
  const usual = {
    performance: 65,
    reports: 20,
    isTrainee: false,
    isNew: false,
    prospects: 5,
    called: 3,
    appointments: 2,
    openTasks: 4,
    lateFollowUps: 0,
    silentDays: 0,
    callFor: '',
  };
  const cases: [Partial<typeof usual> | { silentDays: undefined; callFor?: string }, string, string][] = [
    [{}, 'good', 'At 65%. Prospects 5, called 3, appointments 2.'],
    [{ silentDays: undefined }, 'info', 'say welcome'],
    [{ silentDays: undefined, callFor: 'report' }, 'warning', 'Has not sent a report yet.'],
    [{ reports: 0, silentDays: 40 }, 'warning', 'No report for 40 days.'],
    [{ silentDays: 4, callFor: 'report', performance: 90 }, 'warning', 'No report for 4 days.'],
    [{ callFor: 'work', performance: 90 }, 'warning', 'Nothing was done this week.'],
    [{ called: 0 }, 'warning', 'Prospects in the list: 5, and none was called.'],
    [{ called: 0, prospects: 0 }, 'good', 'At 65%.'],
    [{ appointments: 0, performance: 70 }, 'info', 'Performance is good (70%)'],
    [{ appointments: 0, performance: 85 }, 'info', 'Performance is good (85%)'],
    [{ appointments: 0, performance: 85, prospects: 0 }, 'info', 'Performance is good (85%)'],
    [{ appointments: 0, performance: 85, prospects: 0, isTrainee: true }, 'excellent', 'Performance 85%'],
    [{ performance: 80 }, 'excellent', 'Performance 80%, reports 20, appointments 2'],
    [{ performance: 79 }, 'good', 'At 79%.'],
    [{ performance: 60 }, 'good', 'At 60%.'],
    [{ performance: 59 }, 'warning', 'Only at 59%, open tasks: 4.'],
    [{ performance: 40 }, 'warning', 'Only at 40%'],
    [{ performance: 39 }, 'critical', 'Only at 39%.'],
    [{ performance: 17, reports: 1, called: 0, isNew: true }, 'info', 'Reports sent: 1. Praise the beginning'],
  ];
  setAppLanguage('en');
  for (const [figures, type, text] of cases) {
    const advice = memberAdviceRule('Chaltu Bekele', { ...usual, ...figures });
    expect([figures, advice.type, textOf(advice.advice, advice.values)]).toEqual([
      figures,
      type,
      expect.stringContaining(text),
    ]);
    for (const language of languages) {
      setAppLanguage(language);
      const texts = [advice.title, advice.advice, advice.message].map((words) => textOf(words, advice.values));
      expect(texts.join()).not.toMatch(/[{}]|undefined/);
    }
    setAppLanguage('en');
  }
  const late = memberAdviceRule('Chaltu Bekele', { ...usual, lateFollowUps: 6 });
  for (const words of [late.advice, late.message]) expect(textOf(words, late.values)).toContain('Late follow-ups: 6.');

  const leg = { members: 4, reports: 9, performance: 80, prospects: 7 };
  const types = (changes: Partial<typeof leg>) => legAdviceRule('Hub', { ...leg, ...changes }).type;
  expect(
    [{ members: 0 }, { reports: 0 }, {}, { performance: 60 }, { performance: 40 }, { performance: 39 }].map(types),
  ).toEqual(['warning', 'warning', 'excellent', 'good', 'warning', 'critical']);
  expect(legAdviceRule('Hub', { ...leg, performance: 60, prospects: 0 }).advice.en).not.toContain('{prospects}');
});

test('a leader reads how a trainee does and answers the question; a failure never reads as an idle member', async () => {
  const { id, phone } = await login('trainee', 'demo1234');
  await apiPost('/v1/trainee/daily_report.php', { training: true, sport: true, question: 'Whom do I call first?' });
  await login('leader', 'demo1234');
  const hub = createState(TraineeHubReportScreenState, new Page({}));
  await hub.start();
  hub.search = `0${phone?.slice(4)}`;
  const [trainee] = hub.shownMembers;
  expect(trainee).toMatchObject({ user_id: String(id) });

  const open = (userId = id) => createState(TeamMemberReportScreenState, new Page({ userId, phone: phone ?? '' }));
  const state = open();
  await state.start();
  expect(state.member.personal_performance).toBe(trainee?.personal_performance);
  expect(state.message).toContain('Whom do I call first?');
  await state.loadReports();
  expect(state.reports).toHaveLength(state.member.personal_reports);
  expect(state.reports[0]).toMatchObject({ form: 'trainee', sport: true, question: 'Whom do I call first?' });

  const { member } = state;
  apiClient.base = `${address}/nowhere`;
  await state.refresh();
  expect(state).toMatchObject({ member, loading: { done: true, error: expect.stringMatching(/./) } });
  state.chooseRange(1);
  expect(state.shownReports).toEqual(state.reports.slice(0, 1));
  const again = open();
  await again.start();
  expect(again).toMatchObject({ member, loading: { done: true } });
  const failed = open(id + 1);
  await failed.start();
  expect(failed).toMatchObject({ message: '', person: { phone }, loading: { done: false } });
  apiClient.base = `${address}/api`;
});
