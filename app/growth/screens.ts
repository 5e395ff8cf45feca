export const screens = {
  GoalSettingScreen: () => import('./goals/GoalSettingScreen'),
  GoalsScreen: () => import('./goals/GoalsScreen'),
  DreamBoardScreen: () => import('./dreams/DreamBoardScreen'),
  DreamDetailScreen: () => import('./dreams/DreamDetailScreen'),
  HabitsScreen: () => import('./habits/HabitsScreen'),
  Journey90Screen: () => import('./journey/Journey90Screen'),
  MentalBankScreen: () => import('./mental_bank/MentalBankScreen'),
};
