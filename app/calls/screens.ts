export const screens = {
  CallScreen: () => import('./call/CallScreen'),
  LiveSessionForm: () => import('./live/LiveSessionForm'),
  LiveSessionsScreen: () => import('./live/LiveSessionsScreen'),
  LiveWebPage: () => import('./live/LiveWebPage'),
};
