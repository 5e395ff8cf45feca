import css from './PickerInput.module.css';

interface Props {
  type: 'date' | 'time';
  value: string;
  onValue: (value: string) => void;
  min?: string | undefined;
  max?: string | undefined;
  wrong?: boolean;
}

/** The phone's own picker, under something that shows what was picked: a positioned label around both. */
export const PickerInput = ({ type, value, onValue, min, max, wrong }: Props) => (
  <input
    class={css.picker}
    type={type}
    value={value}
    min={min}
    max={max}
    aria-invalid={wrong || undefined}
    onInput={(event) => onValue(event.currentTarget.value)}
    onClick={(event) => {
      try {
        event.currentTarget.showPicker();
      } catch {} // older engines open it by themselves
    }}
  />
);
