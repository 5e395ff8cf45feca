import { observer } from 'mobx-react-lite';
import { ErrorNote } from '../../ui/ErrorNote';
import look from '../../ui/look.module.css';
import { UploadLine } from '../../ui/UploadLine';
import type { MediaSaving } from './MediaSaving';

/** How far a file is, or why something was not saved. */
export const SavingLine = observer(({ saving }: { saving: MediaSaving }) => (
  <>
    {saving.sent !== undefined && (
      <div>
        <span class={look.meter} style={{ '--v': `${saving.sent * 100}%`, '--c': 'var(--gold)' }} />
        <UploadLine upload={saving} />
      </div>
    )}
    <ErrorNote>{saving.error && `⚠️ ${saving.error}`}</ErrorNote>
  </>
));
