import { observer } from 'mobx-react-lite';
import type { ComponentChildren, ComponentType } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { Virtualizer } from 'virtua';
import Assignment from '~icons/ic/round-assignment';
import BarChart from '~icons/ic/round-bar-chart';
import Call from '~icons/ic/round-call';
import Campaign from '~icons/ic/round-campaign';
import ChevronRight from '~icons/ic/round-chevron-right';
import Groups from '~icons/ic/round-groups';
import Handyman from '~icons/ic/round-handyman';
import Insights from '~icons/ic/round-insights';
import LockOpen from '~icons/ic/round-lock-open';
import MilitaryTech from '~icons/ic/round-military-tech';
import MonitorHeart from '~icons/ic/round-monitor-heart';
import PendingActions from '~icons/ic/round-pending-actions';
import PersonAdd from '~icons/ic/round-person-add';
import PersonSearch from '~icons/ic/round-person-search';
import School from '~icons/ic/round-school';
import Premium from '~icons/ic/round-workspace-premium';
import { Avatar } from '../core/Avatar';
import { Empty, Loaded } from '../core/Loaded';
import { formatThousands } from '../core/language';
import look from '../core/look.module.css';
import { PageFrame } from '../core/PageFrame';
import { screen } from '../core/page';
import { RefreshButton } from '../core/RefreshButton';
import { SearchBox } from '../core/SearchBox';
import { dialable } from '../platform/links';
import css from './AdminDashboardScreen.module.css';
import { AdminDashboardScreenState, type AdminMember, memberRoles } from './AdminDashboardScreen.state';
import { adminText } from './AdminDashboardScreen.texts';
import { Fitted } from './Figure';
import home from './home.module.css';

interface Props {
  state: AdminDashboardScreenState;
}

const colors = { ibo: '#10b981', trainee: '#8b5cf6', leader: '#d4af37', prospect: '#3b82f6', fresh: '#0ea5e9' };

const Tabs = observer(({ state }: Props) => (
  <div class={css.tabs} role="tablist">
    {(
      [
        ['over', 'tab_over', Insights],
        ['members', 'tab_members', Groups],
        ['tools', 'tab_tools', Handyman],
      ] as const
    ).map(([tab, label, Icon]) => (
      <button key={tab} type="button" role="tab" aria-selected={state.tab === tab} onClick={() => (state.tab = tab)}>
        <Icon />
        {adminText(label)}
      </button>
    ))}
  </div>
));

interface CardProps {
  icon: ComponentChildren;
  title: string;
  children: ComponentChildren;
}

const AdminCard = ({ icon, title, children }: CardProps) => (
  <section class={`${look.card} ${look.column}`}>
    <h2 class={css.cardTitle}>
      {icon} {title}
    </h2>
    {children}
  </section>
);

