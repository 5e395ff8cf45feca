import { toDate } from '../../common/clock';
import type { Json } from '../../common/json';
import { ApiException } from './api';
import { showChoices } from './choices';
import { formatShortDateTime } from './dates';
import { textTable } from './language';
import { wordsIn } from './returnedSaves';

const text = textTable({
  saved: {
    am: '«{what}» አስቀድሞ ተቀምጧል። ያንኑ ያስተካክላሉ ወይስ ሌላ ይጨምራሉ?',
    en: '“{what}” is saved already. Put it right, or add another?',
    om: "“{what}” duraan olkaa'ameera. Isuma sirreessitu moo kan biraa dabaltu?",
    ti: '«{what}» ድሮ ተዓቂቡ እዩ። ንዕኡ ተስተኻኽሉ ዲኹም ወይስ ካልእ ትውስኹ?',
  },
  same: { am: '✏️ ያስተካክሉት', en: '✏️ Put it right', om: '✏️ Sirreessi', ti: '✏️ ኣስተኻኽልዎ' },
  another: { am: '➕ ሌላ ይጨምሩ', en: '➕ Add another', om: '➕ Kan biraa dabali', ti: '➕ ካልእ ወስኹ' },
});

/** What a form is known by: the first of its words, or its moment. */
function nameOf(words: Json): string {
  const texts = Object.values(words).filter((value) => typeof value === 'string' && value.trim());
  const name = wordsIn(words)[0] ?? texts[0] ?? '…';
  const moment = /^\d{4}-\d\d-\d\dT/.test(name) && toDate(name);
  if (moment) return formatShortDateTime(moment);
  return name.length > 60 ? `${name.slice(0, 60)}…` : name;
}

/**
 * The answer to something new was lost, and its words have changed since: only the member knows whether they mean the same
 * thing. Nothing is sent when they don't say.
 */
export async function askWhetherAnother(words: Json): Promise<boolean> {
  const title = text('saved', { what: nameOf(words) });
  const chosen = await showChoices(title, [
    { key: 'same', label: text('same') },
    { key: 'another', label: text('another') },
  ]);
  if (!chosen) throw new ApiException(title);
  return chosen === 'another';
}
