/** What the host can pin for all, with its sign. */
export const pinKinds = [
  ['link', '🔗'],
  ['book', '📖'],
  ['product', '🛍️'],
  ['join', '🚀'],
  ['profile', '👤'],
] as const;
export type PinKind = (typeof pinKinds)[number][0];
