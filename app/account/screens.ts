import LoginPage from './LoginPage';

export const screens = {
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  // It arrives with the app itself.
  LoginPage: async () => ({ default: LoginPage }),
  SettingsPage: () => import('./SettingsPage'),
  SignUpPage: () => import('./signUp/SignUpPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
