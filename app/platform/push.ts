import { runningWorker } from './worker';

/** What a push message carries, as the server wrote it. */
export type PushData = Record<string, unknown>;

/** What the service worker tells an open page. */
export type WorkerMessage =
  | { kind: 'push'; data: PushData }
  | { kind: 'tap' }
  /** The browser has given this phone a new address. */
  | { kind: 'token' };

/** Hands on what the worker says. `take` returns true when this page takes care of it, which the worker is told. */
export function onWorkerMessage(take: (message: WorkerMessage) => boolean): void {
  navigator.serviceWorker?.addEventListener('message', ({ data, ports }) => {
    if (take(data)) ports[0]?.postMessage('taken');
  });
}

export const push = {
  platform: 'web',
  /** The system as the browser names it: "Linux; Android 14; K". */
  system: () => /\(([^)]*)\)/.exec(navigator.userAgent)?.[1] ?? '',

  /** Where the server reaches this phone, also while the app is closed. Nothing unless the member lets the app notify. */
  async token(serverKey: () => Promise<string>): Promise<string | undefined> {
    const manager = (await runningWorker())?.pushManager;
    if (!manager || Notification.permission !== 'granted') return undefined;
    const applicationServerKey = await serverKey();
    const options = { userVisibleOnly: true, applicationServerKey };
    const subscription = await manager.subscribe(options).catch(async (error) => {
      // The browser refuses while it has a subscription for another key of the server.
      const old = await manager.getSubscription();
      if (!old) throw error;
      await old.unsubscribe();
      return manager.subscribe(options);
    });
    return JSON.stringify(subscription);
  },

  /** Nothing reaches this phone any more, whatever the server still knows. */
  async forget(): Promise<void> {
    await (await (await runningWorker())?.pushManager.getSubscription())?.unsubscribe();
  },
};
