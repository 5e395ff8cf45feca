import { get } from '../core/http';
import { sql } from '../core/sql';
import { inBirr } from '../network/figures';

/** The caller's goals by period; one that was never set is missing. */
get('/v1/goals/list.php', async ({ db, me }) => {
  const goals = await db.rows(sql`
    select period, income, sales, ${inBirr(sql`sales`)} as sales_birr, recruits, rank, awards,
      bonus_earned as "bonusEarned"
    from goals where member_id = ${me.id}`);
  return { success: true, data: Object.fromEntries(goals.map(({ period, ...goal }) => [period, goal])) };
});
