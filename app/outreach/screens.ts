export const screens = {
  CampaignAssistScreen: () => import('./hub/CampaignAssistScreen'),
  CommunicationHubScreen: () => import('./hub/CommunicationHubScreen'),
  PresentationGateScreen: () => import('./gate/PresentationGateScreen'),
  PresentationOrdersScreen: () => import('./orders/PresentationOrdersScreen'),
  SocialMediaScreen: () => import('./social/SocialMediaScreen'),
  ViralFeedScreen: () => import('./viral/ViralFeedScreen'),
};
