import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';
import { type Browser, type BrowserContext, chromium, type Page, type Request } from 'playwright-core';
import sharp from 'sharp';
import { type App, rowPlaces, takeApp } from '../../e2e/anyScreen';
import { createPostgresDatabase, startPostgres } from '../postgres';
import { slowNetwork } from './slowNetwork';

const rounds = Number(process.env.ROUNDS ?? 7);
const appPort = 8391;
const barePort = 8392;
const appUrl = `http://127.0.0.1:${appPort}`;
const bareUrl = `http://127.0.0.1:${barePort}`;
const loginForm = 'input[autocomplete=username]';

/** Of several rounds the quickest counts, for the app and for what it is measured against: others slow the machine. */
const quickest = (times: number[]) => Math.min(...times);
const table: { What: string; Measured: string; Budget: string; '': string }[] = [];
const add = (what: string, measured: string, budget: string, kept: boolean) =>
  table.push({ What: what, Measured: measured, Budget: budget, '': kept ? '✓' : 'over' });

/** For a new page, which then notes when something is on the screen: found in it, and painted. */
const watchFor = (found: string) => ({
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

/** The same for the first picture: whatever text or drawing appears first. */
const watchForPicture = {
  content: `new PerformanceObserver((paints) => {
    const first = paints.getEntriesByName('first-contentful-paint')[0];
    if (first) console.log('seen at ' + first.startTime);
  }).observe({ type: 'paint', buffered: true })`,
};

/** Opens an address and waits for what `watchFor` tells. Asking the page would load more into it than it has itself. */
async function seenAt(page: Page, url: string): Promise<number> {
  const told = page.waitForEvent('console', {
    predicate: (line) => line.text().startsWith('seen at'),
    timeout: 90_000,
  });
  await page.goto(url, { waitUntil: 'commit' });
  return Number((await told).text().slice(8));
}

async function slowPage(context: BrowserContext, slowNetwork = false): Promise<Page> {
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  if (slowNetwork)
    await devTools.send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 400,
      downloadThroughput: 50_000,
      uploadThroughput: 50_000,
    });
  return page;
}

const phone = { viewport: { width: 360, height: 740 }, deviceScaleFactor: 2 };

/** Milliseconds from opening an address, with nothing kept from before, until something is seen. */
async function coldStart(
  browser: Browser,
  url: string,
  watch: { content: string },
  slowNetwork = false,
): Promise<number> {
  const context = await browser.newContext(phone);
  const page = await slowPage(context, slowNetwork);
  await page.addInitScript(watch);
  const time = await seenAt(page, url);
  await context.close();
  return time;
}

/** Kilobytes of script that have arrived so far, as they travelled; the world behind the login form comes after it. */
const scriptWeight = (page: Page) =>
  page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => /\.js$/.test(name) && !/\/(sw|World|worldMap)[^/]*$/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize / 1000, 0),
  );

async function signIn(page: Page, identifier: string) {
  await page.goto(appUrl);
  await page.locator(loginForm).fill(identifier);
  await page.locator('input[autocomplete=current-password]').fill('demo1234');
  await page.locator('button[type=submit]').click();
  await page.locator(loginForm).waitFor({ state: 'detached' });
}

async function measureStart(browser: Browser) {
  const form = watchFor(`document.querySelector('${loginForm}')`);
  for (const [what, watch, times, slowNetwork] of [
    ['First picture (the splash)', watchForPicture, 1.2, false],
    ['Cold start until the splash could leave', form, 1.5, false],
    ['The same at 400 kbit/s and 400 ms a round trip', form, 0, true],
  ] as const) {
    const app: number[] = [];
    const bare: number[] = [];
    for (let round = 0; round < rounds; round++) {
      app.push(await coldStart(browser, appUrl, watch, slowNetwork));
      bare.push(await coldStart(browser, bareUrl, watch, slowNetwork));
    }
    const [ours, least] = [quickest(app), quickest(bare)];
    const measured = `${ours.toFixed(0)} ms; bare page ${least.toFixed(0)} ms`;
    if (times)
      add(what, `${(ours / least).toFixed(2)} × (${measured})`, `${times} × the bare page`, ours / least <= times);
    else add(what, measured, '2,200 ms', ours <= 2200);
  }
}

