import { existsSync, readdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { demoData, steadyRandom } from '../core/demo';
import { putUpload } from '../core/files';
import { addMember } from '../core/members';
import { hashPassword } from '../core/passwords';
import { settings } from '../core/settings';
import { sql } from '../core/sql';

const cities = ['Addis Ababa', 'Adama', 'Jimma', 'Mekelle', 'Hawassa', 'Bahir Dar', 'Dire Dawa', 'Gondar'];
/** Names in the script that their owners write: Amharic, Tigrinya, Afaan Oromo. */
const women = [
  'ሰላማዊት',
  'ሃና',
  'Chaltu',
  'ብርሃን',
  'Lelise',
  'ማህሌት',
  'ትርሓስ',
  'Hawi',
  'ቤተልሔም',
  'Meti',
  'ለምለም',
  'ራሄል',
  'Ayantu',
  'መሠረት',
  'ኣበባ',
];
const men = [
  'ዳዊት',
  'Abdi',
  'ተስፋዬ',
  'ኃይለኢየሱስ',
  'Gutu',
  'ዮናስ',
  'ገብረሂወት',
  'Lamessa',
  'ብሩክ',
  'Tolera',
  'ክብሮም',
  'አማኑኤል',
  'Boru',
  'ሚኪያስ',
  'ፍስሃ',
];
const isLatin = (name: string) => /[a-z]/i.test(name);

/** The first name of one and the father's of another: nobody is called like anybody else. */
function nameOf(number: number): string {
  const names = number % 2 ? men : women;
  const place = Math.floor(number / 2);
  const first = names[place % names.length] as string;
  const fathers = men.filter((name) => name !== first && isLatin(name) === isLatin(first));
  return `${first} ${fathers[((place % names.length) + 3 * Math.floor(place / names.length)) % fathers.length]}`;
}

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
    const handle = known.email?.split('@')[0] ?? `member${number}`;
    const mine = portraits.filter((file) => file.startsWith(woman ? 'w' : 'm'));
    const portrait = mine[Math.floor(number / 2)];
    return addMember(db, {
      full_name: known.name ?? nameOf(number),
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
  // Here, among the first, since there are portraits for forty.
  const second = await join('leader', top, 2, { email: 'leader2@example.org', name: 'Abdi Gemechu' });
  const heads: number[] = [];
  for (let leg = 1; leg <= 4; leg++) {
    const first = leg === 1 ? ibo : await join('ibo', leader, leg);
    heads[leg - 1] = first;
    for (let below = 1; below <= 3; below++) {
      const second = await join('ibo', first, below);
      for (let last = 1; last <= (below + leg) % 3; last++) await join('ibo', second, last);
      if (below === 2) await join('trainee', second, 5);
    }
    await join('trainee', first, 5);
    await join('trainee', leader, 5);
  }
  for (let leg = 1; leg <= 4; leg++) await join('ibo', second, leg);
  await join('trainee', second, 5);
  // Two heads of a leg with all four of their own; two recruits whom the first head has yet to place.
  for (const head of heads.slice(1, 3)) await join('ibo', head, 4);
  for (const _ of [1, 2]) await join('ibo', ibo);
  await db.rows(sql`
    update members set created_at = now() - interval '1 day', ibo_since = now() - interval '1 day'
    where role = 'ibo' and leg = 5`);
});
