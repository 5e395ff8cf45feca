/*
 * Holds the words of the saved messages in Amharic, English, Oromo and Tigrinya, some of them
 * taken from the shared ones. The keys poll, image, voice and video have to equal the message
 * types, because savedPreviewText looks the label up by the type itself.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const savedText = textTable({
  title: {
    am: '⭐ የተቀመጡ መልእክቶች',
    en: '⭐ Saved messages',
    om: "⭐ Ergaawwan olkaa'aman",
    ti: '⭐ ዝተዓቀቡ መልእኽትታት',
  },
  empty: {
    am: 'ገና ያስቀመጡት መልእክት የለም',
    en: 'No saved messages yet',
    om: "Ammallee ergaan olkaa'ame hin jiru",
    ti: 'ገና ዝዓቀብኩምዎ መልእኽቲ የለን',
  },
  hint: {
    am: 'በማንኛውም ቻት ውስጥ መልእክቱን ተጭነው ይያዙ → «አስቀምጥ ⭐»',
    en: 'In any chat, long-press a message → “Save ⭐”',
    om: "Haasaa kamiyyuu keessatti ergaa dhiibii qabi → “Olkaa'i ⭐”",
    ti: 'ኣብ ዝኾነ ዕላል ነቲ መልእኽቲ ጠውቕኩም ሓዙ → «ዓቅብ ⭐»',
  },
  nothing: shared.nothingFound,
  remove: { am: 'አውጣ', en: 'Remove', om: 'Keessaa baasi', ti: 'ኣውጽእ' },
  search: shared.searchField,
  poll: shared.signedPoll,
  image: { am: '🖼 ፎቶ', en: '🖼 Photo', om: '🖼 Suuraa', ti: '🖼 ስእሊ' },
  voice: shared.voiceMessage,
  video: shared.signedVideo,
});
