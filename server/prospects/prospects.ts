import { choice, longestOf, moment, namesOf, text } from '../../common/fields';
import { normalizePhone, phoneDigits, phoneMatchKey } from '../../common/phones';
import { readAppointmentTag } from '../../common/prospects/appointmentMarker';
import { type ListedProspect, prospectFields } from '../../common/prospects/prospect';
import { listPage, type Status, statusWords } from '../../common/prospects/words';
import * as shared from '../../common/sharedWords';
import { changesOn, refuseUnseen } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { clock, startOf, today } from '../core/days';
import {
  fieldsIn,
  idIn,
  momentIn,
  objectIn,
  oneOfIn,
  pageIn,
  type Sent,
  textIn,
  wholeIn,
  wrongField,
} from '../core/fields';
import { type Call, get, type Me, post, Refusal, secondsLate } from '../core/http';
import { isLastWord, isSince, tappedAt } from '../core/late';
import { legUnder, mayRead, memberInSight } from '../core/members';
import { assigned, columns, joined, type Sql, sql } from '../core/sql';
import {
  bucketOf,
  closedStatuses,
  heatOf,
  isOverdue,
  isSilent,
  isUncalled,
  openAppointment,
  statusOf,
  tickedOff,
  tickedOn,
} from './rules';
import { addEntry, type Doer } from './timeline';

export const refusals = {
  notFound: {
    am: 'ይህ ፕሮስፔክት አልተገኘም።',
    en: 'This prospect was not found.',
    om: 'Prospect kun hin argamne.',
    ti: 'እዚ ፕሮስፔክት ኣይተረኽበን።',
  },
  notYours: {
    am: 'ይህን ፕሮስፔክት መቀየር የሚችለው ባለቤቱ ብቻ ነው።',
    en: 'Only its owner can change this prospect.',
    om: "Prospect kana jijjiiruu kan danda'u abbaa isaa qofa.",
    ti: 'ነዚ ፕሮስፔክት ክቕይሮ ዝኽእል ዋንኡ ጥራይ እዩ።',
  },
  name: shared.enterFullName,
  phone: shared.enterPhone,
  appointment: shared.enterAppointment,
  past: shared.timeHasPassed,
  status: {
    am: 'ይህ ሁኔታ አይታወቅም።',
    en: 'This status is not known.',
    om: 'Haalli kun hin beekamu.',
    ti: 'እዚ ኩነታት ኣይፍለጥን።',
  },
};

/** Empty while nobody has said it. */
const meetingTypes = ['', 'Physical', 'Virtual'] as const;

/** What a form changes beside those. */
const editedFields = {
  ...prospectFields,
  notes: text(20_000),
  appointment_date: moment(),
  alt_date: moment(),
  meeting_type: choice(meetingTypes),
  status: choice(Object.keys(statusWords)),
};

/** What of a prospect a call brings along; what it does not mention is not in it. */
export function fieldsFrom(body: Sent): Row {
  const fields: Row = fieldsIn(body, prospectFields);
  if (fields.full_name === '') throw wrongField('full_name', refusals.name);
  if ('phone' in fields) fields.phone = normalizePhone(fields.phone);
  if (phoneDigits(fields.phone ?? '').length > 15) throw wrongField('phone', refusals.phone);
  if ('gender' in fields) fields.gender = /^[mf]/i.exec(fields.gender)?.[0].toUpperCase() ?? '';
  const dated = 'appointment_date' in body || 'followup_date' in body;
  if (dated) {
    fields.next_at = momentIn(body, 'appointment_date') ?? momentIn(body, 'followup_date');
    if (fields.next_at === null) fields.alt_at = null;
  }
  if ('alt_date' in body) fields.alt_at = momentIn(body, 'alt_date');
  if ('meeting_type' in body) fields.meeting_type = oneOfIn(body, 'meeting_type', meetingTypes);
  if ('notes' in body) {
    const { marked, meetingType, altDate, notes } = readAppointmentTag(textIn(body, 'notes', 20_000));
    fields.notes = notes;
    // A list that was read earlier sends its old marker back with a note, so the marker counts only beside a date.
    if (marked && dated) {
      fields.meeting_type = meetingTypes.find((type) => type === meetingType) ?? '';
      if (!('alt_date' in body) && fields.next_at) fields.alt_at = altDate?.toISOString() ?? null;
    }
  }
  return fields;
}

