export const screens = {
  CoachingDaysOffEditor: () => import('./coaching/CoachingDaysOffEditor'),
  CoachingHoursEditor: () => import('./coaching/CoachingHoursEditor'),
  CoachingServicesEditor: () => import('./coaching/CoachingServicesEditor'),
  CoachingSettingsForm: () => import('./coaching/CoachingSettingsForm'),
  PayoutAccountsEditor: () => import('./coaching/PayoutAccountsEditor'),
};
