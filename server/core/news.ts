import type { Database, Row } from './database';
import { textIn } from './fields';
import { type Call, get, hashOf, Refusal, signInAgain, site, whoCalls } from './http';
import { sql } from './sql';
import { inTurn } from './turns';

/** Web servers in front give up after 60 seconds. */
const longest = 45_000;
/** The window in use on each phone holds two. Of more, the one that has waited longest is let go. */
const mostOfMember = 12;

interface News {
  /** How often the app asks by itself, in milliseconds: however many wait for the same, each is looked for no more often. */
  every: number;
  /** What `tell_news` tells of it. The first is what was most likely told since the last answer. */
  topics: (call: Call) => Promise<string[]>;
  look: (call: Call) => Promise<{
    answer: Row;
    /** What of the answer the phone may have already. */
    state: unknown;
    /** There is more than the state. */
    isNew?: boolean;
    /** After so many milliseconds it changes by itself. */
    lasts?: number | undefined;
  }>;
}

const held = new Set<Held>();
/** The same by topic: "room 5". */
const waiting = new Map<string, Set<Held>>();
const crowdOf = (topic = '') => waiting.get(topic)?.size ?? 0;

/** A question that is held open: it knows when to look again, and news move that forward. */
class Held {
  readonly session: string;
  private readonly topics: string[];
  private lookedAt = Date.now();
  private lookAt = Number.POSITIVE_INFINITY;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private isOver = false;
  private ring = () => {};
  private due = new Promise<void>((ring) => (this.ring = ring));

  constructor(
    { me, tokenHash }: Call,
    topics: string[],
    private readonly every: number,
  ) {
    this.session = tokenHash?.toString('hex') ?? '';
    const owner = `held by ${me.id}`;
    this.topics = [...topics, owner];
    held.add(this);
    for (const topic of this.topics) waiting.set(topic, (waiting.get(topic) ?? new Set()).add(this));
    if (crowdOf(owner) > mostOfMember) for (const one of waiting.get(owner) ?? []) if (one.end()) break;
    this.hear(crowdOf(topics[0]));
  }

  lookWithin(milliseconds: number): void {
    const at = Date.now() + milliseconds;
    if (at >= this.lookAt) return;
    this.lookAt = at;
    clearTimeout(this.timer);
    this.timer = setTimeout(this.ring, milliseconds);
  }

  /**
   * So many hear the same. In a large group each message is news for everybody, and so is each mark that somebody has read
   * it: they don't all look at once, and several are gathered.
   */
  hear(crowd: number): void {
    const pause = this.every * Math.min(1, crowd / 500);
    this.lookWithin(Math.max(this.lookedAt + pause - Date.now(), Math.random() * pause));
  }

  /** Waits until it is time to look. False when the answer is not waited for any more. */
  async next(): Promise<boolean> {
    await this.due;
    this.lookedAt = Date.now();
    this.lookAt = Number.POSITIVE_INFINITY;
    this.due = new Promise((ring) => (this.ring = ring));
    return !this.isOver;
  }

  /** False when it had ended before. */
  end(): boolean {
    if (this.isOver) return false;
    this.isOver = true;
    this.lookWithin(0);
    return true;
  }

  leave(): void {
    clearTimeout(this.timer);
    held.delete(this);
    for (const topic of this.topics) {
      waiting.get(topic)?.delete(this);
      if (!crowdOf(topic)) waiting.delete(topic);
    }
  }
}

site((_server, database) => {
  database.listen('news', (topic) => {
    const those = topic ? (waiting.get(topic) ?? []) : held;
    const crowd = topic ? crowdOf(topic) : held.size;
    for (const each of those) each.hear(crowd);
  });
  database.listen('sessions', async () => {
    const sessions = [...new Set([...held].map(({ session }) => session))];
    if (!sessions.length) return;
    const gone = await database
      .rows(sql`
        select hash from unnest(${sessions}::text[]) hash
        where not exists (select from sessions where token_hash = decode(hash, 'hex'))`)
      .catch(() => []); // each look asks again who calls
    const ended = new Set(gone.map(({ hash }) => hash));
    for (const each of held) if (ended.has(each.session)) each.lookWithin(0);
  });
});

/**
 * A `get` that answers as soon as there is something else than the phone has: its question names the `mark` of the last
 * answer as `known`. Meanwhile it holds nothing of the database and none of the phone's turns. Without `known` it answers
 * at once.
 */
export function getNews(path: string, news: News): void {
  get<Row>(path, async ({ prepared }) => prepared, { prepare: (call) => whenNew(call, news) });
}

async function whenNew(call: Call, { every, topics, look }: News): Promise<Row> {
  const { query, language, tokenHash, whenGone } = call;
  const database = call.db as Database;
  const known = textIn(query, 'known', 20);
  const read = async (caller = call) => {
    const { answer, state, isNew, lasts = longest } = await look(caller);
    const mark = hashOf(JSON.stringify(state)).toString('base64url').slice(0, 16);
    // Without a mark the phone waits before it asks again.
    return { answer: { ...answer, mark: database.hears ? mark : '' }, isNew: isNew || mark !== known, lasts };
  };
  if (!known || !database.hears) return (await inTurn(tokenHash, read)).answer;

  const endsAt = Date.now() + longest;
  // First, so that nothing is missed that happens while it looks.
  const question = new Held(call, await topics(call), every);
  const forget = whenGone(() => question.end());
  try {
    while (await question.next()) {
      if (Date.now() >= endsAt) return { success: true, same: true, mark: known };
      const { answer, isNew, lasts } = await inTurn(tokenHash, async () => {
        const me = await whoCalls(database, tokenHash, language);
        if (!me.id) throw new Refusal(401, signInAgain);
        return read({ ...call, me });
      });
      if (isNew) return answer;
      question.lookWithin(Math.min(lasts, endsAt - Date.now()));
    }
    return { success: true, same: true, mark: '' };
  } finally {
    forget();
    question.leave();
  }
}
