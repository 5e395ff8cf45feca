/*
 * Builds the drawer menu of the home: a header with the member's avatar, sections of items that
 * depend on the role, and a button for logging out. Two functions describe the sections as plain
 * data, starting from the items that both roles share, and the component turns that data into
 * buttons. A tap closes the drawer first. A screen is then pushed by the button itself, while
 * another action travels through the closing drawer to openSideMenu, which runs it.
 */
import type { ComponentType } from 'preact';
import AccountTree from '~icons/ic/round-account-tree';
import AdminPanel from '~icons/ic/round-admin-panel-settings';
import Assessment from '~icons/ic/round-assessment';
import CalendarMonth from '~icons/ic/round-calendar-month';
import Campaign from '~icons/ic/round-campaign';
import Checklist from '~icons/ic/round-checklist';
import Close from '~icons/ic/round-close';
import Ticket from '~icons/ic/round-confirmation-number';
import Trophy from '~icons/ic/round-emoji-events';
import Explore from '~icons/ic/round-explore';
import Flag from '~icons/ic/round-flag';
import Folder from '~icons/ic/round-folder';
import Forum from '~icons/ic/round-forum';
import Help from '~icons/ic/round-help';
import Home from '~icons/ic/round-home';
import Hub from '~icons/ic/round-hub';
import Info from '~icons/ic/round-info';
import Insights from '~icons/ic/round-insights';
import Language from '~icons/ic/round-language';
import LiveTv from '~icons/ic/round-live-tv';
import LocalLibrary from '~icons/ic/round-local-library';
import Logout from '~icons/ic/round-logout';
import OpenInNew from '~icons/ic/round-open-in-new';
import Person from '~icons/ic/round-person';
import Psychology from '~icons/ic/round-psychology';
import Public from '~icons/ic/round-public';
import Rocket from '~icons/ic/round-rocket-launch';
import School from '~icons/ic/round-school';
import Settings from '~icons/ic/round-settings';
import SmartToy from '~icons/ic/round-smart-toy';
import Timer from '~icons/ic/round-timer';
import TrackChanges from '~icons/ic/round-track-changes';
import TrendingUp from '~icons/ic/round-trending-up';
import Tune from '~icons/ic/round-tune';
import { confirmAndLogout } from '../core/confirmAndLogout';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import type { PlainScreen } from '../core/screens';
import { CountBadge } from '../ui/CountBadge';
import look from '../ui/look.module.css';
import type { HomeScreenState } from './HomeScreen.state';
import { buttonNames } from './HomeScreen.texts';
import { homeText } from './home.texts';
import { OwnAvatar } from './OwnAvatar';
import css from './SideMenu.module.css';
import { menuText } from './SideMenu.texts';
import { hasWebAdmin, openWebAdmin } from './webAdmin';
import { hasZentrova } from './zentrova';

/**
 * Marks single items; it reaches the stylesheet as the item's --c.
 */
const gold = 'var(--gold)';

/**
 * One item of the menu as data. The items are made anew when the menu draws, so counts and role
 * are those of the state at that time.
 */
interface Item {
  icon: ComponentType;
  label: string;
  /** The screen that it opens, or what else it does. */
  opens: PlainScreen | (() => unknown);
  /**
   * A CSS colour. Without one the button gets no inline style, and the stylesheet decides.
   */
  color?: string;
  /**
   * Adds the sign for opening elsewhere; it does not change how the item is opened.
   */
  external?: boolean;
  /** How much waits there. */
  count?: number;
}
/**
 * A tuple, so that the menu can take a section apart by position into its title and its items.
 */
type Section = [title: string, items: Item[]];

/**
 * The items that trainees and members have in common. Zentrova comes as a list so that the callers
 * can spread it: it holds one item when hasZentrova() is true and none otherwise, which leaves no
 * gap in the menu. The dashboard item pushes no screen but shows a snack. Functions put into opens
 * are later called without their object, so a method used there must be bound to its state.
 */
function shared(state: HomeScreenState): Record<'dashboard' | 'profile' | 'messages', Item> & { zentrova: Item[] } {
  // Kept in a constant because the snack repeats the item's label.
  const dashboard = homeText('dashboard');
  return {
    dashboard: { icon: Home, label: dashboard, opens: () => state.showHomeSnack(dashboard) },
    profile: { icon: Person, label: menuText('profile'), opens: 'account/EditProfileScreen' },
    zentrova: hasZentrova()
      ? [{ icon: Rocket, label: menuText('zentrova'), opens: state.openZentrovaSite, external: true }]
      : [],
    messages: {
      icon: Forum,
      label: buttonNames('messages'),
      opens: 'messenger/ChatListScreen',
      count: state.messengerUnread,
    },
  };
}

