import type {
  createRoom,
  LocalTrack,
  Participant,
  RemoteTrackPublication,
  Track,
  VideoTrack,
  video,
} from 'livekit-client/core';
import { makeAutoObservable, reaction } from 'mobx';
import { useEffect, useRef } from 'preact/hooks';
import { phoneCall } from './phoneCall';

/** It is large, so it comes with the first call; and only what is named here. */
async function loadClient() {
  const { createRoom, DisconnectReason, RoomEvent, setLogLevel, video } = await import('livekit-client/core');
  return { createRoom, DisconnectReason, RoomEvent, setLogLevel, video };
}
type Room = ReturnType<typeof createRoom<[typeof video]>>;

/** Calls and voice rooms send a larger picture than live rooms, which many watch. */
export type MediaQuality = 'call' | 'live';
const cameras = {
  call: { width: 1280, height: 720, frameRate: 30, maxBitrate: 1_700_000 },
  live: { width: 960, height: 540, frameRate: 25, maxBitrate: 800_000 },
};
const screen = { width: 1920, height: 1080, frameRate: 15, maxBitrate: 2_500_000 };

/** A moving picture, for `MediaVideo`. */
export type MediaPicture = VideoTrack;

/** Somebody in the room, as they are right now. */
export class MediaPerson {
  /** `u` and the member's id, or `g` and a guest's. */
  readonly identity: string;
  name = '';
  speaking = false;
  /** Whether their microphone is on. */
  microphone = false;
  /** Whether microphone, camera or screen is on, also where no picture of theirs arrives. */
  sends = false;
  camera: MediaPicture | undefined = undefined;
  screen: MediaPicture | undefined = undefined;
  /** They send, but nothing of it has come for two seconds: one of the two connections is broken. */
  lost = false;
  private packets = 0;
  private heardAt = Date.now();

  constructor(identity: string) {
    this.identity = identity;
    makeAutoObservable<this, 'packets' | 'heardAt'>(this, { packets: false, heardAt: false });
  }

  /** Looks whether something new has come of a track; without one nobody can tell. */
  async listen(track: Track | undefined): Promise<void> {
    let packets = 0;
    for (const { type, packetsReceived } of (await track?.getRTCStatsReport())?.values() ?? [])
      if (type === 'inbound-rtp') packets += packetsReceived;
    if (!track || packets !== this.packets) this.heardAt = Date.now();
    this.packets = packets;
    this.lost = Date.now() - this.heardAt > 2000;
  }

  follow(participant: Participant): void {
    this.name = participant.name || participant.identity;
    this.speaking = participant.isSpeaking;
    this.microphone = participant.isMicrophoneEnabled;
    this.sends = this.microphone || participant.isCameraEnabled || participant.isScreenShareEnabled;
    const picture = (source: string) => {
      const publication = [...participant.videoTrackPublications.values()].find((each) => each.source === source);
      const seen = publication && !publication.isMuted && (publication.isLocal || publication.isSubscribed);
      return seen ? (publication.videoTrack as VideoTrack | undefined) : undefined;
    };
    this.camera = picture('camera');
    this.screen = picture('screen_share');
  }
}

interface Events {
  /** The last of the others has left and did not come back, as somebody does whose connection broke. */
  onAlone?: () => void;
  /**
   * The connection is over for good, and not by `disconnect`. After "lost" joining anew may help; "elsewhere" means that
   * the same member joined on another phone, and joining anew would throw that one out.
   */
  onEnd?: (why: 'lost' | 'elsewhere' | 'removed') => void;
}

/** The sound and pictures of a call, a voice room or a live room. All its fields can be observed. */
export class MediaRoom {
  state: 'connecting' | 'connected' | 'reconnecting' | 'ended' = 'connecting';
  me: MediaPerson | undefined = undefined;
  others: MediaPerson[] = [];
  /** Whether the server lets this member send; it may change at any time. */
  mayPublish = false;
  frontCamera = true;
  /** No pictures of the others arrive, to save data. */
  soundOnly = false;
  /** The browser keeps quiet until the next tap. */
  silenced = false;
  /** Off: the sound comes from the earpiece. Not every phone lets a browser choose, and only with the microphone on. */
  speakerOn = true;
  canSwitchSpeaker = false;
  /** A call has switched the microphone off, and it still is. */
  mutedByCall = false;

  private room: Room | undefined = undefined;
  private quality: MediaQuality = 'call';
  private alone: ReturnType<typeof setTimeout> | undefined = undefined;
  /** The microphone and camera that were opened here. */
  private opened: LocalTrack[] = [];
  private stopFollowingCall = () => {};

  constructor(private readonly events: Events = {}) {
    const plain = {
      room: false,
      quality: false,
      alone: false,
      opened: false,
      stopFollowingCall: false,
      events: false,
    } as const;
    makeAutoObservable<this, keyof typeof plain>(this, plain);
    loadClient().catch(() => {}); // on its way while the phone rings; `connect` tells what is wrong
  }

