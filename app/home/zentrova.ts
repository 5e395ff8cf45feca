import { apiClient, serverRootUrl } from '../core/api';
import { inAppLanguage } from '../core/language';
import { openLink } from '../platform/links';

/** Where no address of it was set, nothing leads there. */
export const hasZentrova = (): boolean => !!apiClient.currentUser?.has_zentrova;

/**
 * Opens the outside training platform, where trainees take the package that they bought; the server knows its address.
 * False when the phone did not open it.
 */
export const openZentrova = (): boolean => openLink(inAppLanguage(`${serverRootUrl()}/zentrova`));