/**
 * The trainee's menu, in the order in which it appears on the screen. Tickets lead to the
 * trainee's own ones here, without the leader's choice that the member's menu makes.
 */
function traineeSections(state: HomeScreenState): Section[] {
  const { dashboard, profile, zentrova, messages } = shared(state);
  return [
    [
      menuText('main'),
      [
        dashboard,
        profile,
        ...zentrova,
        { icon: Checklist, label: homeText('todoList'), opens: 'daily_work/TodoAgendaScreen' },
        { icon: School, label: menuText('training'), opens: 'academy/TrainingJourneyScreen' },
        { icon: LiveTv, label: menuText('live'), opens: 'calls/LiveSessionsScreen' },
        messages,
        { icon: Folder, label: menuText('documents'), opens: 'library/DocumentsScreen' },
        { icon: Ticket, label: menuText('tickets'), opens: 'events/MyTicketsScreen', color: gold },
        { icon: Info, label: menuText('infoCenter'), opens: 'library/InfoCenterScreen' },
        { icon: Help, label: menuText('qAndA'), opens: 'academy/QnaScreen' },
      ],
    ],
    [
      menuText('premium'),
      [
        { icon: TrackChanges, label: menuText('habitTracker'), opens: 'growth/HabitsScreen', color: gold },
        {
          icon: CalendarMonth,
          label: menuText('calendar'),
          opens: 'daily_work/StrategicCalendarScreen',
          color: gold,
        },
        { icon: Psychology, label: homeText('mentalBank'), opens: 'growth/MentalBankScreen', color: gold },
      ],
    ],
    [menuText('other'), [{ icon: Settings, label: homeText('settings'), opens: 'account/SettingsPage' }]],
  ];
}

/**
 * The menu for those who are not trainees. Being a leader changes it in two places: the tickets
 * item opens the list of events instead of the member's own tickets, and an admin section is added
 * before the documents. The item for the web admin needs hasWebAdmin() as well. Both additions are
 * spread from lists that may be empty, so nothing undefined gets among the sections. Within that
 * spread, satisfies Section makes the pair a tuple, where it could otherwise be inferred as a
 * looser array.
 */
function memberSections(state: HomeScreenState): Section[] {
  const { dashboard, profile, zentrova, messages } = shared(state);
  return [
    [
      menuText('main'),
      [
        dashboard,
        profile,
        { icon: Hub, label: menuText('profileHub'), opens: 'account/ProfileHubPage' },
        ...zentrova,
        { icon: Checklist, label: homeText('todoList'), opens: 'daily_work/TodoAgendaScreen' },
        messages,
        { icon: Info, label: menuText('infoCenter'), opens: 'library/InfoCenterScreen' },
        { icon: Help, label: menuText('qAndA'), opens: 'academy/QnaScreen' },
      ],
    ],
    [
      menuText('learning'),
      [
        { icon: LocalLibrary, label: menuText('knowledgeLibrary'), opens: 'library/VideoLibraryScreen' },
        { icon: SmartToy, label: homeText('aiCoach'), opens: 'academy/AICoachPage' },
        { icon: Timer, label: menuText('deepWork'), opens: 'daily_work/DeepWorkScreen' },
        { icon: Trophy, label: menuText('hallOfFame'), opens: 'home/RecognitionWallPage' },
        { icon: TrackChanges, label: menuText('habitTracker'), opens: 'growth/HabitsScreen' },
        { icon: TrendingUp, label: menuText('viralEngineMenu'), opens: 'outreach/ViralFeedScreen' },
        { icon: Explore, label: menuText('journey90'), opens: 'growth/Journey90Screen' },
      ],
    ],
    [
      menuText('network'),
      [
        { icon: Insights, label: homeText('networkStats'), opens: 'home/NetworkStatsScreen', color: '#0ea5e9' },
        {
          icon: Ticket,
          label: menuText('tickets'),
          opens: state.isLeader ? 'events/EventsListScreen' : 'events/MyTicketsScreen',
          color: gold,
        },
      ],
    ],
    [
      menuText('tools'),
      [
        { icon: CalendarMonth, label: menuText('calendar'), opens: 'daily_work/StrategicCalendarScreen' },
        { icon: Psychology, label: homeText('mentalBank'), opens: 'growth/MentalBankScreen' },
        { icon: Flag, label: homeText('goals'), opens: 'growth/GoalsScreen' },
        { icon: AccountTree, label: menuText('networkTree'), opens: 'network/NetworkMembersScreen' },
        { icon: Assessment, label: menuText('teamReports'), opens: 'team_reports/TeamReportsScreen' },
        { icon: Tune, label: homeText('legSettings'), opens: 'network/LegSettingsScreen' },
        { icon: Public, label: menuText('socialMedia'), opens: 'outreach/SocialMediaScreen' },
        { icon: Campaign, label: menuText('communicationHub'), opens: 'outreach/CommunicationHubScreen' },
        { icon: Settings, label: homeText('settings'), opens: 'account/SettingsPage' },
      ],
    ],
    ...(state.isLeader
      ? [
          [
            menuText('admin'),
            [
              { icon: AdminPanel, label: menuText('adminDashboard'), opens: 'home/AdminDashboardScreen', color: gold },
              ...(hasWebAdmin()
                ? [{ icon: Language, label: menuText('webAdmin'), opens: openWebAdmin, color: gold, external: true }]
                : []),
            ],
          ] satisfies Section,
        ]
      : []),
    [menuText('files'), [{ icon: Folder, label: menuText('documents'), opens: 'library/DocumentsScreen' }]],
  ];
}