  /** Once only. Fails when the room cannot be reached, or not be entered; one that ends meanwhile is told to `onEnd`. */
  async connect(url: string, token: string, quality: MediaQuality): Promise<void> {
    const { createRoom, DisconnectReason, RoomEvent, setLogLevel, video } = await loadClient();
    if (this.isOver) return;
    setLogLevel('warn');
    this.quality = quality;
    const { maxBitrate, ...resolution } = cameras[quality];
    const room = createRoom(
      {
        adaptiveStream: true, // what is out of sight is not sent
        dynacast: true,
        singlePeerConnection: false, // the server's own small media server knows no other way
        videoCaptureDefaults: { resolution, facingMode: 'user' },
        publishDefaults: {
          videoCodec: 'vp8',
          videoEncoding: { maxBitrate, maxFramerate: resolution.frameRate },
          screenShareEncoding: { maxBitrate: screen.maxBitrate, maxFramerate: screen.frameRate },
        },
        reconnectPolicy: { nextRetryDelayInMs: ({ elapsedMs }) => (elapsedMs > 60_000 ? null : 1000) },
      },
      [video],
    );
    this.room = room;
    // Whoever leaves while a device opens finds it closed: the client would hold it until its publishing has failed.
    const { localParticipant } = room;
    const open = localParticipant.createTracks.bind(localParticipant);
    localParticipant.createTracks = async (options) => {
      const tracks = await open(options);
      this.opened.push(...tracks);
      if (this.isOver) this.closeDevices();
      return tracks;
    };

    // A moment later: when the connection breaks, everybody seems to leave before the room's state says what happened.
    const follow = () => queueMicrotask(() => this.follow());
    for (const event of [
      RoomEvent.ConnectionStateChanged,
      RoomEvent.ParticipantConnected,
      RoomEvent.ParticipantDisconnected,
      RoomEvent.ParticipantNameChanged,
      RoomEvent.ParticipantPermissionsChanged,
      RoomEvent.TrackPublished,
      RoomEvent.TrackUnpublished,
      RoomEvent.TrackSubscribed,
      RoomEvent.TrackUnsubscribed,
      RoomEvent.TrackSubscriptionStatusChanged,
      RoomEvent.TrackMuted,
      RoomEvent.TrackUnmuted,
      RoomEvent.LocalTrackPublished,
      RoomEvent.LocalTrackUnpublished,
      RoomEvent.ActiveSpeakersChanged,
    ])
      room.on(event, follow);
    room.on(RoomEvent.TrackPublished, (publication) => this.subscribe(publication));
    room.on(RoomEvent.TrackSubscribed, (track) => {
      if (track.kind === 'audio') track.attach();
    });
    room.on(RoomEvent.TrackUnsubscribed, (track) => {
      if (track.kind === 'audio') track.detach();
    });
    room.on(RoomEvent.AudioPlaybackStatusChanged, () => {
      this.silenced = !room.canPlaybackAudio;
      if (this.silenced) addEventListener('click', () => void this.startSound(), { once: true, capture: true });
    });
    room.on(RoomEvent.Disconnected, (reason) => {
      const removed = reason === DisconnectReason.PARTICIPANT_REMOVED || reason === DisconnectReason.ROOM_DELETED;
      const why = reason === DisconnectReason.DUPLICATE_IDENTITY ? 'elsewhere' : removed ? 'removed' : 'lost';
      // What is lost on the way in, `connect` tells.
      if (this.isOver || (this.state === 'connecting' && why === 'lost')) return;
      this.end();
      this.events.onEnd?.(why);
    });

    try {
      await room.connect(url, token);
    } catch (error) {
      if (this.isOver) return;
      this.end();
      throw error;
    }
    // The page may have been left meanwhile.
    if (this.isOver) return void room.disconnect();
    // The server's own small media server would pass on only the smallest of several pictures.
    room.options.publishDefaults = { ...room.options.publishDefaults, simulcast: room.serverInfo?.nodeId !== 'small' };
    this.me = new MediaPerson(room.localParticipant.identity);
    this.follow();
    this.stopFollowingCall = reaction(
      () => this.onHold,
      () => this.followCall(),
    );
    if (this.onHold) this.followCall();
  }

  /** Until this room ends, the others send nothing and are not heard. */
  goBeforeOthers(): void {
    phoneCall.room = this;
  }
  /** The member is in another call. After it this room is heard again; microphone and camera stay off. */
  get onHold(): boolean {
    return phoneCall.room !== undefined && phoneCall.room !== this;
  }
  private followCall(): void {
    this.subscribeToAll();
    if (!this.onHold) return;
    this.mutedByCall ||= this.me?.microphone ?? false;
    const off = [this.setMicrophone(false), this.setCamera(false), this.setScreen(false)];
    void Promise.allSettled(off);
  }

