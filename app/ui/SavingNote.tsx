import type { Saving } from '../core/loading';
import { observer } from '../core/observer';
import { ErrorNote } from './ErrorNote';
import { UploadLine } from './UploadLine';

type Shown = Pick<Saving, 'sent' | 'cancel' | 'error'>;

/** How far a save's file is, or why it was not saved, until it is tried again: it stands over the button that saves. */
export const SavingNote = observer(({ saving }: { saving: Shown }) => (
  <>
    <UploadLine saving={saving} />
    <ErrorNote>{saving.error && `⚠️ ${saving.error}`}</ErrorNote>
  </>
));
