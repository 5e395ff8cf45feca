import { today } from '../core/days';
import { cutTextIn, idIn, objectIn, unreadable, wholeIn, wrongField } from '../core/fields';
import { post } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';

/** How often a member opened each screen since the phone last told. */
post('/v1/qvl_diag/usage.php', async ({ db, me, body }) => {
  const screens = objectIn(body, 'screens');
  const names = Object.keys(screens).filter((name) => name && name.length <= 80);
  if (names.length > 500) throw wrongField('screens', unreadable);
  const views = names.map((name) => wholeIn(screens, name) ?? 0);
  await db.rows(sql`
    insert into screen_views (member_id, day, screen, views)
    select ${me.id}, ${today}, screen, least(views, 10000)
    from unnest(${names}::text[], ${views}::int[]) as counted (screen, views) where views > 0
    order by screen -- the same order everywhere: two phones never wait for each other
    on conflict (member_id, day, screen) do update set views = screen_views.views + excluded.views`);
  return { success: true };
});

/** Addresses of private files carry the session's token. */
const withoutTokens = (text: string) => text.replace(/([?&](?:t|key)=)[^\s&"')]+/g, '$1…');

/**
 * An error that escaped the app's code. It comes without a session, so anybody can send one: little of it is kept, from
 * one place few, and all of it only ever as text.
 */
post(
  '/v1/qvl_diag/client_error.php',
  async ({ db, body }) => {
    const stack = cutTextIn(body, 'stack', 8000).split('\n').slice(0, 40).join('\n');
    await db.rows(sql`
      insert into client_errors (message, stack, screen, version, platform, user_id)
      values (${withoutTokens(cutTextIn(body, 'message', 500))}, ${withoutTokens(stack)},
        ${cutTextIn(body, 'screen', 80)}, ${cutTextIn(body, 'version', 40)}, ${cutTextIn(body, 'platform', 20)},
        ${idIn(body, 'user_id')})`);
    return { success: true };
  },
  { open: true, limit: { times: 20, minutes: 10, by: ({ from }) => from } },
);

everyMinutes(60, 'forget old client errors', (database) =>
  database.rows(sql`
    delete from client_errors where at < now() - interval '90 days'
      or id <= (select id from client_errors order by id desc offset 10000 limit 1)`),
);
