/*
 * Draws the controls for a `Player` that is handed in, be it a sound or a film. Position, speed,
 * full screen and failure are read from the player, and the buttons and the bar call back into it,
 * so what they show comes from there. `SoundControls` and `FilmView` are put together from the
 * same pieces. The film view also places the player's film element in the page, and remembers
 * whether its controls show and when it was last tapped.
 */
import { useEffect, useRef, useState } from 'preact/hooks';
import Forward from '~icons/ic/round-forward-10';
import Fullscreen from '~icons/ic/round-fullscreen';
import FullscreenExit from '~icons/ic/round-fullscreen-exit';
import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import Back from '~icons/ic/round-replay-10';
import * as shared from '../../common/sharedWords';
import { runningTimeText } from '../core/dates';
import { textOf, textTable } from '../core/language';
import { observer } from '../core/observer';
import type { Player } from '../core/Player';
import { Button } from './Button';
import { retry } from './Loaded';
import css from './PlayerView.module.css';
import { Spinner } from './Spinner';

const text = textTable({
  failed: {
    am: 'ሚዲያውን መጫን አልተቻለም — ኢንተርኔትዎን ያረጋግጡ',
    en: 'Could not load media — check your internet',
    om: "Miidiyaa fe'uu hin dandeenye",
    ti: 'ሚድያ ክጽዕን ኣይከኣለን',
  },
  play: shared.play,
  pause: shared.pause,
  back: { am: '10 ሰከንድ ወደ ኋላ', en: 'Back 10 seconds', om: "Sekondii 10 duubatti deebi'i", ti: '10 ካልኢት ንድሕሪት' },
  forward: { am: '10 ሰከንድ ወደ ፊት', en: 'Forward 10 seconds', om: 'Sekondii 10 fuulduratti darbi', ti: '10 ካልኢት ንቕድሚት' },
  place: { am: 'የደረሱበት ቦታ', en: 'Position', om: 'Iddoo amma jiru', ti: 'ዘሎ ቦታ' },
  speed: shared.speed,
  controls: { am: 'መቆጣጠሪያዎች', en: 'Controls', om: "To'annoowwan", ti: 'መቆጻጸሪታት' },
  full: shared.fullScreen,
  small: { am: 'ከሙሉ ስክሪን ውጣ', en: 'Leave full screen', om: "Iskiriinii guutuu keessaa ba'i", ti: 'ካብ ምሉእ ስክሪን ውጻእ' },
});

interface Props {
  player: Player;
  /** What the button with the speed does, where it doesn't go to the next one. */
  chooseSpeed?: (() => unknown) | undefined;
}

/** Why nothing plays, with a way to try again. */
export const PlayerFailure = observer(({ player }: { player: Player }) => (
  <div class={css.failed} role="alert">
    <span>⚠️ {text('failed')}</span>
    <Button onClick={player.again}>{textOf(retry)}</Button>
  </div>
));

/**
 * Going back stays possible while skipping is blocked. The forward button alone gives way, to an
 * empty `<i>`, so the row still has three children.
 */
const Buttons = observer(({ player }: { player: Player }) => (
  <div class={css.buttons}>
    <button type="button" aria-label={text('back')} onClick={() => player.seekBy(-10)}>
      <Back />
    </button>
    <button
      type="button"
      class={css.play}
      aria-label={text(player.playing ? 'pause' : 'play')}
      onClick={player.togglePlayPause}
    >
      {player.playing ? <Pause /> : <Play />}
    </button>
    {player.isSkipBlocked ? (
      <i />
    ) : (
      <button type="button" aria-label={text('forward')} onClick={() => player.seekBy(10)}>
        <Forward />
      </button>
    )}
  </div>
));

/**
 * Without `chooseSpeed` a tap calls `cyclePlaybackSpeed`. It is taken off the player and called as
 * a bare function, so it must not depend on being called on its object.
 */
const Speed = observer(({ player, chooseSpeed = player.cyclePlaybackSpeed }: Props) => (
  <button
    type="button"
    class={css.speed}
    aria-label={`${text('speed')}: ${speedText(player.speed)}`}
    onClick={() => void chooseSpeed()}
  >
    {speedText(player.speed)}
  </button>
));

/** "1.0x", "1.25x" */
export const speedText = (speed: number): string => `${Number.isInteger(speed) ? speed.toFixed(1) : speed}x`;

