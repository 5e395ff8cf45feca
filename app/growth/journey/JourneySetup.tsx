/*
 * Lays out the form that comes before the first day: targets, daily routines, two checks and a
 * signature, closed by the start button. Targets and signature are controlled fields: they show
 * what state.written holds and send each input back through enter, while the checks go through
 * flipCheck. On start, the state names what is missing, and a selector leads the member to that
 * place. The field names and roles in the markup are therefore part of the logic.
 */
import type { ComponentType } from 'preact';
import CalendarMonth from '~icons/ic/round-calendar-month';
import Checklist from '~icons/ic/round-checklist';
import Draw from '~icons/ic/round-draw';
import Edit from '~icons/ic/round-edit';
import Trophy from '~icons/ic/round-emoji-events';
import Flag from '~icons/ic/round-flag';
import Groups from '~icons/ic/round-groups';
import Inventory from '~icons/ic/round-inventory-2';
import Medal from '~icons/ic/round-military-tech';
import Payments from '~icons/ic/round-payments';
import Rocket from '~icons/ic/round-rocket-launch';
import ShoppingCart from '~icons/ic/round-shopping-cart';
import TrackChanges from '~icons/ic/round-track-changes';
import { journeyFields } from '../../../common/growth/journey';
import { observer } from '../../core/observer';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { SectionCard } from '../../ui/SectionCard';
import { SumField } from '../../ui/SumField';
import type { Journey90ScreenState } from './Journey90Screen.state';
import { journeyText } from './Journey90Screen.texts';
import css from './JourneySetup.module.css';
import { readTarget } from './progress';
import { RoutineBlueprintCard } from './RoutineBlueprintCard';

interface Props {
  state: Journey90ScreenState;
}

/**
 * The third entry sets the keyboard and also picks the reader: numeric targets go through
 * readTarget, while the reader for the text ones gives 0 whatever is typed. The keys must exist in
 * journeyFields, which supplies the longest length, and each needs a second text ending in _hint.
 */
const targets = [
  ['target_bonus', Payments, 'numeric'],
  ['target_rank', Medal, 'text'],
  ['target_sales', ShoppingCart, 'numeric'],
  ['target_ibo', Groups, 'numeric'],
  ['target_reward', Trophy, 'text'],
] as const;

/**
 * Sales and reward may stay empty; the other three are required. That attribute is more than a
 * hint: the browser counts an empty required field as :invalid, which is what the selector for
 * missing targets looks for.
 */
const Goals = observer(({ state }: Props) => (
  <SectionCard icon={<TrackChanges />} title={journeyText('goals')} hint={journeyText('goals_sub')}>
    <div class={css.targets}>
      {targets.map(([key, Icon, inputMode]) => (
        <SumField
          key={key}
          read={inputMode === 'numeric' ? readTarget : () => 0}
          label={
            <>
              <Icon />
              {journeyText(key)}
            </>
          }
          name={key}
          placeholder={journeyText(`${key}_hint`)}
          required={key !== 'target_sales' && key !== 'target_reward'}
          inputMode={inputMode}
          maxLength={journeyFields[key].longest}
          autocomplete="off"
          value={state.written.fields[key]}
          onText={(text) => state.written.enter({ [key]: text })}
        />
      ))}
    </div>
  </SectionCard>
));

/**
 * The written-out type keeps the keys as the two literal names; inferred, they would widen to
 * string and no longer fit as exact keys for the fields, the texts and flipCheck.
 */
const checks: ['material_ready' | 'schedule_set', ComponentType][] = [
  ['material_ready', Inventory],
  ['schedule_set', CalendarMonth],
];

const Checks = observer(({ state }: Props) => (
  <SectionCard icon={<Checklist />} title={journeyText('checks')} hint={journeyText('checks_sub')}>
    {checks.map(([key, Icon]) => (
      <div key={key} class={state.written.fields[key] ? css.set : css.check}>
        <GoldSwitchTile
          icon={<Icon />}
          title={journeyText(key)}
          text={journeyText(`${key}_sub`)}
          on={state.written.fields[key]}
          onSwitch={() => void state.flipCheck(key)}
        />
      </div>
    ))}
  </SectionCard>
));

/**
 * The name "signature" is also what the start button's selector searches for, so renaming the
 * field means changing places as well.
 */
const Covenant = observer(({ state }: Props) => (
  <SectionCard icon={<Draw />} title={journeyText('covenant')} hint={journeyText('covenant_sub')}>
    <blockquote class={css.pledge}>{journeyText('pledge')}</blockquote>
    <Field
      label={journeyText('signature')}
      name="signature"
      placeholder={journeyText('signature_hint')}
      icon={<Edit />}
      maxLength={journeyFields.signature.longest}
      autocomplete="name"
      value={state.written.fields.signature}
      onText={(text) => state.written.enter({ signature: text })}
    />
  </SectionCard>
));

/** Where what is missing before the start is filled in. */
const places = {
  no_signature: '[name=signature]',
  no_targets: '[name^=target]:invalid',
  no_checks: '[role=switch]:not(:checked)',
  no_routine: '',
};

/** What the member decides, prepares and signs before the first day. */
export const JourneySetup = observer(({ state }: Props) => (
  <>
    <SectionCard icon={<Flag />} title={journeyText('intro')}>
      <p class={css.intro}>{journeyText('intro_sub')}</p>
    </SectionCard>
    <Goals state={state} />
    <RoutineBlueprintCard state={state} />
    <Checks state={state} />
    <Covenant state={state} />
    <Button
      kind="primary"
      icon={<Rocket />}
      busy={state.starting.busy || state.savingRoutines.busy}
      onClick={() => {
        // Turns the state's reason into a selector: no_signature, for example, becomes
        // [name=signature], and showMissing receives it. If nothing is missing, the value is falsy
        // and the step is skipped.
        const place = state.missing && places[state.missing];
        if (place) showMissing(place);
        // Called even when something is missing, as the lines above only point to the gap. Whether
        // the journey really starts is up to the state.
        void state.startJourney();
      }}
    >
      {journeyText('start')}
    </Button>
  </>
));
