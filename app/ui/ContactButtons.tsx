import type { ComponentChildren } from 'preact';
import Mail from '~icons/ic/round-mail';
import Phone from '~icons/ic/round-phone';
import Send from '~icons/ic/round-send';
import Sms from '~icons/ic/round-sms';
import WhatsApp from '~icons/ic/round-whatsapp';
import type { Channel } from '../../common/phones';
import * as shared from '../../common/sharedWords';
import { callWord, contactMember, type Reachable } from '../core/contacting';
import { textOf } from '../core/language';
import css from './ContactButtons.module.css';
import look from './look.module.css';

const emailWord = shared.email;

interface Props {
  person: Reachable;
  /** Said by each button in a list, where others have the same ones. */
  name?: string;
  /** What the message begins with. */
  message?: string | undefined;
  /** Without words, for the cards of a list. */
  small?: boolean;
}

/** The ways to reach a member, side by side, each one tap. */
export function ContactButtons({ person, name, message, small }: Props) {
  const button = (channel: Channel, label: string, icon: ComponentChildren) => (
    <button
      type="button"
      aria-label={name ? `${label}: ${name}` : label}
      onClick={() => void contactMember(person, channel, channel === 'call' ? undefined : message)}
    >
      {icon}
      {!small && label}
    </button>
  );
  return (
    <div class={`${look.contacts} ${small ? css.small : css.ways}`}>
      {person.phone.trim() && (
        <>
          {button('call', textOf(callWord), <Phone />)}
          {button('whatsapp', 'WhatsApp', <WhatsApp />)}
          {button('telegram', 'Telegram', <Send />)}
          {button('sms', 'SMS', <Sms />)}
        </>
      )}
      {person.email?.trim() && button('email', textOf(emailWord), <Mail />)}
    </div>
  );
}
