import type { ComponentType } from 'preact';
import Call from '~icons/ic/round-call';
import CallEnd from '~icons/ic/round-call-end';
import Cameraswitch from '~icons/ic/round-cameraswitch';
import Hearing from '~icons/ic/round-hearing';
import Mic from '~icons/ic/round-mic';
import MicOff from '~icons/ic/round-mic-off';
import ScreenShare from '~icons/ic/round-screen-share';
import Videocam from '~icons/ic/round-videocam';
import VideocamOff from '~icons/ic/round-videocam-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { runningTimeText } from '../../core/dates';
import { resolveMediaUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { canShareScreen, MediaVideo } from '../../platform/mediaRoom';
import { Avatar } from '../../ui/Avatar';
import css from './CallScreen.module.css';
import { CallScreenState } from './CallScreen.state';
import { callText } from './CallScreen.texts';

interface Props {
  state: CallScreenState;
}

function callStatusLine({ state, videoLayout, seconds, endReason, isHeard }: CallScreenState): string {
  if (state === 'live') return isHeard ? runningTimeText(seconds) : callText('connecting');
  if (state === 'ended') return endReason;
  if (state === 'incoming') return videoLayout ? `🎥 ${callText('incoming_vid')}` : `📞 ${callText('incoming_v')}`;
  return callText(state);
}

interface RoundProps {
  icon: ComponentType;
  label: string;
  run: () => void;
  color?: string;
  /** Whether what the button switches is on. */
  on?: boolean;
  large?: boolean;
}

const Round = ({ icon: Icon, label, run, color, on, large }: RoundProps) => (
  <button
    type="button"
    class={`${css.round} ${large ? css.large : ''}`}
    aria-pressed={on}
    style={color && { '--c': color }}
    onClick={run}
  >
    <i>
      <Icon />
    </i>
    {label}
  </button>
);

const Controls = observer(({ state }: Props) => {
  const { me, speakerOn, canSwitchSpeaker } = state.media;
  const { microphone = true, camera, screen: ownScreen } = me ?? {};
  return (
    <div class={css.controls}>
      <Round
        icon={microphone ? Mic : MicOff}
        label={callText('mic')}
        on={microphone}
        {...(!microphone && { color: '#a67c1d' })}
        run={state.toggleMic}
      />
      {canSwitchSpeaker && (
        <Round
          icon={speakerOn ? VolumeUp : Hearing}
          label={callText('speaker')}
          on={speakerOn}
          {...(speakerOn && { color: '#3b82f6' })}
          run={() => void state.media.setSpeaker(!speakerOn)}
        />
      )}
      <Round
        icon={camera ? Videocam : VideocamOff}
        label={callText('cam')}
        on={!!camera}
        {...(camera && { color: '#7c3aed' })}
        run={state.toggleCamera}
      />
      {camera && <Round icon={Cameraswitch} label={callText('flip')} run={() => void state.media.flipCamera()} />}
      {canShareScreen() && (
        <Round
          icon={ScreenShare}
          label={callText('screen')}
          on={!!ownScreen}
          {...(ownScreen && { color: '#059669' })}
          run={state.toggleScreenShare}
        />
      )}
    </div>
  );
});

export default screen(CallScreenState, ({ state }) => {
  const { peerName, peerPhoto } = state.page.props;
  const { remoteVideo, remoteScreen, media } = state;
  const isClock = state.state === 'live' && state.isHeard;
  const rings = ['calling', 'ringing', 'incoming'].includes(state.state);
  return (
    <div class={`${css.call} ${remoteVideo ? css.filled : ''}`}>
      {remoteVideo && (
        <MediaVideo
          picture={remoteVideo}
          class={remoteScreen ? css.screen : css.face}
          poster={resolveMediaUrl(peerPhoto)}
        />
      )}
      {media.me?.camera && (
        <MediaVideo picture={media.me.camera} class={`${css.own} ${media.frontCamera ? css.mirrored : ''}`} />
      )}
      <div class={css.content}>
        {!remoteVideo && (
          <div class={`${css.peer} ${rings ? css.rings : ''}`}>
            <Avatar name={peerName} photo={peerPhoto} size={124} />
          </div>
        )}
        <h1>{peerName || '—'}</h1>
        <p class={state.state === 'live' ? css.live : ''} role={isClock ? 'timer' : 'status'}>
          {callStatusLine(state)}
        </p>
      </div>
      <footer>
        {state.state === 'live' && <Controls state={state} />}
        {state.state === 'incoming' ? (
          <div class={css.answer}>
            <Round large icon={CallEnd} color="#ea580c" label={callText('decline')} run={state.hangUp} />
            <Round
              large
              icon={state.videoLayout ? Videocam : Call}
              color="#059669"
              label={callText('accept')}
              run={state.acceptCall}
            />
          </div>
        ) : (
          state.state !== 'ended' && (
            <Round large icon={CallEnd} color="#ea580c" label={callText('end')} run={state.hangUp} />
          )
        )}
      </footer>
    </div>
  );
});
