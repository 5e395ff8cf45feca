import { leads } from '../../../common/leaders';
import { birrText } from '../../../common/money';
import { statusFurther } from '../../../common/prospects/steps';
import type { Status } from '../../../common/prospects/words';
import { inEach, type Values, type Words } from '../../../common/words';
import type { Connection, Row } from '../../core/database';
import { type Me, nobody, Refusal } from '../../core/http';
import { mayRead } from '../../core/members';
import { type Sql, sql } from '../../core/sql';
import { addProspect, changeProspect, prospectWithNumber } from '../../prospects/prospects';
import { isUncalled } from '../../prospects/rules';
import { addEntry } from '../../prospects/timeline';
import type { events } from './events.texts';

const notFound = {
  am: 'ይህ ጎብኚ አልተገኘም።',
  en: 'This visitor was not found.',
  om: 'Daawwataan kun hin argamne.',
  ti: 'እዚ በጻሒ ኣይተረኽበን።',
};

/** SQL that is true for members `m` whose visitors and orders this one works on: their own, for leaders the team's too. */
export const worksFor = (me: Me): Sql => (leads(me) ? mayRead(me) : sql`m.id = ${me.id}`);

/** A visitor of the caller or their team, held until the call is done; refuses any other. */
export async function visitorFor(db: Connection, me: Me, id: number): Promise<Row> {
  const visitor = await db.row(sql`
    select v.* from presentation_visitors v join members m on m.id = v.member_id
    where v.id = ${id} and ${worksFor(me)} for update of v`);
  if (!visitor) throw new Refusal(404, notFound);
  return visitor;
}

/** Where prospects come from whom a visit has made. */
export const source = 'gate_page';

/** The member's prospect that a visitor is. It is found by the number, or added. */
export async function prospectOf(db: Connection, visitor: Row): Promise<number> {
  if (visitor.prospect_id) return visitor.prospect_id;
  const { member_id, full_name, phone, email, country } = visitor;
  const known = await prospectWithNumber(db, member_id, phone);
  const id = known?.id ?? (await addProspect(db, member_id, { full_name, phone, email, country, source }));
  await db.rows(sql`update presentation_visitors set prospect_id = ${id} where id = ${visitor.id}`);
  return id;
}

/** What visitors do takes their prospect forward, and never back. An appointment is still to be kept. */
export async function raiseProspect(db: Connection, visitor: Row, status: Status): Promise<void> {
  const id = await prospectOf(db, visitor);
  const prospect = await db.row(
    sql`select p.*, ${isUncalled} as uncalled from prospects p where id = ${id} for update`,
  );
  if (!prospect) return;
  const { done_from, uncalled } = prospect;
  const further = statusFurther(prospect.status, status);
  if (further !== prospect.status)
    await changeProspect(
      { db, me: nobody },
      prospect,
      { status: further, reached: uncalled ? further : '', done_from },
      true,
    );
}

/** How far somebody is who has done this. Who has paid has joined once the member has registered them. */
const reached: { [event in keyof typeof events]?: Status } = {
  booked: 'progress',
  ordered: 'progress',
  paid: 'progress',
};

/**
 * Tells the prospect's timeline what has happened, and the prospect how far the presentation was watched. Returns the entry's
 * number.
 */
export async function tellProspect(
  db: Connection,
  visitor: Row,
  event: keyof typeof events,
  { by = 0, body = '', ...values }: { by?: number; body?: string } & Values = {},
): Promise<number> {
  const id = await prospectOf(db, visitor);
  const entry = await addEntry({ db, me: { id: by } }, id, 'presentation', { body, detail: { event, ...values } });
  const status = reached[event];
  if (status) await raiseProspect(db, visitor, status);
  await showProgress(db, visitor.id);
  return entry as number;
}

/** The prospect shows what its visitor has done. */
export const showProgress = (db: Connection, visitorId: number) =>
  db.rows(sql`
    update prospects p set updated_at = now(), presentation = jsonb_build_object('progress', v.progress, 'visits', v.visits,
      'last_seen', v.last_seen, 'completed', v.completed, 'decision', v.decision,
      'paid', v.pay_status = 'paid')
    from presentation_visitors v where v.id = ${visitorId} and p.id = v.prospect_id`);

export const priceWords = (amount: number): Words => inEach((language) => birrText(amount, language));
