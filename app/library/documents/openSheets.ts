/*
 * Hands the taps of the documents screen on to a module of sheets that is loaded on demand; when
 * loading gives nothing, the optional call leaves the tap without effect.
 */
import { loadPart } from '../../core/loadPart';
import type { DocumentsScreenState } from './DocumentsScreen.state';
import type { DocumentFile, DocumentFolder } from './documents';

/** Sheets and what they do, which come with their first use. */
const actions = () => loadPart(() => import('./actions'));

export const openFileActions = async (state: DocumentsScreenState, file: DocumentFile) =>
  (await actions())?.documentActionsSheet(state, file);

/**
 * The right to edit is asked first, so a folder that can't be edited doesn't even load the sheets.
 */
export async function openFolderActions(state: DocumentsScreenState, folder: DocumentFolder) {
  if (state.canEditFolder(folder)) await (await actions())?.folderOptionsSheet(state, folder);
}

export const addFolder = async (state: DocumentsScreenState) => (await actions())?.saveFolderFlow(state);

export const openUsage = async () => (await actions())?.openUsageSheet();
