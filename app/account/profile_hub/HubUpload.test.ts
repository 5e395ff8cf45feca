import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { hubUpload, uploadHubMedia } from './HubUpload';
import { fetchProfileHub } from './profileHub';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

test('a file that the server has not kept is no new recording, and the old one stays', async () => {
  await login('ibo@example.org', 'demo1234');
  const upload = hubUpload(new Page({}));
  const sound = new File(['RIFF\0\0\0\0WAVE'], 'voice.wav');
  const send = () => uploadHubMedia(upload, sound, 'audio', { as_voice_intro: '1' });
  const stored = async () => (await fetchProfileHub()).editable.voice_intro_url;
  const path = await send();
  expect(path).toMatch(/^\/uploads\//);
  expect([await stored(), snack.message]).toEqual([path, '']);

  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ success: true }));
  expect(await send()).toBeUndefined();
  lost.mockRestore();
  expect(snack.message).toBe('⚠️ ፋይሉ አልተቀመጠም። እንደገና ይሞክሩ።');
  expect(await stored()).toBe(path);
});
