import { isYoutubeId } from '../../../../common/youtube';
import { observer } from '../../../core/observer';
import { type MediaPerson, MediaVideo } from '../../../platform/mediaRoom';
import { phoneCall } from '../../../platform/phoneCall';
import type { LiveRoomScreenState } from './LiveRoomScreen.state';
import css from './LiveStage.module.css';

interface Props {
  state: LiveRoomScreenState;
}

const Face = ({ name }: { name: string }) => <i class={css.face}>{[...name.trim()][0]?.toUpperCase() ?? '?'}</i>;

const Tile = observer(({ state, person }: Props & { person: MediaPerson }) => {
  const { name, speaking, microphone, camera, screen } = person;
  const isMirrored = person === state.media?.me && !screen && state.media.frontCamera;
  const picture = screen ?? camera;
  return (
    <div class={`${css.tile} ${speaking ? css.speaking : ''}`}>
      {picture ? (
        <MediaVideo picture={picture} class={screen ? css.screen : isMirrored ? css.mirrored : ''} />
      ) : (
        <Face name={name} />
      )}
      {/* The last picture stands still. */}
      {state.isHostAway && state.isHostOf(person) && <p>{state.stageText}</p>}
      <b>
        {microphone ? '🎙' : '🔇'} {state.isHostOf(person) && '👑 '}
        {name}
      </b>
    </div>
  );
});

const Player = ({ id, title }: { id: string; title: string }) => (
  <iframe
    class={css.player}
    src={`https://www.youtube.com/embed/${id}?autoplay=1&playsinline=1&rel=0&modestbranding=1`}
    title={title}
    allow="autoplay; encrypted-media; picture-in-picture; fullscreen"
    allowFullScreen
  />
);

/** Who is to be seen and heard; a single one fills the page. */
export const LiveStage = observer(({ state }: Props) => {
  const { onStage, roomState, stageText } = state;
  if (!roomState) return null;
  const { status, onYoutube, youtubeId, topic, hostName } = roomState.session;
  if (onYoutube && status === 'live' && isYoutubeId(youtubeId) && !phoneCall.isOpen)
    return <Player id={youtubeId} title={topic} />;
  if (onStage.length === 0)
    return (
      <div class={css.nobody}>
        <Face name={hostName} />
        <h2>{topic}</h2>
        <p>{stageText}</p>
      </div>
    );
  // Two share the height; from three on the first has three fifths of it.
  const others = onStage.length - 1;
  const columns = others > 2 ? 3 : others;
  const first = others > 1 ? 1.5 * Math.ceil(others / columns) : 1;
  return (
    <div class={others ? css.stage : css.alone} style={{ '--columns': columns, '--first': `${first}fr` }}>
      {onStage.map((person) => (
        <Tile key={person.identity} state={state} person={person} />
      ))}
    </div>
  );
});
