/*
 * Checks the hub page's state and its profile editor against a test server: what the member has
 * entered, what is stored, and how the two meet when a save is refused, an upload is lost or the
 * app ends. The tests share one account and run in order, and a later one relies on the bio that
 * the first has saved.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { ProfileHubPageState } from './ProfileHubPage.state';
import { fetchProfileHub, readProfileHub } from './profileHub';

vi.mock('../../core/askToLeave', () => ({ askToLeave: async () => undefined }));

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

// What is left open would be back in the next one.
const pages: Page[] = [];
// `splice(0)` empties the list while handing over its pages, so none is closed a second time after
// the next test.
afterEach(() => {
  for (const page of pages.splice(0)) page.closed();
});

async function openHub() {
  await login('ibo@example.org', 'demo1234');
  const page = new Page({});
  pages.push(page);
  const state = createState(ProfileHubPageState, page);
  await state.start();
  return state;
}
const stored = async () => (await fetchProfileHub()).editable;

test('what was changed outlasts a new reading and a refusal, and is saved whole', async () => {
  const { editor, page, loadProfileHub } = await openHub();
  expect(page.beforeBack?.()).toBe(false);
  // The handle "leader" is one the server refuses. Nothing entered may be lost by that, nor by the
  // reading that comes before it.
  editor.form.enter({ bio: ' ታሪኬ ', handle: 'leader' });
  editor.showSection('family', false);
  editor.showSection('stats', false);
  // Shown again, 'family' leaves the hidden list, so only 'stats' remains in it.
  editor.showSection('family', true);
  await loadProfileHub();
  await editor.saveProfileHub();
  expect(editor.form.saving.errors).toEqual({ handle: expect.stringMatching(/.+/) });
  expect(editor.form.fields).toMatchObject({ bio: ' ታሪኬ ', handle: 'leader', profile_hidden: ['stats'] });
  expect(page.beforeBack?.()).toBe(true);

  editor.form.enter({ handle: 'Dawit-7' });
  const saving = editor.saveProfileHub();
  // Entered while the save is on its way, the tagline is not part of it: it stays in `entered`,
  // and the stored one is still empty.
  editor.form.enter({ tagline: 'written meanwhile' });
  await saving;
  expect(editor.form.entered).toEqual({ tagline: 'written meanwhile' });
  // The server's form differs from the typed one: the bio is trimmed and "Dawit-7" becomes
  // "dawit-7".
  expect(await stored()).toMatchObject({ bio: 'ታሪኬ', handle: 'dawit-7', profile_hidden: ['stats'], tagline: '' });
  await vi.waitFor(() => expect(apiClient.currentUser?.handle).toBe('dawit-7'));
});

test('what was saved on another phone meanwhile stays', async () => {
  // Both are opened before either saves, so the second holds a record without the new profession.
  // Its save must not write that old value back.
  const [one, other] = [await openHub(), await openHub()];
  one.editor.form.enter({ profession: 'መምህር' });
  await one.editor.saveProfileHub();
  other.editor.form.enter({ tagline: 'ህልም' });
  await other.editor.saveProfileHub();
  expect(await stored()).toMatchObject({ profession: 'መምህር', tagline: 'ህልም' });
});

test('a voice that did not arrive is kept for another try, and the old one stays; it needs no save', async () => {
  const { editor, page } = await openHub();
  const voice = (name: string) => new File([Buffer.from('RIFF\0\0\0\0WAVE', 'latin1')], name);
  await editor.saveVoiceIntro(voice('one.wav'));
  const { voice_intro_url } = await stored();
  expect(voice_intro_url).not.toBe('');

  const real = globalThis.fetch;
  const lost = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (to, options) =>
      options?.body instanceof FormData ? Response.json({ success: true }) : real(to, options),
    );
  editor.form.enter({ bio: 'not saved yet' });
  await editor.saveVoiceIntro(voice('two.wav'));
  lost.mockRestore();
  expect([editor.unsent?.name, editor.form.fields.voice_intro_url]).toEqual(['two.wav', voice_intro_url]);
  expect(page.beforeBack?.()).toBe(true);

  // Sending the kept file again succeeds and clears `unsent`. The voice is stored by itself: the
  // bio on the server is still the earlier one, and the new bio still waits in the form.
  await editor.saveVoiceIntro(editor.unsent as File);
  const now = await stored();
  expect([editor.unsent, editor.form.fields.voice_intro_url]).toEqual([undefined, now.voice_intro_url]);
  expect(now.voice_intro_url).not.toBe(voice_intro_url);
  expect([now.bio, editor.form.entered]).toEqual(['ታሪኬ', { bio: 'not saved yet' }]);

  // Unlike sending a voice, removing it also stores what was waiting in the form, here the bio.
  await editor.removeVoiceIntro();
  expect(await stored()).toMatchObject({ voice_intro_url: '', bio: 'not saved yet' });

  // It is on its way when the phone ends the app.
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  void editor.saveVoiceIntro(voice('three.wav'));
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  // Opening the hub anew is enough: the recording left in the draft is sent without any action by
  // the member.
  await openHub();
  await vi.waitFor(async () => expect((await stored()).voice_intro_url).toMatch(/^\/uploads\//));
});

test('only a leader has the tab for coaching, and a page is public until its owner closes it', () => {
  const state = createState(ProfileHubPageState, new Page({}));
  const tabsFor = (is_leader: unknown) => {
    state.record = readProfileHub({ is_leader });
    return state.tabs.includes('t_coach');
  };
  // Only a real `true` opens the tab; 1 and 'true' do not count.
  expect([true, false, undefined, 1, 'true'].map(tabsFor)).toEqual([true, false, false, false, false]);
  // These are the values for a record that names none of the three fields: the phone number is
  // hidden, while the page and its contact form are open.
  expect(state.editor.form.fields).toMatchObject({ show_phone: false, profile_public: true, lead_form_enabled: true });
});
