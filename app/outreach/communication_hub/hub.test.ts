/*
 * Runs the states for writing a campaign and for walking through its queue against a test server,
 * with the edges to the device replaced: confirmation, time picker, navigation, clipboard,
 * window.open and location. openHub logs in and starts the hub; queueFor sends a campaign through
 * it, reads the new id from the recorded navigation and has openQueue start the queue for it. The
 * server is started once for all tests, so they compare with numbers read beforehand instead of
 * fixed totals.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fillNames, obstacleTo } from '../../../common/outreach/campaigns';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { showMomentSheet } from '../../ui/MomentSheet';
import { CampaignAssistState } from './CampaignAssistScreen.state';
import { CommunicationHubState } from './CommunicationHubScreen.state';
import type { HubRecipientStatus } from './campaigns';
import { hubLabel } from './hub.texts';

// Every question is answered with yes unless a test queues another answer; undefined stands for
// declining.
vi.mock('../../core/ask', () => ({ ask: vi.fn(async () => true) }));
vi.mock('../../ui/MomentSheet', () => ({ showMomentSheet: vi.fn() }));
/**
 * vi.mock is moved above the imports, so what its factory uses must be hoisted as well; an
 * ordinary constant would not be initialised yet.
 */
const pushed = vi.hoisted(() => vi.fn());
vi.mock('../../core/navigator', () => ({ navigator: { layers: [], push: pushed } }));
const copied = vi.fn();
/**
 * window.open gives an object on success and null when nothing opened, and the states tell the two
 * apart.
 */
const opened = vi.fn((): object | null => ({}));
/**
 * A plain object records the address assigned to href, where a real location would navigate.
 */
const location = { href: '' };
beforeEach(() => {
  vi.stubGlobal('navigator', { clipboard: { writeText: copied } });
  vi.stubGlobal('open', opened);
  vi.stubGlobal('location', location);
});

const { address } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');
const pages: Page[] = [];
// splice(0) empties the list while handing out its pages, so that no page is closed again after
// the next test.
afterEach(() => {
  vi.clearAllMocks();
  for (const page of pages.splice(0)) page.closed();
});

async function openHub(member: string) {
  await login(member, 'demo1234');
  const page = new Page({});
  pages.push(page);
  const state = createState(CommunicationHubState, page);
  await state.start();
  return state;
}

/**
 * Logs nobody in: it relies on the session left by an earlier openHub.
 */
async function openQueue(campaignId: number) {
  const state = createState(CampaignAssistState, new Page({ campaignId }));
  await state.start();
  return state;
}

/** Sends to prospects on a channel, and opens the queue that comes up. */
async function queueFor(channel: 'whatsapp' | 'telegram' | 'sms' | 'email', many: number, message: string) {
  // The order matters: reachableListed depends on both the channel and the audience, so these are
  // set before anybody is picked from it.
  const hub = await openHub('ibo');
  hub.chooseChannel(channel);
  hub.audience = 'prospects';
  for (const person of hub.reachableListed.slice(0, many)) hub.toggle(person);
  hub.message = message;
  await hub.confirmAndSendCampaign();
  // The hub opens the queue by pushing a route with the campaign's id, which is the only place
  // where the test can learn it.
  const [, { campaignId }] = pushed.mock.lastCall as unknown as [string, { campaignId: number }];
  return { hub, state: await openQueue(campaignId) };
}

// The six digits of '+251 91-1' are not enough for a phone, the seven of '+123 45-67' are. Spaces
// around an e-mail address do no harm, one inside does.
test.each([
  [{ phone: '+251 91-1', email: '' }, 'no_phone', 'no_email'],
  [{ phone: '+123 45-67', email: ' a@b.et ' }, undefined, undefined],
  [{ phone: '', email: 'a b@c.et' }, 'no_phone', 'no_email'],
])('%j is reached by phone and e-mail where there is one', (person, byPhone, byEmail) => {
  expect(obstacleTo({ ...person, app: false }, 'telegram')).toBe(byPhone);
  expect(obstacleTo({ ...person, app: false }, 'email')).toBe(byEmail);
  expect(obstacleTo({ ...person, app: false }, 'inapp')).toBe('no_app');
});

