/*
 * Draws the administrators' page from its state: a frame with three tabs for figures, members and
 * tools. The components hold no data of their own; they read the state inside `observer` and call
 * its methods, and a changed field draws them anew. Whether the overview is global decides in
 * several places what is offered, such as leaders and access requests. All three tabs stand inside
 * the overview's `Loaded`, so even the members and tools depend on that answer.
 */
import type { ComponentChildren } from 'preact';
import Assignment from '~icons/ic/round-assignment';
import BarChart from '~icons/ic/round-bar-chart';
import Call from '~icons/ic/round-call';
import Campaign from '~icons/ic/round-campaign';
import ChevronRight from '~icons/ic/round-chevron-right';
import Groups from '~icons/ic/round-groups';
import Handyman from '~icons/ic/round-handyman';
import Insights from '~icons/ic/round-insights';
import Language from '~icons/ic/round-language';
import LockOpen from '~icons/ic/round-lock-open';
import MilitaryTech from '~icons/ic/round-military-tech';
import MonitorHeart from '~icons/ic/round-monitor-heart';
import PendingActions from '~icons/ic/round-pending-actions';
import PersonAdd from '~icons/ic/round-person-add';
import PersonSearch from '~icons/ic/round-person-search';
import School from '~icons/ic/round-school';
import Premium from '~icons/ic/round-workspace-premium';
import { formatThousands } from '../../common/money';
import { dialable } from '../../common/phones';
import { roleColours, wordsOfRole } from '../../common/roles';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Avatar } from '../ui/Avatar';
import { Card } from '../ui/Card';
import { ListRow } from '../ui/ListRow';
import { Empty, Loaded } from '../ui/Loaded';
import { LongList } from '../ui/LongList';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Pills } from '../ui/Pills';
import { RefreshButton } from '../ui/RefreshButton';
import { SearchBox } from '../ui/SearchBox';
import { Tabs } from '../ui/Tabs';
import css from './AdminDashboardScreen.module.css';
import { AdminDashboardScreenState, type AdminMember, memberRoles } from './AdminDashboardScreen.state';
import { adminText } from './AdminDashboardScreen.texts';
import { Fitted } from './Figure';
import { homeText } from './home.texts';
import { hasWebAdmin, openWebAdmin } from './webAdmin';

interface Props {
  state: AdminDashboardScreenState;
}

/**
 * Prospects and new members are no roles, so they get colours of their own beside those of the
 * roles.
 */
const colors = { ...roleColours, prospect: '#3b82f6', fresh: '#0ea5e9' };

const CountTiles = observer(({ state: { overview } }: Props) => {
  // Each entry is label, count, icon and colour. The label is both the key of the text and the key
  // of the element, so it has to be unique. Leaders are counted only in a global overview, which
  // makes five tiles instead of four.
  const tiles = [
    ['ibos', overview.ibos, Premium, colors.ibo],
    ['trainees', overview.trainees, School, colors.trainee],
    ['prospects', overview.prospects, PersonSearch, colors.prospect],
    ...(overview.isGlobal ? [['leaders', overview.leaders, MilitaryTech, colors.leader] as const] : []),
    ['new7', overview.newMembers, PersonAdd, colors.fresh],
  ] as const;
  return (
    <div class={css.tiles}>
      {tiles.map(([label, count, Icon, color]) => (
        <div key={label} style={{ '--c': color }}>
          <Icon />
          <Fitted room={84} size={20}>
            {formatThousands(count)}
          </Fitted>
          <small>{adminText(label)}</small>
        </div>
      ))}
    </div>
  );
});

/**
 * The keys must be the labels that `readOverview` gives its health rows, since each row looks up
 * its colour by label.
 */
const healthColors = { ibo_comp: colors.ibo, trn_comp: colors.trainee, active7: colors.fresh };

/**
 * A whole of 0 shows a dash, as a share of nobody means nothing. Whole percentages stay as they
 * are and others get one decimal: 50 becomes '50%', 66.67 becomes '66.7%'. Only the bar is held
 * between 0 and 100; with 120 the text says 120% and the bar is just full.
 */
const HealthCard = observer(({ state }: Props) => (
  <Card icon={<MonitorHeart />} title={adminText('health')}>
    {state.overview.health.map(({ label, percent, part, whole }) => (
      <div key={label} class={css.health} style={{ '--c': healthColors[label] }}>
        <span>{adminText(label)}</span>
        <small>
          {formatThousands(part)}/{formatThousands(whole)}
        </small>
        <b>{whole ? `${Number.isInteger(percent) ? percent : percent.toFixed(1)}%` : '—'}</b>
        <i class={look.meter} style={{ '--v': `${Math.min(100, Math.max(0, percent))}%` }} />
      </div>
    ))}
    {state.overview.hasNewcomers && <p class={look.soft}>{textOf(shared.newcomersLater)}</p>}
  </Card>
));

