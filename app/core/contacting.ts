import { type Channel, dialable, smsLink, telegramLink, whatsAppLink } from '../../common/phones';
import * as shared from '../../common/sharedWords';
import { openLink } from '../platform/links';
import { copyText } from '../platform/sharing';
import { textTable } from './language';
import { showFloatingSnack } from './snack';

export const callWord = shared.call;

/** Whom to reach, and where. */
export interface Reachable {
  phone: string;
  email?: string;
}

const text = textTable({
  noPhone: {
    am: '⚠️ ስልክ ቁጥር የለም',
    en: '⚠️ There is no phone number',
    om: '⚠️ Lakkoofsi bilbilaa hin jiru',
    ti: '⚠️ ቁጽሪ ስልኪ የለን',
  },
  noEmail: { am: '⚠️ ኢሜይል የለም', en: '⚠️ There is no email address', om: '⚠️ Imeeyiliin hin jiru', ti: '⚠️ ኢመይል የለን' },
  notOpened: {
    am: '⚠️ መክፈት አልተቻለም፦ {to}',
    en: '⚠️ Could not open it: {to}',
    om: '⚠️ Banuu hin dandeenye: {to}',
    ti: '⚠️ ምኽፋት ኣይተኻእለን፦ {to}',
  },
  copied: {
    am: '📋 መልእክቱ ተቀድቷል — Telegram ላይ Paste ያድርጉ',
    en: '📋 The message is copied — paste it in Telegram',
    om: '📋 Ergaan garagalfameera — Telegram irratti maxxansi',
    ti: '📋 መልእኽቲ ተቐዲሑ — ኣብ Telegram ለጥፉ',
  },
});

/** The address that opens the app for it; Telegram takes no message, which is copied before. */
export const linkTo = ({ phone, email = '' }: Reachable, channel: Channel, message: string): string =>
  ({
    call: () => `tel:${dialable(phone)}`,
    sms: () => smsLink(phone, message),
    whatsapp: () => whatsAppLink(phone, message),
    telegram: () => telegramLink(phone),
    email: () =>
      `mailto:${encodeURIComponent(email).replace('%40', '@')}${message && `?body=${encodeURIComponent(message)}`}`,
  })[channel]();

const addressFor = ({ phone, email = '' }: Reachable, channel: Channel) => (channel === 'email' ? email : phone).trim();

let lastOpened = 0;

/** False without a number or address, which the member is told, and for the second tap of a double tap. */
export function canContact(person: Reachable, channel: Channel): boolean {
  if (!addressFor(person, channel)) {
    showFloatingSnack(text(channel === 'email' ? 'noEmail' : 'noPhone'));
    return false;
  }
  const isSecondTap = Date.now() - lastOpened < 1000;
  if (!isSecondTap) lastOpened = Date.now();
  return !isSecondTap;
}

/** Opens the app for it; false when the phone did not, which the member is told. */
export async function openChannel(person: Reachable, channel: Channel, message = ''): Promise<boolean> {
  const copied = channel === 'telegram' && message && (await copyText(message));
  const opened = openLink(linkTo(person, channel, message));
  if (!opened) showFloatingSnack(text('notOpened', { to: addressFor(person, channel) }));
  else if (copied) showFloatingSnack(text('copied'));
  return opened;
}

/** Calls or writes to another member. Prospects are reached through their own feature, which notes it. */
export async function contactMember(person: Reachable, channel: Channel, message?: string): Promise<void> {
  if (canContact(person, channel)) await openChannel(person, channel, message);
}
