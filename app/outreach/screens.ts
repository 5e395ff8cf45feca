export const screens = {
  CampaignAssistScreen: () => import('./communication_hub/CampaignAssistScreen'),
  CommunicationHubScreen: () => import('./communication_hub/CommunicationHubScreen'),
  PresentationGateScreen: () => import('./gate/PresentationGateScreen'),
  PresentationOrdersScreen: () => import('./orders/PresentationOrdersScreen'),
  SocialMediaScreen: () => import('./social/SocialMediaScreen'),
  ViralFeedScreen: () => import('./viral/ViralFeedScreen'),
};
