import { each } from '../../common/fields';
import { isLeader, seesEverybody } from '../../common/leaders';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { refuseUnseen } from '../core/changes';
import { cut, flagIn, idIn, oneOfIn, textIn } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { superAdmins } from '../core/members';
import { type Sql, selected, sql } from '../core/sql';
import { notify } from '../notifications/notify';

/** The areas, by the names that notifications call them. */
const areas = {
  academy: shared.academy,
  presentation: shared.presentation,
  docs: shared.documents,
};
type Area = keyof typeof areas;

/**
 * SQL that is true when the organisation's main content of an area is open to a member `m`: to the whole team of a leader
 * who was given it, and to those who have no leader (any more: what a blocked one was given stays). All others see what the leaders above them have made.
 */
export const mainContentIsOpenTo = (area: Area): Sql => sql`(
  select count(l.id) filter (where l.status <> 'blocked') = 0 or bool_or(a.status is not distinct from 'approved')
  from members l left join content_access a on a.leader_id = l.id and a.area = ${area}
  where l.id = any(m.upline || m.id) and l.role = 'leader')`;

/** The same for who calls. */
export const mainContentIsOpen = (me: Me, area: Area): Sql =>
  seesEverybody(me) ? sql`true` : sql`(select ${mainContentIsOpenTo(area)} from members m where m.id = ${me.id})`;

const refusals = {
  onlyLeaders: {
    am: 'ይህን መጠየቅ የሚችሉት ሊደሮች ብቻ ናቸው።',
    en: 'Only leaders can ask for this.',
    om: "Kana gaafachuu kan danda'an hoggantoota qofa.",
    ti: 'ነዚ ክሓቱ ዝኽእሉ መራሕቲ ጥራይ እዮም።',
  },
  onlyAdmin: {
    am: 'ይህን መወሰን የሚችሉት ሱፐር አድሚን ብቻ ናቸው።',
    en: 'Only the super admin can decide this.',
    om: "Kana kan murteessuu danda'u bulchaa olaanaa qofa.",
    ti: 'ነዚ ክውስን ዝኽእል ላዕለዋይ ኣመሓዳሪ ጥራይ እዩ።',
  },
  noRequest: {
    am: 'ይህ ጥያቄ አልተገኘም።',
    en: 'There is no such request.',
    om: 'Gaaffiin kun hin argamne.',
    ti: 'እዚ ሕቶ ኣይተረኽበን።',
  },
};

const told = {
  requested: {
    am: '🔐 {name} ፈቃድ ጠይቀዋል፦ ',
    en: '🔐 {name} asks for access: ',
    om: '🔐 {name} hayyama gaafataniiru: ',
    ti: '🔐 {name} ፍቓድ ሓቲቶም፦ ',
  },
  approved: {
    am: '✅ ጥያቄዎ ፀድቋል፦ ',
    en: '✅ Your request was approved: ',
    om: "✅ Gaaffiin kee mirkanaa'eera: ",
    ti: '✅ ሕቶኹም ጸዲቑ፦ ',
  },
  rejected: {
    am: '❌ ጥያቄዎ አልፀደቀም፦ ',
    en: '❌ Your request was not approved: ',
    om: '❌ Gaaffiin kee hin mirkanoofne: ',
    ti: '❌ ሕቶኹም ኣይጸደቐን፦ ',
  },
  revoked: {
    am: '⚠️ ፈቃዱ ተነስቷል፦ ',
    en: '⚠️ Access was withdrawn: ',
    om: '⚠️ Hayyamni kaafameera: ',
    ti: '⚠️ እቲ ፍቓድ ተላዒሉ፦ ',
  },
};
const nowOpen = {
  am: 'ዋናው ይዘት ለመላው ቡድንዎ ተከፍቷል።',
  en: 'The main content is open to your whole team.',
  om: 'Qabiyyeen ijoon garee kee hundaaf banameera.',
  ti: 'እቲ ቀንዲ ትሕዝቶ ንምሉእ ጉጅለኹም ተኸፊቱ።',
};
const askAgain = {
  am: 'እንደገና መጠየቅ ይችላሉ።',
  en: 'You can ask again.',
  om: 'Irra deebitee gaafachuu dandeessa.',
  ti: 'ደጊምኩም ክትሓቱ ትኽእሉ።',
};

function title(status: keyof typeof told, area: Area): Record<Language, string> {
  const { am, en, om, ti } = told[status];
  const name = areas[area];
  return { am: am + name.am, en: en + name.en, om: om + name.om, ti: ti + name.ti };
}