/** What a member sees who opened the app yesterday. */
async function measureSecondStart(browser: Browser) {
  const context = await browser.newContext(phone);
  const first = await context.newPage();
  await signIn(first, 'leader@example.org');
  await first.waitForFunction(() => navigator.serviceWorker.controller);
  await first.waitForTimeout(2000);
  await first.close();
  const figures = `[...document.querySelectorAll('main b')].some((b) => /^[0-9]+$/.test(b.textContent))`;
  for (const [what, slowNetwork] of [
    ['Second start, signed in, until the home shows figures', false],
    ['The same at 400 kbit/s and 400 ms a round trip', true],
  ] as const) {
    const times: number[] = [];
    for (let round = 0; round < rounds; round++) {
      const page = await slowPage(context, slowNetwork);
      await page.addInitScript(watchFor(figures));
      times.push(await seenAt(page, appUrl));
      await page.close();
    }
    add(what, `${quickest(times).toFixed(0)} ms`, '2,200 ms', quickest(times) <= 2200);
  }
  await context.close();
}

const nodesOf = (page: Page) => page.locator('main').last().locator('*').count();

/** Milliseconds from a tap until something is painted. */
const tapUntil = (page: Page, button: string, found: string): Promise<number> =>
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

/** The prospects of a member who has 5,000, beside the opening of a plain page with 22 rows. */
async function measureList(browser: Browser, token: string) {
  // Without the worker, whose answers don't tell how much has travelled.
  const context = await browser.newContext({ ...phone, serviceWorkers: 'block' });
  const prospects = 'nav button:nth-child(2)';
  const row = 'main:has([inputmode=search]) article';
  // Not slowed: what is fetched ahead in a quiet moment is no part of the way there.
  const quick = await context.newPage();
  await quick.goto(appUrl);
  await quick.locator(loginForm).waitFor();
  const login = await scriptWeight(quick);
  add('Script until the login form works, packed', `${login.toFixed(1)} kB`, '40 kB', login <= 40);
  await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
  await quick.goto(appUrl);
  await quick.locator(prospects).waitFor();
  await tapUntil(quick, prospects, row);
  const list = await scriptWeight(quick);
  add('The same up to the first list', `${list.toFixed(1)} kB`, '95 kB', list <= 95);
  await quick.close();

  const page = await slowPage(context);
  const barePage = await slowPage(context);
  await barePage.addInitScript(watchFor(`document.querySelector('li:nth-child(22)')`));
  const lists = [
    { what: 'Tap until the first rows of 5,000 records', button: prospects, row, times: [] as number[] },
    {
      what: 'The same for the agenda, with 300 tasks beside them',
      button: 'main button[style*="10b981"]',
      row: 'article input[type=checkbox]',
      times: [] as number[],
    },
  ];
  const bare: number[] = [];
  for (let round = 0; round < rounds; round++) {
    for (const { button, row, times } of lists) {
      await page.bringToFront(); // a page behind another draws once a second
      await page.goto(appUrl);
      await page.locator(prospects).waitFor();
      await page.waitForTimeout(4000); // the home is at rest
      times.push(await tapUntil(page, button, row));
    }
    await barePage.bringToFront();
    bare.push(await seenAt(barePage, bareUrl));
  }
  const least = quickest(bare);
  for (const { what, times } of lists) {
    const ours = quickest(times);
    add(
      what,
      `${(ours / least).toFixed(2)} × (${ours.toFixed(0)} ms; bare list ${least.toFixed(0)} ms)`,
      '1.5 × the bare list',
      ours / least <= 1.5,
    );
  }

  await page.goto(`${appUrl}/prospects`);
  await page.locator(row).first().waitFor();
  await page.waitForTimeout(5000); // until the rest of the list has arrived
  const nodes = [await nodesOf(page)];
  await page
    .locator(row)
    .first()
    .evaluate((found) => {
      const list = found.parentElement?.parentElement?.parentElement;
      list?.scrollTo(0, list.scrollHeight);
    });
  await page.waitForTimeout(1000);
  nodes.push(await nodesOf(page));
  add('Nodes of that list, at its top and its end', nodes.join(', '), '500', Math.max(...nodes) <= 500);
  await context.close();
}

