/*
 * Answers the calls about messenger groups, from creating and joining to leaving and closing, and
 * passes groups on when their owner goes or is blocked. A call that changes a group usually
 * fetches the room first, through a function that also decides whether the caller may do this,
 * then writes with SQL, adds a line to the chat with `tell` and answers with the group read anew.
 * Who is inside stands in `chat_members`; who was put out stands in `chat_rooms.removed`, and the
 * two have to change together or an invitation would let the wrong people in. The owner's row
 * matters beyond its rights, since joining by link depends on who the owner can be reached by.
 */
import { randomBytes } from 'node:crypto';
import { namesOf } from '../../common/fields';
import { groupFields, type ListedGroup, type ListedGroupMember } from '../../common/messenger/group';
import * as shared from '../../common/sharedWords';
import { say } from '../../common/words';
import { endVoiceRooms, followGroup } from '../calls/voice/rules';
import { changesOn, refuseUnseen } from '../core/changes';
import type { Connection, Database, Row } from '../core/database';
import { flagIn, idIn, listIn, oneOfIn, recordIn, type Sent, textIn, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { asCall, everyMinutes } from '../core/jobs';
import { isLastWord, postSwitch, tappedAt } from '../core/late';
import { assigned, columns, ownColumns, selected, sql, valuesOf } from '../core/sql';
import { dropMedia } from './media';
import { messageFor, readMessages, tell } from './messages';
import { heldRoom, isInReach, isManager, isOnline, managedGroup, type Room, roomOf } from './rules';

/**
 * Refusals are thrown with the whole entry, in all languages. `addPeople` picks one language with
 * `say`, because its reasons travel inside a successful answer.
 */
const words = {
  title: shared.groupNameTooShort,
  trainee: {
    am: 'ሰልጣኞች ግሩፕ መፍጠር አይችሉም።',
    en: 'Trainees cannot create groups.',
    om: "Leenjifamtoonni garee uumuu hin danda'an.",
    ti: 'ተመሃሮ ግሩፕ ክፈጥሩ ኣይክእሉን እዮም።',
  },
  noCode: {
    am: 'ይህ ሊንክ ከእንግዲህ አይሰራም።',
    en: 'This link no longer works.',
    om: 'Liinkiin kun kana booda hin hojjetu.',
    ti: 'እዚ ሊንክ ድሕሪ ሕጂ ኣይሰርሕን እዩ።',
  },
  otherTeam: shared.groupOfOtherTeam,
  somebody: { am: 'አባል', en: 'A member', om: 'Miseensa', ti: 'ኣባል' },
  notInTeam: { am: 'በቡድንዎ ውስጥ የለም', en: 'not in your team', om: 'garee kee keessa hin jiru', ti: 'ኣብ ጉጅለኹም የለን' },
  noMember: {
    am: 'ይህ አባል በግሩፑ ውስጥ የለም።',
    en: 'This member is not in the group.',
    om: 'Miseensi kun garicha keessa hin jiru.',
    ti: 'እዚ ኣባል ኣብቲ ግሩፕ የለን።',
  },
  notAllowed: {
    am: 'ይህን አባል ማውጣት የሚችለው የግሩፑ ባለቤት ብቻ ነው።',
    en: 'Only the owner of the group can remove this member.',
    om: "Miseensa kana baasuu kan danda'u abbaa garichaa qofa.",
    ti: 'ነዚ ኣባል ከውጽእ ዝኽእል ዋና እቲ ግሩፕ ጥራይ እዩ።',
  },
};

/** Everything that the app shows of a group; the link is for those who look after it. */
async function groupInfo(call: Pick<Call, 'db' | 'me' | 'language' | 'site'>, id: number): Promise<ListedGroup> {
  const { db, me, site } = call;
  const room = await roomOf(db, me.id, id);
  // Chats between two people are rooms as well, so the id of one could be sent here.
  if (room.type !== 'group') throw new Refusal(404, words.noCode);
  // `array_position` gives 1 for the owner, 2 for admins and 3 for members, which sorts by rank;
  // the id settles equal names so that the order stays the same between calls.
  const members = await db.rows<ListedGroupMember>(sql`
    select ${selected<ListedGroupMember>({
      ...ownColumns('m', ['id', 'role']),
      name: sql`m.full_name`,
      group_role: sql`c.role`,
      photo: sql`coalesce(m.profile_photo, '')`,
      online: isOnline(sql`m.last_seen_at`),
      last_seen: sql`m.last_seen_at`,
    })}
    from chat_members c join members m on m.id = c.member_id where c.room_id = ${id}
    order by array_position(array['owner', 'admin', 'member'], c.role), m.full_name, m.id`);
  const [pinned] = room.pinned_id
    ? await readMessages(call, sql`select * from chat_messages where id = ${room.pinned_id}`)
    : [];
  // The counts come from the list just read and so agree with it. `invite_url` is empty for plain
  // members, and for managers too as long as no code has been made.
  return {
    id,
    title: room.title,
    description: room.description,
    photo: room.photo ?? '',
    post_policy: room.post_policy,
    my_role: room.my_role,
    is_admin: isManager(room),
    member_count: members.length,
    online_count: members.filter(({ online }) => online).length,
    members,
    pinned: pinned ?? null,
    invite_url: isManager(room) && room.invite_code ? `${site}/join-group?c=${room.invite_code}` : '',
  };
}

/**
 * Reads the group again after the changes, so callers have to finish writing first. `more` adds
 * fields beside the group, such as `skipped`.
 */
const answer = async (call: Call, id: number, more: Row = {}) => ({
  success: true,
  group: await groupInfo(call, id),
  ...more,
});

get('/v1/messenger/groups.php?action=info', async (call) => ({
  success: true,
  group: await groupInfo(call, idIn(call.query, 'id')),
}));

/** A group as it is after the call. */
function groupIn(body: Sent, before?: Room) {
  const group = recordIn(body, groupFields, before);
  // Holds for changes as well as for new groups: a title of one character is refused, two are
  // enough.
  if (group.title.length < 2) throw wrongField('title', words.title);
  return group;
}
/**
 * The same names serve as fields of the request and as columns of `chat_rooms`, so a field added
 * to `groupFields` needs a column too.
 */
const groupNames = namesOf(groupFields);

/** Newcomers can read what was written before, but it does not wait for them unread, nor do they count as its readers. */
const enter = (db: Connection, room: number, ids: number[], role = 'member') =>
  db.rows<{ member_id: number }>(sql`
    insert into chat_members (room_id, member_id, role, removed_id)
    select id, unnest(${ids}::int[]), ${role}, last_id from chat_rooms where id = ${room}
    on conflict do nothing returning member_id`);

/** Adds those whom the caller may write to; tells who was left out. */
async function addPeople({ db, me, language }: Call, room: number, wanted: number[]): Promise<Row[]> {
  // Ids that don't exist or are out of the caller's reach simply give no row. The rest keep the
  // order in which they were asked for, which is also the order of the names in the chat line.
  const people = await db.rows(sql`
    select m.id, m.full_name from members m where m.id = any(${wanted}::int[]) and ${isInReach(me.id)}
    order by array_position(${wanted}::int[], m.id)`);
  // Holds everyone within reach, also those already in the group. These are then neither
  // announced, as `enter` returns new rows only, nor reported as left out.
  const names = new Map(people.map(({ id, full_name }) => [id, full_name]));
  const added = (await enter(db, room, [...names.keys()])).map(({ member_id }) => names.get(member_id));
  if (added.length) {
    // Whoever is added by hand is no longer counted as removed; otherwise the link would stay dead
    // for them after they leave.
    await db.rows(sql`
      update chat_rooms set removed = array(select unnest(removed) except select unnest(${[...names.keys()]}::int[]))
      where id = ${room}`);
    // Five names at most: with 7 people added, the line shows the first five and then ` +2`.
    const more = added.length > 5 ? ` +${added.length - 5}` : '';
    await tell(db, room, me.id, 'added', added.slice(0, 5).join(', ') + more);
  }
  // A stranger's name is not told to whoever tries numbers.
  return wanted
    .filter((id) => id !== me.id && !names.has(id))
    .map(() => ({ name: say(words.somebody, language), reason: say(words.notInTeam, language) }));
}
/**
 * Without the `Set`, an id sent twice would be reported twice among those left out.
 */
const idsIn = (body: Sent, field: string) => [...new Set(listIn(body, field, 2000, idIn))];

async function createGroup(call: Call) {
  const { db, me, body } = call;
  if (me.role === 'trainee') throw new Refusal(403, words.trainee);
  const room = await db.row(sql`
    insert into chat_rooms (type, ${columns(groupNames)}) values ('group', ${valuesOf(groupIn(body), groupNames)})
    returning id`);
  // The owner enters before anything else, since the group is later read as a member sees it.
  // `created` is told before the others are added, so the chat begins with it.
  await enter(db, room?.id, [me.id], 'owner');
  await tell(db, room?.id, me.id, 'created');
  // Arguments are evaluated before the call, so the people are in the group by the time `answer`
  // reads it.
  return answer(call, room?.id, { skipped: await addPeople(call, room?.id, idsIn(body, 'member_ids')) });
}

post('/v1/messenger/groups.php?action=add', async (call) => {
  const { id } = await managedGroup(call.db, call.me.id, idIn(call.body, 'id'));
  return answer(call, id, { skipped: await addPeople(call, id, idsIn(call.body, 'user_ids')) });
});

async function updateGroup(call: Call) {
  const { db, me, body } = call;
  const room = await managedGroup(db, me.id, idIn(body, 'id'));
  // Works on a copy, so that `room` keeps the former title for the comparison below. The result
  // goes through the same checks as a new group.
  const group = groupIn(changesOn({ ...room }, body, groupFields), room);
  await db.rows(sql`update chat_rooms set ${assigned(group)} where id = ${room.id}`);
  // A new title is worth a line in the chat; a changed description or policy passes silently.
  if (group.title !== room.title) await tell(db, room.id, me.id, 'renamed', group.title);
  return answer(call, room.id, { skipped: await addPeople(call, room.id, idsIn(body, 'member_ids')) });
}
postSwitch('/v1/messenger/groups.php?action=update', updateGroup);
// A create call names `updateGroup` as its `change`, which is why that function reads
// `member_ids`, the field of a new group, and not `user_ids`.
post('/v1/messenger/groups.php?action=create', createGroup, {
  makes: { id: ({ group }) => group.id, change: updateGroup },
});

/** Another member of the group, as the caller found them there: who has come back since is another matter. */
async function otherMember({ db, me, body }: Call, room: Room): Promise<Row> {
  // Say a removal is tapped at 10:00 but arrives late, and the member was added again at 10:05:
  // `joined_at` is then after the tap, no row is found, and the new membership stays untouched.
  // The caller is excluded too, so nobody removes themselves or changes their own role this way.
  const other = await db.row(sql`
    select m.id, m.full_name, c.role from chat_members c join members m on m.id = c.member_id
    where c.room_id = ${room.id} and m.id = ${idIn(body, 'user_id')} and m.id <> ${me.id}
      and c.joined_at <= ${tappedAt(body)}`);
  if (!other) throw new Refusal(404, words.noMember);
  return other;
}

post('/v1/messenger/groups.php?action=remove', async (call) => {
  const { db, me, body } = call;
  const room = await managedGroup(db, me.id, idIn(body, 'id'));
  const { id, full_name, role } = await otherMember(call, room);
  // An admin may remove plain members, but neither other admins nor the owner. The owner may
  // remove anybody else.
  if (role !== 'member' && room.my_role !== 'owner') throw new Refusal(403, words.notAllowed);
  await db.rows(sql`delete from chat_members where room_id = ${room.id} and member_id = ${id}`);
  // Deleting the row alone would not keep them out: with the link they could walk in again. This
  // list is what `invitedTo` checks.
  await db.rows(sql`update chat_rooms set removed = removed || ${id}::int where id = ${room.id}`);
  await tell(db, room.id, me.id, 'removed', full_name);
  await followGroup(call, room.id, id);
  return answer(call, room.id);
});

postSwitch('/v1/messenger/groups.php?action=set_role', async (call) => {
  const { db, me, body } = call;
  // The last argument keeps this for the owner; admins are refused.
  const room = await managedGroup(db, me.id, idIn(body, 'id'), true);
  const { id } = await otherMember(call, room);
  await db.rows(sql`
    update chat_members set role = ${oneOfIn(body, 'role', ['admin', 'member'])}
    where room_id = ${room.id} and member_id = ${id}`);
  await followGroup(call, room.id, id);
  return answer(call, room.id);
});

post('/v1/messenger/groups.php?action=pin', async (call) => {
  const { db, me, body } = call;
  const room = await managedGroup(db, me.id, idIn(body, 'id'));
  refuseUnseen({ pinned_id: room.pinned_id }, body);
  // An id of 0 takes the pin away: it skips the checks on the message and is stored as null.
  const wanted = idIn(body, 'message_id');
  const pinned = wanted ? await messageFor(db, me.id, wanted) : undefined;
  // A manager may be able to read messages of other chats as well, so the message has to belong to
  // this very room. Notes of the server and deleted messages can't be pinned.
  if (pinned && (pinned.room.id !== room.id || ['system', 'deleted'].includes(pinned.message.type)))
    throw new Refusal(400, shared.messageNotFound);
  await db.rows(sql`update chat_rooms set pinned_id = ${wanted || null} where id = ${room.id}`);
  // Pinning the same message again, or unpinning, adds no line.
  if (wanted && wanted !== room.pinned_id) await tell(db, room.id, me.id, 'pinned');
  return answer(call, room.id);
});

/**
 * Eight random bytes, written as 16 hexadecimal characters.
 */
const newCode = () => randomBytes(8).toString('hex');

postSwitch('/v1/messenger/groups.php?action=invite_link', async (call) => {
  const { db, me, body } = call;
  const { id, invite_code } = await managedGroup(db, me.id, idIn(body, 'id'));
  // The code is made when first asked for and then stays. A room holds just one, so a reset ends
  // all links with the former code at once.
  if (!invite_code || flagIn(body, 'reset'))
    await db.rows(sql`update chat_rooms set invite_code = ${newCode()} where id = ${id}`);
  return answer(call, id);
});

const codeIn = (sent: Sent) => textIn(sent, 'code', 100);

/** The group of an invitation: whoever may write to its owner may join, unless the group has removed them. */
async function invitedTo({ db, me }: Call, sent: Sent): Promise<Row> {
  // Somebody who was removed gets no row, and so the same 404 as for a code that never was.
  // `can_join` goes by the owner of the moment and may turn out differently after the group has
  // passed to somebody else.
  const group = await db.row(sql`
    select r.id, r.title, r.description, (select count(*)::int from chat_members where room_id = r.id) as member_count,
      exists (select from chat_members where room_id = r.id and member_id = ${me.id}) as is_member,
      exists (
        select from chat_members c join members m on m.id = c.member_id
        where c.room_id = r.id and c.role = 'owner' and ${isInReach(me.id)}) as can_join
    from chat_rooms r where r.invite_code = ${codeIn(sent)} and ${me.id} <> all (r.removed)`);
  if (!group) throw new Refusal(404, words.noCode);
  return group;
}

get('/v1/messenger/groups.php?action=preview', async (call) => {
  // The id is left out, as the preview is also shown to those who may not join.
  const { id, ...group } = await invitedTo(call, call.query);
  return { success: true, group };
});

post('/v1/messenger/groups.php?action=join', async (call) => {
  const { db, me, body } = call;
  // Held before it is read who may come in: an admin may be removing them in this instant.
  await db.rows(sql`select from chat_rooms where invite_code = ${codeIn(body)} for update`);
  const { id, is_member, can_join } = await invitedTo(call, body);
  // Who is inside already passes even if the owner is out of their reach, so a repeated join still
  // succeeds.
  if (!is_member && !can_join) throw new Refusal(403, words.otherTeam);
  // `enter` returns nothing for somebody already inside, so the line is written once however often
  // the call comes.
  if ((await enter(db, id, [me.id])).length) await tell(db, id, me.id, 'joined');
  return { success: true, group: { id } };
});

async function closeGroup(call: Call, room: Room): Promise<void> {
  const { db, later } = call;
  // Read before the room is deleted, as its messages can't be asked for afterwards. One file may
  // hang on several messages, hence `distinct`.
  const sent = await db.rows(sql`
    select distinct media from chat_messages where room_id = ${room.id} and media is not null`);
  await endVoiceRooms(call, sql`room_id = ${room.id}`);
  await db.rows(sql`delete from chat_rooms where id = ${room.id}`);
  // Comes after the delete, so that the messages of this room no longer count as holding the
  // files. A file that was forwarded to another chat has to stay.
  await dropMedia(
    call,
    sent.map(({ media }) => media),
  );
  later(() => dropUpload(room.photo));
}

post('/v1/messenger/groups.php?action=close', async (call) => {
  // The inner call is awaited first: it refuses anyone but the owner before anything is deleted.
  await closeGroup(call, await managedGroup(call.db, call.me.id, idIn(call.body, 'id'), true));
  return { success: true };
});

/** Gives a group to the admin, or else the member, who has been there longest; trainees, and then who is blocked, come last. */
async function passOn(call: Pick<Call, 'db' | 'later'>, room: number): Promise<void> {
  const { db } = call;
  // False sorts before true, so those not blocked come first, then admins, and trainees last
  // within each of these. An admin who is a trainee thus still goes before a plain member who is
  // not. Somebody besides the owner has to be in the group; both callers see to that.
  const heir = await db.row(sql`
    select c.member_id as id from chat_members c join members m on m.id = c.member_id
    where c.room_id = ${room} and c.role <> 'owner'
    order by m.status = 'blocked', c.role = 'admin' desc, m.role = 'trainee', c.joined_at, m.id limit 1`);
  // One statement makes the heir owner and a former owner admin. If the owner has left, their row
  // is gone already and just the heir's changes.
  await db.rows(sql`
    update chat_members set role = case when member_id = ${heir?.id} then 'owner' else 'admin' end
    where room_id = ${room} and (member_id = ${heir?.id} or role = 'owner')`);
  await tell(db, room, heir?.id, 'owns');
  await followGroup(call, room, heir?.id);
}

/** The same for groups whose owner is blocked. If that was a mistake, they still help to look after it. */
export const passOnLeftGroups = (database: Database) =>
  asCall(database, async (call) => {
    // A group in which everybody is blocked is passed over, or it would go from one blocked owner
    // to the next with each run. The rows are locked in the order of their ids, so that two runs
    // can't wait for each other.
    const left = await call.db.rows(sql`
      select r.id from chat_rooms r
      where r.id in (
          select c.room_id from members m join chat_members c on c.member_id = m.id
          where m.status = 'blocked' and c.role = 'owner')
        and exists (
          select from chat_members c join members m on m.id = c.member_id
          where c.room_id = r.id and m.status <> 'blocked')
      order by r.id for update`);
    // Afterwards the blocked owner is an admin and the group has an owner who is not blocked, so
    // the next run does not pick it again.
    for (const { id } of left) await passOn(call, id);
  });
everyMinutes(10, 'pass on groups whose owner is blocked', passOnLeftGroups);

post('/v1/messenger/groups.php?action=leave', async (call) => {
  const { db, me, body } = call;
  const room = await heldRoom(db, me.id, idIn(body, 'id'));
  if (room.type !== 'group') throw new Refusal(404, words.noCode);
  // Leaving does not put them on the `removed` list, so they can come back by the link.
  const hasLeft = await db.row(sql`
    delete from chat_members where room_id = ${room.id} and member_id = ${me.id} and joined_at <= ${tappedAt(body)}
    returning member_id`);
  if (!hasLeft) return { success: true }; // they have come back since
  // `room` was read before the delete, and `member_reads` is about the others: if it is empty, the
  // one who just left was the last.
  if (!room.member_reads.length) {
    await closeGroup(call, room);
    return { success: true };
  }
  await tell(db, room.id, me.id, 'left');
  // `my_role` is still the role from before leaving. The row itself is deleted by now, so the
  // former owner does not stay behind as an admin.
  if (room.my_role === 'owner') await passOn(call, room.id);
  await followGroup(call, room.id, me.id);
  return { success: true };
});

post(
  '/v1/messenger/group_photo.php',
  async (call) => {
    const { db, me, body, later } = call;
    const room = await managedGroup(db, me.id, idIn(body, 'id'));
    // Another call for the photo of the same group may have the last word; this one then reports
    // success and changes nothing.
    if (!(await isLastWord(call, `group_photo ${room.id}`))) return { success: true };
    // Null stands for no photo and is what removing stores. A new file is kept before the row
    // points to it.
    const photo = flagIn(body, 'remove') ? null : await keepUpload(uploadOf(call, 'photo'));
    await db.rows(sql`update chat_rooms set photo = ${photo} where id = ${room.id}`);
    if (photo) await tell(db, room.id, me.id, 'photo');
    // The former photo goes once the row no longer names it. Removing a photo takes this way too,
    // but without a line in the chat.
    later(() => dropUpload(room.photo));
    return { success: true, photo: photo ?? '' };
  },
  { files: { photo: { kinds: ['image'], megabytes: 10 } } },
);
