/*
 * Sets up the admin tables for document folders and for documents. Both read through the `folders`
 * query, so a member sees the folders that isKeptBy grants them and the documents inside those.
 * Writing goes through the same functions as the API routes: each handler copies the call and
 * swaps its body for the form's values, so the checks on ownership and fields are made there and
 * not here.
 */
import { isLeader } from '../../../common/leaders';
import { documentFields, folderFields, folderLook } from '../../../common/library/document';
import { companyRanks } from '../../../common/network/companyRanks';
import { roleWords } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
import { texts } from '../../admin/admin.texts';
import { adminTable } from '../../admin/tables';
import { words as common } from '../../admin/words';
import { fileWords, uploadOf } from '../../core/files';
import { type Me, Refusal } from '../../core/http';
import { html } from '../../core/sitePage';
import { sql } from '../../core/sql';
import { addDocument, createFolder, deleteDocuments, documentFile, updateDocument, updateFolder } from './changes';
import { addressOf } from './files';
import { isKeptBy } from './folders';
import { documentsFor } from './lists';

const words = {
  ...common,
  folders: {
    am: 'የዶኩመንት ፎልደሮች',
    en: 'Document folders',
    om: 'Foolderoota sanadootaa',
    ti: 'ፎልደራት ሰነዳት',
  },
  file: { am: 'ፋይል', en: 'File', om: 'Faayilii', ti: 'ፋይል' },
};

/** Leaders keep their own, super admins those of each leader too, under the leader's name. */
const folders = (me: Me) => sql`
  select d.*, (select full_name from members where id = d.owner_id and id <> ${me.id}) as leader
  from document_folders d where ${isKeptBy(me)}`;

// The initial icon and colour come from folderLook, which folderIn also falls back on when they
// are empty, so the form shows what would be stored anyway.
adminTable('document_folders', {
  title: words.folders,
  may: isLeader,
  fields: {
    name: { ...folderFields.name, label: words.name, type: 'text', required: true },
    icon: { ...folderFields.icon, label: words.icon, type: 'text', initial: folderLook.icon },
    color: { label: words.color, type: 'color', initial: folderLook.color },
    description: { ...folderFields.description, label: words.description, type: 'long' },
    audience: {
      label: words.readers,
      type: 'choice',
      choices: { all: shared.everyone, trainee: shared.trainees, ibo: 'IBO', leader: shared.leaders },
      required: true,
      initial: 'ibo',
    },
    min_rank: {
      label: words.rank,
      type: 'choice',
      choices: Object.fromEntries([
        [0, shared.everyone],
        ...companyRanks.map(({ id, code, name }) => [id, `${code} · ${name}`]),
      ]),
      required: true,
      initial: 0,
    },
    is_global: { label: shared.allUsers, type: 'flag' },
    show_in_pres: { label: shared.showInPresentation, type: 'flag' },
  },
  together: ['audience', 'min_rank', 'is_global'],
  columns: { name: true, files: shared.documents, audience: true, is_global: true, leader: roleWords.leader },
  // `leader` is null for the reader's own folders, and false sorts before true, so their own come
  // first and the others follow, grouped by owner.
  rows: (_, me) => sql`
    select d.*, (select count(*)::int from documents where folder_id = d.id) as files
    from (${folders(me)}) d order by leader is not null, owner_id, name, id`,
  change: {
    // A row with an id is changed; without one a folder is made, and its new id is handed back.
    store: async (call, { id }, values) =>
      id
        ? updateFolder({ ...call, body: { ...values, id } })
        : (await createFolder({ ...call, body: values })).item?.id,
    // The type tells deleteDocuments that this id is a folder's, so the documents inside go too.
    remove: async (call, { id }) => {
      await deleteDocuments({ ...call, body: { type: 'folder', id } });
      return undefined;
    },
  },
});

adminTable('documents', {
  title: shared.documents,
  may: isLeader,
  fields: {
    folder_id: {
      label: words.folder,
      type: 'choice',
      // Joining text to a null leader gives null, which concat_ws leaves out. The reader's own
      // folder is labelled with icon and name, while another leader's also ends in "· " and their
      // name, which tells folders of the same name apart.
      choices: (_, me) => sql`
        select id as value, concat_ws(' ', icon, name, '· ' || leader) as label
        from (${folders(me)}) d order by leader is not null, owner_id, name, id`,
      required: true,
    },
    lang: {
      label: shared.language,
      type: 'choice',
      choices: { all: shared.forAllLanguages, ...texts.languages },
      required: true,
      initial: 'all',
    },
    name: { ...documentFields.name, label: words.name, type: 'text' },
    file: { ...documentFile, label: words.file, type: 'file', required: true, once: true },
  },
  columns: { name: true, folder: words.folder, lang: true, leader: roleWords.leader },
  // The inner join does the limiting: a document whose folder is not in the query does not appear.
  // `bytes` is not a column of the table on the page; it is selected because `store` compares it.
  rows: (_, me) => sql`
    select f.id, f.name, f.folder_id, f.lang, f.bytes, d.name as folder, d.leader
    from documents f join (${folders(me)}) d on d.id = f.folder_id order by f.created_at desc, f.id desc`,
  // The document is read again through documentsFor, for this reader. If that gives no row, `file`
  // is undefined and no link is built.
  details: async (reader, { id }) => {
    const [file] = await documentsFor(reader, sql`f.id = ${id}`);
    return html`${file && html`<a class="button" href="${addressOf(file)}" target="_blank" rel="noopener">${texts.open[reader.language]} ↗</a>`}`;
  },
  change: {
    // `id` and `bytes` are those of the stored row, `values` those of the form.
    store: async (call, { id, bytes }, values) => {
      if (!id) return (await addDocument({ ...call, body: values })).item?.id;
      // A new one's form has come again, after its answer was lost, and with another file.
      const upload = uploadOf(call);
      // Only the sizes are compared. For a stored document of 1,200 bytes an upload of 1,300 is
      // refused, while one of 1,200 goes on to the update, which changes the fields and leaves the
      // stored file as it is. A form without an upload passes too.
      if (upload && upload.size !== bytes) throw new Refusal(404, fileWords.notFound);
      return updateDocument({ ...call, body: { ...values, id } });
    },
    // The same call as for folders but with type "file", so the id is matched against the document
    // itself.
    remove: async (call, { id }) => {
      await deleteDocuments({ ...call, body: { type: 'file', id } });
      return undefined;
    },
  },
});
