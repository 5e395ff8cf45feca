import { connect, createServer, type Socket } from 'node:net';

/**
 * The way to a server at 400 kbit/s and 400 ms a round trip, for the page and its worker alike: the browser's own
 * emulation leaves the worker's requests quick. It is slow from when it is told.
 */
export async function slowNetwork(port: number) {
  const freeAt = { up: 0, down: 0 };
  const network = { slow: false, url: '', isBusy: () => freeAt.down > performance.now(), close: () => {} };
  const sockets = new Set<Socket>();
  const carry = (from: Socket, to: Socket, way: 'up' | 'down') => {
    let arrivesAt = 0;
    /** In the order in which it was sent. */
    const later = (work: () => void) => setTimeout(work, arrivesAt - performance.now());
    from.on('data', (data) => {
      for (let start = 0; start < data.length; start += 4000) {
        const part = data.subarray(start, start + 4000);
        const now = performance.now();
        if (network.slow) freeAt[way] = Math.max(freeAt[way], now) + part.length / 50;
        arrivesAt = Math.max(arrivesAt, network.slow ? freeAt[way] + 200 : now);
        later(() => to.write(part));
      }
    });
    from.on('error', () => {});
    from.on('close', () => later(() => to.end()));
    sockets.add(from);
  };
  const server = createServer((phone) => {
    const way = connect(port, '127.0.0.1');
    carry(phone, way, 'up');
    carry(way, phone, 'down');
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  network.url = `http://127.0.0.1:${(server.address() as { port: number }).port}`;
  network.close = () => {
    server.close();
    for (const socket of sockets) socket.destroy();
  };
  return network;
}
