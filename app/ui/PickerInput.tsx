import type { errorBy } from './Field';
import css from './PickerInput.module.css';

interface Props {
  type: 'date' | 'time';
  value: string;
  onValue: (value: string) => void;
  min?: string | undefined;
  max?: string | undefined;
  /** What ties an error to it. */
  wrong?: ReturnType<typeof errorBy>;
}

/** The phone's own picker, under something that shows what was picked: a positioned label around both. */
export const PickerInput = ({ type, value, onValue, min, max, wrong }: Props) => (
  <input
    class={css.picker}
    type={type}
    value={value}
    min={min}
    max={max}
    {...wrong}
    onInput={(event) => onValue(event.currentTarget.value)}
    onClick={(event) => {
      try {
        event.currentTarget.showPicker();
      } catch {} // older engines open it by themselves
    }}
  />
);
