import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import type { FastifyInstance } from 'fastify';

/** No other site puts our pages into its own. */
const framing = "frame-ancestors 'self'";

/** On every answer. Pages and uploads that allow less say so themselves. */
export function addHeaders(server: FastifyInstance): void {
  server.addHook('onRequest', ({ url }, { raw }, next) => {
    raw.setHeader('x-content-type-options', 'nosniff');
    if (!url.startsWith('/api/')) {
      raw.setHeader('content-security-policy', framing);
      raw.setHeader('referrer-policy', 'strict-origin-when-cross-origin');
    }
    next();
  });
}

/** For pages without scripts. */
export const plainPolicy = `default-src 'self'; style-src 'unsafe-inline'; img-src *; ${framing}`;

/** For pages with forms: their script records voices, too. */
export const formPolicy = `${plainPolicy}; script-src 'self' 'wasm-unsafe-eval'; worker-src 'self' blob:; media-src 'self' blob:`;

let known = { changedAt: 0, policy: '' };
/**
 * For the built app's page. Scripts are the app's own; pictures, films, embedded pages and calls may come from other
 * sites. It is a header and not part of the page, where it would delay the loading of the page's files. The page may be
 * built anew while the server runs.
 */
export function appPolicy(file: string, changedAt: number): string {
  if (known.changedAt === changedAt) return known.policy;
  const scripts = [...readFileSync(file, 'utf8').matchAll(/<script>(.*?)<\/script>/gs)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  );
  const policy = [
    "default-src 'self'",
    `script-src 'self' 'wasm-unsafe-eval' ${scripts.join(' ')}`,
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
    framing,
  ].join('; ');
  known = { changedAt, policy };
  return policy;
}
