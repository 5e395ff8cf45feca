import Close from '~icons/ic/round-close';
import look from '../../ui/look.module.css';
import { mentalBankText } from './mentalBank.texts';
import css from './NumberedLine.module.css';

interface Props {
  /** From 0. */
  place: number;
  hint: string;
  value: string;
  longest: number;
  readOnly?: boolean;
  required?: boolean;
  onText: (text: string) => void;
}

/** One of seven lines to write on. */
export const NumberedLine = ({ place, hint, value, longest, readOnly = false, required, onText }: Props) => (
  <div class={css.line}>
    <span aria-hidden="true">{place + 1}</span>
    <input
      aria-label={hint}
      placeholder={hint}
      value={value}
      maxLength={longest}
      readOnly={readOnly}
      required={required}
      autocomplete="off"
      onInput={(event) => onText(event.currentTarget.value)}
    />
    {value && !readOnly && (
      <button type="button" class={look.tool} aria-label={mentalBankText('clear')} onClick={() => onText('')}>
        <Close />
      </button>
    )}
  </div>
);
