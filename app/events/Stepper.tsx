/*
 * Draws a number between two buttons; the value itself is held by the caller, who is told the next
 * one.
 */
import Add from '~icons/ic/round-add';
import Remove from '~icons/ic/round-remove';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import css from './Stepper.module.css';

const text = textTable({
  less: shared.oneLess,
  more: shared.oneMore,
});

interface Props {
  label: string;
  value: number;
  /**
   * Both bounds can be reached: with 1 and 5, a tap at 5 does nothing. The buttons are only marked
   * as disabled for screen readers and still get taps, so each handler checks its bound itself.
   */
  least?: number;
  most: number;
  onValue: (value: number) => unknown;
}

/** A small number, tapped up and down. */
export const Stepper = ({ label, value, least = 1, most, onValue }: Props) => (
  <div class={css.stepper}>
    <span>{label}</span>
    <button
      type="button"
      aria-label={`${label}: ${text('less')}`}
      aria-disabled={value <= least}
      onClick={() => void (value > least && onValue(value - 1))}
    >
      <Remove />
    </button>
    <b aria-live="polite">{value}</b>
    <button
      type="button"
      aria-label={`${label}: ${text('more')}`}
      aria-disabled={value >= most}
      onClick={() => void (value < most && onValue(value + 1))}
    >
      <Add />
    </button>
  </div>
);
