import type { BrowserContext } from 'playwright-core';

/** The service worker, which goes on when all pages are closed; the browser's own tools hand it push messages. */
export async function workerOf(context: BrowserContext, address: string) {
  const devtools = await context.newCDPSession(await context.newPage());
  // Before it is active, push messages are lost.
  const registration = new Promise<string>((resolve) => {
    devtools.on('ServiceWorker.workerVersionUpdated', ({ versions }) => {
      const ours = versions.find(({ scriptURL, status }) => scriptURL.startsWith(address) && status === 'activated');
      if (ours) resolve(ours.registrationId);
    });
  });
  await devtools.send('ServiceWorker.enable');
  const registrationId = await registration;
  const worker = async () => context.serviceWorkers()[0] ?? (await context.waitForEvent('serviceworker'));
  return {
    push: (data: object) =>
      devtools.send('ServiceWorker.deliverPushMessage', {
        origin: address,
        registrationId,
        data: JSON.stringify(data),
      }),
    shown: async () =>
      (await worker()).evaluate(async () => {
        const { registration } = globalThis as unknown as ServiceWorkerGlobalScope;
        // As the app does: a notification that is just being shown would be lost.
        const shown = await navigator.locks.request('notifications', () => registration.getNotifications());
        return shown.map(({ title, body }) => `${title}|${body}`);
      }),
    tap: async () =>
      (await worker()).evaluate(async () => {
        const scope = globalThis as unknown as ServiceWorkerGlobalScope;
        for (const notification of await navigator.locks.request('notifications', () =>
          scope.registration.getNotifications(),
        ))
          scope.dispatchEvent(new NotificationEvent('notificationclick', { notification }));
      }),
  };
}
