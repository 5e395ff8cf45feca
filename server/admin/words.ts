import * as shared from '../../common/sharedWords';
/** Names of fields that several features' tables have. */
export const words = {
  title: shared.title,
  name: shared.name,
  description: shared.description,
  icon: { am: 'ምልክት (ኢሞጂ)', en: 'Sign (an emoji)', om: 'Mallattoo (imoojii)', ti: 'ምልክት (ኢሞጂ)' },
  color: { am: 'ቀለም', en: 'Colour', om: 'Halluu', ti: 'ሕብሪ' },
  folder: { am: 'ፎልደር', en: 'Folder', om: 'Foolderii', ti: 'ፎልደር' },
  category: shared.category,
  video: shared.video,
  duration: {
    am: 'ርዝመት (ለምሳሌ፦ 12:30)',
    en: 'Length (such as 12:30)',
    om: 'Dheerina (fakkeenyaaf: 12:30)',
    ti: 'ንውሓት (ንኣብነት፦ 12:30)',
  },
  rank: { am: 'ዝቅተኛው የኩባንያ ደረጃ', en: 'From company rank', om: 'Sadarkaa dhaabbataa irraa kaasee', ti: 'ዝተሓተ ደረጃ ትካል' },
  readers: { am: 'ለማን ነው', en: 'For whom', om: 'Eenyuuf', ti: 'ንመን' },
  languages: { am: 'ቋንቋዎች', en: 'Languages', om: 'Afaanota', ti: 'ቋንቋታት' },
};
