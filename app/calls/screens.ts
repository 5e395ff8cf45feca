import { asking } from '../core/screens';

export const screens = {
  CallScreen: () => import('./call/CallScreen'),
  LiveRoomScreen: () => import('./live/room/LiveRoomScreen'),
  LiveSessionForm: () => import('./live/LiveSessionForm'),
  LiveSessionsScreen: asking(
    () => import('./live/LiveSessionsScreen'),
    '/v1/live/sessions.php?action=feed',
    '/v1/live/sessions.php?action=list&status=all&limit=30',
    '/v1/live/room.php?action=config',
  ),
  /** Where an invitation to a live leads, also without an account. */
  LiveWebPage: () => import('./live/LiveWebPage'),
  VoiceRoomScreen: () => import('./voice/VoiceRoomScreen'),
  /** Where a guest link into a voice room leads, also without an account. */
  VoiceWebPage: () => import('./voice/VoiceWebPage'),
};
