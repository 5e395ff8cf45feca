export const screens = {
  CelebrationCard: () => import('./CelebrationCard'),
  HomeScreen: () => import('./HomeScreen'),
  RecognitionWallPage: () => import('./RecognitionWallPage'),
};