/**
 * `open` may return a promise; the banner doesn't wait for it.
 */
interface BannerProps {
  icon: ComponentChildren;
  text: string;
  count: number;
  open: () => unknown;
}

const PendingBanner = ({ icon, text, count, open }: BannerProps) => (
  <button type="button" class={css.banner} onClick={() => void open()}>
    {icon}
    <span>{text}</span>
    <b>{count}</b>
    <ChevronRight />
  </button>
);

/**
 * Access requests are offered only in a global overview, rank requests in both. Each banner opens
 * its tool through `openAdminTool`, which reads the figures again afterwards, so a count goes down
 * once its requests are settled.
 */
const PendingCard = observer(({ state }: Props) => {
  const { isGlobal, pendingAccess, pendingRanks } = state.overview;
  return (
    <Card icon={<PendingActions />} title={adminText('pending')}>
      {isGlobal && pendingAccess > 0 && (
        <PendingBanner
          icon={<LockOpen />}
          text={adminText('p_access')}
          count={pendingAccess}
          open={() => state.openAdminTool('home/ContentAccessRequestsPage')}
        />
      )}
      {pendingRanks > 0 && (
        <PendingBanner
          icon={<Premium />}
          text={adminText('p_ranks')}
          count={pendingRanks}
          open={() => state.openAdminTool('network/RankRequestsScreen')}
        />
      )}
      {!pendingAccess && !pendingRanks && <p class={css.nothing}>{adminText('none_pending')}</p>}
    </Card>
  );
});

const TrendCard = observer(({ state: { overview } }: Props) => {
  const { trend } = overview;
  // The highest daily sum, so that all columns share one scale. The 1 prevents a division by zero
  // when nobody reported. With a highest sum of 10, a day of 3 and 2 gets 21px for the former and
  // 2 * 7 + 4 = 18px for trainees. The extra 4px leave a mark even on a day without reports, so a
  // column reaches 74px at most.
  const scale = Math.max(1, ...trend.map((day) => day.ibo + day.trainee));
  return (
    <Card icon={<BarChart />} title={adminText('trend')}>
      <div class={css.trend}>
        {trend.map(({ date, ibo, trainee }) => (
          <div key={date}>
            <b>{ibo + trainee}</b>
            <i style={{ height: `${(trainee * 70) / scale + 4}px`, '--c': colors.trainee }} />
            <i style={{ height: `${(ibo * 70) / scale}px`, '--c': colors.ibo }} />
            <small>{date.slice(8, 10)}</small>
          </div>
        ))}
      </div>
      <div class={css.legend}>
        <span style={{ '--c': colors.ibo }}>{adminText('ibos')}</span>
        <span style={{ '--c': colors.trainee }}>{adminText('trainees')}</span>
      </div>
    </Card>
  );
});

/**
 * The trend is left out when the answer has no days, as its card would be an empty frame with a
 * legend.
 */
const OverviewTab = observer(({ state }: Props) => (
  <div class={look.part}>
    <CountTiles state={state} />
    <HealthCard state={state} />
    <PendingCard state={state} />
    {state.overview.trend.length > 0 && <TrendCard state={state} />}
  </div>
));

/**
 * `undefined` has to be asked for first: it means no report at all, and no comparison with a
 * number would catch it. Zero and negative days count as today. Up to 2 days keep the calmer
 * colour, and from 3 on the text turns orange.
 */
function lastReport(days: number | undefined): { text: string; color: string } {
  if (days === undefined) return { text: adminText('never'), color: '#9ca3af' };
  if (days <= 0) return { text: adminText('today'), color: '#10b981' };
  return { text: adminText('days_ago', { n: days }), color: days <= 2 ? '#0ea5e9' : '#fb923c' };
}

/**
 * Needs the state only to make the call. The button appears only where `dialable` makes something
 * of the phone number, and the prospects are left out for trainees.
 */
const MemberRow = ({ state, member }: Props & { member: AdminMember }) => {
  const { role, full_name, phone, photo, prospects } = member;
  // A role other than trainee or leader, even an unknown one, takes the colour of 'ibo', so the
  // avatar and the badge always have one.
  const color = role === 'trainee' || role === 'leader' ? colors[role] : colors.ibo;
  const last = lastReport(member.silentDays);
  return (
    <div class={css.member}>
      <Avatar name={full_name} photo={photo} color={color} />
      <div class={look.grow}>
        <div class={css.name}>
          <b class={look.lines}>{full_name}</b>
          <span class={look.state} style={{ '--c': color }}>
            {textOf(wordsOfRole(role)).toUpperCase()}
          </span>
        </div>
        <small style={{ color: last.color }}>
          📋 {adminText('last_rep')}: {last.text}
        </small>
        {role !== 'trainee' && <small>👤 {adminText('pros', { n: formatThousands(prospects) })}</small>}
      </div>
      {dialable(phone) && (
        <button type="button" class={look.tool} aria-label={adminText('call')} onClick={() => state.callMember(phone)}>
          <Call />
        </button>
      )}
    </div>
  );
};

