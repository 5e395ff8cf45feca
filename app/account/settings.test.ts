/*
 * Checks the settings page against a real test server: name, handle, photo and password. The sheet
 * for typing a name is replaced by a mock that rename fills in, and the rest goes through the
 * page's state or the session functions. Changes stay on the server from test to test, so some are
 * undone at the end. Several tokens are kept side by side to play several phones.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, clearSession } from '../core/api';
import { createState, Page } from '../core/page';
import { fetchMe, login, updateProfile } from '../core/session';
import { snack } from '../core/snack';
import { withoutAnswers } from '../core/testPhone';
import { preferences } from '../platform/preferences';
import { showTextSheet } from '../ui/TextSheet';
import { uploadProfilePhoto } from './ProfilePhoto';
import { SettingsPageState } from './SettingsPage.state';

// Vitest lifts this above the imports, so the page's state gets the mock and no sheet is drawn.
vi.mock('../ui/TextSheet', () => ({ showTextSheet: vi.fn() }));

const { address } = await startTestServer();
apiClient.base = `${address}/api`;
const open = () => createState(SettingsPageState, new Page({}));
/** Writes this name into its sheet, and saves it. */
function rename(name: string): Promise<void> {
  // Holds for one call. What save returns is passed on, so a refused name rejects the promise of
  // rename.
  vi.mocked(showTextSheet).mockImplementationOnce(async (_, form, save) => {
    form.fields.text = name;
    return save();
  });
  return open().editName();
}

beforeEach(async () => {
  // By e-mail, as the first test changes the handle and does not change it back.
  await login('ibo@example.org', 'demo1234');
});

test('name, handle and photo are changed for every phone of the member', async () => {
  const { token } = apiClient;
  const state = open();
  expect(state).toMatchObject({ displayName: 'ዳዊት አለሙ', savedHandle: 'ibo', profile: { done: true } });
  await rename(' Dawit Alemu ');
  // Clears what the first renaming may have shown; otherwise the empty message below would prove
  // nothing. That name was saved without its outer spaces, so the second is the same.
  snack.hide();
  await rename('Dawit Alemu');
  expect(snack.message).toBe(''); // it was called so before
  for (const tooShort of [' ', 'D']) await expect(rename(tooShort)).rejects.toThrow('ስም 2–100 ፊደል መሆን አለበት።');

  state.editHandle();
  // The draft drops signs a handle cannot have: "a!b" becomes "ab", which is too short. "Leader"
  // is taken although the other member's handle is written small.
  for (const [typed, error] of [
    ['a!b', 'ቢያንስ 3 ቁምፊዎች ያስፈልጋሉ'],
    ['dawit.', expect.stringContaining('በነጥብ አያልቅ')],
    ['Leader', 'ይህ ስም ተይዟል። ሌላ ይምረጡ።'],
    ['1234', expect.stringContaining('ቢያንስ አንድ ፊደል')],
  ] as const) {
    state.typeHandle(typed);
    await state.changeHandle();
    expect(state).toMatchObject({ editingHandle: true, savedHandle: 'ibo', handleSaving: { error } });
  }
  // The draft loses the space and the "!" but keeps its capital, which goes when it is saved.
  state.typeHandle('Dawit. 7!');
  expect(state.handleDraft).toBe('Dawit.7');
  await state.changeHandle();
  expect(state).toMatchObject({ editingHandle: false, savedHandle: 'dawit.7' });
  expect(preferences.text('profile_handle')).toBe('dawit.7');
  expect((await fetch(`${address}/u/dawit.7`)).status).toBe(200);

  const picture = new Blob([Uint8Array.from([0xff, 0xd8, 0xff, 0xe0, ...Array(20).fill(0)])]);
  // The name says png, yet the stored file ends in jpg: the content decides. Likewise the text
  // below is refused although it is called me.jpg.
  const { profile_photo = '' } = await uploadProfilePhoto(picture, 'me.png');
  expect(profile_photo).toMatch(/^\/uploads\/.*\.jpg$/);
  expect((await fetch(address + profile_photo)).status).toBe(200);
  await expect(uploadProfilePhoto(new Blob(['<script>']), 'me.jpg')).rejects.toMatchObject({ statusCode: 415 });

  // Forgets the session as on a new phone, so that what is read next has come from the server.
  clearSession();
  expect(preferences.text('profile_handle')).toBeUndefined();
  await login('dawit.7', 'demo1234');
  expect(apiClient.token).not.toBe(token);
  expect(open()).toMatchObject({ displayName: 'Dawit Alemu', savedHandle: 'dawit.7' });
  expect(apiClient.currentUser?.profile_photo).toBe(profile_photo);
  // Gives the member the old name back, while the handle stays dawit.7.
  await rename('ዳዊት አለሙ');
});

