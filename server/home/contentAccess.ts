import { get, type Me, post, Refusal } from '../core/http';
import { sql } from '../core/sql';

const areas = ['academy', 'presentation', 'docs'];

const words = {
  onlyLeaders: {
    am: 'ይህን መጠየቅ የሚችሉት መሪዎች ብቻ ናቸው።',
    en: 'Only leaders can ask for this.',
    om: "Kana gaafachuu kan danda'an hoggantoota qofa.",
    ti: 'ነዚ ክሓቱ ዝኽእሉ መራሕቲ ጥራይ እዮም።',
  },
  onlyAdmin: {
    am: 'ይህን መወሰን የሚችለው ዋናው አስተዳዳሪ ብቻ ነው።',
    en: 'Only the super admin can decide this.',
    om: "Kana kan murteessuu danda'u bulchaa olaanaa qofa.",
    ti: 'ነዚ ክውስን ዝኽእል ላዕለዋይ ኣመሓዳሪ ጥራይ እዩ።',
  },
  noArea: { am: 'ይህ ክፍል የለም።', en: 'There is no such area.', om: 'Kutaan akkasii hin jiru.', ti: 'ከምዚ ዝበለ ክፍሊ የለን።' },
  noRequest: {
    am: 'ይህ ጥያቄ አልተገኘም።',
    en: 'There is no such request.',
    om: 'Gaaffiin kun hin argamne.',
    ti: 'እዚ ሕቶ ኣይተረኽበን።',
  },
};

/** Where the caller stands in each area. The organisation's main content belongs to the super admin. */
get('/v1/content_access/index.php', async ({ db, me }) => {
  const own = await db.rows(sql`select area, status from content_access where leader_id = ${me.id}`);
  const status = (area: string) =>
    me.role === 'super_admin' ? 'owner' : (own.find((each) => each.area === area)?.status ?? '');
  return {
    success: true,
    ready: true,
    is_leader: me.role === 'leader' || me.role === 'super_admin',
    master_name: '',
    areas: Object.fromEntries(areas.map((area) => [area, status(area)])),
  };
});

function onlyAdmin(me: Me): void {
  if (me.role !== 'super_admin') throw new Refusal(403, words.onlyAdmin);
}

const requests = sql`
  select a.area, a.leader_id, a.status, a.note, a.requested_at, m.full_name as leader_name, m.phone
  from content_access a join members m on m.id = a.leader_id`;

get('/v1/content_access/index.php?action=pending', async ({ db, me }) => {
  onlyAdmin(me);
  return { success: true, items: await db.rows(sql`${requests} where a.status = 'requested' order by a.requested_at`) };
});

get('/v1/content_access/index.php?action=all', async ({ db, me }) => {
  onlyAdmin(me);
  return { success: true, items: await db.rows(sql`${requests} order by a.requested_at desc`) };
});

post('/v1/content_access/index.php?action=request', async ({ db, me, body }) => {
  if (me.role !== 'leader') throw new Refusal(403, words.onlyLeaders);
  if (!areas.includes(body.area)) throw new Refusal(400, words.noArea);
  const note = String(body.note ?? '')
    .trim()
    .slice(0, 1000);
  // An approved area stays approved, an open request keeps its place in the queue.
  await db.rows(sql`
    insert into content_access (leader_id, area, status, note) values (${me.id}, ${body.area}, 'requested', ${note})
    on conflict (leader_id, area) do update set status = 'requested', note = excluded.note, requested_at = now(),
      decided_at = null, decided_by = null
    where content_access.status in ('rejected', 'revoked')`);
  const row = await db.row(sql`select status from content_access where leader_id = ${me.id} and area = ${body.area}`);
  return { success: true, status: row?.status };
});

post('/v1/content_access/index.php?action=decide', async ({ db, me, body }) => {
  onlyAdmin(me);
  const row = await db.row(sql`
    update content_access set decided_at = now(), decided_by = ${me.id}, status = case
      when ${body.approve === true} then 'approved'
      when status = 'approved' then 'revoked'
      when status = 'requested' then 'rejected'
      else status end
    where leader_id = ${Number(body.leader_id) || 0} and area = ${String(body.area)} returning status`);
  if (!row) throw new Refusal(404, words.noRequest);
  return { success: true, status: row.status };
});
