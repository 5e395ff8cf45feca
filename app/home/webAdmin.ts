import { isLeader } from '../../common/leaders';
import * as shared from '../../common/sharedWords';
import { ApiException, apiClient, apiPost, serverRootUrl } from '../core/api';
import { appLanguage, textOf } from '../core/language';
import { showFailure, showFloatingSnack } from '../core/snack';
import { openLink } from '../platform/links';

/** Whoever keeps something on the site's own pages: super admins all of it, leaders what is theirs. */
export const hasWebAdmin = (): boolean => isLeader(apiClient);

/** Opens them in the browser, signed in already: the server's address for that is good once, and for a minute. */
export async function openWebAdmin(): Promise<void> {
  try {
    const { ticket } = await apiPost('/v1/admin/ticket.php', {}, { passing: true });
    const address = `${serverRootUrl()}/admin/enter?${new URLSearchParams({ ticket: String(ticket), lang: appLanguage.code })}`;
    // On a slow network the tap is too long ago for the browser to open a window: then it takes another one.
    if (!openLink(address))
      showFloatingSnack(textOf(shared.notOpened), {
        seconds: 10,
        action: { label: textOf(shared.open), run: () => openLink(address) },
      });
  } catch (error) {
    showFailure(error instanceof ApiException ? error.message : textOf(shared.notOpened));
  }
}
