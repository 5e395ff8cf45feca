/*
 * Draws the dream board: a card for each dream and a quote below them, or an invitation to make
 * the first one. The state loads the list and opens the form or a dream; the cards lay over it
 * what has been saved on this phone but is still on its way. Dreams that are themselves still
 * being created stand above the list.
 */
import Add from '~icons/ic/round-add';
import Sparkle from '~icons/ic/round-auto-awesome';
import Image from '~icons/ic/round-image';
import Videocam from '~icons/ic/round-videocam';
import { smallPictureUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { savedAbout } from '../../core/unsent';
import { Button } from '../../ui/Button';
import { Empty, Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { NewOnItsWay, OnItsWay } from '../../ui/OnItsWay';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import css from './DreamBoardScreen.module.css';
import { DreamBoardScreenState } from './DreamBoardScreen.state';
import { categoryOf, type DreamRecord, dreamCategories, nextYear } from './dreams';
import { dreamText as text } from './dreams.texts';

/**
 * Called with the element when the card appears and with null when it goes. As the function stays
 * the same between drawings, a card that is merely drawn again does not pull the page back to
 * itself.
 */
const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'center' });

interface CardProps {
  dream: DreamRecord;
  isNewest: boolean;
  open: () => unknown;
}

const DreamCard = observer(({ dream, isNewest, open }: CardProps) => {
  const { targetYear, imagePaths, videoUrl } = dream;
  // Names this dream both for the saved changes below and for the mark that shows they are on
  // their way.
  const about = { id: dream.id };
  // The later spread wins: with a new title waiting, the card shows that title and keeps the
  // loaded description. Year, pictures and film are read from the dream as it was loaded.
  const { title, description } = { ...dream, ...savedAbout('/v1/dream/update.php', about) };
  // Undefined for a dream without pictures; the card then has a bare top and leaves out the
  // category and the number of pictures.
  const [cover] = imagePaths;
  const category = categoryOf(dream);
  return (
    <button ref={isNewest ? bringIntoView : null} type="button" class={css.card} onClick={() => void open()}>
      <span class={cover ? css.cover : css.bare}>
        <Sparkle />
        {cover && (
          <>
            <Picture src={smallPictureUrl(cover, 480)} />
            <span class={css.category}>
              {dreamCategories[category]} {text(category)}
            </span>
          </>
        )}
      </span>
      <span class={css.words}>
        <span class={css.facts}>
          <span class={css.target}>{text('target', { year: targetYear || nextYear() })}</span>
          {cover && (
            <>
              <Image /> {imagePaths.length}
            </>
          )}
          {videoUrl && <Videocam class={css.film} />}
        </span>
        <b class={css.title}>{title}</b>
        {description && <span class={`${look.lines} ${css.description}`}>“{description}”</span>}
        <OnItsWay path="/v1/dream/" about={about} />
      </span>
    </button>
  );
});

const Quote = observer(() => (
  <blockquote class={css.quote}>
    <small>{text('axiom')}</small>
    <b>“{text('quote')}”</b>
    <p>{text('quote_sub')}</p>
  </blockquote>
));

/** The member's dreams in pictures. */
export default screen(DreamBoardScreenState, ({ state }) => {
  const { dreams, loading } = state;
  // Shared by the button in the bar, the floating one and the one of the empty board. The floating
  // one appears only once there are dreams, since the empty board has its own.
  const create = () => void state.createDream();
  return (
    <PageFrame
      title={text('board')}
      subtitle={text('board_sub')}
      actions={
        <button type="button" class={look.tool} aria-label={text('create')} onClick={create}>
          <Add />
        </button>
      }
      fab={
        dreams.length > 0 && (
          <button type="button" onClick={create}>
            <Add />
            <span>{text('add')}</span>
          </button>
        )
      }
      refresh={state.loadDreamBoard}
    >
      <NewOnItsWay path="/v1/dream/create.php" there={dreams} />
      <Loaded
        of={loading}
        retry={state.loadDreamBoard}
        isEmpty={!dreams.length}
        empty={
          <Empty icon={<Sparkle class={css.badge} />} title={text('none')} text={text('none_sub')}>
            <Button kind="primary" icon={<Add />} class={css.create} onClick={create}>
              {text('create')}
            </Button>
          </Empty>
        }
      >
        {dreams.map((dream) => (
          <DreamCard
            key={dream.id}
            dream={dream}
            isNewest={dream.id === state.newest}
            open={() => state.openDream(dream)}
          />
        ))}
        <Quote />
      </Loaded>
    </PageFrame>
  );
});
