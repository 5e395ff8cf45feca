import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const inviteText = textTable({
  copied: {
    am: 'የፕሮፋይል ሀብ ሊንክ ተቀድቷል',
    en: 'Profile hub link copied',
    om: 'Liinkiin piroofaayilii garagalfameera',
    ti: 'ሊንክ ፕሮፋይል ተቐዲሑ',
  },
  copiedSignUp: {
    am: 'የመመዝገቢያ ሊንክ ተቀድቷል',
    en: 'Sign-up link copied',
    om: 'Liinkiin galmee garagalfameera',
    ti: 'ሊንክ ምዝገባ ተቐዲሑ',
  },
  share: { ...shared.share, om: 'Qooddadhu' },
  none: {
    am: 'ሊንክ አልተገኘም — ፕሮፋይል ሀብ ላይ መለያ (handle) ያስገቡ',
    en: 'No link yet — set a handle in Profile Hub',
    om: 'Liinkiin hin argamne — Profile Hub irratti handle galchi',
    ti: 'ሊንክ ኣይተረኽበን — ኣብ Profile Hub handle ኣእትዉ',
  },
});
