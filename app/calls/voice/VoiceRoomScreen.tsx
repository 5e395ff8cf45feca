import type { ComponentType } from 'preact';
import BackHand from '~icons/ic/round-back-hand';
import CallEnd from '~icons/ic/round-call-end';
import Hearing from '~icons/ic/round-hearing';
import Down from '~icons/ic/round-keyboard-arrow-down';
import Mic from '~icons/ic/round-mic';
import MicOff from '~icons/ic/round-mic-off';
import More from '~icons/ic/round-more-vert';
import ScreenShare from '~icons/ic/round-screen-share';
import StopShare from '~icons/ic/round-stop-screen-share';
import Videocam from '~icons/ic/round-videocam';
import VideocamOff from '~icons/ic/round-videocam-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { showChoices } from '../../core/choices';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { canShareScreen, type MediaPerson, MediaVideo } from '../../platform/mediaRoom';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import { retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Spinner } from '../../ui/Spinner';
import { openInRoomHost } from '../activeRoom';
import { CallNote } from '../CallNote';
import css from './VoiceRoomScreen.module.css';
import { VoiceRoomScreenState } from './VoiceRoomScreen.state';
import { guestText, voiceRoomText } from './VoiceRoomScreen.texts';
import type { VoicePerson } from './voice';

interface Props {
  state: VoiceRoomScreenState;
}

async function openAdminMenu(state: VoiceRoomScreenState): Promise<void> {
  const isOpen = state.voice?.isOpen;
  const chosen = await showChoices(voiceRoomText('title'), [
    { key: 'guest', label: guestText('guest') },
    isOpen ? { key: 'admins', label: voiceRoomText('admins_mic') } : { key: 'open', label: voiceRoomText('open_mic') },
    { key: 'end', label: voiceRoomText('end_all') },
  ]);
  if (chosen === 'guest') await (await import('./GuestLinks')).openGuestLinks(state.page.props.roomId);
  if (chosen === 'open' || chosen === 'admins') await state.setMicPolicy(chosen);
  if (chosen === 'end') await state.endVoiceRoom();
}

async function openParticipantSheet(state: VoiceRoomScreenState, person: VoicePerson): Promise<void> {
  const label = voiceRoomText(person.canSpeak ? 'revoke' : 'allow');
  if (await showChoices(person.name, [{ key: 'speak', label }])) await state.letSpeak(person, !person.canSpeak);
}

const Tile = observer(({ state, person }: Props & { person: MediaPerson }) => {
  const info = state.infoOf(person);
  const isMe = person === state.media?.me;
  const name = isMe ? voiceRoomText('you') : person.name;
  const open =
    state.voice?.isAdmin && !isMe && info && !info.isAdmin ? () => void openParticipantSheet(state, info) : undefined;
  const inside = (
    <>
      <span class={`${css.face} ${person.speaking ? css.speaking : ''}`}>
        {person.camera ? (
          <MediaVideo picture={person.camera} class={isMe ? css.mirrored : undefined} />
        ) : (
          <Avatar name={isMe ? (info?.name ?? '') : name} photo={info?.photo} size={76} />
        )}
      </span>
      <span class={css.name}>
        {info?.hand && !info.canSpeak && '✋ '}
        {person.microphone ? <Mic class={css.on} /> : <MicOff />}
        {name}
        {!person.microphone && <span class={look.unseen}>{voiceRoomText('muted')}</span>}
      </span>
      {info?.isAdmin && <small>{voiceRoomText('admin')}</small>}
    </>
  );
  return open ? (
    <button
      type="button"
      class={css.tile}
      onClick={open}
      onContextMenu={(event) => {
        event.preventDefault();
        open();
      }}
    >
      {inside}
    </button>
  ) : (
    <div class={css.tile}>{inside}</div>
  );
});

const HandsPanel = observer(({ state }: Props) => (
  <section class={css.hands}>
    <h2>{voiceRoomText('hands')}</h2>
    {state.voice?.hands.slice(0, 4).map((person) => (
      <div key={person.identity} class={look.row}>
        <b class={look.grow}>{person.name}</b>
        <Button kind="link" onClick={() => void state.letSpeak(person, true)}>
          {voiceRoomText('allow')}
        </Button>
      </div>
    ))}
  </section>
));

interface ControlProps {
  icon: ComponentType;
  label: string;
  color: string;
  /** Whether what the button switches is on. */
  on?: boolean;
  run: () => unknown;
  large?: boolean;
}
const Control = ({ icon: Icon, label, color, on, run, large }: ControlProps) => (
  <button
    type="button"
    class={`${css.control} ${large ? css.large : ''}`}
    style={{ '--c': color }}
    aria-pressed={on}
    onClick={() => void run()}
  >
    <i>
      <Icon />
    </i>
    {label}
  </button>
);

