import type { ComponentChildren } from 'preact';
import { dialable, phoneInText } from '../../../common/phones';
import { apiClient } from '../../core/api';
import { observer } from '../../core/observer';
import type { ContentProps } from './ChatRoomScreen.state';
import css from './MessageText.module.css';

/** An address without the full stop behind it; "@" with a word, and the next one, which may be a part of the name. */
const parts = new RegExp(
  `((?:https?://|(?<![\\w@.-])www\\.)[^\\s<>]*[^\\s<>.,;:!?)»”"'።፣])|((?<!\\w)@[^\\s@]+)(?=( [^\\s@]+)?)|(${phoneInText.source})`,
  'gi',
);

/** The text of a message, in which mentions stand out, addresses open and phone numbers are called. */
export const MessageText = observer(({ state, message: { text } }: ContentProps) => {
  const found: ComponentChildren[] = [];
  const names = [apiClient.currentUser?.full_name, ...state.members.map(({ name }) => name)];
  let end = 0;
  for (const match of text.matchAll(parts)) {
    const [whole, address, mention = '', next = '', phone] = match;
    const part = names.some((name) => `@${name}` === mention + next) ? mention + next : whole;
    found.push(text.slice(end, match.index));
    found.push(
      address ? (
        <a href={/^http/i.test(address) ? address : `https://${address}`} target="_blank" rel="noopener noreferrer">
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
