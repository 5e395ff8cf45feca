import { createHash } from 'node:crypto';
import type { Plugin, Rolldown } from 'vite';

const virtual = 'virtual:start-files';
/** For the worker, which is built after the app. */
let startFiles: string[] = [];
let build = '';

/** The built files that a module needs before it runs: itself, all that it imports, and their styles. */
function filesOf(bundle: Rolldown.OutputBundle, module: string): string[] {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
  const files = new Set<string>();
  const add = (chunk: Rolldown.OutputChunk | undefined) => {
    if (!chunk || files.has(chunk.fileName)) return;
    files.add(chunk.fileName);
    for (const css of chunk.viteMetadata?.importedCss ?? []) files.add(css);
    for (const name of chunk.imports) add(chunks.find((other) => other.fileName === name));
  };
  const start = chunks.find((chunk) => chunk.moduleIds.some((id) => id.endsWith(`/app/${module}`)));
  if (!start) throw new Error(`The build has no ${module}`);
  add(start);
  return [...files].map((file) => `/${file}`);
}

/** Scripts are the app's own; pictures, films, embedded pages and calls may come from other sites. */
function policyFor(page: string): string {
  const inline = [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );
  return [
    "default-src 'self'",
    `script-src 'self' 'wasm-unsafe-eval' ${inline.join(' ')}`,
    "worker-src 'self' blob:",
    "style-src 'self' 'unsafe-inline'",
    "font-src 'self' data: blob:",
    'img-src http: https: data: blob:',
    'media-src http: https: data: blob:',
    'connect-src http: https: ws: wss: data: blob:',
    'frame-src http: https:',
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'self'",
  ].join('; ');
}

/**
 * The page asks for the home's files beside the app's own scripts, and not after them; the worker keeps what the app
 * needs to open.
 */
export const startFilesPlugin: Plugin = {
  name: 'start-files',
  sharedDuringBuild: true,
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      if (!bundle) return html;
      const main = filesOf(bundle, 'main.tsx');
      const home = filesOf(bundle, 'home/HomeScreen.tsx').filter((file) => !main.includes(file));
      startFiles = [...new Set([...main, ...home, ...filesOf(bundle, 'services/start.ts')])];
      // The splash stands before the styles and scripts, so that it is drawn without them.
      const late = [...html.matchAll(/\s*<(link rel="stylesheet"|script type="module").*?>(<\/script>)?/g)].map(
        ([tag]) => tag,
      );
      const whole = late
        .reduce((text, tag) => text.replace(tag, ''), html)
        .replace('homeFiles = []', `homeFiles = ${JSON.stringify(home)}`)
        .replace('</body>', `${late.join('')}\n  </body>`);
      // In the page itself, so that both always belong to the same build.
      const policy = `<meta http-equiv="content-security-policy" content="${policyFor(whole)}" />`;
      const page = whole.replace('<title>', `${policy}\n    <title>`);
      build = createHash('sha256').update(page).digest('hex').slice(0, 12);
      return page;
    },
  },
  resolveId: (id) => (id === virtual ? `\0${virtual}` : undefined),
  load: (id) =>
    id === `\0${virtual}` ? `export const build = '${build}', startFiles = ${JSON.stringify(startFiles)}` : undefined,
};
