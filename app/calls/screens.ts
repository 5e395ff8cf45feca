export const screens = {
  CallScreen: () => import('./call/CallScreen'),
};
