import { onLifeCycle } from './lifeCycle';
import { hideNotification, showNotification } from './notifications';

interface Shown {
  title: string;
  body: string;
  /** Handed back when its notification is tapped. */
  payload: string;
}

const number = 4207;
let stopFollowing = () => {};

/**
 * Keeps the app at work while the member uses another one. A browser does that by itself for a page that plays or records
 * sound; what it lacks is the way back, which a notification shows while the app is not in front.
 */
export const keepAlive = {
  async start({ title, body, payload }: Shown): Promise<void> {
    stopFollowing();
    stopFollowing = onLifeCycle((state) => {
      const shown =
        state === 'paused'
          ? showNotification({ channel: 'qvl_stay_on_v1', number, title, body, payload })
          : hideNotification(number);
      shown.catch(() => {});
    });
    if ('mediaSession' in navigator) navigator.mediaSession.metadata = new MediaMetadata({ title, artist: body });
  },

  async stop(): Promise<void> {
    stopFollowing();
    if ('mediaSession' in navigator) navigator.mediaSession.metadata = null;
    await hideNotification(number);
  },
};
