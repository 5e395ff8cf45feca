import type { Json } from '../../common/json';
import { ApiException } from './api';
import { showChoices } from './choices';
import { textTable } from './language';
import { wordsIn } from './returnedSaves';

const text = textTable({
  saved: {
    am: '«{what}» አስቀድሞ ተቀምጧል። ያንኑ ያስተካክላሉ ወይስ ሌላ ይጨምራሉ?',
    en: '“{what}” is saved already. Put it right, or add another?',
    om: "“{what}” duraan olkaa'ameera. Isuma sirreessitu moo kan biraa dabaltu?",
    ti: '«{what}» ድሮ ተዓቂቡ እዩ። ንዕኡ ተስተኻኽሉ ዲኹም ወይስ ካልእ ትውስኹ?',
  },
  thisOne: {
    am: 'የላኩት አስቀድሞ ተቀምጧል። ያንኑ ያስተካክላሉ ወይስ ሌላ ይጨምራሉ?',
    en: 'What you sent is saved already. Put it right, or add another?',
    om: "Wanti ergite duraan olkaa'ameera. Isuma sirreessitu moo kan biraa dabaltu?",
    ti: 'ዝሰደድኩምዎ ድሮ ተዓቂቡ እዩ። ንዕኡ ተስተኻኽሉ ዲኹም ወይስ ካልእ ትውስኹ?',
  },
  same: { am: '✏️ አስተካክል', en: '✏️ Put it right', om: '✏️ Sirreessi', ti: '✏️ ኣዐሪ' },
  another: { am: '➕ ሌላ ጨምር', en: '➕ Add another', om: '➕ Kan biraa dabali', ti: '➕ ካልእ ወስኽ' },
});

/** What a form is known by: the first of its words. */
function nameOf(words: Json): string {
  const name = wordsIn(words)[0] ?? '';
  return name.length > 60 ? `${name.slice(0, 60)}…` : name;
}

/**
 * The answer to something new was lost, and its words have changed since: only the member knows whether they mean the same
 * thing. Nothing is sent when they don't say.
 */
export async function askWhetherAnother(words: Json): Promise<boolean> {
  const what = nameOf(words);
  // The last one lies where the button was: there a second tap does no harm.
  const chosen = await showChoices(what ? text('saved', { what }) : text('thisOne'), [
    { key: 'another', label: text('another') },
    { key: 'same', label: text('same') },
  ]);
  if (!chosen) throw new ApiException('');
  return chosen === 'another';
}