/** Two who have written to each other 10,000 times. */
const fillChat = `
  insert into chat_messages (room_id, sender_id, text, created_at)
  select id, pair[1 + n % 2], 'Message ' || n || repeat(' እሺ እንገናኝ', n * 7919 % 23), now() - (10000 - n) * interval '5 minutes'
  from chat_rooms, generate_series(1, 10000) n
  where pair <@ (select array_agg(id) from members where email in ('leader2@example.org', 'admin@example.org'));
  update chat_rooms r set last_id = m.last, change_id = m.last
  from (select room_id, max(id) as last from chat_messages group by room_id) m where m.room_id = r.id`;

/** From the tap on a chat until its last page stands there, for the first time and again; and how long a message takes. */
async function measureChat(browser: Browser, token: string) {
  const context = await browser.newContext(phone);
  await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
  const page = await slowPage(context);
  const barePage = await slowPage(context);
  await barePage.addInitScript(watchFor(`document.querySelector('li:nth-child(22)')`));
  const [first, again, bare]: [number[], number[], number[]] = [[], [], []];
  const message = '[role=log] [data-key]';
  for (let round = 0; round < rounds; round++) {
    await page.bringToFront();
    await page.goto(appUrl);
    await page.evaluate(() => indexedDB.deleteDatabase('preferences'));
    await page.locator('main [class*=chat_]').waitFor();
    await page.waitForTimeout(4000); // the home is at rest
    await page.locator('main [class*=chat_]').click();
    await page.locator('button:has(time)').first().waitFor();
    await page.waitForTimeout(2000);
    for (const times of [first, again]) {
      times.push(await tapUntil(page, 'button:has(time)', message));
      await page.waitForTimeout(1000);
      await page.goBack();
      await page.locator(message).first().waitFor({ state: 'detached' });
    }
    await barePage.bringToFront();
    bare.push(await seenAt(barePage, bareUrl));
  }
  const least = quickest(bare);
  for (const [what, times] of [
    ['Tap until a chat of 10,000 messages shows its last page', first],
    ['The same when it was open before', again],
  ] as const) {
    const ours = quickest(times);
    add(
      what,
      `${(ours / least).toFixed(2)} × (${ours.toFixed(0)} ms; bare list ${least.toFixed(0)} ms)`,
      '1.5 × the bare list',
      ours / least <= 1.5,
    );
  }

  await page.bringToFront();
  await page.locator('button:has(time)').first().click();
  await page.locator(message).first().waitFor();
  const nodes = await nodesOf(page);
  const other = await tokenOf('admin@example.org');
  const headers = { authorization: `Bearer ${other}`, 'content-type': 'application/json' };
  const { rooms } = (await (
    await fetch(`${appUrl}/api/v1/messenger/rooms.php?action=list`, { headers })
  ).json()) as any;
  const room = rooms.find(({ last_text }: { last_text: string }) => last_text.startsWith('Message'));
  const post = async (path: string, fields: object) => {
    const body = JSON.stringify(fields);
    return (
      await fetch(`${appUrl}/api/v1/messenger/${path}`, { method: 'POST', headers, body })
    ).json() as Promise<any>;
  };
  const [messages, calls]: [number[], number[]] = [[], []];
  for (let round = 0; round < rounds; round++) {
    const text = `Now ${round}`;
    const sent = performance.now();
    await post('msgs.php', { action: 'send', room_id: room.id, type: 'text', text });
    await page.locator(message, { hasText: text }).waitFor();
    messages.push(performance.now() - sent);
  }
  const accept = page.getByRole('button', { name: 'አንሳ' });
  for (let round = 0; round < rounds; round++) {
    const called = performance.now();
    const { call } = await post('call.php?action=start', { room_id: room.id, kind: 'voice' });
    await accept.waitFor();
    calls.push(performance.now() - called);
    await post('call.php?action=end', { id: call.id });
    await accept.waitFor({ state: 'detached' });
  }
  for (const [what, times, most] of [
    ['A message from one phone to the other', messages, 300],
    ['A call until it rings in the open app', calls, 1000],
  ] as const) {
    const slowest = Math.max(...times);
    add(what, `${slowest.toFixed(0)} ms at most`, `${most} ms`, slowest <= most);
  }
  add('Nodes of that chat', String(nodes), '500', nodes <= 500);
  await context.close();
}

