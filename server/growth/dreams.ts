import { each, namesOf } from '../../common/fields';
import { mostMegabytes } from '../../common/fileLimits';
import { type DreamFields, dreamFields, type ListedDream, mostPhotos } from '../../common/growth/dream';
import * as shared from '../../common/sharedWords';
import { changesOn } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { cutTextIn, flagIn, idIn, listIn, recordIn, type Sent, textIn, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, hashOf, type Me, post, Refusal } from '../core/http';
import { assigned, bounded, columns, sql, valuesOf } from '../core/sql';
import { writtenWith } from '../core/writtenOnce';

const words = {
  untitled: shared.titleNeeded,
  notFound: {
    am: 'ይህ ህልም አልተገኘም።',
    en: 'This dream was not found.',
    om: 'Abjuun kun hin argamne.',
    ti: 'እዚ ሕልሚ ኣይተረኽበን።',
  },
  notArrived: {
    am: 'የዚህ ምስል ህልም ገና አልደረሰም። እባክዎ ምስሉን እንደገና ይጨምሩ።',
    en: 'The dream of this photo has not arrived. Please add the photo to it again.',
    om: "Abjuun suuraa kanaa hin geenye. Maaloo suuraa kana irra deebi'ii itti dabali.",
    ti: 'ሕልሚ ናይዚ ስእሊ ኣይበጽሐን። በጃኹም ነቲ ስእሊ ደጊምኩም ወስኽዎ።',
  },
  full: {
    am: `ከ ${mostPhotos} ምስል በላይ አይቻልም`,
    en: `A dream has at most ${mostPhotos} photos`,
    om: `Abjuun tokko suuraa ${mostPhotos} qofa qabaata`,
    ti: `ሓደ ሕልሚ እንተበዝሐ ${mostPhotos} ስእሊ ይሕዝ`,
  },
};

const names = namesOf(dreamFields);

/** A dream as it travels. One whose film is still to come has an empty name for it. */
function dreamAnswer(dream: Row, site: string): ListedDream {
  const images = dream.images as string[];
  const media = images[0] ?? dream.video;
  return {
    id: dream.id,
    ...(each(names, (name) => dream[name]) as DreamFields),
    completed: dream.completed_at !== null,
    image_list: images.map((url) => ({ url, full_url: site + url })),
    image_full_url: media ? site + media : '',
    video_full_url: dream.video ? site + dream.video : '',
    awaits_film: dream.video === '',
    created_at: dream.created_at,
  };
}

get('/v1/dream/list.php', async ({ db, me, query, site }) => {
  const dreams = await db.rows(
    bounded(sql`
      select * from dreams where member_id = ${me.id} and ${textIn(query, 'category', 60) || 'all'} in ('all', category)
      order by completed_at is not null, created_at desc, id desc`),
  );
  return { success: true, data: dreams.map((dream) => dreamAnswer(dream, site)) };
});

/** What a dream holds after a call. Its day can be moved, but not taken away. */
function fieldsFrom(body: Sent, before?: Row): DreamFields {
  const fields = recordIn(body, dreamFields, before);
  if (!fields.title) throw wrongField('title', words.untitled);
  return { ...fields, target_date: fields.target_date ?? before?.target_date };
}

async function createDream({ db, me, body, site }: Call) {
  const dream = await db.row(sql`
    insert into dreams (member_id, video, ${columns(names)})
    values (${me.id}, ${flagIn(body, 'film') ? '' : null}, ${valuesOf(fieldsFrom(body), names)}) returning *`);
  return { success: true, data: dreamAnswer(dream as Row, site) };
}

/** The member's own dream, which nobody else changes until the call ends. */
async function ownDream(db: Connection, me: Me, id: number): Promise<Row> {
  const dream = await db.row(sql`select * from dreams where id = ${id} and member_id = ${me.id} for update`);
  if (!dream) throw new Refusal(404, words.notFound);
  return dream;
}

/** A file lies here under a name made from the phone's mark for it: so it is known when its answer was lost. */
const nameOf = (dream: Row, mark: string) => hashOf(`${dream.id} ${mark}`).toString('hex', 0, 16);

