import AddModerator from '~icons/ic/round-add-moderator';
import Delete from '~icons/ic/round-delete-outline';
import PersonRemove from '~icons/ic/round-person-remove';
import Camera from '~icons/ic/round-photo-camera';
import Gallery from '~icons/ic/round-photo-library';
import RemoveModerator from '~icons/ic/round-remove-moderator';
import { toText } from '../../../common/json';
import { groupFields } from '../../../common/messenger/group';
import { apiClient } from '../../core/api';
import { Edit } from '../../core/Edit';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { block, type Page } from '../../core/page';
import { staysUnsaved } from '../../core/staysUnsaved';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { Button } from '../../ui/Button';
import { type Choice, showActions } from '../../ui/ChoiceRows';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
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

class DetailsState {
  title: string;
  description: string;
  error = '';
  readonly saving = new Saving();
  private readonly edit: Edit;
  constructor(readonly page: Page<{ group: GroupInfo; changed: (group?: GroupInfo) => void }>) {
    ({ title: this.title, description: this.description } = page.props.group);
    this.edit = new Edit(() => ({ title: this.title.trim(), description: this.description.trim() }));
  }
  start(): void {
    const dialog = navigator.layers.at(-1)?.page;
    if (dialog) dialog.beforeBack = () => staysWhileSaving(this.saving) || staysUnsaved(dialog, this.edit.isChanged);
  }
  /** What was typed stays until the server has it. */
  async save(): Promise<void> {
    const { group, changed } = this.page.props;
    this.error = this.title.trim().length < 2 ? groupText('name_short') : '';
    if (this.error) return;
    let after: GroupInfo | undefined;
    const isSaved = await this.saving.run(async () => {
      after = (await this.edit.send((changes) => postGroupAction('update', { ...changes, id: group.id }))).group;
    });
    if (isSaved) changed(after);
  }
}

const Details = block(DetailsState, ({ state }) => (
  <form
    class={look.dialog}
    onSubmit={(event) => {
      event.preventDefault();
      void state.save();
    }}
  >
    <h2>{groupText('edit')}</h2>
    <Field
      label={groupText('g_name')}
      value={state.title}
      onText={(text) => (state.title = text)}
      maxLength={groupFields.title.longest}
      error={state.error || toText(state.saving.errors.title)}
    />
    <Field
      label={groupText('g_desc')}
      value={state.description}
      onText={(text) => (state.description = text)}
      maxLength={groupFields.description.longest}
      lines={3}
      error={toText(state.saving.errors.description)}
    />
    {!Object.keys(state.saving.errors).length && <ErrorNote>{state.saving.error}</ErrorNote>}
    <div class={look.answers}>
      <Button onClick={() => history.back()}>{groupText('cancel')}</Button>
      <Button kind="primary" type="submit" busy={state.saving.busy}>
        {groupText('save')}
      </Button>
    </div>
  </form>
));

/** The group as it is after its name or description was changed. */
export const editGroupDetails = (group: GroupInfo): Promise<GroupInfo | undefined> =>
  navigator.dialog<GroupInfo>(groupText('edit'), (close) => <Details group={group} changed={close} />);
