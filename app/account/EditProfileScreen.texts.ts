import { textTable } from '../core/language';

export const editProfileText = textTable({
  title: { am: 'የኔ ፕሮፋይል', en: 'My Profile', om: 'Piroofaayilii koo', ti: 'ፕሮፋይለይ' },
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
  email: { am: 'ኢሜይል', en: 'Email', om: 'Imeelii', ti: 'ኢመይል' },
  role: { am: 'ሚና', en: 'Role', om: 'Gahee', ti: 'ግደ' },
  full_name: { am: 'ሙሉ ስም', en: 'Full name', om: 'Maqaa guutuu', ti: 'ምሉእ ስም' },
  phone: { am: 'ስልክ ቁጥር', en: 'Phone number', om: 'Lakkoofsa bilbilaa', ti: 'ቁጽሪ ስልኪ' },
  country: { am: 'ሀገር', en: 'Country', om: 'Biyya', ti: 'ሃገር' },
  save: { am: 'ፕሮፋይሉን አስቀምጥ', en: 'Save profile', om: "Piroofaayilii olkaa'i", ti: 'ፕሮፋይል ዓቅብ' },
  saved: {
    am: '✅ ፕሮፋይልዎ ተቀምጧል!',
    en: '✅ Profile saved!',
    om: "✅ Piroofaayiliin kee olkaa'ameera!",
    ti: '✅ ፕሮፋይልኩም ተዓቂቡ!',
  },
});
