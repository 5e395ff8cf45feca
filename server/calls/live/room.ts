/*
 * Runs the room of a live: coming in, the polled state, access to sound and picture, chat,
 * reactions, polls and the host's controls. A caller is first resolved to a place, which holds the
 * session, the person's row and their rights; calls that write for a listener or the host take it
 * through heldHere or hostHere. Changes go into the database, and phones pick them up with their
 * next request for the state. Rights on the media server are derived from the same place, and
 * taking the stage or being removed is also passed on to that server directly.
 */
import {
  callToActionFields,
  chatFields,
  type LivePin,
  livePollFields,
  pinFields,
} from '../../../common/calls/liveRoom';
import { liveReactions } from '../../../common/calls/reactions';
import * as shared from '../../../common/sharedWords';
import { filled, type Language, type Readable, say } from '../../../common/words';
import type { Connection, Row } from '../../core/database';
import { flagIn, idIn, objectIn, oneOfIn, recordIn, type Sent, wholeIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { type Sql, sql } from '../../core/sql';
import { carriesMedia, mayEnter, mediaAccess, removeFromMedia, setMediaRights } from '../media';
import {
  heldAsHost,
  heldPlace,
  inviteLink,
  isHere,
  mayJoin,
  mediaRights,
  nameOf,
  newCode,
  noticesAreDone,
  often,
  type Place,
  personIn,
  placeInMedia,
  placeOf,
  quota,
  refusals,
} from './rules';

/**
 * onStage goes into the messages in all its languages and is put into each reader's language when
 * the state is read, while thanks is said at once in the caller's.
 */
const texts = {
  onStage: {
    am: '🎤 {name} መድረክ ላይ ናቸው',
    en: '🎤 {name} is on stage',
    om: '🎤 {name} waltajjii irra jiru',
    ti: '🎤 {name} ኣብ መድረኽ ኣለዉ',
  },
  thanks: {
    am: '✅ እናመሰግናለን! {host} ፍላጎት እንዳለዎት ያያሉ።',
    en: '✅ Thank you! {host} sees that you are interested.',
    om: '✅ Galatoomi! {host} fedhii akka qabdu ni argu.',
    ti: '✅ የቐንየልና! {host} ድሌት ከም ዘለኩም ይርእዩ እዮም።',
  },
  options: {
    am: 'ቢያንስ ሁለት የተለያዩ አማራጮች ያስፈልጋሉ።',
    en: 'A poll needs at least two different options.',
    om: 'Yoo xiqqaate filannoo adda addaa lama barbaachisa.',
    ti: 'እንተወሓደ ክልተ ዝተፈላለየ ኣማራጺ የድሊ።',
  },
  closed: {
    am: 'ይህ ምርጫ ተዘግቷል።',
    en: 'This poll is closed.',
    om: 'Filannoon kun cufameera.',
    ti: 'እዚ ምርጫ ተዓጽዩ እዩ።',
  },
  title: shared.titleNeeded,
  link: { am: 'ትክክለኛ ሊንክ ያስገቡ', en: 'Enter a valid link', om: 'Liinkii sirrii galchi', ti: 'ቅኑዕ ሊንክ ኣእትዉ' },
  callToAction: {
    am: 'የሚታየውን ጽሑፍ ያስገቡ',
    en: 'Enter the text to show',
    om: "Barreeffama mul'atu galchi",
    ti: 'ዝርአ ጽሑፍ ኣእትዉ',
  },
};

/** Whoever writes into a room holds its session, so that the ids of messages grow in the order in which they appear. */
export const sayInRoom = (db: Connection, session: number, type: string, text: Readable, person?: number) =>
  db.rows(sql`
    insert into live_messages (session_id, person_id, type, text)
    values (${session}, ${person ?? null}, ${type}, ${JSON.stringify(text)}::jsonb) returning id`);

// Decides for the media side who may be in a room of the kind "live", and with which rights. An
// identity without a place gets nothing.
mayEnter('live', async (db, id, identity) => {
  const place = await placeInMedia(db, id, identity);
  return place && mediaRights(place);
});

/** What a phone connects to the media with; nothing for who may not, or not yet. */
async function accessOf(call: Call, place: Place): Promise<Row> {
  const rights = mediaRights(place);
  if (!rights) return {};
  // Without a quota the share counts as 0, so nobody is held back. At 100 percent the caller still
  // gets into the room, only without sound and picture.
  if (((await quota(call.db))?.pct ?? 0) >= 100) return { quota_full: true };
  const { identity, name, session } = place;
  // The room's name is built the same way when rights are changed or somebody is removed; all
  // three must agree, or those calls would miss the person.
  const access = await mediaAccess(call, { room: `live:${session.id}`, identity, name, rights });
  return { ...access, can_publish: rights.publish };
}

/** Comes into the room; whom the session is not for, and who has not come by a link, learns nothing of it. */
post(
  '/v1/live/room.php?action=join',
  async (call) => {
    const { db, me, body, site } = call;
    // The insert makes a place only for a member whom the session is for and who has none yet, and
    // two joins at once end in one row. Guests have no member id and rely on the place their link
    // gave them. Someone who was removed still has a row, so none is added and the check below
    // refuses them.
    const id = idIn(body, 'session_id');
    // Where everybody speaks, they are on stage from the start.
    if (me.id)
      await db.rows(sql`
        insert into live_people (session_id, member_id, code, on_stage)
        select s.id, m.id, ${newCode()}, s.type <> 'Broadcast'
        from live_sessions s join members h on h.id = s.host_id join members m on m.id = ${me.id}
        left join live_people p on p.session_id = s.id and p.member_id = m.id
        where s.id = ${id} and p.id is null and ${mayJoin}
        on conflict do nothing`);
    const place = await placeOf(call, id);
    if (place.kicked) throw new Refusal(403, refusals.kicked);
    // On a first join seen_at is still empty, and the host's list leaves out people without it.
    // Joining adds no media time, hence false.
    await noteSeen(db, place, false);
    await noticesAreDone(db, me.id, id);
    return {
      success: true,
      is_host: place.is_host,
      invite_link: inviteLink(site, { ...place.session, code: place.code }),
      livekit: await carriesMedia(),
      ...(await accessOf(call, place)),
      state: await stateOf(call, place, 0),
    };
  },
  { ...often, secret: true },
);

// Unlike join, this makes no place and notes no presence; it only works out the access anew, for
// instance after the host has given somebody the word.
post(
  '/v1/live/room.php?action=token',
  async (call) => ({ success: true, ...(await accessOf(call, await placeOf(call, idIn(call.body, 'session_id')))) }),
  { ...often, secret: true },
);

get('/v1/live/room.php?action=config', async ({ db }) => ({
  success: true,
  livekit: await carriesMedia(),
  quota: (await quota(db)) ?? {},
}));

/** Presence, and the minutes of whoever has sound and picture. Phones ask every three seconds; this is written less often. */
async function noteSeen(db: Connection, { person_id, seen_at }: Place, inMedia: boolean): Promise<void> {
  // With a request every three seconds, those after 3 and 6 seconds are skipped and the one after
  // 9 writes. An empty seen_at always goes on to the write.
  if (seen_at && Date.parse(seen_at) > Date.now() - 8000) return;
  // Adds the time since the last write, but 20 seconds at most: a phone that was away for five
  // minutes adds 20 and not 300. A first sighting adds 0.
  await db.rows(sql`
    update live_people set seen_at = now(), media_seconds = media_seconds + case when ${inMedia}
      then least(extract(epoch from now() - coalesce(seen_at, now())), 20) else 0 end
    where id = ${person_id}`);
}

get(
  '/v1/live/room.php?action=state',
  async (call) => {
    const { db, query } = call;
    const place = await placeOf(call, idIn(query, 'session_id'));
    // Someone who was removed must not count as present, though their state is still answered.
    if (!place.kicked) await noteSeen(db, place, flagIn(query, 'rtc'));
    return { success: true, ...(await stateOf(call, place, wholeIn(query, 'since') ?? 0)) };
  },
  { open: true },
);

async function stateOf(call: Call, place: Place, since: number): Promise<Row> {
  const { db, language } = call;
  const { session, person_id, on_stage, hand, interested, kicked, is_host } = place;
  const me = { kicked, can_publish: on_stage, hand, interested };
  // Whoever was removed learns just that, together with the session; messages, poll and people
  // stay out.
  if (kicked) return { session, me };
  const here = await db.row(sql`
    select count(*)::int as online from live_people p where p.session_id = ${session.id} and not p.kicked and ${isHere}`);
  return {
    session,
    me,
    online: here?.online,
    messages: await messagesAfter(db, place, since, language),
    poll: await pollOf(db, session.id, person_id),
    ...(is_host && (await forHost(db, session.id))),
  };
}

/**
 * The newest messages above an id. Reactions fly by: older ones are not news, the own one has been seen, and however many
 * there are, they leave the chat its place.
 */
async function messagesAfter(db: Connection, { session, person_id }: Place, since: number, language: Language) {
  // Takes the highest ids first so that the limit cuts off the oldest. The parentheses give each
  // half of the union its own order and limit.
  const newest = (which: Sql, most: number) => sql`(
    select l.id, l.type, l.text, ${nameOf} as name
    from live_messages l left join live_people p on p.id = l.person_id left join members m on m.id = p.member_id
    where l.session_id = ${session.id} and l.id > ${since} and ${which} order by l.id desc limit ${most}::int)`;
  const isNews = sql`l.type = 'reaction' and l.created_at > now() - interval '10 seconds' and l.person_id <> ${person_id}`;
  // At most 100 lines and 25 reactions, put back into rising order so that the last id can serve
  // as the next since.
  const messages = await db.rows(sql`
    ${newest(sql`l.type <> 'reaction'`, 100)} union all ${newest(isNews, 25)} order by id`);
  // A reaction keeps its emoji in the text column. Lines of the room itself have no person, so
  // their name becomes empty.
  return messages.map(({ id, type, text, name }) =>
    type === 'reaction' ? { id, type, emoji: text } : { id, type, name: name ?? '', text: say(text, language) },
  );
}

async function pollOf(db: Connection, session: number, person: number): Promise<Row | null> {
  // Reads a single row, which relies on at most one poll being open; poll_create closes the old
  // one before it adds another.
  const poll = await db.row(sql`
    select id, question, options, 'open' as status,
      (select option from live_votes where poll_id = id and person_id = ${person}) as my_vote,
      array(select option from live_votes where poll_id = id) as votes
    from live_polls where session_id = ${session} and open`);
  if (!poll) return null;
  const { options, votes, ...rest } = poll;
  // Votes are stored as positions in the options. For "Yes" and "No" with votes 1 and 1 this gives
  // 0 and 2, and a total of 2. The raw list stays out of the answer.
  const counted = options.map((text: string, place: number) => ({
    text,
    votes: votes.filter((option: number) => option === place).length,
  }));
  return { ...rest, options: counted, total: votes.length };
}

/** What the host's panel shows: who is there and how to reach them is nobody else's business. */
async function forHost(db: Connection, session: number): Promise<Row> {
  // The host comes first, then those present, then raised hands by how long they have waited. "is
  // not distinct from" matters for guests: a plain comparison with their missing member id would
  // give null, and nulls come first in a descending order.
  const people = await db.rows(sql`
    select p.id, ${nameOf} as name, coalesce(i.full_name, '') as ref, coalesce(m.phone, p.guest_phone) as phone,
      case when p.member_id = s.host_id then 'host' else coalesce(m.role, 'guest') end as role, p.on_stage, p.interested,
      ${isHere} as online, p.member_id is null as guest, p.hand_at
    from live_people p join live_sessions s on s.id = p.session_id left join members m on m.id = p.member_id
    left join members i on i.id = p.inviter_id
    where p.session_id = ${session} and not p.kicked and p.seen_at is not null
    order by p.member_id is not distinct from s.host_id desc, ${isHere} desc, p.hand_at, p.on_stage desc,
      p.interested desc, p.id
    limit 200`);
  // Covers everybody who has a row, removed people included, since their minutes were used as
  // well. Seconds are summed before rounding up, so 64 become 2 minutes.
  const sums = await db.row(sql`
    select count(*) filter (where interested)::int as interested, ceil(sum(media_seconds) / 60)::int as rtc_minutes
    from live_people where session_id = ${session}`);
  // Hands and stage list only those present, in the order of the query. A raised hand disappears
  // from the list while its owner is away.
  const here = people.filter((person) => person.online);
  // guest and hand_at are needed only to build the hands and are dropped from people. The
  // leaderboard counts guests by inviter and groups by id, so two members with the same name stay
  // apart.
  return {
    ...sums,
    people: people.map(({ guest: _, hand_at: __, ...person }) => person),
    hands: here.filter(({ hand_at }) => hand_at).map(({ id, name, guest }) => ({ id, name, guest })),
    stage: here.filter(({ on_stage }) => on_stage).map(({ id, name, role }) => ({ id, name, role })),
    quota: (await quota(db)) ?? {},
    leaderboard: await db.rows(sql`
      select m.full_name as name, count(*)::int as guests
      from live_people p join members m on m.id = p.inviter_id
      where p.session_id = ${session} and p.member_id is null group by m.id order by guests desc, m.full_name limit 5`),
  };
}

/**
 * Both take the session from the body. They hold it while writing, which keeps the ids of messages
 * in the order in which they appear.
 */
const heldHere = (call: Call): Promise<Place> => heldPlace(call, idIn(call.body, 'session_id'));
const hostHere = (call: Call): Promise<Place> => heldAsHost(call, idIn(call.body, 'session_id'));

post(
  '/v1/live/room.php?action=react',
  async (call) => {
    const { session, person_id } = await heldHere(call);
    const emoji = oneOfIn(call.body, 'emoji', liveReactions);
    await sayInRoom(call.db, session.id, 'reaction', emoji, person_id);
    return { success: true };
  },
  often,
);

post(
  '/v1/live/room.php?action=chat',
  async (call) => {
    const { session, person_id } = await heldHere(call);
    // An empty text and a repeated sending both end in success without a new line, so a phone that
    // missed the first answer can simply send again.
    const { text } = recordIn(call.body, chatFields);
    // What has been read can't be changed: other words are a line of their own.
    if (!text || call.isRepeated) return { success: true };
    const [line] = await sayInRoom(call.db, session.id, 'chat', text, person_id);
    return { success: true, id: line?.id };
  },
  { ...often, makes: { id: ({ id }) => id } },
);

post(
  '/v1/live/room.php?action=hand',
  async (call) => {
    const { person_id } = await heldHere(call);
    const up = flagIn(call.body, 'up');
    // Raising a hand that is already up keeps its first time, and so its turn in the queue. With
    // up false the case has no branch and yields null, which lowers it.
    await call.db.rows(sql`
      update live_people set hand_at = case when ${up} then coalesce(hand_at, now()) end where id = ${person_id}`);
    return { success: true };
  },
  often,
);

post(
  '/v1/live/room.php?action=interest',
  async (call) => {
    const { person_id, session } = await heldHere(call);
    // Can be sent again without effect, as the flag is only ever set here.
    await call.db.rows(sql`update live_people set interested = true where id = ${person_id}`);
    return { success: true, message: say(texts.thanks, call.language, { host: session.host_name }) };
  },
  often,
);

/** One vote each: another choice takes the place of the first. */
post(
  '/v1/live/room.php?action=poll_vote',
  async (call) => {
    const { db, body } = call;
    const { person_id, session } = await heldHere(call);
    // The vote is inserted from the poll's own row, so one statement checks that the poll is open,
    // belongs to this session and has that option. With two options 0 and 1 pass; a missing option
    // becomes -1 and fails. No returned row means refusal.
    const voted = await db.row(sql`
      insert into live_votes (poll_id, person_id, option)
      select id, ${person_id}, ${wholeIn(body, 'option') ?? -1}::int from live_polls
      where id = ${idIn(body, 'poll_id')} and session_id = ${session.id} and open
        and ${wholeIn(body, 'option') ?? -1}::int between 0 and cardinality(options) - 1
      on conflict (poll_id, person_id) do update set option = excluded.option returning option`);
    if (!voted) throw new Refusal(409, texts.closed);
    return { success: true };
  },
  often,
);

/** The host gives somebody the word, or takes it back: at the media server at once, whatever that phone does. */
post('/v1/live/room.php?action=stage', async (call) => {
  const { db, body } = call;
  const host = await hostHere(call);
  const person = await personIn(db, host, idIn(body, 'participant_id'));
  const on = flagIn(body, 'on');
  // Someone who was removed can't be brought back this way, and a repeated request must not
  // announce the same person twice.
  if (person.kicked || person.on_stage === on) return { success: true };
  const { id } = host.session;
  // The hand goes down both when the word is given and when it is taken back. A later token
  // request reads its rights from this row, so it agrees with what the media server is told below.
  await db.rows(sql`update live_people set on_stage = ${on}, hand_at = null where id = ${person.person_id}`);
  if (on) await sayInRoom(db, id, 'system', filled(texts.onStage, { name: person.name }));
  call.later(() => setMediaRights(`live:${id}`, person.identity, { publish: on }));
  return { success: true };
});

post('/v1/live/room.php?action=kick', async (call) => {
  const host = await hostHere(call);
  const person = await personIn(call.db, host, idIn(call.body, 'participant_id'));
  // The row is marked and not deleted, because it is what keeps the person from joining again.
  // Stage and hand are cleared too, so no right to speak is left on it.
  await call.db.rows(sql`
    update live_people set kicked = true, on_stage = false, hand_at = null where id = ${person.person_id}`);
  // Closes the media connection that is already open; the mark in the database alone only stops
  // new ones.
  call.later(() => removeFromMedia(`live:${host.session.id}`, person.identity));
  return { success: true };
});

function pinnedIn(body: Sent): LivePin | null {
  // Sending nothing or null takes the pin away.
  if (!body.pinned) return null;
  const pinned = recordIn(objectIn(body, 'pinned'), pinFields);
  const { title, url } = pinned;
  if (!title) throw wrongField('title', texts.title);
  // The address may be left out. Parsing alone is not enough, because "javascript:alert(1)" is a
  // valid URL, so the scheme is checked as well.
  if (url && !(/^https?:\/\//i.test(url) && URL.canParse(url))) throw wrongField('url', texts.link);
  return pinned;
}

post('/v1/live/room.php?action=pin', async (call) => {
  const { session } = await hostHere(call);
  const pinned = pinnedIn(call.body);
  // Without a pin the parameter stays null and clears the column; turned into JSON first it would
  // be stored as the JSON value null.
  await call.db.rows(sql`
    update live_sessions set pinned = ${pinned && JSON.stringify(pinned)}::jsonb where id = ${session.id}`);
  return { success: true };
});

post('/v1/live/room.php?action=cta', async (call) => {
  const { session } = await hostHere(call);
  const { text } = recordIn(call.body, callToActionFields);
  const on = flagIn(call.body, 'on');
  // Text is needed only to switch it on. Switching off stores an empty string, whatever text was
  // sent along.
  if (on && !text) throw wrongField('text', texts.callToAction);
  await call.db.rows(sql`update live_sessions set cta = ${on ? text : ''} where id = ${session.id}`);
  return { success: true };
});

/**
 * Changes nothing when no poll is open. The votes stay in their table.
 */
const closePoll = (db: Connection, session: number) =>
  db.rows(sql`update live_polls set open = false where session_id = ${session} and open`);

/** A new poll takes the place of the one that is running; the same once more is that one, with its votes. */
post('/v1/live/room.php?action=poll_create', async (call) => {
  const { db, body } = call;
  const { session } = await hostHere(call);
  const { question, ...sent } = recordIn(body, livePollFields);
  if (!question) throw wrongField('question', refusals.question);
  // Options left empty in the form are dropped before counting.
  const options = sent.options.filter(Boolean);
  // One comparison refuses both too few options and doubles: "Yes" alone gives 1 against 2, and
  // "Yes", "Yes", "No" gives 2 against 3.
  if (new Set(options).size < Math.max(2, options.length)) throw wrongField('options', texts.options);
  // The options must agree in content and order. A match comes back as a row without columns,
  // which is still an object and so counts as true.
  const isRunning = await db.row(sql`
    select from live_polls
    where session_id = ${session.id} and open and question = ${question} and options = ${options}::text[]`);
  if (isRunning) return { success: true };
  // Has to come before the insert, or two polls would be open at once and pollOf could show
  // either.
  await closePoll(db, session.id);
  await db.rows(sql`
    insert into live_polls (session_id, question, options) values (${session.id}, ${question}, ${options}::text[])`);
  return { success: true };
});

post('/v1/live/room.php?action=poll_close', async (call) => {
  const { session } = await hostHere(call);
  await closePoll(call.db, session.id);
  return { success: true };
});