/** The caller's own prospect, held until the call is done; refuses for anybody else. */
export async function ownProspect(db: Connection, me: Me, id: number): Promise<Row> {
  const prospect = await db.row(sql`select * from prospects where id = ${id} for update`);
  if (!prospect) throw new Refusal(404, refusals.notFound);
  if (prospect.owner_id !== me.id) {
    await memberInSight(db, me, prospect.owner_id);
    throw new Refusal(403, refusals.notYours);
  }
  return prospect;
}

/** Who has this number in a member's list. Held until the call is done, so that two cannot add it at once. */
export async function prospectWithNumber(db: Connection, ownerId: number, phone: string): Promise<Row | undefined> {
  await db.rows(sql`select pg_advisory_xact_lock(10, ${ownerId}::int)`);
  return db.row(sql`
    select id, full_name from prospects where owner_id = ${ownerId} and phone_key = ${phoneMatchKey(phone)}
    order by id limit 1`);
}

/** One number stands once in a member's list. */
async function checkOwnDuplicate(db: Connection, me: Me, phone: string): Promise<void> {
  const found = await prospectWithNumber(db, me.id, phone);
  if (!found) return;
  throw wrongField('duplicate', {
    am: `ይህ ቁጥር በዝርዝርዎ ውስጥ አለ፦ ${found.full_name}።`,
    en: `This number is already in your list: ${found.full_name}.`,
    om: `Lakkoofsi kun tarree kee keessa jira: ${found.full_name}.`,
    ti: `እዚ ቁጽሪ ኣብ ዝርዝርኩም ኣሎ፦ ${found.full_name}።`,
  });
}

const json = (value: unknown) => (value ? JSON.stringify(value) : null);

/** Adds a prospect; fields that are not given are empty. */
export async function addProspect(db: Connection, ownerId: number, fields: Row): Promise<number> {
  const row = await db.row(sql`insert into prospects (owner_id, full_name) values (${ownerId}, '') returning *`);
  await storeProspect(db, { ...row, ...fields });
  return row?.id;
}

const names = namesOf(prospectFields);
const stored = [
  ...names,
  ...['status', 'reached', 'next_at', 'alt_at', 'meeting_type', 'notes', 'heat', 'no_contact', 'created_at'],
];
export async function storeProspect(db: Connection, prospect: Row, at = sql`now()`): Promise<void> {
  await db.rows(sql`
    update prospects set ${assigned({ ...prospect, source: prospect.source || 'other' }, stored)},
      planned_at = case when next_at is distinct from ${prospect.next_at}::timestamptz then ${at} else planned_at end,
      done_from = ${prospect.next_at ? prospect.done_from : null}, intake = ${json(prospect.intake)},
      presentation = ${json(prospect.presentation)}, updated_at = now()
    where id = ${prospect.id}`);
}

/**
 * Whether a stranger's form may still put right the prospect that it has made: nobody has called them, and nobody has been on
 * the presentation page with their number since, whose story would go to another one.
 */
export const isAsMade = (prospect: Row | undefined): prospect is Row =>
  prospect?.status === 'new' && !prospect.contact_count && !prospect.presentation;

/**
 * A stranger has put their name or number right, because the first answer was lost: so does this with the prospect that the
 * form had made from its `source` since `created_at`. False when that isn't as it was made any more, the number is another's,
 * or the member knew them before: whoever types somebody's name and number changes nothing of theirs.
 */
export async function correctStranger(db: Connection, ownerId: number, before: Row, now: Row): Promise<boolean> {
  const known = await prospectWithNumber(db, ownerId, now.phone);
  const prospect = await db.row(sql`
    select * from prospects
    where id = ${before.prospect_id} and owner_id = ${ownerId} and phone = ${before.phone} and full_name = ${before.full_name}
      and status = 'new' and contact_count = 0 and source = ${before.source} and created_at >= ${before.created_at}
    for update`);
  if (!prospect || (known && known.id !== prospect.id)) return false;
  await storeProspect(db, { ...prospect, ...now });
  return true;
}

