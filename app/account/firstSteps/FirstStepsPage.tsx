import Check from '~icons/ic/round-check';
import ChevronRight from '~icons/ic/round-chevron-right';
import Groups from '~icons/ic/round-groups';
import * as shared from '../../../common/sharedWords';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import css from './FirstStepsPage.module.css';
import { FirstStepsPageState } from './FirstStepsPage.state';
import { pageText as text } from './FirstStepsPage.texts';
import { type FirstSteps, openStep, stepIcons } from './firstSteps';
import { stepsText } from './firstSteps.texts';

interface Props {
  steps: FirstSteps;
}

interface RowProps extends Props {
  /** The step, which is also what a tap opens. */
  step: string;
  title: string;
  isCurrent?: boolean;
}

const Row = ({ steps, step, title, isCurrent }: RowProps) => {
  const isDone = steps.done[step];
  const { prospects, target } = steps;
  return (
    <button
      type="button"
      class={`${css.row} ${isDone ? css.done : isCurrent ? css.current : ''}`}
      onClick={() => void openStep(step)}
    >
      <i>{isDone ? <Check aria-label={textOf(shared.signedDone)} /> : stepIcons[step]}</i>
      <span>
        <b>{title}</b>
        {step === 'prospects' && (
          <>
            <small>
              {prospects}/{target}
            </small>
            {target > 0 && (
              <i
                class={look.meter}
                style={{ '--v': `${Math.min(100, (100 * prospects) / target)}%`, '--c': 'var(--gold)' }}
              />
            )}
          </>
        )}
      </span>
      {!isDone && <ChevronRight />}
    </button>
  );
};

const Path = ({ steps }: Props) => (
  <>
    {(['dream', 'prospects', 'goal'] as const).map((step) => (
      <Row
        key={step}
        steps={steps}
        step={step}
        title={stepsText(`step_${step}`, { t: steps.target })}
        isCurrent={steps.stage === step}
      />
    ))}
    {steps.stage === 'daily' && (
      <>
        <h2>📊 {text('today')}</h2>
        <Row steps={steps} step="report" title={stepsText('report')} />
        <Row steps={steps} step="todo" title={stepsText('todo')} />
      </>
    )}
  </>
);

const traineeTasks = ['training', 'trainee_report', 'mental'] as const;

const TraineeTasks = ({ steps }: Props) => (
  <>
    <h2>🎓 {text('trainee_title')}</h2>
    {traineeTasks.map((step) => (
      <Row key={step} steps={steps} step={step} title={text(step)} isCurrent />
    ))}
    {traineeTasks.every((step) => steps.done[step]) && <p class={css.allDone}>{text('trainee_done')}</p>}
  </>
);

const Steps = observer(({ steps }: Props) => (
  <div class={css.steps}>
    {steps.dream && (
      <div class={css.dream}>
        🌟
        <span>
          <small>{text('dream_rem')}</small>
          <b>{steps.dream}</b>
        </span>
      </div>
    )}
    {steps.role === 'trainee' ? <TraineeTasks steps={steps} /> : <Path steps={steps} />}
    {steps.dream && !steps.hasBegun && <p class={css.tip}>{text('tip')}</p>}
  </div>
));

/** The member's own first steps; each leads to where it is done. */
export default screen(FirstStepsPageState, ({ state }) => (
  <PageFrame
    title={`🪜 ${stepsText('title')}`}
    actions={
      state.steps?.leads && (
        <button type="button" class={look.tool} aria-label={stepsText('team')} onClick={() => void state.openTeam()}>
          <Groups />
        </button>
      )
    }
    refresh={state.load}
  >
    <Loaded of={state.loading} retry={state.load}>
      {state.steps && <Steps steps={state.steps} />}
    </Loaded>
  </PageFrame>
));
