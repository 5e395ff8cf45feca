import { post } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';

const atMost = (value: unknown, length: number) => String(value ?? '').slice(0, length);

/** How often a member opened each screen since the phone last told. */
post('/v1/qvl_diag/usage.php', async ({ db, me, body }) => {
  const views = Object.entries(Object(body.screens))
    .filter(([screen, count]) => screen && screen.length <= 80 && Number.isInteger(count) && Number(count) > 0)
    .slice(0, 500);
  await db.rows(sql`
    insert into screen_views (member_id, day, screen, views)
    select ${me.id}, (now() at time zone 'Africa/Addis_Ababa')::date, screen, least(views, 10000)
    from unnest(${views.map(([screen]) => atMost(screen, 80))}::text[], ${views.map(([, count]) => count)}::bigint[])
      as counted (screen, views)
    on conflict (member_id, day, screen) do update set views = screen_views.views + excluded.views`);
  return { success: true };
});

/**
 * An error that escaped the app's code. It comes without a session, so anybody can send one: little of it is kept, from
 * one place few, and all of it only ever as text.
 */
post(
  '/v1/qvl_diag/client_error.php',
  async ({ db, body }) => {
    await db.rows(sql`
      insert into client_errors (message, stack, screen, version, platform, user_id)
      values (${atMost(body.message, 500)}, ${atMost(body.stack, 8000).split('\n').slice(0, 40).join('\n')},
        ${atMost(body.screen, 80)}, ${atMost(body.version, 40)}, ${atMost(body.platform, 20)},
        ${Math.trunc(Number(body.user_id)) % 2 ** 31 || 0})`);
    return { success: true };
  },
  { open: true, limit: { times: 20, minutes: 10, by: ({ from }) => from } },
);

everyMinutes(60, 'forget old client errors', (database) =>
  database.rows(sql`
    delete from client_errors where at < now() - interval '90 days'
      or id <= (select id from client_errors order by id desc offset 10000 limit 1)`),
);
