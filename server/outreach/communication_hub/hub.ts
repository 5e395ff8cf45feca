import {
  campaignFields,
  fillNames,
  type HubRecipient,
  type ListedCampaign,
  type ListedDelivery,
  obstacleTo,
  obstacleWords,
} from '../../../common/outreach/campaigns';
import { phoneMatchKey } from '../../../common/phones';
import * as shared from '../../../common/sharedWords';
import { say, type Words } from '../../../common/words';
import type { Connection, Row } from '../../core/database';
import { idIn, listIn, oneOfIn, recordIn, wrongField } from '../../core/fields';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { isLastWord, isSince } from '../../core/late';
import { isBelow, legUnder } from '../../core/members';
import { bounded, type Sql, sql } from '../../core/sql';
import { asItStands } from '../../core/writtenOnce';
import { isBetween, isInReach, newestFirst } from '../../messenger/rules';
import { sendPush } from '../../notifications/push';
import { isSilent } from '../../prospects/rules';
import { addLetters } from '../../prospects/timeline';
import { deliver, deliverNext, mostAtOnce } from './delivery';

const refusals = {
  noText: shared.enterMessage,
  noPeople: {
    am: 'ከመረጧቸው ሰዎች አንዱም አሁን በዝርዝርዎ ውስጥ የለም።',
    en: 'None of the people you chose is in your lists any more.',
    om: 'Namoota filatte keessaa tokkollee kana booda tarree kee keessa hin jiru.',
    ti: 'ካብቶም ዝመረጽኩምዎም ሰባት ሓደ እኳ ሕጂ ኣብ ዝርዝርኩም የለን።',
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
    am: 'የዚህ መልእክት ሰዓት አስቀድሞ ደርሷል።',
    en: 'The time of this message has already come.',
    om: "Yeroon ergaa kanaa duraan ga'eera.",
    ti: 'ሰዓት እዚ መልእኽቲ ድሮ ኣኺሉ እዩ።',
  },
  isSending: {
    am: 'መልእክቱ ገና እየተላከ ነው። ትንሽ ቆይተው ይሞክሩ።',
    en: 'The message is still being sent. Please wait a little and try again.',
    om: "Ergaan ammallee ergamaa jira. Xiqqoo turii irra deebi'ii yaali.",
    ti: 'እቲ መልእኽቲ ገና ይስደድ ኣሎ። ቁሩብ ጸኒሕኩም ፈትኑ።',
  },
};

const outOfReach = {
  am: 'አሁን በዝርዝርዎ ውስጥ የለም',
  en: 'No longer in your lists',
  om: 'Kana booda tarree kee keessa hin jiru',
  ti: 'ሕጂ ኣብ ዝርዝርኩም የለን',
};
const sameNumber = {
  am: 'ከሌላው ጋር አንድ ቁጥር ነው',
  en: 'Same number as another one',
  om: 'Lakkoofsi isaa kan biraa waliin tokko',
  ti: 'ምስ ካልእ ሓደ ቁጽሪ እዩ',
};
/** Why a message did not go out, by the delivery's `note`. */
const notes: Record<string, Words> = { ...obstacleWords, out_of_reach: outOfReach, same_number: sameNumber };

const script = '/v1/communication/hub.php';

/** SQL that is true for the members `m` to whom somebody can send a campaign. */
const isInTeam = (me: Me): Sql => sql`(${isBelow(me.id)} and ${isInReach(me.id)})`;

/** SQL for the members and the prospects to whom somebody can send a campaign. */
const teamOf = (me: Me): Sql => sql`
  select 'm' || m.id as key, m.id as member_id, null::int as prospect_id, m.role as type, m.full_name as name, m.phone,
    m.email, substr('ABCD', ${legUnder(me.id)}, 1) as leg, coalesce(m.profile_photo, '') as photo,
    m.last_seen_at is not null as app, m.status <> 'active' as inactive
  from members m where ${isInTeam(me)}`;
const prospectsOf = (me: Me): Sql => sql`
  select 'p' || p.id as key, null::int as member_id, p.id as prospect_id, 'prospect' as type, p.full_name as name, p.phone,
    p.email, '' as leg, '' as photo, false as app, false as inactive
  from prospects p where p.owner_id = ${me.id}`;

/**
 * All of them, for older apps; or `only` the members, or the prospects. Of a team nobody is left out, however large it is:
 * "everybody" is chosen from this list.
 */
