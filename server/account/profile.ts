/*
 * Changes a member's own details and photo. What was sent goes through `changesIn`, which tidies
 * and checks it, and `changeMember` then writes it in one update. Whether an email, phone or
 * handle is free is settled by the database while storing, and `refuseTaken` turns its error into
 * words for that field; `refuseAllTaken` looks beforehand, to name all of them at once. Photos go
 * their own way through `changePhoto`, because a file has to be kept and the old one dropped.
 */
import { profileRules } from '../../common/account/accountRules';
import { profileFields } from '../../common/account/profile';
import type { FieldsOf } from '../../common/fields';
import { normalizePhone, phoneMatchKey } from '../../common/phones';
import type { Words } from '../../common/words';
import type { Upload } from '../core/call';
import { changesOn } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { fieldsIn, type Sent, wrongField, wrongFields } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { isLastWord } from '../core/late';
import { userOf } from '../core/members';
import { assigned, sql } from '../core/sql';
import { joinAsProspect } from '../prospects/joining';

const emailTaken = {
  am: 'በዚህ ኢሜይል አካውንት አለ። የእርስዎ ከሆነ ይግቡ።',
  en: 'There is an account with this email. If it is yours, log in.',
  om: "Imeeyilii kanaan herregni jira. Kan kee yoo ta'e seeni.",
  ti: 'በዚ ኢመይል ኣካውንት ኣሎ። ናትኩም እንተዀይኑ እተዉ።',
};
const phoneTaken = {
  am: 'በዚህ ስልክ ቁጥር ሌላ አካውንት አለ። አካውንቱ የእርስዎ ከሆነ ይግቡ። ቁጥሩን ሌላ ሰው ከወሰደው ለጋበዘዎት ሰው ይንገሩ፤ አስተዳዳሪ ይመልስልዎታል።',
  en: 'Another account has this phone number. If that account is yours, log in. If somebody took your number, tell the person who invited you: an administrator gives it back to you.',
  om: "Lakkoofsa bilbilaa kanaan herregni biraa jira. Herregichi kan kee yoo ta'e seeni. Namni biraa lakkoofsa kee yoo fudhate nama si affeeretti himi; bulchaan siif deebisa.",
  ti: 'በዚ ቁጽሪ ስልኪ ካልእ ኣካውንት ኣሎ። እቲ ኣካውንት ናትኩም እንተዀይኑ እተዉ። ካልእ ሰብ ቁጽርኹም እንተወሲድዎ ነቲ ዝዓደመኩም ሰብ ንገሩ፤ ኣመሓዳሪ ክመልሰልኩም እዩ።',
};
const handleTaken = {
  am: 'ይህ ስም ተይዟል። ሌላ ይምረጡ።',
  en: 'Somebody already has this name. Choose another one.',
  om: 'Maqaan kun qabameera. Kan biraa filadhu.',
  ti: 'እዚ ስም ተታሒዙ እዩ። ካልእ ምረጹ።',
};

/**
 * The keys have to match the field part of the constraint names read in `refuseTaken` and the
 * column names selected in `takenOf`; a field missing here is not recognised by either.
 */
const taken: Record<string, Words> = { email: emailTaken, phone: phoneTaken, handle: handleTaken };

/** Runs what stores a member, and says which of the fields somebody else has. */
export async function refuseTaken<Result>(store: Promise<Result>): Promise<Result> {
  // The `await` is needed: returning the bare promise would let its failure pass by the `catch`.
  try {
    return await store;
  } catch (error) {
    // A broken constraint `members_email_key` gives `email`, and so a 409 on that field. An error
    // without a constraint, or with one that isn't in `taken`, is thrown on unchanged.
    const field = /^members_(\w+)_key$/.exec((error as { constraint?: string }).constraint ?? '')?.[1] ?? '';
    throw taken[field] ? wrongFields({ [field]: taken[field] }, 409) : error;
  }
}

/** Which of these fields somebody else has. */
export async function takenOf(db: Connection, id: number, { email, phone, handle }: Row) {
  // The member's own rows don't count, so sending one's present email or a former handle again is
  // fine. An empty phone key becomes null, which equals nothing, so a missing number is never
  // taken.
  const others = await db.row(sql`
    select exists (select from members where email = ${email} and id <> ${id}) as email,
      exists (select from members where phone_key = nullif(${phoneMatchKey(phone)}, '') and id <> ${id}) as phone,
      exists (select from handles where handle = ${handle} and member_id <> ${id}) as handle`);
  return Object.entries(taken).filter(([field]) => others?.[field]);
}

/** Says so of all of them at once, before anything is stored. */
export async function refuseAllTaken(db: Connection, id: number, fields: Row): Promise<void> {
  // This look reserves nothing. Somebody can still take a value before it is stored, so the write
  // itself needs `refuseTaken` as well.
  const errors = await takenOf(db, id, fields);
  if (errors.length) throw wrongFields(Object.fromEntries(errors), 409);
}

