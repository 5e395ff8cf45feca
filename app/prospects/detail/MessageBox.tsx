/*
 * Shows a text with buttons that send it by WhatsApp, SMS or Telegram, or copy it. Sending is left
 * to the caller's `send`, which is told just the channel and must know the text itself; copying is
 * done here.
 */
import Copy from '~icons/ic/round-content-copy';
import Send from '~icons/ic/round-send';
import Sms from '~icons/ic/round-sms';
import WhatsApp from '~icons/ic/round-whatsapp';
import type { Language } from '../../../common/words';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import css from './MessageBox.module.css';
import { detailText } from './ProspectDetailScreen.texts';

/**
 * The buttons drop the result, so `send` has to deal with its own failures.
 */
type SendWith = (channel: 'whatsapp' | 'sms' | 'telegram') => unknown;

/** Three ways to send something, and a copy of it for any other. */
export const SendRow = ({
  send,
  copy,
  copied,
  label,
}: {
  send: SendWith;
  copy: string;
  /**
   * Shown for two seconds, and only after `copyText` has reported success.
   */
  copied: string;
  /**
   * Read out for the copy button, which has an icon and no words.
   */
  label: string;
}) => (
  <div class={css.send}>
    <button type="button" onClick={() => void send('whatsapp')}>
      <WhatsApp /> WhatsApp
    </button>
    <button type="button" onClick={() => void send('sms')}>
      <Sms /> SMS
    </button>
    <button type="button" onClick={() => void send('telegram')}>
      <Send /> Telegram
    </button>
    <button
      type="button"
      class={css.copy}
      aria-label={label}
      onClick={async () => (await copyText(copy)) && showFloatingSnack(copied, { seconds: 2 })}
    >
      <Copy />
    </button>
  </div>
);

interface MessageProps {
  title?: string;
  text: string;
  /** Where it needn't be the app's. */
  language?: Language;
  send: SendWith;
}

/** A message that waits to be sent. */
export const MessageBox = ({ title, text, language, send }: MessageProps) => (
  <article class={css.box}>
    {title && <h3>{title}</h3>}
    <p lang={language}>{text}</p>
    <SendRow send={send} copy={text} copied={detailText('copied')} label={detailText('copy')} />
  </article>
);
