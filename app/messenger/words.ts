import { timeText, two } from '../../common/dates';
import * as shared from '../../common/sharedWords';
import { daysAgo } from '../core/dates';
import { textTable } from '../core/language';

const text = textTable({
  today: shared.today,
  yesterday: shared.yesterday,
  online: shared.online,
  seen: { am: 'የታየው {when}', en: 'last seen {when}', om: "kan mul'ate {when}", ti: 'ዝተራእየሉ {when}' },
  just_now: shared.justNow,
});

/** What is seen of a message by its side and by the signs beside it. */
export const markText = textTable({
  you: shared.you,
  waiting: shared.sending,
  failed: { am: 'አልተላከም', en: 'Not sent', om: 'Hin ergamne', ti: 'ኣይተሰደደን' },
  sent: shared.sent,
  read: { am: 'ተነብቧል', en: 'Read', om: 'Dubbifameera', ti: 'ተነቢቡ' },
  saved: shared.saved,
});

/** "Today", "Yesterday", "5/3/2025": the day over a conversation's messages. */
export function dayLabel(date: Date | undefined): string {
  if (!date) return '';
  const days = daysAgo(date);
  if (days === 0 || days === 1) return text(days ? 'yesterday' : 'today');
  return `${date.getDate()}/${date.getMonth() + 1}/${date.getFullYear()}`;
}

/** As short as a list needs it: "09:05", "Yesterday", "5/3", "5/3/24". */
export function chatTimeLabel(date: Date | undefined): string {
  if (!date) return '';
  const days = daysAgo(date);
  if (days < 1) return timeText(date);
  if (days === 1) return text('yesterday');
  const day = `${date.getDate()}/${date.getMonth() + 1}`;
  return days < 7 ? day : `${day}/${date.getFullYear() % 100}`;
}

/** "online", "last seen 09:05"; empty when nobody knows. */
export function presenceText(online: boolean, lastSeen: Date | undefined): string {
  if (online) return text('online');
  if (!lastSeen) return '';
  const isNow = Date.now() - lastSeen.getTime() < 120_000;
  return text('seen', { when: isNow ? text('just_now') : chatTimeLabel(lastSeen) });
}

/** "07/03 09:05" */
export function savedDateText(date: Date | undefined): string {
  if (!date) return '';
  return `${two(date.getDate())}/${two(date.getMonth() + 1)} ${timeText(date)}`;
}
