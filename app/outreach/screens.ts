/*
 * Lists this area's screens by name, each with a function that imports it when needed and the API
 * paths it asks for. The paths stand beside the import, so they are known without loading the
 * screen.
 */
import { asking } from '../core/screens';

/**
 * A path that depends on the screen's props is a function of them: campaignId 7 ends in id=7. The
 * orders' path has the same tab and scope as fetchPresentationOrders('wait').
 */
export const screens = {
  CampaignAssistScreen: asking(
    () => import('./communication_hub/CampaignAssistScreen'),
    ({ campaignId }) => `/v1/communication/hub.php?action=get&id=${campaignId}`,
  ),
  CommunicationHubScreen: asking(
    () => import('./communication_hub/CommunicationHubScreen'),
    '/v1/communication/hub.php?action=people&only=members',
    '/v1/communication/hub.php?action=history',
  ),
  /** Who came in through the member's presentation link, and how far they are. */
  PresentationGateScreen: asking(
    () => import('./gate/PresentationGateScreen'),
    '/v1/presentation/gate.php?action=visitors&filter=all',
  ),
  PresentationOrdersScreen: asking(
    () => import('./orders/PresentationOrdersScreen'),
    '/v1/orders/list.php?tab=wait&scope=mine',
  ),
  SocialMediaScreen: asking(
    () => import('./social/SocialMediaScreen'),
    '/v1/social/usage.php',
    '/v1/profile/hub.php?action=me',
    '/v1/social/posts.php?action=list&status=all',
  ),
  ViralFeedScreen: asking(() => import('./viral/ViralFeedScreen'), '/v1/viral/list.php'),
};
