import { when } from 'mobx';
import { openCallFromPush } from '../calls/call/call';
import { apiClient } from '../core/api';
import { navigator } from '../core/navigator';
import { type Destination, page } from '../routes';
import { openChat } from '../services/openChat';
import { readNotificationPayload } from './payload';

/**
 * The screen that a notification leads to, by its type and link; the first rule that fits decides. Nothing where there
 * is none, and the inbox is the place to be.
 */
export function notificationTargetPage(linkId = '', linkType = '', type = ''): Destination | undefined {
  const t = type.toLowerCase();
  const l = linkType.toLowerCase();
  const number = /^[-+]?\d+$/.test(linkId) ? Number(linkId) : 0;
  const id = number > 0 ? number : undefined;
  const is = (word: string) => t === word || l === word;
  const has = (...words: string[]) => words.some((word) => t.includes(word) || l.includes(word));
  const trainee = apiClient.role === 'trainee';

  if (l === 'live' || t.startsWith('live')) return id ? page('calls/LiveRoomScreen', { sessionId: id }) : undefined;
  if (is('pres_order')) return page('outreach/PresentationOrdersScreen', { orderId: id });
  if (is('campaign')) return id ? page('outreach/CampaignAssistScreen', { campaignId: id }) : undefined;
  if (is('tickets')) return page('events/MyTicketsScreen', { tab: t === 'ticket' ? 'tickets' : 'events', eventId: id });
  if (is('ticket_order'))
    return id ? page('events/EventScreen', { id, tab: 'orders' }) : page('events/EventsListScreen');
  if (is('event_door')) return page('events/DoorCheckinScreen', { eventId: id });
  if (is('onboarding')) return page('account/FirstStepsPage');
  if (is('app_update')) return page('services/UpdatePage');
  if (is('content_request')) return page('home/ContentAccessRequestsPage');
  if (is('rank_request')) return page('network/RankRequestsScreen', { requestId: id });
  if (is('habit_struggle')) return page('growth/HabitsScreen', { tab: 'team', struggleId: id });
  if (is('habit_reply')) return page('growth/HabitsScreen', { atReply: true });
  if (is('qna_question')) return page('academy/QnaScreen', { tab: 'incoming', questionId: id });
  if (is('qna_answer')) return page('academy/QnaScreen', { tab: 'my', questionId: id });
  if (is('book')) return id ? page('library/BookDetailScreen', { id }) : undefined;
  if (is('focus')) return page('daily_work/DeepWorkScreen');
  if (l === 'new_member' || (l === 'trainee' && (id || !trainee)))
    return id
      ? page('team_reports/TeamMemberReportScreen', { userId: id })
      : page(l === 'trainee' ? 'network/MyTraineesScreen' : 'network/NetworkMembersScreen');
  if (is('rank')) return page('network/MyRankScreen');
  if (is('recognition')) return page('home/RecognitionWallPage');
  if (l === 'academy') return page('academy/TrainingJourneyScreen');
  if (l === 'presentation') return page('outreach/PresentationGateScreen', { visitorId: id });
  if (is('voice_chat')) return id ? page('calls/VoiceRoomScreen', { roomId: id }) : page('messenger/ChatListScreen');
  if (is('chat') || has('messenger')) return page('messenger/ChatListScreen', { roomId: id });
  if (has('document') || l === 'doc' || l === 'doc_file')
    return page('library/DocumentsScreen', { documentId: id ? String(id) : undefined });
  if (t === 'trainee_report' || l === 'trainee' || t === 'signup_approval')
    return trainee ? undefined : page('network/MyTraineesScreen');
  if (has('report')) return page(trainee ? 'daily_work/TraineeDailyReportScreen' : 'daily_work/IboDailyReportScreen');
  if (has('todo', 'task')) return page('daily_work/TodoAgendaScreen');
  if (has('prospect', 'lead')) return page('prospects/ProspectsScreen', { prospectId: id });
  if (has('coaching', 'booking')) return page('account/ProfileHubPage', { tab: 't_coach', bookingId: id });
  if (has('testimonial')) return page('account/ProfileHubPage', { tab: 't_reviews' });
  if (has('profile')) return page('account/ProfileHubPage');
  if (has('viral')) return page('outreach/ViralFeedScreen');
  if (has('event', 'calendar', 'appointment'))
    return page('daily_work/StrategicCalendarScreen', { entryId: l === 'calendar' ? id : undefined });
  return undefined;
}

export function openTarget({ screen, props }: Destination): void {
  const { top } = navigator;
  const isOpen = top?.name === screen && Object.values(props).every((value) => value === undefined);
  if (isOpen) void top.page.openedAgain?.();
  else void navigator.push(screen, props);
}

let lastTapAt = 0;

/**
 * Opens what a tapped notification is about; the inbox where it has no screen of its own. Two taps at once are one, but
 * a call that comes right after a tap still opens.
 */
export function openNotificationTarget(type = '', linkType = '', linkId = ''): void {
  if ([type, linkType].some((word) => word.toLowerCase() === 'call')) {
    void openCallFromPush(/^\d+$/.test(linkId) ? Number(linkId) : 0);
    return;
  }
  if (type === 'stay_on') return void import('../calls/activeRoom').then(({ restoreRoom }) => restoreRoom());
  // The conversation is on the screen already.
  if (linkType.toLowerCase() === 'chat' && openChat.roomId && String(openChat.roomId) === linkId) return;
  const now = Date.now();
  if (now - lastTapAt < 1200) return;
  lastTapAt = now;
  openTarget(notificationTargetPage(linkId, linkType, type) ?? page('notifications/NotificationsPage'));
}

export function routeNotificationPayload(payload: string): void {
  openNotificationTarget(...(readNotificationPayload(payload) ?? []));
}

/** The way to the home would swallow what opens before it is there; signed out, that is after the sign-in. */
export async function homeOpened(): Promise<void> {
  const isHomeOpen = () => navigator.layers.some((layer) => layer.name === 'home/HomeScreen');
  await when(() => isHomeOpen() && apiClient.currentUser !== undefined);
}

/** For a tap that opened the app or came while it was starting; it leads only the member somewhere whom it was for. */
export async function onNotificationTap(payload: string, member?: number): Promise<void> {
  await homeOpened();
  if (!member || member === apiClient.currentUser?.id) routeNotificationPayload(payload);
}
