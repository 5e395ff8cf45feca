/*
 * Maps the names of the academy's screens to the functions that load them. Each screen's code
 * comes by a dynamic import when it is asked for, and the entries made with asking also name the
 * list that their screen reads.
 */
import { leads, seesEverybody } from '../../common/leaders';
import { apiClient } from '../core/api';
import { appLanguage } from '../core/language';
import { asking } from '../core/screens';

/**
 * A function, not a constant, so that the language is read at the time of asking.
 */
const journeyPath = () => `/v1/academy/list.php?lang=${appLanguage.code}`;
/** Administrators may have come from the trainings of one leader, which are asked for by name. */
const openJourneyPath = () => !seesEverybody(apiClient) && journeyPath();

/**
 * A leader who opens QnaScreen with questionId 12 and no tab gets
 * scope=incoming&status=all&first=12; anyone else gets scope=my.
 */
export const screens = {
  AICoachPage: asking(() => import('./coach/AICoachPage'), '/v1/ai/coach.php?action=history&limit=30'),
  CoachingDaysOffEditor: () => import('./coaching/CoachingDaysOffEditor'),
  CoachingHoursEditor: () => import('./coaching/CoachingHoursEditor'),
  CoachingServicesEditor: () => import('./coaching/CoachingServicesEditor'),
  CoachingSettingsForm: () => import('./coaching/CoachingSettingsForm'),
  LessonPlayerScreen: asking(() => import('./LessonPlayerScreen'), openJourneyPath),
  ModuleScreen: asking(() => import('./ModuleScreen'), openJourneyPath),
  PayoutAccountsEditor: () => import('./coaching/PayoutAccountsEditor'),
  QnaScreen: asking(
    () => import('./qna/QnaScreen'),
    ({ tab = leads(apiClient) ? 'incoming' : 'my', questionId }) =>
      `/v1/qna/list.php?scope=${tab}&status=all${questionId ? `&first=${questionId}` : ''}`,
  ),
  TrainingJourneyScreen: asking(() => import('./TrainingJourneyScreen'), journeyPath),
};
