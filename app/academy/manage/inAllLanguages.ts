import { each } from '../../../common/fields';
import { type Language, languages } from '../../../common/words';
import type { Edit } from '../../core/Edit';

/** The edits of a form that holds a text in each language, for `keepForm`. */
export const inAllLanguages = (edits: Record<Language, Edit>) => ({
  get kept() {
    return each(languages, (code) => edits[code].kept);
  },
  resume(kept: Record<Language, Edit['kept']>) {
    for (const code of languages) edits[code].resume(kept[code]);
  },
});