/** Removes a prospect that holds nothing but what a stranger's form has said: nobody has called them, or written anything. */
export async function dropStranger(db: Connection, id: number, said: Row): Promise<void> {
  const prospect = await db.row(sql`
    select * from prospects p
    where id = ${id} and source = ${said.source} and created_at >= ${said.created_at} and ${isUncalled} and notes = ''
      and not exists (select from prospect_entries where prospect_id = p.id) for update`);
  const isSaid = (name: string) => !prospect?.[name] || prospect[name] === said[name];
  const isPlanned = prospect?.next_at && prospect.next_at !== said.appointment_at;
  if (prospect && !isPlanned && names.every(isSaid)) await db.rows(sql`delete from prospects where id = ${id}`);
}

/**
 * Stores what has changed in a prospect, whoever changes it. A new appointment is open whatever the status, and wakes
 * who was on hold or wanted no calls; who decides without one has none any more. A change of status is noted in the timeline, unless an
 * entry there says it already.
 */
export async function changeProspect(by: Doer, before: Row, changes: Row, noted = false): Promise<void> {
  const { db, body } = by;
  const after = { ...before, ...changes };
  if (after.next_at !== before.next_at) {
    after.done_from = null;
    if (after.next_at) await endSilence(db, after);
    if (after.next_at && after.status === 'hold' && before.status === 'hold')
      after.status = (await statusBeforeThis(db, before)) ?? 'new';
  } else if (!('done_from' in changes) && closedStatuses.includes(after.status)) after.done_from ??= before.status;
  if (after.status !== before.status && !('reached' in changes)) after.reached = '';
  await storeProspect(db, after, tappedAt(body));
  if (after.status !== before.status && !noted)
    await addEntry(by, before.id, 'status', { detail: { from: before.status, to: after.status } });
}

async function endSilence(db: Connection, prospect: Row): Promise<void> {
  await db.rows(sql`
    update prospects p set no_contact = false, updated_at = now()
    where p.owner_id = ${prospect.owner_id} and p.phone_key = ${prospect.phone_key}
      and length(p.phone_key) = 9 and p.no_contact`);
  prospect.no_contact = false;
}

/** What the status was before its last change. */
export async function statusBeforeThis(db: Connection, prospect: Row): Promise<Status | undefined> {
  const entry = await db.row(sql`
    select detail->>'from' as status from prospect_entries
    where prospect_id = ${prospect.id} and type = 'status' and detail->>'to' = ${prospect.status}
    order by created_at desc, id desc limit 1`);
  return statusOf(entry?.status);
}

/** A prospect as the app's lists read it: `undefined` stays out of the answer. */
function listed(me: Me, now: number) {
  return (prospect: Row): ListedProspect => {
    const appointment = prospect.next_at?.replace(' ', 'T');
    const alternative = prospect.alt_at?.replace(' ', 'T');
    const marker = `[[APPT:${appointment ?? ''}|ALT:${alternative ?? ''}|TYPE:${prospect.meeting_type}]] `;
    const fields: Row = {};
    for (const name of names) fields[name] = prospect[name] || undefined;
    return {
      id: prospect.id,
      ...fields,
      status: prospect.status,
      heat: heatOf(prospect, now) ?? undefined,
      appointment_date: appointment,
      appointment_done: prospect.done_from !== null || undefined,
      alt_date: alternative,
      notes: (appointment || prospect.meeting_type ? marker + prospect.notes : prospect.notes) || undefined,
      contact_count: prospect.contact_count || undefined,
      last_contact_at: prospect.last_contact_at ?? undefined,
      created_at: prospect.created_at,
      intake_answers: prospect.intake ?? undefined,
      no_contact: prospect.is_silent || undefined,
      more: prospect.is_long || undefined,
      owner_name: prospect.owner_id === me.id ? undefined : prospect.owner_name,
      called: bucketOf(prospect) !== 'new' || undefined,
      appointment: appointment !== undefined || undefined,
    };
  };
}

/** Texts of up to 1000 letters fit into lists whole. */
const longTexts = [...names.filter((name) => longestOf(prospectFields[name]) > 1000), 'notes'];
const shortTexts = names.filter((name) => !longTexts.includes(name));
const shortened = 200;
/** Of a long text the beginning, where there is much to tell. */
const short = (name: string): Sql => {
  const text = columns([name], 'p');
  return sql`case when size.is_long and length(${text}) > ${shortened}::int then left(${text}, ${shortened}::int) || '…' else ${text} end as ${columns([name])}`;
};
const texts = sql`${columns(shortTexts, 'p')}, ${joined(longTexts.map(short))}`;
const lengths = longTexts.map((name) => sql`octet_length(${columns([name], 'p')})`);
const length = sql`${joined(lengths, ' + ')} + coalesce(octet_length(p.intake::text), 0)`;
/** True for notes as a list showed them, sent back. */
const isShortened = (notes: string, of: string) =>
  notes.length > shortened && notes.endsWith('…') && of.startsWith(notes.slice(0, -1));

