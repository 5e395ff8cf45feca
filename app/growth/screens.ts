export const screens = {
  Journey90Screen: () => import('./journey/Journey90Screen'),
};
