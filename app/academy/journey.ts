import { makeAutoObservable } from 'mobx';
import type { ListedJourney, ListedLesson, ListedModule, NextLesson } from '../../common/academy/course';
import {
  isObject,
  type Json,
  type JsonOf,
  toBoolLoose,
  toIntOrZero,
  toObject,
  toObjects,
  toText,
} from '../../common/json';
import { type Language, languages } from '../../common/words';
import { apiGet, apiPost } from '../core/api';
import { Followed } from '../core/Followed';
import { appLanguage } from '../core/language';
import { resolveMediaUrl, smallPictureUrl } from '../core/media';
import { onOtherMember } from '../core/session';
import { sendFirst } from '../core/unsent';

/** A member's way through the trainings. What is open, and why something is not, is the server's word alone. */
export type TrainingJourney = ReturnType<typeof readJourney>;
export type TrainingModule = ReturnType<typeof readModule>;
/** Its addresses and its `content` are empty while it is locked. */
export type TrainingLesson = ReturnType<typeof readLesson>;
/** The lesson that a member should take next. */
export type NextLessonRef = ReturnType<typeof readNext>;

const pictureUrl = (stored: unknown) => smallPictureUrl(toText(stored), 320);

const readLesson = (lesson: JsonOf<ListedLesson>) => ({
  id: toIntOrZero(lesson.id),
  watch_seconds: toIntOrZero(lesson.watch_seconds),
  /** In a daily module. */
  day: lesson.day === undefined || lesson.day === null ? undefined : toIntOrZero(lesson.day),
  title: toText(lesson.title),
  description: toText(lesson.description),
  descriptions: toObject(lesson.descriptions) as Partial<Record<Language, string>>,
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

const readModule = (module: JsonOf<ListedModule>) => ({
  id: toIntOrZero(module.id),
  lessons_count: toIntOrZero(module.lessons_count),
  completed_count: toIntOrZero(module.completed_count),
  progress_percent: toIntOrZero(module.progress_percent),
  title: toText(module.title),
  subtitle: toText(module.subtitle),
  description: toText(module.description),
  icon: toText(module.icon) || '🎓',
  /** For `parseHexColor`. */
  color: toText(module.color),
  cover_url: pictureUrl(module.cover_url),
  /** As it is stored. */
  cover: toText(module.cover_url),
  is_daily: module.unlock_mode === 'daily',
  is_unlocked: toBoolLoose(module.is_unlocked),
  lock_reason: (['rank', 'prereq'] as const).find((reason) => reason === module.lock_reason),
  lock_text: toText(module.lock_text),
  is_complete: toBoolLoose(module.is_complete),
  leader: toText(module.leader),
  can_edit: toBoolLoose(module.can_edit),
  lessons: toObjects(module.lessons).map(readLesson),
});

/** The title without the icon that it may begin with. */
export function moduleDisplayTitle({ title, icon }: Pick<TrainingModule, 'title' | 'icon'>): string {
  const trimmed = title.trim();
  return trimmed.startsWith(icon) ? trimmed.slice(icon.length).trim() : trimmed;
}

const readNext = (next: JsonOf<NextLesson>) => ({
  lesson_id: toIntOrZero(next.lesson_id),
  module_id: toIntOrZero(next.module_id),
  module_title: toText(next.module_title),
  module_icon: toText(next.module_icon) || '🎓',
  title: toText(next.title),
});

export function readJourney({ modules, next, rank_code, is_manager, summary, leaders }: JsonOf<ListedJourney>) {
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
    leaders: toObjects(leaders).map(({ id, name }) => ({ id: toIntOrZero(id), name: toText(name) })),
  };
}

const progressPath = '/v1/academy/progress.php';

class JourneyStore {
  /** Whose own lessons an administrator looks at; 0 for nobody's. */
  leader = 0;
  /** As last read: every screen of the academy draws from it, and follows when it is read again. */
  readonly server = new Followed<TrainingJourney | undefined>(
    '/v1/academy/list.php',
    undefined,
    (answer, known) => ('modules' in answer ? readJourney(answer) : known),
    async () => {
      await sendFirst(progressPath); // what was finished opens the next
      return apiGet('/v1/academy/list.php', { lang: appLanguage.code, ...(this.leader && { leader: this.leader }) });
    },
  );

  constructor() {
    makeAutoObservable(this, { server: false });
    onOtherMember(() => (this.leader = 0));
  }

  get journey(): TrainingJourney | undefined {
    return this.server.known;
  }
  findModule(id: number): TrainingModule | undefined {
    return this.journey?.modules.find((module) => module.id === id);
  }

  /**
   * Whole seconds. The answer's `module.is_complete` is true when this lesson was its last. What was finished without a
   * network waits for one.
   */
  saveLessonProgress(lesson_id: number, position: number, duration: number, completed = false): Promise<Json> {
    const progress = { lesson_id, position, duration, completed };
    return apiPost(progressPath, progress, completed ? { later: true } : { background: true });
  }
}
export const journeyStore = new JourneyStore();
