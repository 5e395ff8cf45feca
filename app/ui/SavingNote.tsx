import { observer } from '../core/observer';
import { ErrorNote } from './ErrorNote';

/** Why something was not saved, until it is tried again: it stands over the button that saves. */
export const SavingNote = observer(({ saving }: { saving: { readonly error: string } }) => (
  <ErrorNote>{saving.error && `⚠️ ${saving.error}`}</ErrorNote>
));
