import { type ListedLeg, legFields } from '../../common/network/leg';
import { legColors, legLetter, legWords, traineeHubWords } from '../../common/network/legWords';
import { type Language, say } from '../../common/words';
import { changesOn } from '../core/changes';
import { fieldsIn, flagIn, type Sent, unreadable, wholeIn, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, post } from '../core/http';
import { assigned, ownColumns, selected, sql } from '../core/sql';

const otherPhoto = {
  am: 'ይህ ፎቶ አሁን የለም። እባክዎ እንደገና ይምረጡት።',
  en: 'This photo is no longer there. Please choose it again.',
  om: "Suuraan kun amma hin jiru. Maaloo irra deebi'ii filadhu.",
  ti: 'እዚ ስእሊ ሕጂ የለን። በጃኹም እንደገና ምረጽዎ።',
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

/** Settings `l` of a leg as the app reads them. */
const listed = (site: string) =>
  selected<ListedLeg>({
    ...ownColumns('l', ['team_name', 'color']),
    leg_number: sql`l.leg`,
    photo_url: sql`coalesce(${site}::text || l.photo, '')`,
  });

/** Only what the member has set: the app has its own names and colours for the rest. */
get('/v1/legs/get.php', async ({ db, me, site }) => ({
  success: true,
  data: await db.rows<ListedLeg>(sql`
    select ${listed(site)} from leg_settings l where member_id = ${me.id} order by leg`),
}));

const { photo_url: _, ...looks } = legFields;

/** Changes what is sent of a leg. A photo is the one that was uploaded for it before, by its address; '' removes it. */
post('/v1/legs/save.php', async ({ db, me, body, site, later }) => {
  const leg = legIn(body);
  await db.rows(sql`insert into leg_settings (member_id, leg) values (${me.id}, ${leg}) on conflict do nothing`);
  const isLeg = sql`member_id = ${me.id} and leg = ${leg}`;
  const old = await db.row(sql`select * from leg_settings where ${isLeg} for update`);
  const { photo_url: address, ...changes } = fieldsIn(changesOn(old ?? {}, body, looks), legFields);
  const photos = [old?.photo, old?.new_photo].filter(Boolean);
  // The server may have been reached under another name before.
  const photo = address === undefined ? old?.photo : (photos.find((path) => address.endsWith(path)) ?? null);
  if (address && !photo) throw wrongField('photo_url', otherPhoto);
  const stored = { ...changes, photo, new_photo: address === undefined ? old?.new_photo : null };
  const row = await db.row<ListedLeg>(sql`
    update leg_settings l set ${assigned(stored)} where ${isLeg} returning ${listed(site)}`);
  if (address !== undefined) later(() => Promise.all(photos.filter((path) => path !== photo).map(dropUpload)));
  return { success: true, data: row };
});

/**
 * Puts a picture in the place of the leg's photo; an empty one takes that away. Apps from before only have it kept, and then
 * save the leg with its address.
 */
post(
  '/v1/legs/upload_photo.php',
  async (call) => {
    const { db, me, body, site, later } = call;
    const leg = legIn(body);
    const isLeg = sql`member_id = ${me.id} and leg = ${leg}`;
    await db.rows(sql`insert into leg_settings (member_id, leg) values (${me.id}, ${leg}) on conflict do nothing`);
    const old = await db.row(sql`select photo, new_photo from leg_settings where ${isLeg} for update`);
    const photo = body.photo === '' ? null : await keepUpload(uploadOf(call, 'photo'));
    const place = flagIn(body, 'is_chosen') ? 'photo' : 'new_photo';
    const row = await db.row<ListedLeg>(sql`
      update leg_settings l set ${assigned({ [place]: photo })} where ${isLeg} returning ${listed(site)}`);
    later(() => dropUpload(old?.[place]));
    return { success: true, data: { ...row, photo_url: photo ? site + photo : '' } };
  },
  { files: { photo: { kinds: ['image'], megabytes: 10 } } },
);
