/*
 * Draws the home in two forms, chosen by `state.isTrainee`: a top bar and a body inside the
 * pull-to-refresh area, with a bottom bar outside it. The default export hands one HomeScreenState
 * down to nearly all parts, and the small observer components read the values that change, so each
 * redraws for itself. Taps either push a screen through `navigator`, call a method of the state,
 * or open a sheet from './sheets', which is loaded on demand.
 */
import type { ComponentChildren } from 'preact';
import { useEffect } from 'preact/hooks';
import Assignment from '~icons/ic/round-assignment';
import Flag from '~icons/ic/round-flag';
import Groups from '~icons/ic/round-groups';
import Home from '~icons/ic/round-home';
import Logout from '~icons/ic/round-logout';
import Menu from '~icons/ic/round-menu';
import Notifications from '~icons/ic/round-notifications';
import Psychology from '~icons/ic/round-psychology';
import Rocket from '~icons/ic/round-rocket-launch';
import Settings from '~icons/ic/round-settings';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { DailyAffirmationCard } from '../growth/DailyAffirmationCard';
import { LifeAreaAffirmationCard } from '../growth/LifeAreaAffirmationCard';
import { inbox } from '../notifications/inbox';
import { CountBadge } from '../ui/CountBadge';
import look from '../ui/look.module.css';
import { PullToRefresh } from '../ui/PullToRefresh';
import { DreamStrip } from './DreamStrip';
import { ExecutionGrid } from './ExecutionGrid';
import { HeaderCard } from './HeaderCard';
import css from './HomeScreen.module.css';
import { HomeScreenState } from './HomeScreen.state';
import { buttonNames } from './HomeScreen.texts';
import { homeText } from './home.texts';
import { NetworkLegs, TraineeHub } from './NetworkLegs';
import { NetworkOverview } from './NetworkOverview';
import { RecognitionChannel } from './RecognitionChannel';
import { TodayReport, TraineeGreeting, TraineeGrid } from './TraineeTiles';
import { ViralStrip } from './ViralStrip';
import { hasZentrova } from './zentrova';

interface Props {
  state: HomeScreenState;
}

/**
 * The sheets come in by dynamic import, so the home can be drawn without them. Both callers below
 * use `?.` on the result: when `loadPart` yields nothing, the tap simply ends there.
 */
const sheets = () => loadPart(() => import('./sheets'));
const openMenu = async (state: HomeScreenState) => (await sheets())?.openSideMenu(state);
const logOut = async () => (await sheets())?.confirmAndLogout();

/** Trainees have no chat button: the menu says that messages wait. */
const MenuButton = observer(({ state }: Props) => {
  // With 3 unread messages a trainee's button is read out as the menu name, the messages name and
  // 3, with 3 in the badge. For others the count is forced to 0, which leaves the plain menu name.
  const waiting = state.isTrainee ? state.messengerUnread : 0;
  return (
    <button
      type="button"
      class={look.tool}
      aria-label={waiting ? `${buttonNames('menu')} · ${buttonNames('messages')} ${waiting}` : buttonNames('menu')}
      onClick={() => void openMenu(state)}
    >
      <Menu />
      <CountBadge count={waiting} />
    </button>
  );
});

/**
 * For trainees an empty span takes the place of the bell, so the header has three children in both
 * forms. `|| ''` keeps a zero out of the spoken label: 4 unread adds "4" to the name, 0 adds
 * nothing.
 */
const TopBar = observer(({ state }: Props) => (
  <header class={css.top}>
    <MenuButton state={state} />
    <h1>{homeText('appName')}</h1>
    {state.isTrainee ? (
      <span class={css.noBell} />
    ) : (
      <button
        type="button"
        class={look.tool}
        aria-label={`${buttonNames('notifications')} ${state.notificationUnread || ''}`}
        onClick={() => void navigator.push('notifications/NotificationsPage')}
      >
        <Notifications />
        <CountBadge count={state.notificationUnread} />
      </button>
    )}
  </header>
));

interface BottomItem {
  icon: ComponentChildren;
  /**
   * Also serves as the key of the button, so labels within one list must differ.
   */
  label: string;
  /**
   * Left out for the dashboard, which is the screen already shown; the tap then passes `undefined`
   * on to the state.
   */
  open?: () => unknown;
}

