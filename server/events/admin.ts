/*
 * Defines the admin table for events: its form fields, its list query and its save and delete
 * actions. The query supplies an event together with its ticket types and sessions as JSON lists.
 * On saving, the store function gets the old row and the new values, lets timesOf settle the
 * dates, and passes one body to saveEvent, so page edits go through the same function that saves
 * events elsewhere. Deleting goes through deleteEvent, whose answer decides whether a refusal is
 * shown.
 */
import { eventFields, eventSessionFields, ticketTypeFields } from '../../common/events/event';
import { formWords } from '../../common/events/formWords';
import { mostTickets } from '../../common/events/order';
import { saleWords } from '../../common/events/saleWords';
import { namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { roleWords } from '../../common/roles';
import * as shared from '../../common/sharedWords';
import { texts } from '../admin/admin.texts';
import { adminTable } from '../admin/tables';
import { words as common } from '../admin/words';
import type { Row } from '../core/database';
import { type Call, Refusal } from '../core/http';
import { html } from '../core/sitePage';
import { columns, type Sql, sql } from '../core/sql';
import { changeCover, coverFile, deleteEvent, saveEvent, sessionsOfForm, typesOfForm } from './events';
import { words as said } from './events.texts';
import { endOf, isSold, manages } from './figures';

const words = {
  ...common,
  ...formWords,
  ticketTypes: { am: 'የትኬት አይነቶች', en: 'Ticket types', om: 'Gosoota tikeetii', ti: 'ዓይነታት ቲኬት' },
  sale: { am: 'የትኬት ሽያጭ', en: 'Ticket sales', om: 'Gurgurtaa tikeetii', ti: 'መሸጣ ቲኬት' },
};

/**
 * Keyed by the stored status. The form offers exactly these four, while the sale column adds
 * "past", which the query works out and nobody can choose.
 */
const sales = { published: shared.onSale, closed: words.closed, draft: words.draft, cancelled: saleWords.off };

/**
 * Without the coalesce an event with no sessions would give null instead of an empty list, and
 * timesOf calls map on that list.
 */
const listOf = (items: Sql) => sql`(select coalesce(json_agg(item), '[]') from (${items}) item)`;

/** Its sessions keep their distance when an event is moved; when they are changed alone, it begins with the first. */
function timesOf(before: Row, { starts_at, sessions }: Row): Row {
  const isMoved = starts_at !== before.starts_at;
  // Compared by identity: a list counts as untouched only when it is the same object as in the old
  // row, not when its contents are equal.
  if (sessions !== before.sessions) {
    const [first] = sessions.map((session: Row) => session.starts_at).sort();
    // A start typed together with changed sessions wins. Otherwise the earliest session sets it,
    // and with the last session removed the start stays as it was.
    return { starts_at: isMoved ? starts_at : (first ?? starts_at), sessions };
  }
  if (!isMoved) return {};
  // Milliseconds, negative when the event moves earlier. Moved from 09:00 to 11:00, a session from
  // 10:00 to 12:00 becomes 12:00 to 14:00.
  const by = Date.parse(starts_at) - Date.parse(before.starts_at);
  const moved = (moment: string) => new Date(Date.parse(moment) + by).toISOString();
  return {
    starts_at,
    ends_at: before.ends_at && moved(before.ends_at),
    sessions: sessions.map((session: Row) => ({
      ...session,
      starts_at: moved(session.starts_at),
      ends_at: moved(session.ends_at),
    })),
  };
}

async function store(call: Call, before: Row, values: Row): Promise<number> {
  const { cover, announce, ...fields } = values;
  // Only a missing quantity becomes 100; a typed 0 stays 0.
  const types = fields.types.map((type: Row) => ({ ...type, quantity: type.quantity ?? 100 }));
  // The order of the spreads matters for an existing event: the old times replace those of the
  // form, then timesOf puts back what really changed. An edit sends no announce value, so saving
  // again does not ask for another announcement.
  const body = before.id
    ? {
        ...fields,
        types,
        starts_at: before.starts_at,
        sessions: before.sessions,
        ...timesOf(before, values),
        id: before.id,
      }
    : { ...fields, types, announce, viral: announce };
  const { event } = await saveEvent({ ...call, body });
  // A poster that was there and is gone from the form is removed only after the save has
  // succeeded, so a refused save leaves it in place.
  if (before.cover && !cover) await changeCover({ ...call, body: { id: event.id } }, true);
  return event.id;
}

/** Events with the pages on which their tickets are sold: leaders keep their own, super admins all, as in the app. */
adminTable('events', {
  title: shared.events,
  may: isLeader,
  fields: {
    title: { ...eventFields.title, label: words.name, type: 'text', required: true },
    kind: {
      label: shared.type,
      type: 'choice',
      choices: { training: shared.signedTraining, event: words.event },
      required: true,
      initial: 'training',
    },
    starts_at: { label: words.from, type: 'moment', required: true },
    venue: { ...eventFields.venue, label: words.venue, type: 'text' },
    description: { ...eventFields.description, label: words.description, type: 'long' },
    cover: { ...coverFile, label: words.poster, type: 'file' },
    types: {
      label: words.ticketTypes,
      type: 'list',
      most: 50,
      required: true,
      fields: {
        name: { ...ticketTypeFields.name, label: words.name, type: 'text' },
        price: { label: words.price, type: 'sum', most: ticketTypeFields.price.most },
        quantity: { label: shared.quantity, type: 'sum', most: ticketTypeFields.quantity.most },
        description: { ...ticketTypeFields.description, label: words.includes, type: 'text' },
        is_active: { label: shared.onSale, type: 'flag', initial: true },
      },
    },
    sessions: {
      label: words.sessions,
      type: 'list',
      most: 100,
      fields: {
        title: { ...eventSessionFields.title, label: words.name, type: 'text' },
        starts_at: { label: words.from, type: 'moment' },
        ends_at: { label: words.to, type: 'moment' },
      },
    },
    pay_phone: { ...eventFields.pay_phone, label: words.pay_phone, type: 'text' },
    pay_name: { ...eventFields.pay_name, label: words.pay_name, type: 'text' },
    pay_note: { ...eventFields.pay_note, label: words.pay_note, type: 'long' },
    max_per_order: { label: words.most, type: 'sum', least: 1, most: mostTickets, initial: 5 },
    status: {
      label: words.sale,
      type: 'choice',
      choices: sales,
      required: true,
      initial: 'published',
    },
    announce: { label: words.announce, type: 'flag', once: true, initial: true },
  },
  columns: {
    title: true,
    starts_at: true,
    sale: { label: words.sale, choices: { ...sales, past: words.past } },
    sold: shared.tickets,
    leader: roleWords.leader,
  },
  // An event that is over reads as past even when its status is draft or cancelled; closed stays
  // closed. The leader is null on one's own events, so a name appears just for those of others.
  rows: (_, me) => sql`
    select e.id, e.code, e.cover, ${columns(namesOf(eventFields), 'e')}, ${listOf(typesOfForm)} as types,
      ${listOf(sessionsOfForm)} as sessions, case when e.status <> 'closed' and ${endOf} <= now() then 'past' else e.status end as sale,
      (select full_name from members where id = e.leader_id and id <> ${me.id}) as leader,
      (select count(*)::int from tickets t join ticket_orders o on o.id = t.order_id where o.event_id = e.id and ${isSold}) as sold
    from events e where ${manages(me)} order by e.starts_at desc, e.id desc`,
  details: async ({ language }, { code }) =>
    html`<a class="button" href="/event/${code}?lang=${language}" target="_blank" rel="noopener">${texts.open[language]} ↗</a>`,
  change: {
    store,
    remove: async (call, { id }) => {
      const { deleted } = await deleteEvent({ ...call, body: { id } });
      // A refusal is returned here, not thrown; undefined means that the event is gone.
      return deleted ? undefined : new Refusal(409, said.kept);
    },
  },
});