/** What open pages ask for while nothing happens, counted for as long as the server holds two questions. */
async function measureSilence(browser: Browser, token: string) {
  const seconds = 90;
  const chat = 'main [class*=chat_]';
  const count = async (what: string, ...taps: string[]) => {
    // Without the worker, whose answers don't tell how much has travelled.
    const context = await browser.newContext({ ...phone, serviceWorkers: 'block' });
    await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
    const page = await context.newPage();
    await page.goto(appUrl);
    await page.locator(chat).waitFor();
    for (const button of taps) await page.locator(button).first().click();
    await page.waitForTimeout(15_000); // what is fetched ahead has arrived
    const calls: ReturnType<Request['sizes']>[] = [];
    page.on('requestfinished', (request) => calls.push(request.sizes()));
    await page.waitForTimeout(seconds * 1000);
    const bytes = (await Promise.all(calls)).flatMap(Object.values).reduce((sum, size) => sum + size, 0);
    await context.close();
    return { what, calls: (calls.length * 600) / seconds, weight: (bytes * 0.6) / seconds };
  };
  for (const { what, calls, weight } of await Promise.all([
    count('Ten silent minutes of an open chat', chat, 'button:has(time)'),
    count('Ten silent minutes of the home'),
  ]))
    add(what, `${calls.toFixed(0)} calls, ${weight.toFixed(0)} kB`, '60 calls, 60 kB', calls <= 60 && weight <= 60);
}

/** A group in which this member has sent 60 photos, as large as the app sends them. */
async function sendPhotos(token: string) {
  const headers = { authorization: `Bearer ${token}` };
  const post = async (path: string, body: object | FormData) => {
    const request =
      body instanceof FormData
        ? { headers, body }
        : { headers: { ...headers, 'content-type': 'application/json' }, body: JSON.stringify(body) };
    return (await fetch(`${appUrl}/api/v1/messenger/${path}`, { method: 'POST', ...request })).json() as Promise<any>;
  };
  const people = await fetch(`${appUrl}/api/v1/messenger/members.php`, { headers });
  const { members } = (await people.json()) as any;
  const { group } = await post('groups.php', { action: 'create', title: 'Photos', member_ids: [members[0].id] });
  const [width, height] = [1200, 1600];
  // Drawings are smooth; a camera's pictures are not.
  const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const;
  const grain = await sharp({
    create: { width: width / 2, height: height / 2, channels: 3, background: '#888', noise },
  })
    .resize(width, height)
    .png()
    .toBuffer();
  const photos = await Promise.all(
    ['car', 'event', 'family', 'farm', 'house'].map((name) =>
      sharp(`server/home/pictures/${name}.webp`)
        .resize(width, height)
        .composite([{ input: grain, blend: 'soft-light' }])
        .jpeg({ quality: 75 })
        .toBuffer(),
    ),
  );
  for (let count = 0; count < 60; count++) {
    const form = new FormData();
    form.set('media_type', 'image');
    form.set('media', new Blob([new Uint8Array(photos[count % photos.length] as Buffer)]), 'photo.jpg');
    const { path } = await post('media.php', form);
    await post('msgs.php', { action: 'send', room_id: group.id, type: 'image', media_path: path });
  }
}

/** From the tap on that group until all photos in view are there, and what it has cost by then. */
async function measurePhotos(browser: Browser, token: string) {
  await sendPhotos(token);
  const times: number[] = [];
  const weights: number[] = [];
  let inView = 0;
  for (let round = 0; round < rounds; round++) {
    const context = await browser.newContext({ ...phone, serviceWorkers: 'block' });
    await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
    const page = await slowPage(context, true);
    await page.goto(appUrl);
    await page.locator('main [class*=chat_]').click({ timeout: 90_000 });
    const group = page.locator('button:has(time)', { hasText: 'Photos' });
    await group.waitFor({ timeout: 90_000 });
    await page.waitForTimeout(15_000); // the list is at rest
    let bytes = 0;
    const devTools = await context.newCDPSession(page);
    await devTools.send('Network.enable');
    devTools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
    const tapped = Date.now();
    await group.click();
    const seen = await page.waitForFunction(() => {
      const list = document.querySelector('[role=log]')?.getBoundingClientRect();
      const tiles = [...document.querySelectorAll('[role=log] [class*=tile_]')].filter((tile) => {
        const { top, bottom } = tile.getBoundingClientRect();
        return list && bottom > list.top && top < list.bottom;
      });
      const isThere = (tile: Element) =>
        [...tile.querySelectorAll('img')].some((photo) => photo.src.includes('media.php') && photo.naturalWidth > 0);
      return tiles.every(isThere) && tiles.length;
    });
    times.push(Date.now() - tapped);
    inView = Number(await seen.jsonValue());
    await page.waitForTimeout(3000);
    weights.push(bytes / 1000);
    await context.close();
  }
  const [time, weight] = [quickest(times), Math.max(...weights)];
  add(
    `The ${inView} photos in view of a group that has 60, at 400 kbit/s and 400 ms`,
    `${time.toFixed(0)} ms, ${weight.toFixed(0)} kB`,
    '3,000 ms, 300 kB',
    time <= 3000 && weight <= 300,
  );
}

