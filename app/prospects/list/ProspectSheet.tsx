/*
 * Builds the sheet that lies over the prospect list and shows one person: head, ways of contact,
 * known details, answers, notes, history and the closing row of buttons. showProspectSheet opens
 * it and resolves to a function or to undefined; openProspectSheet in the list's state awaits that
 * and then runs the function. Buttons that lead to another sheet or screen therefore hand their
 * work to close, while messages and notes are done with this sheet still open. The parts read
 * state.record when they render, so a change in the list's record shows here as well.
 */
import type { ComponentChildren } from 'preact';
import ChevronRight from '~icons/ic/round-chevron-right';
import Close from '~icons/ic/round-close';
import Delete from '~icons/ic/round-delete-outline';
import Edit from '~icons/ic/round-edit';
import EditCalendar from '~icons/ic/round-edit-calendar';
import Flag from '~icons/ic/round-flag';
import NoteAdd from '~icons/ic/round-note-add';
import PauseCircle from '~icons/ic/round-pause-circle-outline';
import Phone from '~icons/ic/round-phone';
import Send from '~icons/ic/round-send';
import Sms from '~icons/ic/round-sms';
import Tune from '~icons/ic/round-swap-horiz';
import WhatsApp from '~icons/ic/round-whatsapp';
import { toDate } from '../../../common/clock';
import { toText } from '../../../common/json';
import type { Channel } from '../../../common/phones';
import { doNotContact } from '../../../common/prospects/words';
import { textOf } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { block } from '../../core/page';
import { relativeTimeText } from '../../core/relativeTimes';
import { showFloatingSnack } from '../../core/snack';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { OnItsWay } from '../../ui/OnItsWay';
import { HistoryOnItsWay } from '../HistoryOnItsWay';
import { genderText, meetingText, sourceText } from '../labels';
import { showNoteSheet } from '../NoteSheet';
import { type ProspectRecord, savedProspect } from '../prospects';
import { entryText } from '../relativeTimes';
import { deleteProspect, holdProspect, rescheduleAppointment, showStatusSheet } from './actions';
import css from './ProspectSheet.module.css';
import { type ListBelow, type Next, ProspectSheetState } from './ProspectSheet.state';
import { sheetText } from './ProspectSheet.texts';
import { appointmentText, listText } from './ProspectsScreen.texts';
import { heatText, listStatusColors, listStatusText } from './status';

interface Props {
  state: ProspectSheetState;
}

const Head = observer(({ state }: Props) => {
  // Only the shown values go through savedProspect; the id for OnItsWay below is taken from
  // state.record directly.
  const { fullName, profession, phone, status, meetingType, gender, ownerName, heat, noContact } = savedProspect(
    state.record,
  );
  // The order here is the order on screen. Falsy entries are filtered out below, and the text of a
  // chip is also its key, so two chips must not read the same.
  const chips = [
    noContact && `🚫 ${textOf(doNotContact)}`,
    heatText(heat),
    meetingText(meetingType),
    genderText(gender),
    ownerName && sheetText('inviter', { name: ownerName }),
  ];
  // The cross steps back in the browser's history instead of calling close, so no follow-up
  // function is handed over from here.
  return (
    <>
      <header class={css.head}>
        <Avatar name={fullName} size={52} />
        <div class={look.grow}>
          <h2>{fullName || listText('no_name')}</h2>
          <small>{[profession || sheetText('no_occupation'), phone].filter(Boolean).join(' · ')}</small>
        </div>
        <button type="button" class={look.tool} aria-label={sheetText('close')} onClick={() => history.back()}>
          <Close />
        </button>
      </header>
      <div class={css.chips}>
        <span class={look.state} style={{ '--c': listStatusColors[status] }}>
          {listStatusText(status)} <OnItsWay path="/v1/prospect/" about={{ id: state.record.id }} />
        </span>
        {chips.filter(Boolean).map((chip) => (
          <span key={chip} class={look.state}>
            {chip}
          </span>
        ))}
      </div>
    </>
  );
});

