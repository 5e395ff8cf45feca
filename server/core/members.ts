import { randomBytes } from 'node:crypto';
import type { OwnAccount } from '../../common/account/userProfile';
import { leaderRoles, seesEverybody } from '../../common/leaders';
import type { Me } from './call';
import type { Connection, Row } from './database';
import { Refusal } from './refusal';
import { settings } from './settings';
import { type Sql, sql } from './sql';

/** Signs a member out everywhere, except where `tokenHash` is in use. */
export async function endSessions(db: Connection, memberId: number, tokenHash?: Buffer): Promise<void> {
  await db.rows(sql`
    delete from sessions where member_id = ${memberId} and token_hash is distinct from ${tokenHash ?? null}::bytea`);
}

/** Fields of a new member; the place in the tree follows from the sponsor. */
export interface NewMember {
  full_name: string;
  email: string;
  /** Hashed. */
  password: string;
  role: string;
  sponsor_id?: number | undefined;
  leg?: number | undefined;
  phone?: string;
  handle?: string | undefined;
  country?: string;
  city?: string;
  gender?: string;
  profile_photo?: string | null;
  email_verified?: boolean;
  created_at?: string;
}

/**
 * Keeps others from changing the tree until this transaction ends. Taken before reading a place in it to which members
 * are then added or moved.
 */
export const lockTree = (db: Connection) => db.rows(sql`select pg_advisory_xact_lock(3)`);

/** Adds a member below the sponsor; without a leg they stand in the hub until the sponsor places them. */
export async function addMember(db: Connection, member: NewMember): Promise<number> {
  await lockTree(db);
  const leg = member.sponsor_id ? (member.leg ?? 5) : null;
  const row = await db.row(sql`
    insert into members (full_name, email, password, role, phone, handle, referral_code, country, city, gender,
      profile_photo, email_verified, created_at, sponsor_id, leg, upline, legs)
    select ${member.full_name}, ${member.email.toLowerCase()}, ${member.password}, ${member.role}, ${member.phone ?? ''},
      ${member.handle ?? null}, ${randomBytes(4).toString('hex').toUpperCase()}, ${member.country ?? 'Ethiopia'},
      ${member.city ?? null}, ${member.gender ?? null}, ${member.profile_photo ?? null}, ${member.email_verified ?? false},
      coalesce(${member.created_at ?? null}::timestamptz, now()), s.id, ${leg}::int,
      case when s.id is null then '{}' else s.upline || s.id end,
      case when s.id is null then '{}' else s.legs || ${leg}::int end
    from (select 1) one left join members s on s.id = ${member.sponsor_id ?? null}::int
    returning id`);
  return row?.id;
}

/**
 * Whose link this is, blocked members included. It ends in a handle that they have or once had; by numbers, everybody
 * could be counted through.
 */
export async function anyoneOfLink(db: Connection, name: string): Promise<Row | undefined> {
  if (!/^[\w.-]{1,60}$/.test(name)) return undefined;
  return db.row(
    sql`select * from members where id = (select member_id from handles where handle = ${name.toLowerCase()})`,
  );
}

/** Whose link this is; nobody's when the member is blocked. */
export async function memberOfLink(db: Connection, name: string): Promise<Row | undefined> {
  const member = await anyoneOfLink(db, name);
  return member?.status === 'blocked' ? undefined : member;
}

/** The signed-in member as the app reads it. */
export async function userOf(db: Connection, id: number): Promise<OwnAccount | undefined> {
  return db.row<OwnAccount>(sql`
    select id, full_name, email, phone, role, status, country, language, timezone, profile_photo, email_verified,
      last_login_at, created_at, application_status, business_id, handle, referral_code,
      ${settings.zentrovaUrl !== ''}::boolean as has_zentrova,
      (role <> 'trainee' and ibo_since > created_at and conduct_agreed_at is null
        and exists (select from agreements where kind = 'ibo')) as has_to_agree
    from members where id = ${id}`);
}

/** SQL that is true for members below this one in the tree; `m` names the members' table. */
export const isBelow = (id: number): Sql => sql`m.upline @> array[${id}::int]`;

/** SQL for the leg (1 to 4, or 5 for the hub) in which a member `m` stands under this one. */
export const legUnder = (id: number): Sql => sql`m.legs[array_position(m.upline, ${id}::int)]`;

/** SQL that is true for a member `l` who still leads: who doesn't, or is blocked, sells and coaches no more. */
export const stillLeads = sql`(l.status <> 'blocked' and l.role = any(${leaderRoles}::text[]))`;

/** SQL for the nearest leader above a member `m`. */
export const nearestLeader = sql`(
  select l.id from members l where l.id = any(m.upline) and l.role = 'leader' and l.status <> 'blocked'
  order by array_position(m.upline, l.id) desc limit 1)`;

/** SQL for who decides for a member `m` and answers them: the nearest active leader above, else the super admin. */
export const leaderInCharge = sql`coalesce(
  (select id from members where id = any (m.upline) and role = 'leader' and status = 'active'
    order by cardinality(upline) desc limit 1),
  (select id from members where role = 'super_admin' and status = 'active' order by id limit 1))`;

/** Who that is for one member. */
export const whoIsInCharge = (db: Connection, member: number): Promise<Row | undefined> =>
  db.row(sql`select * from members where id = (select ${leaderInCharge} from members m where m.id = ${member})`);

/** Who decides for the whole organisation. */
export const superAdmins = async (db: Connection): Promise<number[]> =>
  (await db.rows(sql`select id from members where role = 'super_admin' and status <> 'blocked'`)).map(({ id }) => id);

/** SQL that is true for the members whose figures this one may read: the own team, or everybody for administrators. */
export const mayRead = (me: Me): Sql => (seesEverybody(me) ? sql`true` : sql`(m.id = ${me.id} or ${isBelow(me.id)})`);

export const notYours = {
  am: 'ይህን ለማየት ፈቃድ የለዎትም።',
  en: 'You are not allowed to see this.',
  om: 'Kana ilaaluuf hayyama hin qabdu.',
  ti: 'ነዚ ንምርኣይ ፍቓድ የብልኩምን።',
};

export const notBelow = {
  am: 'ይህ አባል በቡድንዎ ውስጥ የለም።',
  en: 'This member is not in your team.',
  om: 'Miseensi kun garee kee keessa hin jiru.',
  ti: 'እዚ ኣባል ኣብ ጉጅለኹም የለን።',
};

/** The member of this id, if the caller may read it; refuses otherwise: the member may have been moved to another team. */
export async function memberInSight(db: Connection, me: Me, id: number): Promise<Row> {
  const found = await db.row(sql`select m.* from members m where m.id = ${id} and ${mayRead(me)}`);
  if (!found) throw new Refusal(403, notBelow);
  return found;
}
