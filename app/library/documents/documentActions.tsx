/*
 * Gathers what may be done with one document and opens the sheet that offers it. The list depends
 * on whether the file is missing, external, of a certain kind, kept on the device, and editable by
 * this member. The options hold functions that go to the screen state, the file flows or the local
 * copy; optionsSheet runs the chosen one.
 */
import Broom from '~icons/ic/round-cleaning-services';
import Upload from '~icons/ic/round-cloud-upload';
import Delete from '~icons/ic/round-delete-outline';
import Move from '~icons/ic/round-drive-file-move';
import Rename from '~icons/ic/round-drive-file-rename-outline';
import Insights from '~icons/ic/round-insights';
import OpenInNew from '~icons/ic/round-open-in-new';
import Save from '~icons/ic/round-save-alt';
import Share from '~icons/ic/round-share';
import Translate from '~icons/ic/round-translate';
import Eye from '~icons/ic/round-visibility';
import { downloadStateFor } from '../../core/downloads';
import { documentKindFor } from '../../core/fileKinds';
import { openWithOtherApp, saveToPhone } from '../../core/openFileOrUrl';
import { share } from '../../core/share';
import { openStatsSheet } from './DocumentStatsSheet';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import { DocumentThumbnail } from './DocumentThumbnail';
import type { DocumentFile } from './documents';
import { languageMark, documentsText as text } from './documents.texts';
import { changeFileLanguageFlow, deleteFileFlow, moveFileFlow, renameFileFlow } from './fileActions';
import { documentKind, documentSourceUrl, isExternalDocument, takeLocalCopy } from './files';
import { optionsSheet, type SheetOption } from './OptionsSheet';

/** What can be done with a file. */
export async function documentActionsSheet(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  const kind = documentKind(file);
  const isMissing = file.available === 'missing';
  const isExternal = isExternalDocument(file);
  const download = isExternal ? undefined : downloadStateFor(documentSourceUrl(file));
  // Asked before the options are built, since the entry for removing the local copy depends on it.
  // An external document has no download, so `copy` stays undefined and that entry is left out.
  const copy = await download?.kept();
  // The page may have been left during the wait above; its sheet must not open over another one.
  if (!state.page.shown) return;

  // Filled in the order of display. optionsSheet finds the chosen option by its place in this
  // array.
  const options: SheetOption[] = [];
  if (!isMissing && !['zip', 'apk'].includes(kind))
    options.push({ icon: Eye, label: text('open_app'), run: () => state.openInApp(file) });
  if (!isMissing && !isExternal) {
    // Films, sound and pictures are offered only in the app, where the line above has already put
    // them.
    if (!['video', 'audio', 'image'].includes(kind))
      options.push({ icon: OpenInNew, label: text('open_phone'), run: () => state.openWithPhone(file) });
    options.push(
      { icon: Share, label: text('share'), run: () => takeLocalCopy(file, openWithOtherApp) },
      { icon: Save, label: text('save_device'), run: () => takeLocalCopy(file, saveToPhone) },
    );
  }
  // There is no file to hand over here, so its name and link are shared as text; the other share
  // entry passes on a local copy.
  if (isExternal) options.push({ icon: Share, label: text('share'), run: () => share(`${file.name}\n${file.url}`) });
  if (copy) options.push({ icon: Broom, label: text('remove_local'), run: () => download?.forget() });
  if (state.canEditFile(file)) {
    // The new upload comes first among the editing options and replaces this file, which is why
    // the file itself is passed along.
    if (isMissing)
      options.push({
        icon: Upload,
        label: text('reupload'),
        run: () => state.uploadDocumentsBatch(file),
        gold: true,
      });
    options.push(
      { icon: Insights, label: text('stats'), run: () => openStatsSheet(file), gold: true },
      {
        icon: Translate,
        label: `${text('file_lang')}: ${languageMark(file.lang)}`,
        run: () => changeFileLanguageFlow(state, file),
      },
      { icon: Rename, label: text('rename'), run: () => renameFileFlow(state, file) },
      { icon: Move, label: text('move'), run: () => moveFileFlow(state, file) },
      { icon: Delete, label: text('delete'), run: () => deleteFileFlow(state, file), danger: true },
    );
  }
  const { size, uploader_name } = file;
  // The dash stands for an unknown size and is dropped like an empty one, so the line has no gaps:
  // without a size, the kind is followed directly by the uploader.
  const facts = [documentKindFor(kind).label, size !== '—' && size, uploader_name && `${text('by')}: ${uploader_name}`];
  await optionsSheet(file.name, options, {
    subtitle: facts.filter(Boolean).join(' · '),
    badge: <DocumentThumbnail file={file} size={44} />,
  });
}
