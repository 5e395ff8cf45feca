import type { Values, Words } from '../../../common/words';
import type { Row } from '../../core/database';

const milestones = [21, 66, 90];
const words = {
  first: {
    am: 'የመጀመሪያው ቀን ከሁሉም ይከብዳል። አንድ ትንሽ እርምጃ ይበቃል።',
    en: 'The first day is the hardest. One small step is enough.',
    om: "Guyyaan jalqabaa hunda caalaa ulfaata. Tarkaanfiin xiqqaan tokko ni ga'a.",
    ti: 'ቀዳማይ መዓልቲ ካብ ኩሉ ይኸብድ። ሓንቲ ንእሽቶ ስጉምቲ እኹል እያ።',
  },
  again: {
    am: 'ከ{day} ቀን {yes} ቀን ሰርተውታል፤ ይህን ማንም አይወስድብዎትም። በሚቀጥለው ቀን ይቀጥሉ።',
    en: 'You did it on {yes} of {day} days, and nobody takes that away. Go on with the next one.',
    om: 'Guyyaa {day} keessaa guyyaa {yes} hojjetteetta; kana eenyullee si irraa hin fudhatu. Isa itti aanu itti fufi.',
    ti: 'ካብ {day} መዓልቲ {yes} መዓልቲ ገይርኩምዎ፤ ነዚ ዋላ ሓደ ኣይወስደልኩምን። ኣብ ዝቕጽል መዓልቲ ቀጽሉ።',
  },
  streak: {
    am: 'ተከታታይ ቀንዎ {streak} ደርሷል። {left} ሲጨምሩ {next} ይሞላል።',
    en: 'Your streak has reached {streak}. {left} more and it is {next}.',
    om: "Guyyoonni kee walitti aanan {streak} ga'aniiru. {left} yoo dabalte {next} guuta.",
    ti: 'ተኸታታሊ መዓልታትኩም {streak} በጺሑ። {left} እንተወሲኽኩም {next} ይመልእ።',
  },
};

/** What to tell somebody who finds it hard, from what they have done so far; nothing before their first answer. */
export function encouragementFor({
  day,
  total_days,
  yes,
  no,
  current_streak: streak,
}: Row): [Words, Values] | undefined {
  if (day > total_days || yes + no === 0) return undefined;
  if (!yes) return [words.first, {}];
  if (streak < 3) return [words.again, { day, yes }];
  const next = milestones.find((days) => days > streak);
  return next ? [words.streak, { streak, next, left: next - streak }] : undefined;
}