const mostHandles = 10;
const tooManyHandles = {
  am: `እስከ ${mostHandles} መለያ ብቻ መያዝ ይቻላል። ከቀድሞዎቹ አንዱን ይምረጡ፤ ሁሉም የእርስዎ ናቸው።`,
  en: `A member can have ${mostHandles} handles. Take one of your former ones: they all stay yours.`,
  om: `Miseensi maqaa liinkii ${mostHandles} qofa qabaachuu danda'a. Kanneen duraanii keessaa tokko filadhu; hundi kan keeti.`,
  ti: `ክሳብ ${mostHandles} መለለዪ ጥራይ ምሓዝ ይከኣል። ካብቶም ናይ ቀደም ሓደ ምረጹ፤ ኩሎም ናትኩም እዮም።`,
};

/**
 * These run before the rules are checked, so a name made of nothing but unseen signs is judged as
 * an empty one. The signs go before the spaces are joined: in "Hana", space, sign, space, "M" the
 * two spaces only meet once the sign is gone.
 */
const tidied: Record<string, (text: string) => string> = {
  // Signs that nobody sees can hide a name or turn round the text beside it.
  full_name: (text) =>
    text
      .replace(/\p{Cf}/gu, '')
      .replace(/\s+/g, ' ')
      .trim(),
  // Lower case before checking and storing makes `Ibo` and `ibo` one handle, and lets
  // `changeMember` compare it exactly with those the member has.
  handle: (text) => text.toLowerCase(),
};

/** What was sent of these fields; the others stay as they are, and so do those that came as null. */
export function changesIn(body: Sent): Partial<FieldsOf<typeof profileFields>> {
  const sent = Object.fromEntries(Object.entries(body).filter(([, value]) => value !== null));
  const changes = fieldsIn(sent, profileFields);
  for (const [name, { wrong, is }] of Object.entries(profileRules)) {
    const field = name as keyof typeof profileRules;
    const text = changes[field];
    // Undefined means that the field wasn't sent. An empty text is a value and has to pass the
    // rule like any other.
    if (text === undefined) continue;
    const value = tidied[field]?.(text) ?? text;
    if (!is(value)) throw wrongField(field, wrong);
    // The rule sees the phone as it was typed; what is stored is the normalized form.
    changes[field] = field === 'phone' ? normalizePhone(value) : value;
  }
  return changes;
}

get('/v1/profile/get.php', async ({ db, me }) => ({ success: true, data: await userOf(db, me.id) }));

/** Changes what was sent of the member's profile. */
export async function changeMember(call: Pick<Call, 'db' | 'me' | 'body' | 'later'>): Promise<void> {
  const { db, me, body } = call;
  const changes = changesIn(body);
  const { handle } = changes;
  // Without this, a body with nothing to change would make an update with no assignments, which
  // isn't valid SQL.
  if (!Object.keys(changes).length) return;
  if (handle) {
    // Others that the member takes at the same moment count, too.
    await db.rows(sql`select from members where id = ${me.id} for update`);
    const own = await db.rows(sql`select handle from handles where member_id = ${me.id}`);
    // Going back to a handle the member already has adds none, so it is allowed even at the limit.
    // With ten, an eleventh is refused.
    if (own.length >= mostHandles && !own.some((row) => row.handle === handle))
      throw new Refusal(409, tooManyHandles, { handle: tooManyHandles });
  }
  await refuseTaken(db.rows(sql`update members set ${assigned(changes, Object.keys(changes))} where id = ${me.id}`));
  // Comes after the update, so a number that somebody else has is refused before this is reached.
  // An emptied phone doesn't get here either.
  if (changes.phone) await joinAsProspect(call, me.id);
}

/** Returns the photo that the member has now: one that comes late doesn't take a newer one's place. */
export async function changePhoto(call: Call, upload: Upload | undefined): Promise<string> {
  const { db, me, later } = call;
  // The lock puts two uploads of one member in a row, so the second reads the photo that the first
  // has stored, and drops that one.
  const old = await db.row(sql`select profile_photo from members where id = ${me.id} for update`);
  // Asked before the upload is kept, so a late photo changes neither the row nor the files: the
  // answer is the photo that stands, or an empty text if there is none.
  if (!(await isLastWord(call, 'photo'))) return old?.profile_photo ?? '';
  const photo = await keepUpload(upload);
  await db.rows(sql`update members set profile_photo = ${photo} where id = ${me.id}`);
  later(() => dropUpload(old?.profile_photo));
  return photo;
}

post('/v1/profile/update.php', async (call) => {
  const { db, me, body } = call;
  // Locked before the body is compared with it, so the row can't change between that comparison
  // and the update in `changeMember`.
  const before = await db.row(sql`select * from members where id = ${me.id} for update`);
  await changeMember({ ...call, body: changesOn(before ?? {}, body, profileFields) });
  return { success: true, data: await userOf(db, me.id) };
});

post(
  '/v1/profile/upload_photo.php',
  async (call) => {
    await changePhoto(call, uploadOf(call, 'photo'));
    return { success: true, data: await userOf(call.db, call.me.id) };
  },
  { files: { photo: { kinds: ['image'], megabytes: 10 } } },
);
