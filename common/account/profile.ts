import { choice, text } from '../fields';
import { companyRanks } from '../network/companyRanks';

/** What members say of themselves everywhere in the app. What these texts must be besides is in `accountRules.ts`. */
export const profileFields = {
  full_name: text(100),
  phone: text(40),
  country: text(60),
  city: text(100),
  /** The name in their links. */
  handle: text(40),
};

/** What visitors leave on a member's page to hear more. */
export const leadFields = { full_name: profileFields.full_name, phone: profileFields.phone };

/** What a newcomer fills in beside the password. */
export const signUpFields = {
  full_name: profileFields.full_name,
  username: profileFields.handle,
  phone: profileFields.phone,
  gender: choice(['M', 'F']),
  email: text(200),
  country: profileFields.country,
  city: profileFields.city,
  /** The company's, which a leader confirms where it is not the first. */
  rank: choice(
    companyRanks.map(({ code }) => code),
    'CT',
  ),
};
