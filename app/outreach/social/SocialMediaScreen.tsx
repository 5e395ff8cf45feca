/*
 * Draws the running session, the day's minutes, a row for each platform and the posts. The
 * components hold no state of their own: they read the screen's state and socialUsage as observers
 * and call the state's methods on a tap. The session banner and the posts stand outside the part
 * that waits for links and usage, so a visit can be ended and a post written while that part is
 * loading. The posts have their own loading and retry. Colours and meter widths reach the styles
 * as the custom properties --c and --v.
 */
import type { ComponentType } from 'preact';
import Chat from '~icons/ic/round-chat-bubble';
import Done from '~icons/ic/round-check-circle';
import Facebook from '~icons/ic/round-facebook';
import More from '~icons/ic/round-more-vert';
import Music from '~icons/ic/round-music-note';
import Camera from '~icons/ic/round-photo-camera';
import Play from '~icons/ic/round-play-circle';
import Plane from '~icons/ic/round-send';
import Share from '~icons/ic/round-share';
import Robot from '~icons/ic/round-smart-toy';
import Stop from '~icons/ic/round-stop';
import Timer from '~icons/ic/round-timer';
import Tune from '~icons/ic/round-tune';
import Work from '~icons/ic/round-work';
import type { SocialSite } from '../../../common/socialLinks';
import { runningTimeText } from '../../core/dates';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { unsentTo } from '../../core/unsent';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { FigureTiles } from '../../ui/FigureTiles';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay, OnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import css from './SocialMediaScreen.module.css';
import { postsPath, SocialMediaScreenState, type SocialPost, socialHandleLabel } from './SocialMediaScreen.state';
import { socialText as text } from './social.texts';
import { type SocialPlatform, socialPlatforms, socialUsage } from './usage';

/**
 * Typed by every site, so a site added to SocialSite without an icon here doesn't compile.
 */
const icons: Record<SocialSite, ComponentType> = {
  facebook: Facebook,
  telegram: Plane,
  tiktok: Music,
  youtube: Play,
  instagram: Camera,
  linkedin: Work,
  whatsapp: Chat,
};

interface Props {
  state: SocialMediaScreenState;
}

/**
 * The meter's width: 15 of 60 minutes give 25%, and anything beyond the limit stays at 100%. A
 * limit of 0 is taken as 1 to avoid dividing by zero, so 0 of 0 is an empty meter and 5 of 0 a
 * full one.
 */
const part = (used: number, limit: number) => `${Math.min(100, (100 * used) / (limit || 1))}%`;

/**
 * Drawn only during a session. The seconds advance because elapsed follows the state's tick, which
 * this observer reads; a clock read here directly would stand still between drawings. Ending isn't
 * awaited, as the state clears the session at once and the banner goes with it.
 */
const SessionBanner = observer(({ state }: Props) => {
  if (!state.session) return null;
  const { key, label, color } = state.session.platform;
  const Icon = icons[key];
  return (
    <section class={`${look.card} ${look.row} ${css.session}`} style={{ '--c': color }}>
      <span class={look.tile}>
        <Icon />
      </span>
      <span class={look.grow}>
        <small>
          {label} · {text('active')}
        </small>
        <b>{runningTimeText(state.elapsed)}</b>
      </span>
      <Button kind="danger" icon={<Stop />} onClick={() => void state.endSocialSession()}>
        {text('end')}
      </Button>
    </section>
  );
});

/**
 * The properties are set on a wrapper around the card, so that its icon and the meter inside
 * inherit them.
 */
const Usage = observer(({ state }: Props) => {
  const { usedTotal, limitTotal } = state;
  // Only beyond the limit: 60 of 60 minutes still counts as on track here, while a platform's own
  // row changes colour on reaching its limit.
  const over = usedTotal > limitTotal;
  const colour = { '--c': over ? '#fb923c' : '#10b981' };
  return (
    <div style={{ ...colour, '--v': part(usedTotal, limitTotal) }}>
      <Card
        icon={<Timer />}
        title={text('today')}
        end={
          <span class={look.state} style={colour}>
            {text(over ? 'over' : 'on_track')}
          </span>
        }
      >
        <p class={css.total}>
          <b>{usedTotal}</b> / {limitTotal} {text('min')}
        </p>
        <span class={look.meter} />
      </Card>
    </div>
  );
});

/**
 * The button that opens the platform is empty and takes its name from aria-label. It stands beside
 * the others instead of around them, since a button may not contain another button. A row without
 * a link offers to add one, yet can still be opened.
 */
