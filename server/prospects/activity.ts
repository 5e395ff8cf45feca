/*
 * Serves the history of a prospect: notes, contacts, outcomes, follow-ups and heat, and the list
 * of the day's work. A route first loads the prospect or entry with a check of who asks, then
 * writes, and nearly all answer with `detailOf`, which reads everything again. Actions may arrive
 * late or out of order, so contacts and outcomes are placed by `tappedAt` and compared with what
 * is newer before they touch the prospect. `correctOutcome` relies on the `from` that
 * `recordOutcome` stores in the entry.
 */
import { choice, moment, text } from '../../common/fields';
import { channelWords, type Outcome, outcomeWords } from '../../common/prospects/contactWords';
import { statusAfter } from '../../common/prospects/steps';
import { say } from '../../common/words';
import { changesOn } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { startOf, today } from '../core/days';
import { fieldsIn, flagIn, idIn, momentIn, oneOfIn, textIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { isSince, postSwitch, tappedAt } from '../core/late';
import { memberInSight } from '../core/members';
import { sql } from '../core/sql';
import { decisions } from '../outreach/presentation/events.texts';
import { changeProspect, listedRow, ownProspect, refusals } from './prospects';
import { heatOf, isDueToday, isOverdue, isSilent, isUncalled, leadScore } from './rules';
import { addEntry, countContacts, timelineOf } from './timeline';

const words = {
  empty: { am: 'ማስታወሻ ይጻፉ።', en: 'Write a note first.', om: 'Dura yaadannoo barreessi.', ti: 'መጀመርታ መዘኻኸሪ ጽሓፉ።' },
  noEntry: {
    am: 'ይህ መዝገብ አልተገኘም።',
    en: 'This entry was not found.',
    om: 'Galmeen kun hin argamne.',
    ti: 'እዚ መዝገብ ኣይተረኽበን።',
  },
  notAuthor: {
    am: 'ማስታወሻን ማስተካከል የሚችለው የጻፈው ብቻ ነው።',
    en: 'Only its author can edit a note.',
    om: "Yaadannoo sirreessuu kan danda'u kan barreesse qofa.",
    ti: 'ንመዘኻኸሪ ከመሓይሾ ዝኽእል ዝጸሓፎ ጥራይ እዩ።',
  },
};

/** A prospect that the caller may read: an own one, or one of the own team's. */
export async function readableProspect(db: Connection, me: Me, id: number): Promise<Row> {
  const prospect = await db.row(sql`
    select p.*, m.full_name as owner_name, m.handle as link_name, ${isSilent} as is_silent
    from prospects p join members m on m.id = p.owner_id where p.id = ${id}`);
  if (!prospect) throw new Refusal(404, refusals.notFound);
  // The result is not used, so only a throw from `memberInSight` can stop a caller who is not the
  // owner. `detailOf` and `addNote` lean on this check.
  if (prospect.owner_id !== me.id) await memberInSight(db, me, prospect.owner_id);
  return prospect;
}

/** The page where the owner's visitors watch the presentation. */
export const presentationLink = (site: string, prospect: Row): string =>
  `${site}/g/${encodeURIComponent(prospect.link_name)}`;

/** All that the detail page shows; every change answers with it too. */
export async function detailOf({ db, me, site, language }: Call<any>, id: number): Promise<Row> {
  const prospect = await readableProspect(db, me, id);
  const counted = await db.rows(sql`
    -- Only a call ends so: where it stands in no entry of its own, it was made outside the app.
    select case when contact and detail->>'result' in ('answered', 'no_answer') then 'call' else type end as type,
      count(*) as count
    from prospect_entries where prospect_id = ${prospect.id} group by 1`);
  // The names listed here are held back or sent in another form below; everything else goes out in
  // `shown`. A column added to `prospects` therefore reaches the app unless it is named here.
  const {
    owner_id,
    phone_key,
    link_name,
    notes,
    intake,
    next_at,
    alt_at,
    done_from,
    presentation,
    heat,
    reminded_for,
    planned_at,
    is_silent,
    ...shown
  } = prospect;
  // `next_at` goes out under two names, `appointment` and `next_followup_at`. `heat_manual` tells
  // whether a heat is stored, while `heat` is what `heatOf` makes of the row. `listed` is
  // undefined for anybody but the owner, and so is absent from the JSON.
  return {
    success: true,
    prospect: {
      ...shown,
      is_mine: owner_id === me.id,
      heat: heatOf(prospect),
      heat_manual: heat !== null,
      lead_score: leadScore(prospect),
      appointment: next_at,
      next_followup_at: next_at,
      appointment_done: done_from !== null,
      no_contact: prospect.is_silent,
      alt_date: alt_at,
      notes_legacy: notes,
      intake: { ...intake, type: shown.meeting_type },
    },
    presentation: presentation && {
      ...presentation,
      decision: say(decisions[presentation.decision as keyof typeof decisions] ?? '', language),
    },
    counts: Object.fromEntries(counted.map((row) => [row.type, row.count])),
    timeline: await timelineOf(db, me, prospect.id, language),
    presentation_link: presentationLink(site, prospect),
    listed: owner_id === me.id ? await listedRow(db, me, prospect.id) : undefined,
  };
}

get('/v1/prospect/activity.php', async (call) => detailOf(call, idIn(call.query, 'id')));

/** A member's own prospects who wait for something, and how many there are: the lists hold the first 100 of each. */
export async function waitingProspects(db: Connection, me: Me) {
  const list = async (which: ReturnType<typeof sql>, order: ReturnType<typeof sql>) => {
    // The window count is taken before `limit` applies, so with 130 matches each of the 100 rows
    // carries 130. Without rows there is nothing to read it from, and the total is 0.
    const rows = await db.rows(sql`
      select id, full_name, phone, next_at as next_followup_at, count(*) over () as count
      from prospects p where owner_id = ${me.id} and ${which} and not ${isSilent}
      order by ${order} limit 100`);
    return { rows: rows.map(({ count, ...row }) => row as Row), total: (rows[0]?.count ?? 0) as number };
  };
  return {
    due_today: await list(isDueToday, sql`next_at`),
    overdue: await list(isOverdue, sql`next_at desc`),
    uncalled: await list(isUncalled, sql`created_at desc`),
  };
}

/**
 * A contact that led to one of these does not count as done today.
 */
const unanswered: readonly Outcome[] = ['no_answer', 'seen_no_reply'];
/** What the call or message of an entry `e` led to, if that was said. */
const outcomeOf = sql`(
  select o.detail->>'result' from prospect_entries o
  where o.prospect_id = e.prospect_id and o.type = 'outcome' and o.created_at >= e.created_at
  order by o.created_at, o.id limit 1)`;

/** The day's work: who is due, who is late, who was never called, and who was reached. */
get('/v1/prospect/activity.php?action=today', async ({ db, me }) => {
  const waiting = Object.entries(await waitingProspects(db, me));
  // An entry without a later outcome gives '' and counts as done; a call whose first outcome is
  // 'no_answer' does not. An outcome that is itself the contact is judged by its own result, since
  // `outcomeOf` also looks at entries of the same moment.
  const done = await db.rows(sql`
    select type, count(*) as count from prospect_entries e
    where author_id = ${me.id} and contact and created_at >= ${startOf(today)}
      and coalesce(${outcomeOf}, '') <> all(${unanswered}::text[]) group by type`);
  return {
    success: true,
    ...Object.fromEntries(waiting.map(([name, { rows }]) => [name, rows])),
    totals: Object.fromEntries(waiting.map(([name, { total }]) => [name, total])),
    done_today: Object.fromEntries(done.map((row) => [row.type, row.count])),
  };
});

/** A note by the owner, or advice by somebody above. */
async function addNote(call: Call) {
  const { db, me, body } = call;
  // The right to read is enough here: whoever may see the prospect may write, and only the type of
  // the entry tells the owner's note from a 'coach' entry.
  const prospect = await readableProspect(db, me, idIn(body, 'id'));
  const text = textIn(body, 'body', 10_000);
  if (!text) throw wrongField('body', words.empty);
  const added = await addEntry(call, prospect.id, prospect.owner_id === me.id ? 'note' : 'coach', {
    body: text,
    pinned: flagIn(body, 'pinned'),
  });
  return { ...(await detailOf(call, prospect.id)), added };
}

/** An entry, for its author and the prospect's owner. */
async function entryOf({ db, me, body }: Call<any>): Promise<Row> {
  // The lock covers the entry alone, not the prospect joined to it, and holds until the
  // transaction ends. An entry of somebody else's gives no row and so the same 404 as one that
  // does not exist.
  const entry = await db.row(sql`
    select e.*, p.owner_id from prospect_entries e join prospects p on p.id = e.prospect_id
    where e.id = ${idIn(body, 'note_id')} and (p.owner_id = ${me.id} or e.author_id = ${me.id}) for update of e`);
  if (!entry) throw new Refusal(404, words.noEntry);
  return entry;
}

async function updateNote(call: Call) {
  const { db, me } = call;
  const entry = await entryOf(call);
  const body = changesOn(entry, call.body, { body: text(10_000) });
  if ('body' in body) {
    const written = textIn(body, 'body', 10_000);
    if (!written) throw wrongField('body', words.empty);
    // `entryOf` also lets the prospect's owner in, so the author is checked here, for the text
    // only: an owner can pin advice but not reword it. Entries of other types keep their text even
    // for their author.
    if (entry.author_id !== me.id || !['note', 'coach'].includes(entry.type)) throw new Refusal(403, words.notAuthor);
    await db.rows(sql`update prospect_entries set body = ${written}, edited_at = now() where id = ${entry.id}`);
  }
  if ('pinned' in body)
    await db.rows(sql`update prospect_entries set pinned = ${flagIn(body, 'pinned')} where id = ${entry.id}`);
  return { ...(await detailOf(call, entry.prospect_id)), added: entry.id };
}
postSwitch('/v1/prospect/activity.php?action=note_update', updateNote);
// `updateNote` finds its entry by `note_id`, the name that `as` gives to the id made here.
post('/v1/prospect/activity.php?action=note', addNote, {
  makes: { id: ({ added }) => added, as: 'note_id', change: updateNote },
});

post('/v1/prospect/activity.php?action=note_delete', async (call) => {
  const entry = await entryOf(call);
  await call.db.rows(sql`delete from prospect_entries where id = ${entry.id}`);
  // Counted after the delete, so that the entry is no longer among the contacts.
  if (entry.contact) await countContacts(call.db, [entry.prospect_id]);
  return detailOf(call, entry.prospect_id);
});

const followUp = { next_at: moment() };
post('/v1/prospect/activity.php?action=followup', async (call) => {
  const { db, me } = call;
  const prospect = await ownProspect(db, me, idIn(call.body, 'id'));
  // The default replaces only undefined: a `next_at` that was not sent keeps the present one,
  // while null clears it, and `alt_at` with it.
  const { next_at = prospect.next_at } = fieldsIn(changesOn(prospect, call.body, followUp), followUp);
  await changeProspect(call, prospect, next_at ? { next_at } : { next_at, alt_at: null });
  return detailOf(call, prospect.id);
});

post(
  '/v1/prospect/activity.php?action=contact',
  async (call) => {
    const { db, me, body } = call;
    const prospect = await ownProspect(db, me, idIn(body, 'id'));
    const channel = oneOfIn(body, 'channel', channelWords);
    const at = tappedAt(body);
    let added: number | undefined = idIn(body, 'entry_id');
    // With an `entry_id` the contact stands already and nothing is written. Otherwise an outcome
    // of 10:05 may have arrived before its call of 10:00 and been marked as the contact; it gives
    // that mark up to the call, so that the two count once. `recordOutcome` handles the usual
    // order with the same 12 hours.
    if (!added) {
      // An outcome that came before it stood for the contact itself.
      await db.rows(sql`
        update prospect_entries set contact = false where prospect_id = ${prospect.id} and type = 'outcome' and contact
          and created_at > ${at} and created_at < ${at} + interval '12 hours'`);
      added = await addEntry(call, prospect.id, channel, { body: textIn(body, 'message', 10_000), contact: true });
    }
    return { ...(await detailOf(call, prospect.id)), added };
  },
  { makes: { id: ({ added }) => added, as: 'entry_id' } },
);

/**
 * Whether the status is a newer one than this outcome would make. Most take a prospect forward and never back, in whatever
 * order they come; a refusal is over as soon as there is anything newer.
 */
export async function isDecidedSince({ db, body }: Call, prospect: Row, result?: Outcome): Promise<boolean> {
  const isRefusal = result === 'not_interested';
  // `and` binds more tightly than `or`, so the last condition widens the search for a refusal
  // only: any newer outcome or presentation then counts, where other results yield just to a
  // status, a joining or a refusal. `planned_at` too matters to a refusal alone. Without a
  // matching entry `max` gives null.
  const newest = await db.row(sql`
    select max(created_at) as at from prospect_entries
    where prospect_id = ${prospect.id} and (type = 'status' or detail->>'result' in ('joined', 'not_interested')
      or ${isRefusal}::boolean and type in ('outcome', 'presentation'))`);
  return isSince(newest?.at, body) || (isRefusal && isSince(prospect.planned_at, body));
}

async function recordOutcome(call: Call) {
  const { db, me, body } = call;
  const prospect = await ownProspect(db, me, idIn(body, 'id'));
  const result = oneOfIn(body, 'result', outcomeWords);
  const agreed = momentIn(body, 'next_at');
  const at = tappedAt(body);
  const note = textIn(body, 'note', 10_000);
  // Told again in another sheet, since nobody had heard that it arrived: nobody agrees on the same moment twice.
  const told = await db.row(sql`
    select id from prospect_entries
    where id = (select max(id) from prospect_entries where prospect_id = ${prospect.id} and type = 'outcome')
      and body = ${note} and detail @> ${JSON.stringify({ result, next_at: agreed })}::jsonb`);
  // Only an agreed moment marks a repeat. Two equal outcomes without one, such as two calls that
  // nobody answered, are two events and both are kept.
  if (told && agreed) return { ...(await detailOf(call, prospect.id)), added: told.id };
  // The call or message itself stands in the timeline already, unless it was made outside the app.
  const known = await db.row(sql`
    select 1 from prospect_entries
    where prospect_id = ${prospect.id} and contact and created_at between ${at} - interval '12 hours' and ${at} limit 1`);
  // Asked before the entry is added, because the query would otherwise find this very outcome when
  // it is a joining or a refusal.
  const isOld = await isDecidedSince(call, prospect, result);
  // `from` keeps the status before this outcome, which `correctOutcome` needs to undo it. The
  // entry is a contact itself only if none stands in the 12 hours up to it.
  const added = await addEntry(call, prospect.id, 'outcome', {
    body: note,
    detail: { result, next_at: agreed ?? prospect.next_at, from: prospect.status },
    contact: !known,
  });
  // An outcome that comes too late still enters the timeline, but leaves the prospect as it is.
  if (!isOld) {
    const { planned_at, done_from } = prospect;
    // An appointment planned after this outcome stays, even if the outcome names another moment.
    // Otherwise an agreed moment becomes the next appointment and `done_from` is emptied, which
    // makes it open again. With nothing agreed the spread adds nothing, and only the status
    // changes.
    const next = isSince(planned_at, body) ? { done_from } : agreed && { next_at: agreed, done_from: null };
    await changeProspect(call, prospect, { ...next, status: statusAfter(result, prospect.status) }, true);
  }
  return { ...(await detailOf(call, prospect.id)), added };
}

/** What was put right before any answer came stands in the place of the first entry, and of what that made of the status. */
async function correctOutcome(call: Call) {
  const { db, me, body, isRepeated } = call;
  const prospect = await ownProspect(db, me, idIn(body, 'id'));
  const added = idIn(body, 'entry_id');
  const which = sql`prospect_entries where id = ${added} and prospect_id = ${prospect.id}`;
  const first = await db.row(sql`select detail from ${which}`);
  if (!first) throw new Refusal(404, words.noEntry);
  // A repeat of a correction that was already carried out changes nothing and gets the same
  // answer.
  if (isRepeated) return { ...(await detailOf(call, prospect.id)), added };
  const { result, from } = first.detail;
  // The first entry goes before `isDecidedSince` is asked, which could otherwise take it for a
  // newer decision. The detail was read above, since it is gone after this.
  await db.rows(sql`delete from ${which}`);
  await countContacts(db, [prospect.id]);
  // The status goes back only if it is still the one that the first outcome made and nothing newer
  // has settled it; a status changed since then stays.
  if (prospect.status === statusAfter(result, from) && !(await isDecidedSince(call, prospect, result)))
    await db.rows(sql`update prospects set status = ${from} where id = ${prospect.id}`);
  // `recordOutcome` loads the prospect again and so starts from the restored status. If the first
  // outcome led from A to B, the corrected one is reckoned from A, and A is stored as its `from`.
  return recordOutcome(call);
}
post('/v1/prospect/activity.php?action=outcome', recordOutcome, {
  makes: { id: ({ added }) => added, as: 'entry_id', change: correctOutcome },
});

post('/v1/prospect/activity.php?action=heat', async (call) => {
  const { db, me } = call;
  const prospect = await ownProspect(db, me, idIn(call.body, 'id'));
  const heats = ['hot', 'warm', 'cold', 'auto'] as const;
  // A null heat travels as 'auto', so the stored value is translated before the comparison and
  // back before it is saved. With null stored, `detailOf` reports `heat_manual` as false.
  const body = changesOn({ heat: prospect.heat ?? 'auto' }, call.body, { heat: choice(heats) });
  const heat = oneOfIn(body, 'heat', heats);
  await changeProspect(call, prospect, { heat: heat === 'auto' ? null : heat });
  return detailOf(call, prospect.id);
});
