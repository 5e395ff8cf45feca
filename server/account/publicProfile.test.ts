/*
 * Tries the public page from both sides over HTTP: as a visitor who reads it and sends its forms,
 * and as the member `ibo` who sets it up. One server and one database serve all the tests, which
 * build on each other and have to run in this order. The profile saved in the first is still there
 * in the later ones, and `ibo`'s page stays closed after the test that closes it, which is why the
 * last one turns to another member.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { html } from '../core/sitePage';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { profileSection } from './publicProfile';

// Adds a section of the test's own before the server starts. It returns undefined for everybody
// but `ibo`, and its key `coaching` is what `profile_hidden` names further down to hide it.
profileSection('coaching', async ({ member }) => (member.handle === 'ibo' ? html`<b>COACH</b>` : undefined));

const { address, database, signIn } = await startTestServer();
const ibo = await signIn('ibo');

const save = (fields: Row) => ibo.post('/profile/hub.php', { action: 'save', ...fields });
/**
 * English unless the path says otherwise, because most of the words looked for are English.
 */
const page = async (path = '/u/ibo?lang=en', headers = {}) => {
  const answer = await fetch(address + path, { headers });
  return { status: answer.status, text: await answer.text() };
};
/** As a browser without scripts sends a form, files that nobody has chosen included. */
async function fill(path: string, fields: Row, accept = 'text/html,*/*') {
  const form = new FormData();
  // The given fields are spread last, so a test can send another `handle` than `ibo`.
  for (const [name, value] of Object.entries({ handle: 'ibo', ...fields })) form.append(name, value);
  const headers = { accept, referer: `${address}/u/ibo?lang=om` };
  const answer = await fetch(`${address}/api/v1/public/${path}?lang=om`, { method: 'POST', body: form, headers });
  return { status: answer.status, text: await answer.text() };
}
const notices = async () => (await ibo.get('/notifications/list.php')).data as Row[];
const insights = async () => (await ibo.get('/profile/hub.php?action=me')).data.insights;
/**
 * These three are only the beginnings of files, which is enough for the server to accept them as a
 * picture, a film and a recording.
 */
const picture = new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'me.gif');
const film = new File([Buffer.from('\x1aE\xdf\xa3\x9fB\x82\x84webm\x86\x85V_VP8', 'latin1')], 'chunk');
const sound = new File([Buffer.from('RIFF\0\0\0\0WAVE', 'latin1')], 'voice.wav');

