/*
 * Lets a member send one text to many people of their team or their prospect list, and keeps the
 * history of these campaigns. Creating one stores a campaign and a delivery row for each person;
 * an in-app campaign without a set time starts going out in the same call, while on the other
 * channels the member sends the messages and reports each result through the mark action. The
 * state column says who acts next: planned, sending, open or cancelled. Figures are not stored but
 * counted from the deliveries and the chats whenever a campaign is read. Each query on campaigns
 * is tied to the caller as owner.
 */
import { fillNames, type HubChannel, hubChannels, obstacleTo, obstacleWords } from '../../../app/outreach/hub/channels';
import type { Connection, Row } from '../../core/database';
import { idIn, listIn, momentIn, oneOfIn, textIn, wrongField } from '../../core/fields';
import { type Call, get, type Me, post, Refusal, say } from '../../core/http';
import { isBelow, legUnder } from '../../core/members';
import { bounded, type Sql, sql } from '../../core/sql';
import { isBetween, isInReach, newestFirst } from '../../messenger/rules';
import { sendPush } from '../../notifications/push';
import { addEntry } from '../../prospects/timeline';
import { deliver, deliverNext, mostAtOnce } from './delivery';

const refusals = {
  noText: { am: 'መልእክት ይጻፉ', en: 'Write a message', om: 'Ergaa barreessi', ti: 'መልእኽቲ ጽሓፉ' },
  noPeople: {
    am: 'ከመረጧቸው ሰዎች አንዱም ከእንግዲህ በዝርዝርዎ ውስጥ የለም።',
    en: 'None of the people you chose is in your lists any more.',
    om: 'Namoota filatte keessaa tokkollee kana booda tarree kee keessa hin jiru.',
    ti: 'ካብቶም ዝመረጽኩምዎም ሰባት ሓደ እኳ ድሕሪ ሕጂ ኣብ ዝርዝርኩም የለን።',
  },
  notAhead: {
    am: 'ይህ ሰዓት አልፏል፣ ወይም በጣም ሩቅ ነው። በሚቀጥሉት 60 ቀናት ውስጥ ይምረጡ።',
    en: 'That time has passed or is too far away. Choose one within the next 60 days.',
    om: "Yeroon kun darbeera yookaan baay'ee fagoodha. Guyyoota 60 itti aanan keessaa filadhu.",
    ti: 'እዚ ሰዓት ሓሊፉ፣ ወይ ኣዝዩ ርሑቕ እዩ። ኣብ ውሽጢ ዝመጽእ 60 መዓልታት ምረጹ።',
  },
  gone: {
    am: 'ይህ መልእክት በታሪክዎ ውስጥ የለም።',
    en: 'This message is no longer in your history.',
    om: 'Ergaan kun seenaa kee keessa hin jiru.',
    ti: 'እዚ መልእኽቲ ኣብ ታሪኽኩም የለን።',
  },
  tooLate: {
    am: 'ይህ መልእክት አስቀድሞ ወጥቷል።',
    en: 'This message has gone out already.',
    om: 'Ergaan kun duraan ergameera.',
    ti: 'እዚ መልእኽቲ ድሮ ተሰዲዱ እዩ።',
  },
  isSending: {
    am: 'መልእክቱ ገና እየተላከ ነው። ትንሽ ቆይተው ይሞክሩ።',
    en: 'The message is still being sent. Please wait a little and try again.',
    om: "Ergaan ammallee ergamaa jira. Xiqqoo turii irra deebi'ii yaali.",
    ti: 'እቲ መልእኽቲ ገና ይስደድ ኣሎ። ቁሩብ ጸኒሕኩም ፈትኑ።',
  },
};

/** Why a message did not go out, by the delivery's `note`. */
const notes: Record<string, (typeof obstacleWords)['no_app']> = {
  ...obstacleWords,
  out_of_reach: {
    am: 'ከእንግዲህ በቡድንዎ ውስጥ የለም',
    en: 'No longer in your team',
    om: 'Kana booda garee kee keessa hin jiru',
    ti: 'ድሕሪ ሕጂ ኣብ ጉጅለኹም የለን',
  },
};

