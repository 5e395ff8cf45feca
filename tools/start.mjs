import { fileURLToPath } from 'node:url';
import { buildWhenChanged, installPackages, takeTurn } from './setup.mjs';

// Nothing is awaited outside a function: an old Node would end there, before it reads that it is too old.
async function start() {
  const endTurn = await takeTurn();
  installPackages();
  buildWhenChanged();
  endTurn();
  process.argv[1] = fileURLToPath(new URL('../dist/server/start.js', import.meta.url));
  await import('../dist/server/start.js');
}
start();
