import type { Json } from '../../../common/json';
import { groupFields } from '../../../common/messenger/group';
import { Form, trimmed } from '../../core/Form';
import { type Page, screen } from '../../core/page';
import { saveOrShow } from '../../core/showMissing';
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
  nameError = '';
  readonly form = new Form(
    'new_group',
    { title: '', description: '', adminsOnly: false },
    ({ adminsOnly, ...texts }) => ({ ...trimmed(texts), post_policy: adminsOnly ? 'admins' : 'all' }),
  );

  constructor(readonly page: Page<{ members: number[] }, { room: ChatRoom | undefined }>) {}

  start() {
    this.form.keepOn(this.page);
  }

  async submitNewGroup(): Promise<void> {
    this.nameError = this.form.fields.title.trim().length < 2 ? groupText('name_short') : '';
    if (this.nameError) return;
    let room: ChatRoom | undefined;
    let left: Json[] = [];
    const isMade = await this.form.saving.run(async () => {
      const { group, skipped } = await this.form.add((fields) =>
        postGroupAction('create', { ...fields, member_ids: this.page.props.members }),
      );
      left = skipped;
      room = group && (await fetchRoom(group.id).catch(() => undefined)); // it is made: the list of chats has it
    });
    if (!isMade) return;
    await showSkippedMembers(left);
    this.page.close({ room });
  }
}

export default screen(
  NewGroupScreenState,
  ({
    state,
    state: {
      form: { fields, saving },
    },
  }) => (
    <PageFrame
      title={groupText('new_group')}
      foot={
        <Button
          kind="primary"
          busy={saving.busy}
          style={{ width: '100%' }}
          onClick={() => void saveOrShow(state.submitNewGroup)}
        >
          {groupText('create')}
        </Button>
      }
    >
      <div class={css.face}>
        <GroupAvatar title={fields.title || 'G'} size={86} />
      </div>
      <Field
        label={groupText('g_name')}
        {...typedIn(fields, 'title')}
        maxLength={groupFields.title.longest}
        error={state.nameError}
      />
      <Field
        label={groupText('g_desc')}
        {...typedIn(fields, 'description')}
        maxLength={groupFields.description.longest}
        lines={3}
      />
      <div class={look.card}>
        <GoldSwitchTile
          title={groupText('admins_only')}
          text={groupText('admins_only_h')}
          {...switchedIn(fields, 'adminsOnly')}
        />
      </div>
      <p class={look.soft}>👥 {groupText('members', { n: state.page.props.members.length + 1 })}</p>
      <SavingNote saving={saving} />
    </PageFrame>
  ),
);
