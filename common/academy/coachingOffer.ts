import { amount, choice, day, type FieldsOf, flag, group, id, link, list, text, time, whole } from '../fields';

const mode = choice(['online', 'in_person', 'both'], 'online');
export type CoachingMode = (typeof mode.choices)[number];

/** What visitors read about a leader's coaching. The columns are called the same without `coaching_`. */
export const coachingFields = {
  coaching_enabled: flag(),
  coaching_topic: text(200),
  coaching_description: text(2000),
  coaching_mode: mode,
  coaching_meet_link: link(),
  coaching_location: text(300),
};

/** What can be booked. `usual` holds where nothing is said. */
export const serviceFields = {
  title: text(200),
  description: text(1000),
  /** In minutes. */
  duration: { ...whole(5, 24 * 60), usual: 60 },
  price: amount(1e7),
  mode,
  active: flag(),
};
export const servicesFields = { services: list(50, group({ id: id(), ...serviceFields })) };
export interface CoachingService extends FieldsOf<typeof serviceFields> {
  id: number;
}

/** The hours of a usual week in which visitors can book, and how short before and how long ahead. */
export const availabilityFields = {
  slots: list(
    50,
    group({
      /** 1 Monday to 7 Sunday. */
      weekday: choice([1, 2, 3, 4, 5, 6, 7], 1),
      start: time(),
      end: time(),
    }),
  ),
  notice_hours: { ...whole(0, 1000), usual: 6 },
  days_ahead: { ...whole(0, 365), usual: 21 },
};
export interface WeeklyHours {
  weekday: number;
  start: string;
  end: string;
}

/** Days on which nobody can book. */
export const daysOffFields = { days: list(400, group({ day: day(), reason: text(200) })) };
export interface DayOff {
  day: string;
  reason: string;
}

/** Where visitors pay the leader. The ways to be paid are shown as they are. */
export const payoutFields = {
  method: choice(['telebirr', 'cbe', 'cbe_birr', 'awash', 'dashen', 'abyssinia', 'mpesa', 'bank', 'other'], 'other'),
  name: text(100),
  number: text(60),
  holder: text(100),
};
export const payoutsFields = { accounts: list(20, group(payoutFields)) };
export type PayoutAccount = FieldsOf<typeof payoutFields>;

export interface CoachingSettings extends FieldsOf<typeof coachingFields> {
  coaching_notice_hours: number;
  coaching_days_ahead: number;
}

/** All that the profile hub tells a leader of it. */
export interface ListedCoaching {
  insights: { earned: number; upcoming: number; pending: number };
  /** The organisation's share of a price. */
  service_pct: number;
  services_all: CoachingService[];
  availability: WeeklyHours[];
  blocked: DayOff[];
  pay_accounts: PayoutAccount[];
  editable?: CoachingSettings;
}
