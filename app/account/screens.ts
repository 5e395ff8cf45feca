import LoginPage from './LoginPage';

export const screens = {
  AddTestimonialPage: () => import('./profile_hub/AddTestimonialPage'),
  EditProfileScreen: () => import('./EditProfileScreen'),
  FirstStepsPage: () => import('./firstSteps/FirstStepsPage'),
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  HubItemEditor: () => import('./profile_hub/HubItemEditor'),
  // It arrives with the app itself.
  LoginPage: async () => ({ default: LoginPage }),
  HubPreviewPage: () => import('./profile_hub/HubPreviewPage'),
  ProfileHubPage: () => import('./profile_hub/ProfileHubPage'),
  SettingsPage: () => import('./SettingsPage'),
  SignUpPage: () => import('./signUp/SignUpPage'),
  TeamTrackerPage: () => import('./firstSteps/TeamTrackerPage'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
