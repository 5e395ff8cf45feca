import type { FastifyInstance } from 'fastify';

/**
 * Ends requests that stop arriving halfway: each would hold a connection for good. However large it is, what a slow
 * phone really sends gets through, pauses included: a twelfth of 50 kbit/s is enough.
 */
export function cutHalfSent(server: FastifyInstance, seconds = 60): void {
  server.addHook('onRequest', (request, _reply, next) => {
    const { raw } = request;
    if (raw.headers['transfer-encoding'] || Number(raw.headers['content-length'])) {
      let before = raw.socket.bytesRead;
      const timer = setInterval(() => {
        if (raw.socket.bytesRead - before < seconds * 500) raw.socket.destroy();
        before = raw.socket.bytesRead;
      }, seconds * 1000);
      raw.once('close', () => clearInterval(timer));
      // No network cuts what is sent into pieces of some bytes, each of which takes as long as a large one.
      const { push } = raw;
      let [pieces, size] = [0, 0];
      raw.push = (piece, ...more) => {
        size += piece?.length ?? 0;
        if (++pieces <= 1000 || size >= pieces * 100) return push.call(raw, piece, ...more);
        raw.socket.destroy();
        return false;
      };
    }
    next();
  });
}
