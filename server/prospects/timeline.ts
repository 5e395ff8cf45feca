/*
 * Keeps a prospect's history in `prospect_entries` and reads it back as text in the reader's
 * language. Writers insert first and then have the contact figures on `prospects` recalculated
 * from the stored entries. Reading combines each entry's type, body and detail into one body.
 */
import type { Channel } from '../../common/phones';
import { channelWords, type Outcome, outcomeWords } from '../../common/prospects/contactWords';
import { type Status, statusWords } from '../../common/prospects/words';
import { type Language, say } from '../../common/words';
import type { Connection, Row } from '../core/database';
import type { Sent } from '../core/fields';
import type { Me } from '../core/http';
import { tappedAt } from '../core/late';
import { bounded, sql } from '../core/sql';
import { events } from '../outreach/presentation/events.texts';

interface Entry {
  body?: string;
  detail?: Row;
  pinned?: boolean;
  /**
   * Only entries with this set count towards `contact_count` and `last_contact_at`.
   */
  contact?: boolean;
}

/** Who does something with a prospect: a call, whose `body` says when that was, or nobody in particular. */
export type Doer = { db: Connection; me: Pick<Me, 'id'>; body?: Sent };

export async function addEntry({ db, me, body }: Doer, prospectId: number, type: string, entry: Entry) {
  // A falsy `me.id`, such as 0, is stored as a null author, and a missing body as an empty string.
  const added = await db.row<{ id: number }>(sql`
    insert into prospect_entries (prospect_id, author_id, type, body, detail, pinned, contact, created_at)
    values (${prospectId}, ${me.id || null}, ${type}, ${entry.body ?? ''},
      ${entry.detail ? JSON.stringify(entry.detail) : null}, ${entry.pinned ?? false}, ${entry.contact ?? false},
      ${tappedAt(body)}) returning id`);
  // Has to follow the insert, since the count reads the stored rows.
  if (entry.contact) await countContacts(db, [prospectId]);
  return added?.id;
}

/** The same for many whom a member has written to; one after the other, thousands would hold up everybody. */
export async function addLetters(db: Connection, me: Me, letters: { to: number; type: string; body: string }[]) {
  // The whole list travels as one JSON parameter and is unpacked into rows by the database, so one
  // statement covers any number of letters.
  await db.rows(sql`
    insert into prospect_entries (prospect_id, author_id, type, body, contact)
    select "to", ${me.id}::int, type, body, true
    from jsonb_to_recordset(${JSON.stringify(letters)}::jsonb) l ("to" int, type text, body text)`);
  await countContacts(
    db,
    letters.map(({ to }) => to),
  );
}

/** The prospects' own figures follow from their entries: called after every change among those. */
export async function countContacts(db: Connection, prospectIds: number[]): Promise<void> {
  // Figures are recounted, not incremented, so repeating the call does no harm. The aggregate
  // yields a row even when nothing matches: a prospect without contact entries gets count 0 and a
  // null `last_contact_at`.
  await db.rows(sql`
    update prospects p set contact_count = e.count, last_contact_at = e.last, updated_at = now()
    from unnest(${prospectIds}::int[]) each, lateral (
      select count(*) as count, max(created_at) as last from prospect_entries where prospect_id = each and contact) e
    where p.id = each`);
}

const merged = { am: '🔗 ተዋህዷል፦', en: '🔗 Merged with', om: '🔗 Walitti makame:', ti: '🔗 ተጸንቢሩ፦' };

/** What an entry says, in the reader's language. */
function wordsOf({ type, body, detail }: Row, language: Language): string {
  // The type's heading goes in front of the body, and empty lines drop out at the end. A `merge`
  // entry with a name but no phone and no body gives just the merged words and that name.
  const lines: (string | undefined)[] = [body];
  if (type in channelWords) lines.unshift(say(channelWords[type as Channel], language));
  if (type === 'outcome') lines.unshift(say(outcomeWords[detail.result as Outcome], language));
  if (type === 'status')
    lines.unshift([detail.from, detail.to].map((status: Status) => say(statusWords[status], language)).join(' → '));
  if (type === 'merge')
    lines.unshift(`${say(merged, language)} ${[detail.full_name, detail.phone].filter(Boolean).join(', ')}`);
  if (type === 'presentation') lines.unshift(say(events[detail.event as keyof typeof events], language, detail));
  return lines.filter(Boolean).join('\n');
}

/** Pinned entries first, then the newest. */
export async function timelineOf(db: Connection, me: Me, prospectId: number, language: Language): Promise<Row[]> {
  // The left join keeps entries without an author. The limit applies after sorting, so pinned
  // entries are the last to be cut off, and `id` settles equal times.
  const entries = await db.rows(
    bounded(sql`
      select e.id, e.type, e.body, e.detail, e.pinned, e.created_at, e.edited_at, e.author_id, m.full_name as author
      from prospect_entries e left join members m on m.id = e.author_id
      where e.prospect_id = ${prospectId} order by e.pinned desc, e.created_at desc, e.id desc limit 500`),
  );
  // `body` must come after the spread to replace the stored text. Of the raw `detail` only
  // `next_at` is passed on separately.
  return entries.map(({ detail, edited_at, author_id, ...entry }) => ({
    ...entry,
    body: wordsOf({ ...entry, detail }, language),
    next_at: detail?.next_at,
    edited: edited_at !== null,
    mine: author_id === me.id,
  }));
}
