import type { ComponentChildren } from 'preact';
import css from './Tabs.module.css';

interface Props<Key> {
  tabs: readonly (readonly [key: Key, label: ComponentChildren, icon?: ComponentChildren])[];
  value: Key;
  onValue: (key: Key) => unknown;
}

/** A page's parts, side by side; they scroll sideways where their words need more room. */
export const Tabs = <Key extends string | number>({ tabs, value, onValue }: Props<Key>) => (
  <div class={css.tabs} role="tablist">
    {tabs.map(([key, label, icon]) => (
      <button key={key} type="button" role="tab" aria-selected={key === value} onClick={() => void onValue(key)}>
        {icon}
        {label}
      </button>
    ))}
  </div>
);
