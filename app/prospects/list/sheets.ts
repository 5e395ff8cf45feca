/** Everything that opens over the list, as one file to fetch. */
export { showChoices } from '../../core/choices';
export { showOutcomeSheet } from '../OutcomeSheet';
export { showFigures } from './FiguresSheet';
export { showMergeSheet } from './MergeSheet';
export { showPresentationLinks } from './PresentationLinkCard';
export { showProspectSheet } from './ProspectSheet';
export { showPeople } from './people';
export { showQuickAddSheet } from './QuickAddCard';
