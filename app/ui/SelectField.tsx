/*
 * Draws a labelled native select and hands the chosen key to `onValue`; the parent keeps the value
 * and passes it back in. One generated id ties the label to the select and names the error's text.
 */
import type { ComponentChildren } from 'preact';
import { useId } from 'preact/hooks';
import { errorBy } from './Field';
import css from './Field.module.css';

interface Props<Key> {
  label: ComponentChildren;
  /**
   * Keys must differ: each is both what the select reports and the row's identity when drawn.
   */
  options: readonly (readonly [key: Key, label: string])[];
  value: Key;
  onValue: (key: Key) => unknown;
  error?: string | undefined;
}

/** A field with the phone's own list of many answers. */
export function SelectField<Key extends string>({ label, options, value, onValue, error }: Props<Key>) {
  const id = useId();
  return (
    <div class={css.field}>
      <label for={id}>{label}</label>
      <div class={error ? css.boxWrong : css.box}>
        <select
          id={id}
          value={value}
          {...errorBy(id, error)}
          onChange={(event) => void onValue(event.currentTarget.value as Key)}
        >
          {options.map(([key, name]) => (
            <option key={key} value={key}>
              {name}
            </option>
          ))}
        </select>
      </div>
      {error && <em id={`${id}-error`}>{error}</em>}
    </div>
  );
}
