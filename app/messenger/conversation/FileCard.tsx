import Close from '~icons/ic/round-close';
import Arrow from '~icons/ic/round-download';
import { documentKindKey } from '../../../common/fileExtensions';
import { fileExtensionOf, fileSizeText } from '../../../common/fileNames';
import { downloadStateFor } from '../../core/downloads';
import { documentKindFor } from '../../core/fileKinds';
import { observer } from '../../core/observer';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import look from '../../ui/look.module.css';
import { mediaUrl } from '../messengerApi';
import { outbox } from '../outbox';
import type { ContentProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import css from './FileCard.module.css';
import { Upload } from './Upload';

/** A document: its name, size and kind, and whether it is on the phone. A tap opens it, or ends its download. */
export const FileCard = observer(({ message }: ContentProps) => {
  const { id, client_id, failed, file_name, file_size } = message;
  const extension = fileExtensionOf(file_name);
  const { colour, Icon } = documentKindFor(documentKindKey(extension));
  const address = id ? mediaUrl(id) : outbox.copies.get(client_id);
  const download = id ? downloadStateFor(mediaUrl(id)) : undefined;
  const isComing = download?.status === 'downloading';
  const about = (isComing && download.text) || [file_size > 0 && fileSizeText(file_size), extension.toUpperCase()];
  const words = (
    <span>
      <b>{file_name || chatText('file')}</b>
      <small>{[about].flat().filter(Boolean).join(' · ')}</small>
    </span>
  );
  if (!id && !failed)
    return (
      <div class={css.file}>
        <Upload message={message} />
        {words}
      </div>
    );
  return (
    <button
      type="button"
      class={css.file}
      disabled={!address}
      onClick={() => address && void openFileOrUrl(address, file_name, { track: true })}
    >
      <i style={{ background: colour }}>
        {isComing ? (
          <span class={`${look.ring} ${css.coming}`} style={{ '--part': download.part, '--hole': colour }}>
            <Close />
          </span>
        ) : !id || download?.status === 'done' ? (
          <Icon />
        ) : (
          <Arrow />
        )}
      </i>
      {words}
    </button>
  );
});
