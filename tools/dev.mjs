/*
 * Runs the app for development: Vite serves the page on `port` and passes the server's paths on to
 * the next one, 8081 beside the usual 8080. The server runs in this same process, through Vite's
 * module runner. A change under server or common stops it and loads it anew, while the page's side
 * stays up.
 */
import { installPackages } from './setup.mjs';

installPackages();
const port = Number(process.env.PORT ?? 8080);
process.env.PORT = String(port + 1); // the server's own; the page's address passes the calls on
/**
 * Imported here and not at the top, where it would be looked for before the packages are
 * installed.
 */
const { createServer, createServerModuleRunner } = await import('vite');
const proxied = Object.fromEntries(
  [
    '/api',
    '/uploads',
    '/app/version.php',
    '/app/package',
    '/j/',
    '/p/',
    '/g/',
    '/u/',
    '/booking/',
    '/event/',
    '/ticket/',
    '/admin/',
    '/zentrova',
  ].map((path) => [path, `http://127.0.0.1:${port + 1}`]),
);
/** The script of the site's pages, by the name that it has once built. */
const siteScript = {
  name: 'site-script',
  configureServer({ middlewares }) {
    middlewares.use((request, _response, next) => {
      if (request.url === '/site.js') request.url = '/site/site.ts';
      next();
    });
  },
};
proxied['/rtc'] = { target: `ws://127.0.0.1:${port + 1}`, ws: true }; // calls
const vite = await createServer({ plugins: [siteScript], server: { port, strictPort: true, proxy: proxied } });
const runner = createServerModuleRunner(vite.environments.server, { hmr: false });
const load = () => runner.import(new URL('../server/core/start.ts', import.meta.url).pathname);

let running = load();
let timer;
const folders = ['server', 'common'].map((folder) => `${process.cwd()}/${folder}/`);
vite.watcher.add(folders).on('change', (file) => {
  if (!folders.some((folder) => file.startsWith(folder))) return;
  // Several changes within 50 ms make one restart.
  clearTimeout(timer);
  timer = setTimeout(() => {
    // Restarts queue up behind the running one, so that the old server has stopped before the new
    // one takes its port. A load that failed has nothing to stop, and the next change tries again.
    running = running
      .then(
        (server) => server.stop(),
        () => {},
      )
      .then(() => {
        // Otherwise the runner would hand back the modules that it has already run.
        runner.clearCache();
        return load();
      });
    running.catch(console.error);
  }, 50);
});
await running.catch(console.error);
await vite.listen();
vite.printUrls();
