/** Everything that opens over the list, as one file to fetch. */
export { showOutcomeSheet } from '../OutcomeSheet';
export { showFigures } from './FiguresSheet';
export { showMergeSheet } from './MergeSheet';
export { showFilters, showListMenu } from './menus';
export { showPresentationLinks } from './PresentationLinkCard';
export { showProspectSheet } from './ProspectSheet';
export { showPeople } from './people';
export { showQuickAddSheet } from './QuickAddCard';
