/** How a team's prospects can stand: who needs something today first, the newest, the uncalled, or by appointment. */
export const prospectOrders = ['due', 'recent', 'uncalled', 'appt'] as const;
export type ProspectOrder = (typeof prospectOrders)[number];

/** So many of them travel to the phone at once. */
export const listedAtOnce = 300;
