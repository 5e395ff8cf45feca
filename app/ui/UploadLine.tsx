import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import type { Saving } from '../core/loading';
import { observer } from '../core/observer';
import { Button } from './Button';
import look from './look.module.css';

const text = textTable({
  uploading: { am: 'በመጫን ላይ…', en: 'Uploading…', om: "Olkaa'aa jira…", ti: 'ይጽዓን ኣሎ…' },
  cancel: shared.cancel,
});

/** Says how far the files are that are being saved, with a way to end it; nothing while there are none. */
export const UploadLine = observer(({ saving: { sent, cancel } }: { saving: Pick<Saving, 'sent' | 'cancel'> }) =>
  sent === undefined ? null : (
    <p class={look.row}>
      <span class={look.grow}>
        <span role="status">{text('uploading')}</span> {sent > 0 && `${Math.round(sent * 100)} %`}
      </span>
      <Button kind="link" onClick={cancel}>
        {text('cancel')}
      </Button>
    </p>
  ),
);
