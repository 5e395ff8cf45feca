/*
 * Shows a book one chapter at a time, under a strip of chapter numbers, with buttons for size and
 * light in the frame. The parts share one state: the strip and the buttons below the text both
 * call goToChapter, after which the strip moves to the new number and the text is built anew. In
 * return the text reports how far it was scrolled, and the state stores that for the next opening.
 */
import { useEffect, useRef } from 'preact/hooks';
import DarkMode from '~icons/ic/round-dark-mode';
import LightMode from '~icons/ic/round-light-mode';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { PageFrame } from '../../ui/PageFrame';
import css from './BookReaderScreen.module.css';
import { BookReaderScreenState } from './BookReaderScreen.state';
import { libraryText as text } from './books.texts';

interface Props {
  state: BookReaderScreenState;
}

/**
 * The label and the icon of the last button name the light that a tap brings, not the present one.
 */
const Controls = observer(({ state }: Props) => (
  <>
    <button type="button" class={css.tool} aria-label={text('smaller')} onClick={() => state.resize(-1)}>
      A−
    </button>
    <button type="button" class={css.tool} aria-label={text('larger')} onClick={() => state.resize(1)}>
      A+
    </button>
    <button
      type="button"
      class={css.tool}
      aria-label={text(state.night ? 'day' : 'night')}
      onClick={() => state.switchNight()}
    >
      {state.night ? <LightMode /> : <DarkMode />}
    </button>
  </>
));

/**
 * The bar counts the open chapter as read: the third of four gives 0.75. Without chapters it is 0,
 * as the division would give infinity.
 */
const ChapterStrip = observer(({ state }: Props) => {
  const { chapter, chapters } = state;
  const strip = useRef<HTMLElement>(null);
  // Also runs after the first drawing, so a book that opens far down its strip shows the right
  // number. It finds the button by aria-current, which must therefore stay on it.
  useEffect(() => {
    strip.current?.querySelector('[aria-current=true]')?.scrollIntoView({ inline: 'center', block: 'nearest' });
  }, [chapter]);
  return (
    <>
      <nav ref={strip} class={css.strip}>
        {chapters.map(({ title }, place) => (
          <button
            key={place}
            type="button"
            aria-label={`${place + 1}. ${title}`}
            aria-current={place === chapter}
            onClick={() => state.goToChapter(place)}
          >
            {place + 1}
          </button>
        ))}
      </nav>
      <span class={css.progress} style={{ '--v': chapters.length ? (chapter + 1) / chapters.length : 0 }} />
    </>
  );
});

/**
 * A book without chapters gets an empty title and text here instead of failing.
 */
const Chapter = observer(({ state }: Props) => {
  const { chapter, chapters, fontSize } = state;
  const { title = '', content = '' } = chapters[chapter] ?? {};
  const box = useRef<HTMLElement>(null);
  // Once only: the part belongs to the chapter the reader opened with. Run again for another
  // chapter, it would push that one down from its top.
  useEffect(() => {
    // A share of the height and not pixels, as the height changes with the text size: 0.25 of 4000
    // pixels scrolls to 1000.
    box.current?.scrollTo(0, state.part * box.current.scrollHeight);
  }, []);
  // The scrolled share stays below 1, since scrollTop ends one screen short of the full height.
  // The state needs that: it adds the share to the chapter's number, and a full 1 would mean the
  // next chapter.
  return (
    // A new element begins at its top.
    <article
      key={chapter}
      ref={box}
      class={css.chapter}
      style={{ fontSize: `${fontSize / 16}rem` }}
      // Covered by another page, it has no height.
      onScrollEnd={({ currentTarget: { scrollTop, scrollHeight } }) =>
        scrollHeight && state.rememberPart(scrollTop / scrollHeight)
      }
    >
      <h2 style={{ fontSize: `${(fontSize + 5) / 16}rem` }}>{title}</h2>
      <p>{content}</p>
      <footer>
        {chapter > 0 && (
          <button type="button" class={css.previous} onClick={() => state.goToChapter(chapter - 1)}>
            {text('prev')}
          </button>
        )}
        {chapter < chapters.length - 1 && (
          <button type="button" class={css.next} onClick={() => state.goToChapter(chapter + 1)}>
            {text('next')}
          </button>
        )}
      </footer>
    </article>
  );
});

/** A book, chapter by chapter, in the member's own size and light. */
export default screen(BookReaderScreenState, ({ state }) => (
  <div class={state.night ? css.night : css.day}>
    <PageFrame fills title={state.page.props.book.title} actions={<Controls state={state} />}>
      <ChapterStrip state={state} />
      <Chapter state={state} />
    </PageFrame>
  </div>
));
