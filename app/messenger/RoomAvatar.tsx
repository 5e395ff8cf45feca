import { useState } from 'preact/hooks';
import Groups from '~icons/ic/round-groups';
import { apiClient } from '../core/api';
import { smallPictureUrl } from '../core/media';
import { observer } from '../core/observer';
import { Avatar } from '../ui/Avatar';
import css from './RoomAvatar.module.css';

const colours = ['#7c3aed', '#3b82f6', '#10b981', '#0ea5e9', '#d4af37', '#f97316'];

interface GroupProps {
  title: string;
  photo?: string | undefined;
  size: number;
}

/** A group's photo; without one, or when it cannot be loaded, a sign on a colour of the title's own. */
export function GroupAvatar({ title, photo, size }: GroupProps) {
  const [broken, setBroken] = useState('');
  const address = smallPictureUrl(photo, size);
  const sum = title.split('').reduce((total, sign) => total + sign.charCodeAt(0), 0);
  return (
    <span class={css.group} style={{ width: `${size}px`, height: `${size}px`, '--c': colours[sum % colours.length] }}>
      {address && address !== broken ? (
        <img src={address} alt="" loading="lazy" decoding="async" onError={() => setBroken(address)} />
      ) : (
        <Groups />
      )}
    </span>
  );
}

interface PersonProps {
  name: string;
  photo: string;
  online?: boolean;
  size?: number;
}

/** With a green dot while the member is there, as far as this phone can know. */
export const PersonAvatar = observer(({ name, photo, online, size = 44 }: PersonProps) => (
  <span class={css.face}>
    <Avatar name={name} photo={photo} size={size} />
    {online && apiClient.reachable && <i />}
  </span>
));

interface RoomProps {
  room: { type: string; title: string; photo: string };
  online?: boolean;
  size: number;
}

export const RoomAvatar = ({ room: { type, title, photo }, online = false, size }: RoomProps) =>
  type === 'group' ? (
    <GroupAvatar title={title} photo={photo} size={size} />
  ) : (
    <PersonAvatar name={title} photo={photo} online={online} size={size} />
  );
