import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import {
  ClientConfigSetting,
  DisconnectReason,
  LeaveRequest_Action,
  ParticipantInfo,
  ParticipantInfo_State,
  SignalRequest,
  SignalResponse,
  SignalTarget,
  TrackInfo,
  TrackType,
} from '@livekit/protocol';
import {
  MediaStream,
  MediaStreamTrack,
  ReceiverEstimatedMaxBitrate,
  RTCPeerConnection,
  type RTCRtpReceiver,
  type RTCRtpTransceiver,
  RtcpPayloadSpecificFeedback,
  useAudioLevelIndication,
  useNACK,
  useOPUS,
  usePLI,
  useREMB,
  useSdesMid,
  useSdesRTPStreamId,
  useVP8,
} from 'werift';
import { type WebSocket, WebSocketServer } from 'ws';

/**
 * A small media server for the app's own client, `livekit-client`: it passes each one's sound and pictures on to the
 * others in the room. For a few people, in this one process.
 */

/** Everybody in a room hears and sees the others. */
export interface MediaRights {
  /** May send sound, camera and screen. */
  publish: boolean;
}

const silenceSeconds = 15; // a socket that says nothing for so long is given up
const returnSeconds = 30; // so long the others keep seeing somebody whose connection broke
// And so long one who was heard until it closed: mostly the app is gone, else it comes back at once. An app that the phone
// has ended and a connection that was reset look the same from here.
const closedSeconds = 5;
const pingSeconds = 5;
const answerSeconds = 10;
const carried = 20_000_000; // bits a second: pictures that a room's streams may have together, for half a processor core
const speaking = 85; // loudness from 0 to 127
// More than a client needs: each track costs everybody in the room, and this process serves the whole app.
const mostTracks = 10;
const mostSections = 100;
const audioLevel = 'urn:ietf:params:rtp-hdrext:ssrc-audio-level';
const { ACTIVE, DISCONNECTED } = ParticipantInfo_State;

const network = {
  iceServers: [],
  iceUseIpv6: false,
  iceAdditionalHostAddresses: ['127.0.0.1'],
  bundlePolicy: 'max-bundle' as const,
  codecs: {
    audio: [useOPUS({ payloadType: 111 })],
    video: [useVP8({ payloadType: 96, rtcpFeedback: [useNACK(), usePLI(), useREMB()] })],
  },
};
const extensions = [useSdesMid(), useSdesRTPStreamId()];
const headerExtensions = { audio: [...extensions, useAudioLevelIndication()], video: extensions };

export interface Guest {
  room: string;
  identity: string;
  name: string;
  rights: MediaRights;
  session?: string | undefined;
}
interface Room {
  name: string;
  sid: string;
  members: Map<string, Member>;
}
/** What a client announced it would send, and once it does, how it comes in. */
interface Track {
  info: TrackInfo;
  clientId: string;
  owner: string;
  source?: { receiver: RTCRtpReceiver; askKeyFrame: () => void; stop: () => void };
}
interface Forward {
  transceiver: RTCRtpTransceiver;
  media: MediaStreamTrack;
}
type Signal = NonNullable<ConstructorParameters<typeof SignalResponse>[0]>['message'];

const rooms = new Map<string, Room>();
const newId = (prefix: string) => prefix + randomUUID().replaceAll('-', '').slice(0, 12);

/** One person in a room. "publisher" brings their tracks here, "subscriber" takes those of the others to them. */
class Member {
  readonly sid = newId('PA_');
  readonly identity: string;
  loudness = 0;
  gone = false;
  private rights: MediaRights;
  private readonly joinedAt = BigInt(Math.floor(Date.now() / 1000));
  private readonly tracks = new Map<string, Track>();
  private readonly forwards = new Map<Track, Forward>();
  /** Tracks of others that this member does not want now: not subscribed, or not in sight. */
  private readonly unwanted = { subscription: new Set<string>(), trackSetting: new Set<string>() };
  private readonly publisher = new RTCPeerConnection({ ...network, headerExtensions });
  private readonly subscriber = new RTCPeerConnection(network);
  private inbox: Promise<unknown> = Promise.resolve();
  private offers = 0;
  private offerWanted = false;
  private unanswered: NodeJS.Timeout | undefined;
  private ready = false;

  constructor(
    private readonly room: Room,
    private readonly socket: WebSocket,
    readonly guest: Guest,
  ) {
    this.identity = guest.identity;
    this.rights = guest.rights;
    // Nobody sends data, but the client waits for both channels.
    this.subscriber.createDataChannel('_reliable');
    this.subscriber.createDataChannel('_lossy', { ordered: false, maxRetransmits: 0 });
  }

