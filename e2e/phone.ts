import { Socket } from 'node:dgram';
import type { BrowserContext, Page } from 'playwright-core';
import { expect } from 'vitest';
import { openApp, signIn } from './browser';

/** A phone that is spoken and filmed with, signed in when a name is given; what its calls bring can be looked into. */
export async function openPhone(name?: string, options: Parameters<typeof openApp>[1] = {}) {
  const app = await openApp(undefined, { permissions: ['camera', 'microphone'], ...options });
  await followConnections(app.context);
  await app.page.reload();
  if (name) await signIn(app.page, `${name}@example.org`);
  return app;
}

const followConnections = (context: BrowserContext) =>
  context.addInitScript(() => {
    const connections: RTCPeerConnection[] = [];
    const Original = RTCPeerConnection;
    Object.assign(globalThis, {
      connections,
      RTCPeerConnection: class extends Original {
        constructor(...given: ConstructorParameters<typeof Original>) {
          super(...given);
          connections.push(this);
        }
      },
    });
  });

/** How many connections for sound and pictures the page has made so far. */
export const connectionsOf = (page: Page): Promise<number> =>
  page.evaluate(() => (globalThis as unknown as { connections: RTCPeerConnection[] }).connections.length);

/** Whether sound and moving pictures of the others come in just now. */
const receives = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = globalThis as unknown as { connections: RTCPeerConnection[] };
    const received = async () => {
      let [sound, pictures] = [0, 0];
      for (const connection of connections)
        for (const report of (await connection.getStats()).values()) {
          if (report.type !== 'inbound-rtp') continue;
          if (report.kind === 'audio') sound += report.totalAudioEnergy;
          else pictures += report.framesDecoded;
        }
      return { sound, pictures };
    };
    const before = await received();
    await new Promise((resolve) => setTimeout(resolve, 2000));
    const after = await received();
    return { sound: after.sound > before.sound, pictures: after.pictures > before.pictures };
  });

export const expectToReceive = (page: Page, what: { sound?: boolean; pictures?: boolean }): Promise<void> =>
  expect.poll(() => receives(page), { timeout: 30_000 }).toMatchObject(what);

/** Nothing of the sound and pictures gets through any more, nor of what the page says to the server. */
export async function cutNetwork(context: BrowserContext) {
  const { send, emit } = Socket.prototype;
  Object.assign(Socket.prototype, {
    send() {},
    emit(this: Socket, event: string, ...more: unknown[]) {
      return event !== 'message' && Reflect.apply(emit, this, [event, ...more]);
    },
  });
  await context.setOffline(true);
  return async () => {
    Object.assign(Socket.prototype, { send, emit });
    await context.setOffline(false);
  };
}
