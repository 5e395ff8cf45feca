/*
 * Shows the post that the strip currently points at, as a card with a picture or a film, its words
 * and its counts. `StripCard` tells the strip how far it is in view and when it is swiped, and the
 * strip's answers come back here as `shown`, `inSight` and `isWatched`. Being in sight lets the
 * next picture be fetched and the film exist at all; being watched makes the film play. The wish
 * for sound lives in the state beside the strip, so it outlasts the single post.
 */
import Comment from '~icons/ic/round-chat-bubble';
import Heart from '~icons/ic/round-favorite';
import Flame from '~icons/ic/round-local-fire-department';
import Eye from '~icons/ic/round-visibility';
import VolumeOff from '~icons/ic/round-volume-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { isLeader } from '../../common/leaders';
import { apiClient } from '../core/api';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { isVideoAddress, Video } from '../platform/Video';
import { Button } from '../ui/Button';
import { Empty } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { buttonNames } from './HomeScreen.texts';
import { Dots, Pictures, StripBody, StripCard } from './StripCard';
import strips from './StripCard.module.css';
import { badgeText, stripText } from './strips.texts';
import css from './ViralStrip.module.css';
import type { ViralStripState } from './ViralStrip.state';
import { badgeColor, type ViralPost } from './viral';

/**
 * Gives an empty address for a film or a missing post. `Pictures` drops empty addresses, so a film
 * is never asked for as a picture.
 */
const pictureOf = (post: ViralPost | undefined) => (post && !isVideoAddress(post.mediaUrl) ? post.mediaUrl : '');

const openFeed = () => navigator.push('outreach/ViralFeedScreen');

/** Leaders wait for nobody: it is they who post. */
const NoPosts = observer(() => {
  // Decides both the hint and the button, so whoever is told to post also gets the way there.
  const mayPost = isLeader(apiClient);
  return (
    <div class={look.card}>
      <Empty icon={<Flame />} title={stripText('noPosts')} text={stripText(mayPost ? 'postFirst' : 'noPostsHint')}>
        {mayPost && <Button onClick={() => void openFeed()}>{stripText('viralEngine')}</Button>}
      </Empty>
    </div>
  );
});

/** The leaders' latest posts, one at a time. */
export const ViralStrip = observer(({ state }: { state: ViralStripState }) => {
  const { strip } = state;
  // Undefined while there is nothing to show, hence the check before the card is drawn.
  const post = strip.shown;
  // Out of sight nothing is fetched ahead, and the same goes for an upcoming film. Just the front
  // `Pictures` gets this address, as one request is enough for both layers.
  const next = strip.inSight ? pictureOf(strip.upcoming) : '';
  // The film is keyed by its address, so another film gets a fresh player. `onSilenced` turns the
  // state's sound off, which keeps the following films muted too and changes the button's icon.
  // That button and the dots may sit inside the card because `StripCard` opens the feed only for
  // clicks outside any button but its own.
  return (
    <section>
      <StripBody strip={strip} height="560px" empty={<NoPosts />}>
        {post && (
          <StripCard strip={strip} label={post.title} open={openFeed} class={css.card}>
            <div class={css.media} style={{ '--c': badgeColor(post.badge) }}>
              <Flame class={css.backdrop} />
              <Pictures now={pictureOf(post)} class={css.behind} />
              <Pictures now={pictureOf(post)} next={next} class={css.whole} />
              {isVideoAddress(post.mediaUrl) && strip.inSight && (
                <Video
                  key={post.mediaUrl}
                  class={css.film}
                  address={post.mediaUrl}
                  loop
                  playing={strip.isWatched}
                  muted={!state.sound}
                  onSilenced={() => (state.sound = false)}
                />
              )}
              <div class={css.top}>
                <span class={strips.chip}>
                  <Flame /> {stripText('viral')}
                </span>
                <span class={strips.tag}>{badgeText.any(post.badge)}</span>
              </div>
              <button
                type="button"
                class={css.sound}
                aria-label={buttonNames(state.sound ? 'soundOff' : 'soundOn')}
                onClick={state.toggleSound}
              >
                {state.sound ? <VolumeUp /> : <VolumeOff />}
              </button>
            </div>
            <div class={css.words}>
              <h3 class={look.lines}>{post.title}</h3>
              {post.description && <p class={look.lines}>{post.description}</p>}
              <div class={css.counts}>
                <span>
                  <Eye /> <b>{post.views}</b> {stripText('views')}
                </span>
                <span>
                  <Heart /> <b>{post.likes}</b> {stripText('likes')}
                </span>
                <span>
                  <Comment /> <b>{post.comments}</b> {stripText('comments')}
                </span>
              </div>
              <Dots strip={strip} />
            </div>
          </StripCard>
        )}
      </StripBody>
    </section>
  );
});
