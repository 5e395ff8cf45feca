import { expect, test } from 'vitest';
import { teamScores } from './figures';

test('a team’s activity and health follow from how many work and how well', () => {
  /** Each member's performance, and whether there were sales or prospects. */
  const scores = (...team: [performance: number, works?: boolean][]) => {
    const { activity, health } = teamScores([
      {
        members: team.length,
        performing: team.filter(([performance]) => performance > 0).length,
        strong: team.filter(([performance]) => performance >= 70).length,
        working: team.filter(([performance, works]) => performance > 0 || works).length,
        performance_sum: team.reduce((sum, [performance]) => sum + performance, 0),
      },
    ]);
    return [activity, health];
  };
  expect(scores()).toEqual([0, 0]);
  expect(scores([80], [0])).toEqual([65, 50]);
  expect(scores([0, true], [0, true])).toEqual([50, 0]);
  expect(scores([150])).toEqual([100, 100]);
});
