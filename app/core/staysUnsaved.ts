import { askToLeave } from './askToLeave';

/** For `beforeBack`, after `staysWhileSaving`: what was entered and not saved goes only when the member says so. */
export function staysUnsaved(page: { close(): void }, isChanged: boolean): boolean {
  if (isChanged) void askToLeave().then((leave) => leave && page.close());
  return isChanged;
}