declare const app: App;
/** Any but the first, with all that it waits for but a film. */
const anyPage = 'main ~ main:not(:has(:not([class*=film_]) > [class*=waiting] [role=progressbar])) h1';

/**
 * Each place of the menu, opened twice after a start with everything that the app fetches by itself, and once what rows and
 * notices lead to.
 */
async function measureOpenings(browser: Browser, token: string, demoLeader: string) {
  const network = await slowNetwork(appPort);
  const [first, second] = [new Map<string, number[]>(), new Map<string, number[]>()];
  const start = async (token: string) => {
    network.slow = false;
    const context = await browser.newContext(phone);
    await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
    const page = await slowPage(context);
    await page.goto(network.url);
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    await page.waitForTimeout(5000); // the home is at rest
    await page.evaluate(takeApp);
    return page;
  };
  /** Taps on what has the id `place`, and goes back to the home. */
  const measure = async (page: Page, times: Map<string, number[]>, name: string) => {
    await page.waitForTimeout(1000); // the home reads again what it shows
    times.set(name, [...(times.get(name) ?? []), await tapUntil(page, '#place', anyPage)]);
    await page.waitForTimeout(2000); // all that it reads is here
    while (network.isBusy()) await page.waitForTimeout(500); // and all of its films and files
    await page.evaluate(() => app.navigator.keep(1));
    await page.locator('main').nth(1).waitFor({ state: 'detached' });
  };
  for (let round = 0; round < Math.min(rounds, 2); round++) {
    const page = await start(token);
    network.slow = true;
    const openMenu = () => page.locator('main header button').first().click();
    // All but the home itself and what opens outside the app.
    const places = page.locator('dialog nav button:not(:has(svg + span + svg))');
    await openMenu();
    await places.first().waitFor();
    const names = (await places.allInnerTexts()).slice(1);
    await page.goBack();
    for (const [place, name] of names.entries())
      for (const times of [first, second]) {
        await openMenu();
        await places.nth(place + 1).evaluate((button) => (button.id = 'place'));
        await measure(page, times, name);
      }
    await page.context().close();

    const other = await start(demoLeader);
    network.slow = true;
    for (const [screen, props] of rowPlaces) {
      await other.evaluate(
        ([screen, props]) => {
          const row = document.getElementById('place') ?? document.body.appendChild(document.createElement('button'));
          row.id = 'place';
          row.onclick = () => void app.navigator.push(screen as 'account/NotFoundPage', props);
        },
        [screen, props] as const,
      );
      await measure(other, first, screen);
    }
    await other.context().close();
  }
  network.close();
  for (const [what, times, budget] of [
    [`First opening of the slowest of ${first.size} screens, at 400 kbit/s and 400 ms`, first, 1500],
    ['The slowest place of the menu when it was open before', second, 300],
  ] as const) {
    const slowest = Math.max(...[...times.values()].map(quickest));
    add(what, `${slowest.toFixed(0)} ms`, `${budget.toLocaleString('en')} ms`, slowest <= budget);
  }
}

