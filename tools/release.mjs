import { buildWhenChanged, installPackages, run, takeTurn } from './setup.mjs';

/** Packs what a server needs that only starts: the built app, and the pictures and films that come along. */

const endTurn = await takeTurn();
installPackages();
buildWhenChanged();
const files = ['dist', 'server', 'app/assets/sounds', 'tools/setup.mjs', 'tools/start.mjs'];
if (!run('tar', '-czf', 'release.tgz', '--exclude=*.ts', ...files, 'package.json', 'package-lock.json'))
  process.exit(1);
endTurn();
console.log('release.tgz is ready. Unpack it into a folder of its own, and start it there with: npm start');