/**
 * Leads from a role to its text, as the roles are named in the singular and most texts in the
 * plural. A role added to `memberRoles` needs an entry here, too.
 */
const roleLabels = { all: 'all', ibo: 'ibos', trainee: 'trainees', leader: 'leaders' } as const;

/**
 * Typing and choosing only set `search` and `roleFilter`; the loading follows from what `start`
 * has set up. The numbers on the pills come from the overview, so they don't shrink with a search.
 * `chosenBy` gets the list's path, which changes with each other search or role and so tells one
 * list from the next.
 */
const MembersTab = observer(({ state }: Props) => {
  const { members, search, roleFilter, overview } = state;
  return (
    <>
      <div class={look.above}>
        <SearchBox label={adminText('search')} value={search} onText={(text) => (state.search = text)} />
        <Pills
          options={memberRoles
            .filter((role) => role !== 'leader' || overview.isGlobal)
            .map(
              (role) => [role, `${adminText(roleLabels[role])} (${formatThousands(overview.members[role])})`] as const,
            )}
          value={roleFilter}
          onValue={(role) => (state.roleFilter = role)}
        />
      </div>
      <LongList
        of={members.loading}
        retry={state.loadMembers}
        items={members.items}
        row={(member) => <MemberRow key={member.id} state={state} member={member} />}
        empty={<Empty icon={<PersonSearch />} title={adminText('no_members')} />}
        isWhole={members.isWhole}
        more={members.loadMore}
        chosenBy={members.path}
      />
    </>
  );
});

/**
 * Tools of the app open through the state, so that the figures are refreshed on return. The web
 * administration is opened directly and refreshes nothing here. It is offered only where
 * `hasWebAdmin` says so, and its explanation, like the row for access requests, needs a global
 * overview.
 */
const ToolsTab = observer(({ state }: Props) => (
  <div class={look.part}>
    <ListRow
      start={<School />}
      title={adminText('trainees')}
      text={adminText('trainees_h')}
      onClick={() => state.openAdminTool('network/MyTraineesScreen')}
    />
    <ListRow
      start={<Assignment />}
      title={adminText('reports')}
      text={adminText('reports_h')}
      onClick={() => state.openAdminTool('team_reports/TeamReportsScreen')}
    />
    <ListRow
      start={<Campaign />}
      title={adminText('broadcast')}
      text={homeText('communicationCenter')}
      onClick={() => state.openAdminTool('outreach/CommunicationHubScreen')}
    />
    {hasWebAdmin() && (
      <ListRow
        start={<Language />}
        title={adminText('web')}
        text={state.overview.isGlobal && adminText('web_h')}
        onClick={openWebAdmin}
      />
    )}
    {state.overview.isGlobal && (
      <ListRow
        start={<LockOpen />}
        title={adminText('access_btn')}
        text={adminText('p_access')}
        onClick={() => state.openAdminTool('home/ContentAccessRequestsPage')}
      />
    )}
    <ListRow
      start={<Premium />}
      title={adminText('ranks_btn')}
      text={adminText('p_ranks')}
      onClick={() => state.openAdminTool('network/RankRequestsScreen')}
    />
  </div>
));

/**
 * Has to cover each value of `tab`, or there would be nothing to draw. A change of tabs swaps the
 * component and drops what it held; search and role survive because they live in the state.
 */
const parts = { over: OverviewTab, members: MembersTab, tools: ToolsTab };

/** What leaders and administrators see of their people: figures, everybody's last report, and the way to what waits. */
export default screen(AdminDashboardScreenState, ({ state }) => {
  // `loading.done` guards the subtitle: before the first answer `isGlobal` is false, and a global
  // administrator would briefly be shown as having a team. A retry after a failure reads the
  // overview alone, while the button and the frame use `refresh`, which includes the members if
  // their tab is open.
  const { loading, overview, tab } = state;
  const Part = parts[tab];
  return (
    <PageFrame
      fills
      title={adminText('title')}
      subtitle={loading.done && (overview.isGlobal ? `🌍 ${adminText('global')}` : `👥 ${adminText('team')}`)}
      actions={<RefreshButton of={loading} load={state.refresh} />}
      refresh={state.refresh}
    >
      <div class={look.above}>
        <Tabs
          tabs={[
            ['over', adminText('tab_over'), <Insights key="over" />],
            ['members', adminText('tab_members'), <Groups key="members" />],
            ['tools', adminText('tab_tools'), <Handyman key="tools" />],
          ]}
          value={tab}
          onValue={state.openTab}
        />
      </div>
      <Loaded of={loading} retry={state.loadAdminOverview}>
        <Part state={state} />
      </Loaded>
    </PageFrame>
  );
});
