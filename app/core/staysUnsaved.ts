import { askToLeave } from './askToLeave';

/** For `beforeBack`, after `staysWhileSaving`: asks before unsaved changes are lost. True when the page stays. */
export function staysUnsaved(page: { close(): void }, isChanged: boolean): boolean {
  if (isChanged) void askToLeave().then((leave) => leave && page.close());
  return isChanged;
}
