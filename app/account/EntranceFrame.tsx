import type { ComponentChildren } from 'preact';
import type { Language } from '../core/language';
import css from './EntranceFrame.module.css';

const chips: readonly [Language, string][] = [
  ['am', 'AM'],
  ['en', 'EN'],
  ['ti', 'ትግ'],
  ['om', 'OM'],
];

interface Props {
  language: Language;
  onLanguage: (code: Language) => void;
  children: ComponentChildren;
}

/** What the pages before sign-in share: their background, the language chips and one scrolling column. */
export const EntranceFrame = ({ language, onLanguage, children }: Props) => (
  <div class={css.page}>
    <div class={css.column}>
      <div class={css.chips}>
        {chips.map(([code, label]) => (
          <button key={code} type="button" aria-pressed={code === language} onClick={() => onLanguage(code)}>
            {label}
          </button>
        ))}
      </div>
      {children}
    </div>
  </div>
);
