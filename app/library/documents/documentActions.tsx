import Delete from '~icons/ic/round-delete-outline';
import Move from '~icons/ic/round-drive-file-move';
import Rename from '~icons/ic/round-drive-file-rename-outline';
import Translate from '~icons/ic/round-translate';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import { DocumentThumbnail } from './DocumentThumbnail';
import { languageMark, documentsText as text } from './documents.texts';
import { changeFileLanguageFlow, deleteFileFlow, moveFileFlow, renameFileFlow } from './fileActions';
import { optionsSheet, type SheetOption } from './OptionsSheet';
import type { DocumentFile } from './records';

/** What can be done with a file. */
export function documentActionsSheet(state: DocumentsScreenState, file: DocumentFile): Promise<void> {
  const options: SheetOption[] = [];
  if (state.canEditFile(file))
    options.push(
      {
        icon: Translate,
        label: `${text('file_lang')}: ${languageMark(file.lang)}`,
        run: () => changeFileLanguageFlow(state, file),
      },
      { icon: Rename, label: text('rename'), run: () => renameFileFlow(state, file) },
      { icon: Move, label: text('move'), run: () => moveFileFlow(state, file) },
      { icon: Delete, label: text('delete'), run: () => deleteFileFlow(state, file), danger: true },
    );
  return optionsSheet(file.name, options, { badge: <DocumentThumbnail file={file} size={44} /> });
}
