/*
 * Builds a group of 60 grainy photos through the API, then opens it from the chat list on a slowed
 * phone and network. Each round has a fresh context, so nothing is cached from the one before. The
 * time ends when the photos in view are there; the bytes are counted for three seconds more.
 */
import sharp from 'sharp';
import type { Bench } from './bench';
import { appUrl, call } from './machine';
import { newPhone, slowDown, slowPage } from './phones';
import { quickest, slowRounds } from './rounds';

/** A group in which this member has sent 60 photos, as large as the app sends them. */
async function sendPhotos(token: string) {
  const { members } = await call(token, 'messenger/members.php');
  const { group } = await call(token, 'messenger/groups.php', {
    action: 'create',
    title: 'Photos',
    member_ids: [members[0].id],
  });
  const [width, height] = [1200, 1600];
  // Drawings are smooth; a camera's pictures are not.
  const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const;
  // Made at 600 × 800 and doubled, so that a grain covers about two pixels each way; as PNG it
  // carries its own size into `composite`.
  const grain = await sharp({
    create: { width: width / 2, height: height / 2, channels: 3, background: '#888', noise },
  })
    .resize(width, height)
    .png()
    .toBuffer();
  const photos = await Promise.all(
    ['car', 'event', 'family', 'farm', 'house'].map((name) =>
      sharp(`server/home/pictures/${name}.webp`)
        .resize(width, height)
        .composite([{ input: grain, blend: 'soft-light' }])
        .jpeg({ quality: 75 })
        .toBuffer(),
    ),
  );
  // Five pictures serve for 60 messages, twelve times each: at count 7 the picture with index 2 is
  // sent again.
  for (let count = 0; count < 60; count++) {
    const form = new FormData();
    form.set('media_type', 'image');
    form.set('media', new Blob([new Uint8Array(photos[count % photos.length] as Buffer)]), 'photo.jpg');
    // The upload comes first: the message refers to the path that it returns.
    const { path } = await call(token, 'messenger/media.php', form);
    await call(token, 'messenger/msgs.php', { action: 'send', room_id: group.id, type: 'image', media_path: path });
  }
}

/** From the tap on that group until all photos in view are there, and what it has cost by then. */
export async function measurePhotos({ browser, token, add }: Bench) {
  await sendPhotos(token);
  const times: number[] = [];
  const weights: number[] = [];
  let inView = 0;
  for (let round = 0; round < slowRounds; round++) {
    // Without a worker, whose requests neither the slowed network nor the byte count of this page
    // would cover.
    const context = await newPhone(browser, token, { serviceWorkers: 'block' });
    const page = await slowPage(context);
    await page.goto(appUrl);
    await page.locator('main [class*=chat_]').click();
    const group = page.locator('button:has(time)', { hasText: 'Photos' });
    await group.waitFor();
    await page.waitForTimeout(5000); // the list is at rest
    // Slowed only now, so that the start and the list arrive quickly and stay out of the
    // measurement.
    await slowDown(page);
    let bytes = 0;
    const devTools = await context.newCDPSession(page);
    await devTools.send('Network.enable');
    devTools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
    const tapped = Date.now();
    await group.click();
    const seen = await page.waitForFunction(() => {
      const list = document.querySelector('[role=log]')?.getBoundingClientRect();
      // A tile that overlaps the list only in part counts, too: with the list from 100 to 700, one
      // from 650 to 900 is in view.
      const tiles = [...document.querySelectorAll('[role=log] [class*=tile_]')].filter((tile) => {
        const { top, bottom } = tile.getBoundingClientRect();
        return list && bottom > list.top && top < list.bottom;
      });
      // `naturalWidth` is 0 until the browser knows the image's size; an image whose address lacks
      // `media.php` doesn't count.
      const isThere = (tile: Element) =>
        [...tile.querySelectorAll('img')].some((photo) => photo.src.includes('media.php') && photo.naturalWidth > 0);
      // `every` is true for no tiles at all; the length, 0, then keeps the wait going.
      return tiles.every(isThere) && tiles.length;
    });
    times.push(Date.now() - tapped);
    inView = Number(await seen.jsonValue());
    await page.waitForTimeout(3000);
    weights.push(bytes / 1000);
    await context.close();
  }
  const [time, weight] = [quickest(times), Math.max(...weights)];
  add(
    `The ${inView} photos in view of a group that has 60, at 400 kbit/s and 400 ms`,
    `${time.toFixed(0)} ms, ${weight.toFixed(0)} kB`,
    '3,000 ms, 300 kB',
    time <= 3000 && weight <= 300,
  );
}
