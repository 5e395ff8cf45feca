import { voiceFields } from '../../../common/calls/voiceRoom';
import * as shared from '../../../common/sharedWords';
import { filled } from '../../../common/words';
import type { Connection, Database, Row } from '../../core/database';
import { flagIn, idIn, oneOfIn, recordIn } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { asCall, everyMinutes } from '../../core/jobs';
import { type Sql, sql } from '../../core/sql';
import { tell } from '../../messenger/messages';
import { managedGroup, type Room, roomOf } from '../../messenger/rules';
import { sendPush } from '../../notifications/push';
import { carriesMedia, mediaAccess } from '../media';
import { isCaller } from '../people';
import { beginsToTalk, endVoiceRooms, isHere, mediaRoom, type Place, placesOf, tellMedia } from './rules';

export const isOver = shared.voiceChatEnded;

/** What the chat of a group says of it. */
get('/v1/messenger/voice.php', async ({ db, me, query }) => {
  const { id } = await roomOf(db, me.id, idIn(query, 'room_id'));
  const voice = await db.row(sql`
    select true as active, title, (select count(*)::int from voice_people p where p.voice_id = v.id and ${isHere}) as count
    from voice_rooms v where room_id = ${id}`);
  return { success: true, voice: voice ?? { active: false, count: 0, title: '' } };
});

/** Where the caller stands in the voice room that runs in a group, if there is one for them. */
const findPlace = async (call: Call): Promise<Place | undefined> =>
  (await placesOf(call.db, sql`v.room_id = ${idIn(call.body, 'room_id')} and ${isCaller(call)}`))[0];

async function placeOf(call: Call): Promise<Place> {
  const place = await findPlace(call);
  if (!place) throw new Refusal(409, isOver);
  return place;
}

/** The room as the caller sees it. */
async function voiceFor(db: Connection, { voice_id, person_id }: Place): Promise<Row> {
  const voice = await db.row(sql`
    select v.title, v.mic_policy, r.title as group_title from voice_rooms v join chat_rooms r on r.id = v.room_id
    where v.id = ${voice_id}`);
  const isMe = sql`p.id = ${person_id}`;
  // Of a crowd, those whom the others look out for.
  const people = await placesOf(
    db,
    sql`p.voice_id = ${voice_id} and (${isHere} or ${isMe}) order by ${isMe} desc, p.hand_at, can_speak desc, p.id limit 100`,
  );
  const idOf = ({ member_id, person_id }: Place) => (member_id ? { id: member_id } : { guest_id: person_id });
  const me = people.find((place) => place.person_id === person_id);
  return {
    active: !!voice && !!me,
    ...voice,
    can_speak: me?.can_speak,
    is_admin: me?.is_admin,
    my_hand: me?.hand,
    hands: people.filter(({ hand }) => hand).map((place) => ({ ...idOf(place), name: place.name })),
    participants: people.map((place) => {
      const { name, photo, hand, can_speak, is_admin } = place;
      return { ...idOf(place), name, photo, hand, can_speak, is_admin };
    }),
  };
}

/** Brings a member of the group into its voice room, or whom a link has let in. */
async function enter(call: Call) {
  const { db, me, body } = call;
  await db.rows(sql`
    insert into voice_people (voice_id, member_id, can_speak)
    select v.id, c.member_id, v.mic_policy = 'open' from voice_rooms v join chat_members c on c.room_id = v.room_id
    where v.room_id = ${idIn(body, 'room_id')} and c.member_id = ${me.id}
    on conflict do nothing`);
  const place = await placeOf(call);
  await db.rows(sql`update voice_people set seen_at = now() where id = ${place.person_id}`);
  const { identity, name, can_speak } = place;
  const access = { room: mediaRoom(place.voice_id), identity, name, rights: { publish: can_speak } };
  return { success: true, voice: await voiceFor(db, place), ...(await mediaAccess(call, access)) };
}

/** Nobody need have the group's chat open to hear of it. */
async function tellGroup({ db, me, later }: Call, { id, title }: Room, about: string): Promise<void> {
  await tell(db, id, me.id, 'talks', about);
  const others = await db.rows(sql`
    select member_id from chat_members where room_id = ${id} and member_id <> ${me.id} and not muted`);
  const push = {
    type: 'voice_chat',
    title,
    body: filled(beginsToTalk, { name: me.full_name, names: about }),
    link_type: 'voice_chat',
    link_id: id,
    seconds: 1800,
    urgent: true,
    topic: `voice-${id}`,
  };
  later((database) =>
    sendPush(
      database,
      others.map(({ member_id }) => ({ ...push, to: member_id })),
    ),
  );
}