interface ActionProps {
  icon: ComponentChildren;
  label: string;
  onClick: () => unknown;
}
/**
 * onClick may be async: its result is dropped with void, so the button does not wait for it and
 * shows no busy state.
 */
const Action = ({ icon, label, onClick }: ActionProps) => (
  <button type="button" onClick={() => void onClick()}>
    {icon}
    {label}
  </button>
);

const Actions = observer(({ state }: Props) => {
  const { list, close } = state.page.props;
  const { record } = state;
  // Returns a handler instead of acting at once. Given straight to a button, as for SMS, it runs
  // on the tap and the sheet stays open; wrapped in `then`, as for the call, it becomes the
  // function that runs after the sheet has closed.
  const contact = (channel: Channel) => () => list.contact(record, channel);
  /** Closes this sheet first, then goes on over the list. */
  const then = (next: Next) => () => close(next);
  // The note button does not go through `then`: this sheet has to stay, because state.note holds
  // the typed text and state.addActivityNote posts it, empties it afterwards and belongs to this
  // sheet's state.
  return (
    <div class={`${look.contacts} ${css.actions}`}>
      <Action icon={<Phone />} label={sheetText('call')} onClick={then(contact('call'))} />
      <Action icon={<WhatsApp />} label="WhatsApp" onClick={contact('whatsapp')} />
      <Action icon={<Send />} label="Telegram" onClick={contact('telegram')} />
      <Action icon={<Sms />} label="SMS" onClick={contact('sms')} />
      <Action icon={<Flag />} label={sheetText('outcome')} onClick={then(() => list.recordOutcome(record))} />
      <Action
        icon={<EditCalendar />}
        label={sheetText('reschedule')}
        onClick={then(() => rescheduleAppointment(record))}
      />
      <Action icon={<Tune />} label={sheetText('status')} onClick={then(() => showStatusSheet(record))} />
      <Action
        icon={<NoteAdd />}
        label={sheetText('note')}
        onClick={() => showNoteSheet(record.fullName, state.note, state.addActivityNote)}
      />
    </div>
  );
});

const Info = observer(({ state }: Props) => {
  const record = savedProspect(state.record);
  // The type allows only keys that sheetText accepts, so a row without a label does not compile.
  // Rows with an empty value are skipped below; the appointment falls back to the "No appointment"
  // text and the phone to a dash, so these two rows stay for a prospect of whom nothing else is
  // known.
  const rows: [Parameters<typeof sheetText>[0], string][] = [
    ['appointment', appointmentText(record)],
    ['phone', record.phone || '—'],
    ['email', record.email],
    ['country', record.country],
    ['city', record.city],
    ['education', record.education],
    ['source', sourceText(record.source)],
    ['social', record.socialMedia],
    ['dream', record.dream],
    ['challenge', record.challenge],
    ['need', record.need],
    ['want', record.want],
  ];
  return (
    <dl class={css.info}>
      {rows.map(
        ([key, value]) =>
          value && (
            <div key={key}>
              <dt>{sheetText(key)}</dt>
              <dd>{value}</dd>
            </div>
          ),
      )}
    </dl>
  );
});

/** These entries are texts of their own; what the others say begins with a sign. */
const entrySigns: Record<string, string> = { note: '📝 ', coach: '💡 ', ai: '🤖 ' };

