import { apiClient } from '../../core/api';
import { onBeforeLogout } from '../../core/session';
import { readAppInfo } from '../../platform/appInfo';
import { sharedPreferences } from '../../platform/preferences';
import type { ChatMessage } from '../records';

/** The end of a conversation as this phone last saw it. */
export interface LastPage {
  messages: ChatMessage[];
  hasMore: boolean;
  peerReadId: number;
  memberReads: number[];
}

const size = 50;
const known = new Map<string, LastPage>();
const keyOf = (room: number) => `chat_page ${apiClient.currentUser?.id} ${room}`;
onBeforeLogout(() => {
  known.clear();
  return sharedPreferences.removeAll('chat_page ');
});

/** At once when the conversation was open since the app started. */
export const knownPage = (room: number): LastPage | undefined => known.get(keyOf(room));

/** What another version of the app has kept may have another form. */
export async function storedPage(room: number): Promise<LastPage | undefined> {
  const [kept, { build }] = await Promise.all([
    sharedPreferences.get<LastPage & { build: number }>(keyOf(room)).catch(() => undefined),
    readAppInfo(),
  ]);
  return kept?.build === build ? kept : undefined;
}

export async function keepPage(room: number, { messages, hasMore, ...rest }: LastPage): Promise<void> {
  const page = { ...rest, messages: messages.slice(-size), hasMore: hasMore || messages.length > size };
  const key = keyOf(room);
  known.set(key, page);
  const { build } = await readAppInfo();
  await sharedPreferences.set(key, { ...page, build }).catch(() => {}); // a full phone: it is read again
}
