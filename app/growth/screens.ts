import { asking } from '../core/screens';

export const screens = {
  /** What a member wants from life in ten, five and two years. */
  GoalSettingScreen: asking(() => import('./goals/GoalSettingScreen'), '/v1/trainee/life_goals.php'),
  /** What is to be sold and whom to win in this year, month and week. */
  GoalsScreen: asking(() => import('./goals/GoalsScreen'), '/v1/goals/list.php'),
  DreamBoardScreen: asking(() => import('./dreams/DreamBoardScreen'), '/v1/dream/list.php?category=all'),
  DreamDetailScreen: () => import('./dreams/DreamDetailScreen'),
  HabitsScreen: asking(
    () => import('./habits/HabitsScreen'),
    '/v1/habits/get.php',
    ({ tab }) => tab === 'team' && '/v1/habits/team.php',
  ),
  Journey90Screen: asking(
    () => import('./journey/Journey90Screen'),
    '/v1/journey/get.php',
    '/v1/journey90/routines.php',
  ),
  MentalBankScreen: asking(() => import('./mental_bank/MentalBankScreen'), '/v1/mental_bank/get.php'),
};