const Controls = observer(({ state }: Props) => {
  const { media, isConnected, voice } = state;
  const { microphone = false, camera, screen: ownScreen } = media?.me ?? {};
  const speaks = isConnected && media?.mayPublish;
  return (
    <footer class={css.controls}>
      {speaks && (
        <>
          {media.canSwitchSpeaker && (
            <Control
              icon={media.speakerOn ? VolumeUp : Hearing}
              label={voiceRoomText('speaker')}
              color="#3b82f6"
              on={media.speakerOn}
              run={() => media.setSpeaker(!media.speakerOn)}
            />
          )}
          <Control
            icon={camera ? Videocam : VideocamOff}
            label={voiceRoomText('cam')}
            color="#7c3aed"
            on={!!camera}
            run={state.toggleVoiceCamera}
          />
          <Control
            large
            icon={microphone ? Mic : MicOff}
            label={voiceRoomText(microphone ? 'mic' : 'muted')}
            color="#10b981"
            on={microphone}
            run={state.toggleVoiceMic}
          />
          {canShareScreen() && (
            <Control
              icon={ownScreen ? StopShare : ScreenShare}
              label={voiceRoomText('screen')}
              color="#d4af37"
              on={!!ownScreen}
              run={state.toggleVoiceShare}
            />
          )}
        </>
      )}
      {isConnected && !speaks && (
        <Control
          large
          icon={BackHand}
          label={voiceRoomText(voice?.myHand ? 'hand_down' : 'hand')}
          color="#d4af37"
          on={!!voice?.myHand}
          run={state.toggleRaisedHand}
        />
      )}
      <Control icon={CallEnd} label={voiceRoomText('leave')} color="#f97316" run={state.leaveVoiceRoom} />
    </footer>
  );
});

const Room = observer(({ state }: Props) => {
  const { media, people, voice } = state;
  const sharer = media?.others.find((person) => person.screen);
  return (
    <>
      {media?.state === 'reconnecting' && <p class={css.line}>{voiceRoomText('connecting')}</p>}
      <CallNote media={media} class={css.line} />
      {media?.silenced && <Button onClick={() => void media.startSound()}>{voiceRoomText('hear')}</Button>}
      {media?.me?.screen && (
        <div class={css.sharing}>
          <b class={look.grow}>{voiceRoomText('you_share')}</b>
          <Button kind="link" disabled={state.shareBusy} onClick={() => void state.toggleVoiceShare()}>
            {voiceRoomText('stop_share')}
          </Button>
        </div>
      )}
      {sharer?.screen && (
        <div class={css.screen}>
          <MediaVideo picture={sharer.screen} />
          <b>{voiceRoomText('sharing', { name: sharer.name })}</b>
        </div>
      )}
      {!media?.mayPublish && <p class={css.line}>{voiceRoomText('listen_only')}</p>}
      <div class={css.people}>
        {people.map((person) => (
          <Tile key={person.identity} state={state} person={person} />
        ))}
      </div>
      {voice?.isAdmin && voice.hands.length > 0 && <HandsPanel state={state} />}
    </>
  );
});

const VoiceRoom = screen(VoiceRoomScreenState, ({ state }) => {
  const { voice, error, isConnected, people } = state;
  const { roomTitle } = state.page.props;
  const about = [
    `🎙️ ${voiceRoomText('title')}`,
    voice?.title,
    people.length > 1 && voiceRoomText('people', { n: people.length }),
  ];
  return (
    <PageFrame
      title={roomTitle || voice?.groupTitle || voiceRoomText('title')}
      subtitle={<span class={css.on}>{about.filter(Boolean).join(' · ')}</span>}
      arrow={<Down />}
      actions={
        voice?.isAdmin && (
          <button
            type="button"
            class={look.tool}
            aria-label={voiceRoomText('menu')}
            onClick={() => void openAdminMenu(state)}
          >
            <More />
          </button>
        )
      }
      foot={<Controls state={state} />}
    >
      {isConnected ? (
        <Room state={state} />
      ) : (
        <div class={css.waiting}>
          {error ? <MicOff /> : <Spinner />}
          <p role="status">{error || voiceRoomText('connecting')}</p>
          {error && <Button onClick={() => void state.joinVoiceRoom()}>{textOf(retry)}</Button>}
        </div>
      )}
    </PageFrame>
  );
});

export default openInRoomHost(VoiceRoom, ({ roomId, roomTitle }) => ({ key: `voice:${roomId}`, title: roomTitle }));
