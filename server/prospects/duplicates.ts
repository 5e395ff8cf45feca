/*
 * Finds prospects that share a phone number and joins them into one record. Numbers are compared
 * by their match key rather than as typed, so different ways of writing one number meet. One route
 * checks a single number against the caller's list and the team's, one lists the groups in the
 * caller's own list, and one merges. Merging locks the records, builds the result in memory and
 * stores it, and only after the history has moved over are the other records deleted.
 */
import { namesOf } from '../../common/fields';
import { leaderRoles } from '../../common/leaders';
import { phoneMatchKey } from '../../common/phones';
import { prospectFields } from '../../common/prospects/prospect';
import { statusFurther } from '../../common/prospects/steps';
import type { Connection, Row } from '../core/database';
import { idIn, listIn, textIn } from '../core/fields';
import { get, type Me, post, Refusal } from '../core/http';
import { mayRead } from '../core/members';
import { sql } from '../core/sql';
import { writtenWith } from '../core/writtenOnce';
import { listedRow, refusals, storeProspect } from './prospects';
import { closedStatuses, hasBought, isUncalled } from './rules';
import { addEntry, countContacts } from './timeline';

/**
 * Who has this number already: the caller, or somebody of the same team, which is everybody below the nearest leader.
 * Only who may read the other's list learns the name in it. With somebody who is blocked there is nothing to be settled.
 */
export async function duplicatesOf(db: Connection, me: Me, phone: string, exceptId = 0): Promise<Row> {
  const key = phoneMatchKey(phone);
  // Without a usable key there is nothing to compare, and an empty one could match every record
  // whose key is empty too.
  if (!key) return { mine: null, team: null };
  // The nearest leader is the one with the longest upline among the caller and those above: with
  // leaders 1 and 4 in the upline [1, 4], it is 4. Without any leader the caller's own id stands
  // in, and the team is whoever is below the caller.
  const [mine, team] = await Promise.all([
    db.row(sql`
      select id, full_name, ${me.full_name} as owner_name, created_at from prospects
      where owner_id = ${me.id} and phone_key = ${key} and id <> ${exceptId} order by created_at limit 1`),
    db.row(sql`
      select p.id, case when ${mayRead(me)} then p.full_name else '' end as full_name, m.full_name as owner_name,
        p.created_at
      from prospects p join members m on m.id = p.owner_id, lateral (
        select coalesce((
          select l.id from members l, members own
          where own.id = ${me.id} and l.id = any(own.upline || own.id) and l.role = any(${leaderRoles}::text[])
          order by cardinality(l.upline) desc limit 1), ${me.id}::int) as id
      ) leader
      where p.phone_key = ${key} and p.owner_id <> ${me.id} and m.status <> 'blocked' and (m.id = leader.id or m.upline @> array[leader.id])
      order by p.created_at limit 1`),
  ]);
  // JSON leaves undefined out, so a miss is sent as null and both keys are there in every answer.
  return { mine: mine ?? null, team: team ?? null };
}

get('/v1/prospect/check_phone.php', async ({ db, me, query }) => ({
  success: true,
  data: await duplicatesOf(
    db,
    me,
    textIn(query, 'phone', 60),
    idIn(query, 'except_id') || (await writtenWith(db, me, '/v1/prospect/create.php', query)),
  ),
}));

/** Numbers that stand more than once in the own list; the record with the longest history comes first. */
get('/v1/prospect/duplicates.php', async ({ db, me }) => {
  // Only keys of nine characters are grouped. A filled notes field counts as one more note: two
  // note entries and a filled field make 3.
  const prospects = await db.rows(sql`
    select p.id, p.phone_key, p.phone, p.full_name, p.status, p.contact_count, p.created_at,
      (select count(*) from prospect_entries e where e.prospect_id = p.id and e.type = 'note')
        + (p.notes <> '')::int as notes_count
    from prospects p join (
      select phone_key from prospects where owner_id = ${me.id} and length(phone_key) = 9
      group by phone_key having count(*) > 1
    ) twice on twice.phone_key = p.phone_key
    where p.owner_id = ${me.id} order by contact_count desc, notes_count desc, p.created_at`);
  const groups = new Map<string, Row>();
  // The rows arrive sorted, so the first of a group gives the phone that is shown and heads its
  // items. The Map keeps the order in which groups were first met.
  for (const { phone_key, phone, ...item } of prospects) {
    const group = groups.get(phone_key) ?? { key: phone_key, phone, items: [] };
    group.items.push(item);
    groups.set(phone_key, group);
  }
  return { success: true, mine: [...groups.values()] };
});

const otherNumber = {
  am: 'እነዚህ መዝገቦች ያው ቁጥር የላቸውም።',
  en: 'These records do not share one number.',
  om: 'Galmeewwan kun lakkoofsa tokko hin qaban.',
  ti: 'እዞም መዛግብቲ ሓደ ቁጽሪ የብሎምን።',
};
/**
 * This one list drives both what merging fills in and what onlyIn looks for.
 */
