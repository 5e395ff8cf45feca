import { type Described, type FieldsOf, text, whole } from '../fields';
import type { heatWords, Status } from './words';

/**
 * What a member writes down about a prospect. Another field needs a column of this name beside it, and then a place in
 * the form, on the page and in the list's sheet. `sign`: when two records of one person become one, what is left over of
 * it stands behind this in the history; empty where nothing needs keeping. `searched`: the list's search looks through it.
 */
export const prospectFields = {
  full_name: { ...text(200), sign: '', searched: true },
  phone: { ...text(60), sign: '', searched: false },
  email: { ...text(200), sign: '📧', searched: true },
  gender: { ...text(20), sign: '', searched: false },
  age: { ...whole(10, 110), sign: '🎂', searched: false },
  country: { ...text(100), sign: '🌍', searched: false },
  city: { ...text(100), sign: '📍', searched: true },
  profession: { ...text(200), sign: '💼', searched: true },
  education: { ...text(200), sign: '🎓', searched: false },
  social_media: { ...text(300), sign: '💬', searched: false },
  dream: { ...text(1000), sign: '⭐', searched: true },
  challenge: { ...text(5000), sign: '🧩', searched: false },
  need: { ...text(5000), sign: '🎯', searched: false },
  want: { ...text(5000), sign: '❤️', searched: false },
  source: { ...text(60), sign: '', searched: false },
} satisfies Described & Record<string, { sign: string; searched: boolean }>;
export type ProspectField = keyof typeof prospectFields;
/** Free notes travel and are stored apart from these, with the appointment in front. */
export const longestNotes = 10_000;

/** A prospect as lists hold it. They are long and phones slow, so empty fields stay out. */
export interface ListedProspect extends Partial<FieldsOf<typeof prospectFields>> {
  id: number;
  status: Status;
  heat?: keyof typeof heatWords;
  appointment_date?: string;
  /** The appointment is over: ticked off in the agenda, or the prospect has decided since. */
  appointment_done?: boolean;
  alt_date?: string;
  /** With the appointment in front. */
  notes?: string;
  contact_count?: number;
  last_contact_at?: string;
  created_at: string;
  intake_answers?: { education?: string; occupation?: string; answers?: { q: string; a: string }[] };
  /** Wants no calls and messages. */
  no_contact?: boolean;
  /** Long texts are cut; the prospect's own page has them whole. */
  more?: boolean;
  /** Whose prospect it is, in lists of a team. */
  owner_name?: string;
  /** Leaders' reports count by these two. */
  called?: boolean;
  appointment?: boolean;
}
