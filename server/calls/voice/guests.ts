/*
 * Lets those who manage a group hand out links to its running voice room, and lets people come in
 * by them with or without an account. A link is a row with a random code; whoever enters by it
 * gets a place in voice_people that carries the link's id, and counting those places tells how
 * many uses are spent. Entering and revoking both lock the link's row first, so that neither works
 * from a stale count or guest list.
 */
import { randomBytes } from 'node:crypto';
import { guestFields, guestLinkFields, type ListedGuestLink } from '../../../common/calls/guest';
import { namesOf } from '../../../common/fields';
import { idIn, recordIn, type Sent, textIn, unreadable, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { columns, putInto, sql } from '../../core/sql';
import { managedGroup } from '../../messenger/rules';
import { refusals as prospectRefusals } from '../../prospects/prospects';
import { isCaller } from '../people';
import { placesOf, tellMedia } from './rules';
import { isOver } from './voice';

const texts = {
  gone: {
    am: 'ይህ ሊንክ ከእንግዲህ አይሰራም፦ ቮይስ ቻቱ ተጠናቋል።',
    en: 'This link no longer works: the voice chat has ended.',
    om: 'Liinkiin kun kana booda hin hojjetu: haasaan sagalee xumurameera.',
    ti: 'እዚ ሊንክ ድሕሪ ሕጂ ኣይሰርሕን እዩ፦ ድምጺ ዕላል ተወዲኡ።',
  },
  full: {
    am: 'በዚህ ሊንክ የሚችለው ሰው ሁሉ ገብቷል። የላከልዎትን ሰው አዲስ ሊንክ ይጠይቁ።',
    en: 'Everyone this link was for has joined. Ask the person who sent it for a new one.',
    om: 'Namoonni liinkiin kun hayyamu hundi seenaniiru. Nama siif erge liinkii haaraa gaafadhu.',
    ti: 'በዚ ሊንክ ክኣትዉ ዝኽእሉ ኩሎም ኣትዮም እዮም። ነቲ ዝሰደደልኩም ሰብ ሓድሽ ሊንክ ሕተቱ።',
  },
};

/**
 * The field names serve as column names of voice_links too, so the list reads back the same fields
 * that writeLink saves.
 */
const linkNames = namesOf(guestLinkFields);

/** The guest links of a group's voice room, the newest first. */
const linksOf = async ({ db, site }: Call, room: number): Promise<ListedGuestLink[]> =>
  (
    await db.rows<Omit<ListedGuestLink, 'url'> & { code: string }>(sql`
      select l.id, l.code, ${columns(linkNames, 'l')},
        (select count(*)::int from voice_people where link_id = l.id) as uses
      from voice_links l join voice_rooms v on v.id = l.voice_id where v.room_id = ${room} order by l.id desc`)
  ).map(({ code, ...link }) => ({ ...link, url: urlOf(site, code) }));
const urlOf = (site: string, code: string) => `${site}/voice/?code=${code}`;

get('/v1/messenger/voice.php?action=guest_links', async (call) => {
  const { id } = await managedGroup(call.db, call.me.id, idIn(call.query, 'room_id'));
  return { success: true, links: await linksOf(call, id) };
});

async function writeLink(call: Call) {
  const { db, me, body, site } = call;
  const { id } = await managedGroup(db, me.id, idIn(body, 'room_id'));
  // The key-share lock keeps the room from being deleted while the link is being stored. Without a
  // running room there is nothing to link to, hence the 409.
  const voice = await db.row(sql`select id from voice_rooms where room_id = ${id} for key share`);
  if (!voice) throw new Refusal(409, isOver);
  const link = recordIn(body, guestLinkFields);
  // A null limit would make the comparison behind is_full null, and the link would never count as
  // full.
  link.max_uses ??= 1;
  // Nine bytes give twelve base64url characters without padding, so the code goes into the URL
  // unescaped.
  const code = randomBytes(9).toString('base64url');
  const saved = await db.row(putInto('voice_links', idIn(body, 'id'), { voice_id: voice.id }, link, { code }));
  if (!saved) throw new Refusal(404, isOver); // taken back meanwhile: made anew
  return { success: true, url: urlOf(site, saved.code), links: await linksOf(call, id), added: saved.id };
}
post('/v1/messenger/voice.php?action=guest_link', writeLink, { makes: { id: ({ added }) => added } });

/** Whoever came in with the link has to go, too. */
post('/v1/messenger/voice.php?action=guest_revoke', async (call) => {
  const { db, me, body } = call;
  const { id } = await managedGroup(db, me.id, idIn(body, 'room_id'));
  const link = idIn(body, 'link_id');
  await db.rows(sql`select from voice_links where id = ${link} for update`); // whoever is just coming in is among them
  // Read before the delete, because the link's id is what finds these people.
  const guests = await placesOf(db, sql`v.room_id = ${id} and p.link_id = ${link}`);
  await db.rows(sql`
    delete from voice_links l using voice_rooms v where v.id = l.voice_id and v.room_id = ${id} and l.id = ${link}`);
  // tellMedia looks the places up again later, and removes an identity that has none from the
  // media room.
  for (const { voice_id, identity } of guests) tellMedia(call, voice_id, [identity]);
  return { success: true, links: await linksOf(call, id) };
});

/** Where a link leads. Who is in already, or belongs to the group, needs none. */
async function invitationIn(call: Call, sent: Sent) {
  const invitation = await call.db.row(sql`
    select l.id, l.voice_id, l.can_speak, v.room_id, v.title, r.title as group_title,
      (select count(*) from voice_people where link_id = l.id) >= l.max_uses as is_full,
      exists (select from chat_members where room_id = r.id and member_id = ${call.me.id})
        or exists (select from voice_people p where p.voice_id = v.id and ${isCaller(call)}) as is_in
    from voice_links l join voice_rooms v on v.id = l.voice_id join chat_rooms r on r.id = v.room_id
    where l.code = ${textIn(sent, 'code', 100)}`);
  if (!invitation) throw new Refusal(404, texts.gone);
  // With max_uses 1 and one guest in, 1 >= 1 makes the link full for a new phone, but that guest
  // still passes and may repeat the request.
  if (invitation.is_full && !invitation.is_in) throw new Refusal(409, texts.full);
  return invitation;
}

/** What somebody reads before they come in. */
get(
  '/v1/messenger/voice.php?action=guest',
  async (call) => {
    const { room_id, title, group_title, is_in } = await invitationIn(call, call.query);
    return { success: true, voice: { room_id, title, group_title, is_in } };
  },
  { open: true },
);

/** Lets somebody in. Without an account they are known by the token that their phone has made up, so a repeat counts once. */
post(
  '/v1/messenger/voice.php?action=guest',
  async (call) => {
    const { db, me, body, tokenHash } = call;
    // Entries by one link queue here, so the count in invitationIn includes whoever was just
    // ahead. Of two phones racing for a single use, the second reads 1 >= 1 and is refused.
    await db.rows(sql`select from voice_links where code = ${textIn(body, 'code', 100)} for update`);
    const { id, voice_id, can_speak, room_id, is_in } = await invitationIn(call, body);
    const name = me.id ? '' : recordIn(body, guestFields).name;
    if (is_in) {
      // Who never saw the answer may have put their name right.
      if (name.length > 1)
        await db.rows(sql`
          update voice_people p set guest_name = ${name} where voice_id = ${voice_id} and ${isCaller(call)}`);
      return { success: true, room_id };
    }
    // Without a token hash isCaller could never match the new place, and a repeat would spend
    // another use.
    if (!me.id && !tokenHash) throw new Refusal(400, unreadable);
    if (!me.id && name.length < 2) throw wrongField('name', prospectRefusals.name);
    // Only one of member_id and token_hash is filled. For a guest the null member_id makes
    // identity fall back to the place's own id, as in "g12".
    await db.rows(sql`
      insert into voice_people (voice_id, member_id, link_id, guest_name, token_hash, can_speak)
      values (${voice_id}, ${me.id || null}, ${id}, ${name}, ${me.id ? null : (tokenHash ?? null)}, ${can_speak})`);
    return { success: true, room_id };
  },
  { open: true },
);
