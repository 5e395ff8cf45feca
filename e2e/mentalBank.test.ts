import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { openApp } from './browser';

/** How wide and high what the pen has drawn is in a picture. */
async function inkOf(picture: Buffer) {
  const { data, info } = await sharp(picture).removeAlpha().raw().toBuffer({ resolveWithObject: true });
  const ink = { left: info.width, right: 0, top: info.height, bottom: 0 };
  for (let at = 0; at < data.length; at += 3) {
    if (data.readUIntBE(at, 3) !== 0x0f172a) continue;
    const [x, y] = [(at / 3) % info.width, Math.floor(at / 3 / info.width)];
    ink.left = Math.min(ink.left, x);
    ink.right = Math.max(ink.right, x);
    ink.top = Math.min(ink.top, y);
    ink.bottom = Math.max(ink.bottom, y);
  }
  return { width: ink.right - ink.left, height: ink.bottom - ink.top };
}

test('a covenant signed with the finger is a picture with name and signature, and the day closes for good', async () => {
  const { page, address, problems } = await openApp('trainee');
  const open = () => page.goto(`${address}/mental-bank`);
  await open();
  const top = page.locator('main').last();
  await top.getByRole('button', { name: 'ወደ ውል ማዋቀሪያ ሂድ' }).click();
  await top.getByLabel('ያለፈው ዓመት').fill('200000');
  await top.getByLabel('ለመጭው አንድ ዓመት').fill('500000');
  for (const place of [1, 2, 3, 4, 5, 6, 7]) await top.getByLabel(`ተግባር ${place} እዚህ`).fill(`ስራ ${place}`);
  await top.getByRole('button', { name: 'ወደ ውላችን እንሂድ' }).click();
  const download = async () => {
    const file = page.waitForEvent('download');
    await top.getByRole('button', { name: 'ውሉን አውርድ' }).click();
    return readFile(await (await file).path());
  };
  const board = top.getByLabel('እባክዎን ከታች ባለው ነጭ ሰሌዳ');
  await board.scrollIntoViewIfNeeded();
  const { x = 0, y = 0 } = (await board.boundingBox()) ?? {};
  await page.mouse.move(x + 20, y + 10);
  await page.mouse.down();
  await page.mouse.move(x + 120, y + 130, { steps: 5 });
  await page.mouse.move(x + 260, y + 10, { steps: 5 });
  await page.mouse.up();
  const nameless = await download();
  await page.getByText('✓ ውሉ ወርዷል!').waitFor();
  // All of it, though the board is higher than its box there.
  const { width, height } = await inkOf(nameless);
  expect(width / height).toBeCloseTo(240 / 120, 1);
  await top.getByLabel('የተዋዋዩ ሙሉ ስም').fill('ጫልቱ በቀለ');
  expect((await download()).equals(nameless)).toBe(false);

  await top.getByText('የቃልኪዳኑን ውል በፈቃደኝነት ተቀብያለሁ።').click();
  await top.getByRole('button', { name: 'የቅዱስ ቃልኪዳን ውሉን አጽድቅ' }).click();
  await top.getByRole('button', { name: 'ቀጥል ወደ ምሽት' }).click();
  const goal = top.locator('textarea:focus'); // it was missing
  await goal.waitFor();
  const isCut = page.getByText('ከፍተኛው 2000 ፊደል');
  await page.keyboard.insertText(`${'ሀ'.repeat(2000)} `); // nobody misses the blank
  expect(await isCut.count()).toBe(0);
  await page.keyboard.insertText('ሀሁ');
  await isCut.waitFor();
  await goal.fill('ሁለት ሰዎችን መጋበዝ');
  await top.getByLabel('ሰዓት፦ ስራ 2').fill('3');
  await open(); // what was typed outlives it
  await top.getByText('2,400').first().waitFor();
  await top.getByRole('button', { name: 'ቀጥል ወደ ምሽት' }).click();
  await top.getByLabel('አፈርሜሽን 1').fill('እችላለሁ');
  await top.getByRole('button', { name: 'የዛሬውን ቀን በተሳካ ሁኔታ አጠናቅቅ' }).click();
  await top.getByText('🔒 የዕለቱ ሙሉ ሴሽን ተቆልፏል').waitFor();
  await open();
  await top.getByText('🔒 የዕለቱ የሒሳብ መዝገብ ሴሽን ተቆልፏል').waitFor();
  expect(await top.getByLabel('ሰዓት፦ ስራ 2').isEditable()).toBe(false);
  expect(problems).toEqual([]);
});
