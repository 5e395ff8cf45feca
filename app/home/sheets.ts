/** Everything that opens over the home, as one file to fetch. */
export { confirmAndLogout } from '../core/confirmAndLogout';
export { showPerformanceDialog } from './PerformanceDialog';
export { openSideMenu } from './SideMenu';
