export const screens = {
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  LoginPage: () => import('./LoginPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
