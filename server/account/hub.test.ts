import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { runDueJobs } from '../core/jobs';
import { dataPath } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { addToHub } from './hub';

const { address, database, signIn } = await startTestServer();
const leader = await signIn('leader');
const ibo = await signIn('ibo');
type Member = typeof leader;

const read = async (member: Member): Promise<Row> => (await member.get('/profile/hub.php?action=me')).data;
const act = (member: Member, action: string, fields: Row = {}) =>
  member.post('/profile/hub.php', { action, ...fields });

const picture = new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'me.gif');
const sound = new File([Buffer.from('RIFF\0\0\0\0WAVE', 'latin1')], 'voice.wav');
async function upload(member: Member, kind: string, file = picture, more: Row = {}): Promise<Row> {
  const form = new FormData();
  for (const [field, value] of Object.entries({ action: 'upload', kind, ...more })) form.append(field, value);
  form.append('file', file);
  const headers = { authorization: `Bearer ${member.token}` };
  const answer = await fetch(`${address}/api/v1/profile/hub.php`, { method: 'POST', body: form, headers });
  return { status: answer.status, ...((await answer.json()) as Row) };
}

test('a save changes what was sent, and a refused one nothing', async () => {
  const { editable, ...before } = await read(ibo);
  expect(before).toMatchObject({ is_leader: false, title: '', all_items: [], all_testimonials: [] });
  expect(editable).toMatchObject({ profile_public: true, lead_form_enabled: true, show_phone: false, bio: '' });

  const texts = { bio: 'ታሪኬ', profile_title: ' Coach ', website: 'example.org/me', telegram: '@dawit', city: 'Adama' };
  const changes = {
    ...texts,
    profile_hidden: ['family'],
    profile_stats: { years: '7', trainees: '' },
    show_phone: true,
  };
  expect(await act(ibo, 'save', { ...editable, ...changes })).toMatchObject({ success: true });
  const saved = { ...editable, ...changes, profile_title: 'Coach', website: 'https://example.org/me' };
  expect((await read(ibo)).editable).toEqual(saved);

  for (const [field, wrong] of [
    ['handle', ''],
    ['handle', 'leader'],
    ['full_name', ' '],
    ['website', 'javascript:alert(1)'],
    ['intro_video_url', '/uploads/made/event.webp'],
  ] as const) {
    const refused = await act(ibo, 'save', { bio: 'lost', profile_public: false, [field]: wrong });
    expect([field, refused.success, Object.keys(refused.errors)]).toEqual([field, false, [field]]);
  }
  expect(await act(ibo, 'save', { profile_public: false })).toMatchObject({ success: true });
  expect((await read(ibo)).editable).toEqual({ ...saved, profile_public: false });
});

test('every link that is copied from now on carries the new handle, and the old one leads to nobody else', async () => {
  await act(ibo, 'save', { handle: 'Dawit-Alemu' });
  expect((await read(ibo)).public_url).toBe(`${address}/u/dawit-alemu`);
  expect(await act(leader, 'save', { handle: 'ibo' })).toMatchObject({ status: 409 });
  const admin = await signIn('admin@example.org');
  // Ten are enough for one, also when many are asked for at once.
  await Promise.all(Array.from({ length: 20 }, (_, n) => admin.post('/profile/update.php', { handle: `admin-${n}` })));
  expect(await database.rows(sql`select from handles where member_id = ${admin.id}`)).toHaveLength(10);
});

test('another feature adds its part to the record and keeps its own fields of a save', async () => {
  let topic = 'Sales';
  addToHub({
    read: async () => ({ service_pct: 10, insights: { pending: 2 }, editable: { coaching_topic: topic } }),
    save: async ({ body }) => (topic = String(body.coaching_topic ?? topic)),
  });
  const { editable } = await read(leader);
  await act(leader, 'save', { coaching_topic: 'Leading' });
  expect(await read(leader)).toMatchObject({
    service_pct: 10,
    insights: { pending: 2, testimonials_pending: 2, leads_30d: 4 },
    editable: { ...editable, coaching_topic: 'Leading' },
  });
});

