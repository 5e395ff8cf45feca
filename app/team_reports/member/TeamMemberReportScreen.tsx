/*
 * Draws the report on one member: contact buttons and tabs on top, and below them the open tab,
 * once the member is read. All parts take the same state and keep none of their own; taps call its
 * methods, which change the tab, the range or whose prospects are shown, and the parts that read
 * those values are drawn again. The member's own figures come with the report, while the team, the
 * reports and the prospects have loadings of their own. Retrying a part therefore repeats the
 * reading that belongs to it.
 */
import AssignmentIcon from '~icons/ic/round-assignment';
import Event from '~icons/ic/round-event';
import Groups from '~icons/ic/round-groups';
import Payments from '~icons/ic/round-payments';
import PersonAdd from '~icons/ic/round-person-add';
import Phone from '~icons/ic/round-phone';
import School from '~icons/ic/round-school';
import Speed from '~icons/ic/round-speed';
import Stars from '~icons/ic/round-stars';
import Task from '~icons/ic/round-task-alt';
import { toDate } from '../../../common/clock';
import { toText } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import { formatShortDate, formatShortDateTime } from '../../core/dates';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { percentText } from '../../network/averages';
import { LegBadge } from '../../network/LegBadge';
import { stateOf } from '../../network/members/MemberCard';
import { reportingText } from '../../network/members/NetworkMembersScreen.texts';
import { myLegs } from '../../network/myLegs';
import { Answered, Question } from '../../network/trainees/Question';
import { ReportDay } from '../../network/trainees/ReportDay';
import { bandColour } from '../../network/trainees/trainees';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { ContactButtons } from '../../ui/ContactButtons';
import { Empty, Loaded } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { Tabs } from '../../ui/Tabs';
import { AdviceCard } from '../AdviceCard';
import { legText } from '../legs/legReport.texts';
import { TeamAdvice } from '../legs/TeamAdvice';
import { TeamFigures } from '../legs/TeamFigures';
import { TeamMemberList } from '../legs/TeamMemberList';
import { TeamProspectList } from '../legs/TeamProspectList';
import { StatTile, StatTiles } from '../StatTile';
import css from './TeamMemberReportScreen.module.css';
import { memberTabs, reportRanges, TeamMemberReportScreenState } from './TeamMemberReportScreen.state';
import { memberReportText as text } from './TeamMemberReportScreen.texts';

/**
 * The parts that take these props are wrapped in observer and read the state while drawing, which
 * is what makes them follow its changes.
 */
interface Props {
  state: TeamMemberReportScreenState;
}

const Appointment = ({ of }: { of: Record<string, unknown> }) => {
  const date = toDate(of.appointment);
  // Only a plain true counts as still to come. A missing flag, or 1 in its place, shows the
  // appointment as overdue.
  const isOverdue = of.appt_upcoming !== true;
  return (
    <li>
      <div class={look.grow}>
        <b>{toText(of.full_name)}</b>
        <small>{date && formatShortDateTime(date)}</small>
      </div>
      <span class={look.state} style={{ '--c': isOverdue ? '#f87171' : '#10b981' }}>
        {text(isOverdue ? 'overdue' : 'booked')}
      </span>
    </li>
  );
};

const Personal = observer(({ state: { member } }: Props) => {
  const joined = toDate(member.joinedAt);
  // The keys are also the names of the labels in memberReportText, and their order is the order on
  // the screen. Empty values leave out their row, which is why the handle is tested before the @
  // is put in front: otherwise a member without one would get a row with a lone @.
  const rows = {
    handle: member.handle && `@${member.handle}`,
    rank: member.level_name,
    phone: member.phone,
    email: member.email,
    city: member.city,
    country: member.country,
    inviter: member.inviter,
    joined: joined && formatShortDate(joined),
  };
  return (
    <Card title={text('personal')}>
      <dl class={css.about}>
        {Object.entries(rows).map(
          ([key, value]) =>
            value && (
              <div key={key}>
                <dt>{text.any(key)}</dt>
                <dd>{value}</dd>
              </div>
            ),
        )}
      </dl>
    </Card>
  );
});

/**
 * What a leader needs for talking to the member comes first: state, advice and either the open
 * question with its answer or the suggested message, never both. The figures follow. The report
 * brings only the appointments nearest to now, while openAppointments counts them all: with 12
 * open and 5 listed, the button offers all 12 and leads to the prospects tab. A streak is shown
 * from two days on, since a single day is none.
 */
