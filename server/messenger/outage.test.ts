import { afterAll, expect, inject, test } from 'vitest';
import { createPostgresDatabase, type Postgres, startPostgres } from '../../tools/postgres';
import type { Row } from '../core/database';
import { openReadyDatabase } from '../core/prepare';
import { settings } from '../core/settings';
import { startTestServer } from '../core/testServer';

let postgres: Postgres | undefined;
afterAll(() => postgres?.stop());

test.skipIf(!inject('postgres'))(
  'whatever breaks while many write, each message that a phone goes on sending is there once',
  async () => {
    postgres = await startPostgres();
    Object.assign(settings, { databaseUrl: await createPostgresDatabase(postgres.url, 'chats'), demo: true });
    const { signIn } = await startTestServer(undefined, await openReadyDatabase());
    const members = await Promise.all(['leader', 'ibo', 'trainee'].map((name) => signIn(`${name}@example.org`)));
    const [leader] = members as [(typeof members)[number]];
    const room = (await leader.get('/messenger/rooms.php?action=list')).rooms.find(
      ({ title }: Row) => title === 'ንስር ቡድን',
    ).id;

    let writing = true;
    const acknowledged: string[] = [];
    const write = async (_: unknown, writer: number) => {
      const member = members[writer % members.length] as typeof leader;
      for (let n = 0; writing; n++) {
        const text = `${writer}-${n}`;
        const message = { action: 'send', room_id: room, type: 'text', text, client_id: `${writer}000${n}` };
        while ((await member.post('/messenger/msgs.php', message)).status !== 200);
        acknowledged.push(text);
      }
    };
    const writers = Array.from({ length: 10 }, write);
    for (let outage = 1; outage <= 3; outage++) {
      const before = acknowledged.length;
      await expect.poll(() => acknowledged.length).toBeGreaterThan(before + 50);
      postgres.halt();
      postgres.start();
    }
    writing = false;
    await Promise.all(writers);

    const stored: string[] = [];
    for (let before = 0, more = true; more; ) {
      const page = await leader.get(`/messenger/msgs.php?room_id=${room}&limit=500&before_id=${before}`);
      stored.push(...page.messages.map(({ text }: Row) => text));
      before = page.messages[0].id;
      more = page.has_more;
    }
    expect(stored.filter((text) => /^\d+-\d+$/.test(text)).sort()).toEqual(acknowledged.sort());
  },
);