/**
 * Where the caller stands in each area: a leader who has not asked yet may do so, others have nothing to ask for. What a
 * leader above was given is open to this one, too.
 */
get('/v1/content_access/index.php', async ({ db, me }) => {
  const own = await db.rows(sql`select area, status from content_access where leader_id = ${me.id}`);
  const names = Object.keys(areas) as Area[];
  const open = await db.row(sql`select ${selected(each(names, (area) => mainContentIsOpen(me, area)))}`);
  const status = (area: Area) => {
    if (me.role === 'super_admin') return 'owner';
    if (me.role === 'leader' && open?.[area]) return 'approved';
    return own.find((each) => each.area === area)?.status ?? (me.role === 'leader' ? 'none' : '');
  };
  return {
    success: true,
    ready: true,
    is_leader: isLeader(me),
    master_name: '',
    areas: each(names, status),
  };
});

function onlyAdmin(me: Me): void {
  if (me.role !== 'super_admin') throw new Refusal(403, refusals.onlyAdmin);
}

/** SQL that is true for a request `a` of a leader `m` that waits. Who is blocked, or leads no more, needs no answer. */
export const waitsForAccess = sql`(a.status = 'requested' and m.role = 'leader' and m.status <> 'blocked')`;
const requests = sql`
  select a.area, a.leader_id, a.status, a.note, a.requested_at, m.full_name as leader_name, m.phone
  from content_access a join members m on m.id = a.leader_id`;

get('/v1/content_access/index.php?action=pending', async ({ db, me }) => {
  onlyAdmin(me);
  return { success: true, items: await db.rows(sql`${requests} where ${waitsForAccess} order by a.requested_at`) };
});

get('/v1/content_access/index.php?action=all', async ({ db, me }) => {
  onlyAdmin(me);
  return { success: true, items: await db.rows(sql`${requests} order by a.requested_at desc`) };
});

/** Asks the super admins for the main content of an area, for the caller's team. Tells how it stands then. */
export async function askForMainContent(call: Call, area: Area, note = ''): Promise<string> {
  const { db, me } = call;
  if (me.role !== 'leader') throw new Refusal(403, refusals.onlyLeaders);
  // An approved area stays approved, and an open request keeps its place in the queue; its note may be put right.
  const asked = await db.row(sql`
    insert into content_access (leader_id, area, status, note)
    values (${me.id}, ${area}, 'requested', ${note})
    on conflict (leader_id, area) do update set status = 'requested', note = excluded.note, requested_at = now(),
      decided_at = null, decided_by = null
    where content_access.status in ('rejected', 'revoked') returning status`);
  if (asked) {
    await notify(call, await superAdmins(db), {
      type: 'content_request',
      title: title('requested', area),
      message: cut(note, 200),
      values: { name: me.full_name },
    });
  } else if (note) {
    await db.rows(sql`
      update content_access set note = ${note}
      where leader_id = ${me.id} and area = ${area} and status = 'requested'`);
  }
  const row = await db.row(sql`select status from content_access where leader_id = ${me.id} and area = ${area}`);
  return row?.status;
}

post('/v1/content_access/index.php?action=request', async (call) => {
  const area = oneOfIn(call.body, 'area', areas);
  return { success: true, status: await askForMainContent(call, area, textIn(call.body, 'note', 1000)) };
});

post('/v1/content_access/index.php?action=decide', async (call) => {
  const { db, me, body } = call;
  onlyAdmin(me);
  const request = await db.row(sql`
    select * from content_access where leader_id = ${idIn(body, 'leader_id')} and area = ${oneOfIn(body, 'area', areas)} for update`);
  if (!request) throw new Refusal(404, refusals.noRequest);
  const { leader_id, area } = request;
  const refused = { requested: 'rejected', approved: 'revoked' }[request.status as string] ?? request.status;
  const status = flagIn(body, 'approve') ? 'approved' : refused;
  if (status !== request.status) {
    refuseUnseen(request, body);
    await db.rows(sql`
      update content_access set status = ${status}, decided_at = now(), decided_by = ${me.id}
      where leader_id = ${leader_id} and area = ${area}`);
    await notify(call, leader_id, {
      type: status,
      title: title(status, area),
      message: status === 'approved' ? nowOpen : askAgain,
      link_type: area === 'docs' ? 'doc' : area,
    });
  }
  return { success: true, status };
});
