/*
 * Lists the team's habits, with the struggles that wait for a reply above them. Lists and loading
 * state come from HabitsScreenState, and the reply button hands its struggle back to that state.
 * When there are no rows, hasTeamBegun chooses between a team that has finished and one that has
 * not started.
 */
import Groups from '~icons/ic/round-groups';
import Reply from '~icons/ic/round-reply';
import type { PendingStruggle, TeamHabit } from '../../../common/growth/habit';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import type { HabitsScreenState } from './HabitsScreen.state';
import { habitsText } from './HabitsScreen.texts';
import css from './TeamHabits.module.css';

/**
 * Keyed by the answer for today. The texts are functions, so habitsText is asked at each drawing
 * and not once when the module loads.
 */
const todayChips: Record<string, [text: () => string, colour: string]> = {
  yes: [() => `✅ ${habitsText('today_lbl')}`, 'var(--green)'],
  no: [() => `⏳ ${habitsText('today_lbl')}`, '#fb923c'],
};

/**
 * The meter measures against a fixed 90 days: day 45 fills 50%, and day 120 would give 133%, which
 * is cut to 100.
 */
const TeamHabitCard = ({ habit }: { habit: TeamHabit }) => {
  // A missing answer, or one that is neither yes nor no, finds no chip and falls back to the soft
  // "not yet".
  const [text, colour] = todayChips[habit.today ?? ''] ?? [() => habitsText('not_yet'), 'var(--soft)'];
  return (
    <article class={css.member}>
      <div class={look.grow}>
        <b>{habit.name}</b>
        <p class={`${look.soft} ${look.oneLine}`}>🌱 {habit.newHabit}</p>
        <i
          class={look.meter}
          style={{ '--v': `${Math.min(100, (habit.dayIndex / 90) * 100)}%`, '--c': 'var(--gold)' }}
        />
      </div>
      <div class={css.figures}>
        <b>🔥 {habit.currentStreak}</b>
        <small>
          {habitsText('day')} {habit.dayIndex}
        </small>
        <span class={look.state} style={{ '--c': colour }}>
          {text()}
        </span>
      </div>
    </article>
  );
};

/**
 * The whole struggle goes to replyToTeamHabit, which needs its name for the dialog as well as its
 * id.
 */
const PendingStruggleCard = ({ state, struggle }: { state: HabitsScreenState; struggle: PendingStruggle }) => (
  <article class={css.pending}>
    <b>
      {struggle.name} · {habitsText('day')} {struggle.day}
    </b>
    <small>🌱 {struggle.habit}</small>
    <q>{struggle.text}</q>
    <Button kind="link" icon={<Reply />} onClick={() => void state.replyToTeamHabit(struggle)}>
      {habitsText('reply')}
    </Button>
  </article>
);

/** Who below waits for a word, and how far everybody is with their habit. */
export const TeamHabits = observer(({ state }: { state: HabitsScreenState }) => (
  <LongList
    of={state.loadingTeam}
    retry={state.loadTeamHabits}
    items={state.teamMembers}
    row={(habit) => <TeamHabitCard key={habit.id} habit={habit} />}
    top={
      state.teamPending.length > 0 && (
        <section class={css.waiting}>
          <h2>{habitsText('pending')}</h2>
          {state.teamPending.map((struggle) => (
            <PendingStruggleCard key={struggle.id} state={state} struggle={struggle} />
          ))}
        </section>
      )
    }
    empty={<Empty icon={<Groups />} title={habitsText(state.hasTeamBegun ? 'team_finished' : 'team_empty')} />}
    isWhole
    chosenBy=""
  />
));
