import { Kept } from '../kept';
import type { ChatMessage } from '../records';

/** The end of a conversation as this phone last saw it. */
export interface LastPage {
  messages: ChatMessage[];
  hasMore: boolean;
  peerReadId: number;
  memberReads: number[];
}

const size = 50;
const pages = new Kept<LastPage>('chat');

/** At once when the conversation was open since the app started. */
export const knownPage = (room: number): LastPage | undefined => pages.atOnce(room);
export const storedPage = (room: number): Promise<LastPage | undefined> => pages.stored(room);

export const keepPage = (room: number, { messages, hasMore, ...rest }: LastPage): Promise<void> =>
  pages.keep({ ...rest, messages: messages.slice(-size), hasMore: hasMore || messages.length > size }, room);
