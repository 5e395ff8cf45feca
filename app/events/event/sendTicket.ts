import { ticketWords } from '../../../common/events/ticketWords';
import { phoneDigits, whatsAppLink } from '../../../common/phones';
import { ask } from '../../core/ask';
import { textOf } from '../../core/language';
import { share } from '../../core/share';
import { openLink } from '../../platform/links';
import type { TicketEvent, TicketOrder } from '../events';
import { ordersText as text } from './EventOrders.texts';

/** Opens the chat with that number; false when there is no such number, or the phone opened nothing. */
export const openWhatsApp = (phone: string, message: string): boolean =>
  phoneDigits(phone).length >= 9 && openLink(whatsAppLink(phone, message));

/** Whoever has a free ticket has paid nothing that could be confirmed. */
export function messageFor(
  { title }: TicketEvent,
  { buyer_name: name, ticket_url: link, amount }: TicketOrder,
): string {
  const values = { title, name, link };
  return amount > 0 ? text('message', values) : textOf(ticketWords.yours, values);
}

/** Brings a buyer the way to the tickets; without a usable number the member chooses where it goes. */
export async function sendTicketByWhatsApp(event: TicketEvent, order: TicketOrder): Promise<void> {
  const message = messageFor(event, order);
  if (phoneDigits(order.buyer_phone).length < 9) await share(message);
  else openWhatsApp(order.buyer_phone, message);
}

export async function offerToSendTicket(event: TicketEvent, order: TicketOrder): Promise<void> {
  const isWanted = await ask({
    title: text('offer'),
    text: text('offer_text', { name: order.buyer_name }),
    no: text('later'),
    yes: text('send'),
    kind: 'primary',
  });
  if (isWanted) await sendTicketByWhatsApp(event, order);
}
