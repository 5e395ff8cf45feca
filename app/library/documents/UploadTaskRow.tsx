/*
 * Draws the uploads above the document lists: one row with progress for a file on its way, and one
 * common row for those that failed. Both only read the tasks; cancelling goes to the task's own
 * `saving`, while retrying and removing are handed in by the screen.
 */
import Arrow from '~icons/ic/round-arrow-upward';
import Close from '~icons/ic/round-close';
import Wrong from '~icons/ic/round-error';
import Clock from '~icons/ic/round-schedule';
import { observer } from '../../core/observer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { documentsText as text } from './documents.texts';
import css from './UploadTaskRow.module.css';
import type { UploadTask } from './uploads';

/** How far a file is on its way to the server. */
export const UploadTaskRow = observer(({ task }: { task: UploadTask }) => {
  const { file, place, saving } = task;
  // A share from 0 to 1, taken as 0 until it is set. At 0.426 the ring gets 0.426 and the text
  // reads 43%.
  const { sent = 0 } = saving;
  return (
    <div class={css.task} role="status">
      <span class={look.ring} style={{ '--part': sent }}>
        <Arrow />
      </span>
      <span class={look.grow}>
        <b class={look.lines} style={{ '--lines': 1 }}>
          {file.name}
        </b>
        <small>{[place, `${Math.round(sent * 100)}%`].filter(Boolean).join(' · ')}</small>
      </span>
      <button type="button" class={look.tool} aria-label={text('cancel')} onClick={saving.cancel}>
        <Close />
      </button>
    </div>
  );
});

interface FailedProps {
  tasks: UploadTask[];
  retry: () => unknown;
  remove: () => void;
}

/** Those that did not get there, however many, and why each did not. */
export const FailedUploadsRow = observer(({ tasks, retry, remove }: FailedProps) => {
  // One refused file is enough to turn the whole row red with the error sign; if none is refused
  // it is gold with a clock, as trying again may help.
  const isRefused = tasks.some((task) => task.isRefused);
  // Refused files are not counted, as another try is not offered for them. Of three tasks with one
  // refused, 2 remain and the button says 'try_all'; with 1 it says 'try_again', and with 0 it is
  // gone.
  const again = tasks.filter((task) => !task.isRefused).length;
  // Names are grouped by reason: errors 'Full', 'Full' and another give two blocks, the first
  // naming both files.
  return (
    <div class={css.task} style={{ '--c': isRefused ? 'var(--red)' : 'var(--gold)' }} role="alert">
      <span class={look.ring} style={{ '--part': 1 }}>
        {isRefused ? <Wrong /> : <Clock />}
      </span>
      <span class={look.grow}>
        {[...new Set(tasks.map(({ error }) => error))].map((why) => (
          <div key={why}>
            <b class={look.lines}>
              {tasks
                .filter(({ error }) => error === why)
                .map(({ file }) => file.name)
                .join(', ')}
            </b>
            <small>{why}</small>
          </div>
        ))}
        {again > 0 && (
          <Button kind="link" class={css.again} onClick={() => void retry()}>
            {text(again > 1 ? 'try_all' : 'try_again')}
          </Button>
        )}
      </span>
      <button type="button" class={look.tool} aria-label={text('cancel')} onClick={remove}>
        <Close />
      </button>
    </div>
  );
});