const Summary = observer(({ state }: Props) => {
  const { member, advice } = state;
  const { state: word, stateColour } = stateOf(member);
  return (
    <div class={css.scroll}>
      <header class={look.row}>
        <Avatar name={state.name} photo={member.photo} size={48} />
        <div class={look.grow}>
          <div class={css.chips}>
            <span class={look.state} style={{ '--c': stateColour }}>
              {word}
            </span>
            {member.leg_number > 0 && <LegBadge leg={member.leg_number} size={20} />}
          </div>
          <small class={member.call_for ? css.due : look.soft}>{reportingText(member)}</small>
        </div>
        {member.streak > 1 && <b title={text('streak')}>🔥 {member.streak}</b>}
      </header>
      <AdviceCard of={advice}>
        {member.question ? (
          <>
            <Question text={member.question} day={member.questionDate} />
            <Answered of={{ ...member, id: state.page.props.userId }} day={member.questionDate} />
          </>
        ) : (
          <q class={css.message}>{state.message}</q>
        )}
      </AdviceCard>
      <h2 class={css.title}>
        {text('performanceTitle')} <small>{text('last30')}</small>
      </h2>
      <StatTiles columns={3}>
        <StatTile
          icon={<Speed />}
          value={`${member.personal_performance}%`}
          label={text('performance')}
          colour={bandColour(member.personal_performance)}
        />
        <StatTile icon={<AssignmentIcon />} value={member.personal_reports} label={text('reports')} colour="#0ea5e9" />
        <StatTile icon={<Payments />} value={formatThousands(member.sales)} label={text('sales')} colour="#8b5cf6" />
      </StatTiles>
      <h2 class={css.title}>{text('activityTitle')}</h2>
      <StatTiles columns={3}>
        <StatTile
          icon={<Phone />}
          value={`${formatThousands(member.stats.called_total)}/${formatThousands(member.personal_prospects)}`}
          label={text('called')}
          colour="#10b981"
        />
        <StatTile icon={<Event />} value={member.openAppointments} label={text('appointments')} colour="#d4af37" />
        <StatTile icon={<Task />} value={member.openTasks} label={text('tasks')} colour="#94a3b8" />
      </StatTiles>
      <TeamFigures stats={member.stats} show={['joined', 'waiting', 'late']} />
      {member.appointments.length > 0 && (
        <Card title={text('appointmentList', { n: formatThousands(member.openAppointments) })}>
          <ul class={css.appointments}>
            {member.appointments.map((each, place) => (
              <Appointment key={place} of={each} />
            ))}
          </ul>
          {member.openAppointments > member.appointments.length && (
            <Button kind="link" onClick={state.openAppointments}>
              {legText('see_all', { n: formatThousands(member.openAppointments) })}
            </Button>
          )}
        </Card>
      )}
      <Personal state={state} />
    </div>
  );
});

/**
 * Two sources meet here. The tiles use figures that came with the member's report, while
 * TeamFigures and TeamAdvice use what the team's own reading brought. They can arrive one after
 * the other, so the lower part may still fill in when the tiles are already right.
 */
const TeamTop = observer(({ state: { member, team, page } }: Props) => (
  <div class={css.top}>
    <h2 class={css.title}>{text('wholeTeam')}</h2>
    <StatTiles columns={3}>
      <StatTile icon={<Groups />} value={formatThousands(member.direct)} label={text('direct')} colour="#0ea5e9" />
      <StatTile icon={<Stars />} value={formatThousands(member.ibo)} label={text('ibos')} colour="#d4af37" />
      <StatTile icon={<School />} value={formatThousands(member.trainees)} label={text('trainees')} colour="#8b5cf6" />
      <StatTile
        icon={<Speed />}
        value={percentText(member.teamPerformance)}
        label={text('performance')}
        colour={bandColour(member.teamPerformance)}
      />
      <StatTile
        icon={<PersonAdd />}
        value={formatThousands(member.team_prospects)}
        label={text('prospects')}
        colour="#d4af37"
      />
      <StatTile icon={<Payments />} value={formatThousands(member.team_sales)} label={text('sales')} colour="#8b5cf6" />
    </StatTiles>
    <TeamFigures stats={team.stats} show={['reporters', 'waiting', 'late']} />
    <TeamAdvice
      scope="member"
      userId={page.props.userId}
      beside={[team.stats, team.people.toCall]}
      atHand={team.advice}
    />
  </div>
));

