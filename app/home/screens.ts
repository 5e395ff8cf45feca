export const screens = {
  HomeScreen: () => import('./HomeScreen'),
  RecognitionWallPage: () => import('./RecognitionWallPage'),
};
