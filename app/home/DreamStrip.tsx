import Sparkle from '~icons/ic/round-auto-awesome';
import OpenInNew from '~icons/ic/round-open-in-new';
import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { isVideoAddress, Video } from '../platform/Video';
import look from '../ui/look.module.css';
import css from './DreamStrip.module.css';
import type { DreamStripState } from './DreamStrip.state';
import { type DreamStripItem, targetText } from './dreams';
import { buttonNames } from './HomeScreen.texts';
import { homeText } from './home.texts';
import { Dots, Pictures, StripBody, StripCard, StripHead } from './StripCard';
import strips from './StripCard.module.css';
import { stripText } from './strips.texts';

const pictureOf = (dream: DreamStripItem | undefined) =>
  dream && !isVideoAddress(dream.imageUrl) ? dream.imageUrl : '';

const openDreamBoard = () => navigator.push('growth/DreamBoardScreen');

/** The member's own dreams, one at a time. */
export const DreamStrip = observer(({ state }: { state: DreamStripState }) => {
  const { strip, film } = state;
  const dream = strip.shown;
  const place = `${strip.index + 1} / ${strip.items.length}`;
  return (
    <section>
      <StripHead
        mark={
          <span class={css.mark}>
            <Sparkle />
          </span>
        }
        title={homeText('dreamBoard')}
        count={strip.items.length}
        icon={<OpenInNew />}
        open={openDreamBoard}
      />
      <StripBody
        strip={strip}
        height="400px"
        empty={
          <button type="button" class={css.empty} onClick={() => void openDreamBoard()}>
            <Sparkle />
            <b>{stripText('noDreams')}</b>
            <span>{stripText('noDreamsHint')}</span>
          </button>
        }
      >
        {dream && (
          <StripCard strip={strip} label={dream.title} open={openDreamBoard} class={css.card}>
            <Sparkle class={css.backdrop} />
            <Pictures now={pictureOf(dream)} next={strip.inSight ? pictureOf(strip.upcoming) : ''} />
            {film && strip.inSight && (
              <Video
                key={film}
                class={css.film}
                address={film}
                loop
                playing={state.playing && strip.isWatched}
                onReady={() => (state.ready = film)}
              />
            )}
            <div class={css.shade} />
            <div class={css.top}>
              <span class={strips.chip}>
                <Sparkle /> {stripText('dream')}
              </span>
              <span class={strips.chip}>{place}</span>
            </div>
            {film && state.ready === film && (
              <button
                type="button"
                class={css.play}
                aria-label={buttonNames(state.playing ? 'pause' : 'play')}
                onClick={state.togglePlayback}
              >
                {state.playing ? <Pause /> : <Play />}
              </button>
            )}
            <div class={css.words}>
              <span class={strips.tag} style={{ '--c': dream.completed ? '#10b981' : '#ffd966' }}>
                {targetText(dream)}
              </span>
              <h3 class={look.lines}>{dream.title}</h3>
              {dream.description && <p class={look.lines}>{dream.description}</p>}
              <div class={css.progress} style={{ '--part': (strip.index + 1) / strip.items.length }} />
              <Dots strip={strip} />
            </div>
          </StripCard>
        )}
      </StripBody>
    </section>
  );
});
