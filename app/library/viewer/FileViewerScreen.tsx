/*
 * Draws the file viewer from its state, which does the loading and holds what came of it. Content
 * goes through the cases in a fixed order: a page elsewhere, a file that can't be shown, a
 * failure, the wait, and at last the view for the kind of file. Where the file itself can't be
 * drawn, a card offers the ways that are left. The parts are observers, so they are drawn again
 * when the state, its player or its download changes.
 */
import type { ComponentChildren } from 'preact';
import Sound from '~icons/ic/round-graphic-eq';
import OpenInNew from '~icons/ic/round-open-in-new';
import Save from '~icons/ic/round-save-alt';
import { documentKindFor } from '../../core/fileKinds';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { FilmView, SoundControls } from '../../ui/PlayerView';
import { progress, Spinner } from '../../ui/Spinner';
import { ZoomablePhoto } from '../../ui/ZoomablePhoto';
import { documentExtension, documentKind, isYouTubeLink } from '../documents/files';
import css from './FileViewerScreen.module.css';
import { FileViewerScreenState } from './FileViewerScreen.state';
import { viewerText as text } from './FileViewerScreen.texts';

interface Props {
  state: FileViewerScreenState;
}

/** What stands in place of a file that the app doesn't show, with the ways that are left. */
const Card = observer(({ state, about, title, children }: Props & CardProps) => {
  // Colour and icon follow the kind of document; the file's name is the title unless the caller
  // gives another.
  const { colour, Icon } = documentKindFor(documentKind(state.file));
  return (
    <div class={css.card}>
      <Empty icon={<Icon style={{ color: colour }} />} title={title ?? state.file.name} text={about}>
        {children}
      </Empty>
    </div>
  );
});
interface CardProps {
  about: string;
  title?: string;
  children: ComponentChildren;
}

/**
 * Handing a file over may first have to download it, so the button is busy meanwhile.
 */
const OtherAppButton = observer(({ state }: Props) => (
  <Button kind="primary" busy={state.download?.status === 'downloading'} onClick={() => void state.openWithOtherApp()}>
    {text('other_app')}
  </Button>
));

/**
 * Trying again asks for a new ticket where the file lies on our own server, and then loads from
 * the start.
 */
const Failure = observer(({ state, about, title }: Props & { about: string; title: string }) => (
  <Card state={state} title={title} about={about}>
    <OtherAppButton state={state} />
    <Button onClick={() => void state.tryAgain()}>{text('again')}</Button>
  </Card>
));

/** While a file that is read whole comes to the phone. */
const Coming = observer(({ state: { download } }: Props) => (
  <div class={css.coming}>
    {download?.part ? (
      <span class={look.ring} style={{ '--part': download.part, '--hole': 'var(--page)' }} {...progress()}>
        {Math.round(download.part * 100)}%
      </span>
    ) : (
      <Spinner size={74} />
    )}
    {download?.status === 'downloading' && (
      <>
        <small class={look.soft}>{download.text}</small>
        <Button onClick={() => download.cancel()}>{text('stop')}</Button>
      </>
    )}
  </div>
));

/**
 * chooseSpeed is handed on without its state, as openPage and fail are below, so these methods
 * must stay bound to it.
 */
const SoundView = observer(({ state }: Props) => (
  <div class={css.sound}>
    <i class={state.player.playing ? css.playing : undefined}>
      {state.player.buffering ? <Spinner size={62} /> : <Sound />}
    </i>
    <b>{state.file.name}</b>
    <SoundControls player={state.player} chooseSpeed={state.chooseSpeed} />
  </div>
));

const Content = observer(({ state }: Props) => {
  const { file, kind, loading, player, View, content } = state;
  const extension = documentExtension(file);
  // This has to come first: a page of another site has no kind and would otherwise get the card
  // for files that can't be shown.
  if (state.isPage) {
    const isFilm = isYouTubeLink(file);
    return (
      <Card state={state} about={text(isFilm ? 'youtube_text' : 'page_text')}>
        <Button kind="primary" onClick={state.openPage}>
          {text(isFilm ? 'youtube_open' : 'page_open')}
        </Button>
      </Card>
    );
  }
  // Has to stand before the question whether loading is done: for these files the state returns
  // without loading anything, and the wait would never end. A Word file of 12 MB is over its 10,
  // so tooLarge is 10 and the card names that figure.
  if (!kind || state.tooLarge) {
    const about = state.tooLarge
      ? text('too_large', { n: state.tooLarge })
      : text('unshown', { ext: extension || '?' });
    return (
      <Card state={state} about={about}>
        <OtherAppButton state={state} />
        <Button onClick={() => void state.saveDocumentToDevice()}>{text('save')}</Button>
      </Card>
    );
  }
  // A player can fail long after loading is done, so this is asked before the views, which would
  // go on showing a player that has stopped.
  if (player.failed) return <Failure state={state} title={text('not_played')} about={text('not_played_text')} />;
  // Two different faults: the file came but its view could make nothing of it, or it did not come
  // at all.
  const fault = state.isUnreadable ? text('unread') : loading.error;
  if (fault) return <Failure state={state} title={text('not_opened')} about={fault} />;
  if (!loading.done) return <Coming state={state} />;
  if (kind === 'video')
    return (
      <div class={css.film}>
        <FilmView player={player} chooseSpeed={state.chooseSpeed} />
      </div>
    );
  if (kind === 'audio') return <SoundView state={state} />;
  // The address is the key, so a picture that gets another address on a new try starts with a
  // fresh view, without the old zoom or failure.
  if (kind === 'image')
    return (
      <ZoomablePhoto
        key={state.address}
        address={state.address}
        most={6}
        broken={<Failure state={state} title={text('not_opened')} about="" />}
      />
    );
  // Loading can end without a view, when the code for it could not be had; the state then closes
  // the page, and nothing is drawn until it is gone.
  return View && content ? <View content={content} extension={extension} fail={state.fail} /> : null;
});

const Actions = observer(({ state }: Props) => {
  // Before loading is done the middle of the page shows the progress. Afterwards, as with a film
  // that is played while it is being saved, this spinner is the sign of it, whichever of the two
  // buttons began it.
  const isComing = state.loading.done && state.download?.status === 'downloading';
  return (
    <>
      <button
        type="button"
        class={look.tool}
        aria-label={text('save')}
        onClick={() => void state.saveDocumentToDevice()}
      >
        <Save />
      </button>
      <button
        type="button"
        class={look.tool}
        aria-label={text('other_app')}
        onClick={() => void state.openWithOtherApp()}
      >
        {isComing ? <Spinner size={22} /> : <OpenInNew />}
      </button>
    </>
  );
});

/**
 * A page elsewhere has no file to save or hand over, so the buttons are left out and its card has
 * its own.
 */
export default screen(FileViewerScreenState, ({ state }) => (
  <PageFrame title={state.file.name} fills actions={!state.isPage && <Actions state={state} />}>
    <Content state={state} />
  </PageFrame>
));
