/*
 * Starts the server as the module loads, in strict order: database made if needed, opened, HTTP
 * listening, then jobs. Run with `--create`, the same script only makes the database and exits.
 * `stop` takes it all down again.
 */
import './checkSettings';
import { spawnSync } from 'node:child_process';
import { noteFault } from './database';
import { createServer } from './http';
import { startJobs } from './jobs';
import { createDatabase, needsCreating, openReadyDatabase } from './prepare';
import { CannotStart, settings } from './settings';
import { sql } from './sql';

const inDevelopment = import.meta.env.DEV;

/**
 * Returning `never` lets `.catch(giveUp)` keep the type of what was awaited.
 */
function giveUp(error: Error): never {
  if (inDevelopment) throw error;
  console.error(error instanceof CannotStart ? error.message : error);
  process.exit(1);
}

// The child process started below ends here; its status 0 tells the parent to go on.
if (process.argv.includes('--create')) {
  await createDatabase().catch(giveUp);
  process.exit(0);
}
if (needsCreating()) {
  // It takes much memory, and for good: so a process of its own does it.
  if (inDevelopment) await createDatabase();
  else if (spawnSync(process.execPath, [process.argv[1] as string, '--create'], { stdio: 'inherit' }).status !== 0)
    process.exit(1);
}

const database = await openReadyDatabase().catch(giveUp);
const server = await createServer(database, inDevelopment ? undefined : 'dist/app');
const address = await server.listen({ port: settings.port, host: settings.host }).catch((error) => {
  // Failed system calls carry `syscall`, such as EADDRINUSE for a port in use; they become one
  // line without a stack.
  const isTaken = 'syscall' in error;
  return giveUp(isTaken ? new CannotStart(`${error.message}. Set another PORT or HOST.`) : error);
});
const stopJobs = startJobs(database);
console.log(`\nQuorvella Pro is at ${address}`);
if (!settings.databaseUrl && !settings.demo)
  console.log('DATABASE_URL is not set: members are kept in the embedded database, without the demo organisation.');
if (settings.demo && (await database.row(sql`select 1 from members where email = 'leader@example.org'`)))
  console.log(
    `Sign in as admin@example.org, leader@example.org, ibo@example.org or trainee@example.org, password ${settings.demoPassword}`,
  );

/**
 * The database closes last, because jobs and requests still under way may need it.
 */
export async function stop() {
  stopJobs();
  await server.close();
  await database.close();
}

if (!inDevelopment) {
  // With `once`, a second signal of the same kind ends the process immediately, even while `stop`
  // is waiting.
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => stop().then(() => process.exit(0)));
  // One forgotten failure must not end the server for everybody.
  process.on('unhandledRejection', noteFault('Unhandled'));
}
