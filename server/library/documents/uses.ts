/*
 * Counts how documents are opened and downloaded, and reports it to those who keep them.
 * `countUse` adds to one row per member, document and day, and the statistics, the reminder and
 * the usage of a team are all worked out from these rows. Statistics and reminder share
 * `audienceOf` and `isWaiting`, so a reminder goes to the same people that the statistics list as
 * pending.
 */
import type { Connection, Row } from '../../core/database';
import { today } from '../../core/days';
import { idIn, wholeIn } from '../../core/fields';
import { get, type Me, post } from '../../core/http';
import { isBelow } from '../../core/members';
import { sql } from '../../core/sql';
import { noticeIsDone, notify } from '../../notifications/notify';
import { isInTeam, isOpenTo, isShownIn, onlyManagers, openFolders, ownDocument } from './folders';

/**
 * `{name}` is filled with the sender's name from the `values` given to `notify`, so each language
 * has to keep it as it is.
 */
const reminder = {
  am: '🔔 {name} ይህን ዶኩመንት እንዲያዩ ያስታውሱዎታል',
  en: '🔔 {name} reminds you to look at this document',
  om: '🔔 {name} sanada kana akka ilaaltu si yaadachiisu',
  ti: '🔔 {name} ነዚ ሰነድ ክትርእዩ የዘኻኽሩኹም ኣለዉ',
};

/**
 * Two views and a download on one day make a single row with 2 and 1; the next day begins a new
 * one. The caller has to check access before, as nothing here does.
 */
export async function countUse(db: Connection, me: Me, { id }: Row, what: 'views' | 'downloads'): Promise<void> {
  const [views, downloads] = what === 'views' ? [1, 0] : [0, 1];
  // The lock keeps the document from being deleted before its use is written. If it is already
  // gone, nothing is selected and nothing inserted, and there is no error.
  await db.rows(sql`
    insert into document_uses as u (member_id, document_id, day, views, downloads)
    -- It may just be going.
    select ${me.id}::int, id, ${today}, ${views}::int, ${downloads}::int from documents where id = ${id} for key share
    on conflict (member_id, document_id, day) do update
    set views = u.views + excluded.views, downloads = u.downloads + excluded.downloads, last_at = now()`);
  // Viewing or downloading both settle a reminder that is still open.
  await noticeIsDone(db, me.id, { type: 'document', link_id: id });
}

/**
 * All of the owner's team for whom a document is meant: whether they have opened it, and whether it is shown to them, in
 * the language that they read.
 */
const audienceOf = (db: Connection, id: number): Promise<Row[]> =>
  db.rows(sql`
    select m.id, m.full_name as name, coalesce(m.profile_photo, '') as photo,
      exists (select from document_uses where document_id = f.id and member_id = m.id) as has_seen,
      ${isShownIn(sql`coalesce(m.language, 'am')`)} as is_shown
    from documents f join document_folders d on d.id = f.folder_id join members m on ${isInTeam}
    where f.id = ${id} and ${isOpenTo} order by m.full_name, m.id`);
/**
 * A download counts as seen too. Everyone in the audience is seen, waiting or hidden, and just one
 * of these.
 */
const isWaiting = ({ has_seen, is_shown }: Row): boolean => !has_seen && is_shown;

/** Never 100 before everybody is there. */
const percent = (part: number, whole: number) => (whole ? Math.floor((100 * part) / whole) : 0);
/**
 * The fields have to be numbers, hence the casts to int in the queries: a sum that arrived as text
 * would be joined on and not added.
 */
const sumOf = (rows: Row[], field: string): number => rows.reduce((sum, row) => sum + row[field], 0);