const names = namesOf(prospectFields);

/** What of a merged record stands nowhere else: its history entry keeps it. */
function onlyIn(other: Row, merged: Row): string {
  // Skips fields without a sign, empty values and values that the merged record has as well;
  // filter drops what is left of them.
  const lines = names.map((name) => {
    const { sign } = prospectFields[name];
    return sign && other[name] && other[name] !== merged[name] && `${sign} ${other[name]}`;
  });
  // Compares the object itself: if the merged record took over this very intake, its answers are
  // not written down again.
  const answers = other.intake === merged.intake ? [] : (other.intake?.answers ?? []);
  return [...lines, ...answers.map(({ q, a }: Row) => `${q} ${a}`)].filter(Boolean).join('\n');
}

/** Joins records of one number into the one that is kept: nothing that stands in the others is lost. */
post('/v1/prospect/duplicates.php?action=merge', async ({ db, me, body }) => {
  const keepId = idIn(body, 'keep_id');
  const ids = [keepId, ...listIn(body, 'merge_ids', 100, idIn)];
  // The rows stay locked until the transaction ends, and taking them in order of id keeps two
  // merges from waiting for each other.
  const records = await db.rows(
    sql`select p.*, ${isUncalled} as uncalled from prospects p
      where id = any(${ids}::int[]) and owner_id = ${me.id} order by id for update`,
  );
  const kept = records.find((record) => record.id === keepId);
  const others = records.filter((record) => record.id !== keepId);
  // An id that does not exist or belongs to another member makes the rows fewer than the distinct
  // ids. The Set lets an id be sent twice without a refusal.
  if (!kept || others.length === 0 || records.length !== new Set(ids).size) throw new Refusal(404, refusals.notFound);
  // The kept number needs a key of its own, since two empty keys would pass as equal.
  if (!phoneMatchKey(kept.phone) || others.some((other) => other.phone_key !== kept.phone_key))
    throw new Refusal(422, otherNumber);

  const merged: Row = { ...kept };
  for (const other of others) {
    // The kept record's values win, and only gaps are filled, from the others in order of id.
    for (const field of [...names, 'intake', 'heat', 'no_contact']) merged[field] ||= other[field];
    // The presentation watched furthest wins. A missing one counts as -1, so even progress 0 beats
    // having none.
    if ((other.presentation?.progress ?? -1) > (merged.presentation?.progress ?? -1))
      merged.presentation = other.presentation;
    merged.status = statusFurther(merged.status, other.status);
    if (other.created_at < merged.created_at) merged.created_at = other.created_at;
  }
  merged.reached = records.every(({ uncalled }) => uncalled) ? merged.status : '';
  // Follows the choice of presentation, because the one watched furthest may not be the one that
  // was paid for.
  if (records.some(hasBought)) merged.presentation = { ...merged.presentation, paid: true };
  // Replaces whatever the loop put there: each different note is kept once.
  merged.notes = [...new Set(records.map((record) => record.notes).filter(Boolean))].join('\n');
  // The next appointment ahead is the current one, the one after it the alternative; without any, the latest past one.
  const now = new Date().toISOString();
  // The main appointment of a record with done_from set is over and left out; its alternative
  // still counts.
  const open = records.flatMap(({ next_at, alt_at, done_from }) => [done_from ? null : next_at, alt_at]);
  // Sorting as text, like the comparison with now below, gives the order in time only for ISO
  // strings of one form.
  const appointments = [...new Set(open.filter(Boolean))].sort();
  const ahead = appointments.filter((at) => at > now);
  // On 5 March, appointments on the 3rd, 7th and 9th give the 7th and, as the alternative, the
  // 9th. With only the 1st and 3rd, the 3rd is kept and there is no alternative.
  merged.next_at = ahead[0] ?? appointments.at(-1) ?? kept.next_at;
  merged.alt_at = ahead[1] ?? null;
  if (appointments.length) merged.done_from = null;
  // Has to come after the line above, which clears done_from: a closed prospect with nothing ahead
  // is marked as done again.
  if (!ahead.length && closedStatuses.includes(merged.status)) merged.done_from = merged.status;

  await storeProspect(db, merged);
  const mergedIds = others.map((other) => other.id);
  // Has to happen before the old records are deleted, while their rows can still be found by the
  // old ids.
  for (const table of [sql`prospect_entries`, sql`presentation_visitors`, sql`campaign_deliveries`])
    await db.rows(sql`update ${table} set prospect_id = ${keepId} where prospect_id = any(${mergedIds}::int[])`);
  for (const other of others) {
    const { full_name, phone } = other;
    await addEntry({ db, me }, keepId, 'merge', { detail: { full_name, phone }, body: onlyIn(other, merged) });
  }
  // Counted again now that the contacts of the merged records belong to the kept one.
  await countContacts(db, [keepId]);
  await db.rows(sql`delete from prospects where id = any(${mergedIds}::int[])`);
  return { success: true, data: await listedRow(db, me, keepId) };
});
