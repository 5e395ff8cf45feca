import { dayOf } from '../../common/clock';
import { leaderRoles } from '../../common/leaders';
import { plainSpelling } from '../../common/letters';
import { legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import { normalizePhone, phoneMatchKey, soughtDigits } from '../../common/phones';
import { roleWords } from '../../common/roles';
import * as shared from '../../common/sharedWords';
import { filled, type Readable } from '../../common/words';
import { tellWhoExpects } from '../academy/coaching';
import { changeEmail } from '../account/emailChange';
import { changeMember as changeProfile } from '../account/profile';
import { tellSponsor } from '../account/signUp';
import { adminTable, ownPassword } from '../admin/tables';
import { words as common } from '../admin/words';
import { leaveCalls } from '../calls/call/call';
import type { Connection, Row } from '../core/database';
import { wrongField } from '../core/fields';
import { type Call, Refusal } from '../core/http';
import { endSessions, leaderInCharge, lockTree, notYours } from '../core/members';
import { passwordIn } from '../core/passwords';
import { hasText, spelledPlainly } from '../core/search';
import { html } from '../core/sitePage';
import { type Sql, sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { passOnOrders } from '../outreach/presentation/orders';
import { joinAsProspect } from '../prospects/joining';
import { openAppointment } from '../prospects/rules';
import { moveBranch } from './placing';
import { tellWhoHasRisen } from './ranks';

const words = {
  ...common,
  members: shared.members,
  phone: shared.phoneNumber,
  email: shared.email,
  role: { am: 'ሚና', en: 'Role', om: 'Gahee', ti: 'ግደ' },
  sponsor: { am: 'ስፖንሰር', en: 'Sponsor', om: 'Ispoonsara', ti: 'ስፖንሰር' },
  sponsorField: {
    am: 'ስፖንሰር (ሙሉ ስም፣ ስልክ፣ ኢሜይል፣ ኮድ ወይም የተጠቃሚ ስም)',
    en: 'Sponsor (full name, phone, email, code or username)',
    om: 'Ispoonsara (maqaa guutuu, bilbila, imeeyilii, koodii yookaan maqaa fayyadamaa)',
    ti: 'ስፖንሰር (ምሉእ ስም፣ ስልኪ፣ ኢመይል፣ ኮድ ወይ ስም ተጠቃሚ)',
  },
  leg: { am: 'ሌግ', en: 'Leg', om: 'Leg', ti: 'ሌግ' },
  blocked: { am: 'የታገደ', en: 'Blocked', om: 'Uggurame', ti: 'ዝተኣገደ' },
  password: {
    am: 'የራስዎ የይለፍ ቃል (ለአዲስ ኢሜይል ወይም ለአዲስ ሱፐር አድሚን)',
    en: 'Your own password (for a new email or a new super admin)',
    om: 'Jecha darbii kee (imeeyilii haaraa yookaan bulchaa olaanaa haaraaf)',
    ti: 'ናይ ገዛእ ርእስኹም መሕለፊ ቃል (ንሓድሽ ኢመይል ወይ ንሓድሽ ላዕለዋይ ኣመሓዳሪ)',
  },
  joined: { am: 'የተቀላቀሉበት', en: 'Joined', om: 'Guyyaa itti makame', ti: 'ዝተጸንበሩሉ' },
};
const refusals = {
  nobody: {
    am: 'በዚህ ስም፣ ስልክ፣ ኢሜይል ወይም ኮድ አባል አልተገኘም።',
    en: 'No member was found by this name, phone, email or code.',
    om: 'Maqaa, bilbila, imeeyilii yookaan koodii kanaan miseensi hin argamne.',
    ti: 'በዚ ስም፣ ስልኪ፣ ኢመይል ወይ ኮድ ኣባል ኣይተረኽበን።',
  },
  which: {
    am: 'የትኛው ነው? የተጠቃሚ ስሙን ያስገቡ፦ {names}',
    en: 'Who is meant? Enter the username: {names}',
    om: 'Kam jechuudha? Maqaa fayyadamaa galchi: {names}',
    ti: 'ኣየናይ እዩ? ስም ተጠቃሚ ኣእትዉ፦ {names}',
  },
  circle: {
    am: 'ይህ ስፖንሰር ራሱ በዚህ አባል ስር ነው።',
    en: 'This sponsor stands below the member.',
    om: 'Ispoonsarri kun miseensa kana jala jira.',
    ti: 'እዚ ስፖንሰር ባዕሉ ኣብ ትሕቲ እዚ ኣባል እዩ ዘሎ።',
  },
  leg: {
    am: 'ሌግ ይምረጡ።',
    en: 'Choose a leg.',
    om: 'Leg filadhu.',
    ti: 'ሌግ ምረጹ።',
  },
  password: {
    am: 'ኢሜይል ለመቀየር ወይም ሱፐር አድሚን ለማድረግ የራስዎን የይለፍ ቃል ያስገቡ።',
    en: 'To change an email or make a super admin, enter your own password.',
    om: 'Imeeyilii jijjiiruuf yookaan bulchaa olaanaa taasisuuf jecha darbii kee galchi.',
    ti: 'ኢመይል ንምቕያር ወይ ላዕለዋይ ኣመሓዳሪ ንምግባር ናይ ገዛእ ርእስኹም መሕለፊ ቃል ኣእትዉ።',
  },
  yourself: {
    am: 'የራስዎን ሚና ወይም ኢሜይል መቀየር ወይም ራስዎን ማገድ አይችሉም። ሌላ ሱፐር አድሚን ይጠይቁ።',
    en: 'You cannot change your own role or email, or block yourself. Ask another super admin.',
    om: 'Gahee yookaan imeeyilii kee jijjiiruu, yookaan of ugguruu hin dandeessu. Bulchaa olaanaa biraa gaafadhu.',
    ti: 'ናይ ገዛእ ርእስኹም ግደ ወይ ኢመይል ክትቅይሩ ወይ ንርእስኹም ክትእግዱ ኣይትኽእሉን። ካልእ ላዕለዋይ ኣመሓዳሪ ሕተቱ።',
  },
};
const newSuperAdmin = {
  am: '🔑 {admin} {name}ን ሱፐር አድሚን አድርገዋል',
  en: '🔑 {admin} has made {name} a super admin',
  om: '🔑 {admin} {name} bulchaa olaanaa taasisaniiru',
  ti: '🔑 {admin} ን{name} ላዕለዋይ ኣመሓዳሪ ገይሮምዎም',
};
const newEmail = {
  am: '🔑 {admin} የ{name}ን ኢሜይል ቀይረዋል',
  en: '🔑 {admin} has changed the email of {name}',
  om: '🔑 {admin} imeeyilii {name} jijjiiraniiru',
  ti: '🔑 {admin} ኢመይል ናይ {name} ቀይሮም',
};
const newRole = {
  am: '🎉 እንኳን ደስ አለዎት! አዲሱ ሚናዎ፦ {role}',
  en: '🎉 Congratulations! Your new role: {role}',
  om: '🎉 Baga gammaddan! Gahee kee haaraa: {role}',
  ti: '🎉 እንቋዕ ደስ በለኩም! ሓድሽ ግደኹም፦ {role}',
};

const otherSponsor = {
  am: '👤 አዲስ ስፖንሰር አለዎት፦ {sponsor}',
  en: '👤 You have a new sponsor: {sponsor}',
  om: '👤 Ispoonsara haaraa qabda: {sponsor}',
  ti: '👤 ሓድሽ ስፖንሰር ኣለኩም፦ {sponsor}',
};
const hasLeft = {
  am: '👤 {name} አሁን ሌላ ስፖንሰር አላቸው',
  en: '👤 {name} now has another sponsor',
  om: '👤 {name} amma ispoonsara biraa qabu',
  ti: '👤 {name} ሕጂ ካልእ ስፖንሰር ኣለዎም',
};

const closed = {
  am: '🔒 የ{name} አካውንት ተዘግቷል',
  en: '🔒 The account of {name} is closed',
  om: '🔒 Herregni {name} cufameera',
  ti: '🔒 ኣካውንት {name} ተዓጽዩ',
};
const whoWaits = {
  am: 'ከእርሳቸው ጋር ቀጠሮ ያላቸውን ይመልከቱ።',
  en: 'See who has an appointment with them.',
  om: 'Namoota isaan waliin beellama qaban ilaali.',
  ti: 'ምስኦም ቆጸራ ዘለዎም ርኣዩ።',
};

const roles = Object.keys(roleWords);
const legs: Record<string, Readable> = Object.fromEntries(
  [1, 2, 3, 4].map((leg) => [leg, filled(legWords, { letter: legLetter(leg) })]),
);

/** SQL that tells a member `m` from all others, also from one of the same name and number. */
const named = sql`concat_ws(' · ', m.full_name, coalesce(nullif(m.phone, ''), m.email), '@' || m.handle)`;

/** Those who are called this, as an administrator types it or has copied it from the list. */
async function membersCalled(db: Connection, text: string): Promise<Row[]> {
  const name = text.split(' · ').at(-1)?.trim().toLowerCase() ?? '';
  const phone = soughtDigits(name) && phoneMatchKey(name);
  const exact = await findMembers(
    db,
    sql`m.email = ${name} or m.referral_code = ${name.toUpperCase()} or m.phone_key = nullif(${phone}, '')
      or m.id = (select member_id from handles where handle = ${name.replace(/^@/, '')})`,
  );
  return exact.length ? exact : findMembers(db, sql`${spelledPlainly(sql`m.full_name`)} = ${plainSpelling(name)}`);
}
const findMembers = (db: Connection, which: Sql) =>
  db.rows(sql`select m.id, m.role, m.upline, ${named} as named from members m where ${which} order by m.id limit 6`);

async function memberMeant(db: Connection, text: string): Promise<Row> {
  const found = await membersCalled(db, text);
  if (found.length === 1) return found[0] as Row;
  const similar = found.length ? found : await findMembers(db, hasText(sql`m.full_name`, text));
  const names = similar.map((each) => each.named).join('; ');
  throw wrongField('sponsor', names ? filled(refusals.which, { names }) : refusals.nobody);
}

async function asListed(db: Connection, text: string): Promise<string> {
  const found = await membersCalled(db, text);
  return found.length === 1 ? found[0]?.named : text;
}

/** Where the member is to stand: a sponsor and the leg there. Trainees, and all whom a trainee has brought, are in the hub. */
async function placeFor(db: Connection, id: number, sponsorId: number | null, role: string, leg: number | null) {
  const sponsor = await db.row(sql`select id, role, upline from members where id = ${sponsorId}::int`);
  if (!sponsor) return { sponsor: null, leg: null };
  if (sponsor.id === id || sponsor.upline.includes(id)) throw wrongField('sponsor', refusals.circle);
  if (sponsor.role === 'trainee') return { sponsor: sponsor.id, leg: 5 };
  if (!leg && role !== 'trainee') throw wrongField('leg', refusals.leg);
  return { sponsor: sponsor.id, leg: leg ?? 5 };
}

/** Who has got another sponsor, and both sponsors, hear of it. */
async function tellOfMove(call: Call, member: Row, from: number | null, { sponsor, leg }: Row): Promise<void> {
  const above = await call.db.row(sql`select full_name from members where id = ${sponsor}`);
  if (!above) return;
  const about = { type: 'sponsor', values: { name: member.full_name, sponsor: above.full_name }, icon: 'person_add' };
  await notify(call, member.id, { ...about, title: otherSponsor });
  if (from) await notify(call, from, { ...about, title: hasLeft });
  await tellSponsor(call, sponsor, member, legs[leg] ?? traineeHubWords);
}

/** Strangers may have appointments with who was blocked: the leader above finds them among the member's prospects. */
async function tellOfBlocked(call: Call, { id, full_name }: Row): Promise<void> {
  const above = await call.db.row(sql`
    select ${leaderInCharge} as id, exists (
      select from prospects p where p.owner_id = m.id and ${openAppointment} and p.next_at > now()) as is_expected
    from members m where m.id = ${id}`);
  await notify(call, above?.id ?? [], {
    type: 'blocked',
    title: closed,
    message: above?.is_expected ? whoWaits : '',
    values: { name: full_name },
    link_type: 'new_member',
    link_id: id,
    icon: 'event',
  });
}

/** By either, somebody could take the whole organisation: an open browser is not enough for it, and the others hear of it. */
async function guardAccess(
  call: Call,
  { id, full_name, ...before }: Row,
  { role, blocked, email }: Row,
): Promise<void> {
  const { db, me, body } = call;
  const isSuper = (member: Row) => member.role === 'super_admin' && !member.blocked;
  const changes = [
    ...(isSuper({ role, blocked }) && !isSuper(before) ? [newSuperAdmin] : []),
    ...(email !== before.email ? [newEmail] : []),
  ];
  if (!changes.length) return;
  if (!passwordIn(body, ownPassword)) throw wrongField(ownPassword, refusals.password);
  const others = await db.rows(sql`select id from members where role = 'super_admin' and id not in (${me.id}, ${id})`);
  const about = { type: 'access', values: { admin: me.full_name, name: full_name } };
  const told = others.map((other) => other.id);
  for (const title of changes) await notify(call, told, { ...about, title });
}

/** The table's own lock lets one change in at a time, so the last super admin, who can't be the one who calls, stays. */
async function changeMember(call: Call, before: Row, values: Row): Promise<void> {
  const { db, me, later } = call;
  const { id } = before;
  // Another super admin may have taken the caller's own rights a moment ago.
  if (!(await db.row(sql`select from members where id = ${me.id} and role = 'super_admin' and status <> 'blocked'`)))
    throw new Refusal(403, notYours);
  const { role, blocked, email } = values;
  // Whoever finds a super admin's phone open would keep the account by its e-mail.
  if (id === me.id && (role !== before.role || blocked || email !== before.email))
    throw wrongField('role', refusals.yourself);

  await guardAccess(call, before, values);

  const now = { sponsor: before.sponsor_id, leg: before.leg_number };
  const sponsor =
    values.sponsor === before.sponsor
      ? now.sponsor
      : values.sponsor
        ? (await memberMeant(db, values.sponsor)).id
        : null;
  const leg = values.leg ? Number(values.leg) : null;
  // Somebody may have taken another's number, who then can't sign up.
  const isNewPhone = values.phone !== before.phone;
  if (isNewPhone) await changeProfile({ ...call, me: { ...me, id }, body: { phone: values.phone } });
  if (email !== before.email) await changeEmail(call, before, email);
  const isMoved = sponsor !== now.sponsor || leg !== before.leg;
  const place = isMoved || role !== before.role ? await placeFor(db, id, sponsor, role, leg) : now;
  if (place.sponsor !== now.sponsor || place.leg !== now.leg) await moveBranch(db, id, place);
  if (role !== before.role || blocked !== before.blocked)
    await db.rows(sql`
      update members set role = ${role},
        status = case when ${blocked} then 'blocked' when status = 'blocked' then 'active' else status end
      where id = ${id}`);
  if (place.sponsor !== now.sponsor) {
    await joinAsProspect(call, id);
    await tellOfMove(call, { ...before, role }, now.sponsor, place);
  }
  if (blocked && !before.blocked) {
    await leaveCalls(call, id);
    await endSessions(db, id);
    await passOnOrders(db, id);
    await tellOfBlocked(call, before);
  }
  const [led, leads] = [before, values].map((each) => !each.blocked && leaderRoles.includes(each.role));
  if (led && !leads) await tellWhoExpects(call, id);
  if (!blocked && roles.indexOf(role) > roles.indexOf(before.role))
    await notify(call, id, {
      type: 'role',
      title: newRole,
      values: { role: roleWords[role as keyof typeof roleWords] },
      icon: 'verified',
      openly: true,
    });
  await tellWhoHasRisen(call);

  const changes = [
    ['role', before.role, role],
    ['sponsor', now.sponsor, place.sponsor],
    ['leg', now.leg, place.leg],
    ['blocked', before.blocked, blocked],
  ].flatMap(([what, was, is]) => (was === is ? [] : [`${what} ${was ?? 'none'} → ${is ?? 'none'}`]));
  if (isNewPhone) changes.push('phone');
  if (email !== before.email) changes.push(`email ${before.email} → ${email}`);
  if (changes.length) later(async () => console.log(`Member ${me.id} has changed member ${id}: ${changes.join(', ')}`));
}

adminTable('members', {
  title: words.members,
  first: true,
  fields: {
    role: { label: words.role, type: 'choice', choices: roleWords, required: true },
    sponsor: { label: words.sponsorField, type: 'text', longest: 300, read: asListed },
    leg: { label: words.leg, type: 'choice', choices: legs },
    phone: { label: words.phone, type: 'text', read: (_, typed) => normalizePhone(typed) || typed },
    email: { label: words.email, type: 'text', required: true, read: (_, typed) => typed.toLowerCase() },
    blocked: { label: words.blocked, type: 'flag' },
  },
  together: ['sponsor', 'leg'],
  columns: {
    full_name: words.name,
    phone: true,
    email: true,
    role: true,
    sponsor: words.sponsor,
    leg: true,
    blocked: true,
  },
  rows: () => sql`
    select b.id, b.full_name, b.phone, b.phone_key, b.email, b.handle, b.created_at, b.role, b.sponsor_id,
      coalesce(s.named, '') as sponsor, b.leg as leg_number, nullif(b.leg, 5) as leg, b.status = 'blocked' as blocked
    from members b left join (select m.id, ${named} as named from members m) s on s.id = b.sponsor_id order by b.id desc`,
  found: (search) => {
    const digits = soughtDigits(search).slice(-9);
    return sql`(${hasText(sql`concat_ws(' ', row.full_name, row.email, '@' || row.handle)`, search)}
      or ${digits !== ''} and strpos(row.phone_key, ${digits}) > 0)`;
  },
  details: async ({ language }, { full_name, phone, email, handle, created_at }) => html`
<h1>${full_name}</h1>
<p class="soft">${[phone, email, handle && `@${handle}`].filter(Boolean).join(' · ')}
${words.joined[language]}: ${dayOf(new Date(created_at))}</p>`,
  change: { hold: lockTree, store: changeMember, password: words.password },
});
