import type { ComponentChildren } from 'preact';
import Clear from '~icons/ic/round-close';
import Search from '~icons/ic/round-search';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import css from './SearchBox.module.css';

const clear = shared.clear;

interface Props {
  /** What can be searched for; shown while the box is empty. */
  label: string;
  value: string;
  onText: (text: string) => void;
  onFocus?: () => unknown;
  /** It was opened to be written in at once. */
  opened?: boolean;
  /** More buttons at its end. */
  children?: ComponentChildren;
}

const focusOnce = (field: HTMLInputElement | null) => field?.focus();

/** The line over a list in which the list is searched. */
export const SearchBox = ({ label, value, onText, onFocus, opened, children }: Props) => (
  <div class={css.search}>
    <Search />
    <input
      ref={opened ? focusOnce : undefined}
      type="text"
      inputMode="search"
      enterKeyHint="search"
      autocomplete="off"
      aria-label={label}
      placeholder={label}
      value={value}
      onFocus={() => void onFocus?.()}
      onInput={(event) => onText(event.currentTarget.value)}
      onKeyDown={(event) => event.key === 'Enter' && event.currentTarget.blur()}
    />
    {value && (
      <button type="button" aria-label={textOf(clear)} onClick={() => onText('')}>
        <Clear />
      </button>
    )}
    {children}
  </div>
);
