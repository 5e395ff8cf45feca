import { legColors, legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import * as shared from '../../common/sharedWords';
import { type Language, say } from '../../common/words';
import { type Sent, textIn, unreadable, wholeIn, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, post } from '../core/http';
import { sql } from '../core/sql';

const wrongColor = shared.unknownColour;
const otherPhoto = {
  am: 'ይህ ፎቶ ከእንግዲህ የለም። እባክዎ እንደገና ይምረጡት።',
  en: 'This photo is no longer there. Please choose it again.',
  om: "Suuraan kun amma hin jiru. Maaloo irra deebi'ii filadhu.",
  ti: 'እዚ ስእሊ ድሕሪ ሕጂ የለን። በጃኹም እንደገና ምረጽዎ።',
};

/** What a leg is called: the name that its owner gave it, or "Leg A". */
export const legName = (leg: number, given: string | null | undefined, language: Language): string =>
  given || say(leg === 5 ? traineeHubWords : legWords, language, { letter: legLetter(leg) });

interface LegLook {
  leg: number;
  name: string;
  color: string;
  photo_url: string;
}

/** How the caller's legs look: as they were changed, else as the app has them. */
export async function legLooks({ db, me, site, language }: Call): Promise<(leg: number) => LegLook> {
  const changed = await db.rows(sql`
    select leg, team_name, color, coalesce(${site}::text || photo, '') as photo_url
    from leg_settings where member_id = ${me.id}`);
  return (leg) => {
    const own = changed.find((each) => each.leg === leg);
    return {
      leg,
      name: legName(leg, own?.team_name, language),
      color: own?.color || legColors[leg - 1] || '',
      photo_url: own?.photo_url ?? '',
    };
  };
}

function legIn(body: Sent): number {
  const leg = wholeIn(body, 'leg_number', 1, 5);
  if (!leg) throw wrongField('leg_number', unreadable);
  return leg;
}

/** Only what the member has set: the app has its own names and colours for the rest. */
get('/v1/legs/get.php', async ({ db, me, site }) => ({
  success: true,
  data: await db.rows(sql`
    select leg as leg_number, team_name, color, coalesce(${site}::text || photo, '') as photo_url
    from leg_settings where member_id = ${me.id} order by leg`),
}));

/** Changes what is sent of a leg. A photo is the one that was uploaded for it before, by its address; '' removes it. */
post('/v1/legs/save.php', async ({ db, me, body, site, later }) => {
  const leg = legIn(body);
  const sent = (field: string, longest: number) => (field in body ? textIn(body, field, longest) : null);
  const name = sent('team_name', 60);
  const color = sent('color', 20)?.toUpperCase() ?? null;
  if (color && !/^#[0-9A-F]{6}$/.test(color)) throw wrongField('color', wrongColor);
  const address = sent('photo_url', 500);

  await db.rows(sql`insert into leg_settings (member_id, leg) values (${me.id}, ${leg}) on conflict do nothing`);
  const isLeg = sql`member_id = ${me.id} and leg = ${leg}`;
  const old = await db.row(sql`select photo, new_photo from leg_settings where ${isLeg} for update`);
  const photos = [old?.photo, old?.new_photo].filter(Boolean);
  // The server may have been reached under another name before.
  const photo = address === null ? old?.photo : (photos.find((path) => address.endsWith(path)) ?? null);
  if (address && !photo) throw wrongField('photo_url', otherPhoto);
  const row = await db.row(sql`
    update leg_settings set team_name = coalesce(${name}, team_name), color = coalesce(${color}, color),
      photo = ${photo}, new_photo = case when ${address !== null} then null else new_photo end
    where ${isLeg}
    returning leg as leg_number, team_name, color, coalesce(${site}::text || photo, '') as photo_url`);
  if (address !== null) later(() => Promise.all(photos.filter((path) => path !== photo).map(dropUpload)));
  return { success: true, data: row };
});

/** Keeps a picture for a leg; it is the leg's photo once the leg is saved with its address. */
post(
  '/v1/legs/upload_photo.php',
  async (call) => {
    const { db, me, body, site, later } = call;
    const leg = legIn(body);
    const isLeg = sql`member_id = ${me.id} and leg = ${leg}`;
    await db.rows(sql`insert into leg_settings (member_id, leg) values (${me.id}, ${leg}) on conflict do nothing`);
    const old = await db.row(sql`select new_photo from leg_settings where ${isLeg} for update`);
    const photo = await keepUpload(uploadOf(call, 'photo'));
    await db.rows(sql`update leg_settings set new_photo = ${photo} where ${isLeg}`);
    later(() => dropUpload(old?.new_photo));
    return { success: true, data: { photo_url: site + photo } };
  },
  { files: { photo: { kinds: ['image'], megabytes: 10 } } },
);
