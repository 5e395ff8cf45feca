/*
 * Runs the states of both affirmation cards without drawing them, on a faked clock and with chosen
 * random numbers, so that the starting line and each turn can be foretold. The lines themselves
 * come from the real text files. Cards that were started are closed at the end, and the language
 * goes back to Amharic, since it is shared.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { lifeAreas } from '../../common/growth/lifeAreas';
import { languages } from '../../common/words';
import { setAppLanguage } from '../core/language';
import { createState, Page } from '../core/page';
import { DailyAffirmationCardState } from './DailyAffirmationCard.state';
import { LifeAreaAffirmationCardState } from './LifeAreaAffirmationCard.state';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] }));
afterEach(() => void vi.useRealTimers());

test('the daily affirmation begins further on each day, moves on every 8 seconds and waits while it is held', () => {
  const begin = (date: string, random: number) => {
    vi.setSystemTime(date);
    // Answers just the one call that the starting index makes.
    vi.spyOn(Math, 'random').mockReturnValueOnce(random);
    return createState(DailyAffirmationCardState, new Page({}));
  };
  // Midnight is Addis Ababa's.
  expect(begin('2026-12-31T21:00:00Z', 0).index).toBe(0);
  // In Addis Ababa it is 23:59 on 2 January: one day gives 7, and 0.99 of 5 rounds down to 4.
  expect(begin('2027-01-02T20:59:00Z', 0.99).index).toBe(11);
  expect(begin('2027-01-15T12:00:00Z', 0.5).index).toBe(0);

  const card = begin('2027-01-15T12:00:00Z', 0);
  card.start();
  card.step(1);
  card.step(1);
  expect(card.index).toBe(0);
  card.step(-1);
  // The card began at 98, went over 99 to 0 and back to 99. That last step began the 8 seconds
  // anew, so one millisecond is still missing.
  vi.advanceTimersByTime(7999);
  expect(card.index).toBe(99);
  card.hold(true);
  vi.advanceTimersByTime(8000);
  expect(card.index).toBe(99);
  card.hold(false);
  vi.advanceTimersByTime(8000);
  expect(card.index).toBe(0);
  card.page.closed();
  expect(vi.getTimerCount()).toBe(0);
});

test('affirmations follow the app’s language, and each line is there in all four', async () => {
  const cards = [
    [createState(DailyAffirmationCardState, new Page({})), 100],
    [createState(LifeAreaAffirmationCardState, new Page({})), 35],
  ] as const;
  for (const [card] of cards) card.start();
  // Holding undefined from the start, it keeps a list that is still empty from passing as loaded.
  const seen = new Set<string | undefined>([undefined]);
  for (const language of languages) {
    setAppLanguage(language);
    for (const [card, count] of cards) {
      await vi.waitFor(() => expect(seen).not.toContain(card.affirmations[0]));
      expect(card.affirmations.filter(Boolean)).toHaveLength(count);
      seen.add(card.affirmations[0]);
    }
  }
  for (const [card] of cards) card.page.closed();
  setAppLanguage('am');
});

test('affirmations for trainees take each area in turn, or stay with the chosen one', async () => {
  vi.setSystemTime('2027-01-01T12:00:00Z');
  vi.spyOn(Math, 'random').mockReturnValueOnce(0);
  setAppLanguage('en');
  const card = createState(LifeAreaAffirmationCardState, new Page({}));
  card.start();
  await vi.waitFor(() => expect(card.affirmations).toHaveLength(35));
  const areas = card.shownList.map(({ area }) => area);
  expect(areas.slice(0, 14)).toEqual([...lifeAreas, ...lifeAreas]);

  card.selectArea(lifeAreas[1]);
  expect(card.shownList[card.position]?.text).toBe('I love my family and give them my time with joy.');
  card.step(-1);
  expect([card.position, card.shownList.length]).toEqual([4, 5]);
  // From index 4 three turns lead to 7, which is place 2 of 5.
  vi.advanceTimersByTime(3 * 8000);
  expect(card.position).toBe(2);
  card.page.closed();
  setAppLanguage('am');
});
