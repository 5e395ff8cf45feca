import { isHandle } from '../../app/core/accountRules';
import { type Sent, textIn, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { get, post, Refusal, type Words } from '../core/http';
import { userOf } from '../core/members';
import { sql } from '../core/sql';

const wrongName = {
  am: 'ስም 2–100 ፊደል መሆን አለበት።',
  en: 'A name has 2 to 100 letters.',
  om: 'Maqaan qubee 2 hanga 100 qabaachuu qaba.',
  ti: 'ስም ካብ 2 ክሳብ 100 ፊደል ክኸውን ኣለዎ።',
};
const wrongPhone = {
  am: 'ስልክ ቁጥሩ ትክክል አይደለም።',
  en: 'The phone number is not valid.',
  om: 'Lakkoofsi bilbilaa sirrii miti.',
  ti: 'ቁጽሪ ስልኪ ቅኑዕ ኣይኮነን።',
};
const wrongCountry = {
  am: 'ሀገር ያስፈልጋል።',
  en: 'The country is missing.',
  om: 'Biyyi barbaachisaa dha.',
  ti: 'ሃገር የድሊ።',
};
const wrongHandle = {
  am: 'መለያው 3–40 የላቲን ፊደላት፣ ቁጥሮች፣ - እና _ ብቻ ይሁን፤ ቢያንስ አንድ ፊደል ይኑረው።',
  en: 'The handle needs 3 to 40 Latin letters, digits, - and _ only, and at least one letter.',
  om: 'Maqaan liinkii qubee Laatinii, lakkoofsa, - fi _ qofa, 3 hanga 40 qabaachuu qaba; yoo xiqqaate qubee tokko.',
  ti: 'መለለዪ ካብ 3 ክሳብ 40 ፊደላት ላቲን፣ ቁጽርታት፣ - ን _ ን ጥራይ ይኹን፤ እንተወሓደ ሓደ ፊደል ይሃልዎ።',
};
export const handleTaken = {
  am: 'ይህ መለያ ተይዟል። ሌላ ይምረጡ።',
  en: 'Somebody already has this handle. Choose another one.',
  om: 'Maqaan liinkii kun qabameera. Kan biraa filadhu.',
  ti: 'እዚ መለለዪ ተታሒዙ እዩ። ካልእ ምረጹ።',
};

const mostHandles = 10;
const tooManyHandles = {
  am: `እስከ ${mostHandles} መለያ ብቻ መያዝ ይቻላል። ከቀድሞዎቹ አንዱን ይምረጡ፤ ሁሉም የእርስዎ ናቸው።`,
  en: `A member can have ${mostHandles} handles. Take one of your former ones: they all stay yours.`,
  om: `Miseensi maqaa liinkii ${mostHandles} qofa qabaachuu danda'a. Kanneen duraanii keessaa tokko filadhu; hundi kan keeti.`,
  ti: `ክሳብ ${mostHandles} መለለዪ ጥራይ ምሓዝ ይከኣል። ካብቶም ናይ ቀደም ሓደ ምረጹ፤ ኩሎም ናትኩም እዮም።`,
};

const rules: Record<string, { wrong: Words; is: (text: string) => boolean }> = {
  full_name: { wrong: wrongName, is: (text) => text.length >= 2 && text.length <= 100 },
  phone: { wrong: wrongPhone, is: (text) => !text || /^\+?\d{9,15}$/.test(text.replace(/[\s()-]/g, '')) },
  country: { wrong: wrongCountry, is: (text) => text.length > 0 && text.length <= 60 },
  handle: { wrong: wrongHandle, is: isHandle },
};

/** What was sent of these fields; the others stay as they are. */
export function changesIn(body: Sent): Record<string, string | null> {
  return Object.fromEntries(
    Object.entries(rules).map(([field, { wrong, is }]) => {
      if ((body[field] ?? null) === null) return [field, null];
      const text = textIn(body, field, 200);
      const value = field === 'handle' ? text.toLowerCase() : text;
      if (!is(value)) throw wrongField(field, wrong);
      return [field, value];
    }),
  );
}

get('/v1/profile/get.php', async ({ db, me }) => ({ success: true, data: await userOf(db, me.id) }));

post('/v1/profile/update.php', async ({ db, me, body }) => {
  const { full_name, phone, country, handle } = changesIn(body);
  if (handle) {
    const own = await db.rows(sql`select handle from handles where member_id = ${me.id}`);
    if (own.length >= mostHandles && !own.some((row) => row.handle === handle))
      throw new Refusal(409, tooManyHandles, { handle: tooManyHandles });
  }
  try {
    await db.rows(sql`
      update members set full_name = coalesce(${full_name}, full_name), phone = coalesce(${phone}, phone),
        country = coalesce(${country}, country), handle = coalesce(${handle}, handle)
      where id = ${me.id}`);
  } catch (error) {
    if ((error as { constraint?: string }).constraint === 'members_handle_key')
      throw new Refusal(409, handleTaken, { handle: handleTaken });
    throw error;
  }
  return { success: true, data: await userOf(db, me.id) };
});

post(
  '/v1/profile/upload_photo.php',
  async (call) => {
    const { db, me, later } = call;
    const old = await db.row(sql`select profile_photo from members where id = ${me.id} for update`);
    const photo = await keepUpload(uploadOf(call, 'photo'));
    await db.rows(sql`update members set profile_photo = ${photo} where id = ${me.id}`);
    later(() => dropUpload(old?.profile_photo));
    return { success: true, data: await userOf(db, me.id) };
  },
  { files: { photo: { kinds: ['image'], megabytes: 10 } } },
);
