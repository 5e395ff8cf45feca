import { expect, test } from 'vitest';
import { isCorrected } from './corrected';

test.each([
  ['a letter', true, 'Do I need mony?', 'Do I need money?'],
  ['ፊደል', true, 'ወተት ግዛ', 'ወተት ግዙ'],
  ['a letter of a name', true, 'Selam Mene', 'Selam Mine'],
  ['more words', true, 'Is it free', 'Is it free on Sunday, too?'],
  ['a word in between', true, 'Be kind.', 'Be very kind.'],
  ['another question', false, 'Do I need money?', 'Where do you meet?'],
  ['another one that begins alike', false, 'What does it cost?', 'What does it bring?'],
  ['another small word', false, 'milk', 'bread'],
])('%s: the same one is %s', (_, isSame, before, now) => expect(isCorrected(before, now)).toBe(isSame));
