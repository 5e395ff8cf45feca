import Document from '~icons/ic/round-insert-drive-file';
import { chatText } from './ChatRoomScreen.texts';
import css from './FileCard.module.css';
import type { MessageProps } from './MessageRow';
import { openFile, sizeText } from './openFile';
import { Upload } from './Upload';

/** A document: its name, size and kind. */
export function FileCard({ message }: MessageProps) {
  const { id, failed, file_name, file_size } = message;
  const ending = /\.(\w{1,5})$/.exec(file_name)?.[1]?.toUpperCase();
  const about = (
    <span>
      <b>{file_name || chatText('file')}</b>
      <small>{[file_size > 0 && sizeText(file_size), ending].filter(Boolean).join(' · ')}</small>
    </span>
  );
  if (!id && !failed)
    return (
      <div class={css.file}>
        <Upload message={message} />
        {about}
      </div>
    );
  return (
    <button type="button" class={css.file} disabled={!id} onClick={() => void openFile(message)}>
      <i>
        <Document />
      </i>
      {about}
    </button>
  );
}
