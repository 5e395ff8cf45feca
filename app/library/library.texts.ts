/*
 * Holds the words of the library screens in am, en, om and ti, and makes one lookup of them.
 * Entries taken from sharedWords have no wording of their own here, so a change there shows here
 * too. The place {error} in `failed` has to stay in all four languages, or the reason would be
 * lost.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const libraryScreenText = textTable({
  title: { am: 'ቤተ መጻሕፍት', en: 'Library', om: 'Mana kitaabaa', ti: 'ቤተ መጻሕፍቲ' },
  training: shared.training,
  videos: shared.videos,
  scripts: shared.scripts,
  books: shared.books,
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
  video: shared.video,
});
