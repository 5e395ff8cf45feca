/*
 * Answers a POST with form data read from a pasted text. The prepare step runs the rules of
 * extractProspect first, then hands `written` both the request for the model and the rules'
 * result. The handler gets one Extraction with the flag is_ai and adds a lookup of duplicates by
 * phone. readAnswer brings the model's raw answer into the same shape, with `rest` taken over from
 * the rules.
 */
import { wallClock } from '../../../common/clock';
import { normalizePhone, phoneDigits, phoneMatchKey } from '../../../common/phones';
import { written } from '../../core/ai';
import type { Row } from '../../core/database';
import { textIn } from '../../core/fields';
import { post } from '../../core/http';
import { duplicatesOf } from '../duplicates';
import { type Extraction, extractProspect } from './extract';

/**
 * Serves twice: the instructions ask for these names, and readAnswer copies no others from the
 * answer into the data.
 */
const fields = [
  'full_name',
  'phone',
  'email',
  'country',
  'city',
  'profession',
  'social_media',
  'dream',
  'challenge',
  'need',
  'notes',
  'age',
  'gender',
  'source',
  'meeting_type',
  'appointment',
  'alt_appointment',
];

/**
 * The model's answer, as far as it can be used: a number that does not stand in the text is an invention. What the text
 * says of others is left to the rules.
 */
function readAnswer(answer: Row, text: string, { people, rest }: Extraction): Extraction | undefined {
  const data: Extraction['data'] = {};
  for (const field of fields) {
    const value = answer[field];
    // Blank strings, null, lists and objects are dropped here, so a field that was not found is
    // absent and does not show up in `filled`.
    if ((typeof value === 'string' && value.trim()) || typeof value === 'number') data[field] = value;
  }
  const key = phoneMatchKey(String(data.phone ?? ''));
  // Compared by key and not as written. An empty key, or one that is not among the digits of the
  // pasted text, loses the phone.
  if (key && phoneDigits(text).includes(key)) data.phone = normalizePhone(String(data.phone));
  else delete data.phone;
  // The larger count wins: 2 by the rules and "3" by the model give 3, while an answer that is no
  // number counts as 1.
  return data.full_name || data.phone
    ? { data, people: Math.max(people, Math.trunc(Number(answer.people)) || 1), rest }
    : undefined;
}

/** Reads a pasted text for the form, which the member then checks. */
post<{ text: Extraction; is_ai: boolean }>(
  '/v1/ai/extract_prospect.php',
  async ({ db, me, prepared: { text, is_ai } }) => ({
    success: true,
    data: text.data,
    is_ai,
    people: text.people,
    rest: text.rest,
    filled: Object.keys(text.data),
    duplicate: await duplicatesOf(db, me, String(text.data.phone ?? '')),
  }),
  {
    limit: { times: 100, minutes: 60 },
    async prepare({ me, body }) {
      const text = textIn(body, 'text', 20_000);
      const byRules = extractProspect(text, new Date(), me.full_name);
      return written(
        {
          instructions: `Somebody pasted a text about a person whom they want to invite. Read from it what is told of the first person in it, as fields: ${fields.join(', ')}, and "people" (how many persons the text gives contacts of). Leave out what the text does not say. "gender" is "M" or "F"; "source" one of referral, social_media, event, cold_call, direct_contact, other; "meeting_type" "Physical" or "Virtual"; "appointment" and "alt_appointment" are "yyyy-MM-dd HH:mm", 24 hours. It is now ${wallClock(new Date())} in Addis Ababa; hours in an Amharic, Tigrinya or Afaan Oromo text count from 6:00 and 18:00. "12/5" is the day before the month, in such a text perhaps of the Ethiopian calendar: leave out an appointment whose day cannot be told. Keep the script in which names are written. The member who pasted it, ${me.full_name}, is not the person.`,
          facts: text,
          read: (answer) => readAnswer(answer, text, byRules),
        },
        byRules,
      );
    },
  },
);
