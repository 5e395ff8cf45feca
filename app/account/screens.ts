export const screens = {
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  LoginPage: () => import('./LoginPage'),
  SettingsPage: () => import('./SettingsPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
