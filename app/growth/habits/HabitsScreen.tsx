/*
 * Draws the habits page from one HabitsScreenState: the frame with its title, refresh and restart
 * button, and below it either the member's own habit or the team's. The state's tab decides both
 * the body and what a refresh loads. The tabs that change it are drawn only for who is not a
 * trainee.
 */
import RestartAlt from '~icons/ic/round-restart-alt';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Tabs } from '../../ui/Tabs';
import { HabitChallengeView } from './HabitChallengeView';
import { HabitPlanForm } from './HabitPlanForm';
import css from './HabitsScreen.module.css';
import { HabitsScreenState } from './HabitsScreen.state';
import { habitsText } from './HabitsScreen.texts';
import { TeamHabits } from './TeamHabits';

/**
 * The form also stands in when no challenge is shown, not only while planning. The key follows
 * isPlanning alone, so a change of it builds the whole block anew.
 */
const OwnHabit = observer(({ state, state: { shownChallenge } }: { state: HabitsScreenState }) => (
  // With a key of its own, each of the two begins at its top.
  <div key={state.isPlanning ? 'plan' : 'habit'} class={`${look.part} ${css.part}`}>
    <Loaded of={state.loading} retry={state.loadHabit}>
      {shownChallenge && !state.isPlanning ? (
        <HabitChallengeView state={state} habit={shownChallenge} />
      ) : (
        <HabitPlanForm state={state} />
      )}
    </Loaded>
  </div>
));

/** One old habit replaced by a new one, answered for day by day; and the habits of the team. */
export default screen(HabitsScreenState, ({ state }) => {
  const { tab, teamPending } = state;
  // With 3 struggles waiting the team tab ends in " · 3"; with none the mark is left out instead
  // of showing a zero.
  const waiting = teamPending.length ? ` · ${teamPending.length}` : '';
  return (
    <PageFrame
      fills
      title={`🌱 ${habitsText('title')}`}
      refresh={tab === 'team' ? state.loadTeamHabits : state.loadHabit}
      actions={
        tab === 'mine' &&
        state.challenge &&
        !state.isPlanning && (
          <button
            type="button"
            class={look.tool}
            aria-label={habitsText('restart')}
            onClick={() => void state.confirmHabitRestart()}
          >
            <RestartAlt />
          </button>
        )
      }
    >
      {!state.isTraineeUser && (
        <div class={look.above}>
          <Tabs
            tabs={[
              ['mine', `🌱 ${habitsText('mine')}`],
              ['team', `👥 ${habitsText('team')}${waiting}`],
            ]}
            value={tab}
            onValue={state.switchTab}
          />
        </div>
      )}
      {tab === 'team' ? <TeamHabits state={state} /> : <OwnHabit state={state} />}
    </PageFrame>
  );
});
