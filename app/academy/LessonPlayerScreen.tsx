/*
 * Draws the page on which a lesson is watched, listened to or read. The screen at the end takes
 * module and lesson from LessonPlayerScreenState and passes them down through Lesson to the media
 * area, the completion footer, the notes and the list of lessons. Actions run the other way, as
 * calls on the state, which owns the player, the saving and the countdown. One value is written
 * from here directly: scrolling sets isReading, and that holds back the automatic step to the next
 * lesson.
 */
import { useEffect, useRef } from 'preact/hooks';
import AttachFile from '~icons/ic/round-attach-file';
import CheckCircle from '~icons/ic/round-check-circle';
import Copy from '~icons/ic/round-content-copy';
import Download from '~icons/ic/round-download';
import Event from '~icons/ic/round-event';
import Lock from '~icons/ic/round-lock';
import MenuBook from '~icons/ic/round-menu-book';
import PlayCircle from '~icons/ic/round-play-circle';
import Circle from '~icons/ic/round-radio-button-unchecked';
import School from '~icons/ic/round-school';
import SmartDisplay from '~icons/ic/round-smart-display';
import { safeFileName } from '../../common/fileNames';
import { youtubeId } from '../../common/youtube';
import { observer } from '../core/observer';
import { openFileOrUrl } from '../core/openFileOrUrl';
import { isElsewhere, isFilmPage } from '../core/otherSites';
import { screen } from '../core/page';
import { showFloatingSnack } from '../core/snack';
import { openLink } from '../platform/links';
import { copyText } from '../platform/sharing';
import { Button } from '../ui/Button';
import { Card } from '../ui/Card';
import { ListRow } from '../ui/ListRow';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Picture } from '../ui/Picture';
import { FilmView, PlayerFailure, SoundControls } from '../ui/PlayerView';
import { parseHexColor } from '../ui/parseHexColor';
import { Tabs } from '../ui/Tabs';
import { journeyStore, moduleDisplayTitle, type TrainingLesson, type TrainingModule } from './journey';
import { academyText } from './journey.texts';
import css from './LessonPlayerScreen.module.css';
import { LessonPlayerScreenState } from './LessonPlayerScreen.state';
import { lessonPlayerText as text } from './LessonPlayerScreen.texts';

interface Props {
  state: LessonPlayerScreenState;
  module: TrainingModule;
  lesson: TrainingLesson;
}

const SoundView = observer(({ state: { player }, module, lesson }: Props) => {
  // The lesson's own picture wins, and an empty address falls through to the module's cover. With
  // neither, a disc carries the module's icon, or headphones while sound is playing.
  const picture = lesson.thumbnail_url || module.cover_url;
  const sign = player.playing ? '🎧' : module.icon;
  return (
    <section class={`${look.card} ${css.sound}`}>
      <div class={picture ? css.cover : css.disc}>
        <span>{sign}</span>
        {picture && <Picture src={picture} />}
        {picture && player.playing && <i>🎧</i>}
      </div>
      {player.failed ? <PlayerFailure player={player} /> : <SoundControls player={player} />}
      {player.failed && isElsewhere(lesson.audio_url) && (
        <Button onClick={() => openLink(lesson.audio_url)}>{text('open_page')}</Button>
      )}
    </section>
  );
});

const MediaArea = observer((props: Props) => {
  const { state, module, lesson } = props;
  // Sound is asked about first, so a lesson whose film lives on another site can still be listened
  // to here. The order of the next two matters too: a film page also has a video_url, and
  // loadLessonMedia opens no film in the player for it, so FilmView would have nothing to show.
  if (state.isSound) return <SoundView {...props} />;
  if (isFilmPage(lesson.video_url))
    return (
      <div class={css.elsewhere}>
        <button type="button" onClick={() => state.openFilmPage(lesson)}>
          <SmartDisplay /> {text(youtubeId(lesson.video_url) ? 'open_youtube' : 'open_page')}
        </button>
      </div>
    );
  if (lesson.video_url) return <FilmView player={state.player} />;
  return <div class={css.placeholder}>{module.icon}</div>;
});

