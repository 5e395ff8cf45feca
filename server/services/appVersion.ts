import { mkdirSync } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import { basename, resolve } from 'node:path';
import fastifyStatic from '@fastify/static';
import { build, version } from '../../package.json';
import { site } from '../core/http';
import { dataPath, siteOf } from '../core/settings';

/**
 * What phones are offered: the package that an administrator puts into the data folder's `package`, described beside it
 * in `version.json`. Without one they are told the server's own version, and nothing is offered.
 */
async function offered(address: string) {
  const folder = dataPath('package');
  const own = { success: true, version, build, min_build: 0, notes: '', url: '', size: 0 };
  const text = await readFile(`${folder}/version.json`, 'utf8').catch(() => '');
  if (!text) return own;
  try {
    const record = JSON.parse(text);
    const file = basename(String(record.file));
    const { size } = await stat(`${folder}/${file}`);
    return {
      success: true,
      version: String(record.version),
      build: Number(record.build),
      min_build: Number(record.min_build ?? 0),
      notes: String(record.notes ?? ''),
      url: `${address}/app/package/${encodeURIComponent(file)}`,
      size,
    };
  } catch (error) {
    console.error(`${folder}/version.json:`, (error as Error).message);
    return own;
  }
}

site((server) => {
  const folder = dataPath('package');
  mkdirSync(folder, { recursive: true });
  server.get('/app/version.php', async (request, reply) => {
    reply.header('cache-control', 'no-store');
    return offered(siteOf(request));
  });
  void server.register(fastifyStatic, {
    root: resolve(folder),
    prefix: '/app/package/',
    decorateReply: false,
    index: false,
    allowedPath: (path) => path.endsWith('.apk'),
    setHeaders: (reply) => void reply.setHeader('content-type', 'application/vnd.android.package-archive'),
  });
});
