import { type Browser, type BrowserContext, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { bareUrl } from './machine';

export const startBrowser = () => chromium.launch({ executablePath: process.env.CHROMIUM });

/** Signed in when a token is given. */
export async function newPhone(browser: Browser, token = '', options: BrowserContextOptions = {}) {
  const context = await browser.newContext({ viewport: { width: 360, height: 740 }, deviceScaleFactor: 2, ...options });
  if (token) await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
  return context;
}

/** A page on a slow processor. */
export async function slowPage(context: BrowserContext): Promise<Page> {
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  return page;
}

/** From now on 400 kbit/s and 400 ms a round trip, but not for the page's worker: that takes a `slowNetwork`. */
export async function slowDown(page: Page) {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 400,
    downloadThroughput: 50_000,
    uploadThroughput: 50_000,
  });
}

/** For a new page, which then notes when something is on the screen: found in it, and painted. */
export const watchFor = (found: string) => ({
  content: `{
    const look = () => {
      if (!(${found})) return;
      watcher.disconnect();
      requestAnimationFrame(() => setTimeout(() => console.log('seen at ' + performance.now())));
    };
    const watcher = new MutationObserver(look);
    watcher.observe(document, { childList: true, subtree: true, characterData: true });
    look();
  }`,
});

/** Opens an address and waits for what `watchFor` tells. Asking the page would load more into it than it has itself. */
export async function seenAt(page: Page, url: string): Promise<number> {
  const told = page.waitForEvent('console', {
    predicate: (line) => line.text().startsWith('seen at'),
    timeout: 90_000,
  });
  await page.goto(url, { waitUntil: 'commit' });
  return Number((await told).text().slice(8));
}

/** Opens a plain page with 22 rows, beside which lists and chats are measured. */
export async function bareList(browser: Browser): Promise<() => Promise<number>> {
  const page = await slowPage(await newPhone(browser));
  await page.addInitScript(watchFor(`document.querySelector('li:nth-child(22)')`));
  return () => seenAt(page, bareUrl);
}

/** Milliseconds from a tap until something is painted. */
export const tapUntil = (page: Page, button: string, found: string): Promise<number> =>
  page.evaluate(
    ([button, found]) =>
      new Promise((resolve) => {
        const tapped = performance.now();
        const watcher = new MutationObserver(() => {
          if (!document.querySelector(found)) return;
          watcher.disconnect();
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - tapped)));
        });
        watcher.observe(document, { childList: true, subtree: true });
        document.querySelector<HTMLElement>(button)?.click();
      }),
    [button, found] as const,
  );

export const nodesOf = (page: Page) => page.locator('main').last().locator('*').count();
