import { reaction, when } from 'mobx';
import { ApiException, apiClient } from '../../core/api';
import type { Page } from '../../core/page';
import { keepScreenAwake } from '../../platform/display';
import { onAppClosed } from '../../platform/lifeCycle';
import { type MediaPicture, MediaRoom } from '../../platform/mediaRoom';
import { isAway } from '../../platform/network';
import { pause } from '../../platform/pause';
import { phoneCall } from '../../platform/phoneCall';
import { type Playing, playSound, sounds, vibrate } from '../../platform/sounds';
import { switchDevice } from '../switchDevice';
import { callText } from './CallScreen.texts';
import { fetchCallState, postCallAccept, postCallEnd, postCallStart } from './call';

export interface CallArgs {
  /** The chat whose other member is called. */
  roomId?: number;
  /** A call that rings here. */
  callId?: number;
  kind: 'voice' | 'video';
  peerName: string;
  peerPhoto: string;
}

/** In a few words, for a page that closes by itself. */
function reasonOf(error: unknown): string {
  if (!(error instanceof ApiException)) console.error(error);
  else if (error.statusCode && !isAway(error.statusCode)) return error.message;
  return callText('no_way');
}

/** One call between two members. The server says how it stands, and is asked every few seconds. */
export class CallScreenState {
  state: 'incoming' | 'calling' | 'ringing' | 'connecting' | 'live' | 'ended';
  /** What is shown once it has ended. */
  endReason = '';
  /** The screen is laid out for pictures: from the start, or since the camera was first switched on. */
  videoLayout: boolean;
  shareBusy = false;
  seconds = 0;

  readonly media = new MediaRoom({
    onAlone: () => this.endCallWithReason(callText('lost')),
    // On another phone the call goes on.
    onEnd: (why) => this.endCallWithReason(this.textOfEnd('ended'), why === 'elsewhere'),
  });
  private callId: number;
  /** Where the media of a call that this phone has begun go through. */
  private access = { url: '', token: '' };
  private ended = false;
  private polling = false;
  /** Since when nothing has come of the other, or while it rings, of the server. */
  private quietSince = Infinity;
  private pollTimer: ReturnType<typeof setInterval> | undefined = undefined;
  private ring: Playing | undefined = undefined;

  constructor(readonly page: Page<CallArgs>) {
    const { callId = 0, kind } = page.props;
    this.callId = callId;
    this.videoLayout = kind === 'video';
    this.state = callId ? 'incoming' : 'calling';
  }

  async start(): Promise<void> {
    phoneCall.isOpen = true;
    this.page.onClose(keepScreenAwake());
    // Leaving the page, also with the phone's back button, is hanging up or declining.
    this.page.onClose(() => this.leaveCall());
    // A call that still rings may be answered on another phone.
    this.page.onClose(onAppClosed(() => this.state !== 'incoming' && this.endCallWithReason(callText('ended'))));
    this.page.onClose(
      reaction(
        () => apiClient.currentUser?.id,
        () => this.closePage(),
      ),
    );
    if (this.state === 'incoming') this.ringIncoming();
    else await this.startCall();
  }

  private ringIncoming() {
    this.ring = playSound(sounds.qvl_ring, { loop: true });
    vibrate();
    const timer = setInterval(() => (this.state === 'incoming' ? vibrate(400) : clearInterval(timer)), 1500);
    this.page.onClose(() => clearInterval(timer));
    this.pollEvery(2000);
  }

  private async startCall() {
    const { roomId = 0, kind } = this.page.props;
    try {
      const { call, access } = await postCallStart(roomId, kind, () => this.ended);
      this.callId = call.id;
      // Hung up before the server knew of the call.
      if (this.ended) return void postCallEnd(call.id);
      if (!access.url || !access.token) return this.endCallWithReason(callText('no_lk'));
      this.access = access;
      this.state = 'ringing';
      this.ring = playSound(sounds.qvl_ringback, { loop: true });
      this.pollEvery(2000);
      this.follow(call.status);
    } catch (error) {
      this.endCallWithReason(reasonOf(error));
    }
  }

  private pollEvery(milliseconds: number) {
    clearInterval(this.pollTimer);
    if (!this.ended) this.pollTimer = setInterval(this.pollCallStatus, milliseconds);
  }

