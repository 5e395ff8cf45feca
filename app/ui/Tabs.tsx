import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import css from './Tabs.module.css';

interface Props<Key> {
  tabs: readonly (readonly [key: Key, label: ComponentChildren, icon?: ComponentChildren])[];
  value: Key;
  onValue: (key: Key) => unknown;
}

/** A page's parts, side by side; they scroll sideways where their words need more room, to the one that is open. */
export const Tabs = <Key extends string | number>({ tabs, value, onValue }: Props<Key>) => {
  const row = useRef<HTMLDivElement>(null);
  const words = tabs.map(([, label]) => label).join(); // a figure that arrives later moves them
  useLayoutEffect(() => {
    const { current } = row;
    const tab = current?.querySelector<HTMLElement>('[aria-selected=true]');
    if (tab) current?.scrollTo(tab.offsetLeft - (current.clientWidth - tab.offsetWidth) / 2, 0);
  }, [value, words]);
  return (
    <div ref={row} class={css.tabs} role="tablist">
      {tabs.map(([key, label, icon]) => (
        <button key={key} type="button" role="tab" aria-selected={key === value} onClick={() => void onValue(key)}>
          {icon}
          {label}
        </button>
      ))}
    </div>
  );
};