const Bar = observer(({ player, disabled }: { player: Player; disabled?: boolean }) => {
  const { position, buffered } = player;
  // A duration of 0 becomes 1, so that nothing below divides by zero; the bar stays disabled until
  // there is a real one.
  const duration = player.duration || 1;
  // 30 seconds of 120 give "25%"; a position beyond the end is held at "100%".
  const part = (seconds: number) => `${Math.min(100, (100 * seconds) / duration)}%`;
  return (
    <input
      type="range"
      class={css.bar}
      aria-label={text('place')}
      aria-valuetext={runningTimeText(position)}
      min={0}
      max={duration}
      step="any"
      value={position}
      disabled={disabled || !player.duration}
      style={{ '--played': part(position), '--buffered': part(buffered) }}
      onInput={(event) => player.seek(Number(event.currentTarget.value))}
    />
  );
});

/** What steers a sound. */
export const SoundControls = observer(({ player, chooseSpeed }: Props) => (
  <div class={css.sound}>
    <Bar player={player} />
    <div class={css.times}>
      <span>{runningTimeText(player.position)}</span>
      <span>{runningTimeText(player.duration)}</span>
    </div>
    <div class={css.row}>
      <Buttons player={player} />
      <Speed player={player} chooseSpeed={chooseSpeed} />
    </div>
  </div>
));

/**
 * A film with its controls, which go by themselves while it plays. A tap brings them or sends them away; two taps leap
 * 10 seconds, back on its left half and on on its right.
 */
export const FilmView = observer(({ player, chooseSpeed }: Props) => {
  const { film, playing, isFullScreen } = player;
  const picture = useRef<HTMLDivElement>(null);
  const lastTap = useRef(0);
  // A new object with each touch: the controls then stay for another 3 seconds.
  const [controls, setControls] = useState({ shown: true });
  const show = () => setControls({ shown: true });
  // Preact draws an empty box, and this effect puts the player's element into it. A failure takes
  // the box off the page, so `failed` has to be watched too: once it clears, the new box needs the
  // film again.
  useEffect(() => {
    picture.current?.replaceChildren(...(film ? [film] : []));
  }, [film, player.failed]);
  // The timer runs only while the film plays with its controls shown. Pausing clears it, and
  // playing on begins the 3 seconds anew.
  useEffect(() => {
    if (!controls.shown || !playing) return undefined;
    const hide = setTimeout(() => setControls({ shown: false }), 3000);
    return () => clearTimeout(hide);
  }, [controls, playing]);
  // The effect returns this function as its cleanup, so it runs when the view goes away, not when
  // it appears.
  useEffect(() => player.leaveFullScreen, []);

  // Stands below the hooks, which must run in the same order at each drawing, failed or not.
  if (player.failed) return <PlayerFailure player={player} />;

  const tap = ({ clientX, currentTarget, timeStamp }: MouseEvent) => {
    // Taps 250 ms apart count as a pair, 300 ms apart they don't. As each tap is remembered, a
    // third quick one pairs with the second and leaps again.
    const isSecond = timeStamp - lastTap.current < 300;
    lastTap.current = timeStamp;
    // A first tap acts at once, without waiting for another. If a second follows, `show` below
    // brings the controls back, whichever way the first had switched them.
    if (!isSecond) return setControls({ shown: !controls.shown });
    const { left, width } = (currentTarget as HTMLElement).getBoundingClientRect();
    // With the left edge at 100 and a width of 300 the middle is 250: a tap at 240 goes back, one
    // at 260 goes on.
    const isLeft = clientX < left + width / 2;
    // Where skipping is blocked, two taps on the right leap nowhere and only show the controls.
    if (isLeft || !player.isSkipBlocked) player.seekBy(isLeft ? -10 : 10);
    show();
  };
  // A click within the controls reaches `show` in the capture phase, before the button's own
  // handler, so using them restarts the 3 seconds. While paused they stay in view even if `shown`
  // is false.
  return (
    <div class={`${css.film} ${isFullScreen ? css.full : ''}`} style={{ '--shape': player.shape }}>
      <div ref={picture} class={css.picture} />
      <button type="button" class={css.surface} aria-label={text('controls')} onClick={tap} />
      {(!player.ready || player.buffering) && (
        <div class={css.waiting}>
          <Spinner size={62} />
        </div>
      )}
      {player.ready && (
        <div class={`${css.controls} ${controls.shown || !playing ? '' : css.away}`} onClickCapture={show}>
          <Buttons player={player} />
          <div class={css.foot}>
            <div class={css.row}>
              <span class={css.time}>
                {runningTimeText(player.position)} / {runningTimeText(player.duration)}
              </span>
              <Speed player={player} chooseSpeed={chooseSpeed} />
              <button
                type="button"
                class={css.screen}
                aria-label={text(isFullScreen ? 'small' : 'full')}
                onClick={isFullScreen ? player.leaveFullScreen : player.enterFullScreen}
              >
                {isFullScreen ? <FullscreenExit /> : <Fullscreen />}
              </button>
            </div>
            <Bar player={player} disabled={player.isSkipBlocked} />
          </div>
        </div>
      )}
    </div>
  );
});
