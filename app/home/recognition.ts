import { type Json, toObject, toObjects, toText, wholeNumber } from '../../common/json';
import { apiGet } from '../core/api';
import { resolveMediaUrl } from '../core/media';
import { today } from '../core/today';
import { homeText } from './home.texts';

export type RecognitionPeriod = 'day' | 'week' | 'month' | 'year';

const activities = [
  'reports',
  'prospects',
  'invitations',
  'presentations',
  'followups',
  'sales',
  'new_ibos',
  'new_prospects',
  'todos',
  'events',
  'habits',
  'unverified',
  'penalty',
] as const;

/** What stands behind a score, counted by kind. `penalty` is positive and lowers it. */
export type ScoreBreakdown = Record<(typeof activities)[number], number>;

/** One member's standing in a period, in the form in which the server sends it. */
export interface RecognitionEntry {
  user_id: number;
  full_name: string;
  /** Leads to the member's page; null while they keep it closed. */
  handle: string | null;
  role: string;
  profile_photo: string | null;
  photo_url: string | null;
  score: number;
  breakdown: ScoreBreakdown;
  rank: number;
  label: string | null;
  medal: string | null;
}

const parseScoreBreakdown = (json: Json): ScoreBreakdown =>
  Object.fromEntries(activities.map((name) => [name, wholeNumber(json[name])])) as ScoreBreakdown;

export function parseRecognitionEntry(json: Json): RecognitionEntry {
  const textOrNull = (value: unknown) => (value === undefined || value === null ? null : toText(value));
  return {
    user_id: wholeNumber(json.user_id),
    full_name: toText(json.full_name),
    handle: textOrNull(json.handle),
    role: textOrNull(json.role) ?? 'ibo',
    profile_photo: textOrNull(json.profile_photo),
    photo_url: textOrNull(json.photo_url),
    score: wholeNumber(json.score),
    breakdown: parseScoreBreakdown(toObject(json.breakdown)),
    rank: wholeNumber(json.rank),
    label: textOrNull(json.label),
    medal: textOrNull(json.medal),
  };
}

const dayBefore = (day: string) => new Date(Date.parse(day) - 86_400_000).toISOString().slice(0, 10);

/** "Today", "Yesterday", or the date itself. */
export function dayText(day: string): string {
  if (day === today()) return homeText('recToday');
  return day === dayBefore(today()) ? homeText('recYesterday') : day;
}

/** The period's ranking, best first, and the last day that it counts: yesterday while today has no points yet. */
export async function fetchRecognition(period: RecognitionPeriod) {
  const asked = today();
  const answer = await apiGet('/v1/recognition/list.php', { period });
  return {
    entries: toObjects(answer.data).map(parseRecognitionEntry),
    day: answer.shown_day === 'yesterday' ? dayBefore(asked) : asked,
  };
}

export const recognitionEntryInitial = (entry: RecognitionEntry): string =>
  [...entry.full_name.trim()][0]?.toUpperCase() ?? '?';

/** The address of the member's photo; empty when there is none. */
export const recognitionEntryPhotoUrl = (entry: RecognitionEntry): string =>
  resolveMediaUrl(entry.profile_photo?.trim() ? entry.profile_photo : entry.photo_url);
