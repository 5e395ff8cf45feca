/**
 * Draws the README's picture, docs/app.png, from the running app with its demo organisation: `npm run build` first, then
 * `node tools/readmePicture.mjs`. Needs Chromium and a font with emoji (Debian: fonts-noto-color-emoji).
 */
import { spawn } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import sharp from 'sharp';

const port = process.env.PORT ?? '9595';
const base = `http://127.0.0.1:${port}`;
const [width, height, gap] = [360, 740, 24];
const pause = (seconds) => new Promise((resolve) => setTimeout(resolve, seconds * 1000));

/** Whose phone it is, and where the app opens. */
const screens = [
  ['leader', '/'],
  ['ibo', '/prospects'],
  ['leader', '/library'],
  ['leader', '/dreams'],
];

const folder = mkdtempSync(join(tmpdir(), 'picture-'));
const server = spawn('node', ['dist/server/start.js'], {
  env: { ...process.env, PORT: port, DATA_DIR: folder, TZ: 'Africa/Addis_Ababa' },
  stdio: 'ignore',
});
while (!(await fetch(base).catch(() => undefined))) await pause(0.5);
const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });

async function shoot(member, path) {
  const context = await browser.newContext({ viewport: { width, height }, timezoneId: 'Africa/Addis_Ababa' });
  const post = (call, data, headers) => context.request.post(`${base}/api/v1${call}`, { data, headers });
  const login = await post('/auth/login.php', { identifier: `${member}@example.org`, password: 'demo1234' });
  const { token } = await login.json();
  await post('/notifications/mark_read.php', {}, { authorization: `Bearer ${token}` });
  await context.addInitScript((token) => {
    localStorage.setItem('auth_token', token);
    localStorage.setItem('app_language', 'en');
    localStorage.setItem('qvl_perm_asked', String(Date.now()));
  }, token);
  const page = await context.newPage();
  await page.goto(base + path);
  await pause(10); // the splash, the first data, and pictures that fade in
  return page.screenshot();
}

try {
  const shots = [];
  for (const [place, [member, path]] of screens.entries())
    shots.push({ input: await shoot(member, path), left: place * (width + gap), top: 0 });
  mkdirSync('docs', { recursive: true });
  const sheet = { width: screens.length * (width + gap) - gap, height, channels: 4, background: '#0000' };
  await sharp({ create: sheet }).composite(shots).png({ palette: true }).toFile('docs/app.png');
} finally {
  await browser.close();
  server.kill();
  rmSync(folder, { recursive: true });
}
