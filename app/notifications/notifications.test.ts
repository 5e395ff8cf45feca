import { runInAction } from 'mobx';
import { beforeEach, expect, test, vi } from 'vitest';
import { parseUserProfile } from '../../common/account/userProfile';
import { openCallFromPush } from '../calls/call/call';
import { apiClient } from '../core/api';
import { setAppLanguage } from '../core/language';
import { navigator } from '../core/navigator';
import { phoneNow } from '../platform/clock';
import { sharedPreferences } from '../platform/preferences';
import { openTapped } from '../services/pushService';
import { ageText } from './NotificationsPage';
import { parseAppNotification } from './notificationList';
import { buildNotificationPayload } from './payload';
import { notificationTargetPage, onNotificationTap, routeNotificationPayload } from './targets';

const signIn = (role: string, id = 7) => {
  apiClient.currentUser = parseUserProfile({ id, role });
};
// The factory imports mobx itself, because `vi.mock` is moved above the file's imports. `layers`
// has to be observable, since a waiting tap is released by a change to it; with `deep: false` the
// layers put in stay plain objects.
vi.mock('../core/navigator', async () => {
  const { observable } = await import('mobx');
  return { navigator: observable({ layers: [], push: vi.fn() }, {}, { deep: false }) };
});
// Its calls are not cleared between tests, so the exact list expected below also says that no
// earlier test opened a call.
vi.mock('../calls/call/call', () => ({ openCallFromPush: vi.fn() }));
vi.mock('./InAppBanner', () => ({ showInAppBanner() {}, hideInAppBanner() {} }));
const opened = vi.mocked(navigator.push);
let now = Date.parse('2025-03-01T08:00:00Z');
beforeEach(() => {
  // Only `Date` is faked, so promises and timers run as usual. The added minute keeps a tap of one
  // test from falling into the 1,200 milliseconds after a tap of another.
  vi.useFakeTimers({ toFake: ['Date'], now: (now += 60_000) });
  opened.mockClear();
  signIn('ibo');
});

// Rows with 'x' or an empty type show that the link type alone can decide. Ids of '', '0' and '-3'
// count as none, and a row without a screen expects no target.
test.each([
  // type, link type, link id, screen, props
  ['live_call', 'live', '7', 'calls/LiveRoomScreen', { sessionId: 7 }],
  ['live_request', '', '0', undefined],
  ['pres_order', '', '', 'outreach/PresentationOrdersScreen', { orderId: undefined }],
  ['campaign', 'campaign', '7', 'outreach/CampaignAssistScreen', { campaignId: 7 }],
  ['', 'onboarding', '', 'account/FirstStepsPage'],
  ['app_update', '', '', 'services/UpdatePage'],
  ['Content_Request', '', '', 'home/ContentAccessRequestsPage'],
  ['rank_request', 'rank', '4', 'network/RankRequestsScreen', { requestId: 4 }],
  ['rank', '', '', 'network/MyRankScreen'],
  ['recognition', 'recognition', '', 'home/RecognitionWallPage'],
  ['habit_struggle', 'habit_struggle', '4', 'growth/HabitsScreen', { tab: 'team', struggleId: 4 }],
  ['habit_reply', '', '', 'growth/HabitsScreen', { atReply: true }],
  ['qna_question', 'qna_question', '4', 'academy/QnaScreen', { tab: 'incoming', questionId: 4 }],
  ['qna_answer', 'qna_answer', '4', 'academy/QnaScreen', { tab: 'my', questionId: 4 }],
  ['book', 'book', '4', 'library/BookDetailScreen', { id: 4 }],
  ['report_rank', '', '', 'daily_work/IboDailyReportScreen'],
  ['x', 'academy', '', 'academy/TrainingJourneyScreen'],
  ['academy', '', '', undefined],
  ['presentation', 'presentation', '3', 'outreach/PresentationGateScreen', { visitorId: 3 }],
  ['new_member', 'new_member', '8', 'team_reports/TeamMemberReportScreen', { userId: 8 }],
  ['trainee_report', 'trainee', '8', 'team_reports/TeamMemberReportScreen', { userId: 8 }],
  ['trainee_report', 'trainee', '', 'network/MyTraineesScreen'],
  ['presentation', '', '', undefined],
  ['voice_chat', '', '9', 'calls/VoiceRoomScreen', { roomId: 9 }],
  ['voice_chat', '', '', 'messenger/ChatListScreen', {}],
  ['chat', 'chat', '42', 'messenger/ChatListScreen', { roomId: 42 }],
  ['new_messenger_group', '', '-3', 'messenger/ChatListScreen', { roomId: undefined }],
  ['x', 'doc_file', '5', 'library/DocumentsScreen', { documentId: '5' }],
  ['signup_approval', '', '', 'network/MyTraineesScreen'],
  ['daily_report_ring', 'daily_report', '', 'daily_work/IboDailyReportScreen'],
  ['todo_ring', 'todo', '', 'daily_work/TodoAgendaScreen'],
  ['x', 'task', '', 'daily_work/TodoAgendaScreen'],
  ['leader_note', '', '', 'prospects/ProspectsScreen'],
  ['prospect', 'prospect', '5', 'prospects/ProspectsScreen', { prospectId: 5 }],
  ['coaching_booked', 'booking', '6', 'account/ProfileHubPage', { tab: 't_coach', bookingId: 6 }],
  ['testimonial', '', '', 'account/ProfileHubPage', { tab: 't_reviews' }],
  ['viral', '', '', 'outreach/ViralFeedScreen'],
  ['appointment_soon', '', '', 'daily_work/StrategicCalendarScreen', {}],
  ['calendar', 'calendar', '2', 'daily_work/StrategicCalendarScreen', { entryId: 2 }],
  ['event', 'tickets', '2', 'events/MyTicketsScreen', { tab: 'events', eventId: 2 }],
  ['', '', '', undefined],
])('%s, %s, %s leads to %s', (type, linkType, linkId, screen, props = {}) => {
  // `toEqual` treats a property that is undefined like a missing one, so `{ orderId: undefined }`
  // also matches empty props.
  expect(notificationTargetPage(linkId, linkType, type)).toEqual(screen && { screen, props });
});

