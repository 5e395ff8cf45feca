/*
 * Draws a row of language buttons and marks the current one as pressed; the language itself stays
 * with the caller, who is told of each tap.
 */
import type { Language } from '../../common/words';
import css from './LanguageChips.module.css';

/**
 * Shown in this order.
 */
const chips: readonly [Language, string][] = [
  ['am', 'AM'],
  ['en', 'EN'],
  ['ti', 'ትግ'],
  ['om', 'OM'],
];

interface Props {
  language: Language;
  onLanguage: (code: Language) => void;
}

export const LanguageChips = ({ language, onLanguage }: Props) => (
  <div class={css.chips}>
    {chips.map(([code, label]) => (
      <button key={code} type="button" aria-pressed={code === language} onClick={() => onLanguage(code)}>
        {label}
      </button>
    ))}
  </div>
);
