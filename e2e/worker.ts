import type { BrowserContext } from 'playwright-core';

/** The service worker, which goes on when all pages are closed; the browser's own tools hand it push messages. */
export async function workerOf(context: BrowserContext, address: string) {
  const devtools = await context.newCDPSession(await context.newPage());
  const registration = new Promise<string>((resolve) => {
    devtools.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
      const ours = registrations.find((each) => each.scopeURL.startsWith(address));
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
        return (await registration.getNotifications()).map(({ title, body }) => `${title}|${body}`);
      }),
    tap: async () =>
      (await worker()).evaluate(async () => {
        const scope = globalThis as unknown as ServiceWorkerGlobalScope;
        for (const notification of await scope.registration.getNotifications())
          scope.dispatchEvent(new NotificationEvent('notificationclick', { notification }));
      }),
  };
}
