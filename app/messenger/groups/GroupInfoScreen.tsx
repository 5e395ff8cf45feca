import DeleteForever from '~icons/ic/round-delete-forever';
import Edit from '~icons/ic/round-edit';
import Logout from '~icons/ic/round-logout';
import PersonAdd from '~icons/ic/round-person-add';
import Camera from '~icons/ic/round-photo-camera';
import { apiClient } from '../../core/api';
import navigatorLook from '../../core/navigator.module.css';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SelectField } from '../../ui/SelectField';
import { progress } from '../../ui/Spinner';
import { type GroupInfo, type GroupMember, previewOf } from '../chatRecords';
import { quoteOf } from '../conversation/MessageRow';
import { PersonRow } from '../PersonRow';
import { GroupAvatar } from '../RoomAvatar';
import { GroupInfoScreenState } from './GroupInfoScreen.state';
import { memberActions } from './groupSheets';
import css from './groups.module.css';
import { groupText } from './groups.texts';

interface Props {
  state: GroupInfoScreenState;
  group: GroupInfo;
}

const Face = ({ state, group }: Props) => {
  const face = <GroupAvatar title={group.title} photo={group.photo} size={96} />;
  if (!group.is_admin) return <div class={css.face}>{face}</div>;
  return (
    <button
      type="button"
      class={`${css.face} ${css.photo}`}
      aria-label={groupText('photo')}
      onClick={() => void state.changePhoto()}
    >
      {face}
      <Camera />
    </button>
  );
};

const InviteLink = observer(({ state, group }: Props) => (
  <div class={`${look.card} ${look.column}`}>
    <b>{groupText('invite')}</b>
    {group.invite_url && <span class={css.link}>{group.invite_url}</span>}
    <small class={look.soft}>{groupText('invite_h')}</small>
    <div class={css.buttons}>
      {group.invite_url ? (
        <>
          <Button onClick={() => void state.copyLink()}>{groupText('copy')}</Button>
          <Button onClick={() => void state.shareLink()}>{groupText('share')}</Button>
          <Button onClick={() => void state.resetLink()}>{groupText('reset')}</Button>
        </>
      ) : (
        <Button kind="outline" onClick={() => void state.makeLink()}>
          {groupText('make_link')}
        </Button>
      )}
    </div>
  </div>
));

const Head = observer(({ state, group }: Props) => (
  <div class={css.head}>
    <div class={css.title}>
      <Face state={state} group={group} />
      <h2>{group.title}</h2>
      <small class={look.soft}>
        {groupText('members', { n: group.member_count })}
        {group.online_count > 0 && ` · ${groupText('online', { n: group.online_count })}`}
      </small>
      {group.description && <p>{group.description}</p>}
    </div>
    {group.pinned && (
      <div class={css.pinned}>
        <b>{groupText('pinned')}</b>
        <p class={look.lines}>{quoteOf(previewOf(group.pinned))}</p>
      </div>
    )}
    {group.is_admin && (
      <>
        <SelectField
          label={groupText('policy')}
          options={[
            ['all', groupText('all_write')],
            ['admins', groupText('admin_write')],
          ]}
          value={group.post_policy}
          onValue={state.changePostPolicy}
        />
        <InviteLink state={state} group={group} />
        <button type="button" class={css.add} onClick={() => void state.openAddMembers()}>
          <PersonAdd />
          {groupText('add')}
        </button>
      </>
    )}
  </div>
));

const Member = ({ state, group, member }: Props & { member: GroupMember }) => {
  const { id, name, group_role } = member;
  const isMe = id === apiClient.currentUser?.id;
  return (
    <PersonRow
      person={{ ...member, name: isMe ? `${name} (${groupText('you')})` : name }}
      end={(group_role === 'owner' || group_role === 'admin') && <span class={css.role}>{groupText(group_role)}</span>}
      onClick={memberActions(group, member).length ? () => state.showMemberActions(member) : undefined}
    />
  );
};

const Ends = ({ state, group }: Props) => (
  <div class={css.end}>
    <button type="button" onClick={() => void state.leave()}>
      <Logout />
      {groupText('leave')}
    </button>
    {group.my_role === 'owner' && (
      <button type="button" onClick={() => void state.close()}>
        <DeleteForever />
        {groupText('close')}
      </button>
    )}
  </div>
);

export default screen(GroupInfoScreenState, ({ state }) => {
  const { group } = state;
  return (
    <PageFrame
      title={groupText('info')}
      fills
      refresh={state.load}
      actions={
        group?.is_admin && (
          <button
            type="button"
            class={look.tool}
            aria-label={groupText('edit')}
            onClick={() => void state.editDetails()}
          >
            <Edit />
          </button>
        )
      }
    >
      {state.working > 0 && <div class={`${navigatorLook.opening} ${css.working}`} {...progress()} />}
      <LongList
        of={state.loading}
        retry={state.load}
        items={group ? [...group.members, undefined] : []}
        row={(member) =>
          member && group ? (
            <Member key={member.id} state={state} group={group} member={member} />
          ) : (
            group && <Ends key="ends" state={state} group={group} />
          )
        }
        top={group && <Head state={state} group={group} />}
        empty={null}
        isWhole
        chosenBy=""
      />
    </PageFrame>
  );
});
