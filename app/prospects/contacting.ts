import type { Json } from '../core/json';
import { textTable } from '../core/language';
import { loadPart } from '../core/loadPart';
import { smsLink, telegramLink, whatsAppLink } from '../core/phones';
import { showFloatingSnack } from '../core/snack';
import { onLifeCycle } from '../platform/lifeCycle';
import { dialable, openLink } from '../platform/links';
import { copyText } from '../platform/sharing';
import { postProspectActivity } from './records';
import type { Channel } from './words';

const text = textTable({
  noPhone: {
    am: '⚠️ ስልክ ቁጥር የለም',
    en: '⚠️ There is no phone number',
    om: '⚠️ Lakkoofsi bilbilaa hin jiru',
    ti: '⚠️ ቁጽሪ ስልኪ የለን',
  },
  noEmail: { am: '⚠️ ኢሜይል የለም', en: '⚠️ There is no e-mail address', om: '⚠️ Imeeyiliin hin jiru', ti: '⚠️ ኢመይል የለን' },
  notOpened: {
    am: '⚠️ መክፈት አልተቻለም፦ {to}',
    en: '⚠️ Could not open it: {to}',
    om: '⚠️ Banuu hin dandeenye: {to}',
    ti: '⚠️ ምኽፋት ኣይተኻእለን፦ {to}',
  },
  copied: {
    am: '📋 መልዕክቱ ተቀድቷል — Telegram ላይ Paste ያድርጉ',
    en: '📋 The message is copied — paste it in Telegram',
    om: '📋 Ergaan garagalfameera — Telegram irratti maxxansi',
    ti: '📋 መልእኽቲ ተቐዲሑ — ኣብ Telegram ለጥፉ',
  },
});

/** Whom to reach, and where. */
interface Reachable {
  id: number | undefined;
  fullName: string;
  phone: string;
  email: string;
}

const linkTo = ({ phone, email }: Reachable, channel: Channel, message: string): string =>
  ({
    call: () => `tel:${dialable(phone)}`,
    sms: () => smsLink(phone, message),
    whatsapp: () => whatsAppLink(phone, message),
    telegram: () => telegramLink(phone),
    email: () =>
      `mailto:${encodeURIComponent(email).replace('%40', '@')}${message && `?body=${encodeURIComponent(message)}`}`,
  })[channel]();

/** Runs once, at the next return from another app. */
let stopWaiting = () => {};
function whenBack(run: () => void): void {
  stopWaiting();
  const stop = onLifeCycle((state) => {
    if (state !== 'resumed') return;
    stopWaiting();
    setTimeout(run, 400);
  });
  stopWaiting = () => {
    stop();
    stopWaiting = () => {};
  };
}

interface Options {
  message?: string;
  /** Given the prospect's detail after each change that comes of it. */
  follow?: (detail: Json) => void;
}

let lastOpened = 0;

/**
 * Notes the contact and opens the app for it. When the member comes back, a sheet asks what came of it; `page` is where
 * they come back to.
 */
export async function contactProspect(
  page: { readonly shown: boolean },
  prospect: Reachable,
  channel: Channel,
  { message = '', follow = () => {} }: Options = {},
): Promise<void> {
  const { id, fullName, phone, email } = prospect;
  const to = channel === 'email' ? email : phone;
  if (!to.trim()) return showFloatingSnack(text(channel === 'email' ? 'noEmail' : 'noPhone'));
  if (Date.now() - lastOpened < 1000) return; // a double tap
  lastOpened = Date.now();

  // The other app opens also while the server is out of reach; the outcome then tells it of the contact.
  if (id) postProspectActivity({ action: 'contact', id, channel, ...(message && { message }) }).then(follow, () => {});
  const copied = channel === 'telegram' && message && (await copyText(message));
  if (id && channel !== 'email')
    whenBack(async () => {
      const sheet = page.shown && (await loadPart(() => import('./OutcomeSheet')));
      const detail = sheet && (await sheet.showOutcomeSheet(id, fullName, channel));
      if (detail) follow(detail);
    });
  if (!openLink(linkTo(prospect, channel, message))) {
    stopWaiting();
    showFloatingSnack(text('notOpened', { to }));
  } else if (copied) showFloatingSnack(text('copied'));
}
