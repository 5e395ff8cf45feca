import { declareCssClasses } from './cssTypes.mjs';
import { findChromium, findPostgres, installPackages, run } from './setup.mjs';

installPackages();
declareCssClasses();
process.env.CHROMIUM = findChromium() ?? '';
process.env.POSTGRES_BIN = findPostgres();
const checks = [
  ['node_modules/.bin/tsc'],
  ['node_modules/.bin/biome', 'check'],
  ['node_modules/.bin/vite', 'build', '--app', '--logLevel', 'error'],
  ['node_modules/.bin/vitest', 'run', ...process.argv.slice(2)],
];
let good = true;
for (const check of checks) good = run(...check) && good;
process.exit(good ? 0 : 1);