test('links with a former handle keep leading to their member, and nobody else can take it', async () => {
  // Redirects are not followed, so that their location can be read.
  const page = (path: string) => fetch(address + path, { redirect: 'manual' });
  await login('leader', 'demo1234');
  await updateProfile({ handle: 'selam_t' });
  expect(await (await page('/u/Leader')).text()).toContain(apiClient.currentUser?.full_name);
  // The former handle leads on with the present one, so the target does not depend on the old
  // name.
  expect((await page('/p/leader')).headers.get('location')).toBe('/prospect-landing?userId=selam_t');
  // The encoded null character must end as a page that is not found, too, and not as a server
  // error.
  expect(
    await Promise.all(['/p/nobody', '/p/%00', '/j/nobody/a'].map(async (path) => (await page(path)).status)),
  ).toEqual([404, 404, 404]);
  await login('ibo@example.org', 'demo1234');
  await expect(updateProfile({ handle: 'leader' })).rejects.toMatchObject({ statusCode: 409 });
  await login('leader', 'demo1234'); // who wrote it for years still may
  await updateProfile({ handle: 'leader' });
  // With leader and selam_t these eight make ten handles. Another new one is refused, but going
  // back to one of their own still works.
  for (let n = 0; n < 8; n++) await updateProfile({ handle: `selam${n}` });
  await expect(updateProfile({ handle: 'selam9' })).rejects.toMatchObject({ statusCode: 409 });
  await updateProfile({ handle: 'leader' });
});

test('a password is changed as typed; only this phone stays signed in', async () => {
  // Three sessions: another member's, a second one of leader, and the one that changes the
  // password. Signing in again replaces the token here without ending the session before.
  const elsewhere = apiClient.token;
  await login('leader', 'demo1234');
  const alsoLeader = apiClient.token;
  await login('leader', 'demo1234');
  const here = apiClient.token;
  const state = open();
  const change = async (currentPassword: string, newPassword: string, confirmPassword = newPassword) => {
    Object.assign(state, { currentPassword, newPassword, confirmPassword });
    // Not awaited yet, so that going back can be tried while the request runs.
    const changing = state.changePassword();
    // Whoever goes back meanwhile would not read why it was refused.
    expect(state.page.beforeBack?.()).toBe(state.passwordSaving.busy);
    await expect.poll(() => state.passwordSaving.busy).toBe(false);
    return { changing, error: state.passwordSaving.error };
  };
  // The spaces matter in both directions: "eighteen 8 " is no confirmation of "eighteen 8", and
  // "demo1234 " is not the current password.
  for (const [current, next, confirm, error] of [
    ['demo1234', ' ', '', 'ሁሉንም መስኮች ይሙሉ!'],
    ['demo1234', 'leader1', 'other', expect.stringMatching(/ቢያንስ 8 ፊደል.* ከስምዎ/)],
    ['demo1234', 'eighteen 8', 'eighteen 8 ', 'አዲሱ የይለፍ ቃል አይመሳሰልም!'],
    ['demo1234', 'no digit', 'no digit', 'የይለፍ ቃሉ ቢያንስ 8 ፊደል፣ ፊደልና ቁጥር የተቀላቀለ ይሁን።'],
    ['demo1234 ', 'eighteen 8', 'eighteen 8', 'የአሁኑ የይለፍ ቃል ትክክል አይደለም።'],
  ] as const)
    expect(await change(current, next, confirm)).toMatchObject({ error });
  expect(apiClient.token).toBe(here);

  const { error } = await change('demo1234', ' eighteen 8');
  expect(error).toBe('');
  expect(state).toMatchObject({ passwordChanged: true, newPassword: '' });
  state.page.closed();
  expect((await fetchMe()).handle).toBe('leader');
  // The other member's session goes on, while leader's second one is refused.
  apiClient.token = elsewhere;
  expect((await fetchMe()).role).toBe('ibo');
  apiClient.token = alsoLeader;
  await expect(fetchMe()).rejects.toMatchObject({ statusCode: 401 });
  await login('leader', ' eighteen 8');

  // The answer got lost: the same call again finds the old password gone, and still succeeds.
  const lost = () =>
    fetch(`${address}/api/v1/auth/change_password.php`, {
      method: 'POST',
      headers: {
        'content-type': 'application/json',
        'idempotency-key': 'lost',
        authorization: `Bearer ${apiClient.token}`,
      },
      body: JSON.stringify({
        current_password: ' eighteen 8',
        new_password: 'nineteen 9',
        confirm_password: 'nineteen 9',
      }),
    });
  // The calls run one after the other with the same idempotency key. The second sends a current
  // password that no longer holds, and gets 200 all the same.
  expect([(await lost()).status, (await lost()).status]).toEqual([200, 200]);

  // Whoever then chooses another one still types the old password, which holds no more.
  const again = open();
  // The current password stays "nineteen 9" in both calls, although the first may already have
  // replaced it on the server.
  const choose = (newPassword: string) => {
    Object.assign(again, { currentPassword: 'nineteen 9', newPassword, confirmPassword: newPassword });
    return again.changePassword();
  };
  await withoutAnswers(() => choose('twenty 10'));
  // The new password differs from the one whose answer was lost, so this is no mere repetition of
  // that call; the poll waits for its success.
  void choose('twentyone 11');
  await expect.poll(() => again.passwordChanged).toBe(true);
  again.page.closed();
});
