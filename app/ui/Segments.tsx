import type { ComponentChildren } from 'preact';
import css from './Segments.module.css';

interface Props<Key> {
  label: ComponentChildren;
  options: readonly (readonly [key: Key, label: string, icon?: ComponentChildren])[];
  value: string;
  onValue: (key: Key) => unknown;
  error?: string | undefined;
}

/** A question of a form with two or three short answers side by side. */
export const Segments = <Key extends string>({ label, options, value, onValue, error }: Props<Key>) => (
  <fieldset class={css.segments} aria-invalid={error ? true : undefined}>
    <legend>{label}</legend>
    <div>
      {options.map(([key, name, icon]) => (
        <button key={key} type="button" aria-pressed={value === key} onClick={() => void onValue(key)}>
          {icon} {name}
        </button>
      ))}
    </div>
    {error && <em>{error}</em>}
  </fieldset>
);
