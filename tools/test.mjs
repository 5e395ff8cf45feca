/*
 * Prepares packages, CSS types and the programs that tests need, then runs the checks and vitest.
 * Paths and the count of failed checks reach vitest through the environment.
 */
import { declareCssClasses } from './cssTypes.mjs';
import { findChromium, findPostgres, installPackages, run } from './setup.mjs';

installPackages();
declareCssClasses();
process.env.CHROMIUM = findChromium() ?? '';
process.env.POSTGRES_BIN = findPostgres();
if (!process.env.CHROMIUM) console.error('The journeys need a browser, and fail without: apt-get install chromium');

/**
 * Each one runs even when an earlier one has failed, so one run shows all their complaints.
 */
const checks = [
  ['node_modules/.bin/tsc'],
  ['node_modules/.bin/tsc', '-p', 'common'],
  ['node_modules/.bin/biome', 'check'],
  ['node', 'tools/imports.mjs'],
  ['node_modules/.bin/vite', 'build', '--app', '--logLevel', 'error'],
];
// The last line counts them with the tests.
process.env.FAILED_CHECKS = String(checks.filter((check) => !run(...check)).length);
process.exit(
  run('node_modules/.bin/vitest', 'run', ...process.argv.slice(2)) && process.env.FAILED_CHECKS === '0' ? 0 : 1,
);