  /** Does one thing after the other; what the client sends may be nonsense, and then nothing more is read of it. */
  inTurn(task: () => unknown): Promise<unknown> {
    const { socket } = this;
    this.inbox = this.inbox
      .then(() => this.gone || socket.readyState !== socket.OPEN || task())
      .catch((error) => this.startAfresh(error));
    return this.inbox;
  }

  get others(): Member[] {
    return [...this.room.members.values()].filter((member) => member !== this);
  }

  private get sentTracks(): Track[] {
    return [...this.tracks.values()].filter((track) => track.source);
  }

  info(state = ACTIVE): ParticipantInfo {
    const { sid, identity, guest, joinedAt, rights } = this;
    const tracks = this.sentTracks.map((track) => track.info);
    const permission = { canSubscribe: true, canPublish: rights.publish, canPublishData: false };
    const isPublisher = tracks.length > 0;
    return new ParticipantInfo({ sid, identity, name: guest.name, joinedAt, permission, state, tracks, isPublisher });
  }

  send(message: Signal): void {
    if (this.socket.readyState === this.socket.OPEN) this.socket.send(new SignalResponse({ message }).toBinary());
  }

  /** Tells everybody how this member is now; the member's own client learns its rights from it. */
  announce(state = ACTIVE): void {
    const message: Signal = { case: 'update', value: { participants: [this.info(state)] } };
    this.send(message);
    for (const other of this.others) {
      other.send(message);
      other.forwardTracks();
    }
  }

  async receive(bytes: Uint8Array): Promise<void> {
    const { case: kind, value } = SignalRequest.fromBinary(bytes).message;
    if (kind === 'offer') {
      if (value.sdp.split('\nm=').length > mostSections) throw new Error('an offer of too many sections');
      const sdp = value.sdp.replace(/a=rtcp-fb:.* transport-cc\r\n/g, ''); // werift's reports of it choke the sender
      await this.publisher.setRemoteDescription({ type: 'offer', sdp });
      await this.publisher.setLocalDescription(await this.publisher.createAnswer());
      // What is switched off stays ready. werift would give it up: the browser then closes the whole connection, and who
      // gets the word again is heard after a break only.
      for (const section of this.publisher.getTransceivers()) section.usedForSender = true;
      const answer = this.publisher.localDescription?.sdp.replace(/^(m=\w+) 0 /gm, '$1 9 ') ?? '';
      this.send({ case: 'answer', value: { type: 'answer', sdp: answer, id: value.id } });
      this.matchTracks();
    } else if (kind === 'answer') {
      await this.subscriber.setRemoteDescription({ type: 'answer', sdp: value.sdp });
      clearTimeout(this.unanswered);
      this.unanswered = undefined;
      this.ready = true;
      if (this.offerWanted) this.offer();
      else this.forwardTracks();
    } else if (kind === 'trickle') {
      const connection = value.target === SignalTarget.PUBLISHER ? this.publisher : this.subscriber;
      const candidate = JSON.parse(value.candidateInit);
      // A phone that may not use its microphone hides its address behind a name that only its own network knows. Looking
      // for that would hold up everything else; the phone finds the way here by itself.
      if (candidate.candidate && !candidate.candidate.includes('.local ')) await connection.addIceCandidate(candidate);
    } else if (kind === 'addTrack' && this.rights.publish) {
      const { cid, type, source, muted, width, height } = value;
      if (this.tracks.size >= mostTracks) throw new Error('too many tracks');
      const info = new TrackInfo({ sid: newId('TR_'), type, source, muted, width, height });
      this.tracks.set(info.sid, { info, clientId: cid, owner: this.sid });
      this.send({ case: 'trackPublished', value: { cid, track: info } });
      this.matchTracks();
    } else if (kind === 'mute') {
      const track = this.tracks.get(value.sid);
      if (!track) return;
      track.info.muted = value.muted;
      this.announce();
    } else if (kind === 'subscription') {
      const sids = [...value.trackSids, ...value.participantTracks.flatMap((each) => each.trackSids)];
      this.want(kind, sids, value.subscribe);
    } else if (kind === 'trackSetting') {
      this.want(kind, value.trackSids, !value.disabled);
    } else if (kind === 'pingReq') {
      const times = { lastPingTimestamp: value.timestamp, timestamp: BigInt(Date.now()) };
      this.send({ case: 'pongResp', value: times });
    } else if (kind === 'leave') {
      this.drop(DisconnectReason.CLIENT_INITIATED);
    }
  }

