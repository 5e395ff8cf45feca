/*
 * Draws one dream: its photos, title, target year, words and film, with buttons to edit or delete
 * it. What is drawn comes from the dream in the state, so an edit that replaces it redraws the
 * page. The gallery and the film keep a little state of their own, and their keys are made of the
 * addresses they show, which starts them afresh when those change.
 */
import { useState } from 'preact/hooks';
import Sparkle from '~icons/ic/round-auto-awesome';
import CalendarMonth from '~icons/ic/round-calendar-month';
import Delete from '~icons/ic/round-delete';
import Edit from '~icons/ic/round-edit';
import Image from '~icons/ic/round-image';
import { textOf } from '../../core/language';
import { resolveMediaUrl, smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { screen } from '../../core/page';
import { PlainFilm } from '../../platform/Video';
import { Button } from '../../ui/Button';
import { retry } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import css from './DreamDetailScreen.module.css';
import { DreamDetailScreenState } from './DreamDetailScreen.state';
import { type DreamRecord, nextYear } from './dreams';
import { dreamText as text } from './dreams.texts';

/** The photos side by side, to be swiped; a tap shows one whole. */
const Gallery = ({ dream: { title, imagePaths } }: { dream: DreamRecord }) => {
  // The place of the photo in view, worked out from how far the row is scrolled. With a row 360
  // wide, a scrollLeft of 500 gives 1.39, rounded to 1, so the second dot is marked; the mark
  // moves on halfway between two photos.
  const [shown, setShown] = useState(0);
  // Spoken in each photo's label, such as "2 / 3". A single photo gets no dots.
  const count = imagePaths.length;
  return (
    <div class={css.gallery}>
      <div
        class={css.photos}
        onScroll={({ currentTarget: { scrollLeft, clientWidth } }) => setShown(Math.round(scrollLeft / clientWidth))}
      >
        {imagePaths.map((path, place) => (
          <button
            key={path}
            type="button"
            aria-label={`${title} ${place + 1} / ${count}`}
            onClick={() => void navigator.push('messenger/PhotoViewerPage', { address: resolveMediaUrl(path), title })}
          >
            <Image />
            <Picture src={smallPictureUrl(path, 480)} />
          </button>
        ))}
      </div>
      {count > 1 && (
        <div class={css.dots}>
          {imagePaths.map((path, place) => (
            <i key={path} class={place === shown ? css.here : undefined} />
          ))}
        </div>
      )}
    </div>
  );
};

const Film = ({ address }: { address: string }) => {
  // An error of the player swaps it for a note. Trying again sets this back to false, which mounts
  // a new player on the same address; another address gets a new Film through its key and so
  // begins unbroken.
  const [isBroken, setBroken] = useState(false);
  return (
    <section class={css.film}>
      <h2>{text('video')}</h2>
      {isBroken ? (
        <div class={look.note} role="alert">
          <span class={look.grow}>{text('no_video')}</span>
          <Button kind="link" onClick={() => setBroken(false)}>
            {textOf(retry)}
          </Button>
        </div>
      ) : (
        <PlainFilm src={address} onError={() => setBroken(true)} />
      )}
    </section>
  );
};

export default screen(DreamDetailScreenState, ({ state }) => {
  const { dream, deleting } = state;
  // A dream without a year shows nextYear() instead, for display alone. The note about an awaited
  // film opens the same form as the edit button, where a film can be chosen again.
  const { title, description, targetYear, imagePaths, videoUrl, awaitsFilm } = dream;
  return (
    <PageFrame
      title={text('dream')}
      actions={
        <>
          <button type="button" class={look.tool} aria-label={text('edit')} onClick={() => void state.editDream()}>
            <Edit />
          </button>
          <button
            type="button"
            class={`${look.tool} ${css.delete}`}
            aria-label={text('delete')}
            aria-disabled={deleting.busy}
            onClick={() => void state.deleteDream()}
          >
            <Delete />
          </button>
        </>
      }
    >
      {/* With other photos it begins at the first again. */}
      {imagePaths.length > 0 && <Gallery key={imagePaths.join()} dream={dream} />}
      <h2 class={css.title}>{title}</h2>
      <p class={css.target}>
        <CalendarMonth /> {text('target_year', { year: targetYear || nextYear() })}
      </p>
      {description && (
        <section class={css.affirmation}>
          <h2>
            <Sparkle /> {text('affirmation')}
          </h2>
          <p>“{description}”</p>
        </section>
      )}
      {awaitsFilm && (
        <div class={look.note} role="status">
          <span class={look.grow}>{text('film_missing')}</span>
          <Button kind="link" onClick={() => void state.editDream()}>
            {text('edit')}
          </Button>
        </div>
      )}
      {videoUrl && <Film key={videoUrl} address={videoUrl} />}
    </PageFrame>
  );
});
