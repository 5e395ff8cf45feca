export const screens = {
  AdminDashboardScreen: () => import('./AdminDashboardScreen'),
  CelebrationCard: () => import('./CelebrationCard'),
  ContentAccessRequestsPage: () => import('./ContentAccessRequestsPage'),
  HomeScreen: () => import('./HomeScreen'),
  NetworkStatsScreen: () => import('./NetworkStatsScreen'),
  RecognitionWallPage: () => import('./RecognitionWallPage'),
};
