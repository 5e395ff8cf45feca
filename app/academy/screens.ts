export const screens = {
  AICoachPage: () => import('./coach/AICoachPage'),
  CoachingDaysOffEditor: () => import('./coaching/CoachingDaysOffEditor'),
  CoachingHoursEditor: () => import('./coaching/CoachingHoursEditor'),
  CoachingServicesEditor: () => import('./coaching/CoachingServicesEditor'),
  CoachingSettingsForm: () => import('./coaching/CoachingSettingsForm'),
  LessonPlayerScreen: () => import('./LessonPlayerScreen'),
  ModuleScreen: () => import('./ModuleScreen'),
  PayoutAccountsEditor: () => import('./coaching/PayoutAccountsEditor'),
  QnaScreen: () => import('./qna/QnaScreen'),
  TrainingJourneyScreen: () => import('./TrainingJourneyScreen'),
};
