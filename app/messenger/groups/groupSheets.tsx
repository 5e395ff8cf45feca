import AddModerator from '~icons/ic/round-add-moderator';
import Delete from '~icons/ic/round-delete-outline';
import PersonRemove from '~icons/ic/round-person-remove';
import Camera from '~icons/ic/round-photo-camera';
import Gallery from '~icons/ic/round-photo-library';
import RemoveModerator from '~icons/ic/round-remove-moderator';
import { groupFields } from '../../../common/messenger/group';
import { apiClient } from '../../core/api';
import { Form } from '../../core/Form';
import { type Choice, showActions } from '../../ui/ChoiceRows';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import { openForm } from '../../ui/openForm';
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

/** The group as it is after its name or description was changed. */
export async function editGroupDetails({ id, title, description }: GroupInfo): Promise<GroupInfo | undefined> {
  const form = new Form(`group_${id}`, { title, description });
  const answer = await openForm({
    title: groupText('edit'),
    isSmall: true,
    content: () => (
      <>
        <Field label={groupText('g_name')} {...typedIn(form.fields, 'title')} maxLength={groupFields.title.longest} />
        <Field
          label={groupText('g_desc')}
          {...typedIn(form.fields, 'description')}
          maxLength={groupFields.description.longest}
          lines={3}
        />
      </>
    ),
    label: groupText('save'),
    form,
    save: () => form.send((changes) => postGroupAction('update', { ...changes, id })),
  });
  return answer?.group;
}
