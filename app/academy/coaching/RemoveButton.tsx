import Close from '~icons/ic/round-close';
import look from '../../ui/look.module.css';
import { coachingText } from './coaching.texts';

/** Takes a row out of an editor; it is gone once the editor has saved. */
export const RemoveButton = ({ remove }: { remove: () => void }) => (
  <button
    type="button"
    class={look.tool}
    style={{ color: 'var(--red-light)' }}
    aria-label={coachingText('remove')}
    onClick={remove}
  >
    <Close />
  </button>
);
