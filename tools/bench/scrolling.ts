import type { Bench } from './bench';
import { appUrl, tokenOfTop } from './machine';
import { newPhone } from './phones';
import { rounds } from './rounds';

/**
 * What the screen shows while long lists run on after a finger has flung them. The script may miss some of these frames;
 * the list runs on. While the finger is down nothing is counted: the tools that move it wait for the script themselves.
 */
export async function measureScrolling({ browser, token, add }: Bench) {
  /** Each tap is on what a selector finds, with a text in it. */
  const measure = async (what: string, token: string, way: 1 | -1, ...taps: (readonly [string, string])[]) => {
    const context = await newPhone(browser, token, { hasTouch: true, isMobile: true });
    const page = await context.newPage();
    await page.goto(appUrl);
    // Not with locators: what they put into a page lets each touch wait for the script.
    await page.evaluate(async (taps) => {
      for (const [selector, text] of taps)
        for (let button: HTMLElement | undefined; !button; button?.click()) {
          if (performance.now() > 60_000) throw new Error(`There is no ${selector} with ${text}`);
          await new Promise((resolve) => setTimeout(resolve, 1000));
          const isMeant = ({ textContent }: HTMLElement) => new RegExp(text).test(textContent ?? '');
          button = [...document.querySelectorAll<HTMLElement>(selector)].find(isMeant);
        }
    }, taps);
    await page.waitForTimeout(6000); // the list is at rest
    const devTools = await context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: 6 });
    const frames: number[] = [];
    devTools.on('Tracing.dataCollected', ({ value }) => {
      for (const { name, ts } of value as unknown as { name: string; ts: number }[])
        if (name === 'DrawFrame') frames.push(ts / 1e6);
    });
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 180, y }] });
    const clock = () => Number(process.hrtime.bigint()) / 1e9; // the frames have the same
    const rates: number[] = [];
    for (let round = 0; round < rounds; round++) {
      const categories = 'disabled-by-default-devtools.timeline.frame';
      await devTools.send('Tracing.start', { transferMode: 'ReportEvents', categories });
      const runs: [number, number][] = [];
      for (let fling = 0; fling < 6; fling++) {
        const moves = [touch('touchStart', 400 - 200 * way)];
        for (let y = -160; y <= 200; y += 40) {
          await page.waitForTimeout(10);
          moves.push(touch('touchMove', 400 + y * way));
        }
        await Promise.all([...moves, touch('touchEnd')]);
        const lifted = clock();
        await page.waitForTimeout(400);
        runs.push([lifted, clock()]);
      }
      const ended = new Promise((resolve) => devTools.once('Tracing.tracingComplete', resolve));
      await devTools.send('Tracing.end');
      await ended;
      const seen = frames.splice(0).filter((frame) => runs.some(([from, to]) => frame >= from && frame < to));
      rates.push(seen.length / runs.reduce((sum, [from, to]) => sum + to - from, 0));
    }
    await context.close();
    const most = Math.max(...rates);
    add(what, `${most.toFixed(0)} a second`, '57 a second', most >= 57);
  };
  const members = ['main button', '^[0-9,]+\\s*IBO$'] as const;
  await measure('Frames shown while 5,000 members run by, slowed six times', await tokenOfTop(), -1, members);
  const messenger = ['main [class*=chat_]', ''] as const;
  const admin = ['button:has(time)', 'ዘነበች'] as const;
  await measure('The same in a chat of 10,000 messages', token, 1, messenger, admin);
}
