export const screens = {
  CampaignAssistScreen: () => import('./communication_hub/CampaignAssistScreen'),
  CommunicationHubScreen: () => import('./communication_hub/CommunicationHubScreen'),
  /** Who came in through the member's presentation link, and how far they are. */
  PresentationGateScreen: () => import('./gate/PresentationGateScreen'),
  PresentationOrdersScreen: () => import('./orders/PresentationOrdersScreen'),
  SocialMediaScreen: () => import('./social/SocialMediaScreen'),
  ViralFeedScreen: () => import('./viral/ViralFeedScreen'),
};
