import Close from '~icons/ic/round-close';
import { observer } from '../../core/observer';
import look from '../../ui/look.module.css';
import { progress, Spinner } from '../../ui/Spinner';
import type { ChatMessage } from '../chatRecords';
import { outbox } from '../outbox';
import { chatText } from './ChatRoomScreen.texts';
import css from './Upload.module.css';

/** How much of a file has left the phone; a tap takes it back. */
export const Upload = observer(({ message: { client_id } }: { message: ChatMessage }) => {
  const part = outbox.progress.get(client_id);
  return (
    <button
      type="button"
      class={css.upload}
      aria-label={chatText('cancel_upload')}
      onClick={() => outbox.discard(client_id)}
    >
      {part ? <span class={look.ring} style={{ '--part': part }} {...progress()} /> : <Spinner size={40} />}
      <Close />
    </button>
  );
});
