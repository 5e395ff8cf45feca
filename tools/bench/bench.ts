/*
 * Runs the measurements that are named, or all of them, against one browser, one server and one
 * leader's token, and prints each result beside its budget. `checkNames` ends the process on an
 * unknown name; `bench` would merely skip it, so the check belongs first. Each measurement gets an
 * `add` of its own that collects its rows. Those marked as beside run on while the next begins;
 * the others take turns, and the table waits for all.
 */
import type { Browser } from 'playwright-core';
import { measureChat } from './chat';
import { measureDoor } from './door';
import { measureList } from './list';
import { startServers, tokenOf } from './machine';
import { startBrowser } from './phones';
import { measurePhotos } from './photos';
import { measureScreens } from './screens';
import { measureScrolling } from './scrolling';
import { measureServer } from './server';
import { measureSilence } from './silence';
import { measureStart } from './start';
import { measureTeam } from './team';

export interface Bench {
  browser: Browser;
  /** The process of the app's server. */
  server: number;
  /** Of a leader with 5,000 prospects, 300 tasks and a chat of 10,000 messages. */
  token: string;
  /** A row of the table. */
  add: (what: string, measured: string, budget: string, isKept: boolean) => void;
}

interface Measurement {
  what: string;
  measure: (bench: Bench) => Promise<void>;
  /** It waits in real time and needs next to nothing of the machine: the others go on beside it. */
  isBeside?: boolean;
}

/** In the order of the table. The server comes first: all that it answers before adds to its memory. */
const measurements: Record<string, Measurement> = {
  server: { what: "the server's answers and memory, with 50 connections", measure: measureServer },
  silence: { what: 'what open pages ask for in five silent minutes', measure: measureSilence, isBeside: true },
  list: { what: 'the first lists: script, prospects and agenda', measure: measureList },
  chat: { what: 'a chat of 10,000 messages, and calls', measure: measureChat },
  photos: { what: 'a group with 60 photos on a slow network', measure: measurePhotos },
  screens: { what: 'each screen on a slow network, in three minutes', measure: measureScreens },
  start: { what: 'first and second starts', measure: measureStart },
  team: { what: 'what a leader of 5,000 members asks for', measure: measureTeam },
  scrolling: { what: 'long lists that run by', measure: measureScrolling },
  door: { what: 'scans at the door of an event', measure: measureDoor },
};

export function checkNames(names: string[]) {
  // Asks for own keys, so that an inherited name such as `toString` counts as unknown.
  const unknown = names.filter((name) => !Object.hasOwn(measurements, name));
  if (!unknown.length) return;
  console.error(`There is no ${unknown.join(', ')}. These can be measured; without a name, all of them:`);
  for (const [name, { what }] of Object.entries(measurements)) console.error(`  ${name.padEnd(10)} ${what}`);
  process.exit(1);
}

export async function bench(names: string[]) {
  const begun = Date.now();
  const say = (text: string) => {
    // 125 seconds are shown as 2:05.
    const seconds = Math.floor((Date.now() - begun) / 1000);
    console.log(`${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')} ${text}`);
  };
  say('Starting browser, database and server …');
  // The order matters: `startServers` registers its clean-up after the browser has started, and
  // `tokenOf` logs in at the server, which must answer by then.
  const browser = await startBrowser();
  const server = await startServers();
  const token = await tokenOf('leader2');

  // Promises in the order of the table: a measurement that ends late still keeps its place.
  const tables: Promise<string[][]>[] = [];
  for (const [name, { what, measure, isBeside }] of Object.entries(measurements)) {
    if (names.length && !names.includes(name)) continue;
    say(`${name}: ${what} …`);
    const rows: string[][] = [];
    const add: Bench['add'] = (what, measured, budget, isKept) => {
      // A row over budget is only marked; the run goes on.
      const mark = isKept ? '✓' : 'over';
      rows.push([what, measured, budget, mark]);
      say(`  ${mark} ${what}: ${measured}; budget ${budget}`);
    };
    // `rows` is handed over only when the measurement has ended, as `add` fills it until then.
    const measured = measure({ browser, server, token, add }).then(() => rows);
    tables.push(measured);
    if (isBeside) continue;
    await measured;
    // Pages left open would go on working during the next measurement.
    for (const phone of browser.contexts()) await phone.close();
  }
  printTable((await Promise.all(tables)).flat());
}

/** As it stands in the README. */
function printTable(rows: string[][]) {
  const head = ['What', 'Measured', 'Budget', ''];
  // At least 3 wide, so that the last column, with an empty heading and perhaps only ✓ below it,
  // still gets three dashes.
  const widths = head.map((_, column) => Math.max(3, ...[head, ...rows].map((row) => row[column]?.length ?? 0)));
  const line = widths.map((width) => '-'.repeat(width));
  for (const row of [head, line, ...rows])
    console.log(`| ${row.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join(' | ')} |`);
}
