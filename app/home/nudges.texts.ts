import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const zentrovaNudgeText = textTable({
  title: {
    am: 'ስልጠናዎን በZentrova ይውሰዱ',
    en: 'Take your training on Zentrova',
    om: 'Leenjii kee Zentrova irratti fudhadhu',
    ti: 'ስልጠናኻ ኣብ Zentrova ውሰድ',
  },
  body: {
    am: 'የገዙትን የአሴንድራ (Ascendra) ጥቅል ስልጠና ለመውሰድ ወደ Zentrova ይግቡ። በየቀኑ መከታተል እድገትዎን ያፋጥናል።',
    en: 'Log in to Zentrova to take the Ascendra package training you purchased. Following it every day speeds up your growth.',
    om: 'Leenjii paakeejii Ascendra bitatte fudhachuuf Zentrova seeni. Guyyaa guyyaan hordofuun guddina kee saffisiisa.',
    ti: 'ዝገዛእኩምዎ ስልጠና ጥቕሊ ኣሴንድራ (Ascendra) ንምውሳድ ናብ Zentrova እተዉ። መዓልታዊ ምክትታል ንዕቤትኩም የቀላጥፎ።',
  },
  go: { am: 'ወደ Zentrova ግባ', en: 'Go to Zentrova', om: 'Gara Zentrova', ti: 'ናብ Zentrova እቶ' },
  later: shared.later,
});
