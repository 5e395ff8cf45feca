import { buildWhenChanged, installPackages } from './setup.mjs';

installPackages();
buildWhenChanged();
process.argv[1] = new URL('../dist/server/start.js', import.meta.url).pathname;
await import('../dist/server/start.js');
