import type { ComponentChildren } from 'preact';
import AutoAwesome from '~icons/ic/round-auto-awesome';
import Block from '~icons/ic/round-block';
import Contacts from '~icons/ic/round-contacts';
import Female from '~icons/ic/round-female';
import Groups from '~icons/ic/round-groups';
import Info from '~icons/ic/round-info';
import Male from '~icons/ic/round-male';
import Rocket from '~icons/ic/round-rocket-launch';
import Save from '~icons/ic/round-save';
import { longestOf } from '../../../common/fields';
import { longestNotes, prospectFields } from '../../../common/prospects/prospect';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { saveOrShow } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { MomentChoice } from '../../ui/MomentChoice';
import { MomentTiles, onDay } from '../../ui/MomentTiles';
import { PageFrame } from '../../ui/PageFrame';
import { SavingNote } from '../../ui/SavingNote';
import { Segments } from '../../ui/Segments';
import { SelectField } from '../../ui/SelectField';
import { Spinner } from '../../ui/Spinner';
import { genderText, meetingText, prospectSources, sourceText } from '../labels';
import css from './ProspectFormScreen.module.css';
import { ProspectFormScreenState, type TypedField } from './ProspectFormScreen.state';
import { formText } from './ProspectFormScreen.texts';

interface Props {
  state: ProspectFormScreenState;
}
type TextKey = Parameters<typeof formText>[0];

/** A caption; a sparkle says that its value was filled in for the member. */
const Caption = observer(
  ({ state, text, of, required }: Props & { text: TextKey; of?: string; required?: boolean | undefined }) => (
    <>
      {formText(text)}
      {required && <i class={css.required}> *</i>}
      {of && state.prefilled.has(of as TypedField) && <AutoAwesome class={css.sparkle} />}
    </>
  ),
);

type FieldProps = Omit<Parameters<typeof Field>[0], 'label' | 'value' | 'onText'>;

const Typed = observer(
  ({ state, field, text, required, ...rest }: Props & FieldProps & { field: TypedField; text: TextKey }) => (
    <Field
      autocomplete="off"
      maxLength={field === 'notes' ? longestNotes : longestOf(prospectFields[field])}
      {...rest}
      class={state.prefilled.has(field) ? css.filled : ''}
      label={<Caption state={state} text={text} of={field} required={required === true} />}
      value={state.fields[field]}
      error={state.errors[field]}
      onText={(typed) => state.type(field, typed)}
    />
  ),
);

const Section = ({ name, end, children }: { name: string; end?: ComponentChildren; children: ComponentChildren }) => (
  <section class={css.section}>
    <header>
      <div>
        <h2 class={look.title}>{formText.any(`sec_${name}`)}</h2>
        <small>{formText.any(`sec_${name}_sub`)}</small>
      </div>
      {end}
    </header>
    {children}
  </section>
);

const Banner = observer(({ state }: Props) => {
  const { fillMode, prefilled, errors, page } = state;
  const people = page.props.prefill?.people ?? 1;
  if (page.props.prospect || !fillMode) return null;
  return (
    <p class={css.banner}>
      <span>
        {formText(`banner_${fillMode}`, { n: prefilled.size })} {Object.keys(errors).length > 0 && formText('fill_red')}
      </span>
      {people > 1 && <span>👥 {formText('one_by_one', { n: people })}</span>}
      {fillMode === 'rules' && <span>{formText('ai_off')}</span>}
    </p>
  );
});

/** Who has the number already. */
const DuplicateNotice = observer(({ state }: Props) => {
  const { mine, team } = state.duplicate;
  if (state.checkingPhone)
    return (
      <p class={css.checking} role="status">
        <Spinner size={14} /> {formText('checking')}
      </p>
    );
  if (mine)
    return (
      <p class={css.dupMine} role="alert">
        <Block />
        <span>{state.duplicateWarningText(mine, 'dup_mine')}</span>
        {mine.id > 0 && (
          <Button kind="link" onClick={() => void navigator.push('prospects/ProspectDetailScreen', { id: mine.id })}>
            {formText('open')}
          </Button>
        )}
      </p>
    );
  if (team)
    return (
      <p class={css.dupTeam} role="alert">
        <Groups />
        <span>{state.duplicateWarningText(team, 'dup_team')}</span>
      </p>
    );
  return null;
});

