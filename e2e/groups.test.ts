/*
 * Two browsers share one server: the owner makes a group and a link to it, and then a visitor
 * opens that link, signs in, joins and leaves. The link is all that passes from the first half to
 * the second, so the group has to exist before the visitor begins.
 */
import { expect, test } from 'vitest';
import { openApp, signIn } from './browser';

test('the link of a group leads a stranger through the sign-in to it, and whoever leaves is back at their chats', async () => {
  const owner = await openApp('ibo');
  await owner.page.getByLabel('መልእክቶች').click();
  await owner.page.getByLabel('አዲስ ቻት').click();
  await owner.page.getByText('አዲስ ግሩፕ').click();
  await owner.page.getByRole('heading', { name: 'አባላትን ይምረጡ' }).waitFor();
  // Not the chat with her, on the page below.
  await owner.page.locator('main').last().getByRole('button', { name: 'Chaltu Bekele', pressed: false }).click();
  await owner.page.getByText('ቀጣይ').click();
  await owner.page.getByLabel('የግሩፑ ስም').waitFor();
  await owner.page.goBack();
  // Finding the button with pressed: true proves that the choice outlived the step back from the
  // naming page.
  await owner.page.getByRole('button', { name: 'Chaltu Bekele', pressed: true }).click();
  await owner.page.getByText('ቀጣይ').click();
  await owner.page.getByLabel('የግሩፑ ስም').fill('የአዳማ ቡድን');
  await owner.page.getByText('ፍጠር').click();
  await owner.page.getByLabel('ስለ ግሩፑ').click();
  await owner.page.getByText('ሊንክ ፍጠር').click();
  // The text on the page holds join-group?c= and then the code. Replacing that part gives the same
  // address with g/ before the code, and this is what the visitor opens.
  const link = (await owner.page.getByText('/join-group?c=').innerText()).replace('join-group?c=', 'g/');

  const { page, problems } = await openApp();
  await page.goto(link);
  await signIn(page, 'trainee');
  await page.getByRole('button', { name: 'ተቀላቀል' }).click();
  await page.locator('header', { hasText: 'የአዳማ ቡድን' }).getByLabel('ስለ ግሩፑ').click();
  await page.getByText('ከግሩፑ ውጣ').click();
  await page.getByRole('dialog').getByRole('button', { name: 'ከግሩፑ ውጣ' }).click();
  await page.getByLabel('የተቀመጡ መልእክቶች').waitFor();
  await page.getByText('ንስር ቡድን').waitFor();
  expect(await page.getByText('የአዳማ ቡድን').count()).toBe(0);
  // The question for news that the chat had open ended with the membership.
  expect(problems.filter((problem) => !problem.includes('404'))).toEqual([]);
});
