import Leaderboard from '~icons/ic/round-leaderboard';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { InvitationLink } from '../../network/InvitationLink';
import { LegBadge } from '../../network/LegBadge';
import { myLegs } from '../../network/myLegs';
import { ProspectBucketList } from '../../prospects/ProspectBucketList';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Tabs } from '../../ui/Tabs';
import { CallToday } from './CallToday';
import { LegDetailScreenState } from './LegDetailScreen.state';
import { LegMemberCard } from './LegMemberCard';
import css from './legReport.module.css';
import { legText } from './legReport.texts';
import { TeamAdvice } from './TeamAdvice';
import { ofTeam, TeamFigures } from './TeamFigures';
import { TeamMemberList } from './TeamMemberList';
import { TeamProspectList } from './TeamProspectList';
import { rolesText } from './teamRecords';

interface Props {
  state: LegDetailScreenState;
}

const Report = observer(({ state }: Props) => {
  const { stats, members, busiest, page } = state;
  const leg = page.props.legNumber;
  return (
    <div class={look.part}>
      <CallToday of={members.toCall} onAll={state.openCalls} />
      <TeamFigures stats={stats} show={ofTeam} plain />
      {!stats.members && <InvitationLink leg={leg} />}
      <TeamAdvice scope="leg" leg={leg} beside={[stats, members.toCall]} atHand={state.advice} />
      <h2 class={look.title}>{legText('state')}</h2>
      <ProspectBucketList counts={stats.by_status} />
      {busiest.length > 0 && (
        <section class={css.people}>
          <h2 class={look.title}>{legText('most')}</h2>
          {busiest.map((member) => (
            <LegMemberCard key={member.user_id} member={member} />
          ))}
        </section>
      )}
    </div>
  );
});

/** One leg: whom to call, its figures, its members as they sponsor each other, and their prospects. */
export default screen(LegDetailScreenState, ({ state }) => {
  const { tab, stats, members, prospects, loading, loadLegDetail, openTab, refresh } = state;
  const leg = state.page.props.legNumber;
  const count = (n: number) => (loading.done ? ` ${formatThousands(n)}` : '');
  return (
    <PageFrame
      fills
      title={<LegBadge leg={leg} size={28} />}
      subtitle={loading.done && rolesText(stats)}
      actions={
        <button
          type="button"
          class={look.tool}
          aria-label={legText('compare')}
          onClick={() => void state.compareLegs()}
        >
          <Leaderboard />
        </button>
      }
      refresh={refresh}
    >
      <div class={look.above}>
        <Tabs
          tabs={[
            ['report', legText('tab_report')],
            ['members', legText('members') + count(stats.members)],
            ['prospects', legText('prospects') + count(stats.prospects)],
          ]}
          value={tab}
          onValue={openTab}
        />
      </div>
      {tab === 'report' && (
        <Loaded of={loading} retry={loadLegDetail}>
          <Report state={state} />
        </Loaded>
      )}
      {tab === 'members' && (
        <TeamMemberList members={members} figures={loading} retry={refresh} nobody={legText('nobody')} />
      )}
      {tab === 'prospects' && <TeamProspectList prospects={prospects} accent={myLegs.accentOf(leg)} showOwner />}
    </PageFrame>
  );
});
