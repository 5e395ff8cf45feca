import type { ComponentChildren } from 'preact';
import Phone from '~icons/ic/round-phone';
import { callWord } from '../core/contacting';
import { textOf } from '../core/language';
import { Avatar } from './Avatar';
import look from './look.module.css';
import css from './PersonCard.module.css';

interface Props {
  name: string;
  photo?: string;
  /** A word about the person, and its colour. */
  state: string;
  stateColour: string;
  onClick: () => unknown;
  /** What a tap on the face does, where that is something else than a tap on the card. */
  face?: { label: string; onClick: () => unknown };
  /** Without it there is no call button. */
  onCall?: (() => unknown) | undefined;
  /** Lines about the person, in <small>. */
  children: ComponentChildren;
}

/** One person of a long list. Few elements each: many of them lie around the screen while it scrolls. */
export const PersonCard = ({ name, photo, state, stateColour, onClick, face, onCall, children }: Props) => (
  <article class={onCall ? `${css.card} ${css.callable}` : css.card}>
    <button
      type="button"
      class={css.face}
      aria-label={face?.label ?? name}
      tabIndex={face ? undefined : -1}
      onClick={() => void (face ?? { onClick }).onClick()}
    >
      <Avatar name={name} photo={photo} />
    </button>
    <button type="button" class={css.who} onClick={() => void onClick()}>
      <span>
        <b>{name}</b>
        <i class={look.state} style={{ '--c': stateColour }}>
          {state}
        </i>
      </span>
      {children}
    </button>
    {onCall && (
      <button type="button" class={css.call} aria-label={`${textOf(callWord)}: ${name}`} onClick={() => void onCall()}>
        <Phone />
      </button>
    )}
  </article>
);
