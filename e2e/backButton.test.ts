import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { takeApp } from './anyScreen';
import { rememberNudges, signIn, theServer } from './browser';

declare const chrome: { tabs: { goBack(): Promise<void> } };

/**
 * A phone with its own back button. That skips what a page has put into the history without a tap, which a script's steps
 * back don't; nor do they press it. So nothing here may look at the page in a way that counts as a tap.
 */
async function openWithButton(ignoreDefaultArgs: string[] = []) {
  const folder = await mkdtemp(join(tmpdir(), 'button-'));
  const button = { manifest_version: 3, name: 'Back', version: '1', background: { service_worker: 'back.js' } };
  await writeFile(join(folder, 'manifest.json'), JSON.stringify(button));
  await writeFile(join(folder, 'back.js'), '');
  const context = await chromium.launchPersistentContext(join(folder, 'phone'), {
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
    viewport: { width: 360, height: 740 },
    ignoreDefaultArgs: ['--disable-extensions', ...ignoreDefaultArgs],
    args: [`--load-extension=${folder}`],
  });
  onTestFinished(async () => {
    await context.close();
    await rm(folder, { recursive: true, force: true });
  });
  await context.addInitScript(rememberNudges);
  const worker = context.serviceWorkers()[0] ?? (await context.waitForEvent('serviceworker'));
  const page = await context.newPage();
  const tools = await context.newCDPSession(page);
  const look = async (expression: string) =>
    (await tools.send('Runtime.evaluate', { expression, awaitPromise: true })).result.value;
  /** The name of the page or question that is there then. A press while the browser is still led forward would be lost. */
  const there = `window.app?.navigator?.isMoving ? 'on its way' : document.querySelector('dialog')?.ariaLabel ?? document.title`;
  const finds = (expected: string) => expect.poll(() => look(there)).toBe(expected);
  return {
    page,
    async back(expected: string) {
      await worker.evaluate(() => chrome.tabs.goBack());
      await finds(expected);
    },
    /** Newer phones close a question with it as Escape does. */
    async close(expected: string) {
      await page.keyboard.press('Escape');
      await finds(expected);
    },
    /** Something opens by itself over what is there. */
    async getNews() {
      await look(takeApp);
      await look(`void app.navigator.dialog('News', () => 'News')`);
      await finds('News');
    },
    /** It closes by itself, too. */
    closeNews: () => look('app.navigator.layers.at(-1).page.close()'),
  };
}

test("the phone's back button takes one step at a time, however often it is pressed without a tap between", async () => {
  const { address } = await theServer();
  const { page, back, close, getNews, closeNews } = await openWithButton();
  await page.goto(`${address}/robots.txt`); // where a step too many would lead
  await page.goto(address);
  await signIn(page, 'leader');
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ዶኩመንቶች' }).click();
  await page.getByRole('button', { name: 'First days' }).last().click();
  await page.getByRole('heading', { name: 'First days' }).waitFor();
  await back('📚 ዶኩመንቶች');
  await getNews();
  await closeNews();
  await getNews();
  await back('📚 ዶኩመንቶች');
  await back('Quorvella Pro');
  await getNews();
  await back('Quorvella Pro');

  // An answer that leads to another app, as WhatsApp: the browser doesn't tell that it has gone back meanwhile.
  await getNews();
  const away = page.waitForEvent('popup');
  await page.evaluate(`app.navigator.layers.at(-1).page.close(); void open('/robots.txt')`);
  await (await away).close();

  await page.getByRole('navigation').getByRole('button', { name: 'ፕሮስፔክቶች' }).click();
  await page.getByRole('button', { name: 'ፕሮስፔክት ጨምር' }).click();
  await page.getByRole('button', { name: 'በእጅ' }).click();
  await page.getByRole('textbox', { name: 'ሙሉ ስም' }).fill('አበበ');
  const [form, question] = ['አዲስ ፕሮስፔክት', 'ሳያስቀምጡ መውጣት ይፈልጋሉ? ለውጦቹ ይጠፋሉ።'];
  await back(question);
  await back(form);
  for (let times = 0; times < 2; times++) {
    await back(question);
    await close(form);
  }
  await back(question);
  await page.getByRole('button', { name: 'አዎ' }).click();
  await page.getByRole('heading', { name: 'ፕሮስፔክቶች' }).waitFor();
});

test('what opens by itself after the way back from another site does not lead there again', async () => {
  const { address } = await theServer();
  const { page, back, getNews, closeNews } = await openWithButton(['--disable-back-forward-cache']);
  await page.goto(address);
  await signIn(page, 'leader');
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await page.goto(address); // browsers keep only pages that have had their worker from the start
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ዶኩመንቶች' }).click();
  await page.getByRole('heading', { name: 'ዶኩመንቶች' }).waitFor();
  await back('Quorvella Pro');
  await page.goto(`${address}/robots.txt`);
  await back('Quorvella Pro');
  await getNews();
  await new Promise((resolve) => setTimeout(resolve, 500));
  await closeNews();
  await getNews();
});
