import { expect, test } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
const leader = () =>
  startPhone(address, 'leader', async () => ({
    ...(await import('./EditProfileScreen.state')),
    ...(await import('./profile_hub/HubChange')),
    ...(await import('./profile_hub/HubItemEditor.state')),
    ...(await import('./profile_hub/ProfileHubPage.state')),
    ...(await import('./profile_hub/profileHub')),
    ...(await import('../core/session')),
    ...(await import('../core/snack')),
  }));
const [one, other] = [await leader(), await leader()];
type Phone = typeof one;
const hubOf = (phone: Phone) => phone.open(phone.ProfileHubPageState, {});
const stored = async () => (await one.fetchProfileHub()).editable;

test('two phones that change one page keep what both have done', async () => {
  const [here, there] = [await hubOf(one), await hubOf(other)];
  const { profile_hidden: hidden, profile_stats: stats } = await stored();
  here.editor.showSection('family', false);
  here.editor.form.enter({ tagline: 'Ours', profile_stats: { ...stats, years: '12' } });
  await here.editor.saveProfileHub();
  there.editor.showSection('stats', false);
  there.editor.form.enter({ profile_stats: { ...stats, trainees: '340' }, tagline: 'Mine' });
  await there.editor.saveProfileHub();
  expect(there.editor.form.saving.errors.tagline).toContain('Ours');
  expect(there.editor.form.fields.tagline).toBe('Mine');
  expect(await stored()).toMatchObject({ tagline: 'Ours', profile_stats: { years: '12' } });

  await there.editor.saveProfileHub();
  const { profile_hidden, ...both } = await stored();
  expect(new Set(profile_hidden)).toEqual(new Set([...hidden, 'family', 'stats']));
  expect(both).toMatchObject({ tagline: 'Mine', profile_stats: { years: '12', trainees: '340' } });
});

test('a half-typed biography is back after the app was ended, though another phone has changed the page', async () => {
  const { editor } = await hubOf(one);
  editor.form.enter({ bio: 'I was born in' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  const there = await hubOf(other);
  there.editor.form.enter({ tagline: 'Theirs', bio: 'Short' });
  await there.editor.saveProfileHub();

  const again = await hubOf(one);
  expect(again.editor.form.fields).toMatchObject({ bio: 'I was born in', tagline: 'Theirs' });
  await again.editor.saveProfileHub();
  expect(again.editor.form.saving.errors.bio).toContain('Short');
  await again.editor.saveProfileHub();
  expect(await stored()).toMatchObject({ bio: 'I was born in', tagline: 'Theirs' });
});

test('a work that one phone hides stays hidden when the other has its years changed', async () => {
  const works = async () => (await one.fetchProfileHub()).items;
  const [item] = await works();
  if (!item) throw new Error('the demo has some');
  const [here, there] = [
    await one.open(one.HubItemEditorState, { item }),
    await other.open(other.HubItemEditorState, { item }),
  ];
  here.visible = false;
  await here.saveHubItem();
  Object.assign(there, { fromYear: '2001', title: 'New title' });
  await there.saveHubItem();
  const { id } = item;
  expect(await works()).toContainEqual(
    expect.objectContaining({ id, visible: false, start_year: '2001', title: 'New title' }),
  );
});

test('what another phone has approved is not rejected unseen', async () => {
  const testimonials = async () => (await one.fetchProfileHub()).testimonials;
  const shown = (await testimonials()).find(({ status }) => status === 'pending');
  if (!shown) throw new Error('the demo has one');
  await new one.HubChange(testimonials).setTestimonialStatus(shown, 'approved');
  await new other.HubChange(testimonials).setTestimonialStatus(shown, 'rejected');
  expect(other.snack.message).toContain('⚠️');
  expect(await testimonials()).toContainEqual({ ...shown, status: 'approved' });
});

test('a profile that two phones change keeps both, and quotes what both have changed', async () => {
  const there = await other.open(other.EditProfileScreenState, {});
  there.form.enter({ country: 'Kenya' });
  there.form.enter({ full_name: 'Selam T.' });
  await one.updateProfile({ full_name: 'Selamawit' });
  await there.loadEditProfile();
  await there.saveEditedProfile();
  expect(there.form.saving.errors.full_name).toContain('Selamawit');
  expect(await stored()).toMatchObject({ full_name: 'Selamawit' });
  await there.saveEditedProfile();
  expect(await stored()).toMatchObject({ full_name: 'Selam T.', country: 'Kenya' });
});
