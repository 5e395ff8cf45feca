export const screens = {
  PresentationGateScreen: () => import('./gate/PresentationGateScreen'),
  PresentationOrdersScreen: () => import('./orders/PresentationOrdersScreen'),
  ViralFeedScreen: () => import('./viral/ViralFeedScreen'),
};
