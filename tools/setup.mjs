import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { accessSync, constants, existsSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { fileURLToPath } from 'node:url';

// Before anything else is loaded: an older one ends there with a word about syntax. `engines` in package.json says the same.
const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || major === 21 || (major === 20 && minor < 19) || (major === 22 && minor < 12))
  giveUp(
    `This needs Node 20.19, 22.12 or later, and this is Node ${process.versions.node}. Please install a newer one.`,
  );

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
/** What `packRelease` has packed comes built, with its packages. */
const isRelease = !existsSync('vite.config.ts');

function giveUp(why) {
  console.error(why);
  process.exit(1);
}

export function run(command, ...args) {
  const { status, error } = spawnSync(command, args, { stdio: 'inherit' });
  if (error) console.error(error.message);
  return status === 0;
}

/**
 * Of several that start in this folder one installs and builds; the others wait, and find it done. Linux frees such a name
 * with its process, however that ends. Returns what to call at the end of the turn.
 */
export async function takeTurn() {
  const name = createHash('sha256').update(process.cwd()).digest('hex').slice(0, 32);
  for (let isFirst = true; process.platform === 'linux'; isFirst = false) {
    const guard = createServer();
    const isMine = await new Promise((resolve) => {
      guard.once('error', () => resolve(false));
      guard.listen(`\0quorvella-start-${name}`, () => resolve(true));
    });
    if (isMine) return () => guard.close();
    if (isFirst) console.log('Another start in this folder is installing or building. Waiting for it …');
    await new Promise((resolve) => setTimeout(resolve, 200));
  }
  return () => {};
}

function checkFolder() {
  try {
    for (const folder of ['.', 'node_modules', 'dist']) if (existsSync(folder)) accessSync(folder, constants.W_OK);
  } catch {
    giveUp(`${process.cwd()} belongs to somebody else. Start this as its owner, or give the folder to who starts it.`);
  }
}

/** Installs the packages unless exactly these are there. */
export function installPackages() {
  if (isRelease) return;
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const mark = 'node_modules/.installed';
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return;
  checkFolder();
  // Also where NODE_ENV or npm's own settings would leave out what the build needs.
  if (!run('npm', 'ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'))
    giveUp('The packages could not be installed: see above.');
  writeFileSync(mark, wanted);
}

/** Builds app and server unless that has been done since anything changed. */
export function buildWhenChanged() {
  if (isRelease) return;
  const built = existsSync('dist/app/sw.js') ? statSync('dist/app/sw.js').mtimeMs : 0;
  const folders = ['app', 'common', 'server', 'tools'];
  const sources = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true }).map((file) => `${folder}/${file}`),
  );
  const changed = (file) => statSync(file).mtimeMs > built;
  if (![...folders, ...sources, 'package.json', 'package-lock.json', 'vite.config.ts'].some(changed)) return;
  checkFolder();
  if (!run('node_modules/.bin/vite', 'build', '--app', '--logLevel', 'error'))
    giveUp('The app could not be built: see above. Where packages are missing, delete node_modules and start again.');
}

/**
 * Into one file: the built app, the packages that a server needs, and the pictures and films that come along, which are read
 * where they lie.
 */
export function packRelease(file) {
  const { packages } = JSON.parse(readFileSync('package-lock.json', 'utf8'));
  const needed = Object.keys(packages).filter(
    (path) => path.lastIndexOf('node_modules/') === 0 && !packages[path].dev && existsSync(path),
  );
  const tools = ['setup.mjs', 'start.mjs', 'backup.sh', 'restore.sh', 'backupSettings.sh'].map(
    (name) => `tools/${name}`,
  );
  const parts = ['dist', 'server', 'app/assets/sounds', ...tools, 'package.json'];
  return run('tar', '-caf', file, '--exclude=*.ts', '--exclude=*.map', ...parts, ...needed);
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