// The name is chosen to break simple replacing. '$&' would insert the matched text if it were used
// as a replacement pattern, and '{{name}}' within the name would be filled again by a second pass.
// The short form is the first word, here '$&', and an unknown {{x}} stays.
test('names take their places, whatever is in them', () => {
  expect(fillNames('{{name}}, {{fullname}} {{x}}', ' $& {{name}} Tola')).toBe('$&, $& {{name}} Tola {{x}}');
});

test('whoever cannot be reached on a channel stays chosen for the others', async () => {
  const hub = await openHub('leader');
  hub.chooseChannel('whatsapp');
  hub.audience = 'prospects';
  hub.selectAll();
  const prospects = hub.selectedRecipients.length;
  expect(prospects).toBeGreaterThan(2);
  hub.chooseChannel('inapp');
  expect([hub.audience, hub.selectedRecipients]).toEqual(['members', []]);
  hub.search = ' ዳዊት አለሙ ';
  hub.selectAll();
  expect(hub.selectedRecipients).toMatchObject([{ name: 'ዳዊት አለሙ' }]);
  hub.chooseChannel('whatsapp');
  // The prospects chosen before come back, together with the one member added while inapp was on.
  expect(hub.selectedRecipients).toHaveLength(prospects + 1);
  // The search is still in place, so this second press takes out only the member it finds.
  hub.selectAll();
  expect(hub.selectedRecipients).toHaveLength(prospects);
});

test('a person is found by the number as members type it, and as it is stored', async () => {
  const hub = await openHub('ibo');
  hub.audience = 'prospects';
  const someone = hub.prospects.find(({ phone }) => phone.startsWith('+251'));
  // Cuts off '+251': a stored +251911234567 leaves 911234567, which is then typed as 0911234567,
  // as 0911 234567 and with the prefix again.
  const digits = someone?.phone.slice(4) ?? '';
  for (const typed of ['+251', `0${digits}`, `0${digits.slice(0, 3)} ${digits.slice(3)}`, `+251${digits}`]) {
    hub.search = typed;
    expect(hub.listedPeople).toContainEqual(someone);
  }
});

// A refused send must leave the text and the tab alone, or the member would lose what they wrote.
// An accepted one empties the message and the selection and moves to the history, where the text
// is trimmed and keeps its placeholder.
test('a message goes into the app and the history; one that is refused stays as it was written', async () => {
  const hub = await openHub('leader');
  hub.selectAll();
  const people = hub.selectedRecipients.length;
  hub.message = 'x'.repeat(3001);
  await hub.confirmAndSendCampaign();
  expect([snack.message, hub.message.length, hub.tab]).toEqual(['⚠️ This text is too long.', 3001, 'compose']);
  hub.message = ' Hi {{name}} ';
  await hub.confirmAndSendCampaign();
  expect(ask).toHaveBeenLastCalledWith(
    expect.objectContaining({ title: `Send to ${people} people?`, text: 'In the app · ⚡ Now' }),
  );
  expect(hubLabel('confirm_send', { n: 1 })).toBe('Send to 1 person?');
  expect(snack.message).toBe(`✅ Delivered to ${people}`);
  expect(hub).toMatchObject({ tab: 'history', message: '', selectedRecipients: [] });
  expect(hub.history[0]).toMatchObject({ text: 'Hi {{name}}', status: 'sent', total: people });
});

// The promise differs by channel: inapp messages go out at the set time, while for sms the member
// is only reminded and sends them personally.
test.each([
  ['inapp', /^⏰ Will be sent at /],
  ['sms', /^⏰ .+: we remind you, and you send them one by one$/],
] as const)('a message planned for %s says what will happen, waits, and can be cancelled', async (channel, promise) => {
  const hub = await openHub('leader');
  hub.chooseChannel(channel);
  // Rounded up to a whole minute and an hour added, so 10:00:20 gives 11:01:00. The exact
  // comparison with scheduled_at below then holds even if seconds are not kept.
  const hour = new Date(Math.ceil(Date.now() / 60_000) * 60_000 + 3_600_000);
  // Plays the member at the time picker: 100 seconds ahead is under the 3 minutes and must be
  // refused, then the valid time is saved.
  vi.mocked(showMomentSheet).mockImplementation(async (_title, _name, { save }) => {
    await expect(save(new Date(Date.now() + 100_000))).rejects.toThrow('at least 3 minutes');
    await save(hour);
    return hour;
  });
  await hub.pickScheduleTime();
  hub.selectAll();
  hub.message = 'Later';
  await hub.confirmAndSendCampaign();
  expect(snack.message).toMatch(promise);
  expect(hub.history[0]).toMatchObject({ status: 'scheduled', scheduled_at: hour });
  const state = await openQueue(hub.history[0]?.id ?? 0);
  await state.cancelSchedule();
  expect(state.campaign).toMatchObject({ status: 'cancelled', counts: { sent: 0 } });
});

