import { useContext, useEffect, useRef, useState } from 'preact/hooks';
import * as shared from '../../common/sharedWords';
import type { Words } from '../../common/words';
import type { Form } from '../core/Form';
import { textOf } from '../core/language';
import { Saving } from '../core/loading';
import { observer } from '../core/observer';
import { PageAround } from '../core/page';
import { staysUnsaved } from '../core/staysUnsaved';
import { Button } from './Button';
import { ErrorNote } from './ErrorNote';
import look from './look.module.css';
import css from './SaveRow.module.css';

const cancelLabel = shared.cancel;

export interface Props {
  /** Resolves when the server has accepted; the sheet then closes. */
  save: () => Promise<unknown>;
  close: (saved: true) => void;
  label: string;
  cancel?: Words;
  kind?: 'primary' | 'danger';
  disabled?: boolean;
  /** What is filled in above: it is kept on the phone, and the member is asked before it is lost. */
  form?: Form<any>;
  /** What else would be lost when the sheet is left. */
  draft?: object;
}

/** The last rows of a small sheet: it stays open, with all that was typed, until the server has accepted. */
export const SaveRow = observer(
  ({ save, close, label, cancel = cancelLabel, kind = 'primary', disabled, form, draft }: Props) => {
    const [saving] = useState(() => form?.saving ?? new Saving());
    const sheet = useContext(PageAround);
    const edited = useRef(draft);
    edited.current = draft;
    useEffect(() => {
      const before = JSON.stringify(draft);
      if (sheet) sheet.beforeBack = () => staysUnsaved(sheet, JSON.stringify(edited.current) !== before, saving);
      if (sheet) form?.keepOn(sheet);
    }, []);
    return (
      <footer class={css.foot}>
        <ErrorNote>{saving.error}</ErrorNote>
        <div class={look.answers}>
          <Button onClick={() => history.back()}>{textOf(cancel)}</Button>
          <Button
            kind={kind}
            type="submit"
            busy={saving.busy}
            disabled={disabled}
            onClick={async (event) => {
              event.preventDefault();
              if (await saving.run(save)) close(true);
            }}
          >
            {label}
          </Button>
        </div>
      </footer>
    );
  },
);
