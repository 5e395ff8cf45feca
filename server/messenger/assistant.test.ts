import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { json } from 'node:stream/consumers';
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { settings } from '../core/settings';
import { startTestServer } from '../core/testServer';

const { signIn } = await startTestServer();
const leader = await signIn('leader@example.org');
const ask = (body: Row) => leader.post('/messenger/ai.php', body);

test('without a model nothing is rewritten, and replies in the asked language fit what was said', async () => {
  expect(await ask({ action: 'improve', text: 'ሰላም', style: 'warmer', lang: 'en' })).toMatchObject({
    ...{ status: 422, success: false, message: expect.stringContaining('no AI') },
  });
  expect((await ask({ action: 'translate', text: 'ሰላም', to: 'en', lang: 'am' })).status).toBe(422);
  for (const [text, lang, first] of [
    ['እንኳን ደስ አለዎት! 🎉', 'am', 'በጣም አመሰግናለሁ! 🙏'],
    ['Boru walga’ii qabna', 'om', 'Tole, nan argama 👍'],
    ['ገዛ ዲኹም?', 'ti', 'እወ 👍'],
    ['Done', 'en', 'Okay 👍'],
  ])
    expect(await ask({ action: 'replies', text, lang })).toMatchObject({ is_ai: false, replies: [first, /./, /./] });
});

test('a model writes in the language that was asked for, and its silence is no empty text', async () => {
  let content = '{"text": " Hello "}';
  const asked: Row[] = [];
  const model = createServer(async (request, response) => {
    asked.push((await json(request)) as Row);
    response.end(JSON.stringify({ choices: [{ message: { content } }] }));
  });
  await new Promise<void>((done) => model.listen(0, '127.0.0.1', done));
  Object.assign(settings, { aiUrl: `http://127.0.0.1:${(model.address() as AddressInfo).port}`, aiKey: 'key' });
  const translate = () => ask({ action: 'translate', text: 'ሰላም', to: 'en', lang: 'am' });
  expect(await translate()).toMatchObject({ text: 'Hello', is_ai: true });
  expect(asked[0]?.messages).toMatchObject([{ content: expect.stringContaining('English') }, { content: 'ሰላም' }]);
  content = '{"text": ""}';
  expect((await translate()).status).toBe(422);
  Object.assign(settings, { aiUrl: '', aiKey: '' });
  model.close();
});
