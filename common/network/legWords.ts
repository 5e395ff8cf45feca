/** What a leg is called beside its name, and until its owner gives it one. */
export const legWords = { am: 'ሌግ {letter}', en: 'Leg {letter}', om: 'Leg {letter}', ti: 'ሌግ {letter}' };
export const traineeHubWords = {
  am: 'የሰልጣኞች ማዕከል',
  en: 'Trainee hub',
  om: 'Giddugala leenjifamtootaa',
  ti: 'ማእከል ተመሃሮ',
};

/** Legs 1 to 4 are A to D; the trainee hub, number 5, has no letter. */
export const legLetter = (leg: number): string => 'ABCD'[leg - 1] ?? '';
/** 0 for what is no leg's letter. */
export const legOfLetter = (letter: string): number => (letter.length === 1 ? 'ABCD'.indexOf(letter) + 1 : 0);

/** Until their owner has chosen others. */
export const legColors = ['#8B5CF6', '#10B981', '#FACC15', '#60A5FA', '#06B6D4'];
