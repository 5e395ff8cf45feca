import type { Request } from 'playwright-core';
import type { Bench } from './bench';
import { appUrl, tokenOf } from './machine';
import { newPhone, startBrowser } from './phones';

const chat = 'main [class*=chat_]';

/**
 * What open pages ask for while nothing happens. In real time, since the server holds their questions by its own clock:
 * so beside the other rows, in a browser of its own, and as a member to whom nobody writes meanwhile.
 */
export async function measureSilence({ add }: Bench) {
  const browser = await startBrowser();
  const token = await tokenOf('ibo');
  const count = async (what: string, ...taps: string[]) => {
    // Without the worker, whose answers don't tell how much has travelled.
    const page = await (await newPhone(browser, token, { serviceWorkers: 'block' })).newPage();
    await page.goto(appUrl);
    await page.locator(chat).waitFor();
    for (const button of taps) await page.locator(button).first().click();
    await page.waitForTimeout(15_000); // what is fetched ahead has arrived
    const calls: ReturnType<Request['sizes']>[] = [];
    page.on('requestfinished', (request) => calls.push(request.sizes()));
    await page.waitForTimeout(300_000);
    const weight = (await Promise.all(calls)).flatMap(Object.values).reduce((sum, size) => sum + size / 1000, 0);
    return { what, calls: calls.length, weight };
  };
  for (const { what, calls, weight } of await Promise.all([
    count('Five silent minutes of an open chat', chat, 'button:has(time)'),
    count('Five silent minutes of the home'),
  ]))
    add(what, `${calls} calls, ${weight.toFixed(0)} kB`, '30 calls, 30 kB', calls <= 30 && weight <= 30);
  await browser.close();
}
