import { makeAutoObservable, observableRef } from 'mobx';
import { isObject, type Json, toBoolLoose, toIntOrZero, toObject, toObjects, toText } from '../../common/json';
import { smallPicture } from '../../common/smallPicture';
import { type Language, languages } from '../../common/words';
import { ApiException, apiClient, apiGet, apiPost, mayPass, Unreached } from '../core/api';
import { appLanguage } from '../core/language';
import { resolveMediaUrl } from '../core/media';
import { onOtherMember } from '../core/session';
import { preferences } from '../platform/preferences';

/** A member's way through the trainings. What is open, and why something is not, is the server's word alone. */
export interface TrainingJourney {
  modules: TrainingModule[];
  next: NextLessonRef | undefined;
  rank_code: string;
  /** Leaders and administrators: everything is open to them. */
  is_manager: boolean;
  summary: { lessons: number; completed: number; percent: number };
}

/** The lesson that a member should take next. */
export interface NextLessonRef {
  lesson_id: number;
  module_id: number;
  module_title: string;
  module_icon: string;
  title: string;
}

export interface TrainingModule {
  id: number;
  lessons_count: number;
  completed_count: number;
  progress_percent: number;
  title: string;
  subtitle: string;
  description: string;
  icon: string;
  /** For `parseHexColor`. */
  color: string;
  cover_url: string;
  /** One lesson a day is released. */
  is_daily: boolean;
  is_unlocked: boolean;
  lock_reason: 'rank' | 'prereq' | undefined;
  /** The rank, or the title of the training to finish first. */
  lock_text: string;
  is_complete: boolean;
  /** The member adds lessons to it and changes them. */
  can_edit: boolean;
  lessons: TrainingLesson[];
}

export interface TrainingLesson {
  id: number;
  /** Where the member was, on whichever phone. */
  watch_seconds: number;
  /** Its day in a daily module. */
  day: number | undefined;
  title: string;
  description: string;
  /** In every language that has one, for whoever edits the lesson. */
  descriptions: Partial<Record<Language, string>>;
  /** As it is shown: "12:30" or "8 MIN". */
  duration: string;
  /** This and the other addresses, and `content`, are empty while the lesson is locked. */
  video_url: string;
  audio_url: string;
  /** The lesson's notes. */
  content: string;
  attachment_url: string;
  attachment_name: string;
  thumbnail_url: string;
  has_video: boolean;
  has_audio: boolean;
  has_text: boolean;
  has_attachment: boolean;
  is_completed: boolean;
  is_unlocked: boolean;
  /** A lesson of a daily module whose turn comes with the next day. */
  opens_tomorrow: boolean;
  /** Has to be watched to its end. */
  no_skip: boolean;
  /** In which language it is played and read. */
  lang: Language;
}

const pictureUrl = (stored: unknown) => resolveMediaUrl(smallPicture(toText(stored), 640));

const readLesson = (lesson: Json): TrainingLesson => ({
  id: toIntOrZero(lesson.id),
  watch_seconds: toIntOrZero(lesson.watch_seconds),
  day: lesson.day === undefined || lesson.day === null ? undefined : toIntOrZero(lesson.day),
  title: toText(lesson.title),
  description: toText(lesson.description),
  descriptions: toObject(lesson.descriptions),
  duration: toText(lesson.duration),
  video_url: resolveMediaUrl(toText(lesson.video_url)),
  audio_url: resolveMediaUrl(toText(lesson.audio_url)),
  content: toText(lesson.content),
  attachment_url: resolveMediaUrl(toText(lesson.attachment_url)),
  attachment_name: toText(lesson.attachment_name),
  thumbnail_url: pictureUrl(lesson.thumbnail_url),
  has_video: toBoolLoose(lesson.has_video),
  has_audio: toBoolLoose(lesson.has_audio),
  has_text: toBoolLoose(lesson.has_text),
  has_attachment: toBoolLoose(lesson.has_attachment),
  is_completed: toBoolLoose(lesson.is_completed),
  is_unlocked: toBoolLoose(lesson.is_unlocked),
  opens_tomorrow: lesson.unlock_at === 'tomorrow',
  no_skip: toBoolLoose(lesson.no_skip ?? true),
  lang: languages.find((code) => code === lesson.lang) ?? 'am',
});

