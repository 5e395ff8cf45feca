/*
 * Gives a member a new email at an administrator's hand. The address is checked and stored first,
 * then the member's access is ended, and only then are the two mails queued, so a refused address
 * changes nothing and mails nobody. The member row passed in must still hold the old address.
 */
import { isEmail } from '../../common/account/accountRules';
import * as shared from '../../common/sharedWords';
import type { Row } from '../core/database';
import { wrongField } from '../core/fields';
import type { Call } from '../core/http';
import { sql } from '../core/sql';
import { notifyFromJob } from '../notifications/notify';
import { endAccess, mailTo } from './passwords';
import { refuseTaken } from './profile';

const mailToOld = {
  subject: {
    am: 'የአካውንትዎ ኢሜይል ተቀይሯል',
    en: 'The email of your account has been changed',
    om: 'Imeeyiliin herrega keetii jijjiirameera',
    ti: 'ኢመይል ኣካውንትኩም ተቐዪሩ',
  },
  text: {
    am: 'አስተዳዳሪ የQuorvella አካውንትዎን ኢሜይል ቀይሯል። ይህ አድራሻ ከእንግዲህ ለአካውንቱ አይሰራም፤ ከሁሉም ስልኮችም ወጥተዋል።\nእርስዎ ካልጠየቁት ወዲያውኑ ለሊደርዎ ይንገሩ።',
    en: 'An administrator has changed the email of your Quorvella account. This address no longer belongs to it, and every phone has been signed out.\nIf you did not ask for it, tell your leader at once.',
    om: 'Bulchaan imeeyilii herrega Quorvella keetii jijjiireera. Teessoon kun kana booda kan herregichaa miti; bilbila hunda irraas baateetta.\nYoo ati hin gaafanne battalumatti hogganaa keetti himi.',
    ti: 'ኣመሓዳሪ ኢመይል ናይ Quorvella ኣካውንትኩም ቀይሩ። እዚ ኣድራሻ ድሕሪ ሕጂ ናይቲ ኣካውንት ኣይኮነን፤ ካብ ኩሎም ስልክታት እውን ወጺእኩም ኣለኹም።\nንስኹም እንተዘይሓቲትኩምዎ ብቕጽበት ንመራሒኹም ንገሩ።',
  },
};
const mailToNew = {
  subject: {
    am: 'ይህ አሁን የአካውንትዎ ኢሜይል ነው',
    en: 'This is now the email of your account',
    om: 'Kun amma imeeyilii herrega keetii ti',
    ti: 'እዚ ሕጂ ኢመይል ኣካውንትኩም እዩ',
  },
  text: {
    am: 'አስተዳዳሪ ይህን አድራሻ የQuorvella አካውንትዎ ኢሜይል አድርጎታል። ከሁሉም ስልኮች ወጥተዋል፤ በዚህ ኢሜይልና በይለፍ ቃልዎ ይግቡ። የይለፍ ቃሉን ከረሱ በመግቢያው ገጽ አዲስ ያውጡ።',
    en: 'An administrator has made this address the email of your Quorvella account. Every phone has been signed out: log in with this email and your password. If you have forgotten the password, set a new one from the login page.',
    om: 'Bulchaan teessoo kana imeeyilii herrega Quorvella keetii godheera. Bilbila hunda irraa baateetta; imeeyilii kanaa fi jecha darbii keetiin seeni. Jecha darbii yoo dagatte fuula seensaa irraa haaraa baafadhu.',
    ti: 'ኣመሓዳሪ ነዚ ኣድራሻ ኢመይል ናይ Quorvella ኣካውንትኩም ገይርዎ። ካብ ኩሎም ስልክታት ወጺእኩም ኣለኹም፤ በዚ ኢመይልን መሕለፊ ቃልኩምን እተዉ። መሕለፊ ቃል እንተረሲዕኩም ካብ ገጽ መእተዊ ሓድሽ ኣውጽኡ።',
  },
};

/**
 * Goes to the administrator as a notification, not to the member; {email} is filled with the new
 * address.
 */
const notSent = {
  am: '✉️ ወደ {email} ኢሜይል መላክ አልተቻለም። አድራሻው ትክክል ነው?',
  en: '✉️ No mail could be sent to {email}. Is the address right?',
  om: '✉️ Imeeyiliin gara {email} ergamuu hin dandeenye. Teessichi sirriidhaa?',
  ti: '✉️ ናብ {email} ኢመይል ክለኣኽ ኣይተኻእለን። እቲ ኣድራሻ ቅኑዕ ድዩ?',
};

/**
 * For who can't get in because the address is mistyped. Whoever reads it can set a new password, so both addresses hear of
 * the change, and what was mailed to the old one opens nothing any more.
 */
export async function changeEmail({ db, me, later }: Pick<Call, 'db' | 'me' | 'later'>, member: Row, email: string) {
  if (!isEmail(email)) throw wrongField('email', shared.enterEmail);
  // The update itself runs within refuseTaken; if that throws, nothing below happens. The new
  // address counts as unverified, whatever the old one was. Only the language comes back, and both
  // mails are given it along with their address.
  const [changed] = await refuseTaken(
    db.rows(
      sql`update members set email = ${email}, email_verified = false where id = ${member.id} returning language`,
    ),
  );
  await endAccess(db, member.id);
  // The member row was read before the update and is not touched here, so its email is still the
  // old one. Whether this mail went out is not looked at.
  later(() => mailTo({ ...changed, email: member.email }, mailToOld));
  // Works with the database handed to the job, not with the db of the call. If mailTo reports
  // success there is nothing more to do; otherwise whoever made the change is told, since the
  // member can't be reached at that address.
  later(async (database) => {
    if (await mailTo({ ...changed, email }, mailToNew)) return;
    await notifyFromJob(database, me.id, { type: 'email', title: notSent, values: { email } });
  });
}
