/*
 * Uploads a single-coloured GIF of 4000 by 4000 pixels, fetches it in four widths and compares
 * this process's resident memory before and after.
 */
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { startTestServer } from './testServer';

const { address, signIn } = await startTestServer();

test('a large picture in a few bytes leaves no memory taken', async () => {
  const plain = sharp({ create: { width: 4000, height: 4000, channels: 3, background: '#c33' } });
  const form = new FormData();
  form.append('photo', new File([await plain.gif().toBuffer()], 'photo.gif'));
  const { data } = await (await signIn('ibo')).post('/profile/upload_photo.php', form);
  const before = process.memoryUsage().rss;
  for (const width of [160, 320, 640, 960]) {
    const small = await fetch(`${address}/uploads/small/${width}/${data.profile_photo.split('/uploads/')[1]}`);
    expect(small.headers.get('content-type')).toBe('image/webp');
  }
  // At three bytes a pixel the picture takes 48,000,000 bytes unpacked; the limit is 104,857,600,
  // so three kept copies would exceed it.
  expect(process.memoryUsage().rss - before).toBeLessThan(100 * 2 ** 20);
});
