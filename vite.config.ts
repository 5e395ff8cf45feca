import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, dirname, join, relative, resolve } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import icons from 'unplugin-icons/vite';
import type { Plugin, Rolldown } from 'vite';
import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import * as sharedWords from './common/sharedWords.ts';
import type { Words } from './common/words.ts';
import { startFilesPlugin } from './tools/startFiles.ts';

/** Icons as Preact components, without the packages that the plug-in's own `jsx` compiler asks for. */
function asComponent(svg: string) {
  const drawing = svg.replace(/^<svg.*?>|<\/svg>$/g, '');
  const isOne = drawing.lastIndexOf('<') === 0;
  return `import { icon } from ${JSON.stringify(resolve('app/ui/icon'))};
    export default icon(() => ${isOne ? drawing : `<>${drawing}</>`});`;
}

/**
 * Each file has its own copy of an icon: shared ones would be hundreds of tiny files to fetch. Those of the home arrive
 * as one and share theirs.
 */
const ownIcons: Plugin = {
  name: 'own-icons',
  apply: 'build',
  enforce: 'pre',
  async resolveId(id, importer = '') {
    if (!id.startsWith('~icons/')) return undefined;
    const icon = await this.resolve(id, importer, { skipSelf: true });
    const owner = basename(dirname(importer)) === 'home' ? 'home' : basename(importer).split('.')[0];
    return icon && `${icon.id}?for=${owner}`;
  },
};

const words: Record<string, Words> = { ...sharedWords };
/** Shared words are written into each file that uses them: as a file of their own, every start would fetch them all. */
const ownWords: Plugin = {
  name: 'own-words',
  apply: 'build',
  enforce: 'pre',
  transform: (code) =>
    code.includes("/sharedWords'")
      ? code.replace(/\bshared\.(\w+)/g, (_, name) => JSON.stringify(words[name]))
      : undefined,
};

/** Styles that screens share stand back behind each screen's own, in whatever order the files arrive. */
const sharedStyles: Plugin = {
  name: 'shared-styles',
  enforce: 'pre',
  transform: (code, id) => (/\/app\/(core|ui)\/\w+(\.module)?\.css$/.test(id) ? `@layer shared{${code}}` : undefined),
};

/**
 * The scripts of the login page, the home and the pages that are fetched ahead from there are compiled whole when they
 * arrive, and not function by function after the tap. The browser looks for this in the first line only.
 */
const early = /^(start|home|pages|prospects|MessageRow|(Prospects|TodoAgenda|ChatRoom)Screen)$/;
const compiledEarly: Plugin = {
  name: 'compiled-early',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.values(bundle))
        if (file.type === 'chunk' && early.test(file.name)) file.code = `//# allFunctionsCalledOnLoad\n${file.code}`;
    },
  },
};

/**
 * Some phones need the large encoder for voices, and keep its file over updates: it names none that changes with every
 * build, as what it asks of Node alone would make it do.
 */
const sameEncoder: Plugin = {
  name: 'same-encoder',
  transform: (code, id) =>
    id.endsWith('/mediabunny-aac-encoder.mjs') ? code.replace('await import("worker_threads")', '{}') : undefined,
};

/**
 * Beside each built file that gains from it lies the same, packed, for the server to hand out: as all browsers read it,
 * and an eighth smaller for those that reach the server over HTTPS.
 */
const packed: Plugin = {
  name: 'packed',
  applyToEnvironment: ({ name }) => name !== 'server',
  async writeBundle({ dir = '' }) {
    const names = readdirSync(dir, { recursive: true }) as string[];
    const pack = async (name: string) => {
      const file = join(dir, name);
      const bytes = readFileSync(file);
      const small = { params: { [constants.BROTLI_PARAM_QUALITY]: 11 } };
      writeFileSync(`${file}.gz`, await promisify(gzip)(bytes, { level: 9 }));
      // The few largest would take longer than all others, and no page waits for them.
      if (bytes.length < 400_000) writeFileSync(`${file}.br`, await promisify(brotliCompress)(bytes, small));
    };
    // The site's script and the worker come into the same folder, after the app.
    const isNew = (name: string) => !names.includes(`${name}.gz`);
    const gains = (name: string) => /\.(js|css|html|svg|json|webmanifest|wasm|ttf)$/.test(name);
    await Promise.all(names.filter((name) => gains(name) && isNew(name)).map(pack));
  },
};

/** A class by its own name and its file's mark: phones fetch many of them, and what is the same packs well. */
function shortName(name: string, file: string) {
  const mark = createHash('sha256')
    .update(relative(import.meta.dirname, file))
    .digest('base64url');
  return `${name}_${mark.slice(0, 4)}`;
}

/** Whether one of these modules cannot run without this one. */
function isNeededBy(modules: RegExp, id: string, build: Pick<Rolldown.PluginContext, 'getModuleInfo'>): boolean {
  const found = new Set([id]);
  for (const each of found) for (const importer of build.getModuleInfo(each)?.importers ?? []) found.add(importer);
  return [...found].some((each) => modules.test(each));
}
/** The home and the first of all lists. */
const firstPages = /[\\/](HomeScreen|ProspectsScreen)\.tsx$/;

// The demo's pictures for tests stay out of the folder that the app here uses.
if (process.env.VITEST) process.env.DATA_DIR = 'node_modules/.tests';

const tests = (name: string, include: string, more: TestProjectInlineConfiguration['test'] = {}) => ({
  extends: true as const,
  test: {
    name,
    include: [include],
    exclude: name === 'alone' ? [] : ['**/*.alone.test.ts'],
    globalSetup: ['server/core/preparedDatabase.ts'],
    ...more,
  },
});

