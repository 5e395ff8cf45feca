import { build, type Rolldown } from 'vite';
import { expect, test } from 'vitest';
import { mayEnter, mediaAccess, removeFromMedia, setMediaRights } from '../server/calls/media';
import type { MediaRights } from '../server/calls/mediaServer';
import { nobody } from '../server/core/http';
import { theServer } from './browser';
import type { Media } from './mediaPage';
import { connectionsOf, cutMedia, cutNetwork, expectToReceive, openPhone } from './phone';

declare const media: Media;

const rights = new Map<string, MediaRights>();
mayEnter('test', async (_db, _id, identity) => rights.get(identity));

/** The page that stands beside this file, as one script. */
async function buildPage() {
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    define: { 'process.env.NODE_ENV': '"production"' },
    oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
    build: { write: false, minify: false, lib: { entry: 'e2e/mediaPage.tsx', formats: ['iife'], name: 'page' } },
  })) as Rolldown.RolldownOutput[];
  return (built as Rolldown.RolldownOutput).output[0].code;
}
let script: ReturnType<typeof buildPage> | undefined;

/** Somebody who comes into the room with microphone and camera on. */
async function enter(identity: string, room = 'test:1') {
  rights.set(identity, { publish: true });
  const { page, address, context } = await openPhone(undefined, { bypassCSP: true, ownBrowser: true });
  await page.addScriptTag({ content: await (script ??= buildPage()) });
  const caller = { db: (await theServer()).database, me: nobody, site: address, tokenHash: undefined };
  const access = await mediaAccess(caller, { room, identity, name: identity, rights: { publish: true } });
  await page.evaluate(async ({ url, token }) => {
    await media.room.connect(url, token, 'live');
    await media.room.setMicrophone(true);
    await media.room.setCamera(true);
  }, access);
  return { page, context, access };
}

const everything = { sound: true, pictures: true };
const soundOnly = { sound: true, pictures: false };
const nothing = { sound: false, pictures: false };

test('two see and hear each other, also again after a break of the network', async () => {
  const [one, other] = await Promise.all([enter('u1'), enter('u2')]);
  const expectBoth = (what: typeof nothing) => Promise.all([one, other].map(({ page }) => expectToReceive(page, what)));
  await expectBoth(everything);
  await other.page.evaluate(() => media.room.setSoundOnly(true));
  await expectToReceive(other.page, soundOnly);
  await other.page.evaluate(() => media.room.setSoundOnly(false));

  // A call makes the room silent, and what it has switched off stays off until the member speaks again.
  const { page } = one;
  await page.evaluate(() => {
    Object.assign(media, { call: new media.MediaRoom() }).call.goBeforeOthers();
  });
  await expectBoth(nothing);
  await page.evaluate(() => (media as unknown as { call: typeof media.room }).call.disconnect());
  await expectToReceive(page, everything);
  const isMuted = () => page.evaluate(() => media.room.mutedByCall);
  expect(await isMuted()).toBe(true);
  await page.evaluate(() => Promise.all([media.room.setMicrophone(true), media.room.setCamera(true)]));
  expect(await isMuted()).toBe(false);

  const heal = await cutNetwork(one.context);
  await new Promise((resolve) => setTimeout(resolve, 18_000));
  await expectBoth(nothing);
  await heal();
  await expectBoth(everything);
  for (const { page } of [one, other]) expect(await page.evaluate(() => media.told)).toEqual([]);
  for (const { context } of [one, other]) await context.close();
});

test('who has lost the word is not heard, whatever their phone does; who was removed stays outside', async () => {
  const [one, other] = await Promise.all([enter('u1', 'test:2'), enter('u2', 'test:2')]);
  await expectToReceive(other.page, everything);
  const take = async (publish: boolean) => {
    rights.set('u1', { publish });
    await setMediaRights('test:2', 'u1', { publish });
  };
  const speak = () => one.page.evaluate(() => media.works(media.room.setMicrophone(true)));
  await take(false);
  await expectToReceive(other.page, nothing);
  expect(await speak()).toBe(false);
  await take(true);
  const before = await connectionsOf(one.page);
  expect(await speak()).toBe(true);
  await expectToReceive(other.page, soundOnly);
  expect(await connectionsOf(one.page)).toBe(before); // at once, and not after a break

  // The first token still says that they may speak.
  await take(false);
  const again = await one.page.evaluate(async ({ url, token }) => {
    const room = new media.MediaRoom();
    await room.connect(url, token, 'call');
    return { speaks: await media.works(room.setMicrophone(true)), told: media.told };
  }, one.access);
  expect(again).toEqual({ speaks: false, told: ['elsewhere'] });
  await expectToReceive(other.page, nothing);

  rights.delete('u2');
  await removeFromMedia('test:2', 'u2');
  await expect.poll(() => other.page.evaluate(() => media.told)).toEqual(['removed']);
  const comesBack = other.page.evaluate(
    ({ url, token }) => media.works(new media.MediaRoom().connect(url, token, 'call')),
    other.access,
  );
  expect(await comesBack).toBe(false);

  // Who hangs up while the phone still asks about the microphone is not listened to.
  await take(true);
  const late = await one.page.evaluate(async ({ url, token }) => {
    const room = new media.MediaRoom();
    await room.connect(url, token, 'call');
    const devices = navigator.mediaDevices;
    const getUserMedia = devices.getUserMedia.bind(devices);
    const got: MediaStreamTrack[] = [];
    devices.getUserMedia = async (wanted) => {
      await new Promise((resolve) => setTimeout(resolve, 500));
      const stream = await getUserMedia(wanted);
      got.push(...stream.getTracks());
      return stream;
    };
    room.setMicrophone(true).catch(() => {});
    room.disconnect();
    await new Promise((resolve) => setTimeout(resolve, 3000)); // the client itself would let go of it after fifteen
    return got.map(({ readyState }) => readyState);
  }, one.access);
  expect(late).toEqual(['ended']);
});

test('a room that ends while somebody is still on the way in says so, as to everybody there', async () => {
  const { page, access } = await enter('u1', 'test:3');
  const heal = cutMedia();
  const comesAgain = page.evaluate(({ url, token }) => {
    const room = new media.MediaRoom({ onEnd: (why) => media.told.push(why) });
    return media.works(room.connect(url, token, 'call'));
  }, access);
  const told = () => page.evaluate(() => media.told);
  await expect.poll(told).toEqual(['elsewhere']); // the server knows the new one
  await removeFromMedia('test:3', 'u1');
  expect(await comesAgain).toBe(true);
  expect(await told()).toEqual(['elsewhere', 'removed']);
  heal();
});
