import type { ListedDream } from '../../common/growth/dream';
import { type JsonOf, toObjects, toText, wholeNumber } from '../../common/json';
import { apiGet } from '../core/api';
import { shortMonth } from '../core/dates';
import { resolveMediaUrl } from '../core/media';
import { stripText } from './strips.texts';

/** The member's own dreams, as the server sends them. */
export const fetchDreams = async (): Promise<JsonOf<ListedDream>[]> =>
  toObjects((await apiGet('/v1/dream/list.php', { category: 'all' })).data);

/** What the home shows of a dream. */
export interface DreamStripItem {
  id: number;
  title: string;
  description: string;
  completed: boolean;
  /** The day that the member aims at, "2027-12-31". */
  aim: string;
  /** A picture or a film; empty when there is none. */
  imageUrl: string;
}

export function toDreamStripItem(dream: JsonOf<ListedDream>): DreamStripItem {
  return {
    id: wholeNumber(dream.id),
    title: toText(dream.title ?? 'Dream'),
    description: toText(dream.description),
    completed: dream.completed === true,
    aim: /^\d{4}-\d\d-\d\d/.exec(toText(dream.target_date))?.[0] ?? '',
    imageUrl: resolveMediaUrl(toText(dream.image_full_url)),
  };
}

/** How far it is: done, the month that the member aims at, or on its way. */
export function targetText({ completed, aim }: DreamStripItem): string {
  if (completed) return stripText('completed');
  const date = new Date(`${aim}T12:00`);
  if (Number.isNaN(date.getTime())) return stripText('inProgress');
  return stripText('target', { month: shortMonth(date).toUpperCase(), year: date.getFullYear() });
}
