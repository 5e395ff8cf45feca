import { reaction, when } from 'mobx';
import type { Json } from '../../../common/json';
import { ApiException } from '../../core/api';
import { ask } from '../../core/ask';
import { messageOf, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { keepScreenAwake } from '../../platform/display';
import { type MediaPerson, MediaRoom } from '../../platform/mediaRoom';
import { switchDevice } from '../switchDevice';
import { voiceRoomText } from './VoiceRoomScreen.texts';
import { idOf, postVoiceRoom, type Voice, type VoiceAction, type VoicePerson } from './voice';

export interface VoiceRoomArgs {
  roomId: number;
  /** Unknown where a notification leads here. */
  roomTitle?: string;
  /** Nobody talks in the group yet: this member begins. */
  start?: boolean;
  startTitle?: string;
}

/** The talk in a group. The server says who may speak, and is asked every few seconds. */
export class VoiceRoomScreenState {
  static readonly replaced = ['voice'] as const;

  /** Nothing until the server has let the member in. */
  voice: Voice | undefined = undefined;
  media: MediaRoom | undefined = undefined;
  joining = false;
  /** Why the member could not come in. */
  error = '';
  shareBusy = false;
  readonly acting = new Saving();

  private wasIn = false;
  private isOver = false;
  /** Counts what the member has done: an older answer doesn't know of it. */
  private acts = 0;
  private hasWrongRight = false;

  constructor(readonly page: Page<VoiceRoomArgs>) {}

  async start(): Promise<void> {
    const { page } = this;
    page.onClose(keepScreenAwake());
    // No badge leads back to where the member could not come in.
    page.onClose(when(() => page.covered && this.error !== '', page.close));
    const timer = setInterval(this.pingVoiceRoom, 5000);
    page.onClose(() => {
      clearInterval(timer);
      this.media?.disconnect(); // the microphone first, whatever the server answers
      if (this.voice && !this.isOver) this.tellLeft();
    });
    await this.joinVoiceRoom();
  }

  private tellLeft() {
    postVoiceRoom(this.page.props.roomId, 'leave').catch(() => {});
  }

  /** Also after a lost connection, and when the first try has failed: that which was to begin begins then. */
  async joinVoiceRoom(): Promise<void> {
    const { roomId, start, startTitle } = this.page.props;
    if (this.joining) return;
    this.joining = true;
    this.error = '';
    try {
      const begins = start && !this.wasIn;
      const more = begins && startTitle ? { title: startTitle } : {};
      const { voice, url, token } = await postVoiceRoom(roomId, begins ? 'start' : 'join', more);
      if (!this.page.shown) return this.tellLeft();
      this.voice = voice;
      if (!url || !token) throw new ApiException(voiceRoomText('no_lk'));
      await this.connectVoiceRoom(url, token);
      this.wasIn = true;
    } catch (error) {
      this.media?.disconnect();
      // Who was in comes back by itself as soon as the room can be reached.
      if (!this.wasIn) this.error = messageOf(error);
    } finally {
      this.joining = false;
    }
  }

  private async connectVoiceRoom(url: string, token: string) {
    this.media?.disconnect();
    const media = new MediaRoom({ onEnd: (why) => this.onMediaEnd(why) });
    this.media = media;
    await media.connect(url, token, 'call');
    const followRight = reaction(
      () => media.mayPublish,
      (may) => {
        if (may) showFloatingSnack(voiceRoomText('allowed'));
        void this.pingVoiceRoom();
      },
    );
    this.page.onClose(followRight);
  }

  private onMediaEnd(why: 'lost' | 'elsewhere' | 'removed') {
    if (why === 'elsewhere') this.closePage(voiceRoomText('elsewhere'));
    else void this.pingVoiceRoom();
  }

  /** True once the member hears the others, also through a short break. */
  get isConnected(): boolean {
    return ['connected', 'reconnecting'].includes(this.media?.state ?? '');
  }

  async pingVoiceRoom(): Promise<void> {
    if (!this.voice || this.joining || this.acting.busy) return;
    const { acts } = this;
    const answer = await postVoiceRoom(this.page.props.roomId, 'ping').catch(() => undefined); // the next one asks again
    if (!answer || !this.page.shown || this.joining || acts !== this.acts) return;
    if (!answer.voice.active) return this.closePage(voiceRoomText('ended'));
    this.voice = answer.voice;
    // A changed right reaches the connection by itself; should it not have, a new one brings it.
    const isWrong = this.media?.state === 'connected' && this.media.mayPublish !== this.voice.canSpeak;
    const isLost = !this.isConnected || (isWrong && this.hasWrongRight);
    this.hasWrongRight = isWrong;
    if (this.wasIn && isLost) await this.joinVoiceRoom();
  }

  private closePage(reason: string) {
    this.isOver = true;
    showFloatingSnack(reason);
    this.page.close();
  }

  leaveVoiceRoom(): void {
    this.page.close();
  }

  private async act(action: VoiceAction, more: Json = {}): Promise<boolean> {
    this.acts++;
    const done = await this.acting.run(async () => {
      const { voice } = await postVoiceRoom(this.page.props.roomId, action, more);
      if (voice.active) this.voice = voice;
    });
    if (this.acting.error) showFailure(this.acting.error);
    return done;
  }

  toggleRaisedHand(): Promise<boolean> {
    return this.act('hand', { up: !this.voice?.myHand });
  }
  letSpeak(person: VoicePerson, speak: boolean): Promise<boolean> {
    return this.act('allow', { ...idOf(person), speak });
  }
  setMicPolicy(mic_policy: 'open' | 'admins'): Promise<boolean> {
    return this.act('policy', { mic_policy });
  }

  async endVoiceRoom(): Promise<void> {
    const isMeant = await ask({
      title: voiceRoomText('end_q'),
      no: voiceRoomText('cancel'),
      yes: voiceRoomText('ok'),
    });
    if (isMeant && (await this.act('end')) && this.page.shown) this.closePage(voiceRoomText('ended'));
  }

  /** The member first. */
  get people(): MediaPerson[] {
    const { me, others = [] } = this.media ?? {};
    return me ? [me, ...others] : [];
  }
  infoOf({ identity }: MediaPerson): VoicePerson | undefined {
    return this.voice?.participants.find((person) => person.identity === identity);
  }

  async toggleVoiceMic(): Promise<void> {
    if (this.media) await switchDevice(this.media, 'microphone', !this.media.me?.microphone);
  }
  async toggleVoiceCamera(): Promise<void> {
    if (this.media) await switchDevice(this.media, 'camera', !this.media.me?.camera);
  }
  async toggleVoiceShare(): Promise<void> {
    if (this.shareBusy || !this.media) return;
    this.shareBusy = true;
    await switchDevice(this.media, 'screen', !this.media.me?.screen);
    this.shareBusy = false;
  }
}
