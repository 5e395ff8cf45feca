import look from './look.module.css';

interface Props {
  title: string;
  on: boolean;
  onSwitch: (on: boolean) => void;
}

/** A row with a switch at its end. */
export const GoldSwitchTile = ({ title, on, onSwitch }: Props) => (
  <label class={look.row} style={{ minHeight: 44 }}>
    <b class={look.grow}>{title}</b>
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
