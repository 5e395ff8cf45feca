import { hourlyValue } from '../../../common/growth/deposit';
import { covenantFields } from '../../../common/growth/mentalBank';
import { cut } from '../../../common/letters';
import { birrText } from '../../core/birrText';
import { observer } from '../../core/observer';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SectionCard } from '../../ui/SectionCard';
import { SelectField } from '../../ui/SelectField';
import { SumField } from '../../ui/SumField';
import type { MentalBankScreenState } from './MentalBankScreen.state';
import { sumOf } from './mentalBank';
import css from './mentalBank.module.css';
import { mentalBankText as text } from './mentalBank.texts';
import { NumberedLine } from './NumberedLine';

interface Props {
  state: MentalBankScreenState;
}

export const MentalBankGoalSetup = observer(({ state }: Props) => (
  <PageFrame
    title={text('setup_title')}
    foot={
      <Button
        kind="primary"
        onClick={() => {
          state.validateGoalSetup();
          showMissing();
        }}
      >
        {text('to_covenant')}
      </Button>
    }
  >
    <div class={css.view}>
      <Figures state={state} />
      <Activities state={state} />
    </div>
  </PageFrame>
));

const Figures = observer(({ state }: Props) => {
  const { last_year_income, future_target, additional_goal } = state.covenant;
  return (
    <SectionCard title={text('figures')}>
      <SumField
        label={text('income')}
        placeholder={text('income_hint')}
        value={last_year_income}
        onText={(typed) => state.writeCovenant({ last_year_income: typed })}
        required
      />
      <p class={look.soft}>{text('income_note')}</p>
      <Field
        label={text('hourly')}
        value={birrText(hourlyValue(sumOf(last_year_income)))}
        class={css.golden}
        readOnly
        onText={() => {}}
      />
      <p class={look.soft}>{text('hourly_note')}</p>
      <SumField
        label={text('target')}
        placeholder={text('target_hint')}
        value={future_target}
        onText={(typed) => state.writeCovenant({ future_target: typed })}
        required
      />
      <Field
        label={text('additional')}
        placeholder={text('additional_hint')}
        value={additional_goal}
        lines={3}
        maxLength={covenantFields.additional_goal.longest}
        onText={(typed) => state.writeCovenant({ additional_goal: typed })}
      />
    </SectionCard>
  );
});

const shortened = (activity: string) => (activity.length > 40 ? `${cut(activity, 40)}...` : activity);

const Activities = observer(({ state }: Props) => {
  const { activities, decisive_activity_index: decisive } = state.covenant;
  const written = activities
    .map((activity, place) => [String(place), text('activity', { n: place + 1, text: shortened(activity) })] as const)
    .filter(([place]) => activities[Number(place)]?.trim());
  const isWritten = written.some(([place]) => place === String(decisive));
  return (
    <SectionCard title={text('activities')} hint={text('activities_caption')}>
      <div>
        {activities.map((activity, place) => (
          <NumberedLine
            key={place}
            place={place}
            hint={text('activity_hint', { n: place + 1 })}
            value={activity}
            longest={covenantFields.activities.item.longest}
            required
            onText={(typed) => state.writeCovenant({ activities: activities.with(place, typed) })}
          />
        ))}
      </div>
      <SelectField
        label={text('decisive')}
        options={isWritten ? written : [['', ''], ...written]}
        value={isWritten ? String(decisive) : ''}
        onValue={(place) => place && state.writeCovenant({ decisive_activity_index: Number(place) })}
      />
      <p class={look.soft}>{text('fixed_note')}</p>
    </SectionCard>
  );
});
