import { toBoolLoose, toText } from '../common/json';
import { apiClient } from './core/api';
import { type Args, navigator } from './core/navigator';
import type { ScreenName } from './core/screens';
import { loadSavedToken } from './core/session';
import { preferences } from './platform/preferences';
import { resolveStartPage } from './startPage';

/** A screen with its props. */
export interface Destination {
  /** Any screen; typed as one that takes whatever props it is given, since `page` has checked them. */
  screen: 'account/NotFoundPage';
  props: object;
}
export const page = <Name extends ScreenName>(screen: Name, ...[props]: Args<Name>): Destination => ({
  screen: screen as Destination['screen'],
  props: props ?? {},
});

/** The names of pages, which are also the addresses that lead into the app. */
const routes: Record<string, Destination> = {
  '/home': page('account/WelcomePage'),
  '/forgot-password': page('account/ForgotPasswordPage'),
  '/dashboard': page('home/HomeScreen', { role: 'ibo' }),
  '/leg-settings': page('network/LegSettingsScreen'),
  '/prospects': page('prospects/ProspectsScreen'),
  '/add-prospect': page('prospects/ProspectFormScreen'),
  '/goals': page('growth/GoalsScreen'),
  '/mental-bank': page('growth/MentalBankScreen'),
  '/ai-coach': page('academy/AICoachPage'),
  '/calendar': page('daily_work/StrategicCalendarScreen'),
  '/network-tree': page('network/NetworkMembersScreen'),
  '/team-reports': page('team_reports/TeamReportsScreen'),
  '/todo': page('daily_work/TodoAgendaScreen'),
  '/trainees': page('network/MyTraineesScreen'),
  '/focus': page('daily_work/DeepWorkScreen'),
  '/dreams': page('growth/DreamBoardScreen'),
  '/library': page('library/VideoLibraryScreen'),
  '/communication-center': page('outreach/CommunicationHubScreen'),
  '/recognition': page('home/RecognitionWallPage'),
  '/notifications': page('notifications/NotificationsPage'),
  '/admin': page('home/AdminDashboardScreen'),
};

/** What strangers may open: they get links to these. */
const entrances = ['/home', '/login'];
const withoutSession = [...entrances, '/signup', '/forgot-password', '/prospect-landing', '/signup-ref'];

type Arguments = Record<string, unknown>;

function generateRoute(name: string, args: Arguments): Destination | undefined {
  const text = (key: string) => toText(args[key]) || undefined;
  switch (name) {
    case '/login':
      return page('account/LoginPage', { language: text('language') });
    case '/report':
      return page(
        apiClient.role === 'trainee' ? 'daily_work/TraineeDailyReportScreen' : 'daily_work/IboDailyReportScreen',
      );
    case '/prospect-landing':
      return page('prospects/ProspectIntakeScreen', { userId: text('userId') });
    case '/signup':
    case '/signup-ref':
      return page('account/SignUpPage', { referralCode: text('referralCode'), language: text('language') });
    case '/dashboard-role':
      return page('home/HomeScreen', { role: text('userRole') ?? 'ibo' });
    case '/live': {
      const code = text('code');
      return code ? page('calls/LiveWebPage', { code }) : page('calls/LiveSessionsScreen');
    }
    case '/voice':
      return page('calls/VoiceWebPage', { code: text('code') ?? '' });
    case '/live-params':
      return page('calls/LiveSessionsScreen', { guestMode: toBoolLoose(args.guestMode), leg: text('leg') });
  }
}

export const pageOfRoute = (name: string, args: Arguments = {}): Destination =>
  routes[name] ?? generateRoute(name, args) ?? page('account/NotFoundPage');

/** Opens a page by its route's name; usage counts it under that name. */
export async function openRoute(name: string, args?: Arguments): Promise<unknown> {
  if (name === '/' || name === '/splash') return location.assign('/');
  const { screen, props } = pageOfRoute(name, args);
  return navigator.push(screen, { ...props, route: name });
}

/** For a start at another address than the app's own. */
export async function openAddress({ pathname: path, search }: Location): Promise<void> {
  const pathname = path.replace(/\/$/, '');
  const query = Object.fromEntries(new URLSearchParams(search));
  const isRoomCode = ['/live', '/voice'].includes(pathname) && !!query.code && !preferences.text('auth_token');
  const guest = isRoomCode || (pathname === '/live-params' && toBoolLoose(query.guestMode));
  // It waits on the phone for whoever signs in, or signs up.
  const isInvitation = pathname === '/join-group';
  if (isInvitation) preferences.set('group_invitation', toText(query.c));
  loadSavedToken();
  // Who came in through these and reloads is still signed in.
  const passed = apiClient.isLoggedIn && entrances.includes(pathname);
  if (!passed && (guest || withoutSession.includes(pathname))) {
    const { screen, props } = pageOfRoute(pathname, query);
    return navigator.reset(screen, props);
  }
  // The rest lies over the home, where "back" leads; a reload then stays there.
  history.replaceState(history.state, '', '/');
  await resolveStartPage();
  const unknown = !(pathname in routes) && !generateRoute(pathname, query);
  const isStart = passed || isInvitation || ['/splash', '/dashboard', '/dashboard-role'].includes(pathname);
  if (!isStart && (unknown || apiClient.currentUser)) void openRoute(pathname, query);
}