const readModule = (module: Json): TrainingModule => ({
  id: toIntOrZero(module.id),
  lessons_count: toIntOrZero(module.lessons_count),
  completed_count: toIntOrZero(module.completed_count),
  progress_percent: toIntOrZero(module.progress_percent),
  title: toText(module.title),
  subtitle: toText(module.subtitle),
  description: toText(module.description),
  icon: toText(module.icon) || '🎓',
  color: toText(module.color),
  cover_url: pictureUrl(module.cover_url),
  is_daily: module.unlock_mode === 'daily',
  is_unlocked: toBoolLoose(module.is_unlocked),
  lock_reason: module.lock_reason === 'rank' || module.lock_reason === 'prereq' ? module.lock_reason : undefined,
  lock_text: toText(module.lock_text),
  is_complete: toBoolLoose(module.is_complete),
  can_edit: toBoolLoose(module.can_edit),
  lessons: toObjects(module.lessons).map(readLesson),
});

/** The title without the icon that it may begin with. */
export function moduleDisplayTitle({ title, icon }: Pick<TrainingModule, 'title' | 'icon'>): string {
  const trimmed = title.trim();
  return trimmed.startsWith(icon) ? trimmed.slice(icon.length).trim() : trimmed;
}

const readNext = (next: Json): NextLessonRef => ({
  lesson_id: toIntOrZero(next.lesson_id),
  module_id: toIntOrZero(next.module_id),
  module_title: toText(next.module_title),
  module_icon: toText(next.module_icon) || '🎓',
  title: toText(next.title),
});

export function readJourney({ modules, next, rank_code, is_manager, summary }: Json): TrainingJourney {
  if (summary && !isObject(summary)) throw new TypeError('summary is not an object');
  return {
    modules: toObjects(modules).map(readModule),
    next: isObject(next) ? readNext(next) : undefined,
    rank_code: toText(rank_code),
    is_manager: toBoolLoose(is_manager),
    summary: {
      lessons: toIntOrZero(summary?.lessons),
      completed: toIntOrZero(summary?.completed),
      percent: toIntOrZero(summary?.percent),
    },
  };
}

/** Lessons that were finished while the network was away: they wait on the phone until the server has them. */
const finishedKey = () => `finished_lessons_${apiClient.currentUser?.id}`;
const finishedLessons = (key: string): Json[] => JSON.parse(preferences.text(key) ?? '[]');

async function sendFinished(lesson: Json): Promise<Json> {
  const key = finishedKey();
  const others = () => finishedLessons(key).filter(({ lesson_id }) => lesson_id !== lesson.lesson_id);
  const keep = (lessons: Json[]) =>
    lessons.length ? preferences.set(key, JSON.stringify(lessons)) : preferences.remove(key);
  keep([...others(), lesson]);
  try {
    const answer = await apiPost('/v1/academy/progress.php', lesson);
    keep(others());
    return answer;
  } catch (error) {
    if (error instanceof ApiException && !mayPass(error)) keep(others());
    throw error;
  }
}

/** Holds the journey as last read: every screen of the academy draws from it, and follows when it is read again. */
export class JourneyStore {
  journey: TrainingJourney | undefined = undefined;
  private asked = 0;
  private kept = 0;

  constructor() {
    makeAutoObservable<this, 'asked' | 'kept'>(this, { journey: observableRef, asked: false, kept: false });
  }

  /** An answer that comes after a newer one is not kept, nor one for a member who has left. */
  async fetchJourney(): Promise<TrainingJourney> {
    const turn = ++this.asked;
    const { token } = apiClient;
    for (const lesson of finishedLessons(finishedKey()))
      await sendFinished(lesson).catch((error) => {
        if (error instanceof Unreached) throw error;
      });
    const journey = readJourney(await apiGet('/v1/academy/list.php', { lang: appLanguage.code }));
    if (turn < this.kept || token !== apiClient.token) return this.journey ?? journey;
    this.kept = turn;
    this.journey = journey;
    return journey;
  }

  findModule(id: number): TrainingModule | undefined {
    return this.journey?.modules.find((module) => module.id === id);
  }

  /** Whole seconds. The answer's `module.is_complete` is true when this lesson was its last. */
  saveLessonProgress(lesson_id: number, position: number, duration: number, completed = false): Promise<Json> {
    const progress = { lesson_id, position, duration, completed };
    return completed ? sendFinished(progress) : apiPost('/v1/academy/progress.php', progress);
  }
}
export const journeyStore = new JourneyStore();
onOtherMember(() => (journeyStore.journey = undefined));
