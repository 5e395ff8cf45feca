import { reaction, when } from 'mobx';
import { type Json, toText } from '../../../../common/json';
import * as shared from '../../../../common/sharedWords';
import { apiClient, apiGet } from '../../../core/api';
import { ask } from '../../../core/ask';
import { textOf } from '../../../core/language';
import { Loading, messageOf, Saving } from '../../../core/loading';
import type { Page } from '../../../core/page';
import { share } from '../../../core/share';
import { showFailure, showFloatingSnack } from '../../../core/snack';
import { keepScreenAwake } from '../../../platform/display';
import { type MediaPerson, MediaRoom } from '../../../platform/mediaRoom';
import { vibrate } from '../../../platform/sounds';
import { Line } from '../../../ui/Line';
import { type Device, switchDevice } from '../../switchDevice';
import { liveText } from '../live.texts';
import {
  type LiveMessage,
  type LivePoll,
  type LiveRoomState,
  type LiveTokenAnswer,
  postLiveRoom,
  postSessionEnd,
  postSessionStart,
  readLiveJoin,
  readLiveState,
  readLiveToken,
} from '../liveSessions';

const devices: readonly Device[] = ['microphone', 'camera'];

interface FloatingReaction {
  key: number;
  emoji: string;
  /** Where it rises, as a part of the way across. */
  place: number;
}

/** One live room. The server says how it stands, every three seconds, and so when there are sound and picture. */
export class LiveRoomScreenState {
  static readonly replaced = ['roomState', 'messages', 'floatingReactions'] as const;

  /** As last read; nothing before the room has been entered. */
  roomState: LiveRoomState | undefined = undefined;
  /** The newest ones, of chat and notices. */
  messages: LiveMessage[] = [];
  floatingReactions: FloatingReaction[] = [];
  isHost = false;
  /** The own link for guests; empty where none may come. */
  inviteLink = '';
  chatVisible = true;
  media: MediaRoom | undefined = undefined;
  connecting = false;
  /** The others are heard, not seen. */
  dataSaver = false;
  readonly joining: Loading;
  readonly starting = new Saving();
  readonly chat = new Line((text, client_id) => this.sendLiveChat({ text, client_id }));

  private hasMedia = false;
  /** The month's free minutes are used up. */
  private quotaFull = false;
  private mediaError = '';
  /** What this member sends on stage, also after a lost connection; nothing for who has not taken the stage. */
  private sends: Record<Device, boolean> | undefined = undefined;
  private hadWrongRight = false;
  private polling = false;
  private answers = 0;
  private lastMessageId = 0;
  private reactions = 0;

  constructor(readonly page: Page<{ sessionId: number }>) {
    this.joining = new Loading(page);
  }

  async start(): Promise<void> {
    this.page.onClose(keepScreenAwake());
    this.page.onClose(this.leaveLiveMedia);
    this.page.onClose(
      reaction(
        () => this.media?.onHold,
        (inCall) => {
          if (inCall && this.sends) this.sends = { microphone: false, camera: false };
        },
      ),
    );
    // No badge leads back to what is over.
    this.page.onClose(
      when(
        () => this.page.covered && (this.ended || this.joining.error !== ''),
        () => this.closePage(this.joining.error || liveText('ended')),
      ),
    );
    await this.joinLiveRoom();
  }

  async joinLiveRoom(): Promise<void> {
    const join = async () => readLiveJoin(await postLiveRoom(this.page.props.sessionId, 'join'));
    await this.joining.run(join, ({ state, isHost, inviteLink, hasMedia, ...access }) => {
      Object.assign(this, { isHost, inviteLink, hasMedia });
      if (access.token) void this.connectLiveRoom(async () => access);
      if (state) this.applyLiveState(state);
      const timer = setInterval(() => this.polling || this.ended || void this.refreshLiveState(), 3000);
      this.page.onClose(() => clearInterval(timer));
    });
  }

  /** One after the other: messages would come twice, and an answer that is under way knows nothing of what was just done. */
  async refreshLiveState(): Promise<void> {
    while (this.polling) await when(() => !this.polling);
    if (!this.page.shown) return;
    this.polling = true;
    const query = {
      action: 'state',
      session_id: this.page.props.sessionId,
      since: this.lastMessageId,
      rtc: this.isConnected ? 1 : undefined,
    };
    const state = await apiGet('/v1/live/room.php', query).catch(() => undefined); // the next one asks again
    this.polling = false;
    if (!state || !this.page.shown) return;
    this.applyLiveState(readLiveState(state));
    // While the server does not answer either, the member's own network is away. Gaps of a few seconds are usual.
    if (++this.answers % 2) void this.media?.listen();
  }

