import { documentKindKey } from '../../../common/fileExtensions';
import { mostMegabytes } from '../../../common/fileLimits';
import * as shared from '../../../common/sharedWords';
import { cut, flagIn, idIn, oneOfIn, type Sent, textIn, wholeIn, wrongField } from '../../core/fields';
import { nameAs } from '../../core/fileKinds';
import { fileWords, uploadOf } from '../../core/files';
import { type Call, post, Refusal } from '../../core/http';
import { dropPrivate, forgetUnless, keepPrivate } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { companyRanks } from '../../network/ranks';
import { documentFor, documentOwner, isExternal, onlyManagers, ownDocument, ownFolder } from './folders';
import { documentLanguages, documentsFor, foldersFor } from './lists';
import { countUse } from './uses';

const refusals = {
  noName: { am: 'ስም ያስፈልጋል', en: 'A name is needed', om: 'Maqaan dirqama', ti: 'ስም ኣድላዪ እዩ' },
  color: shared.unknownColour,
};

function nameFrom(body: Sent): string {
  const name = textIn(body, 'name', 200);
  if (!name) throw wrongField('name', refusals.noName);
  return name;
}

function colorFrom(body: Sent): string {
  const color = textIn(body, 'color', 7).toUpperCase() || '#D4AF37';
  if (!/^#[0-9A-F]{6}$/.test(color)) throw wrongField('color', refusals.color);
  return color;
}

/** How each field of a folder is read. */
const folderFields = {
  name: nameFrom,
  description: (body: Sent) => textIn(body, 'description', 1000),
  icon: (body: Sent) => textIn(body, 'icon', 20) || '📁',
  color: colorFrom,
  is_global: (body: Sent) => flagIn(body, 'is_global'),
  audience: (body: Sent) => oneOfIn(body, 'audience', ['all', 'trainee', 'ibo', 'leader'], 'ibo'),
  show_in_pres: (body: Sent) => flagIn(body, 'show_in_pres'),
  min_rank: (body: Sent) => wholeIn(body, 'min_rank', 0, companyRanks.length) ?? 0,
};

post('/v1/documents/create.php', async (call) => {
  const { db, me, body } = call;
  onlyManagers(me);
  const fields = Object.fromEntries(Object.entries(folderFields).map(([field, read]) => [field, read(body)]));
  const folder = await db.row(sql`
    insert into document_folders (owner_id, name, description, icon, color, is_global, audience, show_in_pres, min_rank)
    select ${me.id}, name, description, icon, color, is_global, audience, show_in_pres, min_rank
    from jsonb_populate_record(null::document_folders, ${JSON.stringify(fields)}::jsonb) returning id`);
  return { success: true, item: (await foldersFor(call, sql`true`, folder?.id))[0] };
});

async function updateFolder({ db, me, body }: Call): Promise<void> {
  const { id } = await ownFolder(db, me, idIn(body, 'id'));
  const sent = Object.entries(folderFields).filter(([field]) => field in body);
  const fields = Object.fromEntries(sent.map(([field, read]) => [field, read(body)]));
  await db.rows(sql`
    update document_folders d set name = n.name, description = n.description, icon = n.icon, color = n.color,
      is_global = n.is_global, audience = n.audience, show_in_pres = n.show_in_pres, min_rank = n.min_rank, updated_at = now()
    from document_folders old, jsonb_populate_record(old, ${JSON.stringify(fields)}::jsonb) n
    where d.id = ${id} and old.id = d.id`);
}

async function updateDocument({ db, me, body }: Call): Promise<void> {
  const id = idIn(body, 'id');
  if (flagIn(body, 'increment_view')) return countUse(db, me, await documentFor(db, me, id), 'views');
  if (flagIn(body, 'increment_download')) {
    const document = await documentFor(db, me, id);
    // What lies here is counted when it is taken.
    return isExternal(document) ? countUse(db, me, document, 'downloads') : undefined;
  }
  const document = await ownDocument(db, me, id);
  const name = 'name' in body ? nameFrom(body) : null;
  const folder = 'folder_id' in body ? await ownFolder(db, me, idIn(body, 'folder_id')) : null;
  // Only what was sent: somebody else may be changing the rest.
  await db.rows(sql`
    update documents set folder_id = coalesce(${folder?.id ?? null}, folder_id),
      lang = coalesce(${oneOfIn(body, 'lang', documentLanguages, null)}, lang),
      name = coalesce(${name && !isExternal(document) ? nameAs(name, document.extension) : name}, name)
    where id = ${id}`);
}

post('/v1/documents/update.php', async (call) => {
  await (oneOfIn(call.body, 'type', ['folder', 'file']) === 'folder' ? updateFolder(call) : updateDocument(call));
  return { success: true };
});

post('/v1/documents/delete.php', async (call) => {
  const { db, me, body } = call;
  const id = idIn(body, 'id');
  const isFolder = oneOfIn(body, 'type', ['folder', 'file']) === 'folder';
  await (isFolder ? ownFolder(db, me, id) : ownDocument(db, me, id));
  const gone = await db.rows(
    sql`delete from documents where ${isFolder ? sql`folder_id` : sql`id`} = ${id} returning path`,
  );
  if (isFolder) await db.rows(sql`delete from document_folders where id = ${id}`);
  await dropPrivate(
    call,
    gone.map(({ path }) => path),
  );
  return { success: true };
});

post(
  '/v1/documents/upload.php',
  async (call) => {
    const { db, me, body } = call;
    const folder = await ownFolder(db, me, idIn(body, 'folder_id'));
    const upload = uploadOf(call);
    if (!upload) throw new Refusal(400, fileWords.missing);
    const { extension, size } = upload;
    const name = nameAs(textIn(body, 'name', 200) || cut(upload.name, 200), extension);
    const document = await db.row(sql`
      insert into documents (folder_id, uploader_id, name, path, extension, kind, bytes, lang)
      values (${folder.id}, ${me.id}, ${name}, ${await keepPrivate(call, documentOwner, upload)}, ${extension},
        ${documentKindKey(extension)}, ${size}, ${oneOfIn(body, 'lang', documentLanguages)}) returning id`);
    return { success: true, item: (await documentsFor(call, sql`f.id = ${document?.id}`))[0] };
  },
  {
    may: onlyManagers,
    files: {
      file: {
        kinds: ['pdf', 'office', 'text', 'image', 'heic', 'video', 'audio', 'archive', 'book'],
        megabytes: mostMegabytes.document,
      },
    },
  },
);

// Those of a member who is gone, or of a call that a crash has ended.
forgetUnless(documentOwner, sql`exists (select from documents where path = f.path)`);
