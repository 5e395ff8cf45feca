import { canEncodeVoice } from './voiceEncoder';

/**
 * The worker that opens the app without a network and receives push messages while it is closed. Nothing in browsers
 * without one, in development, and where the server is reached by plain HTTP from another device.
 */
export async function startWorker(): Promise<ServiceWorkerRegistration | undefined> {
  if (import.meta.env.DEV || !('serviceWorker' in navigator)) return undefined;
  return navigator.serviceWorker.register('/sw.js');
}

/** The worker once it runs, which takes a moment at the first start; nothing where there is none. */
export const runningWorker = async (): Promise<ServiceWorkerRegistration | undefined> =>
  (await navigator.serviceWorker?.getRegistration()) && navigator.serviceWorker.ready;

/** Who needs the app's encoder has it before the first voice note, which may be spoken without a network. */
export async function keepVoiceEncoder(): Promise<void> {
  if (!(await canEncodeVoice())) (await runningWorker())?.active?.postMessage('keepEncoder');
}