const History = observer(({ state }: Props) => {
  // This `history` is the Loading of the sheet's state and hides the browser's global of the same
  // name, which Head uses to go back. The timeline holds at most 12 entries, cut in applyDetail.
  const { timeline, history } = state;
  // `nothing` carries the loading state, the retry and the "no history" text only while the
  // timeline is empty. With entries there it is false, so a later reload does not put a loading
  // state in their place.
  return (
    <section class={look.column}>
      <h3 class={look.title}>{sheetText('history')}</h3>
      <HistoryOnItsWay
        id={state.record.id}
        timeline={timeline}
        nothing={
          !timeline.length && (
            <Loaded of={history} retry={state.loadHistory}>
              <p class={look.soft}>{sheetText('history_none')}</p>
            </Loaded>
          )
        }
      />
      <ul class={css.history}>
        {timeline.map((entry) => {
          // Entries are raw JSON, so the time is parsed here. If that gives no date, the filter
          // below drops it and the author stands alone, without a separating dot.
          const created = toDate(entry.created_at);
          // For a type that entrySigns does not list, the lookup gives undefined, which Preact
          // renders as nothing; the line then starts with what entryText returns.
          return (
            <li key={entry.id}>
              <p>
                {entrySigns[entry.type]}
                {entryText(entry)}
              </p>
              <small>{[toText(entry.author), created && relativeTimeText(created)].filter(Boolean).join(' · ')}</small>
            </li>
          );
        })}
      </ul>
    </section>
  );
});

/**
 * The button compares the trimmed text with the stored notes because the form also sends it
 * trimmed: with "Likes tea" stored, typing spaces after it leaves the button disabled.
 */
const Notes = observer(({ state }: Props) => (
  <section class={look.column}>
    <Field
      label={sheetText('notes')}
      placeholder={sheetText('notes_hint')}
      lines={3}
      maxLength={19_000}
      value={state.notes.text}
      error={state.savingNote.error && sheetText('notes_failed') + state.savingNote.error}
      onText={(text) => (state.notes.text = text)}
    />
    <Button
      busy={state.savingNote.busy}
      disabled={state.notes.text.trim() === state.record.notes}
      onClick={async () => {
        // The snack appears only when saving resolved to true; an error is shown at the field
        // instead, through savingNote.error.
        if (await state.saveSheetNotes()) showFloatingSnack(sheetText('notes_saved'), { seconds: 2 });
      }}
    >
      {sheetText('notes_save')}
    </Button>
  </section>
));

const Sheet = block(ProspectSheetState, ({ state }) => {
  const { list, close } = state.page.props;
  // Looked up in the list by id, with the opened record as fallback, so the sheet keeps working
  // when the list no longer has this prospect. The handlers below pass on the record of the latest
  // render.
  const { record } = state;
  // Notes waits for a whole record: lists shorten long texts, and saving a shortened one would
  // overwrite the full notes. The whole record comes from the list or, failing that, with the
  // history that loadHistory fetches. The last three buttons close the sheet first and act on the
  // record afterwards, over the list.
  return (
    <div class={css.sheet}>
      <Head state={state} />
      <Actions state={state} />
      <button type="button" class={css.all} onClick={() => close(() => list.openProspectDetail(record.id))}>
        <span class={look.grow}>
          <b>🎯 {sheetText('all_title')}</b>
          <small>{sheetText('all_sub')}</small>
        </span>
        <ChevronRight />
      </button>
      <Info state={state} />
      {record.intakeAnswers.length > 0 && (
        <section class={css.answers}>
          <h3 class={look.title}>{sheetText('answers')}</h3>
          {record.intakeAnswers.map(({ q, a }) => (
            <p key={q}>
              {q} <b>{a}</b>
            </p>
          ))}
        </section>
      )}
      {record.isWhole && <Notes state={state} />}
      <History state={state} />
      <div class={css.last}>
        <Button icon={<Edit />} onClick={() => close(() => list.editProspectInfo(record))}>
          {sheetText('edit')}
        </Button>
        <Button icon={<PauseCircle />} onClick={() => close(() => holdProspect(record))}>
          {sheetText('hold')}
        </Button>
        <Button kind="danger" icon={<Delete />} onClick={() => close(() => deleteProspect(record))}>
          {sheetText('delete')}
        </Button>
      </div>
    </div>
  );
});

/** All that can be done with a prospect, and what is known of them. Resolves to what comes after the sheet. */
export const showProspectSheet = (list: ListBelow, opened: ProspectRecord): Promise<Next | undefined> =>
  navigator.sheet<Next>(opened.fullName, (close) => <Sheet list={list} opened={opened} close={close} />);
