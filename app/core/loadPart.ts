import type { Words } from '../../common/words';
import { textOf } from './language';
import { showFloatingSnack } from './snack';

const notArrived = {
  am: 'ገጹ አልተከፈተም። ኢንተርኔትዎን ያረጋግጡና እንደገና ይሞክሩ።',
  en: 'The page did not open. Check your internet and try again.',
  om: "Fuulli hin banamne. Interneetii kee ilaaliitii irra deebi'ii yaali.",
  ti: 'ገጽ ኣይተኸፈተን። ኢንተርነትኩም ኣረጋግጹ እሞ እንደገና ፈትኑ።',
};

let staysOpen: Words | undefined;
/** For what would end with the page, such as a live session: meanwhile it is not loaded anew, and says this instead. */
export const stayOpen = (why?: Words) => void (staysOpen = why);

/**
 * After an update the server no longer has the parts of the build that still runs here: the page reloads as the new one.
 * Once only, should the server hand out a page that doesn't fit its files. Returns why that has to wait.
 */
async function reloadWhenOutdated(): Promise<Words | undefined> {
  const running = new URL(import.meta.url).pathname;
  if (import.meta.env.DEV || sessionStorage.getItem('reloaded_from') === running) return undefined;
  const answer = await fetch('/', { cache: 'no-store' });
  if (!answer.ok || (await answer.text()).includes(running)) return undefined;
  if (staysOpen) return staysOpen;
  sessionStorage.setItem('reloaded_from', running);
  // The new build may lie here already, and must still open without a network.
  for (const name of (await globalThis.caches?.keys()) ?? []) {
    const page = await (await caches.open(name)).match('/');
    if ((await page?.text())?.includes(running)) await caches.delete(name);
  }
  location.reload();
  return new Promise(() => {});
}

/**
 * Loads a part of the app that comes with its first use. Nothing when it cannot be had; the member is told, by the page
 * itself where that says more.
 */
export async function loadPart<Part>(
  load: () => Promise<Part>,
  tell = () => showFloatingSnack(textOf(notArrived)),
): Promise<Part | undefined> {
  try {
    return await load();
  } catch (error) {
    const why = await reloadWhenOutdated().catch(() => undefined);
    reportError(error);
    if (why) showFloatingSnack(textOf(why));
    else tell();
    return undefined;
  }
}
