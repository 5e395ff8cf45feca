import type { Words } from '../words';

/** What newcomers agree to: the terms, and the conduct that goes with their role. */
export type Agreement = 'terms' | 'ibo' | 'trainee';

/** All of them together. */
export const agreementsTitle: Words = {
  am: 'ውሎችና የስነ-ምግባር ደንቦች',
  en: 'Terms and code of conduct',
  om: 'Waliigaltee fi seera naamusaa',
  ti: 'ውዕልን ስነ-ምግባራዊ ሕግታትን',
};

export const agreementNames: Record<Agreement, Words> = {
  terms: {
    am: 'የአገልግሎት ውሎችና ህግጋት',
    en: 'Terms & Conditions',
    om: 'Waliigaltee tajaajilaa fi seera',
    ti: 'ውዕል ኣገልግሎትን ሕግታትን',
  },
  ibo: {
    am: 'የIBO የስነ-ምግባር ደንቦች',
    en: 'IBO Code of Conduct',
    om: 'Seera naamusaa IBO',
    ti: 'ስነ-ምግባራዊ ሕግታት IBO',
  },
  trainee: { am: 'የሰልጣኝ ህግጋት', en: 'Trainee Standards', om: 'Seera leenjifamaa', ti: 'ሕግታት ተመሃራይ' },
};

export interface WrittenAgreement {
  kind: Agreement;
  content: string;
}
