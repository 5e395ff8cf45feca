/*
 * Draws one visitor as a card in the gate list: name and contact line, coloured chips, a progress
 * bar and a hint on what to do next. Everything is derived from the visitor through the helpers in
 * visitors, and the card keeps no state of its own. The hint's kind picks both the icon and the
 * card's colour, so the two agree. A tap on the body opens the visitor's sheet, while the contact
 * buttons report to the screen's state.
 */
import type { ComponentType } from 'preact';
import Celebration from '~icons/ic/round-celebration';
import ChevronRight from '~icons/ic/round-chevron-right';
import DoNotDisturb from '~icons/ic/round-do-not-disturb-on';
import Event from '~icons/ic/round-event';
import Help from '~icons/ic/round-help-outline';
import Pause from '~icons/ic/round-pause-circle-outline';
import PhoneInTalk from '~icons/ic/round-phone-in-talk';
import Receipt from '~icons/ic/round-receipt-long';
import Cart from '~icons/ic/round-shopping-cart';
import TouchApp from '~icons/ic/round-touch-app';
import { Avatar } from '../../ui/Avatar';
import { ContactButtons } from '../../ui/ContactButtons';
import look from '../../ui/look.module.css';
import { gateText as text } from './gate.texts';
import type { PresentationGateScreenState } from './PresentationGateScreen.state';
import css from './VisitorCard.module.css';
import { showVisitorSheet } from './VisitorSheet';
import {
  followupOf,
  type GateVisitor,
  gateAmountText,
  hasFollowup,
  isFollowupDue,
  isReadyToBuy,
  stateColours,
  visitorAgoText,
  visitorChoiceText,
  visitorDateText,
  visitorPathLabel,
  visitorReadyMessages,
  visitorStage,
  visitorStatusHint,
} from './visitors';

/**
 * Keyed by the names in stateColours, so a kind added there without an icon here fails the type
 * check. Appointments that are due and those still ahead share an icon and differ by colour alone.
 */
const hintIcons: Record<keyof typeof stateColours, ComponentType> = {
  pending: Receipt,
  asks: Help,
  paid: Celebration,
  due: Event,
  ahead: Event,
  ready: Cart,
  done: PhoneInTalk,
  refused: DoNotDisturb,
  no_choice: TouchApp,
  stopped: Pause,
};

/**
 * Any other path gives undefined at run time although the type promises a string, so readers must
 * allow for it.
 */
const pathColours: Record<string, string> = {
  personal: stateColours.paid,
  business: stateColours.pending,
  both: stateColours.done,
};

/**
 * False stands for a chip that does not apply. The label also serves as the key when the chips are
 * drawn, so two chips of one visitor must not have the same label.
 */
type Chip = [label: string, colour: string] | false;

/** What is known of a visitor, a word each. */
function chipsOf(visitor: GateVisitor): Chip[] {
  const { path, pay_status, pay_amount, is_mine, inviter_name } = visitor;
  const choice = visitorChoiceText(visitor);
  const pathColour = pathColours[path];
  // The order here is the order on the card. A visitor who is ready to buy and whose payment is
  // pending gets only the chip for the awaited payment, not both. The inviter is named only for
  // visitors of somebody else.
  return [
    !!pathColour && [visitorPathLabel(visitor), pathColour],
    !!choice && [`🎓 ${choice}`, stateColours.done],
    pay_status === 'paid' && [text('has_paid', { amount: gateAmountText(pay_amount) }), stateColours.paid],
    pay_status === 'pending' && [text('awaited'), stateColours.pending],
    isReadyToBuy(visitor) && pay_status !== 'pending' && [text('filter_ready'), stateColours.ready],
    hasFollowup(visitor) && [
      `📅 ${visitorDateText(followupOf(visitor))}`,
      isFollowupDue(visitor) ? stateColours.due : stateColours.ahead,
    ],
    !is_mine && !!inviter_name && [`👤 ${inviter_name}`, stateColours.stopped],
  ];
}

interface Props {
  state: PresentationGateScreenState;
  visitor: GateVisitor;
}

export function VisitorCard({ state, visitor }: Props) {
  const { full_name, phone, address, path, progress_percent, completed, videos_watched } = visitor;
  const hint = visitorStatusHint(visitor);
  // Needs a capital first letter, or JSX would take it for an HTML tag.
  const HintIcon = hintIcons[hint.kind];
  // Someone without a last_seen is dated by created_at. If that is empty too, the filter below
  // drops the part and leaves no stray separator.
  const seen = visitor.last_seen ?? visitor.created_at;
  // Stages 0 and 1 are marked as urgent. The contact buttons stand beside the large button and not
  // inside it, because HTML does not allow a button within a button. The first ready message is
  // offered as their text, or undefined when there is none, and the visitor is put before whatever
  // arguments they pass to contact.
  return (
    <article
      class={visitorStage(visitor) < 2 ? `${look.listed} ${css.urgent}` : look.listed}
      style={{ '--c': stateColours[hint.kind] }}
    >
      <button type="button" class={css.open} onClick={() => void showVisitorSheet(state, visitor)}>
        <span class={look.row}>
          <Avatar name={full_name} color={path === 'business' ? undefined : pathColours[path]} />
          <span class={look.grow}>
            <b class={look.oneLine}>{full_name}</b>
            <small>{[phone, address, seen && visitorAgoText(seen)].filter(Boolean).join(' · ')}</small>
          </span>
        </span>
        <span class={css.chips}>
          {chipsOf(visitor).map(
            (chip) =>
              chip && (
                <i key={chip[0]} class={look.state} style={{ '--c': chip[1] }}>
                  {chip[0]}
                </i>
              ),
          )}
        </span>
        <span class={css.progress}>
          <i
            class={look.meter}
            style={{ '--v': `${progress_percent}%`, '--c': completed ? stateColours.paid : 'var(--gold)' }}
          />
          {progress_percent}%{videos_watched > 0 && ` 🎬 ${videos_watched}`}
        </span>
        <span class={css.hint}>
          <HintIcon />
          <span class={`${look.grow} ${look.lines}`} style={{ '--lines': 3 }}>
            {hint.text}
          </span>
          <ChevronRight />
        </span>
      </button>
      <ContactButtons
        small
        person={{ phone }}
        name={full_name}
        message={visitorReadyMessages(visitor)[0]?.text}
        contact={(...how) => state.contactVisitor(visitor, ...how)}
      />
    </article>
  );
}