test('a page shows what its member lets it show, and every word of it as text', async () => {
  // Read before anything is saved: a page with nothing filled in shows the name and the added
  // section, but no empty headings.
  const empty = await page();
  expect(empty.text).toContain('<h1>ዳዊት አለሙ</h1>');
  expect(empty.text).toContain('COACH');
  expect(empty.text).not.toMatch(/tel:|id="(experience|works|family|gallery|about)"/);

  // Markup in the title and the bio has to come out as text, and the `javascript:` address must
  // not become a link. Of the two figures one is empty, so only the years may appear.
  await save({
    profile_title: '<i>Author</i>',
    bio: '"<script>alert(1)</script>"',
    tagline: 'Step by step',
    show_phone: true,
    telegram: '@dawit',
    whatsapp: '0911 22 33 44',
    linkedin: 'in/dawit',
    facebook: 'javascript:alert(1)//',
    intro_video_url: 'https://youtu.be/abcdefghijk',
    profile_stats: { years: '7', trainees: '' },
  });
  const item = (kind: string, title: string, more: Row = {}) =>
    ibo.post('/profile/hub.php', { action: 'item_save', kind, title, ...more });
  await item('experience', 'Teacher', { start_year: '2015', is_current: true });
  await item('book', 'My book', { links: [{ label: 'Shop', url: 'example.org/book' }] });
  await item('book', 'Unfinished', { visible: false });
  await item('family', 'My children');
  // Written straight into the table, past the checks of `item_save`, so that it is the page itself
  // that has to leave the link out.
  await database.rows(sql`
    update portfolio_items set links = links || '[{"label": "Trap", "url": "javascript:alert(1)"}]' where title = 'My book'`);

  const full = await page();
  for (const text of [
    '&#60;i&#62;Author',
    '&#60;script&#62;',
    'content="&#60;i&#62;Author&#60;/i&#62; — Step by step"',
    'href="tel:+251',
    'href="https://t.me/dawit"',
    'href="https://wa.me/251911223344"',
    'href="https://www.linkedin.com/in/dawit"',
    'href="https://youtu.be/abcdefghijk"',
    'href="https://example.org/book"',
    '2015 – now',
    'Years of experience',
    'My children',
  ])
    expect(full.text).toContain(text);
  // `Unfinished` was saved as not visible, and `People trained` belongs to the figure that was
  // left empty.
  expect(full.text).not.toMatch(/<script>|<i>|javascript:|Trap|Unfinished|People trained/);
  // A friend who was sent it can sign up at once.
  expect((await page()).text).toMatch(/"\/signup-ref\?referralCode=\w{8}&/);
  expect((await page('/u/ibo?lang=ti')).text).toContain('ዓመታት ተሞክሮ');

  // "Teacher" stays, since `experience` isn't among the hidden sections, while the book goes with
  // `works`.
  await save({ show_phone: false, profile_hidden: ['works', 'family', 'stats', 'coaching', 'testimonials'] });
  const less = await page();
  expect(less.text).toContain('Teacher');
  expect(less.text).not.toMatch(/tel:|My book|My children|Years of|COACH|testimonial/);
  await save({ profile_hidden: [] });
});

test('messengers that fetch a preview are no visitors, nor is the member who looks at it in the app', async () => {
  // Compared with the count from before, because the first test has opened the page already. Of
  // the three visits below only the last may count.
  const before = (await insights()).views_7d;
  await page('/u/ibo', { 'user-agent': 'TelegramBot (like TwitterBot)' });
  await page('/u/ibo', { 'sec-fetch-dest': 'iframe' });
  await page('/u/ibo');
  expect((await insights()).views_7d).toBe(before + 1);
});

test('a visitor’s number makes them a prospect, once', async () => {
  const lead = (fields: Row, accept?: string) => fill('profile_lead.php', fields, accept);
  const sent = await lead({ full_name: '<b>Hana</b>', phone: '0912 00 11 22' });
  expect(sent.status).toBe(200);
  expect(sent.text).toContain('✓ Galatoomi! Lakkoofsi bilbilaa kee ዳዊት አለሙ bira');
  expect(sent.text).toContain('href="/u/ibo?lang=om"');
  // The same number written another way. Both are stored as +251912001122, so the list below has
  // to hold one prospect and the notices one entry.
  expect(JSON.parse((await lead({ full_name: 'Hana', phone: '+251912001122' }, '*/*')).text)).toMatchObject({
    success: true,
  });
  const found = (await ibo.get('/prospect/list.php')).data.filter((each: Row) => each.phone === '+251912001122');
  expect(found).toMatchObject([{ full_name: '<b>Hana</b>', source: 'profile_page', status: 'new' }]);
  const told = (await notices()).filter((each) => each.title.includes('Hana'));
  expect(told).toMatchObject([{ title: '🎯 New number on your page: <b>Hana</b>', link_id: found[0].id }]);
  expect((await insights()).leads_30d).toBe(1);

  // Whom the member knows already stays one prospect, and the member hears of it.
  const [known] = (await ibo.get('/prospect/list.php')).data.filter((each: Row) => each.source !== 'profile_page');
  await lead({ full_name: 'Somebody', phone: known.phone });
  // The notice carries the name that was typed, but links to the prospect that the member had
  // before.
  expect((await notices())[0]).toMatchObject({ title: expect.stringContaining('Somebody'), link_id: known.id });

  const count = async () => (await database.row(sql`select count(*)::int from prospects`))?.count;
  // The answer was lost, and the number put right before it went again; once somebody has called, it is another one.
  const client_id = 'f'.repeat(32);
  const numbers = async () =>
    (await database.rows(sql`select phone from prospects where full_name = 'Saba' order by id`)).map(
      ({ phone }) => phone,
    );
  // Both go out with the same `client_id`, so the second corrects the phone of the first instead
  // of adding a row.
  for (const phone of ['0912001144', '0912001155']) await lead({ full_name: 'Saba', phone, client_id });
  expect(await numbers()).toEqual(['+251912001155']);
  // Stands for a call to the prospect. From here the same `client_id` no longer corrects that row,
  // and the next number is added beside it.
  await database.rows(sql`update prospects set contact_count = 1 where full_name = 'Saba'`);
  await lead({ full_name: 'Saba', phone: '0912001166', client_id });
  expect(await numbers()).toEqual(['+251912001155', '+251912001166']);
  // So it is once somebody with that number has been on the presentation page.
  const visit = { member: 'ibo', key: 'a'.repeat(32), full_name: 'Saba', phone: '0912001166' };
  expect((await fill('gate_register.php', visit)).status).toBe(200);
  await lead({ full_name: 'Saba', phone: '0912001177', client_id });
  expect(await numbers()).toEqual(['+251912001155', '+251912001166', '+251912001177']);
  const before = await count();
  // Each case spoils one field of a request that is otherwise good. The case is part of what is
  // compared, so a failure shows which one it was.
  for (const wrong of [{ phone: '12' }, { phone: '' }, { full_name: ' ' }, { handle: 'nobody' }])
    expect([wrong, (await lead({ full_name: 'Abel', phone: '0912001133', ...wrong })).status]).toEqual([
      wrong,
      'handle' in wrong ? 404 : 400,
    ]);
  await save({ lead_form_enabled: false });
  expect((await page()).text).not.toContain('profile_lead');
  expect((await lead({ full_name: 'Abel', phone: '0912001133' })).status).toBe(404);
  // Counted after the form was switched off too, so none of the refused requests may have left a
  // prospect.
  expect(await count()).toBe(before);
});

test('what visitors say of a member waits for approval', async () => {
  // What a browser sends for a file field where nothing was chosen. It has to count as no file, or
  // the plain text below would be refused.
  const nothing = new File([], '');
  const say = (fields: Row) =>
    fill('testimonial.php', { author_name: 'Hana M.', photo: nothing, audio: nothing, video: nothing, ...fields });
  expect((await say({ body: 'Patient & kind', rating: '4', author_phone: '0912001122' })).status).toBe(200);
  expect((await say({ kind: 'audio', audio: sound })).status).toBe(200);
  // A recording does not stay with what is now a text.
  expect((await say({ kind: 'text', audio: sound })).status).toBe(400);
  // A recording sent as a film is refused for its content, and so is the drawing below, although
  // its name ends in `.png`.
  expect((await say({ kind: 'video', video: sound })).status).toBe(415);
  expect((await say({ body: 'x', photo: new File(['<svg onload="alert(1)"/>'], 'me.png') })).status).toBe(415);
  // A film in pieces, here a single one, with a photo beside it.
  const piece = { field: 'video', file_name: 'me.webm', upload_id: 'a', chunk_total: '1', chunk_index: '0' };
  // Piece 0 of 1 completes the film at once, so this single request stores both the film and the
  // photo.
  expect((await say({ kind: 'video', ...piece, photo: picture, chunk: film })).status).toBe(200);
  expect((await page()).text).not.toContain('Hana M.');
  expect((await notices())[0]).toMatchObject({ notification_type: 'testimonial' });

  const waiting = (await ibo.get('/profile/hub.php?action=me')).data.all_testimonials as Row[];
  // Newest first, and exactly three: the refused ones have left nothing behind. The recording was
  // sent without a rating and has 5.
  expect(waiting).toMatchObject([
    { kind: 'video', media: expect.stringMatching(/webm$/), author_photo: expect.stringMatching(/gif$/) },
    { kind: 'audio', status: 'pending', rating: 5, media: expect.stringMatching(/^\/uploads\/.+\.wav$/) },
    { kind: 'text', status: 'pending', rating: 4, author_phone: '+251912001122', media: '' },
  ]);
  for (const { id } of waiting) await ibo.post('/profile/hub.php', { action: 'testimonial', id, status: 'approved' });
  const { text } = await page();
  expect(text).toContain('Patient &#38; kind');
  expect(text).toContain(`<audio controls preload="none" src="${waiting[1]?.media}">`);
  // Without its first digits, so that it would be found written as 0912001122 and as
  // +251912001122. The number is for the member, not for the page.
  expect(text).not.toContain('912001122');

  await save({ profile_hidden: ['testimonials'] });
  // With the section hidden, the form behind it is closed as well.
  expect((await say({ body: 'Hidden' })).status).toBe(404);
});

test('a closed page says so and no more', async () => {
  await save({ profile_public: false });
  const { status, text } = await page();
  expect([status, text]).toEqual([403, expect.stringContaining('This page is closed for now')]);
  // The name and the title come from what was saved earlier, so this shows that a closed page
  // gives away neither.
  expect(text).not.toMatch(/ዳዊት|Author|portrait/);
  expect((await fill('profile_lead.php', { full_name: 'Abel', phone: '0912001133' })).status).toBe(404);
});

test('nobody floods a page', async () => {
  // Every request has another number, such as 912300000 and then 912300001, so each is a new
  // visitor's and not a repeat.
  const lead = (number: number) =>
    fill('profile_lead.php', { handle: 'leader', full_name: 'Abel', phone: String(912_300_000 + number) });
  const answers: number[] = [];
  for (let number = 0; number < 101; number++) answers.push((await lead(number)).status);
  // The 21st request must still pass and the 101st must not. The test leaves open where between
  // them the limit lies.
  expect(answers[20]).toBe(200);
  expect(answers.at(-1)).toBe(429);
});