get(`${script}?action=people`, async ({ db, me, query }) => {
  const listed = (people: Sql) => sql`
    select key, type, name, phone, email, leg, photo, app, inactive from (${people}) each order by name, key`;
  return {
    success: true,
    ...(query.only !== 'prospects' && { members: await db.rows<HubRecipient>(listed(teamOf(me))) }),
    ...(query.only !== 'members' && {
      prospects: await db.rows<HubRecipient>(bounded(listed(sql`${prospectsOf(me)} and not ${isSilent}`))),
    }),
  };
});

/**
 * SQL for the state of a delivery `d` in a campaign `c`. Whether somebody may be written to is asked for as long as they
 * wait: who was deleted, has left the team or is blocked by now is passed over.
 */
const stateOf = (me: Me): Sql => sql`
  case when d.status <> 'pending' then d.status
    when d.prospect_id in (select id from prospects p where p.owner_id = ${me.id} and ${isSilent}) then 'dnc'
    when c.state = 'cancelled' or d.prospect_id is null
      and not exists (select from members m where m.id = d.member_id and ${isInTeam(me)}) then 'skipped'
    else 'pending' end`;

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
const hasReplied = sql`(d.message_id is not null and chat.wrote_id > d.message_id)`;

/** Campaigns with their figures, which are always counted from the deliveries. */
async function campaignsOf(db: Connection, me: Me, which: Sql): Promise<ListedCampaign[]> {
  type Counted = Omit<ListedCampaign, 'status' | 'counts' | 'people'> & ListedCampaign['counts'] & { state: string };
  const campaigns = await db.rows<Counted>(sql`
    with chosen as materialized (
      select c.* from campaigns c where c.owner_id = ${me.id} and ${which}
    ), chat as materialized (${chatsWith(me)})
    select d.id, d.channel, d.text, d.state, d.scheduled_at, d.created_at, count(*) as total,
      count(*) filter (where d.status = 'pending') as pending, count(*) filter (where d.status = 'sent') as sent,
      count(*) filter (where d.status in ('skipped', 'dnc')) as skipped,
      count(*) filter (where d.status = 'failed') as failed,
      count(*) filter (where ${hasRead}) as read, count(*) filter (where ${hasReplied}) as replied
    from (
      select c.*, d.member_id, d.message_id, ${stateOf(me)} as status
      from chosen c join campaign_deliveries d on d.campaign_id = c.id
    ) d left join chat on chat.member_id = d.member_id
    group by d.id, d.channel, d.text, d.state, d.scheduled_at, d.created_at order by d.id desc`);
  return campaigns.map(({ state, total, pending, sent, skipped, failed, read, replied, ...campaign }) => ({
    ...campaign,
    status:
      { planned: 'scheduled', sending: 'sending', cancelled: 'cancelled' }[state] ??
      (pending === total ? 'pending' : pending ? 'sending' : sent ? 'sent' : failed ? 'failed' : 'skipped'),
    total,
    counts: { sent, read, replied, pending, skipped, failed },
  }));
}

async function campaignOf(
  { db, me, language }: Pick<Call, 'db' | 'me' | 'language'>,
  id: number,
): Promise<ListedCampaign> {
  const [campaign] = await campaignsOf(db, me, sql`c.id = ${id}`);
  if (!campaign) throw new Refusal(404, refusals.gone);
  const people = await db.rows<Required<ListedDelivery>>(sql`
    with chat as materialized (${campaign.channel === 'inapp' ? chatsWith(me) : sql`select 0 as member_id, 0 as read_id, 0 as wrote_id`})
    select d.id, coalesce(m.role, 'prospect') as type, coalesce(m.full_name, p.full_name, d.name) as name,
      coalesce(m.phone, p.phone, '') as phone, coalesce(m.email, p.email, '') as email, ${stateOf(me)} as status,
      case when d.status = 'pending' and c.state <> 'cancelled' then 'out_of_reach' else d.note end as note,
      coalesce(${hasRead}, false) as read, coalesce(${hasReplied}, false) as replied
    from campaigns c join campaign_deliveries d on d.campaign_id = c.id
    left join members m on m.id = d.member_id left join prospects p on p.id = d.prospect_id
    left join chat on chat.member_id = d.member_id
    where c.id = ${id} order by d.id`);
  return {
    ...campaign,
    // Only who waits is written to, and slow phones read thousands of these: they fill in the names themselves.
    people: people.map(
      ({ note, phone, email, ...delivery }): ListedDelivery =>
        delivery.status === 'pending'
          ? { ...delivery, phone, email }
          : { ...delivery, note: delivery.status !== 'dnc' && notes[note] ? say(notes[note], language) : '' },
    ),
  };
}