  /** Joins the tracks the client named to the media its offer brought, and ends those no longer sent. */
  private matchTracks(): void {
    const sent = this.publisher.getTransceivers().filter(({ offerDirection }) => offerDirection === 'recvonly');
    for (const track of [...this.tracks.values()]) {
      const receiver = sent.find((transceiver) => transceiver.receiver.remoteTrackId === track.clientId)?.receiver;
      if (track.source && !receiver) this.unpublish(track);
      if (track.source || !receiver) continue;
      const media = receiver.track;
      const { unSubscribe } = media.onReceiveRtp.subscribe((packet, headers) => {
        const level = headers?.[audioLevel]?.level;
        if (level !== undefined) this.loudness = Math.max(this.loudness, 127 - level);
        packet.header.extensions = []; // their numbers mean something else on the other connections
        for (const other of this.others)
          if (other.wants(track)) other.forwards.get(track)?.media.writeRtp(packet.clone());
      });
      const askKeyFrame = () => media.header && receiver.sendRtcpPLI(media.header.ssrc);
      track.source = { receiver, askKeyFrame, stop: unSubscribe };
      this.announce();
    }
  }

  private unpublish(track: Track): void {
    this.tracks.delete(track.info.sid);
    track.source?.stop();
    this.announce();
  }

  get pictures(): Track[] {
    return this.sentTracks.filter(({ info }) => info.type === TrackType.VIDEO);
  }

  /** Tells the client how many bits a second each of its pictures may have; it makes them smaller. */
  limitPictures(bits: number): void {
    const [first] = this.pictures;
    const { receiver } = first?.source ?? {};
    const ssrc = receiver?.track.header?.ssrc;
    if (!receiver || !ssrc) return;
    const allowed = { brExp: 10, brMantissa: Math.round((bits * this.pictures.length) / 2 ** 10) };
    const about = { senderSsrc: receiver.rtcpSsrc, mediaSsrc: 0, ssrcNum: 1, ssrcFeedbacks: [ssrc] };
    const feedback = new ReceiverEstimatedMaxBitrate({ ...about, ...allowed });
    void receiver.dtlsTransport.sendRtcp([new RtcpPayloadSpecificFeedback({ feedback })]);
  }

  /** Holds whatever the client does. */
  setRights(rights: MediaRights): void {
    this.rights = rights;
    this.announce();
    if (rights.publish) return;
    for (const track of [...this.tracks.values()]) {
      this.send({ case: 'trackUnpublished', value: { trackSid: track.info.sid } });
      this.unpublish(track);
    }
  }

  private wants({ info }: Track): boolean {
    return !this.unwanted.subscription.has(info.sid) && !this.unwanted.trackSetting.has(info.sid);
  }

  private want(kind: keyof Member['unwanted'], sids: string[], wanted: boolean): void {
    const known = this.others.flatMap((other) => other.sentTracks.map(({ info }) => info.sid));
    for (const sid of known.filter((each) => sids.includes(each))) {
      if (wanted) this.unwanted[kind].delete(sid);
      else this.unwanted[kind].add(sid);
    }
    if (wanted)
      for (const track of this.forwards.keys()) if (sids.includes(track.info.sid)) track.source?.askKeyFrame();
  }

  /** Brings what this member receives in line with what the others send. */
  private forwardTracks(): void {
    if (!this.ready || this.gone) return;
    const tracks = this.others.flatMap((other) => other.sentTracks);
    const ended = [...this.forwards].filter(([track]) => !tracks.includes(track));
    const added = tracks.filter((track) => !this.forwards.has(track));
    for (const [track, { transceiver }] of ended) {
      this.forwards.delete(track);
      this.subscriber.removeTrack(transceiver.sender);
      transceiver.stop();
      transceiver.usedForSender = false; // lets werift use its section of the offer again
    }
    for (const track of added) {
      const { receiver, askKeyFrame } = track.source as NonNullable<Track['source']>;
      const media = new MediaStreamTrack({ kind: receiver.kind });
      const streams = [new MediaStream({ id: `${track.owner}|${track.info.sid}` })]; // tells the client whose track it is
      const transceiver = this.subscriber.addTransceiver(media, { direction: 'sendonly', streams });
      transceiver.sender.onPictureLossIndication.subscribe(askKeyFrame);
      this.forwards.set(track, { transceiver, media });
    }
    if (ended.length + added.length > 0) this.offer();
  }

  /** Offers what this member is to receive. One offer at a time: the next one waits for the answer. */
  offer(): void {
    this.offerWanted = Boolean(this.unanswered);
    if (this.offerWanted || this.gone) return;
    const failed = (error: Error) => this.startAfresh(error);
    this.unanswered = setTimeout(failed, answerSeconds * 1000, new Error('no answer to an offer')).unref();
    const { subscriber } = this;
    const send = () => {
      const value = { type: 'offer', sdp: subscriber.localDescription?.sdp ?? '', id: ++this.offers };
      this.send({ case: 'offer', value });
    };
    subscriber
      .createOffer()
      .then((offer) => subscriber.setLocalDescription(offer))
      .then(send)
      .catch(failed);
  }

