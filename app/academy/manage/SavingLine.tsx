import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { SavingNote } from '../../ui/SavingNote';
import { UploadLine } from '../../ui/UploadLine';
import type { MediaSaving } from './MediaSaving';

/** How far a file is, or why something was not saved. */
export const SavingLine = observer(({ saving }: { saving: MediaSaving }) => (
  <>
    {saving.sent !== undefined && (
      <div>
        <span class={look.meter} style={{ '--v': `${saving.sent * 100}%`, '--c': 'var(--gold)' }} />
        <UploadLine saving={saving} />
      </div>
    )}
    <SavingNote saving={saving} />
  </>
));
