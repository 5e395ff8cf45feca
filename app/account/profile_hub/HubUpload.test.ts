/*
 * Sends a recording to a running test server twice, the second time with an answer that reports
 * success but names no file. `put` stands for whatever would take the new address, so counting its
 * calls shows whether an upload was taken as done.
 */
import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { FileUpload } from '../../core/FileUpload';
import { Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { hubFile, hubPath } from './HubUpload';
import { fetchProfileHub } from './profileHub';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

test('a file that the server has not kept is no new recording, and the old one stays', async () => {
  await login('ibo@example.org', 'demo1234');
  const put = vi.fn();
  const voice = hubFile('audio', put, { as_voice_intro: '1' });
  const upload = new FileUpload(new Page({}), hubPath, { voice });
  const send = () => upload.send('voice', new File(['RIFF\0\0\0\0WAVE'], 'voice.wav'));
  const stored = async () => (await fetchProfileHub()).editable.voice_intro_url;
  await send();
  const path = put.mock.lastCall?.[0];
  expect(path).toMatch(/^\/uploads\//);
  expect([await stored(), snack.message]).toEqual([path, '']);

  // Success without an address must count as a failure: `put` stays at one call, the member is
  // told, and the server still has the first path.
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ success: true }));
  await send();
  lost.mockRestore();
  expect(put).toHaveBeenCalledOnce();
  expect(snack.message).toBe('⚠️ ፋይሉ አልተቀመጠም። እንደገና ይሞክሩ።');
  expect(await stored()).toBe(path);
});
