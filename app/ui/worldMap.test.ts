/*
 * Checks the map without a real canvas: the model is stepped by hand, the projection is compared
 * with worked numbers, and painting goes to an object that notes the texts. The model draws real
 * random numbers here, so the first test asserts only what holds for every draw.
 */
import { expect, test } from 'vitest';
import { paintWorldMap, WorldArcsAnimation, worldProjection } from './worldMap';

test('arcs fly to the planned cities first, never too many at once, and reached cities keep a glow', () => {
  const model = new WorldArcsAnimation();
  expect(model.arcs.map(({ from, to }) => [from, to])).toEqual([1, 2, 3, 4, 5, 6].map((city) => [0, city]));
  const seen = new Set(model.arcs);
  let most = 0;
  for (let second = 0; second < 300; second += 0.05) {
    model.advanceWorldMapAnimation(0.05);
    for (const arc of model.arcs) seen.add(arc);
    most = Math.max(most, model.arcs.length);
  }
  // A set keeps the order of insertion: entries 0 to 5 came from the constructor, so 6 to 15 are
  // the ten cities that were left in the queue.
  expect([...seen].slice(6, 16).map(({ to }) => to)).toEqual([7, 8, 13, 14, 9, 18, 22, 31, 32, 36]);
  expect(most).toBeGreaterThan(10);
  expect(most).toBeLessThanOrEqual(28);
  expect([...seen].every(({ from, to }) => from !== to && to > 0 && to < 48)).toBe(true);
  expect(Math.min(...model.glow.values())).toBeGreaterThanOrEqual(0.25);
});

test('home lies in the upper part of a tall box and in the middle of a wide one', () => {
  const tall = worldProjection(400, 800);
  // 400 is less than 0.9 * 800, so this box counts as portrait: the scale is 2.3 * 400 / 360, and
  // 10.74 is 38.74 - 28.
  expect([tall.x(38.74), tall.y(9.03)]).toEqual([200 + 10.74 * (920 / 360), 320]);
  const wide = worldProjection(800, 400);
  expect([wide.x(13.5), wide.y(9.03)]).toEqual([400, 208]);
});

test('names a country once, in the language asked for, where there is room', () => {
  const model = new WorldArcsAnimation();
  model.arcs = [3, 13, 4, 5, 22].map((to) => ({ from: 0, to, progress: 1, duration: 3, life: 9, flash: 0 }));
  // Gives the texts in the order they are drawn. What the painter assigns is kept on the proxy's
  // target; other names read from it give a function, whose result can serve as a gradient.
  const labels = (language: 'om' | 'en', width: number, height: number) => {
    const texts: string[] = [];
    const canvas = new Proxy({} as Record<string, unknown>, {
      get: (known, name) =>
        known[name as string] ??
        (name === 'measureText'
          ? () => ({ width: 40 })
          : (text: string) => (name === 'fillText' ? texts.push(text) : { addColorStop() {} })),
    });
    paintWorldMap(canvas as never, width, height, model, language);
    return texts;
  };
  expect(labels('om', 1600, 800)).toEqual(['Itoophiyaa', 'Ameerikaa', 'Jarmanii', 'Ingilizii', 'Afrikaa Kibbaa']);
  // On a phone the USA lies beyond the edge, and the UK too near to Germany.
  expect(labels('en', 360, 740)).toEqual(['Ethiopia', 'Germany', 'South Africa']);
  expect(labels('en', 0, 740)).toEqual([]);
});
