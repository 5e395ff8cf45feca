import type { ComponentType } from 'preact';
import rows from '../core/rows.module.css';
import css from './Choices.module.css';

export interface Choice<Key extends string> {
  key: Key;
  icon: ComponentType;
  label: string;
  danger?: boolean;
}

/** What can be done, each with its sign. */
export const Choices = <Key extends string>({ of, choose }: { of: Choice<Key>[]; choose: (key: Key) => void }) => (
  <div class={rows.rows}>
    {of.map(({ key, icon: Icon, label, danger }) => (
      <button key={key} type="button" class={danger ? css.danger : undefined} onClick={() => choose(key)}>
        <Icon />
        {label}
      </button>
    ))}
  </div>
);
