/*
 * Lists the testimonials about a member in two groups, those waiting for approval and those
 * approved, with buttons that move them from one status to another. The tab creates one change
 * handler and one sound player and hands both to every card, so the cards can tell which of them
 * is being changed or played. The handler is given reload, the function that has the hub read
 * again. The cards keep no status themselves and follow the list they are given.
 */
import { useEffect, useState } from 'preact/hooks';
import Person from '~icons/ic/round-person';
import { resolveMediaUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { SoundPlayer } from '../../core/SoundPlayer';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { SectionCard } from '../../ui/SectionCard';
import { confirmHubDelete } from './confirmHubDelete';
import { type HubChange, useHubChange } from './HubChange';
import css from './HubReviewsTab.module.css';
import { HubTabFrame } from './HubTabFrame';
import { HubThumbnail } from './HubThumbnail';
import { hubItemLabel as text } from './hubItems.texts';
import type { HubTestimonial } from './profileHub';

/**
 * A kind that isn't listed here gives undefined, which draws nothing.
 */
const marks: Record<string, string> = { text: '📝', audio: '🎙', video: '🎬' };

interface CardProps {
  testimonial: HubTestimonial;
  change: HubChange;
  player: SoundPlayer;
}

/**
 * Draws a button only for sound or video with a usable address. Sound plays in place through the
 * shared player, video opens on a page of its own, and a written testimonial shows nothing here.
 */
const Media = observer(({ testimonial: { id, kind, media, author_name }, player }: CardProps) => {
  const address = resolveMediaUrl(media);
  if (!address) return null;
  // The key has to be the same string that toggle gets below. As the player is shared, the key can
  // match only one card's id at a time.
  const isPlaying = player.key === String(id);
  if (kind === 'audio')
    return (
      <Button
        kind="link"
        class={css.media}
        onClick={() => (isPlaying ? player.stop() : void player.toggle(address, String(id)))}
      >
        {isPlaying ? '⏹' : '▶ 🎙'}
      </Button>
    );
  if (kind === 'video')
    return (
      <Button
        kind="link"
        class={css.media}
        onClick={() => void navigator.push('library/VideoPlayerPage', { address, title: author_name })}
      >
        ▶ 🎬
      </Button>
    );
  return null;
});

const Answers = observer(({ testimonial, change }: CardProps) => {
  const { id, status, author_name } = testimonial;
  // The handler is shared as well, so the id is compared to block only the buttons of the
  // testimonial being changed.
  const busy = change.id === id;
  // A waiting testimonial can be rejected or approved, and both happen without a question.
  if (status === 'pending')
    return (
      <div class={css.answers}>
        <Button
          kind="danger"
          aria-label={`${text('reject')}: ${author_name}`}
          disabled={busy}
          onClick={() => void change.setTestimonialStatus(testimonial, 'rejected')}
        >
          {text('reject')}
        </Button>
        <Button
          class={css.approve}
          aria-label={`${text('approve')}: ${author_name}`}
          busy={busy}
          onClick={() => void change.setTestimonialStatus(testimonial, 'approved')}
        >
          {text('approve')}
        </Button>
      </div>
    );
  // Only deleting asks first. Hiding just sets the status back to pending, so the testimonial
  // returns to the upper group and can be approved again.
  const remove = async () => {
    if (await confirmHubDelete(text('del_q'))) await change.setTestimonialStatus(testimonial, 'deleted');
  };
  return (
    <div class={css.answers}>
      <Button busy={busy} onClick={() => void change.setTestimonialStatus(testimonial, 'pending')}>
        {text('hide')}
      </Button>
      <Button kind="danger" disabled={busy} onClick={() => void remove()}>
        {text('delete')}
      </Button>
    </div>
  );
});

const Testimonial = (props: CardProps) => {
  // Title and stars are joined only where they exist: Coach with a rating of 4 gives Coach · ★★★★,
  // and a rating of 0 leaves just the title. The rating must not be negative, since repeat throws
  // on that. The phone number shows only while the testimonial is waiting.
  const { kind, status, author_name, author_title, author_phone, author_photo, rating, body } = props.testimonial;
  return (
    <li class={css.testimonial}>
      <header class={look.row}>
        <HubThumbnail path={author_photo} size={40} radius={20} icon={<Person />} />
        <div class={look.grow}>
          <b>{author_name}</b>
          <small>{[author_title, '★'.repeat(rating)].filter(Boolean).join(' · ')}</small>
        </div>
        {marks[kind]}
      </header>
      {body && <p>{body}</p>}
      <Media {...props} />
      {status === 'pending' && author_phone && <p class={look.soft}>📞 {author_phone}</p>}
      <Answers {...props} />
    </li>
  );
};

interface Props {
  testimonials: readonly HubTestimonial[];
  /** Has the hub read again. */
  reload: () => Promise<unknown>;
}

/** What others say of the member: first what waits for approval, then what the page shows. */
export const HubReviewsTab = ({ testimonials, reload }: Props) => {
  const change = useHubChange(reload);
  // Made inside useState so that one player outlasts every new rendering; a new one each time
  // would lose track of the sound that is playing.
  const [player] = useState(() => new SoundPlayer());
  // The stop method is returned as the cleanup, so the sound ends when the tab goes away. It is
  // called without its object and has to work that way.
  useEffect(() => player.stop, []);
  // A testimonial with any status other than these two appears in neither group.
  const withStatus = (status: string) => testimonials.filter((testimonial) => testimonial.status === status);
  const [pending, approved] = [withStatus('pending'), withStatus('approved')];
  const list = (shown: HubTestimonial[]) => (
    <ul class={css.list}>
      {shown.map((testimonial) => (
        <Testimonial key={testimonial.id} testimonial={testimonial} change={change} player={player} />
      ))}
    </ul>
  );
  // The waiting group disappears when it is empty, while the approved one stays and says that
  // there is nothing yet.
  return (
    <HubTabFrame add={{ label: text('r_add'), run: () => navigator.push('account/AddTestimonialPage') }}>
      <p class={look.soft}>{text('r_hint')}</p>
      {pending.length > 0 && (
        <SectionCard title={`${text('r_pending')} · ${pending.length}`}>{list(pending)}</SectionCard>
      )}
      <SectionCard title={`${text('r_approved')} · ${approved.length}`}>
        {approved.length ? list(approved) : <p class={look.soft}>{text('empty')}</p>}
      </SectionCard>
    </HubTabFrame>
  );
};