/** The newest first. Nobody scrolls further back, but what is still planned can always be cancelled. */
get(`${script}?action=history`, async ({ db, me }) => ({
  success: true,
  data: await campaignsOf(
    db,
    me,
    sql`c.id in (select id from campaigns where owner_id = ${me.id} order by state = 'planned' desc, id desc limit 100)`,
  ),
}));

get(`${script}?action=get`, async (call) => ({ success: true, data: await campaignOf(call, idIn(call.query, 'id')) }));

async function createCampaign(call: Call) {
  const { db, me, body, later } = call;
  const { channel, text, scheduled_at, ...chosen } = recordIn(body, campaignFields);
  if (!text) throw wrongField('text', refusals.noText);
  const wait = scheduled_at ? Date.parse(scheduled_at) - Date.now() : 0;
  if (scheduled_at && !(wait > 0 && wait < 61 * 86_400_000)) throw wrongField('scheduled_at', refusals.notAhead);
  const keys = [...new Set(chosen.keys)];
  const idsOf = (kind: string) =>
    keys.filter((key) => key[0] === kind).map((key) => idIn({ key: key.slice(1) }, 'key'));
  const found = await db.rows(sql`
    select * from (${teamOf(me)}) each where member_id = any(${idsOf('m')}::int[])
    union all select * from (${prospectsOf(me)}) each where prospect_id = any(${idsOf('p')}::int[])`);
  const known = new Map(found.map((person) => [person.key, person]));
  const people = keys.flatMap((key) => known.get(key) ?? []);
  if (!people.length) throw wrongField('keys', refusals.noPeople);
  // Who stands in the lists twice gets it once.
  const numbers = new Set<string>();
  const deliveries = people.map(({ member_id, prospect_id, name, phone, email, app }) => {
    const number = channel === 'inapp' || channel === 'email' ? '' : phoneMatchKey(phone);
    const note = obstacleTo({ phone, email, app }, channel) ?? (numbers.has(number) ? 'same_number' : undefined);
    if (number) numbers.add(number);
    return { member_id, prospect_id, name, status: note ? 'skipped' : 'pending', note: note ?? '' };
  });
  const campaign = await db.row(sql`
    insert into campaigns (owner_id, channel, text, scheduled_at, state)
    values (${me.id}, ${channel}, ${text}, ${scheduled_at},
      ${scheduled_at ? 'planned' : channel === 'inapp' ? 'sending' : 'open'}) returning id, state`);
  await db.rows(sql`
    insert into campaign_deliveries (campaign_id, member_id, prospect_id, name, status, note)
    select ${campaign?.id}::int, member_id, prospect_id, name, status, note
    from jsonb_to_recordset(${JSON.stringify(deliveries)}::jsonb)
      d (member_id int, prospect_id int, name text, status text, note text)`);
  if (campaign?.state === 'sending') {
    // A usual one is delivered when the answer comes; of a large one the rest follows.
    const pushes = await deliverNext(db, campaign.id);
    later((database) => sendPush(database, pushes ?? []));
    if (people.length > mostAtOnce) later((database) => deliver(database, campaign.id));
  }
  // Without its people, who may be thousands: the queue asks for them.
  const [data] = await campaignsOf(db, me, sql`c.id = ${campaign?.id}`);
  return { success: true, data };
}

/**
 * Those of the prospects about whose wish for no contact nothing newer was said, in whatever campaign and of whichever record
 * with that number. A new appointment has ended it, too.
 */
async function stillMeant(call: Call, prospects: number[]): Promise<number[]> {
  const meant: number[] = [];
  const rows = await call.db.rows(sql`
    select id, phone_key, next_at, planned_at from prospects where id = any(${prospects}::int[]) order by phone_key, id`);
  for (const { id, phone_key, next_at, planned_at } of rows) {
    const isPlanned = next_at && isSince(planned_at, call.body);
    if (!isPlanned && (await isLastWord(call, `contact ${phone_key.length === 9 ? phone_key : id}`))) meant.push(id);
  }
  return meant;
}

