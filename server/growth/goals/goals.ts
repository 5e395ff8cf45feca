import { namesOf } from '../../../common/fields';
import { goalFields, goalPeriods, type ListedGoal, type PeriodActuals } from '../../../common/growth/goals';
import { recordAfter } from '../../core/changes';
import type { Connection, Row } from '../../core/database';
import { firstDayOf, today } from '../../core/days';
import { oneOfIn, wrongField } from '../../core/fields';
import { fileWords, uploadOf } from '../../core/files';
import { type Call, get, post } from '../../core/http';
import { dayOfTap } from '../../core/late';
import { forgetUnless, isOwnFile, keepPrivate } from '../../core/privateFiles';
import { assigned, columns, type Sql, sql } from '../../core/sql';
import { inBirr, newIbos } from '../../network/figures';
import { rankLabel } from '../../network/ranks';

/** SQL for the first day of this year, month or week, as the column `period` says: "weekly" begins with "week". */
const firstDay = firstDayOf(sql`left(period, -2)`);

/**
 * What a member has reached in each period, worked out from the daily reports and from the new IBOs who have begun. The
 * periods are those of the calendar, as on the recognition wall.
 */
export async function sumPeriodActuals(db: Connection, member: number): Promise<Record<string, PeriodActuals>> {
  const sums = await db.rows(sql`
    select period, sales, points, prospects, recruits
    from unnest(${goalPeriods}::text[]) period,
      lateral (select ${firstDay} as first) begun,
      lateral (
        select coalesce(sum(sales_actual_usd), 0)::float8 as sales, coalesce(sum(points), 0)::int as points,
          coalesce(sum(prospects), 0)::int as prospects
        from daily_reports where member_id = ${member} and day between first and ${today}) reported,
      lateral (
        select coalesce(sum(new_ibos), 0)::int as recruits
        from (${newIbos(sql`first`, today)}) j where sponsor_id = ${member}) joined`);
  return Object.fromEntries(
    sums.map(({ period, sales, points, prospects, recruits }): [string, PeriodActuals] => [
      period,
      { sales, points, prospects, recruits },
    ]),
  );
}

const sameNamed = namesOf(goalFields).filter((name) => name !== 'bonus_earned' && name !== 'bonus_screenshot');

/** SQL for a goal's bonus or proof, unless it is one of an earlier period. */
const ofNow = (column: Sql, none: Sql) => sql`case when bonus_on >= ${firstDay} then ${column} else ${none} end`;
const bonusNow = ofNow(sql`bonus_earned`, sql`0`);
const proofNow = ofNow(sql`bonus_screenshot`, sql`null`);

/** The caller's goals by period; one that was never set is missing. */
export async function goalsOf({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>) {
  const goals = await db.rows<ListedGoal & { period: string }>(sql`
    select period, ${columns(sameNamed)}, ${inBirr(sql`sales`)} as sales_birr, ${bonusNow} as "bonusEarned",
      ${proofNow} as bonus_screenshot_url
    from goals where member_id = ${me.id}`);
  const own = await db.row(sql`select rank_level from members where id = ${me.id}`);
  return {
    success: true,
    data: Object.fromEntries(goals.map(({ period, ...goal }) => [period, goal])),
    actuals: await sumPeriodActuals(db, me.id),
    rank: own?.rank_level ? rankLabel(own.rank_level, language) : '',
  };
}

get('/v1/goals/list.php', goalsOf);

const proofs = { files: { screenshot: { kinds: ['image'], megabytes: 10 } } } satisfies Parameters<typeof post>[2];

async function saveGoal(call: Call) {
  const { db, me, body } = call;
  const period = oneOfIn(body, 'goal_type', goalPeriods);
  const here = sql`member_id = ${me.id} and period = ${period}`;
  await db.rows(sql`insert into goals (member_id, period) values (${me.id}, ${period}) on conflict do nothing`);
  const old = (await db.row(sql`
    update goals set bonus_earned = ${bonusNow}, bonus_screenshot = ${proofNow}, bonus_on = ${dayOfTap(body)} where ${here}
    returning ${columns(namesOf(goalFields))}`)) as Row;
  const goal = recordAfter(old, body, goalFields);
  const bonus_screenshot = await proofAfter(call, goal.bonus_screenshot, old.bonus_screenshot);
  await db.rows(sql`update goals set ${assigned({ ...goal, bonus_screenshot })} where ${here}`);
  return goalsOf(call);
}
post('/v1/goals/save.php', saveGoal, proofs);

const proof = 'goal proof';

/** The stored picture stays until another one comes. */
async function proofAfter(call: Call, sent: string, stored: string | null): Promise<string | null> {
  if (!sent || sent === stored) return stored;
  if (!(await isOwnFile(call, proof, sent))) throw wrongField('bonus_screenshot', fileWords.notFound);
  return sent;
}

forgetUnless(proof, sql`exists (select from goals g where g.member_id = f.member_id and g.bonus_screenshot = f.path)`);

/** Apps from before send it first; the goal then names it. */
post(
  '/v1/goals/upload_screenshot.php',
  async (call) => ({ success: true, url: await keepPrivate(call, proof, uploadOf(call, 'screenshot')) }),
  { ...proofs, limit: { times: 60, minutes: 60 } },
);
