export const screens = {
  LoginPage: () => import('./LoginPage'),
};
