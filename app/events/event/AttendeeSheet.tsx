/*
 * Shows one attendee's ticket in a sheet, from which it can be sent to the holder or voided.
 * Sending happens while the sheet is open. Voiding closes the sheet with an answer first, then
 * asks for confirmation, and reloads the event page once the ticket is void.
 */
import { ask } from '../../core/ask';
import { inAppLanguage } from '../../core/language';
import { navigator } from '../../core/navigator';
import { openLink } from '../../platform/links';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { attendanceLabel, formatClockTime, priceText } from '../display';
import { type Attendee, type TicketEvent, ticketQrText, voidTicket } from '../events';
import { QrCode } from '../QrCode';
import { TicketCode } from '../TicketCode';
import css from './AttendeeSheet.module.css';
import { attendeesText as text } from './EventAttendees.texts';
import type { EventScreenState } from './EventScreen.state';
import { openWhatsApp } from './sendTicket';

/**
 * The buyer's phone is used when the holder gave none. If WhatsApp could not be opened with the
 * number, the ticket's own page is opened instead, in the app's language.
 */
function sendAttendeeTicket(event: TicketEvent, attendee: Attendee) {
  const { holder_name, holder_phone, buyer_phone, ticket_url } = attendee;
  const message = text('message', { title: event.title, name: holder_name, link: ticket_url });
  if (!openWhatsApp(holder_phone || buyer_phone, message)) openLink(inAppLanguage(ticket_url));
}

async function voidAttendeeTicket(state: EventScreenState, { id, holder_name, type_name, price }: Attendee) {
  const isSure = await ask({
    title: text('void_title', { name: holder_name }),
    text: text('void_text', { type: type_name, price: priceText(price) }),
    no: text('no'),
    yes: text('void'),
  });
  // The order of the checks matters: a refusal sends nothing, and a failed call skips the reload.
  // The id in the action's key tells this ticket apart from others.
  if (isSure && (await state.act(`ticket ${id}`, () => voidTicket(id), holder_name))) await state.loadEventPage();
}

/** One ticket with its code, and when its holder came and went. */
export async function showAttendee(state: EventScreenState, event: TicketEvent, attendee: Attendee): Promise<void> {
  const { holder_name, type_name, ref_name, attendance, code, status } = attendee;
  // Sessions that the holder never entered are skipped. A void ticket shows no code and cannot be
  // sent; voiding is offered for the status "valid" alone, so a ticket in another state can still
  // be sent but not voided.
  const answer = await navigator.sheet<'void'>(holder_name, (close) => (
    <div class={`${look.dialog} ${css.sheet}`}>
      <h2>{holder_name}</h2>
      <p class={look.soft}>
        {[type_name, attendanceLabel(attendance.status, event), ref_name && `🔗 ${ref_name}`]
          .filter(Boolean)
          .join(' · ')}
      </p>
      {attendance.sessions.map(
        ({ title, in_at, out_at, out_reason }) =>
          in_at && (
            <p key={`${title} ${in_at}`}>
              {title} · ⬆ {formatClockTime(in_at)}
              {out_at && ` · ⬇ ${formatClockTime(out_at)}${out_reason === 'left' ? ' 🚪' : ''}`}
            </p>
          ),
      )}
      {status !== 'void' && (
        <>
          <span class={css.qr}>
            <QrCode text={ticketQrText(code)} />
          </span>
          <TicketCode code={code} />
          <div class={look.answers}>
            <Button class={css.send} onClick={() => sendAttendeeTicket(event, attendee)}>
              {text('send')}
            </Button>
            {status === 'valid' && (
              <Button kind="danger" onClick={() => close('void')}>
                {text('void')}
              </Button>
            )}
          </div>
        </>
      )}
    </div>
  ));
  // Closing the sheet in another way gives no "void" answer, and nothing is changed.
  if (answer === 'void') await voidAttendeeTicket(state, attendee);
}
