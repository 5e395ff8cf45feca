import type { ComponentType } from 'preact';
import { navigator } from '../core/navigator';
import css from './ChoiceRows.module.css';
import look from './look.module.css';
import rows from './rows.module.css';

export interface Choice<Key extends string> {
  key: Key;
  icon: ComponentType;
  label: string;
  danger?: boolean;
  /** What matters most now. */
  gold?: boolean;
}

/** What can be done, each with its sign. */
export const ChoiceRows = <Key extends string>({ of, choose }: { of: Choice<Key>[]; choose: (key: Key) => void }) => (
  <div class={rows.rows}>
    {of.map(({ key, icon: Icon, label, danger, gold }) => (
      <button
        key={key}
        type="button"
        class={danger ? css.danger : gold ? css.gold : undefined}
        onClick={() => choose(key)}
      >
        <Icon />
        {label}
      </button>
    ))}
  </div>
);

/** Asks for one of these, within the thumb's reach, under the name of what it is about. */
export const showActions = <Key extends string>(title: string, choices: Choice<Key>[]): Promise<Key | undefined> =>
  navigator.sheet<Key>(title, (close) => (
    <div class={rows.sheet}>
      <h2 class={look.oneLine}>{title}</h2>
      <ChoiceRows of={choices} choose={close} />
    </div>
  ));
