/*
 * Draws the event form as a column of cards over one shared `EventEditorState`. The cards read
 * their values and errors from that state and pass each input back to its methods, keeping nothing
 * themselves. Plain text fields go through `Typed`, which ties a field's name to its value, its
 * longest length and its error. The button at the foot submits, and after a refusal the screen
 * leads to the field that is marked invalid.
 */
import { useEffect } from 'preact/hooks';
import Add from '~icons/ic/round-add';
import AddPhoto from '~icons/ic/round-add-photo-alternate';
import Delete from '~icons/ic/round-delete';
import ClockIcon from '~icons/ic/round-schedule';
import { formatClockTime, timeText } from '../../../common/dates';
import { eventFields, ticketTypeFields } from '../../../common/events/event';
import { mostTickets } from '../../../common/events/order';
import { longestOf } from '../../../common/fields';
import { clockInWords, hoursInWords } from '../../core/dates';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { CountField } from '../../ui/CountField';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { chosenIn, switchedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { PickerTile, PickerTiles } from '../../ui/MomentTiles';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import { SavingNote } from '../../ui/SavingNote';
import { Segments } from '../../ui/Segments';
import { SumField } from '../../ui/SumField';
import { Stepper } from '../Stepper';
import css from './EventEditorScreen.module.css';
import { EventEditorState, type TicketTypeRow } from './EventEditorScreen.state';
import { editorText as text } from './EventEditorScreen.texts';
import { DayTile } from './SessionSheet';

interface Props {
  state: EventEditorState;
}
type TextField = keyof EventEditorState['fields'];
/**
 * The value and its handler are left out because `Typed` supplies them from the state.
 */
type FieldProps = Omit<Parameters<typeof Field>[0], 'value' | 'onText'>;

/**
 * The order of the attributes matters: what a caller passes in `rest` can replace the autocomplete
 * and the length, but not the value, the error or the handler, which come after it.
 */
const Typed = observer(({ state, field, ...rest }: Props & FieldProps & { field: TextField }) => (
  <Field
    autocomplete="off"
    maxLength={longestOf(eventFields[field])}
    {...rest}
    value={state.fields[field]}
    error={state.errorAt(field)}
    onText={(typed) => state.type(field, typed)}
  />
));

/**
 * Shows what `state.cover` gives, be it a picture just chosen or the one already saved. The button
 * gets a spoken label only with a picture in it, since otherwise its own words name it. Change and
 * remove appear only when there is a poster.
 */
const Poster = observer(({ state }: Props) => (
  <Card title={text('poster')}>
    <button
      type="button"
      class={css.poster}
      aria-label={state.cover ? text('poster') : undefined}
      onClick={() => void state.pickEventCover()}
    >
      {state.cover ? (
        <Picture src={state.cover} />
      ) : (
        <>
          <AddPhoto />
          <b>{text('poster_add')}</b>
          <small>{text('poster_hint')}</small>
        </>
      )}
    </button>
    {state.cover && (
      <div class={look.answers}>
        <Button onClick={() => void state.pickEventCover()}>{text('change')}</Button>
        <Button onClick={state.dropCover}>{text('remove')}</Button>
      </div>
    )}
  </Card>
));

/**
 * The time tile shows errors of the start and, failing those, of the end, which has no field of
 * its own here. A start before 6:00 turns the line below into a note and offers the evening hour
 * instead, 19:00 for 1:00. On a clash there are two ways out: move the sessions to the event's
 * start, or let the event begin with its first session.
 */
const About = observer(({ state }: Props) => (
  <Card title={text('about')}>
    <Segments
      label={text('kind')}
      options={[
        ['training', text('training')],
        ['event', text('event')],
      ]}
      {...chosenIn(state, 'kind')}
      error={state.errorAt('kind')}
    />
    <Typed state={state} field="title" label={text('name')} placeholder={text('name_hint')} />
    <Typed state={state} field="venue" label={text('venue')} placeholder={text('venue_hint')} />
    <PickerTiles>
      <DayTile day={state.startsAt} onDate={state.pickEventDate} />
      <PickerTile
        type="time"
        label={text('time')}
        value={timeText(state.startsAt)}
        shown={formatClockTime(state.startsAt)}
        onValue={state.pickEventTime}
        error={state.errorAt('starts_at') || state.errorAt('ends_at')}
        icon={<ClockIcon />}
      />
    </PickerTiles>
    <p class={state.evening ? look.note : look.soft}>
      {text(state.evening ? 'at_night' : 'begins', { time: clockInWords(state.startsAt) })}
    </p>
    {state.evening && (
      <Button onClick={() => state.evening && state.pickEventTime(timeText(state.evening))}>
        {text('rather', { time: clockInWords(state.evening) })}
      </Button>
    )}
    {state.clash && (
      <div class={look.answers}>
        <Button onClick={state.moveSessions}>{text('move_sessions')}</Button>
        <Button onClick={state.beginWithSessions}>{text('begin_then')}</Button>
      </div>
    )}
    <Typed
      state={state}
      field="description"
      label={text('description')}
      placeholder={text('description_hint')}
      lines={3}
    />
  </Card>
));

/**
 * New sessions share the id 0, so the key adds the start to tell them apart. Months count from 0
 * in a date, hence the 1 added for display. The usual plan is offered only while the list is
 * empty, because applying it replaces the sessions.
 */
const Sessions = observer(({ state }: Props) => {
  const { sessions } = state;
  return (
    <Card title={text('sessions')}>
      <ErrorNote>{state.errorAt('sessions')}</ErrorNote>
      {!sessions.length && <p class={look.soft}>{text('no_sessions')}</p>}
      {sessions.map((session, place) => (
        <div key={`${session.id} ${session.starts_at}`} class={css.session}>
          <button type="button" onClick={() => void state.editSession(session)}>
            <i>{place + 1}</i>
            <span class={look.grow}>
              <b>{session.title}</b>
              <small>
                {session.starts_at.getDate()}/{session.starts_at.getMonth() + 1} ·{' '}
                {hoursInWords(session.starts_at, session.ends_at)}
              </small>
            </span>
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={`${text('remove')}: ${session.title}`}
            onClick={() => state.removeSession(session)}
          >
            <Delete />
          </button>
        </div>
      ))}
      <div class={look.answers}>
        <Button kind="outline" icon={<Add />} onClick={() => void state.editSession()}>
          {text('add_session')}
        </Button>
        {!sessions.length && <Button onClick={state.applyDefaultSessions}>{text('usual')}</Button>}
      </div>
    </Card>
  );
});

/**
 * The last remaining row cannot be removed, which keeps at least one card on the screen. The price
 * shows its error when `wrong.at` is this very row, so the row object has to stay the same while
 * it is edited. The switch for sale appears only for a type that has been saved; a new one starts
 * out active.
 */
const TicketTypeCard = observer(({ state, row }: Props & { row: TicketTypeRow }) => (
  <div class={css.type}>
    <div class={css.typeName}>
      <Field
        label={text('type_name')}
        placeholder="VIP / Regular / Student"
        autocomplete="off"
        maxLength={longestOf(ticketTypeFields.name)}
        value={row.name}
        onText={(name) => state.changeType(row, { name })}
      />
      <button
        type="button"
        class={look.tool}
        aria-label={text('remove_type')}
        disabled={state.typeRows.length === 1}
        onClick={() => state.removeType(row)}
      >
        <Delete />
      </button>
    </div>
    <div class={look.pair}>
      <SumField
        label={text('price')}
        placeholder={text('price_hint')}
        value={row.price}
        error={state.wrong?.at === row ? state.wrong.text : undefined}
        onText={(price) => state.changeType(row, { price })}
      />
      <CountField
        label={text('quantity')}
        placeholder="100"
        maxLength={longestOf(ticketTypeFields.quantity)}
        value={row.quantity}
        onText={(quantity) => state.changeType(row, { quantity })}
      />
    </div>
    <Field
      label={text('includes')}
      placeholder={text('includes_hint')}
      autocomplete="off"
      maxLength={longestOf(ticketTypeFields.description)}
      value={row.includes}
      onText={(includes) => state.changeType(row, { includes })}
    />
    {row.id > 0 && (
      <GoldSwitchTile
        title={text('on_sale')}
        on={row.active}
        onSwitch={(active) => state.changeType(row, { active })}
      />
    )}
  </div>
));

/**
 * A saved row is keyed by its id. A new one has the id 0, which is falsy, and is keyed by its
 * place instead. When no row has a name, the local check points at no field, so that message comes
 * in the snack and not in the note here.
 */
const TicketTypes = observer(({ state }: Props) => (
  <Card title={text('types')}>
    <ErrorNote>{state.errorAt('types')}</ErrorNote>
    {state.typeRows.map((row, place) => (
      <TicketTypeCard key={row.id || `new ${place}`} state={state} row={row} />
    ))}
    <Button kind="outline" icon={<Add />} onClick={state.addTicketTypeRow}>
      {text('add_type')}
    </Button>
  </Card>
));

/**
 * The phone is demanded only when some named type costs more than nothing, and that message
 * appears at its field through `errorAt`. The stepper gets `mostTickets` as its upper limit and
 * writes the count straight into the state, so its error needs a note of its own.
 */
const Payment = observer(({ state }: Props) => (
  <Card title={text('payment')}>
    <Typed state={state} field="pay_phone" label={text('pay_phone')} placeholder="09…" type="tel" />
    <Typed state={state} field="pay_name" label={text('pay_name')} placeholder={text('pay_name_hint')} />
    <Typed state={state} field="pay_note" label={text('pay_note')} placeholder={text('pay_note_hint')} lines={2} />
    <Stepper
      label={text('most')}
      value={state.maxPerOrder}
      most={mostTickets}
      onValue={(count) => (state.maxPerOrder = count)}
    />
    <ErrorNote>{state.errorAt('max_per_order')}</ErrorNote>
  </Card>
));

/** Creates an event, or edits one; answers with the saved one. */
export default screen(EventEditorState, ({ state }) => {
  // Decides the wording and whether the switch for announcing is shown, since `announce` is sent
  // only with a new event.
  const isNew = !state.page.props.event;
  const { wrong, saving } = state;
  // Typing in a field deletes its entry from `errors`, so this turns false once the last one is
  // gone.
  const isRefused = Object.keys(saving.errors).length > 0;
  // Runs after drawing, when the fields already carry their marks. A new submit that finds a
  // mistake makes a new `wrong`, so the effect runs again even for the same mistake. The `void` is
  // there because an effect's return value would be taken for its cleanup.
  useEffect(() => void ((wrong || isRefused) && showMissing('[aria-invalid]')), [wrong, isRefused]);
  return (
    <PageFrame
      title={text(isNew ? 'new' : 'edit')}
      foot={
        <>
          <SavingNote saving={saving} />
          <Button kind="primary" class={css.save} busy={saving.busy} onClick={() => void state.submitEventEditor()}>
            {text(isNew ? 'create' : 'save')}
          </Button>
        </>
      }
    >
      <Poster state={state} />
      <About state={state} />
      <Sessions state={state} />
      <TicketTypes state={state} />
      <Payment state={state} />
      {isNew && (
        <div class={look.card}>
          <GoldSwitchTile title={text('announce')} text={text('announce_hint')} {...switchedIn(state, 'announce')} />
        </div>
      )}
    </PageFrame>
  );
});
