/*
 * Holds the made-up offers, branches and payment accounts that `addContent` in demo.ts writes to
 * the database. The order within each array matters: the index becomes the `place` of the row, and
 * demo orders take the first offer by place, the names of the first branch and the name of the
 * first account. Putting another entry first therefore changes the demo orders too.
 */
import type { Language } from '../../../common/words';

interface DemoOffer {
  kind: 'training' | 'package';
  price: number;
  /**
   * The pair is read by position, title first; two swapped strings would still compile. `Record`
   * asks for each language, so an offer that lacks one is a type error.
   */
  texts: Record<Language, [title: string, description: string]>;
}

export const offers: DemoOffer[] = [
  {
    kind: 'training',
    price: 1500,
    texts: {
      am: ['የ30 ቀን መነሻ ስልጠና', 'በየቀኑ 20 ደቂቃ፦ ግብ፣ ልማድ፣ የጊዜ አጠቃቀም። በስልክዎ ይማራሉ።'],
      en: ['30-day starter training', '20 minutes a day on goals, habits and time, on your phone.'],
      om: [
        'Leenjii jalqabaa guyyaa 30',
        'Guyyaatti daqiiqaa 20: galma, amala, itti fayyadama yeroo. Bilbila keetiin baratta.',
      ],
      ti: ['ናይ 30 መዓልቲ መበገሲ ስልጠና', 'መዓልታዊ 20 ደቒቕ፦ ዕላማ፣ ልምዲ፣ ኣጠቓቕማ ግዜ። ብስልክኹም ትመሃሩ።'],
    },
  },
  {
    kind: 'training',
    price: 3000,
    texts: {
      am: ['የንግግርና የሽያጭ ስልጠና', '8 ሳምንት፣ በሳምንት አንድ ጊዜ በቡድን፤ ከልምምድ ጋር።'],
      en: ['Speaking and selling', '8 weeks, once a week in a group, with exercises.'],
      om: ['Leenjii haasaa fi gurgurtaa', 'Torban 8, torbanitti al tokko gareen, shaakala waliin.'],
      ti: ['ስልጠና ዘረባን መሸጣን', '8 ሰሙን፣ ኣብ ሰሙን ሓደ ግዜ ብጉጅለ፤ ምስ ልምምድ።'],
    },
  },
  {
    kind: 'package',
    price: 4500,
    texts: {
      am: ['የመነሻ ፓኬጅ', 'የአንድ ዓመት አባልነት፣ አፑና የመነሻ መጽሐፍ።'],
      en: ['Starter package', 'A year of membership, the app, and the starter book.'],
      om: ['Paakeejii jalqabaa', 'Miseensummaa waggaa tokkoo, appii fi kitaaba jalqabaa.'],
      ti: ['መበገሲ ፓኬጅ', 'ናይ ሓደ ዓመት ኣባልነት፣ እቲ ኣፕን መበገሲ መጽሓፍን።'],
    },
  },
  {
    kind: 'package',
    price: 12000,
    texts: {
      am: ['የቢዝነስ ፓኬጅ', 'የመነሻው ሁሉ፣ የሽያጭ ናሙናዎችና ለ3 ወር በሳምንት አንድ ኮቺንግ።'],
      en: ['Business package', 'All of the starter package, samples to sell, and weekly coaching for 3 months.'],
      om: ['Paakeejii daldalaa', "Kan jalqabaa hunda, saamuda gurgurtaa fi ji'a 3f torbanitti koochingii tokko."],
      ti: ['ፓኬጅ ንግዲ', 'ኩሉ ናይ መበገሲ፣ ናሙናታት መሸጣን ን3 ወርሒ ሰሙናዊ ኮቺንግን።'],
    },
  },
];

export const branches: { telegram: string; names: Record<Language, string> }[] = [
  {
    telegram: 'demo_branch_addis',
    names: { am: 'አዲስ አበባ ቅርንጫፍ', en: 'Addis Ababa branch', om: 'Damee Finfinnee', ti: 'ጨንፈር ኣዲስ ኣበባ' },
  },
  {
    telegram: 'demo_branch_adama',
    names: { am: 'አዳማ ቅርንጫፍ', en: 'Adama branch', om: 'Damee Adaamaa', ti: 'ጨንፈር ኣዳማ' },
  },
];

/**
 * The number is a string, so that the leading zero of '0900000001' is kept. Names have no
 * translations here: one row per account serves all languages.
 */
export const accounts = [
  { name: 'telebirr', number: '0900000001', holder: 'Quorvella Pro (demo)' },
  { name: 'CBE', number: '1000000000001', holder: 'Quorvella Pro (demo)' },
];