/** An open conversation's question for news, when there is none. */
async function quietPoll(token: string): Promise<string> {
  const ask = async (path: string) => {
    const headers = { authorization: `Bearer ${token}` };
    return (await fetch(`${appUrl}/api/v1/messenger/${path}`, { headers })).json() as Promise<any>;
  };
  const room = (await ask('rooms.php?action=list')).rooms[0].id;
  const { messages, server_time } = await ask(`msgs.php?room_id=${room}`);
  return `${appUrl}/api/v1/messenger/msgs.php?action=sync&room_id=${room}&after_id=${messages.at(-1).id}&since=${server_time}`;
}

async function measureServer(token: string, pid: number) {
  const ask = (url: string) =>
    Number(execFileSync(process.execPath, ['tools/bench/load.mjs', url, token, '4'], { encoding: 'utf8' }));
  const poll = await quietPoll(token);
  const [app, bare, polls]: [number[], number[], number[]] = [[], [], []];
  for (let round = 0; round < rounds; round++) {
    app.push(ask(`${appUrl}/api/v1/prospect/list.php?limit=20`));
    bare.push(ask(`${bareUrl}/list`));
    polls.push(ask(poll));
  }
  const [ours, least, quiet] = [Math.max(...app), Math.max(...bare), Math.max(...polls)];
  add(
    'A 20-row list on PostgreSQL, 50 connections',
    `${(ours / least).toFixed(2)} × (${ours} a second; bare server ${least})`,
    '0.9 × the bare server',
    ours / least >= 0.9,
  );
  add(
    'Polls of open chats without news, 50 connections',
    `${quiet} a second: ${Math.floor((quiet * 2.5) / 100) * 100} open chats`,
    'as many as that list',
    quiet >= ours,
  );
  const memory = Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1]) / 1024;
  add("The server's peak memory on PostgreSQL", `${memory.toFixed(0)} MB`, '160 MB', memory <= 160);
}

/** A leader with 5,000 members below, who have 20 prospects each; signs in as the demo's members do. */
const growTeam = `
  insert into members (full_name, email, password, referral_code, role)
  select 'Top', 'top@example.org', password, 'TOP', 'leader' from members where email = 'leader@example.org';
  insert into members (id, full_name, email, password, referral_code, role, sponsor_id, leg, upline, legs)
  overriding system value
  with recursive tree as (
    select n, array[id] as upline, array[n] as legs, id as sponsor, n as leg
    from members, generate_series(1, 4) n where email = 'top@example.org'
    union all
    select child, upline || (100000 + n), legs || below.leg, 100000 + n, below.leg
    from tree, lateral (select 4 * n + leg, leg from generate_series(1, 4) leg) below (child, leg) where child <= 5000)
  select 100000 + n, 'Member ' || n, 'team' || n || '@example.org', '', 'TEAM' || n,
    case when n % 3 = 0 then 'trainee' else 'ibo' end, sponsor, leg, upline, legs from tree order by n;
  insert into prospects (owner_id, full_name, status, contact_count, created_at, next_at)
  select id, 'Prospect ' || n, case when n % 3 = 0 then 'new' else 'progress' end, n % 3, now() - n * interval '1 day',
    now() + (n - 10) * interval '5 hours'
  from members, generate_series(1, 20) n where email like 'team%';
  insert into daily_reports (member_id, day, form, performance)
  select id, current_date - n, 'ibo', 60 from members, generate_series(1, 7) n where email like 'team%';
  analyze`;

async function measureTeam(databaseUrl: string) {
  const database = new pg.Client(databaseUrl);
  await database.connect();
  await database.query(growTeam);
  await database.end();
  const headers = { authorization: `Bearer ${await tokenOf('top@example.org')}` };
  for (const [what, path] of [
    ['The four legs of a leader with 5,000 members and 100,000 prospects', 'leg_report.php?action=overview'],
    ["The home's figures of the same", 'stats.php'],
  ] as const) {
    const times: number[] = [];
    for (let round = 0; round < rounds; round++) {
      const asked = performance.now();
      const answer = await fetch(`${appUrl}/api/v1/network/${path}`, { headers });
      if (!answer.ok) throw new Error(await answer.text());
      await answer.text();
      times.push(performance.now() - asked);
    }
    add(what, `${quickest(times).toFixed(0)} ms`, '300 ms', quickest(times) <= 300);
  }
}

/**
 * What the screen shows while long lists run on after a finger has flung them. The script may miss some of these frames;
 * the list runs on. While the finger is down nothing is counted: the tools that move it wait for the script themselves.
 */
