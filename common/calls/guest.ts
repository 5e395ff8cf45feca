import { type FieldsOf, flag, text, whole } from '../fields';

/** Who comes into a room without an account. A voice room asks for the name alone. */
export const guestFields = {
  name: text(100),
  phone: text(60),
};

/** A link with which guests come into a group's voice room. */
export const guestLinkFields = {
  /** For whom it is. */
  label: text(100),
  max_uses: whole(1, 200),
  can_speak: flag(),
};

export interface ListedGuestLink extends FieldsOf<typeof guestLinkFields> {
  id: number;
  url: string;
  uses: number;
}
