import { writeFileSync } from 'node:fs';
import sharp from 'sharp';
import { afterEach, expect, test, vi } from 'vitest';
import { madeSmall } from './pictures';
import { dataPath } from './settings';
import { smallPictureOf } from './smallPictures';
import { type Caller, startTestServer } from './testServer';

/** What happens to the reader at a question. */
const strike = vi.hoisted(() => vi.fn<(question: { width: number }) => NodeJS.Signals | 'is slow' | undefined>());
vi.mock('node:child_process', async (original) => {
  const real = await original<typeof import('node:child_process')>();
  const spawn = (...how: Parameters<typeof real.spawn>) => {
    const child = real.spawn(...how);
    const send = child.send.bind(child) as (...sent: any[]) => boolean;
    child.send = (...sent: any[]) => {
      const signal = strike(sent[0]);
      if (signal === 'is slow') return child.emit('message', { isSlow: true });
      if (signal) child.kill(signal);
      return send(...sent);
    };
    return child;
  };
  return { ...real, spawn };
});

const { signIn } = await startTestServer();
const upload = (member: Caller) => {
  const form = new FormData();
  form.set('photo', new File([new Uint8Array(photo)], 'photo.png'));
  return member.post('/profile/upload_photo.php', form);
};
const photo = await sharp({ create: { width: 400, height: 400, channels: 3, background: '#c33' } })
  .png()
  .toBuffer();
const whole = dataPath('photo.png');
writeFileSync(whole, photo);

afterEach(() => {
  vi.useRealTimers();
  strike.mockReset();
});

test.each(['SIGKILL', 'SIGSTOP'] as const)('a picture is made although its reader gets a %s', async (signal) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let isStruck = false;
  strike.mockImplementation(() => {
    if (isStruck) return undefined;
    isStruck = true;
    return signal;
  });
  const small = madeSmall(whole, { width: 160 });
  await vi.waitUntil(() => isStruck, 20_000);
  if (signal === 'SIGSTOP') vi.advanceTimersByTime(30_000);
  expect((await small).subarray(8, 12).toString()).toBe('WEBP');
});

test('while no reader lives, pictures are refused, and those that are there have small ones again later', async () => {
  const member = await signIn('ibo@example.org');
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  strike.mockReturnValue('SIGKILL');
  expect(await smallPictureOf(whole, 'aa/photo.png', 160)).toBeUndefined();
  expect(await upload(member)).toMatchObject({ status: 507, success: false });
  expect(log).toHaveBeenCalledOnce();
  log.mockRestore();

  strike.mockReset();
  vi.advanceTimersByTime(600_000);
  expect(await smallPictureOf(whole, 'aa/photo.png', 160)).toContain('photo.png.webp');
});

test('one that takes too long is refused alone', async () => {
  const member = await signIn('ibo');
  strike.mockReturnValueOnce('is slow');
  const answers = [await upload(member), await upload(member)];
  expect(answers.map(({ status }) => status)).toEqual([413, 200]);
});

test.each([
  ['whoever sends many pictures waits for everybody else', undefined, 'many many many one', 'many one many many'],
  ['strangers from many places wait for a member', 'strangers', 'a b c member', 'a member c b'],
])('%s', async (_, group, senders, order) => {
  const made: string[] = [];
  const send = async (sender: string) => {
    await madeSmall(whole, { width: 16 }, sender, sender === 'member' ? sender : group);
    made.push(sender);
  };
  await Promise.all(senders.split(' ').map(send));
  expect(made.join(' ')).toBe(order);
});