test('photo, cover and voice are there at once; other files wait for what names them, and go when nothing does', async () => {
  const photo = (await upload(ibo, 'photo')).path;
  const cover = (await upload(ibo, 'cover')).path;
  const voice = (await upload(ibo, 'audio', sound, { as_voice_intro: '1' })).path;
  // Older ones, which the phone could not send before, don't take their places.
  const late = { ago: '3600' };
  expect(await upload(ibo, 'photo', picture, late)).toMatchObject({ success: true, path: photo });
  await upload(ibo, 'cover', picture, late);
  await upload(ibo, 'audio', sound, { as_voice_intro: '1', ...late });
  expect(await read(ibo)).toMatchObject({ photo, cover, editable: { voice_intro_url: voice } });
  expect(await upload(ibo, 'cover', sound)).toMatchObject({ status: 415 });

  const image = (await upload(ibo, 'image')).path;
  const unused = (await upload(ibo, 'image')).path;
  const item = { kind: 'photo', image_url: image, images: [image] };
  expect(await act(leader, 'item_save', item)).toMatchObject({
    status: 400,
    errors: { image_url: expect.any(String) },
  });
  expect(await act(ibo, 'item_save', item)).toMatchObject({ success: true });
  expect(await act(ibo, 'save', { voice_intro_url: '' })).toMatchObject({ success: true });

  const isThere = () => [cover, image, unused, voice].map((path) => existsSync(dataPath(path)));
  const clean = async () => {
    await database.rows(sql`update jobs set due_at = now()`);
    await runDueJobs(database);
  };
  await runDueJobs(database);
  await clean();
  expect(isThere()).toEqual([true, true, true, true]);
  await database.rows(sql`update profile_files set named_at = now() - interval '3 days'`);
  await clean();
  expect(isThere()).toEqual([true, true, false, false]);
});

test('a portfolio is added to, changed, put in order and taken from, by its owner alone', async () => {
  await database.rows(sql`delete from portfolio_items where member_id = ${ibo.id}`);
  const titles = async () => (await read(ibo)).all_items.map((item: Row) => item.title);
  const add = async (title: string, kind = 'book') => (await act(ibo, 'item_save', { kind, title })).id;
  const first = await add('One');
  await add('Two');
  await add('Three');
  await add('Prize', 'award');
  const move = (dir: number) => act(ibo, 'item_move', { id: first, dir });
  const books = async () => (await titles()).filter((title: string) => title !== 'Prize');
  expect(await books()).toEqual(['Three', 'Two', 'One']);
  await move(-1);
  expect(await books()).toEqual(['Three', 'One', 'Two']);
  await move(-1);
  await move(-1);
  expect(await books()).toEqual(['One', 'Three', 'Two']);

  const links = [
    { label: 'Shop', url: 'shop.example.org/book' },
    { label: 'Empty', url: '' },
  ];
  const changed = { id: first, kind: 'book', title: '1', is_current: true, end_year: '2020', visible: false, links };
  expect(await act(leader, 'item_save', changed)).toMatchObject({ status: 404 });
  expect(await act(ibo, 'item_save', changed)).toMatchObject({ success: true });
  expect((await read(ibo)).all_items.find((item: Row) => item.id === first)).toMatchObject({
    title: '1',
    is_current: true,
    end_year: '',
    visible: false,
    video: null,
    links: [{ label: 'Shop', url: 'https://shop.example.org/book' }],
  });

  for (const [field, item] of Object.entries({
    title: { kind: 'book' },
    image_url: { kind: 'photo' },
    media_url: { kind: 'video' },
  }))
    expect((await act(ibo, 'item_save', item)).errors).toEqual({ [field]: expect.any(String) });
  expect(await act(ibo, 'item_save', { kind: 'video', media_url: 'youtu.be/x' })).toMatchObject({ success: true });
  expect(await titles()).toContain('🎬');

  expect(await act(leader, 'item_move', { id: first, dir: 1 })).toMatchObject({ status: 404 });
  expect(await act(leader, 'item_delete', { id: first })).toMatchObject({ status: 404 });
  expect(await act(ibo, 'item_delete', { id: first })).toMatchObject({ success: true });
  expect(await books()).toEqual(['🎬', 'Three', 'Two']);
});

test('a member decides on what visitors say, and what they enter themselves is there at once', async () => {
  const listed = async () =>
    Object.fromEntries((await read(leader)).all_testimonials.map((each: Row) => [each.id, each.status]));
  const [id = '', other = ''] = Object.keys(await listed());
  const decide = (status: string, by = leader) => act(by, 'testimonial', { id, status });
  expect(await decide('approved', ibo)).toMatchObject({ status: 404 });
  for (const status of ['approved', 'pending']) {
    await decide(status);
    expect((await listed())[id]).toBe(status);
  }
  await decide('deleted');
  await act(leader, 'testimonial', { id: other, status: 'rejected' });
  const left = await listed();
  expect([left[id], left[other]]).toEqual([undefined, undefined]);

  expect(await act(leader, 'testimonial_add', { author_name: 'A' })).toMatchObject({ status: 400 });
  const { path } = await upload(leader, 'audio', sound);
  await act(leader, 'testimonial_add', { author_name: 'Al', kind: 'audio', media_url: path, rating: 4 });
  await act(leader, 'testimonial_add', { author_name: 'Bo', kind: 'text', media_url: path, body: 'Good' });
  expect((await read(leader)).all_testimonials.slice(0, 2)).toMatchObject([
    { author_name: 'Bo', status: 'approved', kind: 'text', media: '', rating: 5 },
    { author_name: 'Al', status: 'approved', kind: 'audio', media: path, rating: 4 },
  ]);
});
