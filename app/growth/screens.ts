export const screens = {
  /** What a member wants from life in ten, five and two years. */
  GoalSettingScreen: () => import('./goals/GoalSettingScreen'),
  /** What is to be sold and whom to win in this year, month and week. */
  GoalsScreen: () => import('./goals/GoalsScreen'),
  DreamBoardScreen: () => import('./dreams/DreamBoardScreen'),
  DreamDetailScreen: () => import('./dreams/DreamDetailScreen'),
  HabitsScreen: () => import('./habits/HabitsScreen'),
  Journey90Screen: () => import('./journey/Journey90Screen'),
  MentalBankScreen: () => import('./mental_bank/MentalBankScreen'),
};