/**
 * For `listed`: `which` chooses, orders and limits; `beside` adds columns. Most fit in whole. Of those with much text a
 * list has the beginnings, and `more` says so.
 */
const listQuery = (which: Sql, longest = 1500, beside = sql``): Sql => sql`
    select ${beside} p.id, p.owner_id, p.status, p.done_from, p.heat, p.meeting_type, p.presentation, p.contact_count,
      ${isUncalled} as uncalled, ${isSilent} as is_silent, size.is_long, ${texts}, case when not size.is_long then p.intake end as intake, m.full_name as owner_name,
      ${clock(sql`p.next_at`)} as next_at, ${clock(sql`p.alt_at`)} as alt_at,
      ${clock(sql`p.last_contact_at`)} as last_contact_at,
      ${clock(sql`p.created_at`)} as created_at
    from prospects p join members m on m.id = p.owner_id, lateral (
      select ${length} > ${longest}::int as is_long
    ) size
    ${which}`;

/** Prospects as the app's lists hold them. */
const listedRows = async (db: Connection, me: Me, which: Sql, longest?: number): Promise<ListedProspect[]> =>
  (await db.rows(listQuery(which, longest))).map(listed(me, Date.now()));

/** One of them, whole: every change answers with it, so that lists on the phone follow at once. */
export const listedRow = async (db: Connection, me: Me, id: number): Promise<ListedProspect | undefined> =>
  (await listedRows(db, me, sql`where p.id = ${id}`, 2 ** 30))[0];

/**
 * The appointments of a member's own prospects, nearest to now first: all that are to be kept, and those that were or
 * that the prospect has decided before, of the last month, and those that were ticked off too early, to be taken back.
 * Who wants no calls is no work for today.
 */
const ownAppointments = (me: Me): Sql => sql`
  where p.owner_id = ${me.id} and not ${isSilent} and (${openAppointment} or p.status <> 'hold'
      and p.next_at > now() - interval '30 days'
      and (p.next_at < ${startOf(sql`${today} + 1`)} or p.status <> all(${closedStatuses}::text[])))
  order by abs(extract(epoch from p.next_at - now())), p.id`;
const mostAppointments = 500;
export const appointmentsOf = (db: Connection, me: Me): Promise<ListedProspect[]> =>
  listedRows(db, me, sql`${ownAppointments(me)} limit ${mostAppointments}::int`, 0);

/** How many more were missed or are still to come: too far from now to be among them. */
export const appointmentsBeyond = (db: Connection, me: Me): Promise<Row | undefined> =>
  db.row(sql`
    select (count(*) filter (where p.next_at < now()))::int as late, (count(*) filter (where p.next_at >= now()))::int as ahead
    from (select p.* from prospects p ${ownAppointments(me)} offset ${mostAppointments}::int) p where ${openAppointment}`);

/** Newest first; or as the app's own list stands, for a phone that shows its top before the rest has arrived. */
const orders = {
  newest: sql`p.created_at desc, p.id desc`,
  list: sql`(p.status in ('new', 'invited', 'presented', 'follow-up') or ${isUncalled}) desc,
    ${isOverdue} desc,
    coalesce(p.next_at >= ${startOf(today)} and p.next_at < ${startOf(sql`${today} + 1`)}, false) desc,
    p.created_at desc, p.id desc`,
};

