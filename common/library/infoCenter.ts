export const infoKinds = ['branch', 'support', 'link'] as const;
export type InfoKind = (typeof infoKinds)[number];

/** What is written of an entry, in the order in which it is sent. */
export const infoFields = ['title', 'subtitle', 'phone', 'email', 'url', 'map_url', 'hours'] as const;
export type InfoFields = Record<(typeof infoFields)[number], string> & { kind: InfoKind };
