import { installPackages, run } from './setup.mjs';

installPackages();
if (!run('node_modules/.bin/vite', 'build', '--app', '--logLevel', 'error')) process.exit(1);
process.argv[1] = new URL('../dist/server/start.js', import.meta.url).pathname;
await import('../dist/server/start.js');
