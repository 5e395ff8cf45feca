import { timeText } from '../../../common/dates';
import { daysAgo } from '../../core/dates';
import { monthName } from '../../core/dayNames';
import { appLanguage } from '../../core/language';
import { documentsService } from './documents';
import { documentsText as text } from './documents.texts';

/** What stands above the files of a time: "Today", "This week", "March 2026". */
export function documentGroupLabel(date: Date | undefined): string {
  if (!date) return '—';
  const days = daysAgo(date);
  if (days < 1) return text('today');
  if (days === 1) return text('yesterday');
  return days < 7 ? text('week') : `${monthName(date)} ${date.getFullYear()}`;
}

/** "09:05" today, "Yesterday", "5 Jan", "5 Jan 2024"; empty without a date. */
export function documentDateLabel(date: Date | undefined): string {
  if (!date) return '';
  const days = daysAgo(date);
  if (days < 1) return timeText(date);
  if (days === 1) return text('yesterday');
  const month = monthName(date);
  const day = `${date.getDate()} ${month.length > 4 ? month.slice(0, 3) : month}`;
  return date.getFullYear() === new Date().getFullYear() ? day : `${day} ${date.getFullYear()}`;
}

/** "DD · Diamond", by the ladder that came with the folders. */
export function rankLabel(level: number): string {
  const rank = documentsService.ranks.find((each) => each.level === level);
  if (!rank) return String(level);
  return `${rank.code} · ${(appLanguage.code === 'am' && rank.name_am) || rank.name}`;
}
