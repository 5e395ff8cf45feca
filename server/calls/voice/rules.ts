import type { Connection, Database } from '../../core/database';
import type { Call } from '../../core/http';
import { type Sql, sql } from '../../core/sql';
import { closeMediaRoom, mayEnter, removeFromMedia, setMediaRights } from '../media';
import { identity } from '../people';

/** In the group's chat, and on its members' phones. */
export const beginsToTalk = {
  am: '🎙️ {name} ቮይስ ቻት ጀምረዋል{names}',
  en: '🎙️ {name} started a voice chat{names}',
  om: '🎙️ {name} haasaa sagalee jalqabaniiru{names}',
  ti: '🎙️ {name} ድምጺ ዕላል ጀሚሮም{names}',
};

export const mediaRoom = (id: number) => `voice:${id}`;

/** SQL for whether a person `p` is in the room: phones ask every five seconds, and their moments are noted now and then. */
export const isHere = sql`coalesce(p.seen_at > now() - interval '40 seconds', false)`;

/** Somebody in a voice room, as they stand there now. */
export interface Place {
  voice_id: number;
  person_id: number;
  member_id: number | null;
  /** In the media room: "u5" for a member, "g12" for a guest without an account. */
  identity: string;
  name: string;
  photo: string;
  hand: boolean;
  is_admin: boolean;
  can_speak: boolean;
}

const isAdmin = sql`coalesce(c.role <> 'member', false)`;

/** People `p` in voice rooms `v`, those who may be there: whoever has left the group has no place in its talk any more. */
export const placesOf = async (db: Connection, which: Sql): Promise<Place[]> =>
  (await db.rows(sql`
    select p.voice_id, p.id as person_id, p.member_id, ${identity} as identity, coalesce(m.full_name, p.guest_name) as name,
      coalesce(m.profile_photo, '') as photo, p.hand_at is not null as hand, ${isAdmin} as is_admin,
      ${isAdmin} or p.can_speak as can_speak
    from voice_people p join voice_rooms v on v.id = p.voice_id left join members m on m.id = p.member_id
    left join chat_members c on c.room_id = v.room_id and c.member_id = p.member_id
    where (c.member_id is not null or p.link_id is not null) and m.status is distinct from 'blocked' and ${which}`)) as Place[];

mayEnter('voice', async (db, id, who) => {
  const [place] = await placesOf(db, sql`p.voice_id = ${id} and ${identity} = ${who}`);
  return place && { publish: place.can_speak };
});

/** Lets hold at the media server what has changed for these people, whatever their phones do. */
export const tellMedia = ({ later }: Pick<Call, 'later'>, voiceId: number, people: string[]): void =>
  later(async (database) => {
    const places = await placesOf(database, sql`p.voice_id = ${voiceId} and ${identity} = any(${people}::text[])`);
    const rights = new Map(places.map((place) => [place.identity, { publish: place.can_speak }]));
    const room = mediaRoom(voiceId);
    await Promise.all(
      people.map((who) => {
        const right = rights.get(who);
        return right ? setMediaRights(room, who, right) : removeFromMedia(room, who);
      }),
    );
  });

/** A member has got another role in a group, or is no longer in it. */
export async function followGroup(call: Pick<Call, 'db' | 'later'>, room: number, member: number): Promise<void> {
  const voice = await call.db.row(sql`select id from voice_rooms where room_id = ${room}`);
  if (!voice) return;
  // A link may bring back whoever was removed: as a guest, who has another place.
  await call.db.rows(sql`
    delete from voice_people where voice_id = ${voice.id} and member_id = ${member} and link_id is null
      and not exists (select from chat_members where room_id = ${room} and member_id = ${member})`);
  tellMedia(call, voice.id, [`u${member}`]);
}

/** Ends voice rooms `v` for everybody in them. */
export async function endVoiceRooms({ db, later }: Pick<Call, 'db' | 'later'>, which: Sql): Promise<void> {
  for (const { id } of await db.rows(sql`delete from voice_rooms v where ${which} returning id`))
    later((_: Database) => closeMediaRoom(mediaRoom(id)));
}