/** Done, or what is missing for that. */
const CompletionFooter = observer(({ state, lesson }: Props) => {
  const { saving, player, waitingLabel } = state;
  if (lesson.is_completed) return <b class={css.completed}>{text('completed')}</b>;
  if (!lesson.is_unlocked)
    return <p class={css.hint}>{academyText(lesson.opens_tomorrow ? 'lesson_tomorrow' : 'lesson_locked')}</p>;
  // Media played here report their own end, and the player's onEnd then marks the lesson as done,
  // so no button is needed. It comes back when playing or saving has failed, and it is there from
  // the start for film pages and for lessons with neither film nor sound.
  const endsByItself = !isFilmPage(lesson.video_url) && (lesson.has_video || lesson.has_audio);
  if (endsByItself && !player.failed && !saving.error)
    return state.isSkipBlocked ? <p class={css.hint}>{text('no_skip')}</p> : null;
  // waitingLabel does two jobs: while it has text it replaces the button's caption and disables
  // it, and once it is empty the lesson can be marked as done.
  return (
    <Button kind="primary" busy={saving.busy} disabled={!!waitingLabel} onClick={() => void state.markLessonComplete()}>
      {waitingLabel || text('mark_done')}
    </Button>
  );
});

const AutoNextPanel = observer(({ state }: Pick<Props, 'state'>) => {
  const { countdown, lessonId } = state;
  // The countdown starts at 5, so the ring is full at first and at 3 shows a --part of 0.6. While
  // the member reads the notes the number stands still, and the caption drops the seconds.
  // Cancelling sets countdown to 0, which takes this panel off the page.
  const next = state.nextUnlockedLesson(lessonId);
  return (
    <section class={`${look.card} ${css.next}`}>
      <span class={look.ring} style={{ '--part': countdown / 5 }}>
        {countdown}
      </span>
      <div class={look.grow}>
        <small class={look.soft}>{text(state.isReading ? 'next' : 'next_in', { s: countdown })}</small>
        <b class={look.lines} role="status">
          {next?.title}
        </b>
      </div>
      <div class={look.answers}>
        <Button kind="link" onClick={state.cancelAutoNext}>
          {text('cancel')}
        </Button>
        {next && (
          <Button kind="primary" onClick={() => state.openLessonById(next.id)}>
            {text('play_next')}
          </Button>
        )}
      </div>
    </section>
  );
});

/** Headings begin with one of these signs, points of a list with a dot or a dash. */
const formatLessonNotes = (content: string) =>
  content.split('\n').map((whole, place) => {
    // Trimming comes first, so indented headings and points are recognised too. "- Call first"
    // becomes the point "Call first", its two leading characters cut off, while "-Call" without
    // the space stays a paragraph. Lines have no id, so their place serves as the key.
    const line = whole.trim();
    if (/^(🎯|📌|✅|💡|📝|⭐)/u.test(line)) return <h3 key={place}>{line}</h3>;
    if (/^[•-] /.test(line))
      return (
        <p key={place} class={css.point}>
          {line.slice(2)}
        </p>
      );
    return <p key={place}>{line}</p>;
  });

const NotesCard = observer(({ lesson: { title, content } }: Pick<Props, 'lesson'>) => (
  <Card
    icon={<MenuBook />}
    title={text('notes')}
    end={
      <button
        type="button"
        class={look.tool}
        aria-label={text('copy')}
        onClick={async () => {
          // The message waits for the copy's result, so a copy that reports failure is not
          // announced as done.
          if (await copyText(`${title}\n\n${content}`)) showFloatingSnack(text('copied'));
        }}
      >
        <Copy />
      </button>
    }
  >
    <div class={css.notes}>{formatLessonNotes(content)}</div>
  </Card>
));

const AttachmentCard = observer(({ lesson: { attachment_url, attachment_name } }: Pick<Props, 'lesson'>) => {
  // The name made from the address stands in when the attachment has none of its own. Capitals are
  // for the label alone; opening the file uses the name as it is.
  const fileName = safeFileName('', attachment_url);
  return (
    <ListRow
      start={<AttachFile />}
      title={text('attachment')}
      text={<span class={look.lines}>{attachment_name || fileName.toUpperCase()}</span>}
      end={<Download />}
      onClick={() => openFileOrUrl(attachment_url, attachment_name || fileName)}
    />
  );
});

const LessonRow = observer(({ state, lesson }: Pick<Props, 'state' | 'lesson'>) => {
  // Completion outranks being current, so a finished lesson keeps its check mark while it plays,
  // and aria-current still tells which one is open. Locked rows can be pressed as well:
  // openLessonById then says whether the lesson opens tomorrow or is locked. Pressing the current
  // row does nothing.
  const isCurrent = lesson.id === state.lessonId;
  return (
    <button
      type="button"
      class={`${css.row} ${lesson.is_unlocked ? '' : css.locked}`}
      aria-current={isCurrent}
      onClick={() => state.openLessonById(lesson.id)}
    >
      {lesson.is_completed ? (
        <CheckCircle class={css.done} />
      ) : isCurrent ? (
        <PlayCircle class={css.accent} />
      ) : lesson.is_unlocked ? (
        <Circle />
      ) : lesson.opens_tomorrow ? (
        <Event />
      ) : (
        <Lock />
      )}
      <span class={look.lines}>{lesson.title}</span>
    </button>
  );
});

