import { existsSync, readdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { demoData, steadyRandom } from '../core/demo';
import { putUpload } from '../core/files';
import { addMember, hashPassword } from '../core/members';
import { settings } from '../core/settings';

const cities = ['Addis Ababa', 'Adama', 'Jimma', 'Mekelle', 'Hawassa', 'Bahir Dar', 'Dire Dawa', 'Gondar'];
/** Names in the script that their owners write: Amharic, Tigrinya, Afaan Oromo. */
const women = [
  'ሰላማዊት ተስፋዬ',
  'ሃና ገብረመድህን',
  'Chaltu Bekele',
  'ብርሃን ኃይሉ',
  'Lelise Tolosa',
  'ማህሌት ዓለሙ',
  'ትርሓስ ኪዳነ',
  'Hawi Gemechu',
  'ቤተልሔም ወርቁ',
  'Meti Dinka',
  'ለምለም ሓጎስ',
  'ራሄል ታደሰ',
  'Ayantu Fikadu',
  'መሠረት ደበበ',
  'ኣበባ ገብረኪዳን',
];
const men = [
  'ዳዊት አለሙ',
  'Abdi Gemechu',
  'ተስፋዬ በቀለ',
  'ኃይለኢየሱስ ግርማ',
  'Gutu Regassa',
  'ዮናስ መኮንን',
  'ገብረሂወት ኣብርሃ',
  'Lamessa Dugasa',
  'ብሩክ ሽፈራው',
  'Tolera Mosisa',
  'ክብሮም ተኽለ',
  'አማኑኤል ጌታቸው',
  'Boru Jirata',
  'ሚኪያስ አሰፋ',
  'ፍስሃ ወልዱ',
];

/**
 * A super admin, an admin, a leader with four legs three levels deep, a second leader with a small team, and trainees
 * in the hubs: about seventy people.
 */
demoData(0, async (db) => {
  const password = await hashPassword(settings.demoPassword);
  const random = steadyRandom(7);
  const folder = resolve('server/account/portraits');
  const portraits = existsSync(folder) ? readdirSync(folder).sort() : [];
  let count = 0;

  const join = async (
    role: string,
    sponsor_id?: number,
    leg?: number,
    known: { email?: string; name?: string } = {},
  ) => {
    const number = count++;
    const woman = number % 2 === 0;
    const names = woman ? women : men;
    const first = (names[Math.floor(number / 2) % names.length] as string).split(' ')[0];
    const last = (men[(number * 7 + 3) % men.length] as string).split(' ')[0];
    const sameScript = /[a-z]/i.test(first ?? '') === /[a-z]/i.test(last ?? '');
    const full_name = known.name ?? (sameScript ? `${first} ${last}` : names[Math.floor(number / 2) % names.length]);
    const handle = known.email?.split('@')[0] ?? `member${number}`;
    const mine = portraits.filter((file) => file.startsWith(woman ? 'w' : 'm'));
    const portrait = mine[Math.floor(number / 2)];
    return addMember(db, {
      full_name: full_name as string,
      email: known.email ?? `${handle}@example.org`,
      password,
      role,
      sponsor_id,
      leg,
      handle,
      phone: `+2519${String(11200300 + number * 13577).slice(0, 8)}`,
      city: cities[Math.floor(random() * cities.length)] as string,
      gender: woman ? 'F' : 'M',
      profile_photo: portrait ? await putUpload(portrait, `${folder}/${portrait}`) : null,
      email_verified: true,
      created_at: new Date(Date.now() - Math.floor(random() * 300 + 2) * 86_400_000).toISOString(),
    });
  };

  const top = await join('super_admin', undefined, undefined, { email: 'admin@example.org', name: 'ዘነበች ሙሉጌታ' });
  await join('admin', top, 4, { email: 'office@example.org', name: 'አለማየሁ ተሰማ' });
  const leader = await join('leader', top, 1, { email: 'leader@example.org', name: 'ሰላማዊት ተስፋዬ' });
  const ibo = await join('ibo', leader, 1, { email: 'ibo@example.org', name: 'ዳዊት አለሙ' });
  await join('trainee', leader, 5, { email: 'trainee@example.org', name: 'Chaltu Bekele' });
  for (let leg = 1; leg <= 4; leg++) {
    const first = leg === 1 ? ibo : await join('ibo', leader, leg);
    for (let below = 1; below <= 3; below++) {
      const second = await join('ibo', first, below);
      for (let last = 1; last <= (below + leg) % 3; last++) await join('ibo', second, last);
      if (below === 2) await join('trainee', second, 5);
    }
    await join('trainee', first, 5);
    await join('trainee', leader, 5);
  }
  const second = await join('leader', top, 2, { email: 'leader2@example.org', name: 'Abdi Gemechu' });
  for (let leg = 1; leg <= 4; leg++) await join('ibo', second, leg);
  await join('trainee', second, 5);
});