  private applyLiveState(state: LiveRoomState): void {
    const before = this.roomState?.session.status;
    const { session, me, messages } = state;
    this.lastMessageId = Math.max(this.lastMessageId, ...messages.map(({ id }) => id));
    for (const { type, emoji } of messages) if (type === 'reaction') this.floatReaction(emoji);
    const lines = messages.filter(({ type }) => type !== 'reaction');
    if (lines.length) this.messages = [...this.messages, ...lines].slice(-120);
    this.roomState = state;
    if (!me.canPublish) this.sends = undefined;
    if (me.kicked) this.closePage(liveText('kicked'));
    else if (this.ended) this.leaveLiveMedia();
    else this.followMedia(state);
    if (before === 'scheduled' && session.status === 'live' && !this.isHost) vibrate();
  }

  private followMedia({ session, me }: LiveRoomState): void {
    const { media } = this;
    if (session.onYoutube || !this.hasMedia || this.quotaFull || this.connecting) return;
    // A word that was taken back reaches the connection by itself; should it not have, a new one knows of it.
    const isWrong = media?.state === 'connected' && media.mayPublish && !me.canPublish;
    const isMissing = !media && (session.status === 'live' || this.isHost);
    if (isMissing || (isWrong && this.hadWrongRight)) void this.requestLiveToken();
    this.hadWrongRight = isWrong;
  }

  private requestLiveToken(): Promise<void> {
    return this.connectLiveRoom(async () => readLiveToken(await postLiveRoom(this.page.props.sessionId, 'token')));
  }

  private async connectLiveRoom(access: () => Promise<LiveTokenAnswer>): Promise<void> {
    if (this.connecting) return;
    this.connecting = true;
    const media = new MediaRoom({ onEnd: (why) => media === this.media && this.onMediaEnd(why) });
    media.setSoundOnly(this.dataSaver);
    try {
      const { quotaFull, url, token, canPublish } = await access();
      this.quotaFull = quotaFull;
      if (!token || !this.page.shown || this.ended) return;
      this.leaveLiveMedia();
      this.media = media;
      await media.connect(url, token, 'live');
      if (media !== this.media) return;
      this.mediaError = '';
      if (canPublish && (this.isHost || this.roomState?.session.type !== 'Broadcast'))
        this.sends ??= { microphone: true, camera: true };
      void this.sendAgain(media);
    } catch (error) {
      if (media === this.media) this.leaveLiveMedia();
      this.mediaError = messageOf(error);
    } finally {
      this.connecting = false;
    }
  }

  private onMediaEnd(why: 'lost' | 'elsewhere' | 'removed'): void {
    this.media = undefined;
    if (why === 'elsewhere') this.closePage(liveText('elsewhere'));
    else void this.refreshLiveState(); // which tells why, and connects anew where that is right
  }

  leaveLiveMedia(): void {
    this.media?.disconnect();
    this.media = undefined;
  }

  private closePage(reason: string): void {
    showFloatingSnack(reason);
    this.page.close();
  }

  get ended(): boolean {
    return ['ended', 'cancelled'].includes(this.roomState?.session.status ?? '');
  }
  /** True from when the others can be heard, also through a short break. */
  get isConnected(): boolean {
    return ['connected', 'reconnecting'].includes(this.media?.state ?? '');
  }
  /** May switch on microphone and camera. */
  get publishing(): boolean {
    return this.sends !== undefined && this.isConnected && this.media?.mayPublish === true;
  }
  /** The host has given the word, and this member has not taken it yet. */
  get isInvited(): boolean {
    return this.isConnected && this.roomState?.me.canPublish === true && !this.publishing && !this.isHost;
  }

  /** Whoever can be seen or heard, the host first. */
  get onStage(): MediaPerson[] {
    const { me, others = [] } = this.media ?? {};
    const people = [...(me ? [me] : []), ...others].filter((person) => person.sends);
    return people.sort((one, other) => Number(this.isHostOf(other)) - Number(this.isHostOf(one))).slice(0, 9);
  }
  isHostOf({ identity }: MediaPerson): boolean {
    return identity === `u${this.roomState?.session.hostId}`;
  }

  /** The host's connection has broken, or their app is closed. */
  private get isHostLost(): boolean {
    return !this.media?.others.some((person) => this.isHostOf(person) && !person.lost);
  }
  /** The live goes on without its host. One who is in a call is still connected, and nobody is seen or heard. */
  get isHostAway(): boolean {
    const { status, onYoutube } = this.roomState?.session ?? {};
    const isOn = !this.isHost && status === 'live' && !onYoutube && this.media?.state === 'connected';
    return isOn && (this.isHostLost || !this.onStage.length);
  }

