/*
 * Fills the demo with journeys, their routines and the counts of today. The three inserts must
 * keep their order, since the second reads the journeys and the third joins both tables.
 */
import { defaultJourneyRoutines } from '../../common/growth/routines';
import { today } from '../core/days';
import { demoData } from '../core/demo';
import { sql } from '../core/sql';

/** Leaders and some of their people are on the way; the demo's IBO can still begin. */
demoData(28, async (db) => {
  // `ago` lies between 20 and 79, within the ninety days: id 3 gives 20 + 39 = 59, so today is day
  // 60. One day in six stays unmarked, for id 3 the days 3, 9, 15 and so on.
  await db.rows(sql`
    insert into journeys (member_id, started_on, completed_days, material_ready, schedule_set,
      target_bonus, target_rank, target_sales, target_ibo, target_reward, signature)
    select id, ${today} - ago, array(select day from generate_series(1, ago) day where (day * 7 + id) % 6 > 0), true, true,
      '100,000', 'Gold', '50', '20', 'Dubai', full_name
    from members, lateral (select 20 + id * 13 % 60 as ago) long
    where email like 'leader%' or email like 'member%' and role = 'ibo' and id % 3 = 0`);
  await db.rows(sql`
    insert into journey_routines (member_id, place, routine_key, name, icon_key, color_key, target_count)
    select member_id, place - 1, routine_key, name, icon_key, color_key, target_count
    from journeys, rows from (jsonb_to_recordset(${JSON.stringify(defaultJourneyRoutines('am'))}::jsonb)
      as (routine_key text, name text, icon_key text, color_key text, target_count int)) with ordinality
      r (routine_key, name, icon_key, color_key, target_count, place)`);
  // The remainder keeps the count between 0 and the target.
  await db.rows(sql`
    insert into journey_counts (routine_id, day, count)
    select id, ${today} - started_on + 1, (place * 5 + member_id) % (target_count + 1)
    from journey_routines join journeys using (member_id)`);
});