const BottomNav = observer(({ state }: Props) => {
  // The order matters, as `state.bottomIndex` is compared with the position in this list. The
  // 'ZTV' entry shifts those after it: settings is at 2 and log out at 3 without it, at 3 and 4
  // with it. A position therefore doesn't stand for the same entry for every trainee.
  const items: BottomItem[] = state.isTrainee
    ? [
        { icon: <Home />, label: homeText('dashboard') },
        {
          icon: <Psychology />,
          label: homeText('mentalBank'),
          open: () => navigator.push('growth/MentalBankScreen'),
        },
        ...(hasZentrova() ? [{ icon: <Rocket />, label: 'ZTV', open: state.openZentrovaSite }] : []),
        { icon: <Settings />, label: homeText('settings'), open: () => navigator.push('account/SettingsPage') },
        { icon: <Logout />, label: homeText('logOut'), open: logOut },
      ]
    : [
        { icon: <Home />, label: homeText('dashboard') },
        { icon: <Groups />, label: homeText('prospects'), open: () => navigator.push('prospects/ProspectsScreen') },
        {
          icon: <Assignment />,
          label: homeText('dailyReport'),
          open: () => navigator.push('daily_work/IboDailyReportScreen'),
        },
        { icon: <Flag />, label: homeText('goals'), open: () => navigator.push('growth/GoalsScreen') },
      ];
  // The bar neither moves the mark nor runs `open` itself: it hands both position and action to
  // `onBottomNavTap`. Where the position differs, `undefined` leaves `aria-current` off the button
  // altogether.
  return (
    <nav class={css.bottom}>
      {items.map(({ icon, label, open }, position) => (
        <button
          key={label}
          type="button"
          aria-current={position === state.bottomIndex ? 'page' : undefined}
          onClick={() => void state.onBottomNavTap(position, open)}
        >
          {icon}
          <span>{label}</span>
        </button>
      ))}
    </nav>
  );
});

/**
 * Shared by both bodies, so the strips keep the same order for trainees and members. Each gets its
 * own part of the state, not the whole.
 */
const Strips = ({ state }: Props) => (
  <>
    <RecognitionChannel state={state.recognition} />
    <ViralStrip state={state.viral} />
    <DreamStrip state={state.dreams} />
  </>
);

const TraineeBody = ({ state }: Props) => (
  <>
    <TraineeGreeting state={state} />
    <TodayReport state={state.today} />
    <LifeAreaAffirmationCard />
    <Strips state={state} />
    <TraineeGrid />
  </>
);

/**
 * Card and spacer are independent here: both show if the state has both set. A room of 120 gives
 * an empty block 120px high, 0 gives none, and a failed load of the figures takes the block away.
 */
const FirstSteps = observer(({ state: { firstSteps, firstStepsRoom, stats } }: Props) => (
  <>
    {firstSteps?.draw()}
    {firstStepsRoom > 0 && !stats.error && <div class={css.room} style={{ height: `${firstStepsRoom}px` }} />}
  </>
));

/**
 * Unlike the first steps, the card and its placeholder exclude each other. Without `orders`, 56px
 * are held if `hadOrders` is set, unless the figures failed to load.
 */
const Orders = observer(({ state: { orders, hadOrders, stats } }: Props) => {
  if (orders) return orders.draw();
  return hadOrders && !stats.error ? <div class={css.room} style={{ height: '56px' }} /> : null;
});

/** A live goes on while its host's app is closed: this is the way back. */
const OwnLive = observer(() => {
  // Read from the shared inbox and not from the home's state, so this part takes no props. The id
  // goes along to the room screen, which needs it to open that very session.
  const { live: sessionId } = inbox;
  if (!sessionId) return null;
  return (
    <button type="button" class={look.note} onClick={() => void navigator.push('calls/LiveRoomScreen', { sessionId })}>
      {homeText('ownLive')}
    </button>
  );
});

const MemberBody = ({ state }: Props) => (
  <>
    <OwnLive />
    <HeaderCard state={state} />
    <FirstSteps state={state} />
    <Orders state={state} />
    <NetworkOverview state={state} />
    <DailyAffirmationCard />
    <Strips state={state} />
    <ExecutionGrid />
    <NetworkLegs state={state} />
    <TraineeHub state={state} />
  </>
);

/**
 * The empty dependency list schedules the import once per mount. Whatever `state.after` returns
 * becomes the clean-up of the effect, so it has to be a function or nothing. The module loader
 * keeps a loaded module, so the later import in `sheets` finds it ready.
 */
export default screen(HomeScreenState, ({ state }) => {
  // So that they open at the first tap on a slow network too.
  useEffect(() => state.after(2, () => import('./sheets')), []);
  return (
    <>
      <PullToRefresh refresh={state.loadDashboardStats}>
        <div class={css.scroll}>
          <TopBar state={state} />
          {state.isTrainee ? <TraineeBody state={state} /> : <MemberBody state={state} />}
        </div>
      </PullToRefresh>
      <BottomNav state={state} />
    </>
  );
});