/**
 * The menu does not run actions itself; it hands them to choose, which decides when they begin.
 */
interface Props {
  state: HomeScreenState;
  /** Closes the menu, and then does what was chosen. */
  choose: (action?: () => unknown) => void;
}

/**
 * Calling choose without an argument just closes the drawer, as the close button does. The avatar
 * and the log-out button pass their function along, so the upload or the question about logging
 * out begins after the menu has gone and not on top of it. An empty name falls back to the general
 * word for a user, and an item without a count is given 0.
 */
const SideMenu = observer(({ state, choose }: Props) => (
  <div class={css.menu}>
    <header class={css.head}>
      <button type="button" class={look.tool} aria-label={buttonNames('close')} onClick={() => choose()}>
        <Close />
      </button>
      <OwnAvatar state={state} onClick={() => choose(state.uploadHomeAvatar)} />
      <h2>{state.homeUser?.full_name || homeText('user')}</h2>
      <span>{state.roleLabel}</span>
    </header>
    <nav class={css.items}>
      {(state.isTrainee ? traineeSections(state) : memberSections(state)).map(([title, items]) => (
        <section key={title}>
          <h3 class={look.title}>{title}</h3>
          {items.map(({ icon: Icon, label, opens, color, external, count = 0 }) => (
            <button
              key={label}
              type="button"
              style={color && { '--c': color }}
              onClick={() => {
                // The type of opens decides the way: a function is carried out of the drawer by
                // choose and run by openSideMenu, while a string is the path of a screen and is
                // handled here.
                if (typeof opens !== 'string') return choose(opens);
                // Closed without an action, so openSideMenu finds nothing left to run and the
                // screen is opened once, by the push below.
                choose();
                void navigator.push(opens); // it is fetched while the menu slides away
              }}
            >
              <Icon />
              <span>{label}</span>
              <CountBadge count={count} />
              {external && <OpenInNew />}
            </button>
          ))}
        </section>
      ))}
    </nav>
    <button type="button" class={css.logout} onClick={() => choose(confirmAndLogout)}>
      <Logout />
      {homeText('logOut')}
    </button>
  </div>
));

/** Slides the menu in from the left. What was chosen there, and is no page, begins once it has gone. */
export async function openSideMenu(state: HomeScreenState): Promise<void> {
  // Waits until the drawer has been closed. The result is the function that was chosen, or
  // undefined when the menu was just closed or a screen was pushed from it.
  const chosen = await navigator.open<() => unknown>('drawer', buttonNames('menu'), (close) => (
    <SideMenu state={state} choose={close} />
  ));
  // The home may have been left in the meantime, and then the action is dropped, since it belongs
  // to that page. The action is awaited, so the promise returned here lasts until it is done and
  // passes on its failure.
  if (state.page.shown) await chosen?.();
}
