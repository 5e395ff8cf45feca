import { build, encoderFiles, startFiles } from 'virtual:start-files';
import { askBeside, longSilence } from '../platform/network';
import { pause } from '../platform/pause';
import { type InstallEvent, worker } from './scope';

/**
 * The app opens from here, with or without a network. Each build brings a worker of its own, which fetches that build's
 * start in the background; the next time the app opens, it is the new one. Answers of the server are never kept.
 */
const files = `app ${build}`;
const page = '/';

async function keep(paths: readonly string[]) {
  const cache = await caches.open(files);
  for (const path of paths) {
    if (await cache.match(path)) continue;
    const kept = await caches.match(path);
    await (kept ? cache.put(path, kept) : cache.add(path));
  }
}

async function keepStart() {
  await keep(startFiles);
  for (const path of encoderFiles) if (await caches.match(path)) await keep([path]);
  const answer = await fetch(new Request(page, { cache: 'reload' }));
  // While several servers restart in turn, one of them may still have the other build's.
  if (!(await answer.clone().text()).includes(startFiles[0] as string))
    throw new Error('The page is not of this build');
  // Last, so that the page never stands here without its scripts.
  const cache = await caches.open(files);
  await cache.put(page, answer);
}

/** The build before this one stays too: a page of it may still be open. */
async function dropOldBuilds() {
  const builds = (await caches.keys()).filter((name) => name.startsWith('app ') && name !== files);
  for (const name of builds.slice(0, -1)) await caches.delete(name);
}

/** As calls do: after a long silence the same is asked for beside it, over other connections. */
async function fetchFile(request: Request): Promise<Response> {
  const ending = new AbortController();
  const hope = setTimeout(() => ending.abort(new TypeError('No answer')), 4 * longSilence);
  const isSilent = () => pause(longSilence).then(() => true);
  const answer = askBeside((way) => fetch(request, way), isSilent, ending.signal);
  return answer.finally(() => clearTimeout(hope));
}

/** Built files carry their content's hash in their name, so what is kept is right. */
async function builtFile(request: Request): Promise<Response> {
  const kept = await caches.match(request.url);
  if (kept) return kept;
  const answer = await fetchFile(request);
  if (answer.status === 200) {
    const copy = answer.clone();
    void caches.open(files).then((cache) => cache.put(request.url, copy));
  }
  return answer;
}

async function startPage(request: Request): Promise<Response> {
  const cache = await caches.open(files);
  const kept = await cache.match(page);
  // A page that took itself for outdated has thrown it away.
  if (!kept) void keepStart().catch(() => {});
  return kept ?? fetch(request);
}

worker.addEventListener('install', (event) => {
  void worker.skipWaiting();
  // Calls and films pass by this worker: what a page sends as it closes would be lost on the way through it.
  const direct = (urlPattern: string) => ({ condition: { urlPattern }, source: 'network' }) as const;
  void (event as InstallEvent).addRoutes?.([direct('/api/*'), direct('/uploads/*')]);
  event.waitUntil(keepStart());
});
worker.addEventListener('activate', (event) => {
  event.waitUntil(dropOldBuilds().then(() => worker.clients.claim()));
});
worker.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== location.origin) return;
  if (pathname.startsWith('/assets/')) event.respondWith(builtFile(request));
  else if (request.mode === 'navigate' && pathname === page) event.respondWith(startPage(request));
});
worker.addEventListener('message', (event) => {
  if (event.data === 'keepEncoder') event.waitUntil(keep(encoderFiles).catch(() => {})); // asked again at the next start
});