const Identity = ({ state }: Props) => (
  <Section
    name="identity"
    end={
      <Button icon={<Contacts />} class={css.pick} onClick={() => void state.pickContactIntoForm()}>
        {formText('pick_contact')}
      </Button>
    }
  >
    <Typed state={state} field="full_name" text="name" placeholder={formText('name_hint')} required />
    <Typed state={state} field="phone" text="phone" placeholder="+251 9…" type="tel" required />
    <DuplicateNotice state={state} />
    <Typed state={state} field="email" text="email" placeholder="abebe@example.org" type="email" />
    <div class={look.pair}>
      <Typed state={state} field="country" text="country" placeholder="Ethiopia" />
      <Typed state={state} field="city" text="city" placeholder="Addis Ababa" />
    </div>
    <div class={css.narrowFirst}>
      <Typed state={state} field="age" text="age" placeholder="28" inputMode="numeric" />
      <Typed state={state} field="profession" text="occupation" placeholder="…" />
    </div>
    <Typed state={state} field="social_media" text="social" placeholder="@username" />
  </Section>
);

const Classification = observer(({ state }: Props) => {
  const { gender, meetingType, source } = state;
  return (
    <Section name="class">
      <Segments
        label={<Caption state={state} text="gender" of="gender" />}
        options={[
          ['M', genderText('M'), <Male key="M" />],
          ['F', genderText('F'), <Female key="F" />],
          ['', formText('unknown')],
        ]}
        value={gender}
        onValue={(value) => state.choose({ gender: value })}
      />
      <Segments
        label={<Caption state={state} text="type" of="meeting_type" />}
        options={[
          ['Physical', meetingText('Physical')],
          ['Virtual', meetingText('Virtual')],
          ['', formText('unknown')],
        ]}
        value={meetingType}
        onValue={(value) => state.choose({ meetingType: value })}
      />
      <SelectField
        label={<Caption state={state} text="source" of="source" />}
        options={[...new Set([...prospectSources, source])].map((key) => [key, sourceText(key)] as const)}
        value={source}
        onValue={(value) => state.choose({ source: value })}
      />
    </Section>
  );
});

const Appointment = observer(({ state }: Props) => {
  const { appointment, alternative, errors, keepsAppointment } = state;
  return (
    <Section name="sched" end={state.prefilled.has('appointment') && <AutoAwesome class={css.sparkle} />}>
      <p class={css.notice}>
        <Info /> {formText('sched_note')}
      </p>
      <h3 class={css.slot}>{formText('primary')}</h3>
      <MomentChoice
        value={appointment}
        onValue={(value) => state.choose({ appointment: value })}
        mayBePast={keepsAppointment}
        dateError={errors.date}
        timeError={errors.time}
      />
      <h3 class={css.slot}>{formText('alt')}</h3>
      <MomentTiles
        {...alternative}
        onDate={(date) => state.choose({ alternative: onDay(date, alternative.time) })}
        onTime={(time) => state.choose({ alternative: { ...alternative, time } })}
        dateLabel={formText('date')}
        timeLabel={formText('time')}
      />
    </Section>
  );
});

const longTexts = ['dream', 'challenge', 'need', 'notes'] as const;
const Dream = ({ state }: Props) => (
  <Section name="dream">
    {longTexts.map((field) => (
      <Typed key={field} state={state} field={field} text={field} placeholder={formText(`${field}_hint`)} lines={2} />
    ))}
  </Section>
);

export default screen(ProspectFormScreenState, ({ state }) => {
  const isNew = !state.page.props.prospect;
  return (
    <PageFrame
      title={formText(isNew ? 'add_title' : 'edit_title')}
      subtitle={formText(isNew ? 'add_sub' : 'edit_sub')}
      foot={
        <>
          <SavingNote saving={state.saving} />
          <Button
            kind="primary"
            class={state.duplicate.mine ? css.blocked : ''}
            icon={isNew ? <Rocket /> : <Save />}
            busy={state.saving.busy}
            disabled={!state.isReady}
            onClick={() => void saveOrShow(state.saveProspectForm)}
          >
            {formText(isNew ? 'save' : 'update')}
          </Button>
        </>
      }
    >
      {/* As one form, the keyboard's "next" leads from field to field. */}
      <form class={css.form} onSubmit={(event) => event.preventDefault()}>
        <Loaded of={{ busy: state.loading.busy, error: state.loading.error, done: state.isReady }} retry={state.load}>
          <Banner state={state} />
          <Identity state={state} />
          <Classification state={state} />
          <Appointment state={state} />
          <Dream state={state} />
        </Loaded>
      </form>
    </PageFrame>
  );
});
