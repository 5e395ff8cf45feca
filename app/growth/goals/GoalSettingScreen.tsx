/*
 * Shows the member's long-term goals by time frame and area of life, with a summary and the top
 * priorities above them. All goals are loaded at once into the state; the tabs merely set
 * `state.horizon`, and each area then picks its goals through `state.goalsIn`. Tapping a goal
 * opens its editor, and the add buttons open the sheet for a new one. Changes that are still
 * waiting to be sent are laid over the loaded goals when a card is drawn.
 */
import Add from '~icons/ic/round-add';
import CheckCircle from '~icons/ic/round-check-circle';
import Star from '~icons/ic/round-star';
import { type LifeArea, lifeAreas } from '../../../common/growth/lifeAreas';
import { horizonSigns, horizons, type LifeGoal, topPriorities } from '../../../common/growth/lifeGoals';
import * as shared from '../../../common/sharedWords';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { savedAbout } from '../../core/unsent';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay, OnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { Tabs } from '../../ui/Tabs';
import { lifeAreaLabel } from '../lifeAreaLabel';
import css from './GoalSettingScreen.module.css';
import { GoalSettingScreenState, lifeGoalsPath } from './GoalSettingScreen.state';
import { goalSettingText as text } from './GoalSettingScreen.texts';
import { openLifeGoalEditor, openNewGoalSheet } from './LifeGoalSheets';

interface Props {
  state: GoalSettingScreenState;
}

/** What a member wants from each part of life in ten, five and two years. */
export default screen(GoalSettingScreenState, ({ state }) => {
  // The tabs count over all `goals`, whatever the chosen horizon, so every tab shows its own
  // number and switching needs no new call.
  const { goals, horizon, loading } = state;
  // The floating add button appears once `loading.done` is true. It passes no area, so the sheet
  // starts with its default one, unlike the add buttons within the sections.
  return (
    <PageFrame
      title={`🎯 ${text('title')}`}
      refresh={state.loadLifeGoals}
      fab={
        loading.done && (
          <button type="button" aria-label={text('set_goal')} onClick={() => void openNewGoalSheet(state)}>
            <Add />
          </button>
        )
      }
    >
      <NewOnItsWay path={lifeGoalsPath} about={{ action: 'create' }} there={goals} />
      <Loaded of={loading} retry={state.loadLifeGoals}>
        <Overview goals={goals} />
        <TopPriorities state={state} />
        <Tabs
          tabs={horizons.map(
            (years) =>
              [
                years,
                `${text(`h${years}`)} (${goals.filter((goal) => goal.horizon === years).length})`,
                <span style={{ fontSize: '1.25rem' }}>{horizonSigns[years]}</span>,
              ] as const,
          )}
          value={horizon}
          onValue={(years) => (state.horizon = years)}
        />
        <p class={css.hint}>
          <b>
            {horizonSigns[horizon]} {text(`h${horizon}_l`)}
          </b>{' '}
          — {text(`h${horizon}_h`)}
        </p>
        {lifeAreas.map((area) => (
          <AreaSection key={area.key} state={state} area={area} />
        ))}
      </Loaded>
    </PageFrame>
  );
});

/**
 * Counts over all time frames, not just the chosen one. The `Set` counts an area once however many
 * goals it has: five goals in two areas show as 2/7. The 7 is written out and not taken from
 * `lifeAreas`, so the two must be kept in step.
 */
const Overview = ({ goals }: { goals: LifeGoal[] }) => (
  <dl class={css.overview}>
    {(
      [
        ['total', goals.length, 'var(--gold-light)'],
        ['done', goals.filter(({ done }) => done).length, 'var(--green-light)'],
        ['areas', `${new Set(goals.map(({ area }) => area)).size}/7`, 'var(--sky)'],
      ] as const
    ).map(([key, figure, colour]) => (
      <div key={key} class={look.card}>
        <dd style={{ color: colour }}>{figure}</dd>
        <dt>{text(key)}</dt>
      </div>
    ))}
  </dl>
);

