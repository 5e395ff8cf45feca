import { autorun } from 'mobx';
import { expect, test, vi } from 'vitest';

test('the day that stands over messages follows when the next one begins', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T20:00') });
  const [{ dayLabel }] = await Promise.all([import('./words'), import('../core/api')]);
  const evening = new Date();
  const shown: string[] = [];
  const stop = autorun(() => shown.push(dayLabel(evening)));
  vi.setSystemTime(new Date('2026-03-06T07:00'));
  vi.advanceTimersByTime(60_000);
  expect(shown).toEqual(['ዛሬ', 'ትናንት']);
  stop();
  vi.useRealTimers();
});