const script = '/v1/communication/hub.php';

/** SQL for the members and the prospects to whom somebody can send a campaign. */
const teamOf = (me: Me): Sql => sql`
  select 'm' || m.id as key, m.id as member_id, null::int as prospect_id, m.role as type, m.full_name as name, m.phone,
    m.email, substr('ABCD', ${legUnder(me.id)}, 1) as leg, coalesce(m.profile_photo, '') as photo,
    m.last_seen_at is not null as app, false as no_contact
  from members m where ${isBelow(me.id)} and ${isInReach(me.id)}`;
/**
 * The columns have the same order and types as in teamOf, because the create action joins both
 * with "union all", which matches columns by position. A column added to one must be added to the
 * other in the same place. The letter before the id keeps member 12 ("m12") and prospect 12
 * ("p12") apart.
 */
const prospectsOf = (me: Me): Sql => sql`
  select 'p' || p.id as key, null::int as member_id, p.id as prospect_id, 'prospect' as type, p.full_name as name, p.phone,
    p.email, '' as leg, '' as photo, false as app, p.no_contact
  from prospects p where p.owner_id = ${me.id}`;

// People marked no_contact are left out of this choice. The create action does accept their keys,
// from a list loaded earlier for instance, and stores them as 'dnc' instead of sending.
get(`${script}?action=people`, async ({ db, me }) => {
  const listed = (people: Sql) =>
    db.rows(
      bounded(sql`
        select key, type, name, phone, email, leg, photo, app from (${people}) each
        where not no_contact order by name, key`),
    );
  return { success: true, members: await listed(teamOf(me)), prospects: await listed(prospectsOf(me)) };
});

/** SQL for the state of a delivery `d`: who was deleted before their turn has been passed over. */
const stateOf = sql`
  case when d.status = 'pending' and coalesce(d.member_id, d.prospect_id) is null then 'skipped' else d.status end`;

/** SQL for how far the members have come in their chats with this one: what they have read, and what they last wrote. */
const chatsWith = (me: Me): Sql => sql`
  select theirs.member_id, theirs.read_id, coalesce((
    select m.id from chat_messages m
    where ${isBetween(sql`r.id`, sql`0`)} and m.sender_id = theirs.member_id and m.type <> 'system' ${newestFirst} limit 1
  ), 0) as wrote_id
  from chat_members mine join chat_rooms r on r.id = mine.room_id and r.type = 'dm'
  join chat_members theirs on theirs.room_id = r.id and theirs.member_id <> mine.member_id
  where mine.member_id = ${me.id}`;
/** Whoever has replied has read it. */
const hasRead = sql`(d.message_id is not null and greatest(chat.read_id, chat.wrote_id) >= d.message_id)`;
/**
 * Strictly greater, as a reply has to come after the message, whereas reading may stop exactly at
 * it. With message 50, read_id 40 and wrote_id 60, the greater of the two is 60, so the message
 * counts as read and as replied to. Without a message_id both are false.
 */
const hasReplied = sql`(d.message_id is not null and chat.wrote_id > d.message_id)`;

