/*
 * Draws the tracker: filter pills with their counts, then a long list with a face, a stage and a
 * reminder for each member shown. A pill writes `state.filter`, and both the pills and the list
 * are observers, so the new choice reaches `shownMembers` without further calls. The pills wait
 * until the list has been read, because their counts come from its summary.
 */
import Groups from '~icons/ic/round-groups';
import { formatThousands } from '../../../common/money';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Pills } from '../../ui/Pills';
import { stepIcons } from './firstSteps';
import { stepsText } from './firstSteps.texts';
import css from './TeamTrackerPage.module.css';
import { type TeamMember, TeamTrackerPageState, trackerFilters } from './TeamTrackerPage.state';
import { trackerText as text } from './TeamTrackerPage.texts';

interface Props {
  state: TeamTrackerPageState;
}

const Filters = observer(({ state }: Props) => (
  <div class={css.filters}>
    <Pills
      options={trackerFilters.map((key) => {
        const count = formatThousands(state.countOf(key));
        if (key === 'all') return [key, stepsText('members', { n: count })] as const;
        if (key === 'inactive') return [key, `⏰ ${stepsText('inactive')} ${count}`] as const;
        // The keys left are stages, so one key finds both the icon and the word: 'goal' gives 🎯,
        // its name and the count.
        return [key, `${stepIcons[key]} ${stepsText(key)} ${count}`] as const;
      })}
      value={state.filter}
      onValue={(key) => (state.filter = key)}
    />
  </div>
));

/**
 * Says in one line where a member stands. A trainee with 1 task missing reads 2/3 for today, which
 * presumes that no more than three can be missing; 40 prospects of 150 read 40/150; at other
 * stages the name is enough.
 */
function whereText({ stage, missing, prospects, target, stuckDays }: TeamMember): string {
  const at =
    stage === 'trainee'
      ? `${stepsText('trainee')} · ${3 - missing}/3 ${text('today')}`
      : stage === 'prospects'
        ? `${stepsText('prospects')} ${prospects}/${target}`
        : stepsText.any(stage);
  // Daily work and a trainee's tasks start afresh each day, so no stuck days are written there;
  // nor are they when the number is 0.
  const isStuck = stuckDays > 0 && stage !== 'daily' && stage !== 'trainee';
  // The stage is plain text from the server: one without an icon here gets an empty string, not
  // the word "undefined".
  return `${stepIcons[stage] ?? ''} ${at}${isStuck ? ` · ⏳ ${text('stuck', { n: stuckDays })}` : ''}`;
}

/**
 * Chooses between nothing, a tick and the button. Only trainees with no task missing and daily
 * members who were active today get nothing; at the other stages the button stays even for who was
 * active.
 */
const Reminder = observer(({ state, member }: Props & { member: TeamMember }) => {
  // The reminder says that today's tasks are waiting.
  if (member.stage === 'trainee' ? !member.missing : member.stage === 'daily' && member.activeToday) return null;
  // Comes after the check above, so who was reminded and has then done the tasks shows no tick.
  if (state.isReminded(member)) return <span class={css.sent}>✓ {text('reminded')}</span>;
  return (
    <Button
      class={css.remind}
      aria-label={`${text('remind')}: ${member.name}`}
      busy={state.reminding.has(member.id)}
      onClick={() => void state.remind(member)}
    >
      🔔 {text('remind')}
    </Button>
  );
});

/**
 * The row is plain and leaves the changing state of the reminder to an observer of its own. The
 * face has no mark when both flags are false, as with newcomers.
 */
const Row = ({ state, member }: Props & { member: TeamMember }) => (
  <article class={`${css.row} ${member.stuckDays >= 6 ? css.stuck : ''}`}>
    <span class={`${css.face} ${member.activeToday ? css.active : member.inactiveToday ? css.inactive : ''}`}>
      <Avatar name={member.name} photo={member.photo} />
    </span>
    <div class={css.who}>
      <b class={look.lines}>{member.name || '—'}</b>
      <small>{whereText(member)}</small>
      {member.inactiveToday && <span class={look.unseen}>{stepsText('inactive')}</span>}
    </div>
    <Reminder state={state} member={member} />
  </article>
);

/**
 * An empty list has two reasons: nobody was read at all, or the filter matches none of those who
 * were.
 */
const Members = observer(({ state }: Props) => (
  <LongList
    of={state.list.shown}
    retry={state.load}
    items={state.shownMembers}
    row={(member) => <Row key={member.id} state={state} member={member} />}
    empty={<Empty icon={<Groups />} title={text(state.list.people.length ? 'nobody_here' : 'no_members')} />}
    isWhole={state.list.isWhole}
    chosenBy={state.filter}
  />
));

/** Where everybody of a leader's team stands on the path of first steps; who is stuck comes first. */
export default screen(TeamTrackerPageState, ({ state }) => (
  <PageFrame fills title={`🪜 ${stepsText('team')}`} refresh={state.load}>
    {state.list.shown.done && <Filters state={state} />}
    <Members state={state} />
  </PageFrame>
));
