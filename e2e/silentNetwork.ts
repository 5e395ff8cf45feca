import { connect, createServer, type Socket } from 'node:net';
import { afterAll } from 'vitest';

/** The way to a server, over which connections can die without a word: nobody on either side hears of it. */
export async function silentNetwork(server: string) {
  const open = new Set<Socket>();
  /** As when the server starts anew behind another one. */
  let isAway = false;
  let silentAfter = Number.POSITIVE_INFINITY;
  const silence = () => {
    silentAfter = Number.POSITIVE_INFINITY;
    for (const socket of open) socket.unpipe().pause().removeAllListeners('data');
    open.clear();
  };
  const proxy = createServer((phone) => {
    if (isAway) return phone.once('data', () => phone.end('HTTP/1.1 502 Bad Gateway\r\ncontent-length: 0\r\n\r\n'));
    const { port, hostname } = new URL(server);
    const way = connect(Number(port), hostname);
    for (const [one, other] of [
      [phone, way],
      [way, phone],
    ] as const) {
      open.add(one);
      one.on('error', () => other.destroy());
      one.on('close', () => open.delete(one));
      one.pipe(other);
    }
    phone.on('data', (bytes) => {
      silentAfter -= bytes.length;
      if (silentAfter < 0) silence();
    });
    return undefined;
  });
  await new Promise<void>((resolve) => proxy.listen(0, '127.0.0.1', resolve));
  afterAll(() => void proxy.close());
  return {
    address: `http://127.0.0.1:${(proxy.address() as { port: number }).port}`,
    /** All connections that are open now die. */
    silence,
    /** They die as soon as so many bytes more have left the phone. */
    silenceAfter: (bytes: number) => void (silentAfter = bytes),
    setAway(away: boolean) {
      isAway = away;
      if (away) for (const socket of open) socket.destroy();
    },
  };
}
