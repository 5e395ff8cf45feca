export const screens = {
  CallScreen: () => import('./call/CallScreen'),
  LiveRoomScreen: () => import('./live/room/LiveRoomScreen'),
  LiveSessionForm: () => import('./live/LiveSessionForm'),
  LiveSessionsScreen: () => import('./live/LiveSessionsScreen'),
  LiveWebPage: () => import('./live/LiveWebPage'),
  VoiceRoomScreen: () => import('./voice/VoiceRoomScreen'),
  VoiceWebPage: () => import('./voice/VoiceWebPage'),
};
