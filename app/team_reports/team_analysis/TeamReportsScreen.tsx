/*
 * Shows how the legs of a team stand over the last 30 days: a tab for each leg with its score, the
 * chosen leg in detail, and below it the sum of the legs. The screen state is handed down to these
 * parts; a tap on a tab writes state.chosen, and the leg to show is read back from state.leg.
 * Verdicts and sentences come from the state's advice, goals and percentages from legAnalysis, so
 * the parts here lay out figures and judge nothing themselves. While the member count adds up to
 * zero, invitation links for legs 1 to 4 take the place of the analysis.
 */
import AccountTree from '~icons/ic/round-account-tree';
import Groups from '~icons/ic/round-groups';
import MilitaryTech from '~icons/ic/round-military-tech';
import Pdf from '~icons/ic/round-picture-as-pdf';
import School from '~icons/ic/round-school';
import Speed from '~icons/ic/round-speed';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { percentText } from '../../network/averages';
import { InvitationLink } from '../../network/InvitationLink';
import { LegFace } from '../../network/LegBadge';
import { myLegs } from '../../network/myLegs';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { ListRow } from '../../ui/ListRow';
import { Empty, Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { RefreshButton } from '../../ui/RefreshButton';
import { Tabs } from '../../ui/Tabs';
import { LegMemberCard } from '../legs/LegMemberCard';
import report from '../legs/legReport.module.css';
import { legText } from '../legs/legReport.texts';
import { StatTile, StatTiles } from '../StatTile';
import type { AnalyzedLeg } from './legAnalysis';
import { legGoals, percentOf } from './legAnalysis';
import css from './TeamReportsScreen.module.css';
import { TeamReportsScreenState } from './TeamReportsScreen.state';
import { analysisText as text } from './TeamReportsScreen.texts';

/**
 * The parts share one state object rather than copies of its values; as observers they redraw when
 * what they read from it changes.
 */
interface Props {
  state: TeamReportsScreenState;
}

/** The four legs with their scores: the one that needs the leader most is open. */
const Legs = observer(({ state }: Props) => (
  <Tabs
    tabs={state.legs.map(
      ({ leg, score }) =>
        [
          leg,
          <span key={leg} class={css.score}>
            {leg === state.weakest && '⚠️ '}
            {score ?? '—'}
          </span>,
          <LegFace key={leg} leg={leg} size={28} />,
        ] as const,
    )}
    value={state.leg?.leg ?? 0}
    onValue={(leg) => (state.chosen = leg)}
  />
));

/**
 * Leaves out the heading too when there are no texts, so callers need not check first. The text
 * itself is the key, which requires the texts of a list to differ; they do, since each rule of
 * analyzeLeg adds at most one sentence to a list. The colour travels to the stylesheet as the
 * variable --c.
 */
const Texts = ({ title, texts, colour }: { title: string; texts: string[]; colour: string }) =>
  texts.length > 0 && (
    <section class={css.texts} style={{ '--c': colour }}>
      <h3>{title}</h3>
      <ul>
        {texts.map((each) => (
          <li key={each}>{each}</li>
        ))}
      </ul>
    </section>
  );

/**
 * A goal of 0 means none is set: the result is then followed by the words for no goal, and the
 * meter is left out. With a goal, percentOf rounds down and stops at 100, so the bar cannot
 * outgrow its track: 89,900 of 100,000 shows 89%, and 250 of 200 shows 100%.
 */
const Goal = ({ label, result, goal, colour }: { label: string; result: number; goal: number; colour: string }) => (
  <div class={css.goal} style={{ '--c': colour }}>
    <span>{label}</span>
    <b>
      {formatThousands(result)} <small>{goal ? `/ ${formatThousands(goal)}` : `(${text('noGoal')})`}</small>
    </b>
    {goal > 0 && (
      <div>
        <i class={look.meter} style={{ '--v': `${percentOf(result, goal)}%` }} />
        <small>{percentOf(result, goal)}%</small>
      </div>
    )}
  </div>
);

/**
 * The keys must be those that legGoals yields, because Leg looks a colour up by the key of each
 * row. A figure added there needs a colour here and a label in the texts.
 */
const goalColours = { sales: '#ffd966', newIbo: '#34d399', prospects: '#8b5cf6', reports: '#f59e0b' };

/**
 * Goes from the most urgent to the detail: summary, people to begin with, actions, then figures. A
 * leg without members gets an invitation link and loses the PDF button and the figures, which
 * would be nothing but zeros. The button for setting a goal hangs on the sales goal alone, even if
 * other goals are missing. The tile for leaders appears when there are some, and the number of
 * columns changes with it from 3 to 4 so that the row stays full.
 */
const Leg = observer(({ state, leg }: Props & { leg: AnalyzedLeg }) => {
  // Taken once for the whole card, so that the summary, the actions and the two lists further down
  // come from the same judgement.
  const advice = state.adviceOn(leg);
  return (
    <>
      <Card
        title={myLegs.nameOf(leg.leg)}
        end={
          <>
            {leg.leg === state.weakest && (
              <span class={look.state} style={{ '--c': '#ef4444' }}>
                {legText('weakest')}
              </span>
            )}
            {leg.members > 0 && (
              <button
                type="button"
                class={look.tool}
                aria-label={text('pdf')}
                onClick={() => void state.exportTeamReportPdf(leg)}
              >
                <Pdf />
              </button>
            )}
          </>
        }
      >
        <p>{advice.summary}</p>
        {!leg.members && <InvitationLink leg={leg.leg} />}
      </Card>
      {leg.lookAfter.length > 0 && (
        <section class={report.people}>
          <h2 class={look.title}>{legText('begin')}</h2>
          {leg.lookAfter.map((member) => (
            <LegMemberCard key={member.user_id} member={member} brief />
          ))}
        </section>
      )}
      <Texts title={text('actions')} texts={advice.recommendedActions} colour="#f87171" />
      {leg.members > 0 && (
        <Card title={text('figures')}>
          {legGoals(leg).map(([key, result, goal]) => (
            <Goal key={key} label={text(key)} result={result} goal={goal} colour={goalColours[key]} />
          ))}
          {!leg.salesGoal && <Button onClick={() => void state.openGoals()}>{text('setGoal')}</Button>}
          <StatTiles columns={leg.leaders ? 4 : 3}>
            <StatTile icon={<Groups />} value={formatThousands(leg.ibo)} label={text('ibo')} colour="#34d399" />
            <StatTile
              icon={<School />}
              value={formatThousands(leg.trainees)}
              label={text('trainees')}
              colour="#22d3ee"
            />
            {leg.leaders > 0 && (
              <StatTile
                icon={<MilitaryTech />}
                value={formatThousands(leg.leaders)}
                label={text('leaders')}
                colour="#d4af37"
              />
            )}
            <StatTile
              icon={<Speed />}
              value={percentText(leg.performance)}
              label={text('performance')}
              colour="#ffd966"
            />
          </StatTiles>
          <Texts title={text('strengths')} texts={advice.strengths} colour="#34d399" />
          <Texts title={text('improve')} texts={advice.areasToImprove} colour="#f59e0b" />
          <ListRow
            start={<AccountTree />}
            title={text('tree')}
            text={legText('n_members', { n: formatThousands(leg.members) })}
            onClick={() => state.openTree(leg)}
          />
        </Card>
      )}
    </>
  );
});

/** All legs together against the goal, and what each has sold. */
const Together = observer(({ state }: Props) => {
  // Bars are measured against the leg that sold most, not against the goal. The 1 keeps the
  // division below from being 0 / 0 when nobody has sold anything. If the best leg has 200,000,
  // one with 50,000 gets 25%, and one with 0 still gets the minimum of 2%, so its colour remains
  // visible.
  const most = Math.max(1, ...state.legs.map(({ sales }) => sales));
  return (
    <Card title={text('all')}>
      <Goal label={text('sales')} result={state.sum('sales')} goal={state.salesGoal} colour={goalColours.sales} />
      <StatTiles columns={4}>
        {(['ibo', 'trainees', 'prospects', 'reports'] as const).map((key) => (
          <StatTile key={key} value={formatThousands(state.sum(key))} label={text(key)} colour="#d4af37" />
        ))}
      </StatTiles>
      <h3 class={look.soft}>{text('byLeg')}</h3>
      {state.legs.map(({ leg, sales }) => (
        <div key={leg} class={css.bar} style={{ '--c': myLegs.accentOf(leg) }}>
          <LegFace leg={leg} size={28} />
          <i class={look.meter} style={{ '--v': `${Math.max(2, (100 * sales) / most)}%` }} />
          <b>{formatThousands(sales)}</b>
        </div>
      ))}
    </Card>
  );
});

/** Which leg needs the leader, whom to begin with there, and what to do. */
export default screen(TeamReportsScreenState, ({ state }) => (
  <PageFrame
    title={text('title')}
    subtitle={text('period')}
    actions={<RefreshButton of={state.loading} load={state.loadTeamAnalysis} />}
    refresh={state.loadTeamAnalysis}
  >
    <Loaded
      of={state.loading}
      retry={state.loadTeamAnalysis}
      isEmpty={!state.sum('members')}
      empty={
        <>
          <Empty icon={<Groups />} title={text('nobody')} />
          {[1, 2, 3, 4].map((leg) => (
            <InvitationLink key={leg} leg={leg} named />
          ))}
        </>
      }
    >
      <Legs state={state} />
      {state.leg && <Leg state={state} leg={state.leg} />}
      <Together state={state} />
    </Loaded>
  </PageFrame>
));
