import LoginPage from './LoginPage';

export const screens = {
  AddTestimonialPage: () => import('./hub/AddTestimonialPage'),
  EditProfileScreen: () => import('./EditProfileScreen'),
  FirstStepsPage: () => import('./firstSteps/FirstStepsPage'),
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  HubItemEditor: () => import('./hub/HubItemEditor'),
  // It arrives with the app itself.
  LoginPage: async () => ({ default: LoginPage }),
  HubPreviewPage: () => import('./hub/HubPreviewPage'),
  ProfileHubPage: () => import('./hub/ProfileHubPage'),
  SettingsPage: () => import('./SettingsPage'),
  SignUpPage: () => import('./signUp/SignUpPage'),
  TeamTrackerPage: () => import('./firstSteps/TeamTrackerPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
