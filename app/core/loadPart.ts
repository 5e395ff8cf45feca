import type { Words } from '../../common/words';
import { apart, longSilence, nextTry } from '../platform/network';
import { type Hold, newHold } from './client';
import { knock } from './delivery';
import { textOf } from './language';
import { showFailure, showFloatingSnack } from './snack';

const notArrived = {
  am: 'ገጹ አልተከፈተም። ኢንተርኔትዎን ያረጋግጡና እንደገና ይሞክሩ።',
  en: 'The page did not open. Check your internet and try again.',
  om: "Fuulli hin banamne. Interneetii kee ilaaliitii irra deebi'ii yaali.",
  ti: 'ገጽ ኣይተኸፈተን። ኢንተርነትኩም ኣረጋግጹ እሞ እንደገና ፈትኑ።',
};

export const tellNotArrived = (): void => showFailure(textOf(notArrived));

const patience = 30_000;

let staysOpen: Words | undefined;
/** For what would end with the page, such as a live session: meanwhile it is not loaded anew, and says this instead. */
export const stayOpen = (why?: Words) => void (staysOpen = why);

/**
 * After an update the server no longer has the parts of the build that still runs here: the page reloads as the new one.
 * Once only, should the server hand out a page that doesn't fit its files. Returns why that has to wait. Before all that it
 * waits for the server, as a save does.
 */
async function reloadWhenOutdated(hold: Hold): Promise<Words | undefined> {
  const end = Date.now() + patience;
  for (let tries = 1; !(await knock(apart)); tries++) {
    hold();
    if (!(await nextTry(tries, end))) break;
  }
  const newest = await fetch('/', apart);
  const running = new URL(import.meta.url).pathname;
  const isNewest = !newest.ok || (await newest.text()).includes(running);
  if (import.meta.env.DEV || isNewest || sessionStorage.getItem('reloaded_from') === running) return undefined;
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
 * Loads a part of the app that comes with its first use. While the network or the server is away it waits, and the app says
 * so. Nothing when it cannot be had; the member is told, by the page itself where that says more.
 */
export async function loadPart<Part>(load: () => Promise<Part>, tell = tellNotArrived): Promise<Part | undefined> {
  const hold = newHold();
  const silence = setTimeout(() => {
    hold();
    void knock(); // by which the browser may find that the connection has died
  }, longSilence / 2);
  let why: Words | undefined;
  try {
    return await load().catch(async () => {
      why = await reloadWhenOutdated(hold);
      return load();
    });
  } catch (error) {
    reportError(error);
    if (why) showFloatingSnack(textOf(why));
    else tell();
    return undefined;
  } finally {
    clearTimeout(silence);
    hold(false);
  }
}
