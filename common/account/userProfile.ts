/*
 * Turns the account that the server sends into the record that the app keeps. The parser reads it
 * key by key through two helpers, one for texts and one for whole numbers, which make undefined of
 * both null and a missing key; required fields then get a fallback. The flags are compared
 * directly instead.
 */
import type { FieldsOf } from '../fields';
import type { JsonOf } from '../json';
import type { profileFields } from './profile';

/** The signed-in member, as the server sends it. */
export interface OwnAccount extends Omit<FieldsOf<typeof profileFields>, 'city'> {
  id: number;
  email: string;
  role: string;
  status: string;
  language: string | null;
  timezone: string | null;
  profile_photo: string | null;
  email_verified: boolean;
  last_login_at: string | null;
  created_at: string;
  application_status: string | null;
  business_id: number | null;
  referral_code: string;
  /** There is an outside training platform to go to. */
  has_zentrova: boolean;
  /** Was a trainee, and has yet to agree to the conduct of IBOs. */
  has_to_agree: boolean;
}

/** The same, as the app keeps it. */
export interface UserProfile {
  id: number;
  full_name: string;
  email: string;
  phone?: string | undefined;
  role: string;
  status: string;
  country?: string | undefined;
  language?: string | undefined;
  timezone?: string | undefined;
  profile_photo?: string | undefined;
  email_verified: boolean;
  last_login_at?: string | undefined;
  created_at?: string | undefined;
  application_status?: string | undefined;
  business_id?: number | undefined;
  handle?: string | undefined;
  referral_code?: string | undefined;
  has_zentrova?: boolean;
  has_to_agree?: boolean;
}

export function parseUserProfile(json: JsonOf<OwnAccount>): UserProfile {
  // A value that is not a string is kept as JSON, so 5 becomes "5" instead of failing. An empty
  // string passes unchanged, and the `??` fallbacks below don't replace it.
  const text = (key: keyof OwnAccount): string | undefined => {
    const value = json[key];
    return value === undefined || value === null
      ? undefined
      : typeof value === 'string'
        ? value
        : JSON.stringify(value);
  };
  // Stricter than `text`: a number in quotes throws and ends the whole parse. Fractions are cut
  // towards zero, 7.9 to 7.
  const whole = (key: keyof OwnAccount): number | undefined => {
    const value = json[key];
    if (value === undefined || value === null) return undefined;
    if (typeof value !== 'number') throw new TypeError(`${key} is not a number`);
    return Math.trunc(value);
  };
  // An account without an id gets 0. `email_verified` also accepts the number 1; the two `has_`
  // flags accept true alone, so 1 reads as false there.
  return {
    id: whole('id') ?? 0,
    full_name: text('full_name') ?? '',
    email: text('email') ?? '',
    phone: text('phone'),
    role: text('role') ?? 'ibo',
    status: text('status') ?? 'active',
    country: text('country'),
    language: text('language'),
    timezone: text('timezone'),
    profile_photo: text('profile_photo'),
    email_verified: json.email_verified === true || json.email_verified === 1,
    last_login_at: text('last_login_at'),
    created_at: text('created_at'),
    application_status: text('application_status'),
    business_id: whole('business_id'),
    handle: text('handle'),
    referral_code: text('referral_code'),
    has_zentrova: json.has_zentrova === true,
    has_to_agree: json.has_to_agree === true,
  };
}
