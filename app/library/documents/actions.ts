/** Everything that opens over the documents, as one file to fetch. */
export { documentActionsSheet } from './documentActions';
export { folderOptionsSheet, saveFolderFlow } from './folderActions';
export { openUsageSheet } from './UsageSheet';
