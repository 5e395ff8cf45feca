/*
 * Shows one prospect from a leader's report as a card with name, stage, a row of chips and buttons
 * to call or write. The report arrives as loose JSON, so the card first turns its fields into
 * plain texts and numbers, and leaves out the parts whose text is empty. It changes nothing on the
 * prospect: the buttons only open a link in another app.
 */
import type { ComponentChildren } from 'preact';
import AddCircle from '~icons/ic/round-add-circle-outline';
import EventIcon from '~icons/ic/round-calendar-month';
import CallMade from '~icons/ic/round-call-made';
import Chat from '~icons/ic/round-chat';
import Person from '~icons/ic/round-person';
import Phone from '~icons/ic/round-phone';
import Sms from '~icons/ic/round-sms';
import TimerOff from '~icons/ic/round-timer-off';
import { type Json, toIntOrZero, toText } from '../../common/json';
import { dialable, smsLink, whatsAppLink } from '../../common/phones';
import { isBucket, prospectBucketColors, prospectBucketLabels } from '../../common/prospects/buckets';
import * as shared from '../../common/sharedWords';
import { textOf, textTable } from '../core/language';
import { showFloatingSnack } from '../core/snack';
import { openLink } from '../platform/links';
import look from '../ui/look.module.css';
import { amharicRelativeTime, formatDateTimeDmy } from './relativeTimes';
import css from './TeamProspectCard.module.css';

/**
 * The words in braces are filled from the second argument of `text`, so each language can put them
 * where its grammar wants them. A placeholder must bear the same name in all four languages and at
 * the call.
 */
const text = textTable({
  owner: { am: 'የ: {name}', en: 'Of {name}', om: 'Kan {name}', ti: 'ናይ {name}' },
  called: { am: 'ተደውሏል {when}', en: 'Called {when}', om: 'Bilbilameera {when}', ti: '{when} ተደዊሉ' },
  notCalled: { am: 'ገና አልተደወለም', en: 'Not called yet', om: 'Ammallee hin bilbilamne', ti: 'ገና ኣይተደወለን' },
  appointment: { am: 'ቀጠሮ {when}', en: 'Appointment {when}', om: 'Beellama {when}', ti: 'ቆጸራ {when}' },
  overdue: {
    am: '{n} የዘገየ ክትትል',
    en: 'Late follow-ups: {n}',
    om: 'Hordoffii yeroon isaa darbe {n}',
    ti: '{n} ዝደንጐየ ክትትል',
  },
  added: { am: 'ተመዘገበ {when}', en: 'Added {when}', om: "Galmaa'e {when}", ti: 'ተመዝጊቡ {when}' },
  call: shared.call,
  notOpened: { am: 'መክፈት አልተቻለም', en: 'Could not open it', om: 'Banuu hin dandeenye', ti: 'ምኽፋት ኣይተኻእለን' },
});

/**
 * The colour travels as the custom property `--c`, which lets one style rule serve chips of
 * different colours. The card sets the same property on its article; a chip's own value overrides
 * it inside the chip.
 */
const Chip = ({ icon, colour, children }: { icon: ComponentChildren; colour: string; children: ComponentChildren }) => (
  <span style={{ '--c': colour }}>
    {icon} {children}
  </span>
);

/**
 * `accent` colours the owner chip alone; the card's own colour comes from the prospect's bucket.
 */
interface Props {
  /** As a leader's report sends it. */
  prospect: Json;
  /** The leg's colour. */
  accent: string;
  /** Where prospects of several members stand together. */
  showOwner?: boolean;
}

/** A prospect of the team, for those above its owner. */
export function TeamProspectCard({ prospect, accent, showOwner }: Props) {
  // A prospect without a bucket counts as new.
  const bucket = toText(prospect.bucket) || 'new';
  // A bucket this app doesn't know stays visible: its raw text stands where the label would, and
  // the card takes the colour of `new`. So "paused", if it weren't in the list, would show as
  // "paused" in the colour of a new prospect.
  const known = isBucket(bucket) ? bucket : undefined;
  const name = toText(prospect.full_name);
  const phone = toText(prospect.phone);
  const owner = toText(prospect.owner_name);
  const notes = toText(prospect.notes);
  const appointment = toText(prospect.appointment);
  // What can't be read as a number counts as 0, and the chip for late follow-ups is then left out.
  const overdue = toIntOrZero(prospect.overdue_followups);
  // Built even when the phone is empty; the row of buttons below is rendered only if there is a
  // phone. The label also serves as the key, so the three must differ.
  const contacts = [
    { label: text('call'), icon: <Phone />, link: `tel:${dialable(phone)}` },
    { label: 'WhatsApp', icon: <Chat />, link: whatsAppLink(phone) },
    { label: 'SMS', icon: <Sms />, link: smsLink(phone) },
  ];
  // Flags count only when they are exactly true: a missing `called` shows as not called yet, and
  // an appointment without `appt_upcoming` gets the muted colour of a past one. The letter is the
  // first whole character of the name, or "?" when the name is empty. A falsy result from
  // `openLink` brings up the notice that it could not be opened.
  return (
    <article class={css.card} style={{ '--c': prospectBucketColors[known ?? 'new'] }}>
      <header>
        <b class={css.letter}>{[...name][0]?.toUpperCase() ?? '?'}</b>
        <div>
          <h3>{name}</h3>
          {phone && <small>{phone}</small>}
        </div>
        <span class={css.state}>{known ? textOf(prospectBucketLabels[known]) : bucket}</span>
      </header>
      <div class={css.chips}>
        {showOwner && owner && (
          <Chip icon={<Person />} colour={accent}>
            {text('owner', { name: owner })}
          </Chip>
        )}
        {prospect.called === true ? (
          <Chip icon={<CallMade />} colour="#10B981">
            {text('called', { when: amharicRelativeTime(prospect.last_contact) })}
          </Chip>
        ) : (
          <Chip icon={<CallMade />} colour="#F87171">
            {text('notCalled')}
          </Chip>
        )}
        {appointment && (
          <Chip icon={<EventIcon />} colour={prospect.appt_upcoming === true ? '#F97316' : 'var(--soft)'}>
            {text('appointment', { when: formatDateTimeDmy(appointment) })}
          </Chip>
        )}
        {overdue > 0 && (
          <Chip icon={<TimerOff />} colour="#F87171">
            {text('overdue', { n: overdue })}
          </Chip>
        )}
        <Chip icon={<AddCircle />} colour="var(--faint)">
          {text('added', { when: amharicRelativeTime(prospect.created_at) })}
        </Chip>
      </div>
      {notes && <p class={css.notes}>📝 {notes}</p>}
      {phone && (
        <div class={`${look.contacts} ${css.contacts}`}>
          {contacts.map(({ label, icon, link }) => (
            <button
              key={label}
              type="button"
              aria-label={`${label}: ${name}`}
              onClick={() => openLink(link) || showFloatingSnack(text('notOpened'))}
            >
              {icon} {label}
            </button>
          ))}
        </div>
      )}
    </article>
  );
}
