import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import css from './Pills.module.css';

interface Props<Key> {
  options: readonly (readonly [key: Key, label: ComponentChildren])[];
  /** The pressed one, if any. */
  value: Key | undefined;
  onValue: (key: Key) => unknown;
}

/** One of several, in a row that scrolls sideways: filters over a list, periods, usual answers. */
export function Pills<Key extends string | number>({ options, value, onValue }: Props<Key>) {
  const row = useRef<HTMLDivElement>(null);
  // The pressed one can be seen, also where the page has changed it.
  useEffect(() => {
    const { left, right } = row.current?.getBoundingClientRect() ?? new DOMRect();
    const pressed = row.current?.querySelector('[aria-pressed="true"]')?.getBoundingClientRect();
    if (!pressed) return;
    const beyond = Math.max(0, pressed.right + 16 - right) || Math.min(0, pressed.left - 16 - left);
    row.current?.scrollBy(beyond, 0);
  }, [value]);
  return (
    <div ref={row} class={css.pills}>
      {options.map(([key, label]) => (
        <button key={key} type="button" aria-pressed={key === value} onClick={() => void onValue(key)}>
          {label}
        </button>
      ))}
    </div>
  );
}