/**
 * Picks from the goals of all time frames, so a goal may stand both here and in its area below.
 * Its cards are therefore `apart` and say where they belong. With nothing to pick, a tip takes the
 * section's place.
 */
const TopPriorities = observer(({ state }: Props) => {
  const top = topPriorities(state.goals);
  if (!top.length) return <p class={look.soft}>{text('tip')}</p>;
  return (
    <section class={css.top}>
      <h2>{text('top')}</h2>
      <p class={look.soft}>{text('top_h')}</p>
      {top.map((goal) => (
        <GoalCard key={goal.id} state={state} goal={goal} apart />
      ))}
    </section>
  );
});

const AreaSection = observer(({ state, area }: Props & { area: LifeArea }) => {
  // `goalsIn` compares areas by identity, so this has to be the very object that the parsed goals
  // hold; a copy with the same key would find nothing.
  const goals = state.goalsIn(area);
  // Shared by the plus in the header and the button that fills an empty section; both open the
  // sheet with this area already chosen.
  const add = () => void openNewGoalSheet(state, area.key);
  return (
    <section class={`${look.card} ${css.area}`} style={{ '--c': area.color }}>
      <header>
        <h2>{lifeAreaLabel(area)}</h2>
        <button
          type="button"
          class={look.tool}
          aria-label={`${text('set_goal')}: ${lifeAreaLabel(area)}`}
          onClick={add}
        >
          <Add />
        </button>
      </header>
      {goals.map((goal) => (
        <GoalCard key={goal.id} state={state} goal={goal} />
      ))}
      {!goals.length && (
        <button type="button" class={css.none} onClick={add}>
          {text('set_goal')}
        </button>
      )}
    </section>
  );
});

/** `apart` from its area and time frame, it names them itself. */
const GoalCard = observer(({ state, goal, apart }: Props & { goal: LifeGoal; apart?: boolean }) => {
  // The same `about` looks up the saved change and places the mark for it at the card's foot, so
  // the figures and the mark speak of the same goal.
  const about = { id: goal.id };
  // What is saved for sending wins over what was loaded: a goal at 40 with a waiting change to 60
  // shows 60. Only the priority and the progress are taken this way, the two things the editor can
  // change.
  const { priority, progress } = { ...goal, ...savedAbout(lifeGoalsPath, about) };
  const { area, title, horizon, done, year } = goal;
  // A finished goal loses its star and highlight even at priority 1. `done` comes from the loaded
  // goal, so a waiting change of progress doesn't alter it.
  const isTop = priority === 1 && !done;
  // Entries that don't apply are `false` and are filtered out before joining. A goal for 2030
  // reads as time frame and year when `apart`, and as year and priority within its area; a `year`
  // that isn't four characters long is left out.
  const facts = [
    apart && `${horizonSigns[horizon]} ${text(`h${horizon}`)}`,
    year.length === 4 && `📅 ${text('by')} ${year}`,
    !apart && text(`p${priority}`),
  ];
  return (
    <button
      type="button"
      class={isTop ? css.topGoal : css.goal}
      style={{ '--c': done ? 'var(--green)' : area.color, '--v': `${progress}%` }}
      onClick={() => void openLifeGoalEditor(state, goal)}
    >
      <span class={css.line}>
        {apart && area.emoji}
        {isTop && <Star />}
        <b class={done ? css.done : look.lines} style={{ '--lines': 4 }}>
          {title}
        </b>
        <em>{done ? <CheckCircle aria-label={textOf(shared.signedDone)} /> : `${progress}%`}</em>
      </span>
      <i class={look.meter} />
      <small>{facts.filter(Boolean).join(' · ')}</small>
      <OnItsWay path={lifeGoalsPath} about={about} />
    </button>
  );
});