const PlatformRow = observer(({ state, platform }: Props & { platform: SocialPlatform }) => {
  const { key, label, color } = platform;
  // The minutes of sessions already ended; a running one is added when it ends, and until then
  // only the banner shows its time.
  const used = socialUsage.minutesOn(platform);
  const limit = socialUsage.limitOf(platform);
  const link = state.linkOf(platform);
  const Icon = icons[key];
  const isOver = used >= limit;
  // Shared by the context menu, which a long press opens on many phones, and by the visible
  // button, so the limit can also be reached by keyboard.
  const changeLimit = () => void state.changeLimit(platform);
  return (
    <article
      class={state.isOn(platform) ? css.running : css.platform}
      style={{ '--c': color }}
      onContextMenu={(event) => {
        // Keeps the browser's own menu from opening over the limit editor.
        event.preventDefault();
        changeLimit();
      }}
    >
      <button type="button" class={css.open} aria-label={label} onClick={() => state.openSocialProfile(platform)} />
      <span class={look.tile}>
        <Icon />
      </span>
      <div class={css.about} style={{ '--c': isOver ? '#fb923c' : color }}>
        <p class={css.name}>
          <b>{label}</b>
          <span>
            <b>{used}</b> / {limit} {text('min')}
          </span>
        </p>
        {link ? (
          <small class={`${look.soft} ${look.oneLine}`}>{socialHandleLabel(platform, link)}</small>
        ) : (
          <button type="button" class={css.addLink} onClick={() => void state.addLink(platform)}>
            {text('no_link')}
          </button>
        )}
        <span class={look.meter} style={{ '--v': part(used, limit) }} />
      </div>
      <button type="button" class={look.tool} aria-label={`${label}: ${text('limit')}`} onClick={changeLimit}>
        <Tune />
      </button>
    </article>
  );
});

/**
 * A sent post loses its share button but keeps its menu, so that its text can still be copied or
 * the post deleted. The border adds "80" to the colour for half transparency, which works only
 * while a platform's colour is written with six hex digits.
 */
const SocialPostCard = observer(({ state, post }: Props & { post: SocialPost }) => {
  const { key, label, color } = post.platform;
  const Icon = icons[key];
  // A post also counts as sent while the request that says so is still waiting to go out.
  // Otherwise the share button would remain, and the member might post the same text twice.
  const isSent = post.status === 'sent' || unsentTo(postsPath, { action: 'send', id: post.id }).length > 0;
  return (
    <article class={css.post} style={{ '--c': color, borderColor: isSent ? '#10b98180' : `${color}80` }}>
      <header>
        <Icon />
        <b class={look.grow}>{label}</b>
        {isSent && <Done class={css.done} aria-label={text('posted')} />}
        <button
          type="button"
          class={look.tool}
          aria-label={`${text('more')}: ${label}`}
          onClick={() => void state.openPostMenu(post)}
        >
          <More />
        </button>
      </header>
      <p class={look.lines}>{post.text}</p>
      {!isSent && (
        <Button icon={<Share />} onClick={() => void state.sharePostAndCheckIn(post)}>
          {text('share')}
        </Button>
      )}
      <OnItsWay path={postsPath} about={{ id: post.id }} />
    </article>
  );
});

/**
 * Posts still being created are shown above the loaded list, and get the pending ones to compare
 * with. In the list the pending come before the sent. The note that there are none needs both to
 * be empty.
 */
const PostsCard = observer(({ state }: Props) => {
  // The two figures have different sources: pending is counted from the list, while posted uses
  // the server's total, because the list holds only the latest sent posts. The second figure can
  // therefore be higher than the number of cards below it.
  const { pending, sent, sentTotal, postsLoading } = state;
  return (
    <section class={`${look.card} ${look.column}`}>
      <header class={look.row} style={{ '--c': 'var(--violet)' }}>
        <span class={look.tile}>
          <Robot />
        </span>
        <span class={look.grow}>
          <h2>{text('ai')}</h2>
          <small class={look.soft}>{text('ai_sub')}</small>
        </span>
      </header>
      <div class={look.answers}>
        <Button kind="primary" onClick={() => void state.writePost(true)}>
          {text('draft')}
        </Button>
        <Button kind="outline" onClick={() => void state.writePost(false)}>
          {text('write')}
        </Button>
      </div>
      <NewOnItsWay path={postsPath} about={{ action: 'create' }} text={(post) => post.text} there={pending} />
      <Loaded of={postsLoading} retry={state.reloadSocialPosts}>
        <FigureTiles
          tiles={[
            { label: text('pending'), value: String(pending.length), colour: '#ffd966' },
            { label: text('posted'), value: String(sentTotal), colour: '#10b981' },
          ]}
        />
        {[...pending, ...sent].map((post) => (
          <SocialPostCard key={post.id} state={state} post={post} />
        ))}
        {!pending.length && !sent.length && <p class={css.none}>{text('none')}</p>}
      </Loaded>
    </section>
  );
});

/** The member's time on other platforms, and what is to be posted there. */
export default screen(SocialMediaScreenState, ({ state }) => (
  <PageFrame title={text('title')} subtitle={text('sub')} refresh={state.loadSocialMedia}>
    <SessionBanner state={state} />
    <Loaded of={state.loading} retry={state.loadSocialMedia}>
      <Usage state={state} />
      <div class={look.row}>
        <h2 class={`${look.title} ${look.grow}`}>{text('platforms')}</h2>
        <span class={look.soft}>{socialPlatforms.length}</span>
      </div>
      <div class={css.platforms}>
        {socialPlatforms.map((platform) => (
          <PlatformRow key={platform.key} state={state} platform={platform} />
        ))}
      </div>
    </Loaded>
    <PostsCard state={state} />
  </PageFrame>
));
