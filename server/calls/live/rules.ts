import { randomBytes } from 'node:crypto';
import type { LiveSession } from '../../../common/calls/liveSession';
import { adminRoles, leaderRoles } from '../../../common/leaders';
import * as shared from '../../../common/sharedWords';
import type { Connection, Row } from '../../core/database';
import { firstDayOf, startOf } from '../../core/days';
import { type Call, Refusal, signInAgain } from '../../core/http';
import { settings } from '../../core/settings';
import { ownColumns, type Sql, selected, sql } from '../../core/sql';
import { noticeIsDone } from '../../notifications/notify';
import { identity, isCaller } from '../people';

/** SQL that is true for a host `h` who still leads. */
export const stillHosts = sql`(h.status <> 'blocked' and h.role = any(${[...leaderRoles, ...adminRoles]}::text[]))`;

/** SQL that is true for the members `m` whom a session `s` of the host `h` is for: nobody once the host leads no more. */
const isFor = sql`(m.id <> h.id and m.status <> 'blocked' and ${stillHosts} and case s.type
  when '1-on-1' then m.id = s.invited_id
  when 'Leg Call' then m.legs[array_position(m.upline, h.id)] = s.leg
  else h.role = any(${adminRoles}::text[]) or m.upline @> array[h.id] end)`;

/** SQL for the sessions `s` that a member `m` may join: their own, those for them, and those where they are `p` already. */
export const mayJoin = sql`(s.host_id = m.id or case when p.id is null then ${isFor} else not p.kicked end)`;

/** SQL for a session `s` of the host `h`, as the app reads it everywhere. */
export const sessionFields = selected<LiveSession>({
  ...ownColumns('s', ['id', 'status', 'type', 'topic', 'host_id', 'pinned', 'cta']),
  video_mode: sql`case when s.youtube_id is null then 'qvl' else 'youtube' end`,
  youtube_id: sql`coalesce(s.youtube_id, '')`,
  host_name: sql`h.full_name`,
  scheduled_at: sql`to_char(s.scheduled_at at time zone 'Africa/Addis_Ababa', 'YYYY-MM-DD HH24:MI:SS')`,
});

/** SQL for whether somebody is in the room: phones ask every three seconds, and their moments are noted now and then. */
export const isHere = sql`coalesce(p.seen_at > now() - interval '30 seconds', false)`;

/** SQL for the name of a person `p` whose member `m` is joined, if there is one. */
export const nameOf = sql`coalesce(m.full_name, p.guest_name)`;

/** Nobody mistakes one of these signs for another. */
const signs = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
/** For an invitation: people also read it out and type it. */
export const newCode = (): string => Array.from(randomBytes(7), (byte) => signs[byte % signs.length]).join('');

/** The link with which somebody brings guests. A leg's meeting has none. */
export const inviteLink = (site: string, { type, code }: Row): string =>
  type !== 'Leg Call' && code ? `${site}/live/?code=${code}` : '';

/** Who is in the room, and whom it is over for, need not be told of it any more. */
export async function noticesAreDone(db: Connection, members: number | number[], session: number): Promise<void> {
  for (const type of ['live', 'live_call']) await noticeIsDone(db, members, { type, link_id: session });
}

/** Somebody in a session, and the session itself. */
export interface Place {
  session: LiveSession;
  person_id: number;
  /** In the media room: "u5" for a member, "g12" for a guest. */
  identity: string;
  name: string;
  is_host: boolean;
  code: string | null;
  on_stage: boolean;
  hand: boolean;
  interested: boolean;
  kicked: boolean;
  seen_at: string | null;
}

export const refusals = {
  question: { am: 'ጥያቄ ያስገቡ', en: 'Enter a question', om: 'Gaaffii galchi', ti: 'ሕቶ ኣእትዉ' },
  notFound: {
    am: 'ይህ ላይቭ አልተገኘም።',
    en: 'This live was not found.',
    om: 'Live kun hin argamne.',
    ti: 'እዚ ላይቭ ኣይተረኽበን።',
  },
  kicked: shared.removedFromLive,
  over: shared.liveEnded,
  notHost: {
    am: 'ይህን ማድረግ የሚችሉት አዘጋጁ ብቻ ናቸው።',
    en: 'Only the host can do this.',
    om: "Kana gochuu kan danda'u qopheessaa qofa.",
    ti: 'ነዚ ክገብሩ ዝኽእሉ እቲ ኣዳላዊ ጥራይ እዮም።',
  },
};
export const notFound = () => new Refusal(404, refusals.notFound);

