import { apiClient, serverRootUrl } from '../core/api';

/** The member's part of a link. */
export const ownName = (): string => encodeURIComponent(apiClient.currentUser?.handle ?? '');

/** Where visitors watch the presentation: the own, or another member's. */
export const gateLink = (handle = ''): string =>
  apiClient.currentUser ? `${serverRootUrl()}/g/${handle || ownName()}` : '';
/** Where visitors answer the questionnaire and become the member's prospects. */
export const presentationLink = (): string => `${serverRootUrl()}/p/${ownName() || 'user'}`;
