/*
 * Draws the feed as a column of posts inside the page frame, with a refresh button and, for
 * leaders, a button for a new post. Scrolling tells the state which place is reached, and the
 * state's `place` and `shown` decide in turn which posts are drawn and which of them holds the
 * film. There is one player for the whole screen, so its film element moves into the post that is
 * shown. The buttons hand their post straight to the state; as the components are observers, what
 * it changes there is drawn without a new reading.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'preact/hooks';
import Add from '~icons/ic/round-add';
import Campaign from '~icons/ic/round-campaign';
import Comment from '~icons/ic/round-chat-bubble';
import Ticket from '~icons/ic/round-confirmation-number';
import Delete from '~icons/ic/round-delete';
import Heart from '~icons/ic/round-favorite';
import HeartOutline from '~icons/ic/round-favorite-border';
import Play from '~icons/ic/round-play-arrow';
import Share from '~icons/ic/round-share';
import Eye from '~icons/ic/round-visibility';
import VolumeOff from '~icons/ic/round-volume-off';
import VolumeUp from '~icons/ic/round-volume-up';
import { formatThousands } from '../../../common/money';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import type { Player } from '../../core/Player';
import { screen } from '../../core/page';
import { buttonNames } from '../../home/HomeScreen.texts';
import { badgeText, stripText } from '../../home/strips.texts';
import { badgeColor, type ViralPost } from '../../home/viral';
import { isVideoAddress } from '../../platform/Video';
import { Button } from '../../ui/Button';
import { Empty, Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import { PlayerFailure } from '../../ui/PlayerView';
import { RefreshButton } from '../../ui/RefreshButton';
import { Spinner } from '../../ui/Spinner';
import css from './ViralFeedScreen.module.css';
import { ViralFeedScreenState } from './ViralFeedScreen.state';
import { viralText as text } from './viral.texts';

interface Props {
  state: ViralFeedScreenState;
}

/** The film of the post that is on the screen: a tap stops it and lets it go on. */
const ViralVideoTile = observer(({ player }: { player: Player }) => {
  const { film, ready, playing, buffering, failed, muted, shape } = player;
  const picture = useRef<HTMLDivElement>(null);
  // The player owns the film's element, so it is put in by hand and not drawn. `failed` counts
  // too: the failure is drawn without this box, and the box that comes back after it is new and
  // empty, even when `film` is still the same element.
  useEffect(() => {
    picture.current?.replaceChildren(...(film ? [film] : []));
  }, [film, failed]);
  // Stands below the hooks, which must run in the same order at every drawing.
  if (failed)
    return (
      <div class={css.failed}>
        <PlayerFailure player={player} />
      </div>
    );
  // While the film is not ready or waits for data the spinner wins, also over a pause; the play
  // sign is left for a film that is ready and rests.
  return (
    <>
      <div ref={picture} class={shape < 1 ? css.upright : css.film} />
      <button
        type="button"
        class={css.surface}
        aria-label={buttonNames(playing ? 'pause' : 'play')}
        onClick={player.togglePlayPause}
      >
        {!ready || buffering ? <Spinner /> : !playing && <Play />}
      </button>
      <button
        type="button"
        class={css.sound}
        aria-label={buttonNames(muted ? 'soundOn' : 'soundOff')}
        onClick={player.toggleSound}
      >
        {muted ? <VolumeOff /> : <VolumeUp />}
      </button>
    </>
  );
});