async function dropFilm({ db, me, later }: Pick<Call, 'db' | 'me' | 'later'>, film: string): Promise<void> {
  // Sent once more, it must not pass for one that is here.
  await db.rows(sql`delete from answers where member_id = ${me.id} and strpos(answer, ${film}) > 0`);
  later(() => dropUpload(film));
}

/**
 * Changes what was sent, and takes out the files that are `removed`, each named by its address or by the mark that it was
 * sent with. What another phone has added meanwhile stays.
 */
async function updateDream(call: Call) {
  const { db, me, body, site, later } = call;
  const dream = await ownDream(db, me, idIn(body, 'id'));
  const removed = listIn(body, 'removed', 200, (sent, field) => cutTextIn(sent, field, 300));
  const isRemoved = (path: string) => removed.some((mark) => mark.endsWith(path) || path.includes(nameOf(dream, mark)));
  const images: string[] = dream.images;
  const gone = images.filter(isRemoved);
  const losesFilm = dream.video && isRemoved(dream.video);
  const film = losesFilm ? null : dream.video;
  const video = film || !('film' in body) ? film : flagIn(body, 'film') ? '' : null;
  const changed = await db.row(sql`
    update dreams set ${assigned(fieldsFrom(changesOn(dream, body, dreamFields), dream))},
      images = ${images.filter((path) => !gone.includes(path))}::text[], video = ${video}
    where id = ${dream.id} returning *`);
  if (losesFilm) await dropFilm(call, dream.video);
  later(() => Promise.all(gone.map(dropUpload)));
  return { success: true, data: dreamAnswer(changed as Row, site) };
}
post('/v1/dream/update.php', updateDream);
post('/v1/dream/create.php', createDream, { makes: { id: ({ data }) => data.id, change: updateDream } });

/** The dream that a file is for. The photos of a new one name the form that they were chosen in: it had no number yet. */
async function dreamOf({ db, me, body }: Call): Promise<Row> {
  if (!('dream_key' in body)) return ownDream(db, me, idIn(body, 'dream_id'));
  const id = await writtenWith(db, me, '/v1/dream/create.php', { client_id: body.dream_key });
  if (!id) throw new Refusal(409, words.notArrived);
  return ownDream(db, me, id);
}

/** Adds a photo, or puts a film in the place of the one that was there; what comes again is still the same one. */
post(
  '/v1/dream/upload.php',
  async (call) => {
    const { db, body, site } = call;
    const dream = await dreamOf(call);
    const film = uploadOf(call, 'video');
    const file = film ?? uploadOf(call, 'photo');
    const mark = cutTextIn(body, 'file_key' in body ? 'file_key' : 'mark', 300) || file?.hash;
    const name = mark && nameOf(dream, mark);
    const before: string[] = film ? [dream.video ?? ''] : dream.images;
    const known = name && before.find((path) => path.includes(name));
    if (known) return { success: true, path: known, data: dreamAnswer(dream, site) };
    if (!film && before.length >= mostPhotos) throw new Refusal(409, words.full);
    const path = await keepUpload(file, name || undefined);
    if (film && dream.video) await dropFilm(call, dream.video);
    const changed = await db.row(sql`
      update dreams set images = ${film ? dream.images : [...before, path]}::text[], video = ${film ? path : dream.video}
      where id = ${dream.id} returning *`);
    return { success: true, path, data: dreamAnswer(changed as Row, site) };
  },
  {
    files: {
      photo: { kinds: ['image'], megabytes: mostMegabytes.image },
      video: { kinds: ['video'], megabytes: mostMegabytes.video },
    },
    limit: { times: 300, minutes: 60 },
  },
);

post('/v1/dream/delete.php', async ({ db, me, body, later }) => {
  const dream = await ownDream(db, me, idIn(body, 'id'));
  await db.rows(sql`delete from dreams where id = ${dream.id}`);
  later(() => Promise.all([...dream.images, dream.video].map(dropUpload)));
  return { success: true };
});
