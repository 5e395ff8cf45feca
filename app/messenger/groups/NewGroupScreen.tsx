import type { Json } from '../../../common/json';
import { groupFields } from '../../../common/messenger/group';
import { Edit } from '../../core/Edit';
import { Saving } from '../../core/loading';
import { type Page, screen } from '../../core/page';
import { saveOrShow } from '../../core/showMissing';
import { staysUnsaved } from '../../core/staysUnsaved';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SavingNote } from '../../ui/SavingNote';
import type { ChatRoom } from '../chatRecords';
import { fetchRoom, postGroupAction } from '../messengerApi';
import { GroupAvatar } from '../RoomAvatar';
import css from './groups.module.css';
import { groupText } from './groups.texts';
import { showSkippedMembers } from './skipped';

class NewGroupScreenState {
  name = '';
  description = '';
  adminsOnly = false;
  nameError = '';
  readonly saving = new Saving();
  private readonly edit = new Edit(() => ({
    title: this.name.trim(),
    description: this.description.trim(),
    post_policy: this.adminsOnly ? 'admins' : 'all',
  }));

  constructor(readonly page: Page<{ members: number[] }, { room: ChatRoom | undefined }>) {
    page.beforeBack = () => staysUnsaved(page, this.edit.isChanged, this.saving);
  }

  async submitNewGroup(): Promise<void> {
    this.nameError = this.name.trim().length < 2 ? groupText('name_short') : '';
    if (this.nameError) return;
    let room: ChatRoom | undefined;
    let left: Json[] = [];
    const isMade = await this.saving.run(async () => {
      const { group, skipped } = await this.edit.add((fields) =>
        postGroupAction('create', { ...fields, member_ids: this.page.props.members }),
      );
      left = skipped;
      room = group && (await fetchRoom(group.id));
    });
    if (!isMade) return;
    await showSkippedMembers(left);
    this.page.close({ room });
  }
}

export default screen(NewGroupScreenState, ({ state }) => (
  <PageFrame
    title={groupText('new_group')}
    foot={
      <Button
        kind="primary"
        busy={state.saving.busy}
        style={{ width: '100%' }}
        onClick={() => void saveOrShow(state.submitNewGroup)}
      >
        {groupText('create')}
      </Button>
    }
  >
    <div class={css.face}>
      <GroupAvatar title={state.name || 'G'} size={86} />
    </div>
    <Field
      label={groupText('g_name')}
      {...typedIn(state, 'name')}
      maxLength={groupFields.title.longest}
      error={state.nameError}
    />
    <Field
      label={groupText('g_desc')}
      {...typedIn(state, 'description')}
      maxLength={groupFields.description.longest}
      lines={3}
    />
    <div class={look.card}>
      <GoldSwitchTile
        title={groupText('admins_only')}
        text={groupText('admins_only_h')}
        {...switchedIn(state, 'adminsOnly')}
      />
    </div>
    <p class={look.soft}>👥 {groupText('members', { n: state.page.props.members.length + 1 })}</p>
    <SavingNote saving={state.saving} />
  </PageFrame>
));
