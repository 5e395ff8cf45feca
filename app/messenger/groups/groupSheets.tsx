import { observable } from 'mobx';
import AddModerator from '~icons/ic/round-add-moderator';
import Delete from '~icons/ic/round-delete-outline';
import PersonRemove from '~icons/ic/round-person-remove';
import Camera from '~icons/ic/round-photo-camera';
import Gallery from '~icons/ic/round-photo-library';
import RemoveModerator from '~icons/ic/round-remove-moderator';
import { groupFields } from '../../../common/messenger/group';
import { apiClient } from '../../core/api';
import { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { type Choice, showActions } from '../../ui/ChoiceRows';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import type { GroupInfo, GroupMember } from '../chatRecords';
import { postGroupAction } from '../messengerApi';
import { groupText } from './groups.texts';

/** What the member may do with another one of the group: often nothing. */
export function memberActions(group: GroupInfo, member: GroupMember): Choice<'role' | 'remove'>[] {
  if (!group.is_admin || member.id === apiClient.currentUser?.id || member.group_role === 'owner') return [];
  const isOwner = group.my_role === 'owner';
  const isAdmin = member.group_role === 'admin';
  const choices: Choice<'role' | 'remove'>[] = [];
  if (isOwner)
    choices.push({
      key: 'role',
      icon: isAdmin ? RemoveModerator : AddModerator,
      label: groupText(isAdmin ? 'remove_admin' : 'make_admin'),
    });
  if (isOwner || !isAdmin)
    choices.push({ key: 'remove', icon: PersonRemove, label: groupText('remove'), danger: true });
  return choices;
}

export const choosePhotoAction = ({ photo }: GroupInfo): Promise<'gallery' | 'camera' | 'remove' | undefined> =>
  showActions(groupText('photo'), [
    { key: 'gallery', icon: Gallery, label: groupText('photo_pick') },
    { key: 'camera', icon: Camera, label: groupText('photo_cam') },
    ...(photo ? [{ key: 'remove' as const, icon: Delete, label: groupText('photo_del'), danger: true }] : []),
  ]);

interface DetailsProps {
  draft: { title: string; description: string };
  edit: Edit;
  id: number;
  save: () => Promise<unknown>;
  close: (saved: true) => void;
}

const Details = observer(({ draft, edit, id, save, close }: DetailsProps) => (
  <div class={look.dialog}>
    <h2>{groupText('edit')}</h2>
    <Field
      label={groupText('g_name')}
      value={draft.title}
      onText={(text) => (draft.title = text)}
      maxLength={groupFields.title.longest}
    />
    <Field
      label={groupText('g_desc')}
      value={draft.description}
      onText={(text) => (draft.description = text)}
      maxLength={groupFields.description.longest}
      lines={3}
    />
    <SaveRow label={groupText('save')} draft={draft} keptAs={`group_${id}`} edit={edit} save={save} close={close} />
  </div>
));

/** The group as it is after its name or description was changed. */
export async function editGroupDetails({ id, title, description }: GroupInfo): Promise<GroupInfo | undefined> {
  const draft = observable({ title, description });
  const edit = new Edit(() => ({ title: draft.title.trim(), description: draft.description.trim() }));
  let after: GroupInfo | undefined;
  const save = async () => {
    after = (await edit.send((changes) => postGroupAction('update', { ...changes, id }))).group;
  };
  await navigator.dialog<true>(groupText('edit'), (close) => (
    <Details draft={draft} edit={edit} id={id} save={save} close={close} />
  ));
  return after;
}
