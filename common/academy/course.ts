import { type FieldsOf, file, text } from '../fields';
import type { Language } from '../words';

/** What leaders write of a training. */
export const courseFields = { description: text(3000), cover_url: file() };

/** What of a lesson is played and read. It travels only while the lesson is open. */
export const lessonMedia = {
  video_url: file(),
  audio_url: file(),
  /** The notes. */
  content: text(20_000),
  attachment_url: file(),
  attachment_name: text(200),
};
/** All of it in one language. */
export const lessonFields = {
  title: text(200),
  description: text(3000),
  /** As it is shown: "12:30" or "8 MIN". */
  duration: text(20),
  ...lessonMedia,
};
/** The same picture in all of them. */
export const lessonPicture = { thumbnail_url: file() };

type Lesson = FieldsOf<typeof lessonFields & typeof lessonPicture>;
type Media = keyof typeof lessonMedia;
export interface ListedLesson extends Omit<Lesson, Media>, Partial<Pick<Lesson, Media>> {
  id: number;
  module_id: number;
  order_index: number;
  /** Its day in a daily module. */
  day: number | null;
  /** The languages that it has a title in. */
  langs: Language[];
  /** In every language that has one, for whoever edits the lesson. */
  descriptions?: Partial<Record<Language, string>>;
  /** In which language it is played and read. */
  lang: Language;
  /** Where the member was, on whichever phone. */
  watch_seconds: number;
  has_video: boolean;
  has_audio: boolean;
  has_text: boolean;
  has_attachment: boolean;
  is_completed: boolean;
  is_unlocked: boolean;
  /** The turn of a lesson in a daily module comes with the next day. */
  unlock_at: 'tomorrow' | null;
  /** Has to be watched to its end. */
  no_skip: boolean;
}

export interface ListedModule extends FieldsOf<typeof courseFields> {
  id: number;
  order_index: number;
  code: string;
  icon: string;
  color: string;
  title: string;
  subtitle: string;
  /** Daily: no more than one lesson a day opens. */
  unlock_mode: 'order' | 'daily';
  min_rank: number | null;
  min_rank_code: string | null;
  prereq_code: string | null;
  lessons_count: number;
  completed_count: number;
  progress_percent: number;
  is_complete: boolean;
  is_unlocked: boolean;
  lock_reason: 'rank' | 'prereq' | null;
  /** The rank, or the title of the training to finish first. */
  lock_text: string;
  /** Whose team it is for; empty for the organisation's own. */
  leader: string;
  /** The member adds lessons to it and changes them. */
  can_edit: boolean;
  lessons: ListedLesson[];
}

/** What a leader puts into a lesson, one at a time. The picture is the same in all languages. */
export const lessonParts = ['video_url', 'audio_url', 'thumbnail_url'] as const;

/** A lesson's words and media in each language, for whoever edits it, and how many members would lose something with it. */
export interface LessonWords {
  words: Record<Language, { title: string; content: string }>;
  media: Record<Language, Record<(typeof lessonParts)[number], string>>;
  learners: number;
}

/** The lesson that a member should take next. */
export interface NextLesson {
  lesson_id: number;
  module_id: number;
  module_title: string;
  module_icon: string;
  title: string;
  day: number | null;
}

export interface ListedJourney {
  modules: ListedModule[];
  next?: NextLesson;
  rank_code: string;
  /** Leaders and administrators: everything is open to them. */
  is_manager: boolean;
  summary: { lessons: number; completed: number; percent: number };
  /** Whose lessons an administrator can look at, one leader's at a time. */
  leaders?: { id: number; name: string }[];
}
