/*
 * Draws the trainee hub from its state: two tabs, of which the first holds a searchable list of
 * trainees for a chosen period and the second the team's prospects. Taps and typing go back to the
 * state, through its methods or by setting `search`, and the observed parts are drawn again from
 * what it then holds. The figures and the advice at the head of the list come from the summary of
 * the chosen period's list, not from the rows in view.
 */
import AssignmentIcon from '~icons/ic/round-assignment';
import Payments from '~icons/ic/round-payments';
import PersonAdd from '~icons/ic/round-person-add';
import School from '~icons/ic/round-school';
import Speed from '~icons/ic/round-speed';
import { formatThousands } from '../../../common/money';
import { birrText } from '../../core/birrText';
import { contactMember } from '../../core/contacting';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { percentText } from '../../network/averages';
import { InvitationLink } from '../../network/InvitationLink';
import { openMemberReport } from '../../network/members/MemberCard';
import { membersText, reportingText } from '../../network/members/NetworkMembersScreen.texts';
import { myLegs } from '../../network/myLegs';
import { bandColour } from '../../network/trainees/trainees';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { PersonCard } from '../../ui/PersonCard';
import { Pills } from '../../ui/Pills';
import { SearchBox } from '../../ui/SearchBox';
import { Tabs } from '../../ui/Tabs';
import { AdviceCard } from '../AdviceCard';
import { TeamProspectList } from '../legs/TeamProspectList';
import { StatTile, StatTiles } from '../StatTile';
import css from './TraineeHubReportScreen.module.css';
import { type HubMember, hubPeriods, TraineeHubReportScreenState } from './TraineeHubReportScreen.state';
import { hubText as text } from './TraineeHubReportScreen.texts';

interface Props {
  state: TraineeHubReportScreenState;
}

/**
 * One trainee's card: a tap opens the member's report, and calling is offered only where there is
 * a phone number. A missing name becomes "?", and the line about being due is styled apart while
 * `call_for` is set.
 */
const Trainee = observer(({ member }: { member: HubMember }) => {
  // Sales of 0 leave `false` in this array, which the filter below removes before joining, so no
  // stray separator appears: two figures give one dot, three give two.
  const figures = [
    text('n_reports', { n: member.personal_reports }),
    text('n_prospects', { n: formatThousands(member.personal_prospects) }),
    member.sales > 0 && birrText(member.sales),
  ];
  return (
    <PersonCard
      name={member.full_name || '?'}
      photo={member.photo}
      state={`${member.personal_performance}%`}
      stateColour={bandColour(member.personal_performance)}
      onClick={() => openMemberReport(member)}
      onCall={member.phone ? () => contactMember(member, 'call') : undefined}
    >
      {member.inviter && <small>{text('via', { name: member.inviter })}</small>}
      <small class={member.call_for ? css.due : undefined}>{reportingText(member)}</small>
      <small>{figures.filter(Boolean).join(' · ')}</small>
    </PersonCard>
  );
});

/**
 * The head of the list. Without sales three tiles fill one row of three columns; with sales there
 * are four, set two by two. The link to the other trainees shows only when there are some.
 */
const Top = observer(({ state: { totals, advice } }: Props) => (
  <div class={css.top}>
    <StatTiles columns={totals.sales ? 2 : 3}>
      <StatTile icon={<Speed />} value={percentText(totals.performance)} label={text('performance')} colour="#10b981" />
      <StatTile
        icon={<AssignmentIcon />}
        value={formatThousands(totals.reports)}
        label={text('reports')}
        colour="#8b5cf6"
      />
      <StatTile
        icon={<PersonAdd />}
        value={formatThousands(totals.prospects)}
        label={text('prospects')}
        colour="#0ea5e9"
      />
      {totals.sales > 0 && (
        <StatTile icon={<Payments />} value={formatThousands(totals.sales)} label={text('sales')} colour="#d4af37" />
      )}
    </StatTiles>
    <AdviceCard of={advice} />
    {totals.elsewhere > 0 && (
      <Button kind="link" onClick={() => void navigator.push('network/MyTraineesScreen')}>
        {text('elsewhere', { n: formatThousands(totals.elsewhere) })}
      </Button>
    )}
  </div>
));

/**
 * The search, the periods and the list. The head with the totals is left out during a search,
 * since its figures count everybody and would not match the rows below. When no row is left,
 * `list.people` tells the two reasons apart: people without a match give the "no match" text,
 * while nobody at all brings the invitation link for leg 5.
 */
const Trainees = observer(({ state }: Props) => {
  // Read from the state at each drawing, so `list` is that of the current period. Search and
  // period together also make up `chosenBy`: typing "abe" within 30 days gives "abe 30".
  const { list, search, period } = state;
  return (
    <>
      <div class={look.above}>
        <SearchBox label={membersText('search')} value={search} onText={(typed) => (state.search = typed)} />
        <Pills
          options={hubPeriods.map((days) => [days, text(`period${days}`)] as const)}
          value={period}
          onValue={state.choosePeriod}
        />
      </div>
      <LongList
        of={list.shown}
        retry={state.loadLegData}
        items={state.shownMembers}
        row={(member) => <Trainee key={member.user_id} member={member} />}
        top={!search && <Top state={state} />}
        empty={
          list.people.length ? (
            <Empty icon={<School />} title={text('noMatch')} />
          ) : (
            <div class={css.invite}>
              <Empty icon={<School />} title={text('empty')} />
              <InvitationLink leg={5} />
            </div>
          )
        }
        isWhole={list.isWhole}
        chosenBy={`${search} ${period}`}
      />
    </>
  );
});

/** How the trainees do whom the member guides, who is to be called today first, and their prospects. */
export default screen(TraineeHubReportScreenState, ({ state }) => {
  // Both counts on the tabs come from the trainees' summary, so the number of prospects can stand
  // there before the prospects themselves have been read. It follows the chosen period too.
  const { tab, totals, list } = state;
  // Until the list is done the tab shows its word alone, since the totals would read 0 where a
  // figure is merely not there yet. The leading space parts the number from the word.
  const count = (n: number) => (list.shown.done ? ` ${formatThousands(n)}` : '');
  return (
    <PageFrame fills title={myLegs.nameOf(5)} subtitle={text('sub')} refresh={state.refresh}>
      <div class={look.above}>
        <Tabs
          tabs={[
            ['trainees', text('trainees') + count(totals.members)],
            ['prospects', text('prospects') + count(totals.prospects)],
          ]}
          value={tab}
          onValue={state.openTab}
        />
      </div>
      {tab === 'trainees' ? (
        <Trainees state={state} />
      ) : (
        <TeamProspectList prospects={state.prospects} accent={myLegs.accentOf(5)} showOwner />
      )}
    </PageFrame>
  );
});