export default defineConfig({
  root: 'app',
  publicDir: 'public',
  plugins: [
    sharedStyles,
    ownIcons,
    ownWords,
    icons({ compiler: { extension: 'jsx', compiler: asComponent } }),
    startFilesPlugin,
    compiledEarly,
    sameEncoder,
    packed,
  ],
  css: { modules: { generateScopedName: shortName } },
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  worker: { format: 'es' },
  builder: { sharedConfigBuild: true, sharedPlugins: true },
  build: { emptyOutDir: true },
  environments: {
    client: {
      build: {
        outDir: '../dist/app',
        modulePreload: { polyfill: false },
        rolldownOptions: {
          output: {
            // Many small files queue on slow networks, so these are one each: the first screen, what most screens use,
            // the home, and what forms have in common. Strangers' pages need the first two only.
            codeSplitting: {
              groups: [
                {
                  name: 'start',
                  test: /[\\/](app[\\/]main|account[\\/]LoginPage)\.tsx$/,
                  priority: 4,
                },
                {
                  name: (id, context) => (isNeededBy(firstPages, id, context) ? 'pages' : null),
                  test: /[\\/](common|app[\\/](core|ui|platform|notifications))[\\/][\w.]+$/,
                  minShareCount: 2,
                  priority: 3,
                },
                // What runs as long as the app is open, without the forms. Addresses and the reporter of errors come alone.
                { name: (id) => /[\\/](routes|usageTracker)\.ts$/.exec(id)?.[1] ?? null, priority: 3 },
                // What it needs of the phone, as rooms for guests do; each new member's sign-in empties the files.
                {
                  name: (id, context) =>
                    isNeededBy(/(services[\\/]start|platform[\\/]files)\.ts$/, id, context) ? 'phone' : null,
                  test: /[\\/](platform[\\/]\w+|notifications[\\/]payload)\.ts$/,
                  priority: 3,
                },
                {
                  name: (id, context) => (isNeededBy(/services[\\/]start\.ts$/, id, context) ? 'services' : null),
                  test: /[\\/](services|notifications|calls)[\\/]/,
                  priority: 3,
                },
                { name: 'forms', test: /[\\/](common|app[\\/](core|ui))[\\/][\w.]+$/, minShareCount: 3, priority: 2 },
                { name: 'home', test: /[\\/]home[\\/]HomeScreen\.tsx$/, priority: 1 },
                { name: 'homeIcons', test: /\?for=home$/, minShareCount: 2 },
                // The tables of all features but one, which are fetched while the first page rests.
                { name: 'screens', test: /[\\/]app[\\/]\w+[\\/]screens\.ts$/, priority: 3 },
                // The same after most updates: phones need not fetch it again.
                { name: 'mediabunny', test: /[\\/]node_modules[\\/]mediabunny[\\/]/ },
                // What reports of members share, which would else be a dozen small files; others need the first only.
                { name: 'team', test: /[\\/](MemberCard|StatTile|relativeTimes)\.\w+(\.css)?$/, priority: 1 },
                {
                  name: 'prospects',
                  test: /[\\/]prospects[\\/](appointmentMarker|contacting|prospects?|words)\.ts$/,
                  minShareCount: 2,
                },
                { name: (id) => /(profile_hub|firstSteps|team_reports)[\\/]/.exec(id)?.[1] ?? null, minShareCount: 2 },
              ],
            },
          },
        },
      },
    },
    server: {
      build: {
        ssr: '../server/core/start.ts',
        outDir: '../dist/server',
      },
    },
    // The script of the site's pages for strangers, who fetch nothing of the app.
    site: {
      consumer: 'client',
      build: {
        outDir: '../dist/app',
        emptyOutDir: false,
        copyPublicDir: false,
        modulePreload: false,
        rolldownOptions: { input: resolve('app/site/site.ts'), output: { entryFileNames: 'site.js' } },
      },
    },
    // Built after the app, beside it: one classic script at the root of the site, which older phones run too.
    worker: {
      consumer: 'client',
      build: {
        outDir: '../dist/app',
        emptyOutDir: false,
        copyPublicDir: false,
        rolldownOptions: {
          input: resolve('app/worker/sw.ts'),
          output: { format: 'iife', codeSplitting: false, entryFileNames: 'sw.js' },
        },
      },
    },
  },
  test: {
    root: '.',
    environment: 'node',
    css: { include: /\/server\// }, // part of the site's pages
    pool: 'threads',
    // What one test has put in the place of something must not outlast it, also when it fails.
    restoreMocks: true,
    unstubGlobals: true,
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
    setupFiles: ['tools/patience.ts'],
    reporters: ['default', './tools/lastLine.ts'],
    projects: [
      tests('embedded', '{app,common,server}/**/*.test.{ts,tsx}'),
      // These change the clock's zone, or measure memory: each has a process of its own.
      tests('alone', '{app,server}/**/*.alone.test.ts', { pool: 'forks' }),
      // The same tests on a real PostgreSQL, where one is installed.
      ...(process.env.POSTGRES_BIN ? [tests('postgresql', '{app,common,server}/**/*.test.{ts,tsx}')] : []),
      // Whole browsers, after the others. Each thing that a journey waits for has half a minute, for busy machines; whole
      // journeys, with phones that film each other, have minutes and two more tries. Who needed those is told at the end.
      tests('journeys', 'e2e/**/*.test.ts', {
        sequence: { groupOrder: 1 },
        maxWorkers: 7,
        testTimeout: 300_000,
        expect: { poll: { timeout: 30_000 } },
        retry: 2,
      }),
    ],
  },
});