/** For what people do in a room. Guests count one by one: thousands of phones may share an address. */
export const often = {
  open: true,
  limit: [
    { times: 20_000, minutes: 10 },
    { times: 1000, minutes: 10, by: ({ from, tokenHash }: Call) => tokenHash?.toString('hex') ?? from },
  ],
};

const placesOf = (which: Sql): Sql => sql`
  select to_jsonb(s) as session, p.id as person_id, ${identity} as identity,
    ${nameOf} as name, p.member_id is not distinct from s.host_id as is_host, p.code, p.on_stage,
    p.hand_at is not null as hand, p.interested, p.kicked or m.status is not distinct from 'blocked' as kicked, p.seen_at
  from live_people p left join members m on m.id = p.member_id
  join lateral (
    select ${sessionFields} from live_sessions s join members h on h.id = s.host_id where s.id = p.session_id) s on true
  where ${which}`;

/** Where the caller, a member or a guest, stands in a session that they have joined. */
export async function placeOf(call: Pick<Call, 'db' | 'me' | 'tokenHash'>, id: number) {
  const place = await call.db.row(placesOf(sql`p.session_id = ${id} and ${isCaller(call)}`));
  if (place) return place as Place;
  throw call.me.id ? notFound() : new Refusal(401, signInAgain);
}

/** The same for what changes something in the room, which is held until the call is done. */
export async function heldPlace(call: Pick<Call, 'db' | 'me' | 'tokenHash'>, id: number): Promise<Place> {
  await call.db.rows(sql`select from live_sessions where id = ${id} for no key update`);
  const place = await placeOf(call, id);
  if (place.kicked) throw new Refusal(403, refusals.kicked);
  if (['ended', 'cancelled'].includes(place.session.status)) throw new Refusal(409, refusals.over);
  return place;
}

export async function heldAsHost(call: Pick<Call, 'db' | 'me' | 'tokenHash'>, id: number): Promise<Place> {
  const place = await heldPlace(call, id);
  if (!place.is_host) throw new Refusal(403, refusals.notHost);
  return place;
}

/** Somebody else in the room, whom the host brings on stage or removes. */
export async function personIn(db: Connection, { session }: Place, id: number): Promise<Place> {
  const person = await db.row(placesOf(sql`p.session_id = ${session.id} and p.id = ${id}`));
  if (!person || person.is_host) throw notFound();
  return person as Place;
}

/**
 * Whether somebody may be in the session's media room just now, and as what. Before the start it is the host's alone.
 * Undefined for who may not.
 */
export function mediaRights({ session, is_host, on_stage, kicked }: Place): { publish: boolean } | undefined {
  const isOpen = session.status === 'live' || (session.status === 'scheduled' && is_host);
  return isOpen && !kicked && session.video_mode !== 'youtube' ? { publish: on_stage } : undefined;
}

export const placeInMedia = async (db: Connection, id: number, who: string): Promise<Place | undefined> =>
  (await db.row(placesOf(sql`p.session_id = ${id} and ${identity} = ${who}`))) as Place | undefined;

/** The media minutes of this month, where they are limited: those of all people in all sessions together. */
export async function quota(db: Connection): Promise<{ used_min: number; free_min: number; pct: number } | null> {
  const free = settings.liveMinutes;
  if (!free) return null;
  const row = await db.row(sql`
    select coalesce(ceil(sum(p.media_seconds) / 60), 0)::int as used
    from live_sessions s join live_people p on p.session_id = s.id
    where s.scheduled_at >= ${startOf(firstDayOf('month'))}`);
  return { used_min: row?.used, free_min: free, pct: Math.min(100, Math.round((row?.used * 100) / free)) };
}
