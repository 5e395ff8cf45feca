import { observer } from 'mobx-react-lite';
import { useState } from 'preact/hooks';
import { Button } from '../core/Button';
import { say } from '../core/language';
import { Saving } from '../core/loading';
import look from '../core/look.module.css';

const cancel = { am: 'ተው', en: 'Cancel', om: 'Dhiisi', ti: 'ሕደግ' };

interface Props {
  /** Resolves when the server has accepted; the sheet then closes. */
  save: () => Promise<unknown>;
  close: (saved: true) => void;
  label: string;
  kind?: 'primary' | 'danger';
  disabled?: boolean;
}

/** The last rows of a small sheet: it stays open, with all that was typed, until the server has accepted. */
export const SaveRow = observer(({ save, close, label, kind = 'primary', disabled }: Props) => {
  const [saving] = useState(() => new Saving());
  return (
    <>
      {saving.error && (
        <p class={look.note} role="alert">
          {saving.error}
        </p>
      )}
      <div class={look.answers}>
        <Button onClick={() => history.back()}>{say(cancel)}</Button>
        <Button
          kind={kind}
          busy={saving.busy}
          disabled={disabled}
          onClick={async () => {
            if (await saving.run(save)) close(true);
          }}
        >
          {label}
        </Button>
      </div>
    </>
  );
});
