export const screens = {
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  LoginPage: () => import('./LoginPage'),
  SettingsPage: () => import('./SettingsPage'),
  SignUpPage: () => import('./signUp/SignUpPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
