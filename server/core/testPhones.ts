import { createECDH, randomBytes } from 'node:crypto';
import { createServer } from 'node:http';
import { createRequire } from 'node:module';
import type { AddressInfo } from 'node:net';
import { buffer } from 'node:stream/consumers';
import { afterAll } from 'vitest';
import type { Row } from './database';
import { settings } from './settings';

const ece = createRequire(import.meta.url)('http_ece');

/** A push service of the test's own, and phones that subscribe to it and read what they are sent. */
export async function startPushService() {
  const received: { phone: string; headers: Row; body: Buffer }[] = [];
  /** The paths of phones that are gone. */
  const gone = new Set<string>();
  const service = createServer(async (request, response) => {
    const phone = request.url as string;
    received.push({ phone, headers: request.headers, body: await buffer(request) });
    response.writeHead(gone.has(phone) ? 410 : 201).end();
  });
  await new Promise<void>((done) => service.listen(0, '127.0.0.1', done));
  afterAll(() => service.close());
  settings.pushToLocal = true;
  const { port } = service.address() as AddressInfo;

  const phone = (path: string) => {
    const keys = createECDH('prime256v1');
    const p256dh = keys.generateKeys('base64url');
    const auth = randomBytes(16).toString('base64url');
    const decrypt = (body: Buffer) =>
      JSON.parse(ece.decrypt(body, { version: 'aes128gcm', privateKey: keys, authSecret: auth }).toString());
    return {
      token: JSON.stringify({
        endpoint: `http://127.0.0.1:${port}${path}`,
        expirationTime: null,
        keys: { p256dh, auth },
      }),
      read: (): Row[] => received.filter((message) => message.phone === path).map(({ body }) => decrypt(body)),
    };
  };
  return { received, gone, port, phone };
}
