/** What can be chosen in the coaching editors, for the app and the server. */

export const coachingModes = ['online', 'in_person', 'both'] as const;
export type CoachingMode = (typeof coachingModes)[number];

/** Ways to be paid, shown as they are. */
export const payoutMethods = [
  'telebirr',
  'cbe',
  'cbe_birr',
  'awash',
  'dashen',
  'abyssinia',
  'mpesa',
  'bank',
  'other',
] as const;
export type PayoutMethod = (typeof payoutMethods)[number];