/** Campaigns with their figures, which are always counted from the deliveries. */
async function campaignsOf(db: Connection, me: Me, which: Sql): Promise<Row[]> {
  // The filter `which` has to name the table as `c`. Both "with" parts are materialized, so the
  // chats are worked out once and not again for each delivery. The join to the deliveries is an
  // inner one: a campaign without any would vanish from the result, which is why the create action
  // refuses an empty list of people. Where no chat is found, the read and reply conditions are
  // null, and "filter" does not count those.
  const campaigns = await db.rows(sql`
    with chosen as materialized (
      select c.* from campaigns c where c.owner_id = ${me.id} and ${which}
    ), chat as materialized (${chatsWith(me)})
    select c.id, c.channel, c.text, c.state, c.scheduled_at, c.created_at, count(*) as total,
      count(*) filter (where ${stateOf} = 'pending') as pending, count(*) filter (where d.status = 'sent') as sent,
      count(*) filter (where ${stateOf} in ('skipped', 'dnc')) as skipped,
      count(*) filter (where d.status = 'failed') as failed,
      count(*) filter (where ${hasRead}) as read, count(*) filter (where ${hasReplied}) as replied
    from chosen c join campaign_deliveries d on d.campaign_id = c.id left join chat on chat.member_id = d.member_id
    group by c.id, c.channel, c.text, c.state, c.scheduled_at, c.created_at order by c.id desc`);
  // The state decides the status while it is planned, sending or cancelled. Otherwise the counts
  // do, in this order: of 10 deliveries, 10 pending give 'pending', 4 pending and 6 sent give
  // 'sending', and 1 sent with 9 skipped gives 'sent', since one that went out is enough. 'failed'
  // needs at least one failure and none sent. The skipped figure includes those marked 'dnc'.
  return campaigns.map(({ state, total, pending, sent, skipped, failed, read, replied, ...campaign }) => ({
    ...campaign,
    status:
      { planned: 'scheduled', sending: 'sending', cancelled: 'cancelled' }[state as string] ??
      (pending === total ? 'pending' : pending ? 'sending' : sent ? 'sent' : failed ? 'failed' : 'skipped'),
    total,
    counts: { sent, read, replied, pending, skipped, failed },
  }));
}

/**
 * One campaign together with its people. The lookup through campaignsOf also proves that the
 * caller owns it, so the second query can go by the id alone.
 */
