import type { ComponentChildren } from 'preact';
import { wordsOfRole } from '../../common/roles';
import { apiClient } from '../core/api';
import { textOf } from '../core/language';
import { observer } from '../core/observer';
import { PersonLine } from '../ui/PersonLine';
import { chatListText } from './ChatListScreen.texts';
import type { ChatMember } from './chatRecords';
import { PersonAvatar } from './RoomAvatar';
import { presenceText } from './words';

interface Props {
  person: Pick<ChatMember, 'name' | 'photo' | 'role' | 'online' | 'last_seen'> & Partial<ChatMember>;
  /** Whether the row is chosen, where several can be. */
  pressed?: boolean;
  end?: ComponentChildren;
  onClick: (() => unknown) | undefined;
}

export const roleText = (role: string): string =>
  role.includes('admin') ? chatListText('support') : textOf(wordsOfRole(role));

/** Somebody in a list: who they are to the member, and whether they are there. */
export const PersonRow = observer(({ person, pressed, end, onClick }: Props) => {
  const { name, photo, role, last_seen, is_my_sponsor } = person;
  const online = person.online && apiClient.reachable;
  const about = [is_my_sponsor ? chatListText('sponsor') : roleText(role), presenceText(online, last_seen)];
  return (
    <PersonLine
      avatar={<PersonAvatar name={name} photo={photo} online={online} />}
      name={name}
      about={about.filter(Boolean).join(' · ')}
      online={online}
      pressed={pressed}
      end={end}
      onClick={onClick}
    />
  );
});
