import type { Json } from '../../../common/json';
import { ask } from '../../core/ask';
import { choosePicture } from '../../core/choosePicture';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { share } from '../../core/share';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { apiPostFile } from '../../core/uploads';
import { copyText } from '../../platform/sharing';
import { showActions } from '../../ui/ChoiceRows';
import type { GroupInfo, GroupMember } from '../chatRecords';
import { closeGroup, fetchGroupInfo, leaveGroup, postGroupAction } from '../messengerApi';
import { choosePhotoAction, editGroupDetails, memberActions } from './groupSheets';
import { groupText } from './groups.texts';
import { showSkippedMembers } from './skipped';

const photoPath = '/v1/messenger/group_photo.php';

export class GroupInfoScreenState {
  static readonly replaced = ['group'] as const;
  group: GroupInfo | undefined = undefined;
  /** How many changes are on their way. */
  working = 0;
  readonly loading: Loading;

  constructor(readonly page: Page<{ roomId: number }, 'left'>) {
    this.loading = new Loading(page);
  }
  get id(): number {
    return this.page.props.roomId;
  }

  start(): Promise<void> {
    onSeenAgain(this.page, this.load);
    // Somebody else may change roles and members meanwhile.
    const timer = setInterval(() => {
      if (!this.working && !this.loading.busy && !this.page.covered && !globalThis.document?.hidden) void this.load();
    }, 10_000);
    this.page.onClose(() => clearInterval(timer));
    return this.load();
  }
  async load(): Promise<void> {
    await this.loading.run(
      () => fetchGroupInfo(this.id),
      (group) => {
        this.group = group;
      },
    );
  }

  /** Tells of a failure; true when it is done. */
  private async work(change: () => Promise<unknown>): Promise<boolean> {
    this.working++;
    try {
      await change();
      return true;
    } catch (error) {
      showFailure(messageOf(error));
      return false;
    } finally {
      this.working--;
    }
  }
  private async run(action: Parameters<typeof postGroupAction>[0], values: Json, done = groupText('done')) {
    let skipped: Json[] = [];
    const isDone = await this.work(async () => {
      const answer = await postGroupAction(action, { id: this.id, ...values });
      this.group = answer.group ?? this.group;
      skipped = answer.skipped;
    });
    if (!isDone || !this.page.shown) return;
    if (done) showFloatingSnack(done);
    await showSkippedMembers(skipped);
  }

  async editDetails(): Promise<void> {
    const changed = this.group && (await editGroupDetails(this.group));
    if (changed) this.group = changed;
  }
  async changePostPolicy(post_policy: string): Promise<void> {
    if (post_policy !== this.group?.post_policy) await this.run('update', { post_policy });
  }

  makeLink(): Promise<void> {
    return this.run('invite_link', {}, '');
  }
  async copyLink(): Promise<void> {
    if (await copyText(this.group?.invite_url ?? '')) showFloatingSnack(groupText('copied'));
  }
  async shareLink(): Promise<void> {
    if (this.group) await share(`👥 ${this.group.title}\n${this.group.invite_url}`);
  }
  async resetLink(): Promise<void> {
    if (await this.isMeant(groupText('reset'), groupText('reset_q'))) await this.run('invite_link', { reset: true });
  }

  async openAddMembers(): Promise<void> {
    const leaveOut = this.group?.members.map(({ id }) => id) ?? [];
    const user_ids = await navigator.push('messenger/AddMembersScreen', { label: groupText('add'), leaveOut });
    if (user_ids?.length) await this.run('add', { user_ids });
  }

  /** What the member may do with this one; the server has the last word. */
  async showMemberActions(member: GroupMember): Promise<void> {
    const action = this.group && (await showActions(member.name, memberActions(this.group, member)));
    if (action === 'role')
      await this.run('set_role', { user_id: member.id, role: member.group_role === 'admin' ? 'member' : 'admin' });
    if (action === 'remove' && (await this.isMeant(`${groupText('remove')}: ${member.name}?`)))
      await this.run('remove', { user_id: member.id });
  }

  async changePhoto(): Promise<void> {
    const how = this.group && (await choosePhotoAction(this.group));
    if (!how) return;
    const photo =
      how === 'remove'
        ? undefined
        : await choosePicture({ width: 800, height: 800, quality: 85, camera: how === 'camera' });
    if (how === 'remove' || photo) await this.sendPhoto(photo);
  }
  /** Without a photo the group has none any more. */
  async sendPhoto(photo?: File): Promise<void> {
    const isDone = await this.work(async () => {
      await apiPostFile(photoPath, { id: this.id, ...(photo ? { photo } : { remove: true }) });
      await this.load();
    });
    if (isDone) showFloatingSnack(groupText('photo_ok'));
  }

  async leave(): Promise<void> {
    const passesOn = this.group?.my_role === 'owner' && this.group.members.length > 1;
    if (await this.isMeant(groupText('leave_q'), passesOn ? groupText('leave_owner') : undefined, groupText('leave')))
      await this.goBy(leaveGroup);
  }
  async close(): Promise<void> {
    if (await this.isMeant(groupText('close_q'), undefined, groupText('close'))) await this.goBy(closeGroup);
  }
  /** The conversation below closes too. Who is no longer in it, as after leaving on another phone, has left. */
  private async goBy(end: (id: number) => Promise<unknown>): Promise<void> {
    if (await this.work(() => unlessGone(end(this.id)))) this.page.close('left');
  }

  private isMeant(title: string, text?: string, yes = groupText('ok')) {
    return ask({ title, text, no: groupText('cancel'), yes });
  }
}
