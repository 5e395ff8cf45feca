import { observer } from 'mobx-react-lite';
import Arrow from '~icons/ic/round-arrow-upward';
import Close from '~icons/ic/round-close';
import Wrong from '~icons/ic/round-error';
import look from '../../ui/look.module.css';
import { documentsText as text } from './documents.texts';
import css from './UploadTaskRow.module.css';
import type { UploadTask } from './uploads';

/** How far a file is on its way to the server, or why it did not get there. */
export const UploadTaskRow = observer(({ task, remove }: { task: UploadTask; remove: () => void }) => {
  const { name, place, part, error } = task;
  return (
    <div class={css.task} style={{ '--c': error ? 'var(--red)' : 'var(--gold)' }} role={error ? 'alert' : 'status'}>
      <span class={look.ring} style={{ '--part': error ? 1 : part }}>
        {error ? <Wrong /> : <Arrow />}
      </span>
      <span class={look.grow}>
        <b class={look.lines} style={{ '--lines': 1 }}>
          {name}
        </b>
        <small>{error || [place, `${Math.round(part * 100)}%`].filter(Boolean).join(' · ')}</small>
      </span>
      <button type="button" class={look.tool} aria-label={text('cancel')} onClick={error ? remove : task.cancel}>
        <Close />
      </button>
    </div>
  );
});