const CountTiles = observer(({ state: { overview } }: Props) => {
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

const healthColors = { ibo_comp: colors.ibo, trn_comp: colors.trainee, active7: colors.fresh };

const HealthCard = observer(({ state }: Props) => (
  <AdminCard icon={<MonitorHeart />} title={adminText('health')}>
    {state.overview.health.map(({ label, percent, part, whole }) => (
      <div key={label} class={css.health} style={{ '--c': healthColors[label] }}>
        <span>{adminText(label)}</span>
        <small>
          {formatThousands(part)}/{formatThousands(whole)}
        </small>
        <b>{Number.isInteger(percent) ? percent : percent.toFixed(1)}%</b>
        <i class={home.meter} style={{ '--v': `${Math.min(100, Math.max(0, percent))}%` }} />
      </div>
    ))}
  </AdminCard>
));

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

const PendingCard = observer(({ state }: Props) => {
  const { isGlobal, pendingAccess, pendingRanks } = state.overview;
  return (
    <AdminCard icon={<PendingActions />} title={adminText('pending')}>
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
    </AdminCard>
  );
});

const TrendCard = observer(({ state: { overview } }: Props) => {
  const { trend } = overview;
  const scale = Math.max(1, ...trend.map((day) => day.ibo + day.trainee));
  return (
    <AdminCard icon={<BarChart />} title={adminText('trend')}>
      <div class={css.trend}>
        {trend.map(({ date, ibo, trainee }) => (
          <div key={date}>
            <b>{ibo + trainee}</b>
            <i style={{ height: (trainee * 70) / scale + 4, '--c': colors.trainee }} />
            <i style={{ height: (ibo * 70) / scale, '--c': colors.ibo }} />
            <small>{date.slice(8, 10)}</small>
          </div>
        ))}
      </div>
      <div class={css.legend}>
        <span style={{ '--c': colors.ibo }}>{adminText('ibos')}</span>
        <span style={{ '--c': colors.trainee }}>{adminText('trainees')}</span>
      </div>
    </AdminCard>
  );
});

const OverviewTab = observer(({ state }: Props) => (
  <div class={css.scroll}>
    <CountTiles state={state} />
    <HealthCard state={state} />
    <PendingCard state={state} />
    {state.overview.trend.length > 0 && <TrendCard state={state} />}
  </div>
));

function lastReport(days: number | undefined): { text: string; color: string } {
  if (days === undefined) return { text: adminText('never'), color: '#9ca3af' };
  if (days <= 0) return { text: adminText('today'), color: '#10b981' };
  return { text: adminText('days_ago', { n: days }), color: days <= 2 ? '#0ea5e9' : '#fb923c' };
}

const MemberRow = ({ state, member }: Props & { member: AdminMember }) => {
  const { role, full_name, phone, photo, prospects } = member;
  const color = role === 'trainee' || role === 'leader' ? colors[role] : colors.ibo;
  const last = lastReport(member.silentDays);
  return (
    <div class={css.member}>
      <Avatar name={full_name} photo={photo} color={color} />
      <div class={look.grow}>
        <div class={css.name}>
          <b class={look.oneLine}>{full_name}</b>
          <span class={look.state} style={{ '--c': color }}>
            {role.toUpperCase()}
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

const roleLabels = { all: 'all', ibo: 'ibos', trainee: 'trainees', leader: 'leaders' } as const;

const MembersTab = observer(({ state }: Props) => {
  const list = useRef<HTMLDivElement>(null);
  const { shownMembers, search, roleFilter, overview } = state;
  useEffect(() => list.current?.scrollTo(0, 0), [search, roleFilter]);
  return (
    <>
      <div class={css.filters}>
        <SearchBox label={adminText('search')} value={search} onText={(text) => (state.search = text)} />
        <div class={look.pills}>
          {memberRoles
            .filter((role) => role !== 'leader' || overview.isGlobal)
            .map((role) => (
              <button
                key={role}
                type="button"
                class={look.pill}
                aria-pressed={role === roleFilter}
                onClick={() => (state.roleFilter = role)}
              >
                {adminText(roleLabels[role])} ({state.membersOf(role)})
              </button>
            ))}
        </div>
      </div>
      <div ref={list} class={css.members}>
        {shownMembers.length ? (
          <Virtualizer data={shownMembers} bufferSize={800}>
            {(member) => <MemberRow key={member.user_id} state={state} member={member} />}
          </Virtualizer>
        ) : (
          <Empty icon={<PersonSearch />} title={adminText('no_members')} />
        )}
      </div>
    </>
  );
});

interface ToolProps {
  icon: ComponentType;
  title: string;
  hint: string;
  open: () => unknown;
}

const Tool = ({ icon: Icon, title, hint, open }: ToolProps) => (
  <button type="button" class={css.tool} onClick={() => void open()}>
    <Icon />
    <span class={look.grow}>
      <b>{title}</b>
      <small>{hint}</small>
    </span>
    <ChevronRight />
  </button>
);

const ToolsTab = observer(({ state }: Props) => (
  <div class={css.scroll}>
    <Tool
      icon={School}
      title={adminText('trainees')}
      hint={adminText('trainees_h')}
      open={() => state.openAdminTool('network/MyTraineesScreen')}
    />
    <Tool
      icon={Assignment}
      title={adminText('reports')}
      hint={adminText('reports_h')}
      open={() => state.openAdminTool('team_reports/TeamReportsScreen')}
    />
    <Tool
      icon={Campaign}
      title={adminText('broadcast')}
      hint={adminText('broadcast_h')}
      open={() => state.openAdminTool('messenger/ChatListScreen')}
    />
    {state.overview.isGlobal && (
      <Tool
        icon={LockOpen}
        title={adminText('access_btn')}
        hint={adminText('p_access')}
        open={() => state.openAdminTool('home/ContentAccessRequestsPage')}
      />
    )}
    <Tool
      icon={Premium}
      title={adminText('ranks_btn')}
      hint={adminText('p_ranks')}
      open={() => state.openAdminTool('network/RankRequestsScreen')}
    />
  </div>
));

const tabs = { over: OverviewTab, members: MembersTab, tools: ToolsTab };

/** What leaders and administrators see of their people: figures, everybody's last report, and the way to what waits. */
export default screen(AdminDashboardScreenState, ({ state }) => {
  const { loading, overview, tab } = state;
  const Tab = tabs[tab];
  return (
    <PageFrame
      fills
      title={
        <>
          {adminText('title')}
          {loading.done && (
            <small class={css.scope}>
              {overview.isGlobal ? `🌍 ${adminText('global')}` : `👥 ${adminText('team')}`}
            </small>
          )}
        </>
      }
      actions={<RefreshButton of={loading} load={state.loadAdminOverview} />}
      refresh={state.loadAdminOverview}
    >
      <Tabs state={state} />
      <Loaded of={loading} retry={state.loadAdminOverview}>
        <Tab state={state} />
      </Loaded>
    </PageFrame>
  );
});
