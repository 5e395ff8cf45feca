/*
 * Makes release.tgz from freshly checked packages and build, keeping the turn until the packing
 * has ended.
 */
import { buildWhenChanged, installPackages, packRelease, takeTurn } from './setup.mjs';

const endTurn = await takeTurn();
installPackages();
buildWhenChanged();
if (!packRelease('release.tgz')) process.exit(1);
endTurn();
console.log('release.tgz is ready. Unpack it into a folder of its own, and start it there with: npm start');
