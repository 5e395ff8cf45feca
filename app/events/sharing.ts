/*
 * Puts an event into words for sharing, and sends those words with the poster where that works.
 * `shareEventPoster` first waits for the picture, then gives it with the text to `send`. A poster
 * that cannot be had becomes `undefined`, so a failed download still ends in sharing the words.
 */
import { signOf } from '../../common/events/words';
import { momentInWords } from '../core/dates';
import { textOf } from '../core/language';
import { isTapOver, offerAgain } from '../core/openFileOrUrl';
import { share } from '../core/share';
import { sharePicture } from '../platform/sharing';
import type { TicketEvent } from './events';

const buyHere = {
  am: 'ትኬትዎን እዚህ ይግዙ 👇',
  en: 'Buy your ticket here 👇',
  om: 'Tikeetii kee asitti biti 👇',
  ti: 'ቲኬትኩም ኣብዚ ግዝኡ 👇',
};
const buyNow = {
  am: '🎟️ ትኬትዎን አሁን ይግዙ 👇',
  en: '🎟️ Buy your ticket now 👇',
  om: '🎟️ Tikeetii kee amma biti 👇',
  ti: '🎟️ ቲኬትኩም ሕጂ ግዝኡ 👇',
};

/**
 * An empty venue takes its whole line away, while the empty string before the call stays as a
 * blank line.
 */
const invitation = (title: string, date: string, venue: string, call: string, link: string): string =>
  [title, `📅 ${date}`, ...(venue ? [`📍 ${venue}`] : []), '', call, link].join('\n');

/** What a leader sends around about an event. */
export const eventShareText = ({ title, starts_at, venue, public_url }: TicketEvent): string =>
  invitation(`🎟️ ${title}`, momentInWords(starts_at), venue, textOf(buyHere), public_url);

async function fetchPoster({ id, cover_url }: TicketEvent): Promise<File | undefined> {
  if (!cover_url) return undefined;
  try {
    // The time limit covers reading the body as well; running out of it throws and ends in the
    // `catch`.
    const answer = await fetch(cover_url, { signal: AbortSignal.timeout(20_000) });
    const content = await answer.blob();
    const extension = cover_url.toLowerCase().endsWith('.png') ? 'png' : 'jpg';
    // `fetch` does not reject on an HTTP error, so `ok` is checked here, and an empty body counts
    // as no poster.
    return answer.ok && content.size
      ? new File([content], `qvl_poster_${id}.${extension}`, { type: `image/${extension === 'png' ? 'png' : 'jpeg'}` })
      : undefined;
  } catch {
    return undefined;
  }
}

async function send(poster: File | undefined, words: string): Promise<void> {
  // The retry keeps the poster already fetched, so it downloads nothing again.
  if (poster && isTapOver()) return offerAgain(() => send(poster, words));
  // The words go alone when there is no poster or when `sharePicture` answers falsy.
  if (!poster || !(await sharePicture(poster, words))) await share(words);
}

/** Sends an event around with its poster and a member's own link; the words alone where the poster cannot go along. */
export async function shareEventPoster(event: TicketEvent, link: string): Promise<void> {
  const date = momentInWords(event.starts_at);
  await send(
    await fetchPoster(event),
    invitation(`${signOf(event.kind)} ${event.title}`, date, event.venue, textOf(buyNow), link),
  );
}
