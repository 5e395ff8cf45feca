import { isEmail, type profileRules } from '../../common/account/accountRules';
import { signUpFields } from '../../common/account/profile';
import { legLetter, legOfLetter } from '../../common/network/legWords';
import { isPhone, normalizePhone, phoneMatchKey } from '../../common/phones';
import * as shared from '../../common/sharedWords';
import { inEach, type Readable } from '../../common/words';
import { crowd, waitForTurn } from '../core/crowds';
import type { Connection, Row } from '../core/database';
import { allOf, idIn, oneOfIn, type Sent, textIn, wrongField } from '../core/fields';
import { answerCall, type Call, post, Refusal, site } from '../core/http';
import { addMember, lockTree } from '../core/members';
import { hashPassword, isPassword } from '../core/passwords';
import { sql } from '../core/sql';
import { unnumbered, writtenWith } from '../core/writtenOnce';
import { legName } from '../network/legs';
import { moveBranch } from '../network/placing';
import { setFirstRank } from '../network/rankRequests';
import { notifyOfStranger, storeNotice } from '../notifications/notify';
import { joinAsProspect } from '../prospects/joining';
import { agreementsFor } from './agreements';
import { confirmedPasswordIn } from './passwords';
import { changeMember, changesIn, refuseAllTaken, refuseTaken, takenOf } from './profile';
import { rememberPhone } from './session';

const unknownCode = {
  am: 'ይህ የሪፈራል ኮድ አልተገኘም። የጋበዘዎትን ሰው ይጠይቁ።',
  en: 'This referral code was not found. Ask the person who invited you.',
  om: 'Koodiin riferaalaa kun hin argamne. Nama si affeere gaafadhu.',
  ti: 'እዚ ሪፈራል ኮድ ኣይተረኽበን። ነቲ ዝዓደመኩም ሰብ ሕተቱ።',
};
const joined = {
  am: '🎉 ቡድንዎን ተቀላቅለዋል፦ {name}',
  en: '🎉 New in your team: {name}',
  om: '🎉 Garee keetti makamaniiru: {name}',
  ti: '🎉 ናብ ጉጅለኹም ተጸንቢሮም፦ {name}',
};
const greet = {
  am: '{leg}። ይደውሉና እንኳን ደህና መጡ ይበሉ።',
  en: '{leg}. Call to welcome them.',
  om: '{leg}. Bilbiliitii baga nagaan dhufte jedhi.',
  ti: '{leg}። ደውሉ እሞ እንቋዕ ብደሓን መጻእኩም በሉ።',
};

/**
 * Whose invitation it is, and into which leg, however the code was typed: among other words, without its hyphen, with a
 * blank or a long dash, with letters that look like its digits. A link of the member's will do, too.
 */
function codeIn(body: Sent) {
  const text = textIn(body, 'referral_code', 2000).toUpperCase();
  const [, whole, letter] =
    /(?<![\w/.-])([\dA-FOIL]{8})(?:(?:[^A-Z\d.,!?\n]|LEG)*([A-Z]))?(?![A-Z\d])/.exec(text) ?? [];
  const [, handle, place = ''] = /\/[JU]\/([\w.-]*[\w-])(?:\/(\w+))?/.exec(text) ?? [];
  if (!whole && handle) return { handle: handle.toLowerCase(), leg: legOfLetter(place) || 5 };
  const signs = whole ? whole + (letter ?? '') : text.replace(/[^\p{L}\d]/gu, '');
  const code = signs.slice(0, 8).replaceAll('O', '0').replace(/[IL]/g, '1');
  return { code, leg: signs.length > 8 ? legOfLetter(signs.slice(8)) : 5 };
}

/**
 * Where a code leads: it is its owner's, and after a hyphen stands the letter of the leg that the newcomer joins as an
 * IBO. Without one they become a trainee, as do all whom a trainee invites.
 */
async function invitationIn(db: Connection, body: Sent) {
  const { handle, code, leg } = codeIn(body);
  const sponsor = await db.row(sql`
    select m.id, m.full_name, m.role,
      (select json_object_agg(leg, team_name) from leg_settings where member_id = m.id) as names
    from members m where m.status = 'active'
      and ${code ? sql`m.referral_code = ${code}` : sql`m.id = (select member_id from handles where handle = ${handle ?? ''})`}`);
  if (!sponsor || !leg) throw new Refusal(404, unknownCode, { referral_code: unknownCode });
  const place = sponsor.role === 'trainee' ? 5 : leg;
  const name = inEach((language) => [legName(place, '', language), sponsor.names?.[place]].filter(Boolean).join(' · '));
  return { sponsor, leg: place, name, role: place === 5 ? 'trainee' : 'ibo' };
}

