import { createHash } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { createServer } from 'node:net';
import { resolve } from 'node:path';
import { Duplex } from 'node:stream';
import type { PGlite } from '@electric-sql/pglite';
import pg from 'pg';
import { CannotStart } from './settings';
import type { Sql } from './sql';

export type Row = Record<string, any>;

/** The database cannot be reached, or has just gone. What the call did is undone; later it may succeed. */
export class DatabaseAway extends Error {}

const codeOf = (error: unknown) => (error as { code?: string }).code ?? '';
/** Another server has brought the tables up to date, and a query that was prepared before would read something else now. */
const outdated = '0A000';

/** For failures of `pg`: those of the connection become `DatabaseAway`, those of the query stay what they are. */
function explain(error: unknown): never {
  if (codeOf(error) === outdated) prepareAnew();
  const ofQuery = error instanceof pg.DatabaseError && !/^(08|53|57P)/.test(error.code ?? '');
  if (ofQuery || error instanceof TypeError) throw error;
  noteAway(error as Error);
  throw new DatabaseAway((error as Error).message);
}

let notedAt = Number.NEGATIVE_INFINITY;
/** Every call fails while the database is away: one line a minute tells it. */
function noteAway({ message }: Error) {
  if (performance.now() - notedAt < 60_000) return;
  notedAt = performance.now();
  console.error('The database does not answer:', message);
}

/** For work that nobody waits for: tells what it was, unless the database is away, which `noteAway` has told. */
export const noteFault = (work: string) => (error: unknown) => {
  if (!(error instanceof DatabaseAway)) console.error(`${work}:`, error);
};

/** What a server function gets: the connection that its call runs on. */
export class Connection {
  constructor(private readonly client: pg.Pool | pg.PoolClient) {}

  async rows<T extends Row = Row>(query: Sql): Promise<T[]> {
    const { text } = query;
    const result = await this.client
      .query({ name: nameOf(text), text, values: query.values as unknown[] })
      .catch(explain);
    return result.rows;
  }

  async row<T extends Row = Row>(query: Sql): Promise<T | undefined> {
    return (await this.rows<T>(query))[0];
  }

  /** Several statements without values. */
  async script(text: string): Promise<void> {
    await this.client.query(text).catch(explain);
  }
}

export class Database extends Connection {
  constructor(
    private readonly pool: pg.Pool,
    private readonly lite?: PGlite,
    private readonly leaveFolder: () => Promise<unknown> = async () => undefined,
  ) {
    super(pool);
    // A connection that breaks is replaced when the next one is needed. While a call holds it, its queries fail as well.
    pool.on('error', noteAway);
    pool.on('connect', (client) => client.on('error', noteAway).on('notification', this.heard));
  }

  override async rows<T extends Row = Row>(query: Sql): Promise<T[]> {
    try {
      return await super.rows<T>(query);
    } catch (error) {
      if (codeOf(error) !== outdated) throw error;
      return super.rows<T>(query);
    }
  }

  private readonly ears = new Map<string, ((what?: string) => unknown)[]>();
  private readonly heard = ({ channel, payload }: Pick<pg.Notification, 'channel' | 'payload'>) => {
    for (const hear of this.ears.get(channel) ?? []) hear(payload);
  };
  private listener: pg.Client | undefined;
  /** False while nothing would be heard. */
  hears = false;

  /**
   * Calls `hear` when any server on this database says `notify`, with what was said; and with nothing after a time in which
   * that could not be heard.
   */
  listen(channel: string, hear: (what?: string) => unknown): void {
    const others = this.ears.get(channel);
    this.ears.set(channel, [...(others ?? []), hear]);
    if (others) return;
    // The embedded database tells it on its only connection.
    if (this.lite) void this.script(`listen ${channel}`).then(() => (this.hears = true), noteAway);
    else if (!this.listener) this.keepListening();
    else if (this.hears) void this.listener.query(`listen ${channel}`).catch(noteAway);
  }
  private keepListening() {
    const client = new pg.Client(this.pool.options);
    this.listener = client;
    client.on('error', noteAway).on('notification', this.heard);
    client.once('end', () => {
      this.hears = false;
      setTimeout(() => this.pool.ending || this.keepListening(), 2500).unref();
    });
    const listen = async () => {
      await client.connect();
      await client.query([...this.ears.keys()].map((channel) => `listen ${channel}`).join(';'));
      this.hears = true;
      for (const channel of this.ears.keys()) this.heard({ channel, payload: '' });
    };
    listen().catch(noteAway);
  }

  /**
   * Where two wait for each other, or store the same for the first time, PostgreSQL ends one of them. Its work is then done
   * again, and finds what the other has stored. So is work that met an outdated query.
   */
  async transaction<T>(work: (connection: Connection) => Promise<T>): Promise<T> {
    for (let tries = 1; ; tries++)
      try {
        return await this.tryTransaction(work);
      } catch (error) {
        if (tries === 3 || !['40P01', '23505', outdated].includes(codeOf(error))) throw error;
      }
  }

