import { useEffect, useRef, useState } from 'preact/hooks';
import Film from '~icons/ic/round-movie';
import Photo from '~icons/ic/round-photo';
import Play from '~icons/ic/round-play-arrow';
import { fileSizeText } from '../../../common/fileNames';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Picture } from '../../ui/Picture';
import { mediaUrl, smallMediaUrl } from '../messengerApi';
import { outbox } from '../outbox';
import type { ContentProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import css from './MediaTile.module.css';
import { Upload } from './Upload';

/** Photos that have been in view since the app started: they lie on the phone. */
const seen = new Set<number>();

/** A photo is fetched once it is in view, and stays there for a moment: what is only scrolled past costs no data. */
function useSight(id: number) {
  const tile = useRef<HTMLDivElement>(null);
  const [isSeen, setSeen] = useState(seen.has(id));
  useEffect(() => {
    if (isSeen) return;
    let staying: ReturnType<typeof setTimeout> | undefined;
    const watcher = new IntersectionObserver((changes) => {
      clearTimeout(staying);
      if (changes.at(-1)?.isIntersecting)
        staying = setTimeout(() => {
          seen.add(id);
          setSeen(true);
        }, 100);
    });
    watcher.observe(tile.current as HTMLDivElement);
    return () => {
      clearTimeout(staying);
      watcher.disconnect();
    };
  }, [isSeen]);
  return { tile, isSeen };
}

/** A photo, in small, or a film; a tap shows it whole. */
export const MediaTile = observer(({ message }: ContentProps) => {
  const { id, client_id, type, failed, file_name, file_size, sender_name, first_look } = message;
  const { tile, isSeen } = useSight(id);
  const [isThere, setThere] = useState(false);
  const isPhoto = type === 'image';
  const copy = outbox.copies.get(client_id);
  const small = isPhoto ? (copy ?? (isSeen && id > 0 ? smallMediaUrl(id) : '')) : '';
  const open = () =>
    navigator.push('messenger/PhotoViewerPage', {
      address: copy ?? mediaUrl(id),
      small,
      title: sender_name || chatText(isPhoto ? 'photo' : 'video'),
      film: isPhoto ? undefined : file_name || 'video.mp4',
    });
  return (
    <div ref={tile} class={`${css.tile} ${isPhoto ? css.photo : ''}`}>
      {!isThere && first_look && <img src={`data:image/webp;base64,${first_look}`} alt="" class={css.first} />}
      {!isThere && !first_look && (isPhoto ? <Photo /> : <Film />)}
      <Picture src={small} onLoad={() => setThere(true)} />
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
});
