/*
 * Maps the names of the account's pages to functions that load them. The imports are dynamic, so a
 * page's code is fetched when its function is called, and asking ties some of them to the API
 * paths they need.
 */
import { asking } from '../core/screens';
import LoginPage from './LoginPage';

/**
 * A loader resolves to a module with the page as its default, which is why LoginPage, imported
 * directly, is wrapped in such an object. The hub's second path depends on the props: any tab but
 * t_coach gives false.
 */
export const screens = {
  AddTestimonialPage: () => import('./profile_hub/AddTestimonialPage'),
  EditProfileScreen: asking(() => import('./EditProfileScreen'), '/v1/profile/get.php'),
  FirstStepsPage: asking(() => import('./firstSteps/FirstStepsPage'), '/v1/onboarding/status.php'),
  ForgotPasswordPage: () => import('./ForgotPasswordPage'),
  HubItemEditor: () => import('./profile_hub/HubItemEditor'),
  // It arrives with the app itself.
  LoginPage: async () => ({ default: LoginPage }),
  HubPreviewPage: () => import('./profile_hub/HubPreviewPage'),
  ProfileHubPage: asking(
    () => import('./profile_hub/ProfileHubPage'),
    '/v1/profile/hub.php?action=me',
    ({ tab }) => tab === 't_coach' && '/v1/profile/hub.php?action=bookings&scope=upcoming',
  ),
  SettingsPage: asking(() => import('./SettingsPage'), '/v1/profile/get.php', '/v1/rank/me.php'),
  SignUpPage: () => import('./signUp/SignUpPage'),
  TeamTrackerPage: asking(() => import('./firstSteps/TeamTrackerPage'), '/v1/onboarding/status.php?team=1&limit=100'),
  WelcomePage: () => import('./WelcomePage'),
  NotFoundPage: () => import('./NotFoundPage'),
};
