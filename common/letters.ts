/** Letters of the same sound, which everybody mixes: ሠርግ and ሰርግ, ዓርብ and አርብ, ፀሐይ and ጸሀይ. */
const sameSound: [from: number, to: number][] = [
  [0x1210, 0x1200], // ሐ ሀ
  [0x1280, 0x1200], // ኀ ሀ
  [0x1220, 0x1230], // ሠ ሰ
  [0x12d0, 0x12a0], // ዐ አ
  [0x1340, 0x1338], // ፀ ጸ
];
const plain = new Map([
  ['ሃ', 'ሀ'],
  ['ኣ', 'አ'],
  ['’', "'"],
  ['‘', "'"],
  ['ʼ', "'"],
  ['`', "'"],
  // Names are pasted from web pages, chats and tables.
  ['\u00a0', ' '],
  ['\u202f', ' '],
  ['\t', ' '],
]);
for (const [from, to] of sameSound)
  for (let order = 0; order < 7; order++) {
    const letter = String.fromCharCode(to + order);
    plain.set(String.fromCharCode(from + order), plain.get(letter) ?? letter);
  }

/** The letters that have a plainer one, and those, in the same order. */
export const variants = [...plain.keys()].join('');
export const plainOnes = [...plain.values()].join('');
const anyVariant = new RegExp(`[${variants}]`, 'g');

/** Small letters, one spelling for each sound. The length stays, so places found in it hold in the text as written. */
export function plainSpelling(text: string): string {
  const small = text.toLowerCase();
  const same =
    small.length === text.length
      ? small
      : text.replace(/./gs, (letter) => (letter.toLowerCase().length === 1 ? letter.toLowerCase() : letter));
  return same.replace(anyVariant, (letter) => plain.get(letter) as string);
}

/** Finds what was typed of a name or a text, in whatever spelling. */
export const textIncludes = (text: string, typed: string): boolean =>
  plainSpelling(text).includes(plainSpelling(typed.trim()));

/** The beginning of a text, which never ends in half an emoji: the database refuses such a text, and phones show a box. */
export const cut = (text: string, longest: number): string =>
  text.length > longest ? text.slice(0, longest).replace(/[\p{Cs}\u200d]+$/u, '') : text;
