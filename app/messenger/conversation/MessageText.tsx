import { observer } from 'mobx-react-lite';
import type { ComponentChildren } from 'preact';
import { apiClient } from '../../core/api';
import type { MessageProps } from './ChatRoomScreen.state';
import css from './MessageText.module.css';

/** An address without the full stop behind it; "@" with one word or two. */
const parts = /(https?:\/\/[^\s<>]*[^\s<>.,;:!?)»”"'።፣])|(@[^\s@]+(?: [^\s@]+)?)/gi;

/** The text of a message, in which mentions stand out and addresses open. */
export const MessageText = observer(({ state, message: { text } }: MessageProps) => {
  const found: ComponentChildren[] = [];
  const names = [apiClient.currentUser?.full_name, ...state.members.map(({ name }) => name)];
  let end = 0;
  for (const match of text.matchAll(parts)) {
    const [whole, address, mention = ''] = match;
    const isName = names.some((name) => `@${name}` === mention);
    const part = address || isName ? whole : (mention.split(' ')[0] as string);
    found.push(text.slice(end, match.index));
    found.push(
      address ? (
        <a href={address} target="_blank" rel="noopener noreferrer">
          {address}
        </a>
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