const Lesson = observer((props: Props) => {
  const { state, module, lesson } = props;
  const top = useRef<HTMLDivElement>(null);
  const notes = useRef<HTMLDivElement>(null);
  // Moving to another lesson keeps this component mounted, so the page would stay scrolled down at
  // the list; the lesson's id as dependency brings it back to the top.
  useEffect(() => top.current?.scrollIntoView(), [lesson.id]);
  useEffect(() => {
    // The listener sits on the direct parent, which must be the element that scrolls; a wrapper in
    // between would stop isReading from changing.
    const page = top.current?.parentElement as HTMLElement;
    const follow = () => {
      // Reading begins once the notes' top edge is above the middle of the window: at a height of
      // 800, anything under 400. Without notes innerHeight is used, which can't pass that test.
      // The scrollTop condition keeps a page at its very top from counting as being read, however
      // high the notes stand.
      const from = notes.current?.getBoundingClientRect().top ?? innerHeight;
      state.isReading = page.scrollTop > 0 && from < innerHeight / 2;
    };
    // Attached once for all lessons; this works because follow looks up notes.current anew on
    // every scroll. The returned function removes the same listener when the component goes.
    page.addEventListener('scroll', follow, { passive: true });
    return () => page.removeEventListener('scroll', follow);
  }, []);
  // A film on another site comes first; whoever still listens from the lesson before finds the way to it.
  const hasBoth = lesson.has_video && lesson.has_audio && (state.isSound || !isFilmPage(lesson.video_url));
  return (
    <div ref={top} class={css.page} style={{ '--c': parseHexColor(module.color) }}>
      <MediaArea {...props} />
      {state.countdown > 0 && <AutoNextPanel state={state} />}
      {state.endMessage && (
        <section class={`${look.card} ${css.end}`} role="status">
          <b>{text(state.endMessage)}</b>
          <Button kind="outline" onClick={() => state.page.close()}>
            {text('back_to_journey')}
          </Button>
        </section>
      )}
      {hasBoth && (
        <Tabs
          tabs={[
            ['video', `🎬 ${text('video')}`],
            ['audio', `🎧 ${text('audio')}`],
          ]}
          value={state.isSound ? 'audio' : 'video'}
          onValue={(kind) => state.listen(kind === 'audio')}
        />
      )}
      <header class={css.header}>
        <small>{module.is_daily ? `${academyText('day')} ${lesson.day ?? ''}` : moduleDisplayTitle(module)}</small>
        <h2>{lesson.title}</h2>
        {lesson.description && <p>{lesson.description}</p>}
      </header>
      {state.isForeign && <p class={css.hint}>{text('not_translated')}</p>}
      <CompletionFooter {...props} />
      {lesson.content && (
        <div ref={notes}>
          <NotesCard lesson={lesson} />
        </div>
      )}
      {lesson.has_attachment && lesson.attachment_url && <AttachmentCard lesson={lesson} />}
      <h2 class={look.title}>{text('lessons')}</h2>
      <div>
        {module.lessons.map((each) => (
          <LessonRow key={each.id} state={state} lesson={each} />
        ))}
      </div>
    </div>
  );
});

export default screen(LessonPlayerScreenState, ({ state }) => {
  // Both are looked up by id in the store on every read, so a module or lesson that vanishes with
  // a later load turns into the 'gone' message with a way back. Retrying uses openLesson rather
  // than the bare load, because it also reopens the media when the lesson's saved place has
  // changed elsewhere.
  const { module, currentLesson, page } = state;
  return (
    <PageFrame title={module && `${module.icon} ${moduleDisplayTitle(module)}`}>
      <Loaded of={journeyStore.server.loading} retry={state.openLesson}>
        {module && currentLesson ? (
          <Lesson state={state} module={module} lesson={currentLesson} />
        ) : (
          <Empty icon={<School />} title={text('gone')}>
            <Button onClick={() => page.close()}>{text('back_to_journey')}</Button>
          </Empty>
        )}
      </Loaded>
    </PageFrame>
  );
});