/** Who has seen a document, and who has not. Its owner does not count. */
get('/v1/documents/stats.php', async ({ db, me, query }) => {
  const { id } = await ownDocument(db, me, idIn(query, 'id'));
  // Whoever has used it is listed, even if they have since left the team or been blocked. So there
  // can be more viewers than `reached` counts.
  const seen = await db.rows(sql`
    select m.full_name as name, coalesce(m.profile_photo, '') as photo, u.*
    from documents f join document_folders d on d.id = f.folder_id, (
      select member_id, sum(views)::int as views, sum(downloads)::int as downloads, max(last_at) as last_at
      from document_uses where document_id = ${id} group by member_id) u join members m on m.id = u.member_id
    where f.id = ${id} and m.id <> d.owner_id order by u.last_at desc, m.id`);
  const audience = await audienceOf(db, id);
  // Taken from the audience and not from `seen`, so that the share can't pass 100. With 3 seen, 2
  // waiting and 1 hidden it is 3 of 6, or 50.
  const reached = audience.filter(({ has_seen }) => has_seen).length;
  return {
    success: true,
    file: { views: sumOf(seen, 'views'), downloads: sumOf(seen, 'downloads') },
    viewers: seen.map(({ name, photo, views, last_at, downloads }) => ({
      name,
      photo,
      views,
      last_at,
      downloaded: downloads > 0,
    })),
    pending: audience.filter(isWaiting).map(({ name, photo }) => ({ name, photo })),
    /** Those who read another language, and don't find it. */
    hidden: audience.filter(({ has_seen, is_shown }) => !has_seen && !is_shown).length,
    reached: percent(reached, audience.length),
  };
});

post('/v1/documents/stats.php?action=remind', async (call) => {
  const { db, me, body } = call;
  const { id, name } = await ownDocument(db, me, idIn(body, 'id'));
  // Those to whom the document isn't shown in their language get no reminder, as they wouldn't
  // find it in their list.
  const members = (await audienceOf(db, id)).filter(isWaiting).map((member) => member.id);
  // One line of it is enough.
  await noticeIsDone(db, members, { type: 'document', link_id: id });
  // Comes after the older notices are settled; the other way round, the new one would be marked as
  // read at once. Type and `link_id` must match those in `countUse`, or opening the document
  // wouldn't settle it.
  await notify(call, members, {
    type: 'document',
    title: reminder,
    message: name,
    values: { name: me.full_name },
    link_type: 'doc_file',
    link_id: id,
  });
  return { success: true, sent: members.length };
});

/** How the caller's team uses the documents that the caller can see. */
get('/v1/documents/usage.php', async ({ db, me, query }) => {
  onlyManagers(me);
  // 0 is kept and means all time; only a missing value becomes 30.
  const days = wholeIn(query, 'days', 0, 3650) ?? 30;
  // The condition is about a member `m` and is used in both queries below, so each has to call its
  // members `m`.
  const team = me.role === 'super_admin' ? sql`m.id <> ${me.id}` : isBelow(me.id);
  // Only documents that the caller can see. 7 days are today and the six before, because the day
  // must be later than today less 7.
  const uses = sql`(
    select u.*, f.name, f.lang, d.name as folder from document_uses u join documents f on f.id = u.document_id
    join ${openFolders(me)} d on d.id = f.folder_id join members m on m.id = u.member_id
    where ${team} and m.status <> 'blocked' and (${days} = 0 or u.day > ${today} - ${days}::int))`;
  // The left join keeps members without any use, with 0 files; they become the idle ones.
  const members = await db.rows(sql`
    select m.role, m.full_name as name, count(distinct u.document_id)::int as files, coalesce(sum(u.views), 0)::int as views,
      coalesce(sum(u.downloads), 0)::int as downloads
    from members m left join ${uses} u on u.member_id = m.id where ${team} and m.status <> 'blocked'
    group by m.id order by views desc, files desc, m.full_name, m.id`);
  const users = members.filter(({ files }) => files);
  const idle = members.filter(({ files }) => !files);
  return {
    success: true,
    summary: {
      members: members.length,
      active: users.length,
      idle: idle.length,
      views: sumOf(users, 'views'),
      reach: percent(users.length, members.length),
    },
    users,
    top_files: await db.rows(sql`
      select name, folder, lang, count(distinct member_id)::int as viewers from ${uses} u
      group by document_id, name, folder, lang order by viewers desc, sum(views) desc, document_id limit 20`),
    idle: idle.map(({ role, name }) => ({ role, name })),
  };
});
