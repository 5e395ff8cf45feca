/*
 * Measures under load how many requests a second the server answers beside a bare one, and how
 * much memory it has needed by then. Each speed is the number that load.mjs prints in a process of
 * its own. The three kinds take turns within a round, so that a slow spell of the machine touches
 * them alike, and the best round of each counts.
 */
import { execFile } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { promisify } from 'node:util';
import type { Bench } from './bench';
import { appUrl, bareUrl, call } from './machine';
import { rounds } from './rounds';

/** An open conversation's question for news, when there is none. */
async function quietPoll(token: string): Promise<string> {
  const room = (await call(token, 'messenger/rooms.php?action=list')).rooms[0].id;
  const { messages, server_time } = await call(token, `messenger/msgs.php?room_id=${room}`);
  // Asking from the last message and the server's own time on leaves nothing new to send. The room
  // needs at least one message.
  return `${appUrl}/api/v1/messenger/msgs.php?action=sync&room_id=${room}&after_id=${messages.at(-1).id}&since=${server_time}`;
}

export async function measureServer({ token, server, add }: Bench) {
  const ask = async (url: string) =>
    Number((await promisify(execFile)(process.execPath, ['tools/bench/load.mjs', url, token, '3'])).stdout);
  const poll = await quietPoll(token);
  const [app, bare, polls]: [number[], number[], number[]] = [[], [], []];
  for (let round = 0; round < rounds; round++) {
    app.push(await ask(`${appUrl}/api/v1/prospect/list.php?limit=20`));
    bare.push(await ask(`${bareUrl}/list`));
    polls.push(await ask(poll));
  }
  const [ours, least, quiet] = [Math.max(...app), Math.max(...bare), Math.max(...polls)];
  add(
    'A 20-row list on PostgreSQL, 50 connections',
    `${(ours / least).toFixed(2)} × (${ours} a second; bare server ${least})`,
    '0.9 × the bare server',
    ours / least >= 0.9,
  );
  // 1,234 polls a second give 3,085, shown as 3,000 open chats.
  add(
    'Polls of open chats without news, 50 connections',
    `${quiet} a second: ${Math.floor((quiet * 2.5) / 100) * 100} open chats`,
    'as many as that list',
    quiet >= ours,
  );
  // Linux gives the peak in kB: 163,840 are 160 MB and just pass. Without a match the value is
  // NaN, and the row fails.
  const memory = Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${server}/status`, 'utf8'))?.[1]) / 1024;
  add("The server's peak memory on PostgreSQL", `${memory.toFixed(0)} MB`, '160 MB', memory <= 160);
}