async function measureFlings(browser: Browser, top: string, writer: string) {
  const shown = async (token: string, taps: [string, string][], way: 1 | -1) => {
    const context = await browser.newContext({ ...phone, hasTouch: true, isMobile: true });
    await context.addInitScript((token) => localStorage.setItem('auth_token', token), token);
    const page = await context.newPage();
    await page.goto(appUrl);
    // Not with locators: what they put into a page lets each touch wait for the script.
    await page.evaluate(async (taps) => {
      for (const [selector, text] of taps)
        for (let button: HTMLElement | undefined; !button; button?.click()) {
          await new Promise((resolve) => setTimeout(resolve, 1000));
          const isMeant = ({ textContent }: HTMLElement) => new RegExp(text).test(textContent ?? '');
          button = [...document.querySelectorAll<HTMLElement>(selector)].find(isMeant);
        }
    }, taps);
    await page.waitForTimeout(6000); // the list is at rest
    const devTools = await context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 6 });
    const frames: number[] = [];
    devTools.on('Tracing.dataCollected', ({ value }) => {
      for (const { name, ts } of value as unknown as { name: string; ts: number }[])
        if (name === 'DrawFrame') frames.push(ts / 1e6);
    });
    const categories = 'disabled-by-default-devtools.timeline.frame';
    await devTools.send('Tracing.start', { transferMode: 'ReportEvents', categories });
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 180, y }] });
    const clock = () => Number(process.hrtime.bigint()) / 1e9; // the frames have the same
    const runs: [number, number][] = [];
    for (let fling = 0; fling < 6; fling++) {
      const moves = [touch('touchStart', 400 - 200 * way)];
      for (let y = -160; y <= 200; y += 40) {
        await page.waitForTimeout(10);
        moves.push(touch('touchMove', 400 + y * way));
      }
      await Promise.all([...moves, touch('touchEnd')]);
      const lifted = clock();
      await page.waitForTimeout(400);
      runs.push([lifted, clock()]);
    }
    const ended = new Promise((resolve) => devTools.once('Tracing.tracingComplete', resolve));
    await devTools.send('Tracing.end');
    await ended;
    await context.close();
    const seen = frames.filter((frame) => runs.some(([from, to]) => frame >= from && frame < to));
    return seen.length / runs.reduce((sum, [from, to]) => sum + to - from, 0);
  };
  for (const [what, measure] of [
    [
      'Frames shown while 5,000 members run by, slowed six times',
      () => shown(top, [['main button', '^[0-9,]+\\s*IBO$']], -1),
    ],
    [
      'The same in a chat of 10,000 messages',
      () =>
        shown(
          writer,
          [
            ['main [class*=chat_]', ''],
            ['button:has(time)', 'Message'],
          ],
          1,
        ),
    ],
  ] as const) {
    const rates: number[] = [];
    for (let round = 0; round < rounds; round++) rates.push(await measure());
    const most = Math.max(...rates);
    add(what, `${most.toFixed(0)} a second`, '57 a second', most >= 57);
  }
}

/** Four phones at the doors of an event with 2,000 tickets scan ten a second. */
async function measureDoor(databaseUrl: string) {
  const headers = { authorization: `Bearer ${await tokenOf('top@example.org')}`, 'content-type': 'application/json' };
  const post = async (path: string, fields: object) => {
    const body = JSON.stringify(fields);
    return (await fetch(`${appUrl}/api/v1/tickets/${path}`, { method: 'POST', headers, body })).json() as Promise<any>;
  };
  const { event, types } = await post('events.php', {
    action: 'save',
    title: 'Convention',
    starts_at: new Date(Date.now() + 1_800_000).toISOString(),
    types: [{ name: 'Regular', price: 0, quantity: 2000 }],
  });
  const database = new pg.Client(databaseUrl);
  await database.connect();
  const { rows } = await database.query(
    `with orders as (
      insert into ticket_orders (event_id, type_id, key, buyer_name, buyer_phone, price, pay_method, status)
      select $1, $2, 'ORDER' || n, 'Buyer ' || n, '', 0, 'free', 'approved' from generate_series(1, 1000) n returning id)
    insert into tickets (order_id, code, holder_name, holder_phone)
    select id, left(upper(md5(id || '-' || n)), 26), 'Holder ' || n, '' from orders, generate_series(1, 2) n returning code`,
    [event.id, types[0].id],
  );
  await database.end();
  const slowest: number[] = [];
  for (let round = 0; round < rounds; round++) {
    const scans = rows.splice(0, 40).map(async ({ code }, place) => {
      await new Promise((resolve) => setTimeout(resolve, place * 100));
      const sent = performance.now();
      const { result } = await post('checkin.php', { code, mode: 'in', event_id: event.id });
      if (result !== 'ok') throw new Error(`A ticket is ${result}`);
      return performance.now() - sent;
    });
    slowest.push(Math.max(...(await Promise.all(scans))));
  }
  const ours = quickest(slowest);
  add('Ten scans a second at the door, with 2,000 tickets', `${ours.toFixed(0)} ms at most`, '100 ms', ours <= 100);
}