  /** After a fault between client and server: makes the client join anew by itself. */
  private startAfresh(error: Error): void {
    if (this.gone) return;
    console.error('Media server:', this.identity, error.message);
    const value = { action: LeaveRequest_Action.RECONNECT, reason: DisconnectReason.STATE_MISMATCH };
    this.send({ case: 'leave', value });
    this.socket.close();
  }

  /** Ends this stay. The others hear nothing of it when the same person has meanwhile come back. */
  drop(reason = DisconnectReason.UNKNOWN_REASON): void {
    if (this.gone) return;
    this.send({ case: 'leave', value: { reason, action: LeaveRequest_Action.DISCONNECT } });
    this.gone = true;
    this.socket.close();
    for (const track of this.sentTracks) track.source?.stop();
    this.tracks.clear();
    if (this.room.members.get(this.identity) === this) {
      this.room.members.delete(this.identity);
      this.announce(DISCONNECTED);
    }
    if (this.room.members.size === 0) rooms.delete(this.room.name);
    void this.publisher.close();
    void this.subscriber.close();
  }
}

function join(socket: WebSocket, guest: Guest): void {
  const room = rooms.get(guest.room) ?? { name: guest.room, sid: newId('RM_'), members: new Map() };
  rooms.set(room.name, room);
  const member = new Member(room, socket, guest);
  const former = room.members.get(member.identity);
  room.members.set(member.identity, member);
  former?.drop(DisconnectReason.DUPLICATE_IDENTITY);

  let heardAt = Date.now();
  const silence = setTimeout(() => socket.terminate(), silenceSeconds * 1000);
  socket.on('message', (bytes: Buffer) => {
    heardAt = Date.now();
    silence.refresh();
    socket.pause(); // the next message waits on its way, not in memory
    void member.inTurn(() => member.receive(new Uint8Array(bytes))).then(() => socket.resume());
  });
  socket.on('error', () => socket.terminate());
  socket.on('close', () => {
    clearTimeout(silence);
    const wasSilent = Date.now() - heardAt > (pingSeconds + 2) * 1000; // the network was gone before the connection
    setTimeout(() => member.drop(), (wasSilent ? returnSeconds : closedSeconds) * 1000).unref();
  });
  const value = {
    room: { name: room.name, sid: room.sid },
    participant: member.info(),
    otherParticipants: member.others.map((other) => other.info()),
    serverInfo: { version: '1.9.0', protocol: 16, nodeId: 'small' },
    pingInterval: pingSeconds,
    pingTimeout: silenceSeconds,
    subscriberPrimary: true,
    clientConfiguration: { resumeConnection: ClientConfigSetting.DISABLED }, // after a break the client joins anew
  };
  member.send({ case: 'join', value });
  member.announce();
  member.offer(); // the data channels alone: the first section of an offer carries the connection and has to stay
}

setInterval(() => {
  for (const { members } of rooms.values()) {
    const all = [...members.values()];
    const speakers = all.map(({ sid, loudness }) => ({ sid, active: loudness > speaking, level: loudness / 127 }));
    const streams = all.flatMap((member) => member.pictures).length * (all.length - 1);
    for (const member of all) {
      member.send({ case: 'speakersChanged', value: { speakers } });
      member.loudness = 0;
      member.limitPictures(carried / Math.max(streams, 2));
    }
  }
}, 400).unref();

const sockets = new WebSocketServer({ noServer: true, maxPayload: 2 ** 18 });

/** Lets somebody in whose token has been checked. */
export const receive = (guest: Guest, request: IncomingMessage, socket: Duplex, head: Buffer): void =>
  sockets.handleUpgrade(request, socket, head, (client) => join(client, guest));

export const guests = (): Guest[] =>
  [...rooms.values()].flatMap(({ members }) => [...members.values()].map(({ guest }) => guest));

const find = (room: string, identity: string) => rooms.get(room)?.members.get(identity);
export const setRights = (room: string, identity: string, rights: MediaRights): void =>
  find(room, identity)?.setRights(rights);
export const remove = (room: string, identity: string): void =>
  find(room, identity)?.drop(DisconnectReason.PARTICIPANT_REMOVED);
export function closeRoom(name: string): void {
  for (const member of rooms.get(name)?.members.values() ?? []) member.drop(DisconnectReason.ROOM_DELETED);
}
