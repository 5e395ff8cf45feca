import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';

process.chdir(new URL('..', import.meta.url).pathname);

export function run(command, ...args) {
  const { status } = spawnSync(command, args, { stdio: 'inherit' });
  return status === 0;
}

/** Installs the packages unless exactly these are there. */
export function installPackages() {
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const mark = 'node_modules/.installed';
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return;
  if (!run('npm', 'ci', '--no-audit', '--no-fund', '--loglevel=error')) process.exit(1);
  writeFileSync(mark, wanted);
}

/** Builds app and server unless that has been done since anything changed. */
export function buildWhenChanged() {
  const built = existsSync('dist/app/sw.js') ? statSync('dist/app/sw.js').mtimeMs : 0;
  const folders = ['app', 'common', 'server', 'tools'];
  const sources = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`),
  );
  const changed = (file) => statSync(file).mtimeMs > built;
  if ([...folders, ...sources, 'package.json', 'package-lock.json', 'vite.config.ts'].some(changed))
    if (!run('node_modules/.bin/vite', 'build', '--app', '--logLevel', 'error')) process.exit(1);
}

/** The browser for the journeys; on Debian it is installed when it is missing. */
export function findChromium() {
  const places = ['/usr/bin/chromium', '/usr/bin/chromium-browser', '/usr/bin/google-chrome'];
  let found = process.env.CHROMIUM || places.find(existsSync);
  if (!found && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium for the tests …');
    spawnSync('apt-get', ['update'], { stdio: 'ignore' });
    // With letters for the app's languages: without any, the browser doesn't even start.
    const packages = ['chromium', 'fonts-dejavu-core', 'fonts-sil-abyssinica'];
    spawnSync('apt-get', ['install', '-y', '--no-install-recommends', ...packages], { stdio: 'ignore' });
    found = places.find(existsSync);
  }
  return found;
}

/** The folder of PostgreSQL's programs, where it is installed. */
export function findPostgres() {
  if (process.env.POSTGRES_BIN) return process.env.POSTGRES_BIN;
  const versions = '/usr/lib/postgresql';
  const newest = existsSync(versions) && readdirSync(versions).sort((one, other) => other - one)[0];
  return newest && existsSync(`${versions}/${newest}/bin/initdb`) ? `${versions}/${newest}/bin` : '';
}
