/*
 * Wraps the ordinary field for passwords: a local switch turns the input between dots and plain
 * text, and the caller's props go through to `Field` unless this component sets them itself.
 */
import type { ComponentProps } from 'preact';
import { useState } from 'preact/hooks';
import Visibility from '~icons/ic/round-visibility';
import VisibilityOff from '~icons/ic/round-visibility-off';
import { textOf } from '../core/language';
import { Field } from '../ui/Field';
import look from '../ui/look.module.css';

/**
 * The label stays the same in both positions; `aria-pressed` tells which one holds.
 */
const show = {
  am: 'የይለፍ ቃሉን አሳይ',
  en: 'Show the password',
  om: 'Jecha darbii agarsiisi',
  ti: 'መሕለፊ ቃል ኣርኢ',
};

/** A password as dots, with an eye that shows it. */
export function PasswordField(props: Omit<ComponentProps<typeof Field>, 'type' | 'end'>) {
  // Each field has its own switch, so showing a new password leaves its confirmation hidden.
  const [shown, setShown] = useState(false);
  return (
    <Field
      {...props}
      placeholder="••••••••"
      type={shown ? 'text' : 'password'}
      autoCapitalize="none"
      spellcheck={false}
      end={
        <button
          type="button"
          class={look.tool}
          aria-label={textOf(show)}
          aria-pressed={shown}
          onClick={() => setShown(!shown)}
        >
          {shown ? <Visibility /> : <VisibilityOff />}
        </button>
      }
    />
  );
}
