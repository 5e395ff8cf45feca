import type { Socket } from 'node:net';
import type { FastifyInstance } from 'fastify';

/** So many questions may wait on a connection behind the one that is being answered. */
const mostWaiting = 20;

/**
 * A connection's next question is looked at when the answer before it has gone out: else somebody who asks and asks, and
 * reads nothing, fills the memory with answers. Browsers and web servers in front wait for each answer by themselves.
 */
export function answerInTurn(server: FastifyInstance): void {
  const waiting = new WeakMap<Socket, (() => void)[]>();
  server.addHook('onRequest', ({ raw: { socket } }, reply, next) => {
    reply.raw.setMaxListeners(30); // each function that hands the reply on waits for its end
    const others = waiting.get(socket);
    if (others && others.length >= mostWaiting) return void socket.destroy();
    reply.raw.once('close', () => {
      const following = waiting.get(socket)?.shift();
      if (!following) waiting.delete(socket);
      else if (!socket.destroyed) following();
    });
    if (others) others.push(next);
    else {
      waiting.set(socket, []);
      next();
    }
  });
}

/** So many calls of one phone are worked on at a time, over however many connections they come. */
const mostAtWork = 8;
const phones = new Map<string, { atWork: number; waiting: (() => void)[] }>();

/** Does work for a phone, known by its token, when it is its turn: one that asks a thousand times holds up only itself. */
export async function inTurn<Result>(
  token: Buffer | undefined,
  work: () => Promise<Result>,
  most = mostAtWork,
): Promise<Result> {
  if (!token) return work();
  const key = token.toString('hex');
  const phone = phones.get(key) ?? { atWork: 0, waiting: [] };
  phones.set(key, phone);
  if (phone.atWork < most) phone.atWork++;
  else await new Promise<void>((go) => phone.waiting.push(go));
  try {
    return await work();
  } finally {
    const next = phone.waiting.shift();
    // Not at once: the embedded database works in this process, which has to read others' questions in between.
    if (next) setImmediate(next);
    else if (!--phone.atWork) phones.delete(key);
  }
}
