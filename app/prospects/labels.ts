import * as shared from '../../common/sharedWords';
import type { Words } from '../../common/words';
import { textOf } from '../core/language';

/** Where a prospect comes from: what the form offers, and the questionnaire. */
const sourceWords = {
  referral: { am: 'በሰው ጥቆማ', en: 'Referral', om: 'Riferaala', ti: 'ብጥቆማ ሰብ' },
  social_media: shared.socialMedia,
  event: shared.event,
  cold_call: { am: 'ቀጥታ ጥሪ', en: 'Cold call', om: 'Bilbila kallattii', ti: 'ቀጥታ ጻውዒት' },
  direct_contact: { am: 'ቀጥታ ግንኙነት', en: 'Direct contact', om: 'Quunnamtii kallattii', ti: 'ቀጥታ ርክብ' },
  other: shared.other,
  profile_page: { am: '🌐 የፕሮፋይል ገጽ', en: '🌐 Profile page', om: '🌐 Fuula piroofaayilii', ti: '🌐 ገጽ ፕሮፋይል' },
  landing_page: { am: '🔗 ሪፈራል ሊንክ', en: '🔗 Referral link', om: '🔗 Liinkii riferaalaa', ti: '🔗 ሪፈራል ሊንክ' },
  gate_page: shared.presentationLink,
} satisfies Record<string, Words>;
type Source = keyof typeof sourceWords;
const isKnownSource = (key: string): key is Source => Object.hasOwn(sourceWords, key);
/** A source that a member may choose. */
export const isSource = (key: string): boolean => isKnownSource(key) && !key.endsWith('_page');
export const prospectSources = Object.keys(sourceWords).filter(isSource);
/** Sources from elsewhere stand as they are. */
export const sourceText = (key: string): string => (isKnownSource(key) ? textOf(sourceWords[key]) : key);

const genderWords = {
  M: shared.male,
  F: shared.female,
};
/** For "M", "male" and the like; empty when it is not known. */
export function genderText(gender: string): string {
  const key = gender.charAt(0).toUpperCase();
  return key === 'M' || key === 'F' ? textOf(genderWords[key]) : '';
}

const meetingWords = {
  Physical: { am: 'በአካል', en: 'In person', om: 'Qaamaan', ti: 'ብኣካል' },
  Virtual: { am: 'Online', en: 'Online', om: 'Online', ti: 'Online' },
};
/** Empty when it is not known. */
export const meetingText = (type: string): string =>
  type === 'Virtual' || type === 'Physical' ? textOf(meetingWords[type]) : '';
