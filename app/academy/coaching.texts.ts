/*
 * Holds the wording for the coaching screens in four languages.
 */
import { textTable } from '../core/language';

export const coachingText = textTable({
  save: { am: '💾 አስቀምጥ', en: '💾 Save', om: "💾 Olkaa'i", ti: '💾 ዓቅብ' },
});
