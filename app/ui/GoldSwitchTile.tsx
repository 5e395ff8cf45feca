/*
 * Draws a whole row as the label of its checkbox, so that a tap on the words switches it too.
 */
import type { ComponentChildren } from 'preact';
import look from './look.module.css';

interface Props {
  icon?: ComponentChildren;
  title: string;
  /** A line about it. */
  text?: string;
  /**
   * Owned by the caller, who must pass the new value back after `onSwitch`.
   */
  on: boolean;
  /**
   * Gets the state the switch was just moved to, not the one before.
   */
  onSwitch: (on: boolean) => void;
}

/** A row with a switch at its end. */
export const GoldSwitchTile = ({ icon, title, text, on, onSwitch }: Props) => (
  <label class={look.row} style={{ minHeight: '44px' }}>
    {icon}
    <span class={look.grow}>
      <b>{title}</b>
      {text && (
        <>
          <br />
          <small class={look.soft}>{text}</small>
        </>
      )}
    </span>
    <input
      type="checkbox"
      role="switch"
      class={look.switch}
      checked={on}
      aria-checked={on}
      onChange={(event) => onSwitch(event.currentTarget.checked)}
    />
  </label>
);
