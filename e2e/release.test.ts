import { execFile, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterAll, expect, test } from 'vitest';

const folder = mkdtempSync(join(tmpdir(), 'release-'));
afterAll(() => rmSync(folder, { recursive: true }));
const own = { PATH: process.env.PATH, NODE_ENV: 'production', PORT: '0', DATA_DIR: join(folder, 'data') };

test('a release starts where there is nothing but its files and the packages of a server', async () => {
  const file = join(folder, 'release.tar');
  execFileSync('node', ['-e', `import('./tools/setup.mjs').then((setup) => setup.packRelease('${file}'))`]);
  execFileSync('tar', ['-xf', file, '-C', folder]);
  const server = spawn('node', ['tools/start.mjs'], { cwd: folder, env: own });
  const ended = once(server, 'exit');
  try {
    const address = await new Promise<string>((found, failed) => {
      let told = '';
      const hear = (text: Buffer) => {
        told += text;
        const at = /is at (\S+)/.exec(told)?.[1];
        if (at) found(at);
      };
      server.stdout.on('data', hear);
      server.stderr.on('data', hear);
      server.once('exit', () => failed(new Error(told)));
    });
    expect(await (await fetch(address)).text()).toContain('<title>');
    const sent = { identifier: 'leader@example.org', password: 'demo1234' };
    const request = { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(sent) };
    expect((await fetch(`${address}/api/v1/auth/login.php`, request)).status).toBe(200);
  } finally {
    server.kill();
    await ended; // it still writes to its folder
  }
});

test('a wrong setting is told in one line, and the server does not start', async () => {
  const start = (settings: Record<string, string>) =>
    new Promise((ended) =>
      execFile('node', ['dist/server/start.js'], { env: { ...own, ...settings } }, (error, _, said) =>
        ended([error?.code, said.trim().split('\n').length, said]),
      ),
    );
  const cases: [Record<string, string>, string][] = [
    [{ DATABASE_URL: 'upgraded' }, 'DATABASE_URL has to be an address like postgresql://'],
    [{ DATABASE_URL: 'postgresql://u:12#34@127.0.0.1/x' }, 'DATABASE_URL: in a password, write % as %25'],
    [{ SMTP_URL: 'mail.example.org' }, 'SMTP_URL has to be an address like smtps://'],
    [{ BIRR_PER_DOLLAR: '150,5' }, 'BIRR_PER_DOLLAR has to be a number'],
    [{ COACHING_FEE: '200' }, 'COACHING_FEE is in percent'],
    [{ MAIL_FROM: 'Quorvella Pro' }, 'MAIL_FROM needs an address'],
    [{ ADMIN_EMAIL: 'you@example.org' }, 'ADMIN_EMAIL and ADMIN_PASSWORD belong together'],
    [{ LIVEKIT_URL: 'wss://media.example.org' }, 'LIVEKIT_URL needs LIVEKIT_KEY'],
    [{ DATA_DIR: resolve('package.json') }, 'DATA_DIR: nothing can be stored in'],
  ];
  await Promise.all(
    cases.map(async ([settings, line]) => expect(await start(settings)).toEqual([1, 1, expect.stringContaining(line)])),
  );
});
