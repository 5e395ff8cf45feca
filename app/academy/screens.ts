import { leads } from '../../common/leaders';
import { apiClient } from '../core/api';
import { appLanguage } from '../core/language';
import { asking } from '../core/screens';

export const screens = {
  AICoachPage: asking(() => import('./coach/AICoachPage'), '/v1/ai/coach.php?action=history&limit=30'),
  CoachingDaysOffEditor: () => import('./coaching/CoachingDaysOffEditor'),
  CoachingHoursEditor: () => import('./coaching/CoachingHoursEditor'),
  CoachingServicesEditor: () => import('./coaching/CoachingServicesEditor'),
  CoachingSettingsForm: () => import('./coaching/CoachingSettingsForm'),
  LessonPlayerScreen: () => import('./LessonPlayerScreen'),
  ModuleScreen: () => import('./ModuleScreen'),
  PayoutAccountsEditor: () => import('./coaching/PayoutAccountsEditor'),
  QnaScreen: asking(
    () => import('./qna/QnaScreen'),
    () => `/v1/qna/list.php?scope=${leads(apiClient) ? 'incoming' : 'my'}&status=all`,
  ),
  TrainingJourneyScreen: asking(
    () => import('./TrainingJourneyScreen'),
    () => `/v1/academy/list.php?lang=${appLanguage.code}`,
  ),
};
