/*
 * Draws the page of one prospect as a column of cards that read from a shared
 * ProspectDetailScreenState and call its methods on a tap. The screen at the end decides which
 * cards appear: the header, the ways of contact and the details can be drawn from a list row,
 * while the others wait for the first full answer. The cards keep no state of their own; a change
 * goes through the state object and comes back as new values. Buttons that change the prospect
 * itself are offered to its owner only.
 */
import type { ComponentChildren } from 'preact';
import Alarm from '~icons/ic/round-alarm';
import Bolt from '~icons/ic/round-bolt';
import Close from '~icons/ic/round-close';
import Edit from '~icons/ic/round-edit';
import Email from '~icons/ic/round-email';
import Forum from '~icons/ic/round-forum';
import NoteAdd from '~icons/ic/round-note-add';
import Phone from '~icons/ic/round-phone';
import Refresh from '~icons/ic/round-refresh';
import Send from '~icons/ic/round-send';
import Sms from '~icons/ic/round-sms';
import WhatsApp from '~icons/ic/round-whatsapp';
import { toDate } from '../../../common/clock';
import { type Json, toIntOrZero, toObjects, toText } from '../../../common/json';
import type { Channel } from '../../../common/phones';
import { presentationMessage } from '../../../common/prospects/contactWords';
import { doNotContact, heatWords, type Status, statusWords } from '../../../common/prospects/words';
import { showChoices } from '../../core/choices';
import { formatShortDateTime } from '../../core/dates';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { detailRelativeTime } from '../../core/relativeTimes';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { OnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { progress, Spinner } from '../../ui/Spinner';
import { genderText, meetingText, sourceText } from '../labels';
import { noteText, showNoteSheet } from '../NoteSheet';
import { asSaved, prospectFromJson } from '../prospects';
import { SendRow } from './MessageBox';
import { AdviceCard, showReadyMessagesSheet, TemplatesCard } from './MessageCards';
import { NotesCard } from './NotesCard';
import css from './ProspectDetailScreen.module.css';
import { ProspectDetailScreenState } from './ProspectDetailScreen.state';
import { detailText } from './ProspectDetailScreen.texts';

interface Props {
  state: ProspectDetailScreenState;
}

const green = '#4ade80';
const violet = '#c4b5fd';
const red = '#fca5a5';
const grey = '#a9b0c3';
const amber = '#fcd34d';
const blue = '#60a5fa';

/**
 * Partial on purpose: a status without an entry, such as 'new', gets blue in the header.
 */
const statusColors: { [status in Status]?: string } = {
  contacted: amber,
  called: amber,
  no_answer: red,
  registered: green,
  progress: violet,
  presented: violet,
  nbo: violet,
  hp: violet,
  hold: grey,
  joined: green,
  activated: green,
  customer: green,
  ibo: green,
  not_joined: red,
};
/**
 * A missing status counts as 'new', and 'Joined' becomes 'joined'. The cast proves nothing about
 * what the server sent, so lookups by status must cope with unknown words.
 */
const statusOf = (prospect: Json) => (toText(prospect.status) || 'new').toLowerCase() as Status;
/**
 * An unknown status is shown as it came. Object.hasOwn also keeps inherited names such as
 * 'constructor' from passing for a known one.
 */
const prospectStatusLabel = (status: Status) =>
  Object.hasOwn(statusWords, status) ? textOf(statusWords[status]) : status;

/**
 * The keys also make up the type Heat. 'auto' is not among them, as it is a way of choosing the
 * heat and not a heat.
 */
const heatColors = { hot: red, warm: amber, cold: blue };
type Heat = keyof typeof heatColors;

/**
 * Lets the owner set the heat by hand or give it back to the automatic choice. Closing the sheet
 * without a choice sends nothing.
 */
async function showHeatSheet(state: ProspectDetailScreenState): Promise<void> {
  const { heat, heat_manual } = state.prospect;
  // 'auto' is added last, so it stands below the heats.
  const labels = {
    ...Object.fromEntries(Object.entries(heatWords).map(([key, words]) => [key, textOf(words)])),
    auto: `🤖 ${detailText('auto')}`,
  };
  // Each key needs a text called heat_ plus that key, so a new word in heatWords calls for one
  // more text.
  const choices = Object.entries(labels).map(([key, label]) => ({
    key,
    label: `${label} — ${detailText.any(`heat_${key}`)}`,
  }));
  // A heat counts as chosen only if it was set by hand. A computed 'warm' therefore marks 'auto',
  // not 'warm'.
  const chosen = await showChoices(detailText('heat_title'), choices, heat_manual === true ? heat : 'auto');
  // The label goes along because the state repeats it in the message after success.
  if (chosen) await state.setProspectHeat(chosen, labels[chosen as keyof typeof labels]);
}

/**
 * The keys are those of the server's counts, in the order they are shown; a count that is missing
 * reads as 0.
 */
const counted = { call: '📞', whatsapp: '💬', telegram: '✈️', sms: '✉️', note: '📝' };

/**
 * Shows who this is and how things stand. It is also drawn from a bare list row, so each value
 * here has to cope with being absent.
 */
const Header = observer(({ state }: Props) => {
  const { name, isMine, counts, loading } = state;
  const prospect = asSaved(state.prospect);
  const status = statusOf(prospect);
  // The cast may hide undefined or an unknown word: the label then falls back to a dash and the
  // colour to grey.
  const heat = prospect.heat as Heat;
  // From 70 the meter is green, from 40 amber, below that blue: 55 gives an amber bar a little
  // over half full. Until the first answer the figures take up their space unseen, so the cards
  // below do not jump; if that load fails they are left out.
  const score = toIntOrZero(prospect.lead_score);
  const appointment = toDate(prospect.appointment);
  const lastContact = toDate(prospect.last_contact_at);
  // Shown only to someone other than the owner.
  const owner = toText(prospect.owner_name);
  // A heat set by hand stands alone, while a computed one gets the word for automatic after a dot.
  // An unknown heat still yields a label, so the button keeps something to tap.
  const heatLabel = `${Object.hasOwn(heatWords, heat) ? textOf(heatWords[heat]) : '• —'}${prospect.heat_manual === true ? '' : ` · ${detailText('auto')}`}`;
  return (
    <section class={css.header}>
      <div class={look.row}>
        <Avatar name={name} size={56} />
        <div class={look.grow}>
          <h2>{name}</h2>
          <small>{toText(prospect.phone).trim() || '—'}</small>
          {!isMine && owner && <small>👤 {owner}</small>}
        </div>
      </div>
      <div class={css.chips}>
        <span class={look.state} style={{ '--c': statusColors[status] ?? blue }}>
          {prospectStatusLabel(status)} <OnItsWay path="/v1/prospect/" about={{ id: state.id }} />
        </span>
        {prospect.no_contact === true && (
          <span class={look.state} style={{ '--c': red }}>
            🚫 {textOf(doNotContact)}
          </span>
        )}
        <button
          type="button"
          class={look.state}
          style={{ '--c': heatColors[heat] ?? grey }}
          disabled={!isMine}
          onClick={() => void showHeatSheet(state)}
        >
          {heatLabel}
          {isMine && ' ▾'}
        </button>
        {appointment && (
          <span class={look.state} style={{ '--c': amber }}>
            📅 {formatShortDateTime(appointment)}
          </span>
        )}
      </div>
      {/* Keeps its place while the figures are on their way. */}
      {(loading.done || !loading.error) && (
        <div class={css.figures} style={{ visibility: loading.done ? 'visible' : 'hidden' }}>
          <span>🎯 {detailText('lead_score')}</span>
          <b>{score}/100</b>
          <Meter percent={score} colour={score >= 70 ? '#22c55e' : score >= 40 ? '#f59e0b' : '#3b82f6'} />
          <div class={css.counts}>
            {Object.entries(counted).map(([key, sign]) => (
              <span key={key}>
                {sign} <b>{toIntOrZero(counts[key])}</b>
              </span>
            ))}
          </div>
        </div>
      )}
      <p class={look.soft}>
        {lastContact
          ? detailText('last_contact', {
              when: detailRelativeTime(lastContact),
              n: toIntOrZero(prospect.contact_count),
            })
          : detailText('never')}
      </p>
    </section>
  );
});

/**
 * Only the width of the bar is held between 0 and 100; a number printed beside it is not touched.
 * A percent of 130 fills the bar and does not run over.
 */
const Meter = ({ percent, colour }: { percent: number; colour: string }) => (
  <i class={css.meter} style={{ '--c': colour, '--v': `${Math.max(0, Math.min(100, percent))}%` }} />
);

const ContactCard = observer(({ state }: Props) => {
  // Each entry holds the channel for state.contact, its label and its icon. These four are offered
  // without looking at the phone number.
  const ways: [Channel, string, ComponentChildren][] = [
    ['call', detailText('call'), <Phone key="call" />],
    ['whatsapp', 'WhatsApp', <WhatsApp key="whatsapp" />],
    ['telegram', 'Telegram', <Send key="telegram" />],
    ['sms', 'SMS', <Sms key="sms" />],
  ];
  // Email joins the row only when there is an address; one made of spaces counts as none.
  if (toText(state.prospect.email).trim()) ways.push(['email', detailText('email'), <Email key="email" />]);
  return (
    <section class={css.card}>
      {state.isMine && <small class={look.soft}>{detailText('contact_title')}</small>}
      <div class={`${look.contacts} ${css.ways}`}>
        {ways.map(([channel, label, icon]) => (
          <button key={channel} type="button" onClick={() => void state.contact(channel)}>
            {icon}
            {label}
          </button>
        ))}
      </div>
      <div class={css.two}>
        {state.isMine && (
          <Button kind="outline" icon={<Bolt />} onClick={() => void state.recordOutcome()}>
            {detailText('outcome')}
          </Button>
        )}
        <Button icon={<Forum />} onClick={() => void showReadyMessagesSheet(state)}>
          {detailText('ready')}
        </Button>
      </div>
    </section>
  );
});

/**
 * Lists what is known about the prospect, leaving out empty rows. The line for nothing known
 * appears only if there are no intake answers either.
 */
const DetailsCard = observer(({ state }: Props) => {
  const prospect = asSaved(state.prospect);
  // Null and undefined both become an empty object, so the reads below cannot fail.
  const intake: Json = prospect.intake ?? {};
  // Trimming makes a field of spaces empty, so it is dropped or gives way to the intake.
  const text = (key: string) => toText(prospect[key]).trim();
  const alternative = toDate(prospect.alt_date);
  // The first part of a row is both the key of its text and the key of its element, so it must be
  // unique here. The prospect's own profession and education win over the intake: a blank
  // profession with the occupation 'Teacher' shows 'Teacher'. A city without a country stands
  // alone, with no comma.
  const rows: [Parameters<typeof detailText>[0], string | undefined][] = [
    ['job', text('profession') || toText(intake.occupation)],
    ['edu', text('education') || toText(intake.education)],
    ['place', [text('city'), text('country')].filter(Boolean).join(', ')],
    ['gender', genderText(text('gender'))],
    ['age', text('age')],
    ['src', sourceText(text('source'))],
    ['social', text('social_media')],
    ['alt', alternative && formatShortDateTime(alternative)],
    ['type', intake.type && meetingText(intake.type)],
    ['dream', text('dream')],
    ['challenge', text('challenge')],
    ['need', text('need')],
    ['want', text('want')],
    ['perm', text('permission')],
  ];
  // Empty strings, undefined and false all drop out here, so a row can be written as a plain
  // condition.
  const known = rows.filter(([, value]) => value);
  const answers = toObjects(intake.answers);
  return (
    <section class={css.card}>
      <header>
        <h2>{detailText('title')}</h2>
        {state.listed && (
          <Button kind="link" icon={<Edit />} onClick={() => void state.editInfo()}>
            {detailText('edit')}
          </Button>
        )}
      </header>
      {!known.length && !answers.length && <p class={look.soft}>{detailText('none')}</p>}
      <dl class={css.details}>
        {known.map(([key, value]) => (
          <div key={key}>
            <dt>{detailText(key)}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      {answers.length > 0 && (
        <>
          <h3>{detailText('answers')}</h3>
          <ul class={css.answers}>
            {answers.map(({ q, a }) => (
              <li key={q}>
                <span>{toText(q)}</span>
                <b>{toText(a)}</b>
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  );
});

/**
 * Shows the next appointment: red when it is overdue, amber when it lies ahead, grey when there is
 * none. The buttons to set, change or clear it are for the owner.
 */
const FollowUpCard = observer(({ state }: Props) => {
  const { isMine } = state;
  // Goes through prospectFromJson, so that being overdue is decided there and not a second time in
  // this card.
  const { appointmentDate: next, isAppointmentOverdue: late } = prospectFromJson(asSaved(state.prospect));
  return (
    <section class={css.card}>
      <div class={css.followUp} style={{ '--c': late ? red : next ? amber : grey }}>
        <span class={look.tile}>
          <Alarm />
        </span>
        <div class={look.grow}>
          <small class={look.soft}>{detailText('followup')}</small>
          <b>{next ? formatShortDateTime(next) : detailText('followup_none')}</b>
          {next && <small>{[late && detailText('late'), detailRelativeTime(next)].filter(Boolean).join(' · ')}</small>}
        </div>
        {isMine && next && (
          <button
            type="button"
            class={look.tool}
            aria-label={detailText('clear')}
            onClick={() => void state.clearFollowUp()}
          >
            <Close />
          </button>
        )}
        {isMine && (
          <Button kind="link" onClick={() => void state.scheduleFollowUp()}>
            {detailText(next ? 'change' : 'set')}
          </Button>
        )}
      </div>
    </section>
  );
});

/**
 * Shows how far the prospect got in the presentation. The link is independent of that: it can be
 * sent while nothing has been opened yet.
 */
const PresentationCard = observer(({ state }: Props) => {
  const { presentation, presentationLink, firstName } = state;
  // Within this card the name hides the progress imported from the Spinner module, so that
  // function cannot be called here.
  const progress = toIntOrZero(presentation?.progress);
  const lastSeen = toDate(presentation?.last_seen);
  // An empty decision leaves no trace in the line of facts, as the filter there drops whatever is
  // falsy.
  const decision = toText(presentation?.decision);
  // Built on each drawing, but sent only from the row that appears when there is a link.
  const greeting = textOf(presentationMessage, { name: firstName, link: presentationLink });
  return (
    <section class={css.card}>
      <h2>{detailText('presentation')}</h2>
      {presentation ? (
        <div class={css.watched}>
          <b>{progress}%</b>
          <small>
            {[
              presentation.completed === true && detailText('finished'),
              detailText('visits', { n: toIntOrZero(presentation.visits) }),
              lastSeen && detailRelativeTime(lastSeen),
              decision && `🗳 ${decision}`,
            ]
              .filter(Boolean)
              .join(' · ')}
          </small>
          <Meter percent={progress} colour="#8b5cf6" />
        </div>
      ) : (
        <p class={look.soft}>{detailText('unopened')}</p>
      )}
      {presentationLink && (
        <SendRow
          send={(channel) => state.contact(channel, greeting)}
          copy={presentationLink}
          copied={detailText('link_copied')}
          label={detailText('copy_link')}
        />
      )}
    </section>
  );
});

export default screen(ProspectDetailScreenState, ({ state }) => {
  // Renamed because loading has a busy of its own: this one counts changes being sent, the other
  // tells that a read is running.
  const { busy: changing, name } = state;
  const { busy, error, done } = state.loading;
  /** The same note as on the page, wherever that is scrolled to. */
  const writeNote = () => showNoteSheet(name, state.note, state.sendNote);
  // The page fills in steps. Without a name or an answer, Loaded is told that nothing is done; a
  // name from the list brings the first three cards with a spinner below; the first answer brings
  // the rest. The thin bar on top is for changes and later reads, so the first read shows the
  // spinner and not both.
  return (
    <PageFrame
      title="Prospect 360"
      subtitle={detailText('subtitle')}
      actions={
        <button
          type="button"
          class={look.tool}
          aria-label={detailText('refresh')}
          onClick={() => void state.loadProspectDetail()}
        >
          <Refresh />
        </button>
      }
      fab={
        done && (
          <button type="button" aria-label={noteText('note')} onClick={() => void writeNote()}>
            <NoteAdd />
          </button>
        )
      }
      refresh={state.loadProspectDetail}
    >
      {(changing > 0 || (busy && done)) && <div class={css.busy} {...progress()} />}
      {/* What the list knows is there at once; the rest follows. */}
      <Loaded of={{ busy, error, done: done || name !== '' }} retry={state.loadProspectDetail}>
        <Header state={state} />
        <ContactCard state={state} />
        <DetailsCard state={state} />
        {done ? (
          <>
            <TemplatesCard state={state} />
            <FollowUpCard state={state} />
            <PresentationCard state={state} />
            {state.isMine && <AdviceCard state={state} />}
            <NotesCard state={state} />
          </>
        ) : (
          busy && (
            <div class={css.rest}>
              <Spinner />
            </div>
          )
        )}
      </Loaded>
    </PageFrame>
  );
});
