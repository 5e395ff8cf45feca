import { useState } from 'preact/hooks';
import Broken from '~icons/ic/round-broken-image';
import Film from '~icons/ic/round-movie';
import Play from '~icons/ic/round-play-arrow';
import { fileSizeText } from '../../../common/fileNames';
import { navigator } from '../../core/navigator';
import { mediaUrl } from '../messengerApi';
import { outbox } from '../outbox';
import type { MessageProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import css from './MediaTile.module.css';
import { Upload } from './Upload';

/** A photo or a film; a tap shows it whole. */
export function MediaTile({ message }: MessageProps) {
  const { id, client_id, type, failed, file_name, file_size, sender_name } = message;
  const [isBroken, setBroken] = useState(false);
  const isPhoto = type === 'image';
  const address = outbox.copies.get(client_id) ?? mediaUrl(id);
  const open = () =>
    navigator.push('messenger/PhotoViewerPage', {
      address,
      title: sender_name || chatText(isPhoto ? 'photo' : 'video'),
      film: isPhoto ? undefined : file_name || 'video.mp4',
    });
  return (
    <div class={`${css.tile} ${isPhoto ? css.photo : ''}`}>
      {isPhoto && !isBroken ? (
        <img src={address} alt="" decoding="async" draggable={false} onError={() => setBroken(true)} />
      ) : isBroken ? (
        <Broken />
      ) : (
        <Film />
      )}
      {id > 0 && (
        <button
          type="button"
          class={css.open}
          aria-label={chatText(isPhoto ? 'photo' : 'video')}
          onClick={() => void open()}
        >
          {!isPhoto && <Play />}
        </button>
      )}
      {!isPhoto && file_size > 0 && <small class={css.size}>{fileSizeText(file_size)}</small>}
      {!id && !failed && <Upload message={message} />}
    </div>
  );
}