post(
  '/v1/auth/referral_check.php',
  async ({ db, body, language }) => {
    const { sponsor, leg, role, name } = await invitationIn(db, body);
    return {
      success: true,
      data: {
        sponsor_name: sponsor.full_name,
        sponsor_role: sponsor.role,
        sponsor_leg: legLetter(leg),
        leg_name: name[language],
        role,
        agreements: await agreementsFor(db, role),
      },
    };
  },
  // At this pace nobody is found among four billion codes.
  { open: true, limit: crowd(3000) },
);

/** What the newcomer has filled in; they hear at once of all that is wrong with it. */
function newcomerIn(body: Sent) {
  const own = (field: keyof typeof profileRules, sent: string = field) =>
    changesIn({ [field]: body[sent] ?? '' })[field] ?? '';
  const written = (field: 'full_name' | 'username' | 'phone' | 'email' | 'city') =>
    textIn(body, field, signUpFields[field].longest);
  return allOf({
    full_name: () => own('full_name'),
    handle: () => own('handle', 'username'),
    phone() {
      const phone = normalizePhone(written('phone'));
      if (!isPhone(phone)) throw wrongField('phone', shared.enterPhone);
      return phone;
    },
    gender: () => oneOfIn(body, 'gender', signUpFields.gender.choices),
    email() {
      const email = written('email').toLowerCase();
      if (!isEmail(email)) throw wrongField('email', shared.enterEmail);
      return email;
    },
    country: () => own('country'),
    city() {
      const city = written('city');
      if (!city) throw wrongField('city', shared.required);
      return city;
    },
    rank: () => oneOfIn(body, 'rank', signUpFields.rank.choices, signUpFields.rank.otherwise),
    password() {
      const known = [written('full_name'), written('username'), written('email'), phoneMatchKey(written('phone'))];
      return confirmedPasswordIn(body, 'password', known.join(' '));
    },
  });
}

/** By what a member can be known, as it was sent. */
const reachIn = (body: Sent) => ({
  email: textIn(body, 'email', 200).toLowerCase(),
  phone: textIn(body, 'phone', 100),
  handle: textIn(body, 'username', 100).toLowerCase(),
});

const firstTraining = {
  am: '🎓 የመጀመሪያ ስልጠናዎ ዝግጁ ነው',
  en: '🎓 Your first training is ready',
  om: "🎓 Leenjiin kee inni jalqabaa qophaa'eera",
  ti: '🎓 ናይ መጀመርታ ስልጠናኹም ድሉው እዩ',
};

interface Prepared {
  newcomer: Omit<ReturnType<typeof newcomerIn>, 'password'>;
  password: string;
  /** The same form has already made this newcomer's account. */
  isTheirs: boolean;
}
const path = '/v1/auth/signup_submit.php';

/** A member may be helping a friend, and a session that has long ended says nothing. */
const answerTo = ({ me }: Pick<Call, 'me'>, id: number) => unnumbered(id, { success: true, signed_in: me.id > 0 });

/** A sponsor hears who is new below them, and in which leg. */
export const tellSponsor = (
  call: Pick<Call, 'db' | 'later'>,
  sponsor: number,
  { id, full_name, role }: Row,
  leg: Readable,
) =>
  notifyOfStranger(call, sponsor, {
    type: 'new_member',
    title: joined,
    message: greet,
    values: { name: full_name, leg },
    link_type: role === 'trainee' ? 'trainee' : 'new_member',
    link_id: id,
    icon: 'person_add',
  });

