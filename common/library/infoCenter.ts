import { choice, type FieldsOf, link, text } from '../fields';

export const infoKinds = ['branch', 'support', 'link'] as const;
export type InfoKind = (typeof infoKinds)[number];

/** What is written of an entry. */
export const infoTexts = {
  title: text(200),
  subtitle: text(1000),
  phone: text(50),
  email: text(200),
  url: link(),
  map_url: link(),
  hours: text(200),
};
export const infoFields = { kind: choice(infoKinds), ...infoTexts };
export type InfoFields = FieldsOf<typeof infoFields>;

export interface ListedInfo extends InfoFields {
  id: number;
  /** Whether it is for everybody, or for a leader's team. */
  scope: 'global' | 'team';
  editable: boolean;
}
