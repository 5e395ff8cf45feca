/*
 * Fills in a form, opens the same form again as if the app had started anew, and checks what comes
 * back. Each `open` makes a new page and state, so two forms share only what the phone has stored,
 * the signed-in member and the snack. Storing happens in the background, so `written` has to pass
 * between filling in and opening again.
 */
import { makeAutoObservable, observableRef } from 'mobx';
import { afterEach, expect, test, vi } from 'vitest';
import { parseUserProfile } from '../../common/account/userProfile';
import { apiClient } from './api';
import { keepForm } from './keepForm';
import { Page } from './page';
import { snack } from './snack';

const signIn = (id: number) => (apiClient.currentUser = parseUserProfile({ id }));
const poster = new File(['poster'], 'poster.jpg', { type: 'image/jpeg' });
const day = new Date('2026-03-01T15:00:00Z');
const blank = { title: '', day: new Date(0), types: [{ name: 'Regular' }], poster: undefined as File | undefined };

/** The form as a member opens it; `record` is there when one is edited. */
function open(record?: string) {
  const page = new Page({});
  // `makeAutoObservable` changes a plain object in place: without the clone, one case would fill
  // in `blank` for the next.
  const form = makeAutoObservable(structuredClone(blank), { poster: observableRef });
  // Set before `keepForm` notes what the form began with, so the record's own title doesn't count
  // as entered.
  if (record) form.title = record;
  snack.hide();
  keepForm(page, {
    name: record ? 'event_5' : 'event_new',
    state: form,
    fields: ['title', 'day', 'types'],
    files: { poster: { hold: () => [form.poster], take: (file) => (form.poster = file) } },
  });
  return { page, form };
}
const written = () => new Promise((resolve) => setTimeout(resolve, 300));
async function fill(record?: string) {
  const { page, form } = open(record);
  Object.assign(form, { title: 'Gebeya', day, poster });
  form.types.push({ name: 'VIP' });
  await written();
  return { page, form };
}
const filled = { title: 'Gebeya', day, types: [{ name: 'Regular' }, { name: 'VIP' }], poster };

afterEach(() => {
  signIn(7);
  // Closing a form forgets its draft: once for `event_new`, once for `event_5`.
  for (const record of [undefined, 'Old']) open(record).page.closed();
});

type Form = Awaited<ReturnType<typeof fill>>;
test.each<[string, { edited?: string; next?: (form: Form) => unknown; again?: string; finds: 'all' | 'nothing' }]>([
  ['the app was ended', { finds: 'all' }],
  ['the form was sent or left', { next: ({ page }) => page.closed(), finds: 'nothing' }],
  ['it was emptied again', { next: ({ form }) => Object.assign(form, structuredClone(blank)), finds: 'nothing' }],
  ['another member has signed in', { next: () => signIn(8), finds: 'nothing' }],
  [
    'its member is back after another one',
    {
      // Neither the closing of 7's page under member 8 nor 8's own form may remove what 7 entered.
      next: ({ page }) => {
        signIn(8);
        page.closed();
        open().page.closed();
        signIn(7);
      },
      finds: 'all',
    },
  ],
  ['the edited record is as it was', { edited: 'Old', again: 'Old', finds: 'all' }],
  ['the edited record has changed since', { edited: 'Old', again: 'Changed elsewhere', finds: 'all' }],
  ['something new is begun after an edit', { edited: 'Old', finds: 'nothing' }],
])('what a form held when %s', async (_, { edited, next, again, finds }) => {
  signIn(7);
  const before = await fill(edited);
  await next?.(before);
  await written();
  const { form } = open(again);
  const isBack = finds === 'all';
  // The fields are back at once, but the poster is read asynchronously.
  await vi.waitFor(() => expect(form).toEqual(isBack ? filled : { ...blank, title: again ?? '' }));
  expect(snack.message !== '').toBe(isBack);
});

test('a draft is put upon the record as it is by then', async () => {
  signIn(7);
  const { form } = open('Old');
  form.day = day;
  await written();
  // The title began and stayed as "Old", so the record's present one stands; only the day was
  // entered.
  expect(open('Changed elsewhere').form).toMatchObject({ title: 'Changed elsewhere', day });
});
