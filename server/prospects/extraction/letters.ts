/** Letters of the same sound, which everybody mixes: ሠርግ and ሰርግ, ዓርብ and አርብ, ፀሐይ and ጸሀይ. */
const sameSound: [from: number, to: number][] = [
  [0x1210, 0x1200], // ሐ ሀ
  [0x1280, 0x1200], // ኀ ሀ
  [0x1220, 0x1230], // ሠ ሰ
  [0x12d0, 0x12a0], // ዐ አ
  [0x1340, 0x1338], // ፀ ጸ
];
const folded = new Map<string, string>([
  ['ሃ', 'ሀ'],
  ['ኣ', 'አ'],
  ['’', "'"],
  ['‘', "'"],
  ['ʼ', "'"],
  ['`', "'"],
  ['፡', ' '],
]);
for (const [from, to] of sameSound)
  for (let order = 0; order < 7; order++) {
    const plain = String.fromCharCode(to + order);
    folded.set(String.fromCharCode(from + order), folded.get(plain) ?? plain);
  }

/** Small letters, one spelling for each sound. The length stays, so places found in it hold in the text as written. */
export const fold = (text: string): string =>
  text.replace(/(?<=\d)፡(?=\d)/g, ':').replace(/./gs, (letter) => {
    const small = letter.toLowerCase();
    return folded.get(letter) ?? (small.length === 1 ? small : letter);
  });

/**
 * Finds any of these words in folded text, also with the little words that Amharic and Tigrinya write in front (በአርብ,
 * ለነገ) and the endings of Oromo. Give the words in any spelling.
 */
export const anyOf = (words: string): string =>
  `(?<!\\p{L})(?:እስከ|በ|ለ|የ|ከ|ብ|ን|ካብ )?(?:${fold(words)})(?:ን|ም|tti|rra|s)?(?!\\p{L})`;
