import { askToLeave } from './askToLeave';
import { staysWhileSaving } from './staysWhileSaving';

/**
 * For `beforeBack`: no page closes while it is `saving`, nor before the member was asked about what would be lost. True when
 * it stays.
 */
export function staysUnsaved(page: { close(): void }, isChanged: boolean, saving = { busy: false }): boolean {
  if (staysWhileSaving(saving)) return true;
  if (isChanged) void askToLeave().then((leave) => leave && page.close());
  return isChanged;
}
