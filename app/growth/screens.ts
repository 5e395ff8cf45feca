export const screens = {
  HabitsScreen: () => import('./habits/HabitsScreen'),
  Journey90Screen: () => import('./journey/Journey90Screen'),
  MentalBankScreen: () => import('./mental_bank/MentalBankScreen'),
};
