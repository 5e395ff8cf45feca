import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import './setup.mjs';

/** What the rooms of the house may know of each other, and that no two files need each other. */

const isTest = (file) => /\.test\.tsx?$|\/test\w+\.ts$/.test(file);
const room = (file) => file.split('/')[0];
/** What a room must not import; tests may. */
const closed = { app: ['server'], server: ['app'], common: ['app', 'server'] };
/** All of a page's or a server's own libraries: what both sides know needs none of them. */
const commonPackages = ['uqr'];

const files = ['app', 'common', 'server'].flatMap((folder) =>
  readdirSync(folder, { recursive: true })
    .map((file) => join(folder, file))
    .filter((file) => /\.tsx?$/.test(file)),
);

const imports = new Map();
const faults = [];
for (const file of files) {
  const found = new Set();
  for (const [, name] of readFileSync(file, 'utf8').matchAll(/(?:\bfrom |\bimport\(|^import )'([^']+)'/gm)) {
    if (!name.startsWith('.')) {
      if (room(file) === 'common' && !isTest(file) && !commonPackages.includes(name))
        faults.push(`${file} imports the package ${name}`);
      continue;
    }
    const path = join(dirname(file), name);
    const target = [path, `${path}.ts`, `${path}.tsx`].find((each) => /\.tsx?$/.test(each) && existsSync(each));
    if (!target) continue; // styles, pictures, sounds
    found.add(target);
    if (!isTest(file) && closed[room(file)].includes(room(target))) faults.push(`${file} imports ${target}`);
  }
  imports.set(file, found);
}
for (const [file, found] of imports)
  for (const other of found)
    if (file < other && imports.get(other)?.has(file)) faults.push(`${file} and ${basename(other)} import each other`);

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