/** Sponsor, leg and role follow from the code alone. The newcomer signs in with what was sent here. */
async function signUp(call: Call<Prepared>) {
  const { db, body, language, prepared } = call;
  const { password } = prepared;
  const { rank, ...newcomer } = prepared.newcomer;
  const { sponsor, leg, role, name } = await invitationIn(db, body);
  await refuseAllTaken(db, 0, newcomer);
  const id = await refuseTaken(addMember(db, { ...newcomer, password, role, sponsor_id: sponsor.id, leg }));
  await db.rows(sql`update members set application_status = 'approved', language = ${language} where id = ${id}`);
  await rememberPhone(db, id, body);
  await joinAsProspect(call, id);
  await setFirstRank(call, id, rank);
  await tellSponsor(call, sponsor.id, { ...newcomer, id, role }, name);
  // For trainees this is the way into the academy.
  await storeNotice(db, id, { type: 'academy', title: firstTraining, link_type: 'academy' });
  return answerTo(call, id);
}

/**
 * The same form again, whose first answer was lost: the account takes the later words as long as nobody has signed in. For
 * the next one who signs up on this phone it is a sign-up like any other.
 */
async function signUpAgain(call: Call<Prepared>) {
  const { db, me, body, prepared } = call;
  const id = idIn(body, 'id');
  if (!prepared.isTheirs) return signUp(call);
  await lockTree(db);
  const before = await db.row(sql`select * from members where id = ${id} for update`);
  if (!before || before.last_login_at) return answerTo(call, id);
  await refuseAllTaken(db, id, prepared.newcomer);
  const { sponsor, leg, role, name } = await invitationIn(db, body);
  const isMoved = sponsor.id !== before.sponsor_id || leg !== before.leg;
  if (isMoved) await moveBranch(db, id, { sponsor: sponsor.id, leg });
  const { email, gender, rank, ...profile } = prepared.newcomer;
  await changeMember({ ...call, me: { ...me, id }, body: profile });
  await refuseTaken(db.rows(sql`update members set email = ${email}, gender = ${gender} where id = ${id}`));
  await setFirstRank(call, id, rank);
  if (!isMoved && profile.full_name === before.full_name) return answerTo(call, id);
  await db.rows(sql`update members set role = ${role} where id = ${id}`);
  await db.rows(sql`
    delete from notifications where member_id = ${before.sponsor_id} and type = 'new_member' and link_id = ${id}`);
  await tellSponsor(call, sponsor.id, { ...profile, id, role }, name);
  return answerTo(call, id);
}

/** A whole mobile network may share one address: after many in a day, the next ones come in slowly. */
const newcomersWait = ({ from, whenGone }: Call) =>
  waitForTurn(from, { at: `newcomers ${from}`, seconds: 10, whenGone });

post<Prepared>(path, signUp, {
  open: true,
  limit: [
    ...crowd(60),
    // Newcomers need to read what is taken, by which others could find out who is a member: so that is soon told slowly.
    {
      times: 20,
      minutes: 60,
      after: 'refused',
      by: ({ from }) => from,
      unless: async ({ db, body, from, whenGone }) =>
        !(await takenOf(db, 0, reachIn(body))).length ||
        waitForTurn(from, { at: `taken ${from}`, seconds: 5, whenGone }),
    },
    { times: 600, minutes: 24 * 60, after: 'done', by: ({ from }) => from, unless: newcomersWait },
    // By place too, so that no stranger closes a sponsor's door to everybody else.
    {
      times: 200,
      minutes: 24 * 60,
      after: 'done',
      by({ from, body }) {
        const { code, handle } = codeIn(body);
        return `${from} ${code ?? handle}`;
      },
      unless: newcomersWait,
    },
  ],
  makes: { id: ({ id }) => id, change: signUpAgain },
  async prepare({ db, me, body }) {
    await invitationIn(db, body);
    const { password, ...newcomer } = newcomerIn(body);
    // People in a queue are often given the same first password, but none of these.
    const made = await db.row(sql`
      select password from members where id = ${await writtenWith(db, me, path, body)} and (email = ${newcomer.email}
        or phone_key = ${phoneMatchKey(newcomer.phone)} or handle = ${newcomer.handle})`);
    const isTheirs = made !== undefined && (await isPassword(password, made.password));
    return { newcomer, password: isTheirs ? made.password : await hashPassword(password), isTheirs };
  },
});

/** Here apps look for it that know the site's root only, and for the reason of a refusal in `error`. */
site((server, database) => {
  server.post('/signup_submit.php', (request, reply) =>
    answerCall(database, 'POST /v1/auth/signup_submit.php', request, reply),
  );
});
