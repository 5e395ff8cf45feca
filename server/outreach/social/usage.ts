/*
 * Counts the minutes that a member spends on each platform and keeps the daily limits. Sessions
 * and limits have tables of their own; `usageToday` joins them fully, so a platform that stands in
 * only one still appears, with 0 for the other. Both writing routes save first and then answer
 * with `usageOn`, which reads the figures afresh.
 */
import { type SocialUsageToday, socialLimitFields } from '../../../common/outreach/social';
import { socialSites } from '../../../common/socialLinks';
import type { Connection } from '../../core/database';
import { startOf, today } from '../../core/days';
import { cutTextIn, oneOfIn, recordIn, wholeIn } from '../../core/fields';
import { get, type Me, post } from '../../core/http';
import { postSwitch, tappedAt } from '../../core/late';
import { sql } from '../../core/sql';

/** By platform, whose key travels as `account_id`. A limit of 0 means that the member has set none. */
const usageToday = (db: Connection, me: Me): Promise<SocialUsageToday[]> =>
  db.rows(sql`
    select account_id, coalesce(used.minutes, 0) as minutes_used, coalesce(l.minutes, 0) as daily_limit
    from (
      select platform as account_id, sum(minutes)::int as minutes from social_sessions
      where member_id = ${me.id} and ended_at >= ${startOf(today)} group by platform
    ) used full join (
      select platform as account_id, minutes from social_limits where member_id = ${me.id}
    ) l using (account_id)`);

/**
 * A platform with neither a session today nor a limit has no row, so one with zeros is made here.
 */
const usageOn = async (db: Connection, me: Me, platform: SocialUsageToday['account_id']): Promise<SocialUsageToday> =>
  (await usageToday(db, me)).find(({ account_id }) => account_id === platform) ?? {
    account_id: platform,
    minutes_used: 0,
    daily_limit: 0,
  };

get('/v1/social/usage.php', async ({ db, me }) => ({ success: true, usage: await usageToday(db, me) }));

/** Records a session, also one that ended long ago and could not be sent; it belongs to the day on which it ended. */
post('/v1/social/usage.php?action=add', async ({ db, me, body }) => {
  const platform = oneOfIn(body, 'account_id', socialSites);
  // The `key` lets a repeated session meet the first as a conflict, which is ignored; an empty one
  // is replaced by a random key, so such a call is a session of its own. An `ended_ago` of 7200
  // puts the end two hours before the tapped time. Missing minutes count as 1.
  await db.rows(sql`
    insert into social_sessions (member_id, key, platform, minutes, ended_at)
    values (${me.id}, coalesce(nullif(${cutTextIn(body, 'key', 50)}, ''), gen_random_uuid()::text), ${platform},
      ${wholeIn(body, 'minutes', 1, 240) ?? 1}, ${tappedAt(body)} - ${wholeIn(body, 'ended_ago') ?? 0}::int * interval '1 second')
    on conflict do nothing`);
  return { success: true, usage: await usageOn(db, me, platform) };
});

postSwitch('/v1/social/usage.php?action=set_limit', async ({ db, me, body }) => {
  const { account_id, daily_limit } = recordIn(body, socialLimitFields);
  // Only a missing limit becomes 15: `??` lets 0 through, which stands for no limit.
  await db.rows(sql`
    insert into social_limits (member_id, platform, minutes) values (${me.id}, ${account_id}, ${daily_limit ?? 15})
    on conflict (member_id, platform) do update set minutes = excluded.minutes`);
  return { success: true, usage: await usageOn(db, me, account_id) };
});
