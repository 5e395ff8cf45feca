/*
 * Draws one training module: a header with its progress, then its lessons as tiles in the order
 * the module gives them. The screen reads the module from its state and hands it down to the tiles
 * together with each lesson; the small functions turn a lesson into a picture address, a title and
 * a line of facts. Taps go back to the state, which opens a lesson or an editing sheet and loads
 * the store again. Whether the editing buttons appear hangs on can_edit of the module alone.
 */
import Check from '~icons/ic/round-check';
import Edit from '~icons/ic/round-edit';
import Image from '~icons/ic/round-image';
import PlayArrow from '~icons/ic/round-play-arrow';
import School from '~icons/ic/round-school';
import { youtubeId } from '../../common/youtube';
import { observer } from '../core/observer';
import { screen } from '../core/page';
import { Button } from '../ui/Button';
import { Empty, Loaded } from '../ui/Loaded';
import look from '../ui/look.module.css';
import { PageFrame } from '../ui/PageFrame';
import { Picture } from '../ui/Picture';
import { parseHexColor } from '../ui/parseHexColor';
import { journeyStore, moduleDisplayTitle, type TrainingLesson, type TrainingModule } from './journey';
import { academyText as text } from './journey.texts';
import { lessonPlayerText } from './LessonPlayerScreen.texts';
import { ModuleMeter } from './ModuleMeter';
import css from './ModuleScreen.module.css';
import { ModuleScreenState } from './ModuleScreen.state';

interface Props {
  state: ModuleScreenState;
  module: TrainingModule;
}

/**
 * A lesson travels with its module, because its picture, title and number also depend on the
 * module's cover, icon and is_daily.
 */
interface LessonProps extends Props {
  lesson: TrainingLesson;
}

/**
 * Gives an empty string when no id is found in the address, so that pictureOf goes on to its next
 * choice.
 */
function youTubeThumbnailUrl(address: string): string {
  const id = youtubeId(address);
  return id ? `https://i.ytimg.com/vi/${id}/mqdefault.jpg` : '';
}

/**
 * The first that is not empty wins: the lesson's own thumbnail, then the still of its YouTube
 * video, then the module's cover, which only a lesson with audio may borrow. An empty result means
 * that there is no picture.
 */
const pictureOf = (lesson: TrainingLesson, module: TrainingModule): string =>
  lesson.thumbnail_url || youTubeThumbnailUrl(lesson.video_url) || (lesson.has_audio ? module.cover_url : '');

/** In a daily training the day stands beside the title already. */
const titleOf = (lesson: TrainingLesson, module: TrainingModule): string =>
  module.is_daily ? lesson.title.replace(/^(ቀን|Day|Guyyaa|መዓልቲ)\s*\d+\s*[—-]\s*/, '') : lesson.title;

/**
 * Cover, subtitle and description are left out when empty. The counts and the percentage are shown
 * as the module brings them, nothing is worked out here.
 */
const Header = observer(({ module }: Pick<Props, 'module'>) => {
  const { icon, cover_url, subtitle, description, completed_count, lessons_count, progress_percent } = module;
  return (
    <section class={`${look.card} ${css.header}`}>
      {cover_url && <Picture src={cover_url} class={css.cover} />}
      <div class={look.row}>
        <span class={css.icon}>{icon}</span>
        <div class={look.grow}>
          {subtitle && <p class={css.subtitle}>{subtitle}</p>}
          {description && <p class={css.text}>{description}</p>}
        </div>
      </div>
      <ModuleMeter module={module} />
      <small class={look.soft}>
        {completed_count}/{lessons_count} · {progress_percent}%{module.is_daily && ` · 📅 ${text('daily_badge')}`}
      </small>
    </section>
  );
});

/**
 * Both lists drop what is false or empty before they are joined, so no separator stands alone. A
 * locked lesson of day 3 with video and text but no duration reads "🔒  •  Day 3  •  🎬 📝". Outside
 * a daily training dayLabel is empty and falls away in the same manner.
 */
const factsOf = (lesson: TrainingLesson, dayLabel: string): string =>
  [
    !lesson.is_unlocked && '🔒',
    dayLabel,
    [lesson.has_video && '🎬', lesson.has_audio && '🎧', lesson.has_text && '📝', lesson.has_attachment && '📎']
      .filter(Boolean)
      .join(' '),
    lesson.duration && `⏱ ${lesson.duration}`,
  ]
    .filter(Boolean)
    .join('  •  ');

