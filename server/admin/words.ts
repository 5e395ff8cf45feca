/** Names of fields that several features' tables have. */
export const words = {
  title: { am: 'ርዕስ', en: 'Title', om: 'Mata duree', ti: 'ኣርእስቲ' },
  name: { am: 'ስም', en: 'Name', om: 'Maqaa', ti: 'ስም' },
  description: { am: 'መግለጫ', en: 'Description', om: 'Ibsa', ti: 'መግለጺ' },
  icon: { am: 'ምልክት (ኢሞጂ)', en: 'Sign (an emoji)', om: 'Mallattoo (imoojii)', ti: 'ምልክት (ኢሞጂ)' },
  color: { am: 'ቀለም', en: 'Colour', om: 'Halluu', ti: 'ሕብሪ' },
  folder: { am: 'ፎልደር', en: 'Folder', om: 'Foolderii', ti: 'ፎልደር' },
  category: { am: 'ምድብ', en: 'Category', om: 'Ramaddii', ti: 'ምድብ' },
  video: { am: 'ቪድዮ', en: 'Video', om: 'Viidiyoo', ti: 'ቪድዮ' },
  duration: {
    am: 'ርዝመት (ለምሳሌ፦ 12:30)',
    en: 'Length (such as 12:30)',
    om: 'Dheerina (fakkeenyaaf: 12:30)',
    ti: 'ንውሓት (ንኣብነት፦ 12:30)',
  },
  languages: { am: 'ቋንቋዎች', en: 'Languages', om: 'Afaanota', ti: 'ቋንቋታት' },
};