/**
 * The figures stand on top of the list as a part of it. Retry is the state's refresh and not the
 * team's load alone, because the tiles on top come from the member's report and have to be read
 * anew together with the team.
 */
const Team = observer(({ state }: Props) => (
  <TeamMemberList
    members={state.team.people}
    figures={state.team.loading}
    retry={state.refresh}
    top={<TeamTop state={state} />}
    nobody={text('noTeam')}
  />
));

/**
 * Here chooseWhose is taken off the state and handed on by itself, so it has to stay bound to the
 * state. The list has whose as its key: switching builds a new one, and nothing it kept for the
 * member's own prospects carries over to the team's. Owners are named only for the team, as the
 * others all belong to this member.
 */
const Prospects = observer(({ state: { team, member, whose, chooseWhose } }: Props) => {
  // The team's count includes the member's own prospects: of 50 with 12 own, 38 are the team's. At
  // zero there is nothing to switch to, and the pills are left out.
  const ofTeam = member.team_prospects - member.personal_prospects;
  return (
    <>
      {ofTeam > 0 && (
        <div class={css.ranges}>
          <Pills
            options={[
              ['own', `${text('own')} ${formatThousands(member.personal_prospects)}`],
              ['below', `${text('below')} ${formatThousands(ofTeam)}`],
            ]}
            value={whose}
            onValue={chooseWhose}
          />
        </div>
      )}
      <TeamProspectList
        key={whose}
        prospects={team[whose]}
        accent={myLegs.accentOf(member.leg_number)}
        showOwner={whose === 'below'}
      />
    </>
  );
});

/**
 * The items are the state's filtered reports, so a new range shows at once what is already here
 * and fits. One answer brings all days of the range, hence isWhole: there is no further page to
 * ask for. The date is the key of a row, which holds as long as a member has one report a day.
 */
const Reports = observer(({ state }: Props) => (
  <>
    <div class={css.ranges}>
      <Pills
        options={reportRanges.map((days) => [days, text(`range${days}`)] as const)}
        value={state.rangeDays}
        onValue={state.chooseRange}
      />
    </div>
    <LongList
      of={state.reportsLoading}
      retry={state.loadReports}
      items={state.shownReports}
      row={(report) => (
        <ul key={report.date} class={css.report}>
          <ReportDay report={report} />
        </ul>
      )}
      empty={<Empty icon={<AssignmentIcon />} title={text('noReports')} />}
      isWhole
      chosenBy={String(state.rangeDays)}
    />
  </>
));

/**
 * Has to name a part for each entry of memberTabs, which also sets the order in which the tabs
 * stand; the order here has no effect.
 */
const tabs = { summary: Summary, team: Team, reports: Reports, prospects: Prospects };

/** How one member of the team does, and what to say to them today. */
export default screen(TeamMemberReportScreenState, ({ state }) => {
  const { member, loading } = state;
  // The capital letter matters: JSX would take a lower-case name for an HTML element.
  const Tab = tabs[state.tab];
  // Either may be empty. Filtering before joining keeps the dot from standing alone beside a
  // single one.
  const about = [member.handle && `@${member.handle}`, member.level_name];
  // The ring waits until the member is read, because the blank member would show 0% as if it were
  // a result. Its part is a fraction: 75 percent gives 0.75. Title and contact buttons don't wait,
  // as they have the name and phone from the props.
  return (
    <PageFrame
      fills
      title={state.name}
      subtitle={about.filter(Boolean).join(' • ')}
      actions={
        loading.done && (
          <span
            class={`${look.ring} ${css.ring}`}
            style={{ '--part': member.personal_performance / 100, '--c': bandColour(member.personal_performance) }}
          >
            {member.personal_performance}%
          </span>
        )
      }
      refresh={state.refresh}
    >
      {/* Whom the report cannot be read of can still be called. */}
      <div class={css.head}>
        <ContactButtons person={state.person} message={state.message} />
        <Tabs tabs={memberTabs.map((tab) => [tab, text(tab)] as const)} value={state.tab} onValue={state.openTab} />
      </div>
      <Loaded of={loading} retry={state.loadMember}>
        <Tab state={state} />
      </Loaded>
    </PageFrame>
  );
});
