/*
 * Checks the analysis from the arithmetic of the goals to the finished PDF. The rules are fed with
 * made-up figures, while the screen state is loaded from a test server and compared with what the
 * network endpoint reports for the same team. The remaining tests cover which characters can be
 * printed and how a long document breaks into pages. The tests share the server and the address in
 * apiClient, so one that changes the address has to set it back.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiGet } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { printable } from '../../core/pdf/document';
import { login } from '../../core/session';
import { analyzeLeg, goalsOfLeg, type LegAnalysis, monthGoal } from './legAnalysis';
import { buildLegPdf, type PrintedLeg } from './legPdf';
import { TeamReportsScreenState } from './TeamReportsScreen.state';

const { address } = await startTestServer();
// Set before any test runs, since login and the state's loading go through this client.
apiClient.base = `${address}/api`;

/**
 * A leg in which no rule finds a weak side: prospects and reports meet their goals, performance is
 * above 80, and sales and recruiting have no goal and are therefore not judged. A case overrides
 * just the figures it is about, so whatever is found comes from them.
 */
const leg = (figures: Partial<LegAnalysis>): LegAnalysis => ({
  members: 3,
  rated: 3,
  ibo: 3,
  newIbo: 0,
  trainees: 0,
  prospects: 15,
  reports: 15,
  reportsGoal: 15,
  performance: 90,
  sales: 0,
  salesGoal: 0,
  iboGoal: 0,
  prospectsGoal: 15,
  ...figures,
});

test('goals are those of a month, a share for each leg; none is lost in the division', () => {
  // The monthly sales goal of 0 counts as unset, so a twelfth of 1,200,000 applies. For recruits
  // the month's own 6 wins over the 1 that the year would give.
  const goals = { yearly: { sales_birr: 1_200_000, recruits: 12 }, monthly: { sales_birr: 0, recruits: 6 } };
  expect([monthGoal(goals, 'sales_birr'), monthGoal(goals, 'recruits')]).toEqual([100_000, 6]);
  const few = { rated: 4, rated_ibo: 1 };
  // Six recruits over four legs are 1.5, rounded up to 2. That is more than the one rated IBO, so
  // prospects are 5 × 2 = 10; reports are 5 × 4 = 20.
  expect(goalsOfLeg(goals, few)).toEqual({ salesGoal: 25_000, iboGoal: 2, prospectsGoal: 10, reportsGoal: 20 });
  expect(goalsOfLeg({}, few)).toEqual({ salesGoal: 0, iboGoal: 0, prospectsGoal: 5, reportsGoal: 20 });
});

// The cases sit on the edges of the steps. 89,900 of 100,000 is 89% and not rounded to 90, while
// 95% in sales with 11 of 15 reports gives the cooler summary because something is still missing.
// With nobody rated, low figures bring no reproach, and an empty leg gets no sentence besides its
// summary.
test.each<[Partial<LegAnalysis>, improve: string[], actions: number, summary: string]>([
  [{ sales: 89_900, salesGoal: 100_000 }, ['Sales are nearing the goal (89%), but a gap remains'], 1, 'reached 89%'],
  [{ sales: 90_000, salesGoal: 100_000 }, ['No weak side stands out'], 0, 'does very well: 90%'],
  [{ sales: 95_000, salesGoal: 100_000, reports: 11 }, ['Too few daily reports come in (11/15)'], 1, 'still missing'],
  [{ sales: 59_999, salesGoal: 100_000 }, ['Sales are far below the goal (59%): act now'], 1, 'only 59%'],
  [{ sales: 1234, newIbo: 1, iboGoal: 2 }, ['IBO recruiting is nearing the goal (1/2)'], 1, 'sold for 1,234 ETB'],
  [{ prospects: 7 }, ['There are far too few prospects (7/15)'], 1, 'Set a sales goal'],
  [{ performance: 79 }, ['Performance is moderate (79%)'], 1, 'Set a sales goal'],
  [{ performance: 0, reports: 7 }, ['Too few daily reports come in (7/15)'], 1, 'Set a sales goal'],
  [{ members: 1, rated: 0, prospects: 1, iboGoal: 2 }, ['No weak side stands out'], 0, 'count from their 4th day'],
  [{ members: 0, ibo: 0, salesGoal: 100_000, iboGoal: 2 }, [], 0, 'Leg C has no members yet.'],
])('%j is judged by the figures that stand beside it', (figures, improve, actions, summary) => {
  // The expected sentences are English, and analyzeLeg answers in the language set at the moment
  // of the call.
  setAppLanguage('en');
  const advice = analyzeLeg(leg(figures), 'Leg C');
  expect(advice.areasToImprove).toEqual(improve);
  expect(advice.recommendedActions).toHaveLength(actions);
  expect(advice.summary).toContain(summary);
});