  private async tryTransaction<T>(work: (connection: Connection) => Promise<T>): Promise<T> {
    const client = await this.pool.connect().catch(explain);
    let broken: Error | undefined;
    try {
      await client.query('begin').catch(explain);
      const result = await work(new Connection(client));
      await client.query('commit').catch(explain);
      return result;
    } catch (error) {
      if (error instanceof DatabaseAway) broken = error;
      else await client.query('rollback').catch((reason) => (broken = reason));
      throw error;
    } finally {
      client.release(broken);
    }
  }

  /** Everything in this PGlite, for `copyOf`. */
  async copy(): Promise<Blob | undefined> {
    return this.lite?.dumpDataDir('none');
  }

  async close(): Promise<void> {
    await Promise.all([this.pool.end(), this.listener?.end()]);
    await this.lite?.close();
    await this.leaveFolder();
  }
}

const names = new Map<string, string>();
let prepared = 1;
function nameOf(text: string): string {
  let name = names.get(text);
  if (!name) names.set(text, (name = createHash('sha1').update(`${prepared} ${text}`).digest('base64')));
  return name;
}
/** Each connection knows its queries by their names. */
function prepareAnew() {
  prepared++;
  names.clear();
}

// Rows come back as the JSON that travels, the same from both databases.
const asText = (value: string) => value;
const asNumber = (value: string) => Number(value);
pg.types.setTypeParser(20, asNumber); // bigint
pg.types.setTypeParser(1700, asNumber); // numeric
pg.types.setTypeParser(1082, asText); // date
pg.types.setTypeParser(1114, asText); // timestamp
pg.types.setTypeParser(1184, (value) => new Date(value).toISOString() as never); // timestamptz

/** PGlite speaks PostgreSQL's protocol, so `pg` drives it like a server, over this instead of a socket. */
class InProcess extends Duplex {
  constructor(private readonly lite: PGlite) {
    super();
  }
  connect() {
    queueMicrotask(() => this.emit('connect'));
  }
  setNoDelay() {}
  setKeepAlive() {}
  ref() {}
  unref() {}
  override _read() {}
  override _write(chunk: Buffer, _encoding: string, done: (error?: Error | null) => void) {
    this._writev([{ chunk }], done);
  }
  override _writev(chunks: { chunk: Buffer }[], done: (error?: Error | null) => void) {
    const message = Buffer.concat(chunks.map((each) => each.chunk));
    if (message[0] === 0x58) {
      // The client says good-bye, as it does after every failed query. The next one begins afresh, as on a server.
      this.push(null);
      const gone = () => done();
      this.lite.exec('rollback; deallocate all').then(gone, gone);
      return;
    }
    this.lite
      .runExclusive(() =>
        this.lite.execProtocolRawStream(message, { onRawData: (data) => this.push(Buffer.from(data)) }),
      )
      .then(() => done(), done);
  }
}

/**
 * Two processes on one embedded database lose rows, so the folder is taken first. Linux frees the name of an abstract
 * socket with its process, also after a kill; elsewhere a port that is worked out from the folder's name does.
 */
export function takeFolder(folder: string): Promise<() => Promise<unknown>> {
  const name = createHash('sha256').update(resolve(folder)).digest('hex').slice(0, 32);
  const guard = createServer((socket) => socket.destroy());
  return new Promise((done, refuse) => {
    guard.once('error', () =>
      refuse(new CannotStart(`Another process is using the database in ${folder}. Stop it first, or set DATA_DIR.`)),
    );
    guard.once('listening', () => {
      guard.unref();
      done(() => new Promise((left) => guard.close(left)));
    });
    if (process.platform === 'linux') guard.listen(`\0quorvella-${name}`);
    else guard.listen(20000 + (Number.parseInt(name.slice(0, 8), 16) % 20000), '127.0.0.1');
  });
}

export async function openDatabase(
  where: { url?: string | undefined; folder?: string | undefined; copyOf?: Blob | undefined } = {},
): Promise<Database> {
  if (where.url) {
    // A server that has vanished without a word is noticed, too.
    const watched = { connectionTimeoutMillis: 10_000, keepAlive: true, keepAliveInitialDelayMillis: 10_000 };
    // Compiling a query first, as PostgreSQL does with larger ones, takes it seconds; running them takes milliseconds.
    const onConnect = async (client: pg.ClientBase) => void (await client.query('set jit = off'));
    return new Database(new pg.Pool({ connectionString: where.url, max: 10, onConnect, ...watched }));
  }
  let leaveFolder: (() => Promise<unknown>) | undefined;
  if (where.folder) {
    mkdirSync(where.folder, { recursive: true });
    leaveFolder = await takeFolder(where.folder);
  }
  const { PGlite } = await import('@electric-sql/pglite');
  const lite = await PGlite.create({
    ...(where.folder && { dataDir: where.folder }),
    ...(where.copyOf && { loadDataDir: where.copyOf }),
    postgresqlconf: ['shared_buffers=16MB'], // 130 MB less memory
  });
  const pool = new pg.Pool({
    max: 1,
    user: 'postgres',
    database: 'postgres',
    stream: (() => new InProcess(lite)) as never,
  });
  return new Database(pool, lite, leaveFolder);
}
