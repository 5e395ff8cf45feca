import { useEffect, useRef } from 'preact/hooks';
import Check from '~icons/ic/round-check';
import CheckCircle from '~icons/ic/round-check-circle';
import ChevronRight from '~icons/ic/round-chevron-right';
import Circle from '~icons/ic/round-radio-button-unchecked';
import { formatThousands } from '../../../common/money';
import * as shared from '../../../common/sharedWords';
import { textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { createState, type Page } from '../../core/page';
import look from '../../ui/look.module.css';
import css from './FirstStepsCard.module.css';
import { FirstStepsPageState } from './FirstStepsPage.state';
import { type FirstSteps, openStep, stages, stepIcons, type TeamSummary } from './firstSteps';
import { stepsText as text } from './firstSteps.texts';
import { rememberRoom } from './firstStepsRoom';

interface Props {
  steps: FirstSteps;
}

const Path = ({ stage }: { stage: string }) => {
  const current = stages.indexOf(stage as never);
  return (
    <span class={css.path}>
      {stages.map((key, place) => (
        <span key={key} class={place < current ? css.done : place === current ? css.current : undefined}>
          <i>{place < current ? <Check aria-label={textOf(shared.signedDone)} /> : stepIcons[key]}</i>
          <small>{text(key)}</small>
        </span>
      ))}
    </span>
  );
};

const Today = ({ steps }: Props) => (
  <div class={css.chips}>
    {(['report', 'todo'] as const).map((key) => (
      <button
        key={key}
        type="button"
        class={steps.done[key] ? css.ready : undefined}
        disabled={steps.done[key]}
        onClick={() => void openStep(key)}
      >
        {steps.done[key] ? <CheckCircle aria-label={textOf(shared.signedDone)} /> : <Circle />}
        <span>
          {stepIcons[key]} {text(key)}
        </span>
      </button>
    ))}
  </div>
);

const Next = ({ steps: { stage, prospects, target } }: Props) => (
  <button type="button" class={css.next} onClick={() => void openStep(stage)}>
    <span>
      <small>👉 {text('next')}</small>
      <b>{text.any(`step_${stage}`, { t: target })}</b>
      {stage === 'prospects' && (
        <>
          <i
            class={look.meter}
            style={{ '--v': `${Math.min(100, (100 * prospects) / (target || 1))}%`, '--c': 'var(--gold)' }}
          />
          <small>
            {prospects}/{target} · {text('left', { n: Math.max(0, target - prospects) })}
          </small>
        </>
      )}
    </span>
    <em>{text('go')}</em>
  </button>
);

const Own = ({ steps }: Props) => (
  <section class={css.card}>
    <button type="button" class={css.open} onClick={() => void navigator.push('account/FirstStepsPage')}>
      <span class={css.head}>
        <b>🪜 {text('title')}</b>
        <small>
          {text('steps_done', { d: ['dream', 'prospects', 'goal'].filter((key) => steps.done[key]).length })}
        </small>
      </span>
      <Path stage={steps.stage} />
    </button>
    {steps.stage === 'daily' ? <Today steps={steps} /> : <Next steps={steps} />}
  </section>
);

const Team = ({ team }: { team: TeamSummary }) => (
  <section class={css.card}>
    <button type="button" class={css.open} onClick={() => void navigator.push('account/TeamTrackerPage')}>
      <span class={css.head}>
        <b>🪜 {text('team')}</b>
        <small>{text('members', { n: formatThousands(team.members) })}</small>
        <ChevronRight />
      </span>
      <small class={css.where}>{text('where')}</small>
      <span class={css.counts}>
        {([...stages, 'trainee'] as const).map((key) => (
          <span key={key}>
            {stepIcons[key]}
            <b>{formatThousands(team.at[key] ?? 0)}</b>
            <small>{text(key)}</small>
          </span>
        ))}
      </span>
      {team.inactive > 0 && (
        <span class={css.inactive}>
          ⏰ {formatThousands(team.inactive)} · {text('inactive')}
        </span>
      )}
    </button>
  </section>
);

/** What a newcomer does next, or where a leader's newcomers stand; nothing once the day's steps are done. */
function cardOf(steps: FirstSteps) {
  if (steps.leads) return steps.team.members ? <Team team={steps.team} /> : null;
  const isDone = steps.stage === 'daily' && steps.done.report && steps.done.todo;
  return steps.role === 'ibo' && !steps.hasBegun && !isDone ? <Own steps={steps} /> : null;
}

const Card = observer(({ state }: { state: FirstStepsPageState }) => {
  const { steps } = state;
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (steps) rememberRoom(place.current?.offsetHeight);
  }, [steps]);
  const card = steps && cardOf(steps);
  return card ? <div ref={place}>{card}</div> : null;
});

/** For the home, which has it only when there is something to show. */
export function firstStepsCard(page: Page<any, any>) {
  const state = createState(FirstStepsPageState, page);
  return { load: state.load, draw: () => <Card state={state} /> };
}