test('the leg that needs its leader is open, with the figures of the home; a failed load is no idle team', async () => {
  await login('leader', 'demo1234');
  const state = createState(TeamReportsScreenState, new Page({}));
  // Points to a path without an API, so the first load fails. The state must then carry an error
  // text and not count as done, or the screen would take the failure for a team without members.
  apiClient.base = `${address}/nowhere`;
  await state.start();
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });

  apiClient.base = `${address}/api`;
  await state.loadTeamAnalysis();
  const { data } = await apiGet('/v1/network/stats.php');
  // Legs are compared by position, so the state must keep the server's order. What the server
  // calls progress is the score here.
  for (const [place, { members, ibo, trainees, prospects, performance, progress: score, sales }] of data.legs.entries())
    expect(state.legs[place]).toMatchObject({ members, ibo, trainees, prospects, performance, score, sales });
  // A leg without a score counts as 100, so it is not taken for the weakest while another has a
  // lower score.
  expect(state.leg?.score).toBe(Math.min(...state.legs.map(({ score }) => score ?? 100)));
  expect(state.leg?.lookAfter[0]).toMatchObject({ leg: state.leg?.leg, phone: expect.stringMatching(/\d/) });
  expect(state.salesGoal).toBe(4 * (state.leg?.salesGoal ?? 0));
});

// Emoji and Arabic are dropped, Ethiopic and accented Latin letters stay. The digit of a keycap
// emoji survives, a tab or narrow space becomes a plain space, and gaps left behind are closed up.
// A name made of emoji alone becomes empty, which is why callers need a fallback.
test.each([
  ['ንስር 🦁🇪🇹 👍🏽 1️⃣ Team', 'ንስር 1 Team'],
  ['🦁🦁', ''],
  ['~\u202fAbebe\tKebede', '~ Abebe Kebede'],
  ['Café — Ñandú مرحبا', 'Café — Ñandú'],
])('of %s the fonts can print %s', (name, printed) => expect(printable(name)).toBe(printed));

test('a document goes on over several pages, in fonts that have both scripts', async () => {
  // Node may hand out a small file as a view into a larger shared buffer. Copying it into a new
  // Uint8Array makes its buffer hold exactly the bytes of the font.
  const font = async (name: string) =>
    new Uint8Array(await readFile(`node_modules/@expo-google-fonts/noto-sans-ethiopic/${name}.ttf`)).buffer;
  const fonts = {
    regular: await font('400Regular/NotoSansEthiopic_400Regular'),
    bold: await font('700Bold/NotoSansEthiopic_700Bold'),
  };
  // Seventy list entries are more than one page can take, and the summary mixes both scripts in
  // one line.
  const content: PrintedLeg = {
    title: 'ንስር ቡድን 🦅',
    subtitle: '',
    made: '',
    page: 'ገጽ',
    figuresTitle: '',
    figures: [['ሽያጭ', 'Goal', '', '']],
    summaryTitle: '',
    summary: 'ሽያጭ Sales',
    lists: [{ title: '', colour: '#000000', texts: Array(70).fill('የዕለት ሪፖርት') }],
    closing: '',
  };
  // Latin-1 turns each byte into one character, so the patterns below can search a file that is
  // partly binary.
  const pdf = Buffer.from(await buildLegPdf(fonts, content)).toString('latin1');
  // The word boundary keeps the page tree's /Pages from being counted as a page.
  expect(pdf.match(/\/Type \/Page\b/g)).toHaveLength(2);
  // One embedded subset for each weight; the letters before the plus sign are the subset's tag.
  expect(pdf.match(/\/FontName \/\w+\+NotoSansEthiopic-(Regular|Bold)/g)).toHaveLength(2);
});
