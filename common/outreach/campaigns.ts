import { choice, type FieldsOf, list, moment, text } from '../fields';
import { firstName } from '../names';
import { phoneDigits } from '../phones';
import type { Words } from '../words';

/** What the communication hub's screens and the server share. */

/** The server delivers what goes into the app; for the others the member sends one message after another. */
export const hubChannels = ['inapp', 'whatsapp', 'telegram', 'sms', 'email'] as const;
export type HubChannel = (typeof hubChannels)[number];

/** One message to many people. */
export const campaignFields = {
  channel: choice(hubChannels),
  text: text(3000),
  /** When to send it; at once without. */
  scheduled_at: moment(),
  /** Of the people, as they are listed. */
  keys: list(10_000, text(20)),
};

export interface ListedCampaign extends Omit<FieldsOf<typeof campaignFields>, 'keys'> {
  id: number;
  status: string;
  total: number;
  counts: Record<'sent' | 'read' | 'replied' | 'pending' | 'skipped' | 'failed', number>;
  created_at: string;
  /** Where one campaign is asked for. */
  people?: ListedDelivery[];
}

/** One message of a campaign, to one person. */
export interface ListedDelivery {
  id: number;
  /** `prospect`, or a member's role. */
  type: string;
  name: string;
  status: string;
  read: boolean;
  replied: boolean;
  /** Of whoever is still to be written to. */
  phone?: string;
  email?: string;
  /** Why it did not go out. */
  note?: string;
}

/** Somebody to whom a campaign can go: a member of the own team or an own prospect. */
export interface HubRecipient {
  key: string;
  /** A member's role. */
  type: string;
  name: string;
  phone: string;
  email: string;
  /** "A" to "D", or empty. */
  leg: string;
  photo: string;
  app: boolean;
  /** A member whom the team's figures don't count. */
  inactive: boolean;
}

interface Reachable {
  /** Uses the app. */
  app: boolean;
  phone: string;
  email: string;
}

export const hasValidEmail = ({ email }: Pick<Reachable, 'email'>): boolean =>
  /^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email.trim());

/** Why somebody cannot be reached on a channel. */
export const obstacleWords = {
  no_app: { am: 'አፑ የለውም', en: 'No app', om: 'Appii hin qabu', ti: 'ኣፕ የብሉን' },
  no_phone: { am: 'ስልክ የለም', en: 'No phone', om: 'Bilbila hin qabu', ti: 'ስልኪ የብሉን' },
  no_email: { am: 'ኢሜይል የለም', en: 'No email', om: 'Imeeyilii hin qabu', ti: 'ኢመይል የብሉን' },
} satisfies Record<string, Words>;

export function obstacleTo(person: Reachable, channel: HubChannel): keyof typeof obstacleWords | undefined {
  if (channel === 'inapp') return person.app ? undefined : 'no_app';
  if (channel === 'email') return hasValidEmail(person) ? undefined : 'no_email';
  return phoneDigits(person.phone).length >= 7 ? undefined : 'no_phone';
}

/** The message as one person reads it: "{{name}}" is the first name, "{{fullname}}" the whole. */
export function fillNames(text: string, name: string): string {
  return text.replace(/\{\{(full)?name\}\}/g, (_, whole) => (whole ? name.trim() : firstName(name)));
}