const Post = observer(({ state, post }: Props & { post: ViralPost }) => {
  const { mediaUrl, title, description, badge, eventCode, likes, myReaction, comments, views } = post;
  // The ending of the address decides: `a.mp4` is a film, while `a.gif` and also `a.mp4?x=1` are
  // drawn as pictures.
  const isFilm = isVideoAddress(mediaUrl);
  // Unfolds title and description together. It lives as long as the post is drawn, so a post left
  // by more than one place comes back folded.
  const [isWhole, setWhole] = useState(false);
  // A neighbour with a film stays without it until it is shown, since the one element can't be in
  // two posts. A photo is drawn twice, the smaller version behind the larger.
  return (
    <>
      {isFilm ? (
        post === state.shown && <ViralVideoTile player={state.player} />
      ) : (
        <>
          <Picture src={smallPictureUrl(mediaUrl, 80)} class={css.behind} />
          <Picture src={smallPictureUrl(mediaUrl, 480)} class={css.photo} />
        </>
      )}
      <div class={css.over}>
        <div class={css.words}>
          <span class={css.badge} style={{ '--c': badgeColor(badge) }}>
            {badgeText.any(badge)}
          </span>
          <h2 class={isWhole ? undefined : look.lines}>{title}</h2>
          {description && (
            <button type="button" class={css.text} aria-expanded={isWhole} onClick={() => setWhole(!isWhole)}>
              <span class={isWhole ? css.whole : look.lines}>{description}</span>
            </button>
          )}
          {eventCode && (
            <div class={css.event}>
              <Button
                kind="primary"
                icon={<Ticket />}
                onClick={() => void navigator.push('events/BuyTicketScreen', { code: eventCode })}
              >
                {text('buyTicket')}
              </Button>
              <Button icon={<Share />} busy={state.sharing.busy} onClick={() => void state.shareViralEvent(post)}>
                {text('share')}
              </Button>
            </div>
          )}
          <small>
            <Eye /> {text('views', { n: formatThousands(views) })}
          </small>
        </div>
        <div class={css.buttons}>
          <button
            type="button"
            aria-label={`${text('like')}: ${formatThousands(likes)}`}
            aria-pressed={!!myReaction}
            onClick={() => void state.react(post)}
          >
            {myReaction ? <Heart /> : <HeartOutline />}
            <small>{formatThousands(likes)}</small>
          </button>
          <button
            type="button"
            aria-label={`${text('comments')}: ${formatThousands(comments)}`}
            onClick={() => void state.openViralComments(post)}
          >
            <Comment />
            <small>{formatThousands(comments)}</small>
          </button>
          {state.isLeader && (
            <button type="button" class={css.delete} onClick={() => void state.deleteViralPost(post)}>
              <Delete />
              <small>{text('delete')}</small>
            </button>
          )}
        </div>
      </div>
    </>
  );
});

/** Each post fills the screen. Only the one that is seen and its neighbours are drawn. */
const Posts = observer(({ state }: Props) => {
  const { place, list, loaded } = state;
  const { items } = list;
  const scroller = useRef<HTMLDivElement>(null);
  // The nearest post counts: at a height of 800, a scroll of 1150 is place 1 (1.44) and one of
  // 1250 is place 2 (1.56).
  const placeOf = ({ scrollTop, clientHeight }: HTMLElement) => Math.round(scrollTop / clientHeight);
  // In another list the post that is seen may stand elsewhere.
  useLayoutEffect(() => {
    const element = scroller.current as HTMLDivElement;
    // Works before the browser paints, so no wrong post flashes up. `loaded` is needed beside
    // `items`: going back to the newest post changes the place only after the new list is there.
    // Scrolling itself changes neither, so the finger is not disturbed.
    if (placeOf(element) !== place) element.scrollTop = place * element.clientHeight;
  }, [items, loaded]);
  // Place 0 draws posts 0 and 1, place 5 draws 4, 5 and 6. The stylesheet is given the full count
  // and each post's place in the whole list, because the drawn slice alone doesn't tell where they
  // stand. Keys by id keep a post's element while the slice moves on.
  return (
    <div ref={scroller} class={css.posts} onScroll={({ currentTarget }) => state.show(placeOf(currentTarget))}>
      <div class={css.all} style={{ '--count': items.length }}>
        {items.slice(Math.max(0, place - 1), place + 2).map((post) => (
          <article key={post.id} style={{ '--place': items.indexOf(post) }}>
            <Post state={state} post={post} />
          </article>
        ))}
      </div>
    </div>
  );
});

/** The leaders' posts to the whole organisation, one after the other. */
export default screen(ViralFeedScreenState, ({ state }) => {
  const { list, isLeader } = state;
  // The refresh button goes back to the newest post, whereas a retry only reads the list. The
  // notice of a post on its way stands outside `Loaded`, so it doesn't depend on there being
  // posts.
  return (
    <PageFrame
      fills
      title={text('title')}
      subtitle={text('channel')}
      actions={<RefreshButton of={list.loading} load={state.loadViralFeed} />}
      fab={
        isLeader && (
          <button type="button" onClick={() => void state.publishViralPost()}>
            <Add />
            <span>{text('newPost')}</span>
          </button>
        )
      }
    >
      <div class={look.above}>
        <NewOnItsWay path="/v1/viral/create.php" there={list.items} />
      </div>
      <Loaded
        of={list.loading}
        retry={list.load}
        isEmpty={!list.items.length}
        empty={
          <Empty
            icon={<Campaign />}
            title={stripText('noPosts')}
            text={isLeader ? text('firstPost') : stripText('noPostsHint')}
          />
        }
      >
        <Posts state={state} />
      </Loaded>
    </PageFrame>
  );
});
