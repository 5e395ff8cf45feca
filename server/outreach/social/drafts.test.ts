/*
 * Checks `draftByRules` without a model: its texts differ and leave no gaps, and the themes found
 * in a topic choose the steps and the hashtags.
 */
import { expect, test } from 'vitest';
import { draftByRules } from './drafts';

const languages = ['am', 'en', 'om', 'ti'] as const;
/**
 * The Latin topics begin with a capital because the opening capitalises the first letter; a
 * lower-case one would fail `toContain`.
 */
const topics = ['Morning habits', 'ቤተሰብ', 'Kaayyoo waggaa', 'ንብ ማነብ'];
const tones = ['inspire', 'educate', 'story', 'invite'] as const;
const platforms = ['facebook', 'telegram', 'tiktok', 'youtube', 'instagram', 'linkedin', 'whatsapp'] as const;

test('each topic, tone, platform and language makes another text, with the topic in it and nothing left open', () => {
  const texts = topics.flatMap((topic) =>
    tones.flatMap((tone) =>
      platforms.flatMap((platform) =>
        languages.map((language) => {
          const { text, hashtags } = draftByRules(topic, tone, platform, language);
          expect(text).toContain(topic);
          expect(text).not.toMatch(/[{}]|undefined/);
          for (const tag of hashtags) expect(tag).toMatch(/^[\p{L}\p{M}\p{N}_]+$/u);
          return text;
        }),
      ),
    ),
  );
  expect(new Set(texts).size).toBe(texts.length);
});

test('a topic that touches several themes takes a step from each, in its own order', () => {
  const { text, hashtags } = draftByRules('family, health and money', 'educate', 'telegram', 'en');
  expect(text).toMatch(/1\. Eat together.*2\. Drink.*3\. Learn a skill/s);
  // Four words make no tag of their own, so the themes' tags come first; Telegram bears two, which
  // cuts off Money.
  expect(hashtags).toEqual(['Family', 'Health']);
});

// With one theme the list ends in its tag and two general ones, so `at(-3)` finds it whether or
// not the topic made a tag.
test.each([
  ['ግብዣ', 'am', 'እድገት'],
  ['ስለ ምግብ', 'am', 'ጤና'],
  ['Time with my children', 'en', 'Family'],
  ['How to start a business at home', 'en', 'Money'],
  ['ኔትወርክ ማርኬቲንግ', 'ti', 'ጉጅለ'],
] as const)('the theme of "%s" (%s) is %s', (topic, language, tag) =>
  expect(draftByRules(topic, 'story', 'instagram', language).hashtags.at(-3)).toBe(tag),
);