const LessonPicture = observer(({ module, lesson }: Omit<LessonProps, 'state'>) => {
  const picture = pictureOf(lesson, module);
  // A lesson of text alone takes no room for a picture. One with video or audio keeps the block
  // even without a picture, as the module's icon and the play sign or lock still have their place
  // in it.
  if (!lesson.has_video && !lesson.has_audio && !picture) return null;
  // An unlocked lesson shows the play sign until it is completed, and then neither sign nor veil.
  // A locked one is veiled, with a calendar if it opens tomorrow and a lock otherwise.
  return (
    <span class={css.picture}>
      {module.icon}
      <Picture src={picture} />
      {lesson.is_unlocked ? (
        !lesson.is_completed && <PlayArrow class={css.play} />
      ) : (
        <span class={css.veil}>
          <i>{lesson.opens_tomorrow ? '📅' : '🔒'}</i>
          {text(lesson.opens_tomorrow ? 'lesson_tomorrow' : 'locked_card')}
        </span>
      )}
    </span>
  );
});

/**
 * The whole tile is one button, also for a locked lesson, since openLesson then tells why it stays
 * shut. The edit button stands beside it and not within it, because HTML allows no button inside
 * another. In a daily training "Day 3 — Goals" is shown as "Goals", with the day in the number and
 * the facts.
 */
const LessonTile = observer(({ state, module, lesson, place }: LessonProps & { place: number }) => {
  const { is_completed, is_unlocked, opens_tomorrow, description } = lesson;
  // The day counts only in a daily training and only if it is set; otherwise the place does, which
  // starts from 0. The third lesson of an ordinary module shows 3, a daily lesson with day 5 shows
  // 5 wherever it stands.
  const number = (module.is_daily && lesson.day) || place + 1;
  // A completed lesson can still be opened, it is only no longer offered with "watch now".
  const isAvailable = is_unlocked && !is_completed;
  return (
    <li class={isAvailable ? css.available : is_unlocked ? css.lesson : css.locked}>
      <button type="button" class={css.open} onClick={() => void state.openLesson(lesson)}>
        <span class={look.row}>
          <span class={is_completed ? css.done : css.number}>{is_completed ? <Check /> : number}</span>
          <span class={`${look.grow} ${module.can_edit ? css.besideTool : ''}`}>
            <b class={look.lines}>{titleOf(lesson, module)}</b>
            {opens_tomorrow ? (
              <small class={css.tomorrow}>{text('lesson_tomorrow')}</small>
            ) : (
              <small>{factsOf(lesson, module.is_daily ? `${text('day')} ${number}` : '')}</small>
            )}
          </span>
        </span>
        {description && <span class={`${look.lines} ${css.text}`}>{description}</span>}
        <LessonPicture module={module} lesson={lesson} />
        {is_completed && <span class={css.watched}>{text('watched')}</span>}
        {isAvailable && <span class={css.watch}>{text('watch_now')}</span>}
      </button>
      {module.can_edit && (
        <button
          type="button"
          class={`${look.tool} ${css.tool}`}
          aria-label={text('edit')}
          onClick={() => void state.editLesson(lesson, module)}
        >
          <Edit />
        </button>
      )}
    </li>
  );
});

/**
 * The module may be undefined, before the store has loaded or when it holds none with this id, so
 * title, actions and fab all check for it. Inside Loaded that case shows the "gone" note with a
 * button that closes the page. A module without lessons is another case: it keeps its header and
 * gets an empty note below.
 */
export default screen(ModuleScreenState, ({ state }) => {
  const { module, page } = state;
  // The same load serves the refresh of the frame and the retry after a failure.
  const { loading, load } = journeyStore.server;
  return (
    <PageFrame
      title={module && `${module.icon} ${moduleDisplayTitle(module)}`}
      refresh={load}
      actions={
        module?.can_edit && (
          <button
            type="button"
            class={look.tool}
            aria-label={text('m_series')}
            onClick={() => void state.editModule(module)}
          >
            <Image />
          </button>
        )
      }
      fab={
        module?.can_edit && (
          <button type="button" onClick={() => void state.addLesson(module)}>
            <span>{text('v_new')}</span>
          </button>
        )
      }
    >
      <Loaded of={loading} retry={load}>
        {module ? (
          <div class={css.page} style={{ '--c': parseHexColor(module.color) }}>
            <Header module={module} />
            {!module.lessons.length && <Empty icon={<School />} title={text('no_lessons')} />}
            <ol class={css.lessons}>
              {module.lessons.map((lesson, place) => (
                <LessonTile key={lesson.id} state={state} module={module} lesson={lesson} place={place} />
              ))}
            </ol>
          </div>
        ) : (
          <Empty icon={<School />} title={text('gone')}>
            <Button onClick={() => page.close()}>{lessonPlayerText('back_to_journey')}</Button>
          </Empty>
        )}
      </Loaded>
    </PageFrame>
  );
});
