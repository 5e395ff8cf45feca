export const screens = {
  HomeScreen: () => import('./HomeScreen'),
};
