import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';
import { observer } from '../core/observer';
import { Button } from './Button';
import look from './look.module.css';

const text = textTable({
  uploading: { am: 'በመጫን ላይ…', en: 'Uploading…', om: "Olkaa'aa jira…", ti: 'ይጽዓን ኣሎ…' },
  cancel: shared.cancel,
});

interface Props {
  upload: {
    readonly busy: boolean;
    /** How much has left the phone, from 0 to 1. */
    readonly part: number;
    cancel(): void;
  };
}

/** Says how far an upload is, with a way to end it; nothing while none runs. */
export const UploadLine = observer(({ upload }: Props) =>
  upload.busy ? (
    <p class={look.row}>
      <span class={look.grow}>
        <span role="status">{text('uploading')}</span> {upload.part > 0 && `${Math.round(upload.part * 100)} %`}
      </span>
      <Button kind="link" onClick={upload.cancel}>
        {text('cancel')}
      </Button>
    </p>
  ) : null,
);