/** Where it runs already, because another admin was quicker or the first answer was lost, the caller joins it. */
post(
  '/v1/messenger/voice.php?action=start',
  async (call) => {
    const { db, me, body } = call;
    const room = await managedGroup(db, me.id, idIn(body, 'room_id'));
    const { title } = recordIn(body, voiceFields);
    // The group hears of nothing that can't come about.
    if (!(await carriesMedia())) return { success: true, voice: { active: false }, url: '', token: '' };
    const started = await db.row(sql`
      insert into voice_rooms (room_id, title) values (${room.id}, ${title}) on conflict do nothing returning id`);
    if (started) await tellGroup(call, room, title && ` · ${title}`);
    return enter(call);
  },
  { secret: true },
);

post('/v1/messenger/voice.php?action=join', enter, { open: true, secret: true });

/** Says that the caller is still there, and tells how the room stands. Asked all the time, so nothing of it is kept. */
post(
  '/v1/messenger/voice.php?action=ping',
  async (call) => {
    const place = await findPlace(call);
    if (!place) return { success: true, voice: { active: false } };
    await call.db.rows(sql`
      update voice_people set seen_at = now()
      where id = ${place.person_id} and coalesce(seen_at < now() - interval '10 seconds', true)`);
    return { success: true, voice: await voiceFor(call.db, place) };
  },
  { open: true, secret: true, limit: [] },
);

post(
  '/v1/messenger/voice.php?action=hand',
  async (call) => {
    const place = await placeOf(call);
    await call.db.rows(sql`
      update voice_people set hand_at = case when ${flagIn(call.body, 'up')} then coalesce(hand_at, now()) end
      where id = ${place.person_id}`);
    return { success: true, voice: await voiceFor(call.db, place) };
  },
  { open: true },
);

/** The caller's place, where they look after the group. */
async function placeAsAdmin(call: Call): Promise<Place> {
  await managedGroup(call.db, call.me.id, idIn(call.body, 'room_id'));
  return placeOf(call);
}

/** Gives people `p` the word, or takes it. */
async function letSpeak(call: Call, { voice_id }: Place, speak: Sql, which: Sql): Promise<void> {
  await call.db.rows(sql`
    update voice_people p set can_speak = ${speak}, hand_at = null where voice_id = ${voice_id} and ${which}`);
  const people = await placesOf(call.db, sql`p.voice_id = ${voice_id} and ${which}`);
  tellMedia(
    call,
    voice_id,
    people.filter(({ is_admin }) => !is_admin).map(({ identity }) => identity),
  );
}

post('/v1/messenger/voice.php?action=allow', async (call) => {
  const { db, body } = call;
  const place = await placeAsAdmin(call);
  const [member, guest] = [idIn(body, 'user_id'), idIn(body, 'guest_id')];
  const which = member ? sql`p.member_id = ${member}` : sql`p.member_id is null and p.id = ${guest}`;
  await letSpeak(call, place, sql`${flagIn(body, 'speak')}`, which);
  return { success: true, voice: await voiceFor(db, place) };
});

/** Guests who were invited to speak may do so, as they could when they came. */
const isInvitedToSpeak = sql`coalesce((select can_speak from voice_links where id = p.link_id), false)`;

post('/v1/messenger/voice.php?action=policy', async (call) => {
  const { db, body } = call;
  const place = await placeAsAdmin(call);
  const policy = oneOfIn(body, 'mic_policy', ['open', 'admins']);
  await db.rows(sql`update voice_rooms set mic_policy = ${policy} where id = ${place.voice_id}`);
  await letSpeak(call, place, policy === 'open' ? sql`true` : isInvitedToSpeak, sql`true`);
  return { success: true, voice: await voiceFor(db, place) };
});

post('/v1/messenger/voice.php?action=end', async (call) => {
  const { id } = await managedGroup(call.db, call.me.id, idIn(call.body, 'room_id'));
  await endVoiceRooms(call, sql`room_id = ${id}`);
  return { success: true };
});

/** SQL that is true for voice rooms `v` without anybody of their group: guests alone don't keep one open. */
const isForsaken = sql`not exists (
  select from voice_people p join chat_members c on c.room_id = v.room_id and c.member_id = p.member_id
  where p.voice_id = v.id and p.seen_at > now() - interval '2 minutes')`;

post(
  '/v1/messenger/voice.php?action=leave',
  async (call) => {
    const place = await findPlace(call);
    if (place) {
      await call.db.rows(sql`
        update voice_people set seen_at = null, hand_at = null where id = ${place.person_id}`);
      await endVoiceRooms(call, sql`id = ${place.voice_id} and ${isForsaken}`);
    }
    return { success: true };
  },
  { open: true },
);

export const endForsakenVoiceRooms = (database: Database) =>
  asCall(database, (call) => endVoiceRooms(call, isForsaken));
everyMinutes(1, 'end voice rooms without members', endForsakenVoiceRooms);
