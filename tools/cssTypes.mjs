import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** Declares the class names of each CSS module, so that a misspelt one is a type error. */
export function declareCssClasses() {
  for (const file of readdirSync('app', { recursive: true })) {
    if (!file.endsWith('.module.css')) continue;
    const css = readFileSync(`app/${file}`, 'utf8').replace(/\/\*.*?\*\/|"[^"]*"|\{[^{}]*\}/gs, ' ');
    const names = [...new Set([...css.matchAll(/\.([a-zA-Z][\w-]*)/g)].map((match) => match[1]))];
    mkdirSync(dirname(`.types/app/${file}`), { recursive: true });
    writeFileSync(
      `.types/app/${file}.d.ts`,
      `declare const css: { ${names.map((name) => `readonly '${name}': string`).join('; ')} };\nexport default css;\n`,
    );
  }
}

if (process.argv[1]?.endsWith('cssTypes.mjs')) declareCssClasses();
