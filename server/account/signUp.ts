import { isEmail } from '../../common/account/accountRules';
import { type profileFields, signUpFields } from '../../common/account/profile';
import type { FieldsOf } from '../../common/fields';
import { legLetter, legOfLetter } from '../../common/network/legWords';
import { isPhone, normalizePhone, phoneMatchKey } from '../../common/phones';
import * as shared from '../../common/sharedWords';
import { inEach } from '../../common/words';
import { crowd } from '../core/crowds';
import type { Connection } from '../core/database';
import { recordIn, type Sent, textIn, wrongField } from '../core/fields';
import { answerCall, post, Refusal, site } from '../core/http';
import { addMember } from '../core/members';
import { hashPassword } from '../core/passwords';
import { sql } from '../core/sql';
import { legName } from '../network/legs';
import { notifyOfStranger, storeNotice } from '../notifications/notify';
import { agreementsFor } from './agreements';
import { confirmedPasswordIn } from './passwords';
import { changesIn, refuseTaken } from './profile';

const unknownCode = {
  am: 'ይህ የሪፈራል ኮድ አልተገኘም። የጋበዘዎትን ሰው ይጠይቁ።',
  en: 'This referral code was not found. Ask the person who invited you.',
  om: 'Koodiin riferaalaa kun hin argamne. Nama si affeere gaafadhu.',
  ti: 'እዚ ሪፈራል ኮድ ኣይተረኽበን። ነቲ ዝዓደመኩም ሰብ ሕተቱ።',
};
const missing = shared.required;
const wrongEmail = shared.enterEmail;
const wrongPhone = shared.enterPhone;
const joined = {
  am: '🎉 {name} ቡድንዎን ተቀላቅለዋል',
  en: '🎉 {name} has joined your team',
  om: '🎉 {name} garee keetti makamaniiru',
  ti: '🎉 {name} ናብ ጉጅለኹም ተጸንቢሮም',
};
const greet = {
  am: '{leg}። ይደውሉና እንኳን ደህና መጡ ይበሉ።',
  en: '{leg}. Call and say welcome.',
  om: '{leg}. Bilbiliitii baga nagaan dhufte jedhi.',
  ti: '{leg}። ደውሉ እሞ እንቋዕ ብደሓን መጻእኩም በሉ።',
};

const codeIn = (body: Sent) => textIn(body, 'referral_code', 40).toUpperCase().split('-');

/**
 * Where a code leads: it is its owner's, and after a hyphen stands the letter of the leg that the newcomer joins as an
 * IBO. Without one they become a trainee, as do all whom a trainee invites.
 */
async function invitationIn(db: Connection, body: Sent) {
  const [own, letter = ''] = codeIn(body);
  const leg = letter ? legOfLetter(letter) : 5;
  const sponsor = await db.row(sql`
    select m.id, m.full_name, m.role,
      (select json_object_agg(leg, team_name) from leg_settings where member_id = m.id) as names
    from members m where m.referral_code = ${own ?? ''} and m.status = 'active'`);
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

function newcomerIn(body: Sent): FieldsOf<typeof profileFields> & { email: string; gender: string } {
  const { username, gender, ...sent } = recordIn(body, signUpFields);
  const {
    full_name = '',
    country = '',
    handle = '',
  } = changesIn({
    full_name: sent.full_name,
    country: sent.country,
    handle: username,
  });
  const email = sent.email.toLowerCase();
  if (!isEmail(email)) throw wrongField('email', wrongEmail);
  const phone = normalizePhone(sent.phone);
  if (!isPhone(phone)) throw wrongField('phone', wrongPhone);
  const { city } = sent;
  if (!city) throw wrongField('city', missing);
  return { full_name, country, handle, email, phone, city, gender };
}

const firstTraining = {
  am: '🎓 የመጀመሪያ ስልጠናዎ ዝግጁ ነው',
  en: '🎓 Your first training is ready',
  om: "🎓 Leenjiin kee inni jalqabaa qophaa'eera",
  ti: '🎓 ናይ መጀመርታ ስልጠናኹም ድሉው እዩ',
};

/** Sponsor, leg and role follow from the code alone. The newcomer signs in with what was sent here. */
post<{ newcomer: ReturnType<typeof newcomerIn>; password: string }>(
  '/v1/auth/signup_submit.php',
  async (call) => {
    const { db, body, language, prepared } = call;
    const { newcomer, password } = prepared;
    const { sponsor, leg, role, name } = await invitationIn(db, body);
    const id = await refuseTaken(addMember(db, { ...newcomer, password, role, sponsor_id: sponsor.id, leg }));
    await db.rows(sql`update members set application_status = 'approved', language = ${language} where id = ${id}`);
    await notifyOfStranger(call, sponsor.id, {
      type: 'new_member',
      title: joined,
      message: greet,
      values: { name: newcomer.full_name, leg: name },
      link_type: role === 'trainee' ? 'trainee' : 'new_member',
      link_id: id,
      icon: 'person_add',
    });
    // For trainees this is the way into the academy.
    await storeNotice(db, id, { type: 'academy', title: firstTraining, link_type: 'academy' });
    // A member may be helping a friend; a session that has long ended says nothing.
    return { success: true, signed_in: call.me.id > 0 };
  },
  {
    open: true,
    limit: [
      ...crowd(60),
      { times: 600, minutes: 24 * 60, after: 'done', by: ({ from }) => from },
      // By place too, so that no stranger closes a sponsor's door to everybody else.
      { times: 200, minutes: 24 * 60, after: 'done', by: ({ from, body }) => `${from} ${codeIn(body)[0]}` },
    ],
    async prepare({ db, body }) {
      await invitationIn(db, body);
      const newcomer = newcomerIn(body);
      const known = `${newcomer.full_name} ${newcomer.handle} ${newcomer.email} ${phoneMatchKey(newcomer.phone)}`;
      return { newcomer, password: await hashPassword(confirmedPasswordIn(body, 'password', known)) };
    },
  },
);

/** Here apps look for it that know the site's root only, and for the reason of a refusal in `error`. */
site((server, database) => {
  server.post('/signup_submit.php', (request, reply) =>
    answerCall(database, 'POST /v1/auth/signup_submit.php', request, reply),
  );
});
