/*
 * Keeps what a host types in the studio and turns it into posts to the room: polls, pins, the call
 * to action, and moving people on and off the stage. These posts go through runHostAction and from
 * there through the room's own runLiveAction, so the panel holds no second copy of the room. The
 * fields for the pin and the call to action are filled from the session once, at opening, and what
 * the server tells later does not overwrite the typing.
 */
import type { Json } from '../../../../common/json';
import { serverRootUrl } from '../../../core/api';
import { ask } from '../../../core/ask';
import type { Page } from '../../../core/page';
import { showFloatingSnack } from '../../../core/snack';
import { copyText } from '../../../platform/sharing';
import { liveText } from '../live.texts';
import { type LivePerson, postLiveRoom } from '../liveSessions';
import type { LiveRoomScreenState } from './LiveRoomScreen.state';
import type { PinKind } from './pinKinds';

/** Two polls that need no typing. */
export const pollTemplates = [
  { question: 'ቢዝነስ መጀመር ይፈልጋሉ?', options: ['አዎ 🔥', 'ገና እያሰብኩ ነው', 'ጥያቄ አለኝ'] },
  { question: 'ዛሬ ምን ተማሩ?', options: ['በጣም ብዙ 💎', 'የተወሰነ', 'ተጨማሪ ይፈልጋል'] },
];

export type HostTab = 'hands' | 'people' | 'poll' | 'pin' | 'stats';

/** The host's studio. It shows the room as the server last told it, and keeps only what is being typed. */
export class LiveHostPanelState {
  tab: HostTab;
  question = '';
  options = ['', ''];
  pinKind: PinKind = 'link';
  pinTitle = '';
  pinLink = '';
  callToAction = '';

  constructor(readonly page: Page<{ room: LiveRoomScreenState }>) {
    const { pinned, cta = '' } = page.props.room.roomState?.session ?? {};
    // Must agree with the tabs that the panel shows, which leave out the hands where there is no
    // stage.
    this.tab = this.hasStage ? 'hands' : 'people';
    this.callToAction = cta;
    if (pinned) Object.assign(this, { pinKind: pinned.kind || 'link', pinTitle: pinned.title, pinLink: pinned.url });
  }

  /** On YouTube nobody but the host is seen or heard. */
  get hasStage(): boolean {
    // While the room's state has not come yet, this is true, so a stage is assumed.
    return !this.page.props.room.roomState?.session.onYoutube;
  }

  /**
   * The note in done appears only if the action was accepted and the panel is still open; without
   * one, success stays silent.
   */
  private async runHostAction(action: Parameters<typeof postLiveRoom>[1], more: Json, done = ''): Promise<void> {
    const { room } = this.page.props;
    const accepted = await room.runLiveAction(postLiveRoom(room.page.props.sessionId, action, more));
    if (accepted && done && this.page.shown) showFloatingSnack(done);
  }

  setOnStage({ id }: LivePerson, on: boolean): Promise<void> {
    return this.runHostAction('stage', { participant_id: id, on });
  }
  /** Nobody comes back from that. */
  async kick({ id, name }: LivePerson): Promise<void> {
    const kick = liveText('kick');
    if (await ask({ title: kick, text: name, no: '✕', yes: kick }))
      await this.runHostAction('kick', { participant_id: id });
  }

  addPollOption(): void {
    this.options.push('');
  }
  applyPollTemplate({ question, options }: (typeof pollTemplates)[number]): void {
    this.question = question;
    // Fills from the front and keeps the fields beyond the template: three answers over five
    // fields leave the fourth and fifth as they were.
    this.options = [...options, ...this.options.slice(options.length)];
  }
  publishPoll(): Promise<void> {
    // Empty fields are left out: 'Yes ', '' and 'No' go out as 'Yes' and 'No'.
    const options = this.options.map((option) => option.trim()).filter(Boolean);
    return this.runHostAction('poll_create', { question: this.question.trim(), options }, '✓');
  }
  closePoll(): Promise<void> {
    return this.runHostAction('poll_close', {});
  }

  choosePinKind(kind: PinKind): void {
    this.pinKind = kind;
    // Fills in only an empty link, so one that was typed stays when the kind changes.
    if (kind === 'join') this.pinLink ||= this.page.props.room.inviteLink;
    if (kind === 'profile') this.pinLink ||= `${serverRootUrl()}/u/`;
  }
  /**
   * The pattern takes up no letters, only the place before a name with a dot that is followed by a
   * slash or the end. A link with a scheme stays as it is, because its colon stops the match, and
   * so does an empty one.
   */
  publishPin(): Promise<void> {
    // "example.org/book" is what people write.
    const url = this.pinLink.trim().replace(/^(?=[\w-]+(\.[\w-]+)+(\/|$))/, 'https://');
    const pinned = { kind: this.pinKind, title: this.pinTitle.trim(), url };
    return this.runHostAction('pin', { pinned }, '✓');
  }
  unpin(): Promise<void> {
    return this.runHostAction('pin', { pinned: null });
  }
  /**
   * The text goes along when hiding too, but only showing is confirmed with a note.
   */
  showCallToAction(on: boolean): Promise<void> {
    return this.runHostAction('cta', { on, text: this.callToAction.trim() }, on ? '✓' : '');
  }

  async copyRoomInviteLink(): Promise<void> {
    const { inviteLink } = this.page.props.room;
    // If copying fails, the link itself is shown, so that it can still be passed on by hand.
    showFloatingSnack((await copyText(inviteLink)) ? liveText('copied') : inviteLink);
  }
}
