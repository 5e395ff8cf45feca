import { connect } from 'node:net';
import fastify from 'fastify';
import { expect, test } from 'vitest';
import { cutHalfSent } from './halfSent';

test('a request that stops halfway, or comes in crumbs, is cut; a slow upload arrives', async () => {
  const server = fastify();
  cutHalfSent(server, 1);
  server.addContentTypeParser('image/jpeg', { parseAs: 'buffer' }, async (_: unknown, body: Buffer) => body.length);
  server.post('/', async ({ body }) => ({ received: body }));
  server.get('/', async () => 'read');
  const { port } = new URL(await server.listen({ port: 0, host: '127.0.0.1' }));

  /** Sends so many bytes of 10,000 each tenth of a second; tells what came back when the connection ends. */
  const send = (method: string, pieces: number[]) =>
    new Promise<string>((resolve) => {
      let answer = '';
      const socket = connect(Number(port), '127.0.0.1');
      socket.on('data', (data) => (answer += data)).on('close', () => resolve(answer));
      socket.on('error', () => {}); // cut off while it sends
      socket.write(
        `${method} / HTTP/1.1\r\nhost: test\r\ncontent-type: image/jpeg\r\ncontent-length: 10000\r\nconnection: close\r\n\r\n`,
      );
      for (const [index, length] of pieces.entries())
        setTimeout(() => socket.writable && socket.write('x'.repeat(length)), index * 100);
    });
  const dribble = Array(50).fill(1);
  const [stopped, dribbled, unread, slow] = await Promise.all([
    send('POST', [5000]),
    send('POST', dribble),
    send('GET', dribble),
    send('POST', Array(16).fill(625)), // 50 kbit/s
  ]);
  expect([stopped, dribbled]).toEqual(['', '']);
  expect(unread).toContain('read');
  expect(slow).toContain('{"received":10000}');

  const crumbs = connect(Number(port), '127.0.0.1').on('error', () => {});
  let answer = '';
  const end = new Promise((resolve) => crumbs.on('data', (data) => (answer += data)).on('close', resolve));
  const head = 'POST / HTTP/1.1\r\nhost: test\r\ncontent-type: image/jpeg\r\ntransfer-encoding: chunked\r\n\r\n';
  crumbs.write(`${head}${'1\r\nx\r\n'.repeat(2000)}0\r\n\r\n`);
  await end;
  expect(answer).toBe('');
  await server.close();
});
