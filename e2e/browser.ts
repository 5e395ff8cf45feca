import { type Browser, type BrowserContextOptions, chromium, type Page, type Route } from 'playwright-core';
import { afterAll, afterEach } from 'vitest';
import { type Database, openDatabase } from '../server/core/database';
import { prepared } from '../server/core/prepare';
import { settings } from '../server/core/settings';
import { sql } from '../server/core/sql';
import { closeTestServers, startTestServer } from '../server/core/testServer';

const browsers: ReturnType<typeof launch>[] = [];
let server: ReturnType<typeof startTestServer> | undefined;

async function closeBrowsers() {
  for (const browser of browsers.splice(0)) await (await browser).close();
}
afterAll(closeBrowsers);
/** What each phone shows: failures that come once in a hundred runs are understood by that. */
async function openPages(): Promise<string> {
  const pages = (await Promise.all(browsers)).flatMap((browser) => browser.contexts().flatMap((each) => each.pages()));
  const shown = pages.map((page) => page.locator('main, dialog').last().innerText({ timeout: 2000 }));
  const texts = (await Promise.allSettled(shown)).map((text) => (text.status === 'fulfilled' ? text.value : 'nothing'));
  return texts.map((text) => `"${text.replace(/\s+/g, ' ').slice(0, 200)}"`).join(', ');
}
// What a journey has left half done would stand in the way of its second try.
afterEach(async ({ task }) => {
  if (task.result?.state !== 'fail') return;
  const [error] = task.result.errors ?? [];
  if (error) error.message = `${await openPages()}: ${error.message}`;
  await closeBrowsers();
  await closeTestServers();
  server = undefined;
});

const launch = (film?: string) =>
  chromium.launch({
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
    // A microphone that beeps and a camera with a moving picture, where a journey speaks or calls.
    args: [
      '--use-fake-device-for-media-stream',
      '--autoplay-policy=no-user-gesture-required',
      ...(film ? [`--use-file-for-fake-video-capture=${film}`] : []),
    ],
  });

/** The built app and the real server, one pair for each test file. */
export const theServer = () => (server ??= startTestServer('dist/app'));

/** The same as on the first day: nobody is in it but admin@example.org. */
export function theEmptyServer() {
  Object.assign(settings, { demo: false, adminEmail: 'admin@example.org', adminPassword: settings.demoPassword });
  server ??= openDatabase()
    .then(prepared)
    .then((database) => startTestServer('dist/app', database));
  return server;
}

interface Options extends BrowserContextOptions {
  /** The sheets that the home slides up some seconds after it opens; without this they stay away from the journey. */
  nudges?: boolean;
  /** The banner that tells, over the head of the first page, of what has come so far; it stays away without this, too. */
  oldNews?: boolean;
  /** Phones in one browser share its camera; with this it has its own. */
  ownBrowser?: boolean;
  /** A file with what its own camera sees. */
  film?: string;
}

/** A phone of its own with the app open; signed in when a name is given. `problems` are the page's errors. */
export async function openApp(
  identifier?: string,
  { nudges, oldNews, film, ownBrowser = !!film, ...options }: Options = {},
) {
  if (ownBrowser || !browsers.length) browsers.push(launch(film));
  const browser = await (ownBrowser ? browsers.at(-1) : browsers[0]);
  const { address, database } = await theServer();
  const context = await (browser as Browser).newContext({ viewport: { width: 360, height: 740 }, ...options });
  // The first screen is ready behind the splash; nobody here wants to look at that, nor to wait until it may leave.
  await context.addInitScript(() =>
    addEventListener('DOMContentLoaded', () => {
      document.getElementById('splash')?.remove();
      if (globalThis.appStart) appStart.at -= 2200;
    }),
  );
  if (!nudges) await context.addInitScript(rememberNudges);
  const page = await context.newPage();
  page.setDefaultTimeout(30_000); // for busy machines
  const problems: string[] = [];
  page.on('pageerror', (error) => problems.push(String(error)));
  page.on('console', (message) => message.type() === 'error' && problems.push(message.text()));
  await page.goto(address);
  if (!oldNews && options.javaScriptEnabled !== false) await knowNews(page, database);
  if (identifier) await signIn(page, identifier);
  return { page, context, address, database, problems };
}

/** As if this phone had told all its members of what has come so far. */
async function knowNews(page: Page, database: Database) {
  const newest = await database.rows(sql`
    select 'last_notified_id_' || member_id as key, max(id) as id from notifications group by member_id`);
  await page.evaluate(
    (newest) =>
      new Promise((resolve) => {
        const opening = indexedDB.open('preferences', 1);
        opening.onupgradeneeded = () => opening.result.createObjectStore('values');
        opening.onsuccess = () => {
          const storing = opening.result.transaction('values', 'readwrite');
          for (const { key, id } of newest) storing.objectStore('values').put(id, key);
          storing.oncomplete = resolve;
        };
      }),
    newest,
  );
}

/** As if this phone had shown them today already. */
export function rememberNudges() {
  const { getItem } = Storage.prototype;
  Storage.prototype.getItem = function (key) {
    if (key === 'qvl_perm_asked') return String(Date.now());
    const today = () => new Date(Date.now() + 3 * 3_600_000).toISOString().slice(0, 10); // also past midnight
    return /_nudge_\d+$/.test(key) ? today() : getItem.call(this, key);
  };
}

/** The server does its work, and the phone never hears of it; returns how to give it back its network. */
export async function loseAnswers(page: Page, path: string, seconds = 31) {
  const address = `**${path.startsWith('/v1/') ? '/api' : ''}${path}`;
  await page.clock.install();
  const lost: Promise<void>[] = [];
  const lose = async (route: Route) => {
    await route.fetch();
    // The app would try again as long as there is time: for files, that is two minutes.
    const isForm = route.request().headers()['content-type']?.startsWith('multipart');
    await page.clock.fastForward(1000 * (isForm ? 125 : seconds));
    await route.abort();
  };
  await page.route(address, (route) => {
    lost.push(lose(route));
    return lost.at(-1);
  });
  return async () => {
    await Promise.all(lost); // the page may have given up before them
    await page.unroute(address);
  };
}

/** What is saved next by this path arrives, but the phone loses its network before the answer. */
export async function loseNetwork(page: Page, path: string) {
  let isLost = false;
  await page.route(`**${path}*`, async (route) => {
    if (isLost || route.request().method() !== 'POST') return route.continue();
    isLost = true;
    await route.fetch();
    await page.context().setOffline(true);
    await route.abort();
  });
}

export async function signIn(page: Page, identifier: string, password = 'demo1234') {
  const form = page.locator('form:has(input[autocomplete=username])');
  // Unless the journey has chosen another language, whatever the member has read on other phones.
  await page.evaluate(() => (localStorage.app_language ??= 'am'));
  await form.locator('input[autocomplete=username]').fill(identifier);
  await form.locator('input[autocomplete=current-password]').fill(password);
  await form.locator('button[type=submit]').click();
  await form.waitFor({ state: 'detached' });
}
