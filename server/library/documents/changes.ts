/*
 * Makes, changes and deletes document folders and documents, for the API routes and for the admin
 * tables. Rights come first: onlyManagers guards a new folder, while ownFolder or ownDocument
 * guards work on what exists; counting a view or download asks documentFor instead. Contents are
 * kept apart from the rows, so adding keeps the file before its row is inserted, and deleting
 * removes rows before files. The rule registered at the end ties a file to the row that has its
 * path.
 */
import { documentKindKey } from '../../../common/fileExtensions';
import { mostMegabytes } from '../../../common/fileLimits';
import {
  documentFields,
  type FolderFields,
  folderFields,
  folderLook,
  folderReaders,
} from '../../../common/library/document';
import { changesOn, refuseUnseen } from '../../core/changes';
import type { Row } from '../../core/database';
import { cut, fieldsIn, flagIn, idIn, oneOfIn, recordIn, type Sent, wrongField } from '../../core/fields';
import { nameAs } from '../../core/fileKinds';
import { fileWords, uploadOf } from '../../core/files';
import { type Call, post, Refusal } from '../../core/http';
import { dropPrivate, forgetUnless, keepPrivate } from '../../core/privateFiles';
import { assigned, putInto, sql } from '../../core/sql';
import type { Takes } from '../../core/uploads';
import { documentFor, documentOwner, isExternal, onlyManagers, ownDocument, ownFolder } from './folders';
import { documentsFor, foldersFor } from './lists';
import { countUse } from './uses';

const noName = { am: 'ስም ያስፈልጋል', en: 'A name is needed', om: 'Maqaan dirqama', ti: 'ስም ኣድላዪ እዩ' };

/** A folder as it is after the call. */
function folderIn(body: Sent, before?: Row): FolderFields {
  const folder = recordIn(body, folderFields, before);
  if (!folder.name) throw wrongField('name', noName);
  const { icon, color } = folderLook;
  // With `||` an empty text falls back as well, so clearing the icon or colour of an existing
  // folder brings back the default look.
  return { ...folder, icon: folder.icon || icon, color: folder.color || color };
}

/**
 * Reads the folder back through foldersFor, so that the answer has the form of an entry in the
 * list.
 */
const folderAnswer = async (call: Call, id: number) => ({
  success: true,
  item: (await foldersFor(call, sql`true`, id))[0],
});

export async function createFolder(call: Call) {
  const { db, me, body } = call;
  onlyManagers(me);
  const folder = await db.row(putInto('document_folders', 0, { owner_id: me.id }, folderIn(body)));
  return folderAnswer(call, folder?.id);
}

export async function updateFolder(call: Call) {
  const { db, me, body } = call;
  const folder = await ownFolder(db, me, idIn(body, 'id'));
  // The stored folder is given twice: changesOn compares the sent body with it, and folderIn
  // builds the whole folder on top of it. The name check therefore applies to updates too.
  const changed = folderIn(changesOn(folder, body, folderFields, folderReaders), folder);
  await db.rows(sql`
    update document_folders set ${assigned(changed)}, updated_at = now() where id = ${folder.id}`);
  return folderAnswer(call, folder.id);
}
post('/v1/documents/create.php', createFolder, { makes: { id: ({ item }) => item.id, change: updateFolder } });

export async function updateDocument({ db, me, body }: Call): Promise<void> {
  const id = idIn(body, 'id');
  // Counting comes before the check on ownership, because readers who don't own the document use
  // it too. It returns at once, so other fields sent along are ignored, and a view wins if both
  // flags are set.
  if (flagIn(body, 'increment_view')) return countUse(db, me, await documentFor(db, me, id), 'views');
  if (flagIn(body, 'increment_download')) return countUse(db, me, await documentFor(db, me, id), 'downloads');
  // Locks the row before ownDocument reads it. Otherwise another call could change the document
  // between that read and the update below.
  await db.rows(sql`select from documents where id = ${id} for update`);
  const document = await ownDocument(db, me, id);
  const changes = fieldsIn(changesOn(document, body, documentFields), documentFields);
  // Only a name sent empty is refused; a name that was not sent is undefined and stays as it is.
  if (changes.name === '') throw wrongField('name', noName);
  if (changes.name && !isExternal(document)) changes.name = nameAs(changes.name, document.extension);
  // Moving a document needs rights on the folder it goes to, not just on the document.
  if (changes.folder_id !== undefined) changes.folder_id = (await ownFolder(db, me, changes.folder_id ?? 0)).id;
  // Without this test a call that changes nothing would build an update with an empty set list,
  // which is not valid SQL.
  if (Object.keys(changes).length) await db.rows(sql`update documents set ${assigned(changes)} where id = ${id}`);
}

post('/v1/documents/update.php', async (call) => {
  await (oneOfIn(call.body, 'type', ['folder', 'file']) === 'folder' ? updateFolder(call) : updateDocument(call));
  return { success: true };
});

/** A folder with all that is in it, or one document. */
export async function deleteDocuments(call: Call) {
  const { db, me, body } = call;
  const id = idIn(body, 'id');
  const isFolder = oneOfIn(body, 'type', ['folder', 'file']) === 'folder';
  await (isFolder ? ownFolder(db, me, id) : ownDocument(db, me, id));
  // Somebody may have filled it since its owner was asked.
  if (isFolder) refuseUnseen({ ...(await foldersFor(call, sql`true`, id))[0] }, body);
  // The column is an SQL fragment because a bound value can't name one. The paths must be taken
  // here, since they are gone with the rows and the files are still to be dropped.
  const gone = await db.rows(
    sql`delete from documents where ${isFolder ? sql`folder_id` : sql`id`} = ${id} returning path`,
  );
  if (isFolder) await db.rows(sql`delete from document_folders where id = ${id}`);
  await dropPrivate(
    call,
    gone.map(({ path }) => path),
  );
  return { success: true };
}
post('/v1/documents/delete.php', deleteDocuments);

/**
 * Shared with the file field of the admin form, so both ways of uploading have the same kinds and
 * size limit.
 */
export const documentFile: Takes[string] = {
  kinds: ['pdf', 'office', 'text', 'image', 'heic', 'video', 'audio', 'archive', 'book'],
  megabytes: mostMegabytes.document,
};

export async function addDocument(call: Call) {
  const { db, me, body } = call;
  const sent = recordIn(body, documentFields);
  const folder = await ownFolder(db, me, sent.folder_id ?? 0);
  const upload = uploadOf(call);
  if (!upload) throw new Refusal(400, fileWords.missing);
  const { extension, size } = upload;
  // Without a sent name the upload's own is used, cut to the longest allowed; either one goes
  // through nameAs with the upload's extension.
  const name = nameAs(sent.name || cut(upload.name, documentFields.name.longest), extension);
  // keepPrivate is awaited while the statement is being built, so the file is kept before the row
  // exists. The folder and the upload have been checked by then, so a refused call keeps nothing.
  const document = await db.row(sql`
    insert into documents (folder_id, uploader_id, name, path, extension, kind, bytes, lang)
    values (${folder.id}, ${me.id}, ${name}, ${await keepPrivate(call, documentOwner, upload)}, ${extension},
      ${documentKindKey(extension)}, ${size}, ${sent.lang}) returning id`);
  return { success: true, item: (await documentsFor(call, sql`f.id = ${document?.id}`))[0] };
}
post('/v1/documents/upload.php', addDocument, { may: onlyManagers, files: { file: documentFile } });

// Those of a member who is gone, or of a call that a crash has ended.
forgetUnless(documentOwner, sql`exists (select from documents where path = f.path)`);
