/*
 * Draws the card of one yearly, monthly or weekly goal, with its targets, its proof picture and
 * the progress made. Whether `goal.form` exists decides between plain figures with an edit button
 * and a form with a save button. Fields hand their text to `goal.enter`, while picking a picture
 * and saving go through the screen's state, which also supplies the actual figures and the current
 * rank. The parts are observers of their own, so each follows the goal and the state it reads.
 */
import type { ComponentType } from 'preact';
import CalendarMonth from '~icons/ic/round-calendar-month';
import CheckCircle from '~icons/ic/round-check-circle';
import CloudUpload from '~icons/ic/round-cloud-upload';
import Edit from '~icons/ic/round-edit';
import Flag from '~icons/ic/round-flag';
import Save from '~icons/ic/round-save';
import TrendingUp from '~icons/ic/round-trending-up';
import { longestOf } from '../../../common/fields';
import { type GoalPeriod, goalFields, goalRanks, percentReached } from '../../../common/growth/goals';
import { formatThousands } from '../../../common/money';
import { readDollars } from '../../../common/sums';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { saveOrShow } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { CountField } from '../../ui/CountField';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import { SelectField } from '../../ui/SelectField';
import { SumField } from '../../ui/SumField';
import { UploadLine } from '../../ui/UploadLine';
import css from './GoalCard.module.css';
import type { GoalsScreenState } from './GoalsScreen.state';
import { goalsText } from './GoalsScreen.texts';
import type { GoalNumber, PeriodGoal } from './PeriodGoal';

interface Props {
  state: GoalsScreenState;
  goal: PeriodGoal;
}

/**
 * The icon and the colour of each period. The colour is set as `--c` on the whole card, and the
 * `Record` type makes a newly added period fail to compile until it has an entry here.
 */
const signs: Record<GoalPeriod, [icon: ComponentType, colour: string]> = {
  yearly: [Flag, 'var(--red)'],
  monthly: [CalendarMonth, 'var(--sky)'],
  weekly: [TrendingUp, 'var(--amber)'],
};

/** One period: its goal, what proves the bonus, and how far the member has come. */
export const GoalCard = observer(({ state, goal }: Props) => {
  // This one `form` switches the header button, the body and the save button together, so editing
  // and saving are never offered at the same time.
  const { period, form, saving } = goal;
  // The capital letter matters: JSX takes a lower-case `icon` for an HTML tag and not for the
  // component held in the variable.
  const [Icon, colour] = signs[period];
  return (
    <section
      class={`${look.card} ${look.column} ${form ? css.editing : ''}`}
      style={{ '--c': colour }}
      aria-label={goalsText(period)}
    >
      <header class={css.head}>
        <span class={look.tile}>
          <Icon />
        </span>
        <div class={look.grow}>
          <h2>{goalsText(period)}</h2>
          <small class={look.soft}>{goalsText(`${period}_sub`)}</small>
        </div>
        {!form && (
          <Button kind="outline" icon={<Edit />} onClick={goal.edit}>
            {goalsText('edit')}
          </Button>
        )}
      </header>
      {form ? <GoalTargetsForm goal={goal} /> : <Targets state={state} goal={goal} />}
      <GoalProofSection state={state} goal={goal} />
      <UploadLine saving={saving} />
      {form && (
        <Button
          kind="primary"
          icon={<Save />}
          busy={saving.busy}
          onClick={() => void saveOrShow(() => state.saveGoalWithProof(goal))}
        >
          {goalsText(saving.busy ? 'saving' : 'save')}
        </Button>
      )}
      <ActualPerformance state={state} goal={goal} />
    </section>
  );
});

/**
 * Needs the state for the current rank alone, which stands in small print beside the rank aimed at
 * and is left out while it is empty.
 */
const Targets = observer(({ state, goal: { targets } }: Props) => {
  const { income, sales, recruits, rank, awards, bonusEarned } = targets;
  // The order here is the order on the screen. Awards are free text, so an empty one shows a dash,
  // while a sum of 0 is still shown as a figure.
  const figures = [
    ['income', formatThousands(income)],
    ['sales', formatThousands(sales)],
    ['recruits', formatThousands(recruits)],
    ['bonusEarned', formatThousands(bonusEarned)],
    ['rank', rank],
    ['awards', awards || '—'],
  ] as const;
  return (
    <dl class={css.targets}>
      {figures.map(([key, value]) => (
        <div key={key}>
          <dt>{goalsText(key)}</dt>
          <dd>
            {value}
            {key === 'rank' && state.rank && <small>{goalsText('rank_now', { rank: state.rank })}</small>}
          </dd>
        </div>
      ))}
    </dl>
  );
});

/**
 * Every field reports just its own key to `goal.enter`, so typing in one leaves the others alone.
 */
