import type { BrowserContext, Page } from 'playwright-core';
import { openApp, signIn } from './browser';

/** A phone that is spoken and filmed with, signed in when a name is given; what its calls bring can be looked into. */
export async function openPhone(name?: string) {
  const app = await openApp(undefined, { permissions: ['camera', 'microphone'] });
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

/** How much sound, and how many pictures, have come from the others. */
export const received = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = globalThis as unknown as { connections: RTCPeerConnection[] };
    let [sound, pictures] = [0, 0];
    for (const connection of connections)
      for (const report of (await connection.getStats()).values()) {
        if (report.type !== 'inbound-rtp') continue;
        if (report.kind === 'audio') sound += report.totalAudioEnergy;
        else pictures += report.framesDecoded;
      }
    return { sound, pictures };
  });
