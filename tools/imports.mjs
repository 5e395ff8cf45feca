import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import './setup.mjs';

/** Checks what the rooms of the house may know of each other, and that no files import each other in a ring. */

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

/** Follows the imports from a file on, and reports each way that comes back to where it has been. */
const followed = new Set();
function follow(file, way = []) {
  if (way.includes(file)) faults.push(`A ring of imports: ${[...way.slice(way.indexOf(file)), file].join(' > ')}`);
  if (followed.has(file)) return;
  followed.add(file);
  for (const next of imports.get(file) ?? []) follow(next, [...way, file]);
}
for (const file of files) follow(file);

for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
