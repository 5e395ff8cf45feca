export const screens = {
  InAppWebPage: () => import('./InAppWebPage'),
};
