import { apiClient, serverRootUrl } from '../core/api';

/** The member's part of a link: the handle, or the id while there is none. */
export const ownName = (): string => {
  const { handle, id } = apiClient.currentUser ?? {};
  return encodeURIComponent(handle?.trim() || (id ?? ''));
};

/** Where visitors watch the presentation: the own, or another member's. */
export const gateLink = (handle = ''): string =>
  apiClient.currentUser ? `${serverRootUrl()}/g/${handle || ownName()}` : '';
/** Where visitors answer the questionnaire and become the member's prospects. */
export const presentationLink = (): string => `${serverRootUrl()}/p/${ownName() || 'user'}`;