async function campaignOf({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>, id: number): Promise<Row> {
  const [campaign] = await campaignsOf(db, me, sql`c.id = ${id}`);
  if (!campaign) throw new Refusal(404, refusals.gone);
  // Read and reply marks exist for in-app messages only. For the other channels a single row of
  // zeros takes the place of the chats, so that the same query works and both marks come out
  // false. Names and phones are the present ones; the name stored in the delivery is used once the
  // member or prospect is gone.
  const people = await db.rows(sql`
    with chat as materialized (${campaign.channel === 'inapp' ? chatsWith(me) : sql`select 0 as member_id, 0 as read_id, 0 as wrote_id`})
    select d.id, coalesce(m.role, 'prospect') as type, coalesce(m.full_name, p.full_name, d.name) as name,
      coalesce(m.phone, p.phone, '') as phone, coalesce(m.email, p.email, '') as email, ${stateOf} as status, d.note,
      coalesce(${hasRead}, false) as read, coalesce(${hasReplied}, false) as replied
    from campaign_deliveries d left join members m on m.id = d.member_id left join prospects p on p.id = d.prospect_id
    left join chat on chat.member_id = d.member_id
    where d.campaign_id = ${id} order by d.id`);
  return {
    ...campaign,
    people: people.map(({ note, ...delivery }) => ({
      ...delivery,
      // Nobody looks at what has been sent once more, and slow phones read thousands of these.
      text: delivery.status === 'pending' ? fillNames(campaign.text, delivery.name) : '',
      note: notes[note] ? say(notes[note], language) : '',
    })),
  };
}

/** The newest first. Nobody scrolls further back. */
get(`${script}?action=history`, async ({ db, me }) => ({
  success: true,
  data: await campaignsOf(
    db,
    me,
    sql`c.id in (select id from campaigns where owner_id = ${me.id} order by id desc limit 100)`,
  ),
}));

get(`${script}?action=get`, async (call) => ({ success: true, data: await campaignOf(call, idIn(call.query, 'id')) }));

// Checks the text, the time and the people before anything is written. People who cannot be
// reached get a delivery row too, with the reason in its note, so the figures add up to everybody
// who was found.
post(`${script}?action=create`, async (call) => {
  const { db, me, body, later } = call;
  const channel: HubChannel = oneOfIn(body, 'channel', hubChannels);
  const text = textIn(body, 'text', 3000);
  if (!text) throw wrongField('text', refusals.noText);
  const scheduled_at = momentIn(body, 'scheduled_at');
  const wait = scheduled_at ? Date.parse(scheduled_at) - Date.now() : 0;
  // The words speak of 60 days and the limit is 61, so any hour of the sixtieth day still passes.
  // The range is negated as a whole, which also refuses a moment that Date.parse turns into NaN,
  // as every comparison with NaN is false.
  if (scheduled_at && !(wait > 0 && wait < 61 * 86_400_000)) throw wrongField('scheduled_at', refusals.notAhead);
  // A key that was sent twice counts once; otherwise that person would get the message twice. The
  // Set keeps the order in which the keys first came.
  const keys = [...new Set(listIn(body, 'keys', 10_000, (sent, field) => textIn(sent, field, 20)))];
  // "m12" gives 12 for the kind 'm'. A key with another first letter belongs to neither kind and
  // drops out without an error.
  const idsOf = (kind: string) =>
    keys.filter((key) => key[0] === kind).map((key) => idIn({ key: key.slice(1) }, 'key'));
  // The ids come from the phone, so they are looked up within the caller's own team and prospects.
  // An id from elsewhere finds no row.
  const found = await db.rows(sql`
    select * from (${teamOf(me)}) each where member_id = any(${idsOf('m')}::int[])
    union all select * from (${prospectsOf(me)}) each where prospect_id = any(${idsOf('p')}::int[])`);
  const known = new Map(found.map((person) => [person.key, person]));
  // Brings the people back into the order of the keys, which the query does not promise. With m5,
  // p9 and m7 sent and p9 deleted since, m5 and m7 remain.
  const people = keys.flatMap((key) => known.get(key) ?? []);
  if (!people.length) throw wrongField('keys', refusals.noPeople);
  const deliveries = people.map(({ member_id, prospect_id, name, no_contact, phone, email, app }) => {
    // The wish not to be contacted goes before any obstacle of the channel: such a person becomes
    // 'dnc' with an empty note, even if the phone number is missing as well.
    const note = no_contact ? undefined : obstacleTo({ phone, email, app }, channel);
    return {
      member_id,
      prospect_id,
      name,
      status: no_contact ? 'dnc' : note ? 'skipped' : 'pending',
      note: note ?? '',
    };
  });
  // A time makes it 'planned' on whatever channel. Without one, an in-app campaign is 'sending' at
  // once, and another is 'open', the state in which the mark action accepts results.
  const campaign = await db.row(sql`
    insert into campaigns (owner_id, channel, text, scheduled_at, state)
    values (${me.id}, ${channel}, ${text}, ${scheduled_at},
      ${scheduled_at ? 'planned' : channel === 'inapp' ? 'sending' : 'open'}) returning id, state`);
  // All deliveries travel as one JSON parameter, so thousands of people need neither thousands of
  // statements nor more parameters than PostgreSQL takes.
  await db.rows(sql`
    insert into campaign_deliveries (campaign_id, member_id, prospect_id, name, status, note)
    select ${campaign?.id}::int, member_id, prospect_id, name, status, note
    from jsonb_to_recordset(${JSON.stringify(deliveries)}::jsonb)
      d (member_id int, prospect_id int, name text, status text, note text)`);
  if (campaign?.state === 'sending') {
    // A usual one is delivered when the answer comes; of a large one the rest follows.
    const pushes = await deliverNext(db, campaign.id);
    // The pushes are handed to `later` and not awaited, so the answer does not depend on how long
    // they take.
    later((database) => sendPush(database, pushes ?? []));
    if (people.length > mostAtOnce) later((database) => deliver(database, campaign.id));
  }
  // Without its people, who may be thousands: the queue asks for them.
  const [data] = await campaignsOf(db, me, sql`c.id = ${campaign?.id}`);
  return { success: true, data };
});

/** SQL for all records of the same people in the own list: one number may stand in several. */
const samePeople = (ids: number[]): Sql => sql`(
  select o.id from prospects p join prospects o on o.owner_id = p.owner_id
    and (o.id = p.id or length(p.phone_key) = 9 and o.phone_key = p.phone_key)
  where p.id = any(${ids}::int[]))`;

/** What has become of messages that the member sends: one by `id`, or several `ids` that went out together. */
post(`${script}?action=mark`, async ({ db, me, body }) => {
  const ids = 'ids' in body ? listIn(body, 'ids', 10_000, idIn) : [idIn(body, 'id')];
  const status = oneOfIn(body, 'status', ['sent', 'skipped', 'pending', 'dnc']);
  // Takes only deliveries of the caller's open campaigns: in-app ones are the server's to send,
  // and planned ones are not due. The rows are locked in the order of their ids, so two calls that
  // mark the same deliveries wait for each other instead of ending in a deadlock.
  const deliveries = await db.rows(sql`
    select d.id, d.prospect_id, d.name, d.status, c.channel, c.text
    from campaign_deliveries d join campaigns c on c.id = d.campaign_id
    where d.id = any(${ids}::int[]) and c.owner_id = ${me.id} and c.state = 'open' and c.channel <> 'inapp'
    order by d.id for update of d`);
  // One id that is not found refuses the whole call before anything has changed. Repeated ids are
  // counted once: 4, 4 and 9 need two rows.
  if (deliveries.length < new Set(ids).size) throw new Refusal(404, refusals.gone);
  // What was sent stays sent, however often it is marked.
  const open = deliveries.filter((delivery) => delivery.status !== 'sent' && delivery.status !== status);
  const prospects = open.flatMap(({ prospect_id }) => prospect_id ?? []);
  if (status === 'dnc') {
    // Covers each record of the same person in the list. If prospects 3 and 8 share a
    // nine-character phone_key, marking one sets both; with a key of another length, only the
    // prospect itself is meant.
    await db.rows(sql`update prospects set no_contact = true where id in ${samePeople(prospects)}`);
    // Also where they wait in other campaigns, planned ones included.
    await db.rows(sql`
      update campaign_deliveries set status = 'dnc' where status = 'pending' and prospect_id in ${samePeople(prospects)}`);
  } else {
    // Moving a delivery away from 'dnc' takes the wish back, so no_contact is lifted for that
    // prospect and the records with the same number. Deliveries in other campaigns that became
    // 'dnc' along the way keep that status.
    const wanted = open.flatMap((delivery) => (delivery.status === 'dnc' ? (delivery.prospect_id ?? []) : []));
    if (wanted.length) await db.rows(sql`update prospects set no_contact = false where id in ${samePeople(wanted)}`);
    await db.rows(sql`
      update campaign_deliveries set status = ${status}, note = '' where id = any(${open.map(({ id }) => id)}::int[])`);
  }
  // Only prospects have a timeline, so members are passed over. `open` leaves out what was sent
  // before, hence a repeated mark adds no second entry.
  if (status === 'sent')
    for (const { prospect_id, channel, text, name } of open)
      if (prospect_id) await addEntry(db, me, prospect_id, channel, { body: fillNames(text, name), contact: true });
  return { success: true };
});

/** The own campaign, held until the call is done. */
async function heldCampaign({ db, me, body }: Call): Promise<Row> {
  // The row lock keeps the state as it was read: nobody else can change it between the check in
  // cancel or delete and the write that follows.
  const campaign = await db.row(sql`
    select * from campaigns where id = ${idIn(body, 'id')} and owner_id = ${me.id} for update`);
  if (!campaign) throw new Refusal(404, refusals.gone);
  return campaign;
}

post(`${script}?action=cancel`, async (call) => {
  const { id, state } = await heldCampaign(call);
  // A repeated cancel, say after a lost answer, succeeds without touching anything.
  if (state === 'cancelled') return { success: true };
  if (state !== 'planned') throw new Refusal(409, refusals.tooLate);
  await call.db.rows(sql`update campaigns set state = 'cancelled' where id = ${id}`);
  // Without this the deliveries would go on counting as pending in a campaign that never goes out.
  // Those already skipped or 'dnc' keep their status and note.
  await call.db.rows(sql`
    update campaign_deliveries set status = 'skipped' where campaign_id = ${id} and status = 'pending'`);
  return { success: true };
});

/** Takes it out of the history; what was delivered stays in the chats. */
post(`${script}?action=delete`, async (call) => {
  const { id, state } = await heldCampaign(call);
  // Deleting now would take the campaign away from under a delivery that is still running.
  if (state === 'sending') throw new Refusal(409, refusals.isSending);
  await call.db.rows(sql`delete from campaigns where id = ${id}`);
  return { success: true };
});