  async pollCallStatus(): Promise<void> {
    if (this.polling || this.ended) return;
    this.polling = true;
    // The next round asks again, also when this one hangs in a network that is gone.
    const late = pause(5000).then(() => undefined);
    const call = await Promise.race([fetchCallState(this.callId).catch(() => undefined), late]);
    this.polling = false;
    if (call && !this.ended) this.follow(call.status);
    if (this.state === 'ringing') this.quietSince = call ? Infinity : Math.min(this.quietSince, Date.now());
  }

  private follow(status: string) {
    if (status === 'accepted') {
      if (this.state === 'ringing') void this.connectCallRoom(async () => this.access);
      // Answered on another phone of this member.
      else if (this.state === 'incoming') this.closePage(true);
    } else if (status !== 'ringing') this.endCallWithReason(this.textOfEnd(status), true);
  }

  acceptCall(): void {
    if (this.state === 'incoming') void this.connectCallRoom(() => postCallAccept(this.callId, () => this.ended));
  }

  private async connectCallRoom(access: () => Promise<{ url: string; token: string }>) {
    this.ring?.stop();
    this.media.goBeforeOthers();
    this.state = 'connecting';
    try {
      const { url, token } = await access();
      // Hung up, or given up by the other, while this phone had no network.
      if (this.ended) return void postCallEnd(this.callId);
      if (!url || !token) return this.endCallWithReason(callText('no_lk'));
      await this.media.connect(url, token, 'call');
    } catch (error) {
      return this.endCallWithReason(reasonOf(error));
    }
    if (this.ended) return;
    this.state = 'live';
    // Who is not heard may have hung up, or has lost the connection and comes back.
    this.page.onClose(
      reaction(
        () => this.isHeard,
        (isHeard) => {
          this.quietSince = isHeard ? Infinity : Date.now();
          this.pollEvery(isHeard ? 5000 : 1000);
        },
        { fireImmediately: true },
      ),
    );
    const since = Date.now();
    const clock = setInterval(() => {
      this.seconds = Math.floor((Date.now() - since) / 1000);
      void this.media.listen();
    }, 500);
    this.page.onClose(() => clearInterval(clock));
    await switchDevice(this.media, 'microphone', true);
    if (this.videoLayout) await switchDevice(this.media, 'camera', true);
  }

  /** Microphone and camera go off first, whatever the server answers. */
  private leaveCall(isOver = false) {
    if (this.ended) return;
    this.ended = true;
    clearInterval(this.pollTimer);
    this.ring?.stop();
    this.media.disconnect();
    phoneCall.isOpen = false;
    if (!isOver && this.callId) void postCallEnd(this.callId);
  }

  /** Who hangs up was heard until then, and nobody was rung for while this phone had no network. */
  private textOfEnd(status: string): string {
    const isLost = Date.now() - this.quietSince > 5000 && ['ended', 'missed'].includes(status);
    // "No answer" is for who has called.
    const word = status === 'missed' && this.state === 'incoming' ? 'ended' : status;
    return isLost ? callText('lost') : callText.any(word);
  }

  /** The reason stays until it has been read. `isOver` when the server knows already. */
  private endCallWithReason(reason: string, isOver = false) {
    if (this.ended) return;
    this.leaveCall(isOver);
    this.state = 'ended';
    this.endReason = reason;
    setTimeout(() => this.closePage(), reason === callText('ended') ? 1600 : 4000);
  }

  /** Not while another page lies over it, which would go as well. */
  private closePage(isOver = false) {
    this.leaveCall(isOver);
    this.page.onClose(
      when(
        () => !this.page.covered,
        () => this.page.close(),
      ),
    );
  }

  hangUp(): void {
    this.page.close();
  }

  /** Both are there, and the connection holds. */
  get isHeard(): boolean {
    return this.media.state === 'connected' && this.media.others.some(({ lost }) => !lost);
  }

  /** The other's screen before their face. */
  get remoteScreen(): MediaPicture | undefined {
    return this.media.others.find(({ screen }) => screen)?.screen;
  }
  get remoteVideo(): MediaPicture | undefined {
    return this.remoteScreen ?? this.media.others.find(({ camera }) => camera)?.camera;
  }

  async toggleMic(): Promise<void> {
    await switchDevice(this.media, 'microphone', !this.media.me?.microphone);
  }
  async toggleCamera(): Promise<void> {
    await switchDevice(this.media, 'camera', !this.media.me?.camera);
    if (this.media.me?.camera) this.videoLayout = true;
  }

  async toggleScreenShare(): Promise<void> {
    if (this.shareBusy) return;
    this.shareBusy = true;
    await switchDevice(this.media, 'screen', !this.media.me?.screen);
    this.shareBusy = false;
  }
}
