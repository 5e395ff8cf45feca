/*
 * Times how long the app takes until something is seen, first with nothing kept and then as a
 * member who comes back. Cold starts get a new browser context each time, in turn with a bare
 * page; second starts share one context, so that its storage and service worker stay. A script
 * added before the page opens watches for the moment, and `seenAt` gives its time.
 */
import type { Browser } from 'playwright-core';
import type { Bench } from './bench';
import { appUrl, bareUrl, tokenOf } from './machine';
import { newPhone, seenAt, slowDown, slowPage, watchFor } from './phones';
import { comparedWith, quickest, rounds, within } from './rounds';

/** `watchFor` the first picture: whatever text or drawing appears first. */
const firstPicture = {
  content: `new PerformanceObserver((paints) => {
    const first = paints.getEntriesByName('first-contentful-paint')[0];
    if (first) console.log('seen at ' + first.startTime);
  }).observe({ type: 'paint', buffered: true })`,
};
const loginForm = watchFor(`document.querySelector('input[autocomplete=username]')`);
/**
 * Whole numbers alone count as figures: "12" does, an empty place or "1,200" doesn't.
 */
const figures = watchFor(`[...document.querySelectorAll('main b')].some((b) => /^[0-9]+$/.test(b.textContent))`);

/** Milliseconds from opening an address, with nothing kept from before, until something is seen. */
async function coldStart(browser: Browser, url: string, watch: { content: string }, isSlow: boolean): Promise<number> {
  const context = await newPhone(browser);
  const page = await slowPage(context);
  if (isSlow) await slowDown(page);
  await page.addInitScript(watch);
  const time = await seenAt(page, url);
  await context.close();
  return time;
}

export async function measureStart({ browser, add }: Bench) {
  for (const [what, watch, times, isSlow] of [
    ['First picture (the splash)', firstPicture, 1.2, false],
    ['Cold start until the splash could leave', loginForm, 1.5, false],
    ['The same at 400 kbit/s and 400 ms a round trip', loginForm, 0, true],
  ] as const) {
    const app: number[] = [];
    const bare: number[] = [];
    for (let round = 0; round < rounds; round++) {
      app.push(await coldStart(browser, appUrl, watch, isSlow));
      bare.push(await coldStart(browser, bareUrl, watch, isSlow));
    }
    // 0 means no comparison: the slow row is held to 2200 ms, and the bare page's time is told
    // beside it.
    if (times) add(what, ...comparedWith('bare page', bare, app, times));
    else add(what, ...within(quickest(app), 2200, `; bare page ${quickest(bare).toFixed(0)} ms`));
  }

  // What a member sees who opened the app yesterday.
  const context = await newPhone(browser, await tokenOf('leader'));
  const first = await context.newPage();
  await first.goto(appUrl);
  // The worker must be in control before this page closes, since the starts below are to find it
  // at work. The two seconds give it time for what it still fetches.
  await first.waitForFunction(() => navigator.serviceWorker.controller);
  await first.waitForTimeout(2000);
  await first.close();
  for (const [what, isSlow] of [
    ['Second start, signed in, until the home shows figures', false],
    ['The same at 400 kbit/s and 400 ms a round trip', true],
  ] as const) {
    const times: number[] = [];
    for (let round = 0; round < rounds; round++) {
      const page = await slowPage(context);
      if (isSlow) await slowDown(page);
      await page.addInitScript(figures);
      times.push(await seenAt(page, appUrl));
      await page.close();
    }
    add(what, ...within(quickest(times), 2200));
  }
}
