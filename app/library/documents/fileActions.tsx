/*
 * Carries out what can be done to one file: set its language, rename it, move it or delete it.
 * Each flow asks first and sends nothing if the question is closed. Language, move and delete then
 * go through `change`, which tells the outcome and refreshes the list either way; renaming sends
 * from inside its sheet and refreshes only once that has succeeded.
 */
import { type DocumentLanguage, documentFields } from '../../../common/library/document';
import { showChoices } from '../../core/choices';
import { downloadStateFor } from '../../core/downloads';
import { Form } from '../../core/Form';
import { messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { showFailure } from '../../core/snack';
import { ListRow } from '../../ui/ListRow';
import look from '../../ui/look.module.css';
import rows from '../../ui/rows.module.css';
import { showTextSheet } from '../../ui/TextSheet';
import { ColorCircleBadge } from '../ColorCircleBadge';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import { type DocumentFile, type DocumentFolder, documentsService } from './documents';
import { documentsText as text } from './documents.texts';
import { documentExtension, documentSourceUrl, isExternalDocument } from './files';
import { confirmDocumentsAction } from './folderActions';
import { languageChoices } from './languageChoices';

export async function changeFileLanguageFlow(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  const chosen = await showChoices<DocumentLanguage>(
    `🌍 ${text('file_lang')}`,
    [...languageChoices(), { key: 'all', label: `🌐 ${text('lang_any')}` }],
    file.lang,
  );
  if (!chosen || chosen === file.lang) return;
  await change(state, text('saved'), () => documentsService.setDocumentLanguage(file, chosen));
}

export async function renameFileFlow(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  // Without an extension this is the empty string, so adding it to a name changes nothing.
  const ending = documentExtension(file) && `.${documentExtension(file)}`;
  // With the extension "pdf", "Plan.PDF" is shown as "Plan", and typing "Budget" sends
  // "Budget.pdf". An empty ending has to be falsy here, since `slice(0, -0)` would cut away the
  // whole name.
  const hasEnding = ending && file.name.toLowerCase().endsWith(ending.toLowerCase());
  const shown = hasEnding ? file.name.slice(0, -ending.length) : file.name;
  // Text left as shown gives back the old name exactly, even where its ending is in capitals or
  // absent.
  const form = new Form(`document_${file.id}`, { text: shown }, ({ text }) => ({
    name: text === shown ? file.name : text.trim() + ending,
  }));
  // The ending counts towards the longest name: ".pdf" leaves 4 characters fewer to type.
  const words = {
    title: text('rename'),
    isSmall: true,
    label: text('name'),
    send: text('save'),
    longest: documentFields.name.longest - ending.length,
    lines: 1,
    end: <span class={look.soft}>{ending}</span>,
  };
  const save = () => form.send((changes) => documentsService.updateFile(file.id, changes));
  if (!(await showTextSheet(words, form, save))) return;
  state.showDocumentsSnack(`✓ ${text('renamed')}`);
  await state.refreshCurrentView();
}

const chooseFolderSheet = (folders: DocumentFolder[]): Promise<DocumentFolder | undefined> =>
  navigator.sheet<DocumentFolder>(text('choose_folder'), (close) => (
    <div class={rows.sheet}>
      <h2>{text('choose_folder')}</h2>
      {!folders.length && <p class={look.soft}>{text('no_other_folder')}</p>}
      {folders.map((folder) => (
        <ListRow
          key={folder.id}
          start={<ColorCircleBadge folder={folder} size={40} />}
          title={folder.name}
          text={text('n_files', { n: folder.file_count })}
          onClick={() => close(folder)}
        />
      ))}
    </div>
  ));

export async function moveFileFlow(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  // The file's present folder is no target, nor is one that this member cannot edit.
  const others = state.folders.filter((folder) => folder.id !== file.folder_id && state.canEditFolder(folder));
  const folder = await chooseFolderSheet(others);
  if (!folder) return;
  await change(state, `${text('moved')} → ${folder.name}`, () => documentsService.moveDocument(file, folder.id));
}

export async function deleteFileFlow(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  if (!(await confirmDocumentsAction(`"${file.name}"\n${text('del_file')}`))) return;
  // The phone's copy is forgotten only after the server's deletion has gone through; if that
  // fails, the copy stays. Nobody waits for the forgetting.
  await change(state, text('deleted'), async () => {
    await documentsService.deleteDocument(file.id);
    if (!isExternalDocument(file)) void downloadStateFor(documentSourceUrl(file)).forget();
  });
}

/** Says what was done, or why it was not; the list shows what has become of it, also after a lost answer. */
async function change(state: DocumentsScreenState, done: string, work: () => Promise<void>): Promise<void> {
  // A failure of `work` is handled here and not passed on, so the refresh below still runs.
  await work().then(
    () => state.showDocumentsSnack(`✓ ${done}`),
    (error) => showFailure(messageOf(error)),
  );
  await state.refreshCurrentView();
}
