import { type App, rowPlaces, takeApp } from '../../e2e/anyScreen';
import type { Bench } from './bench';
import { appPort, tokenOf } from './machine';
import { newPhone, slowPage, tapUntil } from './phones';
import { quickest, slowRounds, within } from './rounds';
import { slowNetwork } from './slowNetwork';

declare const app: App;
/** Any but the first, with all that it waits for but a film. */
const anyPage = 'main ~ main:not(:has(:not([class*=film_]) > [class*=waiting] [role=progressbar])) h1';

/**
 * Each place of the menu, opened twice after a start with everything that the app fetches by itself, and once what rows and
 * notices lead to. Four phones share them, each on a slow network of its own: nearly all the time they wait for that.
 */
export async function measureScreens({ browser, token, add }: Bench) {
  const [first, second] = [new Map<string, number[]>(), new Map<string, number[]>()];
  const start = async (token: string) => {
    const network = await slowNetwork(appPort);
    const page = await slowPage(await newPhone(browser, token));
    await page.goto(network.url);
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    await page.waitForTimeout(5000); // the home is at rest
    await page.evaluate(takeApp);
    network.slow = true;
    /** Taps on what has the id `place`, and goes back to the home. */
    const measure = async (times: Map<string, number[]>, name: string) => {
      await page.waitForTimeout(1000); // the home reads again what it shows
      times.set(name, [...(times.get(name) ?? []), await tapUntil(page, '#place', anyPage)]);
      await page.waitForTimeout(2000); // all that it reads is here
      while (network.isBusy()) await page.waitForTimeout(500); // and all of its films and files
      await page.evaluate(() => app.navigator.keep(1));
      await page.locator('main').nth(1).waitFor({ state: 'detached' });
    };
    const end = async () => {
      await page.context().close();
      network.close();
    };
    return { page, measure, end };
  };

  const openMenuPlaces = async (share: number) => {
    const { page, measure, end } = await start(token);
    const openMenu = () => page.locator('main header button').first().click();
    // All but the home itself and what opens outside the app.
    const places = page.locator('dialog nav button:not(:has(svg + span + svg))');
    await openMenu();
    await places.first().waitFor();
    const names = await places.allInnerTexts();
    await page.goBack();
    for (let place = 1 + share; place < names.length; place += 3)
      for (const times of [first, second]) {
        await openMenu();
        await places.nth(place).evaluate((button) => (button.id = 'place'));
        await measure(times, names[place] as string);
      }
    await end();
  };
  const openRowPlaces = async () => {
    const { page, measure, end } = await start(await tokenOf('leader'));
    for (const [screen, props] of rowPlaces) {
      await page.evaluate(
        ([screen, props]) => {
          const row = document.getElementById('place') ?? document.body.appendChild(document.createElement('button'));
          row.id = 'place';
          row.onclick = () => void app.navigator.push(screen as 'account/NotFoundPage', props);
        },
        [screen, props] as const,
      );
      await measure(first, screen);
    }
    await end();
  };
  for (let round = 0; round < slowRounds; round++)
    await Promise.all([openMenuPlaces(0), openMenuPlaces(1), openMenuPlaces(2), openRowPlaces()]);
  const slowest = (times: Map<string, number[]>) => Math.max(...[...times.values()].map(quickest));
  const what = `First opening of the slowest of ${first.size} screens, at 400 kbit/s and 400 ms`;
  add(what, ...within(slowest(first), 1500));
  add('The slowest place of the menu when it was open before', ...within(slowest(second), 300));
}
