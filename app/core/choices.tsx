import RadioOn from '~icons/ic/round-radio-button-checked';
import RadioOff from '~icons/ic/round-radio-button-unchecked';
import { formatThousands } from '../../common/money';
import look from '../ui/look.module.css';
import css from '../ui/rows.module.css';
import { navigator } from './navigator';

interface Choice<Key extends string> {
  key: Key;
  label: string;
  /** The colour of the row's circle; of its words where the rows have no circles. */
  colour?: string;
  /** A figure at the row's end. */
  end?: number | undefined;
}

/** Asks for one of these, within the thumb's reach. With `chosen` given, the rows show which one holds now. */
export const showChoices = <Key extends string>(
  title: string,
  choices: readonly Choice<Key>[],
  chosen?: string,
): Promise<Key | undefined> =>
  navigator.sheet<Key>(title, (close) => (
    <div class={css.sheet}>
      <h2>{title}</h2>
      <div class={css.rows}>
        {choices.map(({ key, label, colour, end }) => (
          <button
            key={key}
            type="button"
            aria-pressed={chosen === undefined ? undefined : key === chosen}
            onClick={() => close(key)}
          >
            {chosen !== undefined && (
              <i style={{ color: colour ?? 'var(--gold)' }}>{key === chosen ? <RadioOn /> : <RadioOff />}</i>
            )}
            <span class={look.grow} style={{ color: chosen === undefined ? colour : undefined }}>
              {label}
            </span>
            {end !== undefined && formatThousands(end)}
          </button>
        ))}
      </div>
    </div>
  ));
