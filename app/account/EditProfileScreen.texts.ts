/*
 * Holds the words of the profile page in four languages, some of them taken from the shared words
 * so that they read the same elsewhere. The state uses them too, for the choices of a photo and
 * for the notice after saving.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * full_name, phone and country must keep the names of the profile's fields, because the page looks
 * up a label by its field.
 */
export const editProfileText = textTable({
  title: shared.myProfile,
  subtitle: {
    am: 'ስም · ስልክ · ፎቶ',
    en: 'Name · phone · photo',
    om: 'Maqaa · bilbila · suuraa',
    ti: 'ስም · ስልኪ · ስእሊ',
  },
  photoHint: {
    am: 'ፎቶውን ለመቀየር ይንኩት',
    en: 'Tap to change the photo',
    om: 'Suuraa jijjiiruuf tuqi',
    ti: 'ነቲ ስእሊ ንምቕያር ጠውቑ',
  },
  camera: { am: '📷 ፎቶ አንሳ', en: '📷 Take a photo', om: '📷 Suuraa kaasi', ti: '📷 ስእሊ ኣልዕል' },
  gallery: {
    am: '🖼️ ከጋለሪ ምረጥ',
    en: '🖼️ Choose from the gallery',
    om: '🖼️ Gaalarii keessaa filadhu',
    ti: '🖼️ ካብ ጋለሪ ምረጽ',
  },
  email: shared.email,
  role: { am: 'ሚና', en: 'Role', om: 'Gahee', ti: 'ግደ' },
  full_name: shared.fullName,
  phone: shared.phoneNumber,
  country: shared.country,
  save: { am: 'ፕሮፋይሉን አስቀምጥ', en: 'Save profile', om: "Piroofaayilii olkaa'i", ti: 'ፕሮፋይል ዓቅብ' },
  saved: {
    am: '✅ ፕሮፋይልዎ ተቀምጧል!',
    en: '✅ Profile saved!',
    om: "✅ Piroofaayiliin kee olkaa'ameera!",
    ti: '✅ ፕሮፋይልኩም ተዓቂቡ!',
  },
});
