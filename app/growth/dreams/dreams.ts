import type { DreamCategory, ListedDream } from '../../../common/growth/dream';
import { type JsonOf, toObjects, toText, wholeNumber } from '../../../common/json';
import { resolveMediaUrl } from '../../core/media';
import { today } from '../../core/today';

/** One dream, as its board, its page and its sheet hold it. */
export interface DreamRecord {
  id: number;
  title: string;
  /** A key of `dreamCategories`; others count as the last of them. */
  category: string;
  /** Where the photos are stored; the first is the cover. */
  imagePaths: string[];
  videoUrl: string;
  awaitsFilm: boolean;
  /** As the member has set it; may be empty. */
  targetYear: string;
  description: string;
}

export const parseDream = (dream: JsonOf<ListedDream>): DreamRecord => ({
  id: wholeNumber(dream.id),
  title: toText(dream.title),
  category: toText(dream.category),
  imagePaths: toObjects(dream.image_list).flatMap(({ url }) => toText(url) || []),
  videoUrl: resolveMediaUrl(toText(dream.video_full_url)),
  awaitsFilm: dream.awaits_film === true,
  targetYear: toText(dream.target_date).slice(0, 4),
  description: toText(dream.description),
});

export const dreamCategories: Record<DreamCategory, string> = {
  family: '👨‍👩‍👧‍👦',
  car: '🏎️',
  house: '🏡',
  travel: '✈️',
  business: '💼',
  others: '🌟',
};

export const categoryOf = ({ category }: DreamRecord): DreamCategory =>
  Object.hasOwn(dreamCategories, category) ? (category as DreamCategory) : 'others';

/** Who sets no year aims at the next. */
export const nextYear = (): string => String(Number(today().slice(0, 4)) + 1);

/** What a year that has passed is by the Ethiopian calendar, unless that has passed, too: 2022 ends in 2030. */
export function ethiopianYearAhead(year: string): string | undefined {
  const [now, typed] = [Number(today().slice(0, 4)), Number(year)];
  return typed < now && typed + 8 >= now ? String(typed + 8) : undefined;
}

/** The last day of a typed year; nothing unless it is one from 2001 to 2099. */
export const targetDateOf = (year: string): string | undefined =>
  /^20(?!00)\d\d$/.test(year.trim()) ? `${year.trim()}-12-31` : undefined;
