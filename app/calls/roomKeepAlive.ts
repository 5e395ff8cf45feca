import { textTable } from '../core/language';
import { buildNotificationPayload } from '../notifications/payload';
import { keepAlive } from '../platform/keepAlive';

export const roomKeeperText = textTable({
  live: {
    am: '🔴 በላይቭ ላይ ነዎት',
    en: '🔴 You are in a live session',
    om: '🔴 Live irra jirtu',
    ti: '🔴 ኣብ ላይቭ ኣለኹም',
  },
  voice: {
    am: '🎙️ በቮይስ ቻት ላይ ነዎት',
    en: '🎙️ You are in a voice chat',
    om: '🎙️ Haasaa sagalee irra jirtu',
    ti: '🎙️ ኣብ ድምጺ ዕላል ኣለኹም',
  },
  tap: { am: 'ለመመለስ ይንኩ', en: 'Tap to return', om: "Deebi'uuf tuqaa", ti: 'ንምምላስ ጠውቑ' },
});

/** One after the other: a late stop of the old room must not end what has started for the new one. */
let last: Promise<void> = Promise.resolve();
const inTurn = (step: () => Promise<void>) =>
  (last = last.then(step).catch((error) => console.warn('stay_on service:', error)));

export const startRoomKeepAlive = ({ isLive = false, title }: { isLive?: boolean; title?: string | undefined }) =>
  inTurn(() =>
    keepAlive.start({
      title: roomKeeperText(isLive ? 'live' : 'voice'),
      body: [title, roomKeeperText('tap')].filter(Boolean).join(' · '),
      payload: buildNotificationPayload('stay_on', 'stay_on'),
    }),
  );

export const stopRoomKeepAlive = () => inTurn(keepAlive.stop);
