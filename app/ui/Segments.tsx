import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { errorBy } from './Field';
import css from './Segments.module.css';

interface Props<Key> {
  label: ComponentChildren;
  options: readonly (readonly [key: Key, label: string, icon?: ComponentChildren])[];
  value: string;
  onValue: (key: Key) => unknown;
  error?: string | undefined;
}

/** A question of a form with two or three short answers side by side. */
export function Segments<Key extends string>({ label, options, value, onValue, error }: Props<Key>) {
  const id = useId();
  return (
    // The focus comes to the question itself when it was left open.
    <fieldset class={css.segments} tabIndex={-1} {...errorBy(id, error)}>
      <legend>{label}</legend>
      <div>
        {options.map(([key, name, icon]) => (
          <button key={key} type="button" aria-pressed={value === key} onClick={() => void onValue(key)}>
            {icon} {name}
          </button>
        ))}
      </div>
      {error && <em id={`${id}-error`}>{error}</em>}
    </fieldset>
  );
}