test('ten people are walked through one after another, and each counts once', async () => {
  const { hub, state } = await queueFor('whatsapp', 10, 'Hi {{name}} & all');
  for (let place = 1; place <= 10; place++) {
    const person = state.current as HubRecipientStatus;
    // The queue shrinks by one each round: 10 wait at place 1, and 1 at place 10.
    expect(state.pending).toHaveLength(11 - place);
    await state.openCurrentDelivery(person);
    expect(opened).toHaveBeenLastCalledWith(
      expect.stringMatching(/^https:\/\/wa\.me\/\d{9,}\?text=Hi%20.+%20%26%20all$/),
      '_blank',
    );
    expect(state.opened).toBe(true);
    // Marks the same person twice at once, as a double tap would. The total of 10 at the end shows
    // that the second one did not count.
    await Promise.all([state.mark([person], 'sent'), state.mark([person], 'sent')]);
    expect(state.opened).toBe(false);
  }
  expect(state).toMatchObject({ current: undefined, campaign: { status: 'sent', counts: { sent: 10 } } });
  await hub.loadHubHistory();
  expect(hub.history[0]).toMatchObject({ total: 10, counts: { sent: 10, pending: 0 } });
});

test('Telegram gets the text from the clipboard; who is not to be contacted comes back only when asked for', async () => {
  const { hub, state } = await queueFor('telegram', 2, 'Hi {{name}}');
  const person = state.current as HubRecipientStatus;
  // Lets opening fail once. The text must be on the clipboard all the same, but the person must
  // not count as opened.
  opened.mockReturnValueOnce(null);
  await state.openCurrentDelivery(person);
  expect(copied).toHaveBeenCalledExactlyOnceWith(`Hi ${person.name.split(' ')[0]}`);
  expect([state.opened, snack.message]).toEqual([false, expect.stringContaining('Could not open')]);

  const before = hub.prospects.length;
  await state.markDoNotContact(person);
  // The hub holds its own list of prospects, so it has to load again before the marked person is
  // missing there.
  await hub.loadHubPeople();
  expect([hub.prospects.length, state.pending.length]).toEqual([before - 1, 1]);
  const [marked] = state.campaign?.people ?? [];
  // Declining leaves the queue at 1; the next call gets the usual yes and brings it back to 2.
  vi.mocked(ask).mockResolvedValueOnce(undefined);
  await state.continueWith(marked as HubRecipientStatus);
  expect(state.pending).toHaveLength(1);
  await state.continueWith(marked as HubRecipientStatus);
  expect(state.pending).toHaveLength(2);
});

// A group SMS needs one text for all, which {{fullname}} rules out. The pattern for the address
// asks for exactly three numbers parted by commas.
test('one SMS goes to all who read the same', async () => {
  const personal = await queueFor('sms', 3, 'Hi {{fullname}}');
  expect(personal.state.isGroupPossible).toBe(false);
  const { state } = await queueFor('sms', 3, 'Hi all');
  expect(state.isGroupPossible).toBe(true);
  // Answering no after the SMS app was opened means that nothing was sent, so all three stay
  // pending.
  vi.mocked(ask).mockResolvedValueOnce(undefined);
  await state.sendToAllAtOnce();
  expect(location.href).toMatch(/^sms:(\+?\d+,){2}\+?\d+\?body=Hi%20all$/);
  expect(state.pending).toHaveLength(3);
  await state.sendToAllAtOnce();
  expect(state.campaign).toMatchObject({ status: 'sent', counts: { sent: 3 } });
});
