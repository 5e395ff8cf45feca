/** Each language in itself, short enough to stand side by side. */
export const languageNames = [
  ['am', 'አማርኛ'],
  ['en', 'English'],
  ['om', 'Oromoo'],
  ['ti', 'ትግርኛ'],
] as const;
