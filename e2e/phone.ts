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

interface Received {
  sound?: boolean;
  pictures?: boolean;
}

/** Whether sound and moving pictures of the others come in just now; known as soon as all that are expected do. */
const receives = (page: Page, what: Received) =>
  page.evaluate(async (what) => {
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
    for (let look = 1; ; look++) {
      await new Promise((resolve) => setTimeout(resolve, 200));
      const now = await received();
      const comes = { sound: now.sound > before.sound, pictures: now.pictures > before.pictures };
      const isAll = (Object.keys(what) as (keyof Received)[]).every((kind) => what[kind] && comes[kind]);
      if (isAll || look === 10) return comes;
    }
  }, what);

export const expectToReceive = (page: Page, what: Received): Promise<void> =>
  expect.poll(() => receives(page, what)).toMatchObject(what);

/** Nothing of the sound and pictures gets through any more; returns how to end that. */
export function cutMedia() {
  const { send, emit } = Socket.prototype;
  Object.assign(Socket.prototype, {
    send() {},
    emit(this: Socket, event: string, ...more: unknown[]) {
      return event !== 'message' && Reflect.apply(emit, this, [event, ...more]);
    },
  });
  return () => void Object.assign(Socket.prototype, { send, emit });
}

/** Nor of what the page says to the server. */
export async function cutNetwork(context: BrowserContext) {
  const heal = cutMedia();
  await context.setOffline(true);
  return async () => {
    heal();
    await context.setOffline(false);
  };
}