get('/v1/prospect/list.php', async ({ db, me, query }) => {
  const ownerId = idIn(query, 'owner_id');
  const leg = wholeIn(query, 'leg_id');
  const scope = oneOfIn(query, 'scope', ['own', 'team'], 'own');
  if (ownerId) await memberInSight(db, me, ownerId);
  const whose =
    ownerId || scope !== 'team'
      ? sql`p.owner_id = ${ownerId || me.id}`
      : leg
        ? sql`m.upline @> array[${me.id}::int] and ${legUnder(me.id)} = ${leg}`
        : mayRead(me);
  const since = momentIn(query, 'since');
  const order = orders[oneOfIn(query, 'order', orders, 'newest')];
  const which = sql`where ${whose} and (${since}::timestamptz is null or p.updated_at >= ${since}::timestamptz)
    order by ${order} ${pageIn(query, listPage, listPage)}`;
  if (scope === 'team') return { success: true, data: await listedRows(db, me, which) };
  // With these two the next call can ask for what has changed since; changes under way now are told then once more.
  const state = sql`now() - interval '15 seconds' as as_of,
    (select count(*) from prospects where owner_id = ${ownerId || me.id}) as total`;
  const rows = await db.rows(listQuery(which, undefined, sql`${state},`));
  const { as_of, total } = rows[0] ?? ((await db.row(sql`select ${state}`)) as Row);
  return { success: true, data: rows.map(listed(me, Date.now())), as_of, total };
});

async function createProspect({ db, me, body }: Call) {
  const fields = fieldsFrom({ full_name: '', phone: '', appointment_date: '', ...body });
  if (!phoneMatchKey(fields.phone)) throw wrongField('phone', refusals.phone);
  if (!fields.next_at) throw wrongField('appointment_date', refusals.appointment);
  // Some minutes are for slow networks and clocks that go wrong.
  if (Date.parse(fields.next_at) < Date.now() - (secondsLate(body) + 10 * 60) * 1000)
    throw wrongField('appointment_date', refusals.past);
  await checkOwnDuplicate(db, me, fields.phone);
  return { success: true, data: await listedRow(db, me, await addProspect(db, me.id, fields)) };
}

async function updateProspect(call: Call) {
  const { db, me, body: sent } = call;
  const before = await ownProspect(db, me, idIn(sent, 'id'));
  await isLastWord(call, `prospect ${before.id}`); // so that none is deleted who was edited since
  // The agenda's tick moves the status by itself: whoever chooses another one may have seen the one from before it.
  const { status: seen } = objectIn(sent, 'was');
  const isChosen = seen === tickedOn(before).status && sent.status !== seen;
  const status = isChosen ? seen : before.status;
  const now = { ...before, status, appointment_date: before.next_at, alt_date: before.alt_at };
  const body = changesOn(now, sent, editedFields);
  const fields = fieldsFrom(body);
  if (isShortened(fields.notes ?? '', before.notes)) delete fields.notes;
  const added = textIn(body, 'add_note', 1000);
  const notes: string = fields.notes ?? before.notes;
  if (added && !notes.split('\n').includes(added)) fields.notes = [notes, added].filter(Boolean).join('\n');
  if ('status' in body) {
    const status = statusOf(textIn(body, 'status', 20));
    if (!status) throw wrongField('status', refusals.status);
    // With these two the agenda ticks an appointment off and on again, whatever the prospect's status is.
    const change = { contacted: tickedOff, new: tickedOn }[status as string];
    const isOld = change && (isSince(before.planned_at, sent) || !(await isLastWord(call, `appointment ${before.id}`)));
    // It is for the appointment that the member has seen.
    const seen = !('appointment_date' in sent) && momentIn(objectIn(sent, 'was'), 'appointment_date');
    if (seen && !isOld) refuseUnseen({ appointment_date: before.next_at }, { was: { appointment_date: seen } });
    if (!isOld) Object.assign(fields, change ? change(before) : { status });
  }
  if ('phone' in fields && phoneMatchKey(fields.phone) !== before.phone_key) {
    if (!phoneMatchKey(fields.phone)) throw wrongField('phone', refusals.phone);
    await checkOwnDuplicate(db, me, fields.phone);
  }
  await changeProspect(call, before, fields);
  return { success: true, data: await listedRow(db, me, before.id) };
}
post('/v1/prospect/update.php', updateProspect);
post('/v1/prospect/create.php', createProspect, { makes: { id: ({ data }) => data.id, change: updateProspect } });

/** Who was worked with since the tap stays, as an entry that was written since does. */
post('/v1/prospect/delete.php', async (call) => {
  const { db, me, body } = call;
  const { id, planned_at } = await ownProspect(db, me, idIn(body, 'id'));
  const isOld = isSince(planned_at, body) || !(await isLastWord(call, `prospect ${id}`));
  if (!isOld) await db.rows(sql`delete from prospects where id = ${id}`);
  return { success: true, data: {} };
});
