import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { languages } from '../core/language';
import { createState, Page } from '../core/page';
import { DailyAffirmationCardState } from './DailyAffirmationCard.state';
import { LifeAreaAffirmationCardState } from './LifeAreaAffirmationCard.state';

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] }));
afterEach(() => void vi.useRealTimers());

test('the daily affirmation begins further on each day, moves on every 8 seconds and waits while it is held', async () => {
  const begin = (date: string, random: number) => {
    vi.setSystemTime(date);
    vi.spyOn(Math, 'random').mockReturnValueOnce(random);
    return createState(DailyAffirmationCardState, new Page({}));
  };
  // Midnight is Addis Ababa's.
  expect(begin('2026-12-31T21:00:00Z', 0).index).toBe(0);
  expect(begin('2027-01-02T20:59:00Z', 0.99).index).toBe(11);
  expect(begin('2027-01-15T12:00:00Z', 0.5).index).toBe(0);

  const card = begin('2027-01-15T12:00:00Z', 0);
  await card.start();
  expect(card.affirmations).toHaveLength(100);
  expect(card.affirmations.every((words) => languages.every((language) => words[language]))).toBe(true);
  card.step(1);
  card.step(1);
  expect(card.index).toBe(0);
  card.step(-1);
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

test('affirmations for trainees take each area in turn, or stay with the chosen one', async () => {
  vi.setSystemTime('2027-01-01T12:00:00Z');
  vi.spyOn(Math, 'random').mockReturnValueOnce(0);
  const card = createState(LifeAreaAffirmationCardState, new Page({}));
  await card.start();
  const areas = card.shownList.map((words) => words.area);
  expect(areas).toHaveLength(35);
  expect(new Set(areas.slice(0, 7)).size).toBe(7);
  expect(areas.slice(7, 14)).toEqual(areas.slice(0, 7));
  expect(card.shownList.every((words) => languages.every((language) => words[language]))).toBe(true);

  card.selectArea('family');
  expect(card.shownList[card.position]?.en).toBe('I love my family and give them my time with joy.');
  card.step(-1);
  expect([card.position, card.shownList.length]).toEqual([4, 5]);
  vi.advanceTimersByTime(3 * 8000);
  expect(card.position).toBe(2);
  card.page.closed();
});
