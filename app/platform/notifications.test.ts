/*
 * Calls showNotification with the sounds, the service worker and the locks replaced by stubs, and
 * gathers what would be heard. Notifications are granted, then denied, first outside a talk and
 * then with each phoneCall flag set in turn. Held locks lie in one set, which must be empty again
 * between rounds.
 */
import { runInAction } from 'mobx';
import { expect, test, vi } from 'vitest';
import { type Channel, showNotification } from './notifications';
import { phoneCall } from './phoneCall';
import { playSound } from './sounds';

vi.mock('./sounds', () => ({
  sounds: { qvl_alarm: 'alarm', qvl_msg: 'message' },
  playSound: vi.fn(() => ({ heard: Promise.resolve(true) })),
  vibrate() {},
}));
const shown = vi.fn(async (_title: string, _options: NotificationOptions) => {});
vi.mock('./worker', () => ({ runningWorker: async () => ({ showNotification: shown }) }));

test('into a talk sounds no alarm, nor what the page would play where the phone does not notify', async () => {
  const held = new Set<{ name: string }>();
  const request = async (name: string, ...more: unknown[]) => {
    const lock = { name };
    held.add(lock);
    // The callback comes last, whether or not options stand before it; the lock is held until its
    // promise settles.
    await (more.at(-1) as () => Promise<void>)();
    held.delete(lock);
  };
  vi.stubGlobal('document', { visibilityState: 'visible' });
  vi.stubGlobal('navigator', { locks: { request, query: async () => ({ held: [...held] }) } });

  /** What the page plays, and what the phone itself may sound for. */
  const heard = async (permission: NotificationPermission) => {
    vi.stubGlobal('Notification', { permission });
    vi.clearAllMocks();
    for (const channel of ['qvl_alarm_v2', 'qvl_chat_v3'] satisfies Channel[])
      await showNotification({ channel, number: 1, title: channel, body: '' });
    const byPhone = shown.mock.calls.filter(([, { silent }]) => !silent).map(([title]) => title);
    return [...vi.mocked(playSound).mock.calls.map(([sound]) => sound), ...byPhone];
  };
  // Granted, the page plays the alarm, so that notification is silent, and the phone sounds for
  // the chat; denied, the page plays both.
  const usual = [
    ['alarm', 'qvl_chat_v3'],
    ['alarm', 'message'],
  ];
  expect([await heard('granted'), await heard('denied')]).toEqual(usual);
  for (const talk of ['inRoom', 'isOpen'] as const) {
    runInAction(() => (phoneCall[talk] = true));
    expect([await heard('granted'), await heard('denied')]).toEqual([['qvl_chat_v3'], []]);
    runInAction(() => (phoneCall[talk] = false));
    // Letting go takes a moment after the flag falls; a leftover lock would reach into the next
    // round.
    await vi.waitFor(() => expect(held.size).toBe(0));
  }
});