/** What has become of messages that the member sends: one by `id`, or several `ids` that went out together. */
post(`${script}?action=mark`, async (call) => {
  const { db, me, body } = call;
  const ids = 'ids' in body ? listIn(body, 'ids', 10_000, idIn) : [idIn(body, 'id')];
  const status = oneOfIn(body, 'status', ['sent', 'skipped', 'pending', 'dnc']);
  const deliveries = await db.rows(sql`
    select d.id, d.campaign_id, d.prospect_id, d.name, d.status, ${stateOf(me)} as state
    from campaign_deliveries d join campaigns c on c.id = d.campaign_id
    where d.id = any(${ids}::int[]) and c.owner_id = ${me.id} and c.state = 'open' and c.channel <> 'inapp'
    order by d.id for update of d`);
  if (deliveries.length < new Set(ids).size) throw new Refusal(404, refusals.gone);
  const withNumbersOf = (prospects: number[]) => sql`(owner_id = ${me.id} and (id = any(${prospects}::int[])
    or length(phone_key) = 9 and phone_key in (select phone_key from prospects where id = any(${prospects}::int[]))))`;
  const prospectsIn = (some: Row[]) => some.flatMap(({ prospect_id }) => prospect_id ?? []);
  if (status === 'dnc') {
    const meant = await stillMeant(call, prospectsIn(deliveries));
    // Open lists learn of it by the time of the change, also for another record of the same number.
    const silent = await db.rows(sql`
      update prospects set no_contact = true, updated_at = now() where ${withNumbersOf(meant)} returning id`);
    return { success: true, silent: silent.map(({ id }) => id) };
  }
  // What was sent stays sent, however often it is marked.
  const changed = deliveries.filter((delivery) => delivery.status !== 'sent' && delivery.status !== status);
  await db.rows(sql`
    update campaign_deliveries set status = ${status}, note = '' where id = any(${changed.map(({ id }) => id)}::int[])`);
  if (status === 'pending') {
    const waiting = deliveries.filter((delivery) => delivery.status === 'pending');
    if (waiting.some(({ state }) => state === 'skipped')) throw new Refusal(409, outOfReach);
    // They were only held back by that wish, and the member has been asked.
    const wanted = await stillMeant(call, prospectsIn(waiting.filter(({ state }) => state === 'dnc')));
    if (wanted.length)
      await db.rows(sql`
        update prospects set no_contact = false, updated_at = now() where no_contact and ${withNumbersOf(wanted)}`);
  }
  if (status === 'sent') {
    const campaigns = await db.rows(sql`
      select id, channel, text from campaigns where id = any(${changed.map((delivery) => delivery.campaign_id)}::int[])`);
    const campaignBy = new Map(campaigns.map((campaign) => [campaign.id, campaign]));
    const letters = changed.filter((delivery) => delivery.prospect_id);
    for (let start = 0; start < letters.length; start += 500)
      await addLetters(
        db,
        me,
        letters.slice(start, start + 500).map(({ prospect_id, campaign_id, name }) => {
          const { channel, text } = campaignBy.get(campaign_id) as Row;
          return { to: prospect_id, type: channel, body: fillNames(text, name) };
        }),
      );
  }
  return { success: true };
});

/** The own campaign, held until the call is done. */
async function heldCampaign({ db, me, body }: Call): Promise<Row> {
  const campaign = await db.row(sql`
    select * from campaigns where id = ${idIn(body, 'id')} and owner_id = ${me.id} for update`);
  if (!campaign) throw new Refusal(404, refusals.gone);
  return campaign;
}

/** As long as nobody has it, a new one takes its place. */
async function replaceCampaign(call: Call) {
  const { db, me } = call;
  const { id } = await heldCampaign(call);
  const gone = await db.row(sql`
    delete from campaigns c where id = ${id} and state in ('planned', 'open')
      and not exists (select from campaign_deliveries where campaign_id = c.id and status = 'sent') returning id`);
  if (gone) return createCampaign(call);
  await asItStands(call, sql`select from campaigns where id = ${id}`);
  const [data] = await campaignsOf(db, me, sql`c.id = ${id}`);
  return { success: true, data };
}
post(`${script}?action=create`, createCampaign, { makes: { id: ({ data }) => data.id, change: replaceCampaign } });

post(`${script}?action=cancel`, async (call) => {
  const { id, state } = await heldCampaign(call);
  if (state === 'cancelled') return { success: true };
  if (state !== 'planned') throw new Refusal(409, refusals.tooLate);
  await call.db.rows(sql`update campaigns set state = 'cancelled' where id = ${id}`);
  return { success: true };
});

/** Takes it out of the history; what was delivered stays in the chats. */
post(`${script}?action=delete`, async (call) => {
  const { id, state } = await heldCampaign(call);
  if (state === 'sending') throw new Refusal(409, refusals.isSending);
  await call.db.rows(sql`delete from campaigns where id = ${id}`);
  return { success: true };
});