  /** Brings the fields in line with the room. */
  private follow(): void {
    const { room, me } = this;
    if (!room || !me) return;
    this.state = room.state === 'connected' ? 'connected' : 'reconnecting';
    this.mayPublish = room.localParticipant.permissions?.canPublish ?? false;
    me.follow(room.localParticipant);
    // During a break the others stay in sight: they are back as soon as it ends.
    if (this.state === 'reconnecting') {
      clearTimeout(this.alone);
      return;
    }
    const present = [...room.remoteParticipants.values()];
    const before = this.others;
    const people = present.map(({ identity }) => before.find((each) => each.identity === identity));
    if (people.length !== before.length || people.includes(undefined))
      this.others = present.map(({ identity }, place) => people[place] ?? new MediaPerson(identity));
    for (const [place, participant] of present.entries()) this.others[place]?.follow(participant);
    if (present.length) clearTimeout(this.alone);
    else if (before.length) this.alone = setTimeout(() => this.events.onAlone?.(), 10_000);
  }

  /** Finds out who is `lost`. To be asked about once a second, while it matters. */
  async listen(): Promise<void> {
    for (const person of this.others) {
      const [sound] = this.room?.remoteParticipants.get(person.identity)?.audioTrackPublications.values() ?? [];
      await person.listen((person.microphone ? sound?.track : undefined) ?? person.screen ?? person.camera);
    }
  }

  private subscribe(publication: RemoteTrackPublication): void {
    publication.setSubscribed(!this.onHold && !(this.soundOnly && publication.kind === 'video'));
  }
  private subscribeToAll(): void {
    for (const participant of this.room?.remoteParticipants.values() ?? [])
      for (const publication of participant.trackPublications.values())
        this.subscribe(publication as RemoteTrackPublication);
  }

  /** These fail when the phone has no such device, or the member doesn't let the app use it. */
  async setMicrophone(on: boolean): Promise<void> {
    if (on && this.onHold) return;
    await this.room?.localParticipant.setMicrophoneEnabled(on);
    if (on) this.mutedByCall = false;
    if (on) this.canSwitchSpeaker = Boolean((await speakers()).earpiece);
  }
  async setCamera(on: boolean): Promise<void> {
    if (on && this.onHold) return;
    await this.room?.localParticipant.setCameraEnabled(on);
  }
  async setScreen(on: boolean): Promise<void> {
    if (on && this.onHold) return;
    const { frameRate, width, height } = screen;
    await this.room?.localParticipant.setScreenShareEnabled(on, { resolution: { width, height, frameRate } });
  }

  /** Many phones have only one: then nothing happens. */
  async flipCamera(): Promise<void> {
    const track = this.me?.camera;
    if (!track || !('restartTrack' in track)) return;
    const { maxBitrate, ...resolution } = cameras[this.quality];
    try {
      await track.restartTrack({ resolution, facingMode: this.frontCamera ? 'environment' : 'user' });
      this.frontCamera = !this.frontCamera;
    } catch {}
  }

  setSoundOnly(on: boolean): void {
    this.soundOnly = on;
    this.subscribeToAll();
  }

  /** To be called in a tap; the next one anywhere does the same. */
  async startSound(): Promise<void> {
    await this.room?.startAudio();
  }

  async setSpeaker(on: boolean): Promise<void> {
    const { speakerphone, earpiece } = await speakers();
    const device = on ? speakerphone : earpiece;
    if (device && (await this.room?.switchActiveDevice('audioinput', device))) this.speakerOn = on;
  }

  /** Microphone and camera are off when this returns; nothing is told to `onEnd`. */
  disconnect(): void {
    const { room } = this;
    this.end();
    for (const { track } of room?.localParticipant.trackPublications.values() ?? []) track?.stop();
    void room?.disconnect();
  }

  private closeDevices(): void {
    for (const track of this.opened) track.stop();
  }

  private get isOver(): boolean {
    return this.state === 'ended';
  }

  private end(): void {
    this.state = 'ended';
    this.closeDevices();
    this.stopFollowingCall();
    if (phoneCall.room === this) phoneCall.room = undefined;
    clearTimeout(this.alone);
    this.others = [];
    this.me = undefined;
  }
}

/**
 * On Android a microphone brings its loudspeaker with it: a browser switches the output by changing the input. Other
 * devices have neither of these two.
 */
async function speakers() {
  const devices = (await navigator.mediaDevices?.enumerateDevices().catch(() => [])) ?? [];
  const find = (name: RegExp) => devices.find(({ kind, label }) => kind === 'audioinput' && name.test(label))?.deviceId;
  return { speakerphone: find(/speakerphone/i), earpiece: find(/earpiece/i) };
}

/** Phones' browsers cannot share the screen. */
export const canShareScreen = (): boolean => Boolean(globalThis.navigator?.mediaDevices?.getDisplayMedia);

interface VideoProps {
  picture: MediaPicture;
  class?: string | undefined;
  /** The address of what is seen until the picture arrives. */
  poster?: string | undefined;
}
/** Shows somebody's camera or screen. */
export function MediaVideo({ picture, class: look, poster }: VideoProps) {
  const element = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    const shown = element.current as HTMLVideoElement;
    picture.attach(shown);
    return () => void picture.detach(shown);
  }, [picture]);
  return <video ref={element} class={look} poster={poster} playsInline muted />;
}
