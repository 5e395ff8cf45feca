import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { createServer } from './http';
import { startJobs } from './jobs';
import { openReadyDatabase } from './prepare';
import { dataPath, settings } from './settings';

// Creating the embedded database takes much memory for good, so a process of its own does it.
const createOnly = process.argv.includes('--create');
if (!createOnly && !settings.databaseUrl && !existsSync(dataPath('database')) && !import.meta.env.DEV)
  spawnSync(process.execPath, [process.argv[1] as string, '--create'], { stdio: 'inherit' });

const database = await openReadyDatabase();
if (createOnly) {
  await database.close();
  process.exit(0);
}
const server = await createServer(database, import.meta.env.DEV ? undefined : 'dist/app');
const address = await server.listen({ port: settings.port, host: settings.host });
const stopJobs = startJobs(database);
console.log(`\nQuorvella Pro is at ${address}`);
if (settings.demo)
  console.log(
    `Sign in as admin@example.org, leader@example.org, ibo@example.org or trainee@example.org, password ${settings.demoPassword}`,
  );

export async function stop() {
  stopJobs();
  await server.close();
  await database.close();
}

if (!import.meta.env.DEV)
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => stop().then(() => process.exit(0)));
