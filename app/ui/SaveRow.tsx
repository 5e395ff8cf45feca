import { useEffect, useRef, useState } from 'preact/hooks';
import * as shared from '../../common/sharedWords';
import type { Words } from '../../common/words';
import type { Edit } from '../core/Edit';
import { keepForm } from '../core/keepForm';
import { textOf } from '../core/language';
import { Saving } from '../core/loading';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { staysUnsaved } from '../core/staysUnsaved';
import { Button } from './Button';
import { ErrorNote } from './ErrorNote';
import look from './look.module.css';
import css from './SaveRow.module.css';

const cancelLabel = shared.cancel;

interface Props {
  /** Resolves when the server has accepted; the sheet then closes. */
  save: () => Promise<unknown>;
  close: (saved: true) => void;
  label: string;
  cancel?: Words;
  kind?: 'primary' | 'danger';
  disabled?: boolean;
  /** What is edited in the sheet: the member is asked before unsaved changes to it are lost. */
  draft?: object;
  /**
   * A name under which the draft is kept on the phone, and is there again if the phone ends the app meanwhile: of what
   * exists already with its id, and with its `edit`. The `draft` is observable.
   */
  keptAs?: string | undefined;
  /** With which the draft is sent: what it has tried is kept too. */
  edit?: Edit;
}

/** The last rows of a small sheet: it stays open, with all that was typed, until the server has accepted. */
export const SaveRow = observer(
  ({ save, close, label, cancel = cancelLabel, kind = 'primary', disabled, draft, keptAs, edit }: Props) => {
    const [saving] = useState(() => new Saving());
    const edited = useRef(draft);
    edited.current = draft;
    useEffect(() => {
      const sheet = navigator.layers.at(-1)?.page;
      const before = JSON.stringify(draft);
      if (sheet) sheet.beforeBack = () => staysUnsaved(sheet, JSON.stringify(edited.current) !== before, saving);
      if (sheet && draft && keptAs) keepForm(sheet, { name: keptAs, state: draft, ...(edit && { edit }) });
    }, []);
    return (
      <footer class={css.foot}>
        <ErrorNote>{saving.error}</ErrorNote>
        <div class={look.answers}>
          <Button onClick={() => history.back()}>{textOf(cancel)}</Button>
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
      </footer>
    );
  },
);
