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

/** How far a file is on its way, with a button that ends it; nothing while there is none. */
export const UploadLine = observer(({ saving: { sent, cancel } }: { saving: Pick<Saving, 'sent' | 'cancel'> }) =>
  sent === undefined ? null : (
    <div>
      <span class={look.meter} style={{ '--v': `${sent * 100}%`, '--c': 'var(--gold)' }} />
      <p class={look.row}>
        <span class={look.grow}>
          <span role="status">{text('uploading')}</span> {sent > 0 && `${Math.round(sent * 100)} %`}
        </span>
        <Button kind="link" onClick={cancel}>
          {text('cancel')}
        </Button>
      </p>
    </div>
  ),
);