const GoalTargetsForm = observer(({ goal }: { goal: PeriodGoal }) => {
  const { form, saving } = goal;
  // The card renders this only with a form; the check narrows the type for the code below and
  // covers a redraw of its own once the form is gone.
  if (!form) return null;
  // Called as a function and not used as a component: a component defined in here would be a new
  // type on each render, and its input would be mounted anew and lose focus while typing.
  const sum = (field: GoalNumber) => (
    <SumField
      label={goalsText(field)}
      read={readDollars}
      placeholder="0"
      value={form[field]}
      onText={(text) => goal.enter({ [field]: text })}
    />
  );
  // `inert` keeps focus and taps away from all the fields while the goal is being saved, so the
  // member can't change them halfway through.
  return (
    <div class={look.column} inert={saving.busy}>
      {sum('income')}
      {sum('sales')}
      <CountField
        label={goalsText('recruits')}
        placeholder="0"
        maxLength={longestOf(goalFields.recruits)}
        value={form.recruits}
        onText={(recruits) => goal.enter({ recruits })}
      />
      <SelectField
        label={goalsText('rank')}
        options={goalRanks.map((rank) => [rank, rank] as const)}
        value={form.rank}
        onValue={(rank) => goal.enter({ rank })}
      />
      <Field
        label={goalsText('awards')}
        placeholder={goalsText('awards_hint')}
        maxLength={goalFields.awards.longest}
        value={form.awards}
        onText={(awards) => goal.enter({ awards })}
      />
      {sum('bonusEarned')}
    </div>
  );
});

/** A tap on what is missing leads to where it is added. */
function openAtProof(goal: PeriodGoal, proof: HTMLElement | null) {
  // Editing starts first, because the form opens above the proof and may move it; the scroll then
  // waits for the next animation frame. `proof` is the surrounding block and not the tapped
  // button, as that button gives way to the upload button once there is a form.
  goal.edit();
  requestAnimationFrame(() => proof?.scrollIntoView({ block: 'center' }));
}

/**
 * The right-hand side has three cases: with a form, a button to add or change the picture; without
 * one but with a picture, the verified mark; with neither, a tap that opens the form and scrolls
 * back here. The small picture on the left depends on the address alone, so it also shows during
 * editing.
 */
const GoalProofSection = observer(({ state, goal }: Props) => {
  const { form, proofPicture: address, saving } = goal;
  const title = goalsText('proof');
  return (
    <div class={css.proof}>
      {address && (
        <button
          type="button"
          class={css.picture}
          aria-label={title}
          onClick={() => void navigator.push('messenger/PhotoViewerPage', { address, title })}
        >
          <Picture src={smallPictureUrl(address, 56)} />
        </button>
      )}
      <div class={look.grow}>
        <b>{title}</b>
        <small class={look.soft}>{goalsText('proof_hint')}</small>
      </div>
      {form ? (
        <Button icon={<CloudUpload />} disabled={saving.busy} onClick={() => void state.pickGoalScreenshot(goal)}>
          {goalsText(address ? 'change' : 'upload')}
        </Button>
      ) : address ? (
        <span class={look.state} style={{ '--c': 'var(--green)' }}>
          <CheckCircle />
          {goalsText('verified')}
        </span>
      ) : (
        <button type="button" onClick={({ currentTarget }) => openAtProof(goal, currentTarget.parentElement)}>
          <span class={look.state} style={{ '--c': 'var(--soft)' }}>
            {goalsText('no_proof')}
          </span>
        </button>
      )}
    </div>
  );
});

const ActualPerformance = observer(({ state, goal }: Props) => {
  // Uses `shown` and not `targets`, so the comparison goes by the figures as they stand on the
  // screen, saved or not.
  const { income, sales, recruits } = goal.shown;
  // One positive number is enough to show this part: a goal of 3 recruits and nothing else does,
  // while one with only a rank or awards does not, as there is nothing to measure.
  if (income <= 0 && sales <= 0 && recruits <= 0) return null;
  const actuals = state.actuals[goal.period];
  // `toFixed` gives text with one decimal, used both for the words and for the meter: 40 becomes
  // "40.0" and the meter's `--v` "40.0%".
  const salesPart = percentReached(actuals.sales, sales).toFixed(1);
  // Points are measured against the income goal; the points box below makes the same pairing, and
  // the two have to agree.
  const pointsPart = percentReached(actuals.points, income).toFixed(1);
  // Each entry is a label, the actual figure ready for display and the bare target, which is
  // formatted in the list. Sales are rounded to whole dollars first, so 1234.6 counts as 1235; the
  // percentage above uses the unrounded sum.
  const boxes = [
    ['sales_box', `$${formatThousands(Math.round(actuals.sales))}`, sales],
    ['points_box', formatThousands(actuals.points), income],
    ['recruits_box', formatThousands(actuals.recruits), recruits],
  ] as const;
  return (
    <div class={css.performance}>
      <p>
        <b>{goalsText('performance')}</b>
        {goalsText('sales_part', { part: salesPart })}
      </p>
      <i class={look.meter} style={{ '--v': `${salesPart}%`, '--c': 'var(--green)' }} />
      <p>
        <b>{goalsText('points_progress')}</b>
        {goalsText('points_part', { part: pointsPart })}
      </p>
      <i class={look.meter} style={{ '--v': `${pointsPart}%`, '--c': 'var(--sky)' }} />
      <ul>
        {boxes.map(([key, actual, target]) => (
          <li key={key}>
            <small>{goalsText(key)}</small>
            <b>{actual}</b> / {formatThousands(target)}
          </li>
        ))}
      </ul>
    </div>
  );
});