test('a trainee gets the trainee pages, and none about all trainees', () => {
  signIn('trainee');
  // The rows above, signed in as an `ibo`, lead to `IboDailyReportScreen` for the daily report;
  // the role makes the difference.
  expect(notificationTargetPage('', '', 'daily_report')?.screen).toBe('daily_work/TraineeDailyReportScreen');
  expect(notificationTargetPage('', '', 'Trainee_Report')).toBeUndefined();
  // Whom they have invited they call, too.
  expect(notificationTargetPage('8', 'trainee', 'new_member')?.props).toEqual({ userId: 8 });
});

test('a tapped payload opens its screen once; without a screen of its own, the inbox', () => {
  // Keeps the first two arguments of each push; further ones do not matter here.
  const screens = () => opened.mock.calls.map(([screen, props]) => [screen, props]);
  routeNotificationPayload(buildNotificationPayload('chat', 'chat', 42));
  vi.setSystemTime(now + 1199);
  // 1,199 milliseconds after the chat this tap is dropped, while the call in the next line still
  // goes through.
  routeNotificationPayload('qvl|rank||');
  routeNotificationPayload('qvl|call|call|5');
  vi.setSystemTime(now + 1200);
  // Exactly 1,200 milliseconds after the chat is late enough, so neither the dropped tap nor the
  // call has started the wait anew. The payload names no screen and opens the inbox.
  routeNotificationPayload('morning_summary');
  vi.setSystemTime(now + 2400);
  routeNotificationPayload('qvl|call|call|abc');
  vi.setSystemTime(now + 3600);
  routeNotificationPayload('qvl|trainee|presentation');
  expect(screens()).toEqual([
    ['messenger/ChatListScreen', { roomId: 42 }],
    ['notifications/NotificationsPage', {}],
    ['outreach/PresentationGateScreen', {}],
  ]);
  // An id that is no number, as in 'abc', reaches the call as 0.
  expect(vi.mocked(openCallFromPush).mock.calls).toEqual([[5], [0]]);

  const openedAgain = vi.fn();
  Object.assign(navigator, { top: { name: 'outreach/ViralFeedScreen', page: { openedAgain } } });
  vi.setSystemTime(now + 4800);
  routeNotificationPayload('qvl|viral||');
  // The screen is already on top, so its page is told that it was opened again and the pushes stay
  // at 3.
  expect([openedAgain.mock.calls.length, screens().length]).toEqual([1, 3]);
  // The navigator is shared by all tests here; a `top` left behind would change where later taps
  // go.
  Object.assign(navigator, { top: undefined });
});

test('a tap that starts the app waits for the home of its member', async () => {
  const home = { name: 'home/HomeScreen', kind: 'page' } as never;
  apiClient.currentUser = undefined;
  // Two taps for different members, both made before anybody is signed in.
  const waiting = [onNotificationTap('qvl|rank||', 7), onNotificationTap('qvl|viral||', 8)];
  // Gives the waiting taps a turn, so that the next line would notice one that opens too early.
  await Promise.resolve();
  expect(opened).not.toHaveBeenCalled();
  signIn('ibo', 8);
  // The member alone is not enough; the home among the layers lets the taps go on.
  runInAction(() => (navigator.layers = [home]));
  await Promise.all(waiting);
  // Member 8 has signed in, so the tap for member 7 ends without opening anything.
  expect(opened.mock.calls.map(([screen]) => screen)).toEqual(['outreach/ViralFeedScreen']);

  // The service worker notes a tap by the phone's clock, the app goes by the server's.
  vi.setSystemTime(phoneNow() + 6 * 3_600_000);
  await sharedPreferences.set('tapped_notification', { payload: 'qvl|rank||', member: 8, at: phoneNow() });
  await openTapped();
  // One push from the tap above and one from the stored tap.
  expect(opened).toHaveBeenCalledTimes(2);
});

test('reads what the server sends, whatever its form', () => {
  const created_at = '2025-03-01 08:15:00';
  // A time without a zone is read as three hours ahead of UTC: 08:15 becomes 05:15Z. `body` stands
  // in for a missing `message`.
  expect(parseAppNotification({ id: 5, type: 'PROSPECT', body: 'x', created_at, is_read: '1' })).toMatchObject({
    type: 'prospect',
    message: 'x',
    color: 'emerald',
    icon: 'person_add',
    isRead: true,
    createdAt: new Date('2025-03-01T05:15:00Z'),
  });
  // An unreadable time becomes the present one, which can be compared exactly because the clock
  // stands still.
  expect(parseAppNotification({ id: 5, created_at: 'yesterday' }).createdAt.getTime()).toBe(now);
  // Even digits fail when they come as a string.
  expect(() => parseAppNotification({ id: '12' })).toThrow();
});

// The values sit at the edges of the units: 59 and 60 seconds, and 13 days, which round down to
// one week.
test.each([
  [59, '59s'],
  [60, '1m'],
  [3 * 3600, '3h'],
  [6 * 86_400, '6d'],
  [13 * 86_400, '1w'],
])('%i seconds ago is %s', (seconds, text) => {
  setAppLanguage('en');
  expect(ageText(new Date(now - seconds * 1000), now)).toBe(text);
});
