import { fetchPublicEvent } from '../../events/events';
import { shareEventPoster } from '../../events/sharing';

/** Sends around the event that a post sells tickets for, with the member's own link to it. */
export async function shareViralEvent(code: string): Promise<void> {
  const { event, my_link } = await fetchPublicEvent(code);
  await shareEventPoster(event, my_link);
}
