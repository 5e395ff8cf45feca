import type { ComponentChildren } from 'preact';
import css from './Pills.module.css';

interface Props<Key> {
  options: readonly (readonly [key: Key, label: ComponentChildren])[];
  /** The pressed one, if any. */
  value: Key | undefined;
  onValue: (key: Key) => unknown;
}

/** One of several, in a row that scrolls sideways: filters over a list, periods, usual answers. */
export const Pills = <Key extends string | number>({ options, value, onValue }: Props<Key>) => (
  <div class={css.pills}>
    {options.map(([key, label]) => (
      <button key={key} type="button" aria-pressed={key === value} onClick={() => void onValue(key)}>
        {label}
      </button>
    ))}
  </div>
);
