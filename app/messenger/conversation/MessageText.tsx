import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import { dialable } from '../../../common/phones';
import { apiClient } from '../../core/api';
import type { MessageProps } from './ChatRoomScreen.state';
import css from './MessageText.module.css';

/** An address without the full stop behind it; "@" with one word or two; an Ethiopian phone number, however it is parted. */
const parts =
  /(https?:\/\/[^\s<>]*[^\s<>.,;:!?)»”"'።፣])|(@[^\s@]+(?: [^\s@]+)?)|((?:\+251|\b251|\b0)[ -]?[1-9](?:[ -]?\d){8}\b)/gi;

/** The text of a message, in which mentions stand out, addresses open and phone numbers are called. */
export const MessageText = observer(({ state, message: { text } }: MessageProps) => {
  const found: ComponentChildren[] = [];
  const names = [apiClient.currentUser?.full_name, ...state.members.map(({ name }) => name)];
  let end = 0;
  for (const match of text.matchAll(parts)) {
    const [whole, address, mention = '', phone] = match;
    const isName = names.some((name) => `@${name}` === mention);
    const part = address || phone || isName ? whole : (mention.split(' ')[0] as string);
    found.push(text.slice(end, match.index));
    found.push(
      address ? (
        <a href={address} target="_blank" rel="noopener noreferrer">
          {address}
        </a>
      ) : phone ? (
        <a href={`tel:${dialable(phone)}`}>{phone}</a>
      ) : (
        <b>{part}</b>
      ),
    );
    end = match.index + part.length;
  }
  return (
    <span class={css.text}>
      {found}
      {text.slice(end)}
    </span>
  );
});