async function tokenOf(identifier: string): Promise<string> {
  const answer = await fetch(`${appUrl}/api/v1/auth/login.php`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ identifier, password: 'demo1234' }),
  });
  return ((await answer.json()) as { token: string }).token;
}

async function answers(url: string) {
  for (let tries = 0; tries < 300; tries++) {
    if (
      await fetch(url).then(
        () => true,
        () => false,
      )
    )
      return;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  throw new Error(`${url} does not answer`);
}

const stopped = (child: ChildProcess) =>
  new Promise((resolve) => {
    child.once('exit', resolve);
    child.kill();
  });

export async function bench() {
  const folder = await mkdtemp(join(tmpdir(), 'bench-'));
  const postgres = await startPostgres();
  const running: ChildProcess[] = [];
  const run = (script: string, settings: NodeJS.ProcessEnv) => {
    const child = spawn(process.execPath, [script], {
      env: { ...process.env, NODE_ENV: 'production', ...settings },
      stdio: ['ignore', 'ignore', 'inherit'],
    });
    running.push(child);
    return child.pid as number;
  };
  let browser: Browser | undefined;
  try {
    const DATABASE_URL = await createPostgresDatabase(postgres.url, 'bench');
    const server = { DATABASE_URL, PORT: String(appPort), DATA_DIR: folder, DEMO: '1' };
    run('dist/server/start.js', server);
    await answers(appUrl); // with the demo organisation made
    await stopped(running.pop() as ChildProcess);
    const pid = run('dist/server/start.js', server);
    await answers(appUrl);
    run('tools/bench/bareServer.mjs', { DATABASE_URL, PORT: String(barePort) });
    await answers(bareUrl);
    const database = new pg.Client(DATABASE_URL);
    await database.connect();
    await database.query(`
      insert into prospects (owner_id, full_name, phone, city, created_at, next_at)
      select m.id, 'Prospect ' || n, '+2519' || (20000000 + n), 'Adama', now() - n * interval '1 minute', now() + n * interval '1 hour'
      from members m, generate_series(1, 5000) n where m.email = 'leader2@example.org'`);
    await database.query(`
      insert into tasks (member_id, title, due_at, completed_at)
      select m.id, 'Task ' || n, now() + n * interval '1 hour', case when n % 2 = 0 then now() end
      from members m, generate_series(-150, 149) n where m.email = 'leader2@example.org'`);
    await database.query(fillChat);
    await database.query('analyze');
    await database.end();
    const token = await tokenOf('leader2@example.org');

    await measureServer(token, pid);
    browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
    await measureList(browser, token);
    await measureChat(browser, token);
    await measureSilence(browser, token);
    await measurePhotos(browser, token);
    await measureOpenings(browser, token, await tokenOf('leader@example.org'));
    await measureStart(browser);
    await measureSecondStart(browser);
    await measureTeam(DATABASE_URL);
    await measureFlings(browser, await tokenOf('top@example.org'), token);
    await measureDoor(DATABASE_URL);
  } finally {
    await browser?.close();
    for (const child of running) child.kill('SIGKILL');
    await postgres.stop();
    await rm(folder, { recursive: true, force: true });
  }
  const columns = ['What', 'Measured', 'Budget', ''] as const;
  const lines = [columns, columns.map(() => '---'), ...table.map((row) => columns.map((name) => row[name]))];
  for (const line of lines) console.log(`| ${line.join(' | ')} |`);
}
