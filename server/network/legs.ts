import { get } from '../core/http';
import { sql } from '../core/sql';

/** Only what the member has set: the app has its own names and colours for the rest. */
get('/v1/legs/get.php', async ({ db, me, site }) => ({
  success: true,
  data: await db.rows(sql`
    select leg as leg_number, team_name, color, coalesce(${site}::text || photo, '') as photo_url
    from leg_settings where member_id = ${me.id} order by leg`),
}));
