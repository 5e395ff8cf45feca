/*
 * Describes the daily routines of the journey and carries them between the app and the server.
 * Routines start as defaults or as a member's own, without an id; journeyRoutineToMap drops the id
 * and fixes the name for saving, and parseJourneyRoutine reads them back. The routine's key
 * decides which name is shown: a key known here gets a translated name, any other keeps the stored
 * one.
 */
import { type FieldsOf, text, whole } from '../fields';
import { type JsonOf, toText, wholeNumber } from '../json';
import { type Language, say, type Words } from '../words';

/** Something that a member does so many times on every day of the journey. */
export const routineFields = {
  routine_key: text(60),
  name: text(200),
  icon_key: text(60),
  color_key: text(60),
  target_count: whole(1, 20),
};
export type RoutineFields = FieldsOf<typeof routineFields>;

export interface JourneyRoutine extends RoutineFields {
  /** Given by the server when the routines are saved. */
  id: number | undefined;
  target_count: number;
}

/**
 * Fills the gaps of an incomplete answer, so that the result can always be shown. An id of 0
 * becomes undefined, the same as a routine not yet saved, and a missing or null count becomes 1.
 */
export const parseJourneyRoutine = (routine: JsonOf<JourneyRoutine>): JourneyRoutine => ({
  id: wholeNumber(routine.id) || undefined,
  routine_key: toText(routine.routine_key) || 'custom',
  name: toText(routine.name) || 'Task',
  icon_key: toText(routine.icon_key) || 'task',
  color_key: toText(routine.color_key) || 'gold',
  target_count: wholeNumber(routine.target_count ?? 1),
});

/**
 * By `routine_key`. Each key in defaultJourneyRoutines needs an entry here, because the cast there
 * hides a missing one from the type check.
 */
const names: Record<string, Words> = {
  prospect: {
    am: 'አዲስ ፕሮስፔክት ማግኘት',
    en: 'Find a new prospect',
    om: 'Prospect haaraa argachuu',
    ti: 'ሓድሽ ፕሮስፔክት ምርካብ',
  },
  invite: { am: 'ኢንቫይት መላክ', en: 'Send an invitation', om: 'Affeerraa erguu', ti: 'ዕድመ ምስዳድ' },
  presentation: { am: 'ፕረዘንቴሽን ማድረግ', en: 'Give a presentation', om: 'Dhiyeessa kennuu', ti: 'መግለጺ ምሃብ' },
  follow_up: { am: 'ክትትል ማድረግ', en: 'Follow up', om: 'Hordoffii gochuu', ti: 'ክትትል ምግባር' },
  training_give: { am: 'ትሬኒንግ መስጠት', en: 'Give a training', om: 'Leenjii kennuu', ti: 'ስልጠና ምሃብ' },
  training_take: { am: 'ትሬኒንግ መውሰድ', en: 'Take a training', om: 'Leenjii fudhachuu', ti: 'ስልጠና ምውሳድ' },
  sale: { am: 'ሽያጭ ማድረግ', en: 'Make a sale', om: 'Gurgurtaa raawwachuu', ti: 'መሸጣ ምፍጻም' },
  bonus: { am: 'ቦነስ ማግኘት', en: 'Earn a bonus', om: 'Boonasii argachuu', ti: 'ቦነስ ምርካብ' },
};

/** Own routines are called what the member has called them. */
export const routineName = ({ routine_key, name }: JourneyRoutine, language: Language): string => {
  const words = names[routine_key];
  // A known key wins over the stored name, so a sale routine saved in Amharic reads "Make a sale"
  // once the language is English.
  return words ? say(words, language) : name;
};

/** As it is saved: only then does it get its id. */
export const journeyRoutineToMap = ({ id, ...routine }: JourneyRoutine, language: Language): RoutineFields => ({
  ...routine,
  name: routineName({ id, ...routine }, language),
});

const newRoutine = (routine_key: string, name: string, icon_key: string, color_key: string, target_count = 1) => ({
  id: undefined,
  routine_key,
  name,
  icon_key,
  color_key,
  target_count,
});

/**
 * The time in milliseconds tells a member's own routines apart, and the prefix keeps their keys
 * out of `names`, so routineName returns what was typed.
 */
export const customRoutine = (name: string): JourneyRoutine => newRoutine(`custom_${Date.now()}`, name, 'task', 'gold');

/** What the members begin with. */
export const defaultJourneyRoutines = (language: Language): JourneyRoutine[] =>
  (
    [
      ['prospect', 'person_add', 'emerald', 3],
      ['invite', 'mail', 'blue', 3],
      ['presentation', 'presentation', 'gold', 1],
      ['follow_up', 'phone', 'blue', 2],
      ['training_give', 'school_give', 'purple', 1],
      ['training_take', 'school_take', 'purple', 1],
      ['sale', 'sale', 'emerald', 1],
      ['bonus', 'bonus', 'gold', 1],
    ] as const
  ).map(([key, icon, color, target]) => newRoutine(key, say(names[key] as Words, language), icon, color, target));