  /** What is said on the stage while nobody is to be seen there. */
  get stageText(): string {
    const { session } = this.roomState ?? {};
    if (!session || this.ended || (this.isHost && session.status === 'scheduled')) return '';
    if (session.status === 'scheduled') return liveText('waiting');
    if (session.onYoutube) return '▶️ YouTube';
    if (this.isHostAway) return liveText(this.isHostLost ? 'host_away' : 'away');
    if (this.isConnected) return `🎙 ${session.hostName}`;
    if (this.quotaFull) return `⏱ ${liveText('quota')} — 100%`;
    if (!this.hasMedia) return liveText('no_lk');
    return this.mediaError ? `⚠️ ${this.mediaError}` : '…';
  }

  /** Microphone and camera stay off until they are switched on. */
  async takeStage(): Promise<void> {
    this.sends = { microphone: false, camera: false };
    if (!this.media?.mayPublish) await this.requestLiveToken();
  }

  /** One after the other, as the phone asks whether the app may use them. */
  private async sendAgain(media: MediaRoom): Promise<void> {
    for (const device of devices) if (this.sends?.[device]) await this.send(media, device, true);
  }
  private async send(media: MediaRoom, device: Device, on: boolean): Promise<void> {
    if (this.sends) this.sends[device] = on;
    await switchDevice(media, device, on);
  }
  async toggle(device: Device): Promise<void> {
    if (this.media) await this.send(this.media, device, !this.media.me?.[device]);
  }

  setDataSaver(on: boolean): void {
    this.dataSaver = on;
    this.media?.setSoundOnly(on);
    showFloatingSnack(on ? liveText('saver') : '🎥');
  }

  /** Does something in the room, which then shows it. False when the server refuses, and says why. */
  async runLiveAction(call: Promise<unknown>): Promise<boolean> {
    try {
      await call;
    } catch (error) {
      if (this.page.shown) showFailure(messageOf(error));
      return false;
    }
    await this.refreshLiveState();
    return this.page.shown;
  }

  private floatReaction(emoji: string): void {
    if (!emoji) return;
    const reaction = { key: ++this.reactions, emoji, place: 0.15 + 0.6 * Math.random() };
    this.floatingReactions = [...this.floatingReactions, reaction].slice(-25);
    setTimeout(() => (this.floatingReactions = this.floatingReactions.filter((each) => each !== reaction)), 3200);
  }
  sendLiveReaction(emoji: string): void {
    this.floatReaction(emoji);
    postLiveRoom(this.page.props.sessionId, 'react', { emoji }).catch(() => {});
  }

  private async sendLiveChat(line: Json): Promise<void> {
    await postLiveRoom(this.page.props.sessionId, 'chat', line);
    void this.refreshLiveState();
  }

  async toggleLiveHand(): Promise<void> {
    const up = !this.roomState?.me.hand;
    const done = await this.runLiveAction(postLiveRoom(this.page.props.sessionId, 'hand', { up }));
    if (done && up) showFloatingSnack(liveText('hand_up'));
  }

  async sendLiveInterest(): Promise<void> {
    let thanks = '';
    const post = async () => {
      thanks = toText((await postLiveRoom(this.page.props.sessionId, 'interest')).message);
    };
    if (await this.runLiveAction(post())) showFloatingSnack(thanks || '✅');
  }

  voteLivePoll({ id }: LivePoll, option: number): Promise<boolean> {
    return this.runLiveAction(postLiveRoom(this.page.props.sessionId, 'poll_vote', { poll_id: id, option }));
  }

  async startLiveSession(): Promise<void> {
    await this.starting.run(() => this.runLiveAction(postSessionStart(this.page.props.sessionId)));
  }

  async endLiveSession(): Promise<void> {
    const end = liveText('end');
    const isMeant = await ask({ title: end, text: liveText('end_q'), no: '✕', yes: end });
    if (isMeant && (await this.runLiveAction(postSessionEnd(this.page.props.sessionId)))) this.page.close();
  }

  /** Whoever is invited reads it. */
  shareInvitation(): Promise<void> {
    const invitation = textOf(shared.invitesYou, { name: apiClient.currentUser?.full_name ?? '' });
    return share(`🔴 ${this.roomState?.session.topic}\n${invitation}\n${this.inviteLink}`);
  }
}
