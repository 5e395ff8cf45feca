import { buildLocalGoalAnalysis, type GoalAnalysis, parseGoalAnalysis } from '../../../common/growth/goalAnalysis';
import { goalFields, goalPeriods } from '../../../common/growth/goals';
import { written } from '../../core/ai';
import { objectIn, recordIn, type Sent } from '../../core/fields';
import { post } from '../../core/http';
import { sumPeriodActuals } from './goals';

const { income, sales, recruits, rank } = goalFields;
const targetsIn = (goals: Sent, period: string) => recordIn(objectIn(goals, period), { income, sales, recruits, rank });

/** The goals come as they stand on the screen, saved or not; what was reached is read from the member's own reports. */
post<{ text: GoalAnalysis; is_ai: boolean }>(
  '/v1/ai/goal_analysis.php',
  async ({ prepared: { text, is_ai } }) => ({ success: true, data: text, is_ai }),
  {
    limit: { times: 60, minutes: 60 },
    async prepare({ db, me, body, language }) {
      const goals = objectIn(body, 'goals');
      const targets = goalPeriods.map((period) => ({ period, ...targetsIn(goals, period) }));
      const reached = await sumPeriodActuals(db, me.id);
      return written<GoalAnalysis>(
        {
          instructions:
            'You coach a member of a network-marketing team on goals. Sales and income are in dollars; the income goal is the goal for points too. Fields: "summary" (two sentences: how far this week\'s figures are from the weekly goals), "recommendations" (three concrete steps, one sentence each), "diagnosis" (at most three sentences: what holds the goals up, and where to put the focus). Use the figures; no promises of income.',
          facts: { targets, reached },
          language,
          read: (answer) => {
            const analysis = parseGoalAnalysis(answer);
            return analysis.summary.trim() ? analysis : undefined;
          },
        },
        buildLocalGoalAnalysis(targetsIn(goals, 'weekly'), reached.weekly as (typeof reached)[string], language),
      );
    },
  },
);
