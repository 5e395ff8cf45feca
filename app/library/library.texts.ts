import { textTable } from '../core/language';

export const libraryScreenText = textTable({
  title: { am: 'ቤተ መጻሕፍት', en: 'Library', om: 'Mana kitaabaa', ti: 'ቤተ መጻሕፍቲ' },
  training: { am: 'ስልጠና', en: 'Training', om: 'Leenjii', ti: 'ስልጠና' },
  videos: { am: 'ቪድዮዎች', en: 'Videos', om: 'Viidiyoo', ti: 'ቪድዮታት' },
  scripts: { am: 'ስክሪፕቶች', en: 'Scripts', om: 'Iskiriiptii', ti: 'ስክሪፕታት' },
  books: { am: 'መጻሕፍት', en: 'Books', om: 'Kitaabota', ti: 'መጻሕፍቲ' },
  failed: {
    am: 'ቤተ መጻሕፍቱን መጫን አልተቻለም። {error}',
    en: 'Failed to load library. {error}',
    om: "Mana kitaabaa fe'uun hin danda'amne. {error}",
    ti: 'ቤተ መጻሕፍቲ ምጽዓን ኣይተኻእለን። {error}',
  },
  all_videos: { am: '🎬 ሁሉም ቪድዮዎች', en: '🎬 All Videos', om: '🎬 Viidiyoowwan hunda', ti: '🎬 ኩሎም ቪድዮታት' },
  no_videos: {
    am: 'በዚህ ፎልደር ውስጥ ቪድዮ የለም',
    en: 'No videos in this folder',
    om: 'Foolderii kana keessa viidiyoon hin jiru',
    ti: 'ኣብዚ ፎልደር ቪድዮ የለን',
  },
  will_come: {
    am: 'ዌብሳይቱ ላይ ሲጨመር እዚህ ይታያል',
    en: 'Content will appear once added on the website',
    om: "Yeroo marsariitii irratti dabalamu asitti mul'ata",
    ti: 'ኣብ ወብሳይት ምስ ተወሰኸ ኣብዚ ይርአ',
  },
  no_address: {
    am: 'የቪድዮው ሊንክ የለም',
    en: 'Video URL missing',
    om: 'Liinkiin viidiyoo hin jiru',
    ti: 'ሊንክ ናይቲ ቪድዮ የለን',
  },
  video: { am: 'ቪድዮ', en: 'Video', om: 'Viidiyoo', ti: 'ቪድዮ' },
});
