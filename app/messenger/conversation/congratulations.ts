const marks = ['🎉', '🏆', '🥳', '🎊', 'እንኳን ደስ', 'congrat', 'baga gammad', 'እንቋዕ ሓጎሰ', 'እንቋዕ ደስ'];

/** True for a text that congratulates somebody, in any of the app's languages. */
export const isCongratulation = (text: string): boolean => {
  const lower = text.toLowerCase();
  return marks.some((mark) => lower.includes(mark));
};
