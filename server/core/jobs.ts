import type { Call } from './call';
import { type Database, noteFault } from './database';
import { today } from './days';
import { sql } from './sql';

type Work = (database: Database) => Promise<unknown>;
interface Job {
  name: string;
  /** How many minutes lie between two times. */
  period: number;
  /** When it is due next, as SQL for `now()`. */
  next: ReturnType<typeof sql>;
  /** SQL that is false when it comes too late for today, as after an outage: then it waits for its next time. */
  fits: ReturnType<typeof sql>;
  work: Work;
}
const jobs: Job[] = [];

/** Runs work again and again. Of several servers on one database, one does it each time. */
export function everyMinutes(minutes: number, name: string, work: Work): void {
  jobs.push({
    name,
    period: minutes,
    next: sql`now() + ${minutes}::int * interval '1 minute'`,
    fits: sql`true`,
    work,
  });
}

/**
 * Runs work once a day at a time such as "20:30", by the clock in Addis Ababa. A server that was down then makes up for it
 * as soon as it is back; for what tells members something `until` says how late that may be, so that nobody is woken.
 */
export function everyDayAt(time: string, name: string, work: Work, until?: string): void {
  const next = sql`((${today} + ${time}::time) at time zone 'Africa/Addis_Ababa')`;
  const fits = until
    ? sql`(now() at time zone 'Africa/Addis_Ababa')::time between ${time}::time and ${until}::time`
    : sql`true`;
  jobs.push({
    name,
    period: 24 * 60,
    next: sql`case when ${next} > now() then ${next} else ${next} + interval '1 day' end`,
    fits,
    work,
  });
}

/**
 * Runs work after so many milliseconds, some minutes at most. It is lost when this process ends before, so a regular
 * job must catch up on it.
 */
export const soon = (milliseconds: number, name: string, work: () => Promise<unknown>) =>
  setTimeout(() => work().catch(noteFault(name)), milliseconds).unref();

/**
 * Runs a job's work in a transaction and then what it has put off with `later`, as for a call: so that a job can notify
 * members.
 */
export async function asCall(database: Database, work: (call: Pick<Call, 'db' | 'later'>) => Promise<unknown>) {
  let afterwards: Parameters<Call['later']>[0][] = [];
  await database.transaction((db) => {
    afterwards = [];
    return work({ db, later: (after) => afterwards.push(after) });
  });
  for (const after of afterwards) await after(database).catch(noteFault('After a job'));
}

/**
 * Does what is due now. A job that has never run waits for its first time. One that is due later than its period allows was
 * put off by a clock that ran ahead, and is due, too.
 */
export async function runDueJobs(database: Database): Promise<void> {
  for (const { name, period, next, fits, work } of jobs) {
    const due = await database.row(sql`
      with taken as (
        update jobs set due_at = ${next} where name = ${name}
          and (due_at <= now() or due_at > now() + ${period + 1}::int * interval '1 minute') returning name
      ), added as (
        insert into jobs (name, due_at) values (${name}, ${next}) on conflict do nothing
      )
      select ${fits} as fits from taken`);
    if (due?.fits) await work(database).catch(noteFault(`Job ${name}`));
  }
}

/**
 * Looks for due jobs every half minute. The first look waits, too: after an outage members' phones report first that
 * they are still there, before a job ends their calls and rooms.
 */
export function startJobs(database: Database): () => void {
  const tick = () => runDueJobs(database).catch(noteFault('Jobs'));
  const timer = setInterval(tick, 30_000);
  return () => clearInterval(timer);
}

everyMinutes(60, 'forget old answers', (database) =>
  database.rows(sql`delete from answers where at < now() - interval '2 days'`),
);
// As long as a session lasts, a phone may still hold the form.
everyMinutes(60, 'forget what was written long ago', (database) =>
  database.rows(sql`
    with said as (delete from last_words where at < now() - interval '90 days')
    delete from written where at < now() - interval '90 days'`),
);
// Those of a clock that ran ahead would count until it is that late.
everyMinutes(60, 'forget old tries', (database) =>
  database.rows(sql`
    delete from tries where since < now() - interval '2 days' or since > now() + interval '1 minute'`),
);
