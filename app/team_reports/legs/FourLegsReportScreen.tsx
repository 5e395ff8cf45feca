import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { scoreText } from '../../network/averages';
import { InvitationLink } from '../../network/InvitationLink';
import { LegCard } from '../../network/LegCard';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { RefreshButton } from '../../ui/RefreshButton';
import { CallToday } from './CallToday';
import css from './FourLegsReportScreen.module.css';
import { FourLegsReportScreenState, type ReportedLeg } from './FourLegsReportScreen.state';
import { legText } from './legReport.texts';
import { TeamAdvice } from './TeamAdvice';
import { TeamFigures } from './TeamFigures';
import { rolesText } from './teamRecords';

interface Props {
  state: FourLegsReportScreenState;
  leg: ReportedLeg;
}

const markColours = { strongest: '#10b981', weakest: '#ef4444' };
/** What somebody should look after today. */
const alerts = [
  ['appointments_today', '📅', '#f97316'],
  ['uncalled_over_3d', '📵', '#ef4444'],
  ['overdue_followups', '⏰', '#ef4444'],
] as const;

const Leg = observer(({ state, leg }: Props) => {
  const { stats, score } = leg;
  const mark = state.markOf(leg);
  const due = alerts.filter(([key]) => stats[key] > 0);
  return (
    <LegCard
      leg={leg.leg}
      onClick={() => state.openLeg(leg.leg)}
      about={
        <>
          <p>
            {legText('n_members', { n: formatThousands(stats.members) })} · {rolesText(stats)}
          </p>
          {mark && (
            <span class={look.state} style={{ '--c': markColours[mark] }}>
              {legText(mark)}
            </span>
          )}
        </>
      }
    >
      {stats.members ? (
        <>
          <div class={css.score}>
            <i class={look.meter} style={{ '--v': `${score ?? 0}%` }} />
            <b>{scoreText(score)}</b>
          </div>
          <TeamFigures stats={stats} show={['prospects', 'callRate', 'joined', 'reportRate']} plain />
        </>
      ) : (
        <InvitationLink leg={leg.leg} />
      )}
      {due.length > 0 && (
        <div class={css.alerts}>
          {due.map(([key, sign, colour]) => (
            <span key={key} class={look.state} style={{ '--c': colour }}>
              {sign} {legText(key)}: {formatThousands(stats[key])}
            </span>
          ))}
        </div>
      )}
    </LegCard>
  );
});

/** The four legs side by side: whom to call, how each does, and where something waits. */
export default screen(FourLegsReportScreenState, ({ state }) => (
  <PageFrame
    title={legText('four')}
    subtitle={state.elsewhere > 0 && legText('elsewhere', { n: formatThousands(state.elsewhere) })}
    actions={<RefreshButton of={state.loading} load={state.loadLegsOverview} />}
    refresh={state.loadLegsOverview}
  >
    <Loaded of={state.loading} retry={state.loadLegsOverview}>
      <CallToday of={state.toCall} onAll={state.openCalls} />
      <TeamFigures stats={state.totals} show={['members', 'prospects', 'called', 'joined']} />
      <TeamAdvice scope="all" beside={[state.totals, state.toCall]} atHand={state.advice} />
      {state.legs.map((leg) => (
        <Leg key={leg.leg} state={state} leg={leg} />
      ))}
    </Loaded>
  </PageFrame>
));
