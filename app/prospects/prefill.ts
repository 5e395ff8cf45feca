import { toDate } from '../../common/clock';
import { isObject, type Json, toIntOrZero, toText } from '../../common/json';
import { normalizePhone, phoneMatchKey } from '../../common/phones';
import { apiGet, apiPost } from '../core/api';
import { canPickContact, pickContact } from '../platform/contacts';

/** A record that has the same number already. */
export interface DuplicateMatch {
  id: number;
  fullName: string;
  ownerName: string;
  created: Date | undefined;
}
/** In the own list, and in somebody else's of the team. */
export interface DuplicateCheckResult {
  mine?: DuplicateMatch | undefined;
  team?: DuplicateMatch | undefined;
}
export const noDuplicate: DuplicateCheckResult = {};

/** What is known of a person before the form opens, by the names of its fields. */
export interface ProspectPrefill {
  values: Json;
  /** Who filled it: a model, rules, or the phone's contacts. */
  mode: 'ai' | 'rules' | 'contact';
  /** How many people the text was about; the values are the first one's. */
  people: number;
  /** What the text says of the others. */
  rest?: string | undefined;
  duplicate: DuplicateCheckResult;
}

export const prefillText = (prefill: ProspectPrefill, key: string): string => toText(prefill.values[key]).trim();

const parseDuplicateMatch = (value: unknown): DuplicateMatch | undefined =>
  isObject(value)
    ? {
        id: toIntOrZero(value.id),
        fullName: toText(value.full_name),
        ownerName: toText(value.owner_name),
        created: toDate(value.created_at),
      }
    : undefined;

const parseDuplicateCheckResult = (value: unknown): DuplicateCheckResult =>
  isObject(value) ? { mine: parseDuplicateMatch(value.mine), team: parseDuplicateMatch(value.team) } : noDuplicate;

/**
 * Asks who has this number already, beside the prospect that is being edited, or that an earlier try with the form's
 * `clientId` has added.
 */
export async function checkPhoneDuplicate(
  phone: string,
  exceptId?: number,
  clientId?: string,
): Promise<DuplicateCheckResult> {
  if (!phoneMatchKey(phone)) return noDuplicate;
  const answer = await apiGet('/v1/prospect/check_phone.php', { phone, except_id: exceptId, client_id: clientId });
  return parseDuplicateCheckResult(answer.data);
}

/** Reads a pasted text: a message, a card, a note. */
export async function extractProspectFromText(text: string): Promise<ProspectPrefill> {
  const answer = await apiPost('/v1/ai/extract_prospect.php', { text }, { thinks: true });
  const values: Json = { ...answer.data };
  if (typeof values.phone === 'string') values.phone = normalizePhone(values.phone);
  return {
    values,
    mode: answer.is_ai === true ? 'ai' : 'rules',
    people: toIntOrZero(answer.people) || 1,
    rest: toText(answer.rest),
    duplicate: parseDuplicateCheckResult(answer.duplicate),
  };
}

async function readPastedContact(text: string): Promise<ProspectPrefill> {
  const prefill = await extractProspectFromText(text);
  return { ...prefill, values: { ...prefill.values, source: 'direct_contact' }, rest: prefill.rest || undefined };
}

/**
 * Lets the member choose a contact of the phone, and one of its numbers. A phone that does not open its contacts to the
 * app says so and takes a pasted contact instead. Nothing when the member leaves; a phone that refuses throws.
 */
export async function prefillFromContact(exceptId?: number): Promise<ProspectPrefill | undefined> {
  const ask = () => import('./ContactSheets');
  if (!canPickContact()) return (await ask()).pasteContact(readPastedContact);
  const contact = await pickContact();
  if (!contact) return undefined;
  const numbers = new Map(
    contact.phoneNumbers.map((number) => [phoneMatchKey(number) || number, normalizePhone(number)]),
  );
  let [phone = ''] = numbers.values();
  if (numbers.size > 1) {
    const chosen = await (await ask()).chooseNumber(contact.fullName, [...numbers.values()]);
    if (!chosen) return undefined;
    phone = chosen;
  }
  const fullName = contact.fullName.trim();
  if (!fullName && !phone) return undefined;
  return {
    values: { full_name: fullName, phone, source: 'direct_contact' },
    mode: 'contact',
    people: 1,
    // A check that fails must not stop the choice; the server looks again when the prospect is saved.
    duplicate: await checkPhoneDuplicate(phone, exceptId).catch(() => noDuplicate),
  };
}
