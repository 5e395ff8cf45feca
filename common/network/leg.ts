import { color, type FieldsOf, text } from '../fields';

/** How a member has one of the own legs look: legs 1 to 4, and the trainee hub as number 5. */
export const legFields = {
  /** Empty until the owner gives it one. */
  team_name: text(60),
  color: color(),
  /** Where the picture is that was sent for it before. */
  photo_url: text(500),
};

export interface ListedLeg extends FieldsOf<typeof legFields> {
  leg_number: number;
}
