import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { fetchProfile, login, updateProfile } from '../core/session';
import { EditProfileScreenState } from './EditProfileScreen.state';
import { uploadProfilePhoto } from './ProfilePhoto';

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

test('the profile is saved once it was read; what is refused or did not arrive stays as typed', async () => {
  await login('ibo@example.org', 'demo1234');
  const { currentUser } = apiClient;
  Object.assign(apiClient, { currentUser: undefined });
  const early = createState(EditProfileScreenState, new Page({}));
  early.form.enter({ full_name: 'Too Early' });
  await early.saveEditedProfile();
  expect(await fetchProfile()).toEqual(currentUser);
  const state = createState(EditProfileScreenState, new Page({}));
  await state.start();

  for (const [field, wrong, right] of [
    ['full_name', ' D ', ' Dawit Alemu '],
    ['phone', '0911 22 33', '(0911) 22-33-44'],
    ['country', ' ', 'Kenya'],
  ] as const) {
    state.form.enter({ [field]: wrong });
    await state.saveEditedProfile();
    expect(state.form.saving.errors).toEqual({ [field]: expect.stringMatching(/.+/) });
    expect(state.form.fields[field]).toBe(wrong);
    state.form.enter({ [field]: right });
  }
  expect(apiClient.currentUser?.full_name).toBe('ዳዊት አለሙ');

  const online = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  await state.saveEditedProfile();
  online.mockRestore();
  expect(state.form.saving.error).not.toBe('');
  expect(state.form.fields.country).toBe('Kenya');

  await state.saveEditedProfile();
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Dawit Alemu', phone: '+251911223344', country: 'Kenya' });
  expect(state.form.entered).toEqual({});

  // Changed elsewhere since: only what was typed here is sent.
  const shown = apiClient.currentUser;
  await updateProfile({ country: 'Ethiopia' });
  apiClient.currentUser = shown;
  state.form.enter({ phone: '' });
  await state.saveEditedProfile();
  expect(apiClient.currentUser).toMatchObject({ full_name: 'Dawit Alemu', phone: '', country: 'Ethiopia' });
});

test('a photo that the own record does not show afterwards has failed', async () => {
  await login('ibo@example.org', 'demo1234');
  const real = globalThis.fetch;
  const lost = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (to, options) =>
      String(to).includes('upload_photo') ? Response.json({ success: true }) : real(to, options),
    );
  await expect(uploadProfilePhoto(new Blob(['x']), 'me.jpg')).rejects.toThrow('ፎቶው አልተቀመጠም።');
  lost.mockRestore();
});
