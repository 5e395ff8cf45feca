import { apiGet } from '../core/api';
import { type Json, toObjects, toText, wholeNumber } from '../core/json';
import { resolveMediaUrl } from '../core/media';

/** The member's own dreams, as the server sends them. */
export const fetchDreams = async (): Promise<Json[]> =>
  toObjects((await apiGet('/v1/dream/list.php', { category: 'all' })).data);

/** What the home shows of a dream. */
export interface DreamStripItem {
  id: number;
  title: string;
  description: string;
  /** "COMPLETED", the month that the member aims at, or "IN PROGRESS". */
  target: string;
  completed: boolean;
  /** A picture or a film; empty when there is none. */
  imageUrl: string;
}

const months = ['JAN', 'FEB', 'MAR', 'APR', 'MAY', 'JUN', 'JUL', 'AUG', 'SEP', 'OCT', 'NOV', 'DEC'];

export function toDreamStripItem(dream: Json): DreamStripItem {
  const completed = dream.completed === true;
  const [, year, month] = /^(\d{4})-(\d\d)-\d\d/.exec(toText(dream.target_date)) ?? [];
  const aim = months[Number(month) - 1];
  return {
    id: wholeNumber(dream.id),
    title: toText(dream.title ?? 'Dream'),
    description: toText(dream.description),
    target: completed ? 'COMPLETED' : aim ? `TARGET ${aim} ${year}` : 'IN PROGRESS',
    completed,
    imageUrl: resolveMediaUrl(toText(dream.image_full_url)),
  };
}
