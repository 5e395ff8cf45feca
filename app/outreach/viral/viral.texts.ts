/*
 * Gathers the words of the feed, its comments and the sheet for a new post into one lookup, which
 * the screens call with a key and, where a text has a gap, the value for it. Each entry holds the
 * same text under four language codes. Words that come from `shared` are changed there, not here.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * `{n}` must stay in each language of `views`: the feed fills it with a number already formatted
 * as text. In `deleted` the order matters, since the `am` text after the spread replaces the
 * shared one and the other languages stay as shared. The tests compare the English texts of
 * `untitled`, `noMedium` and `deleted`, so new wording there has to be carried over.
 */
export const viralText = textTable({
  title: shared.viralEngine,
  channel: { am: 'ይፋዊ ቻናል', en: 'OFFICIAL CHANNEL', om: 'CHAANAALII IDILEE', ti: 'ወግዓዊ ቻነል' },
  firstPost: {
    am: 'የመጀመሪያውን ልጥፍ ለመስቀል ከታች ያለውን ቁልፍ ይጫኑ።',
    en: 'Press the button below to publish the first one.',
    om: 'Isa jalqabaa maxxansuuf mallattoo gadii tuqi.',
    ti: 'ነቲ ናይ መጀመርታ ንምዝርጋሕ ኣብ ታሕቲ ዘሎ መጠወቒ ጠውቑ።',
  },
  views: { am: '{n} እይታ', en: '{n} view{s}', om: 'Yeroo {n} ilaalame', ti: '{n} ርእየት' },
  like: { am: 'ላይክ', en: 'Like', om: 'Laayikii', ti: 'ላይክ' },
  comments: { am: 'አስተያየቶች', en: 'Comments', om: 'Yaadawwan', ti: 'ርእይቶታት' },
  delete: shared.delete,
  buyTicket: shared.buyTicket,
  share: shared.share,

  noComments: { am: 'ምንም አስተያየት የለም', en: 'No comments yet', om: 'Yaadni hin jiru', ti: 'ገና ርእይቶ የለን' },
  writeComment: { am: 'አስተያየት ጻፍ…', en: 'Write a comment…', om: 'Yaada barreessi…', ti: 'ርእይቶ ጽሓፍ…' },
  commentAdded: { am: '✓ አስተያየት ተጨምሯል', en: '✓ Comment added', om: '✓ Yaadni dabalameera', ti: '✓ ርእይቶ ተወሲኹ' },

  deleteTitle: { am: 'ልጥፍ ማጥፋት?', en: 'Delete this post?', om: 'Barreeffama kana haquu?', ti: 'እዚ ጽሑፍ ይደምሰስ?' },
  deleteText: {
    am: 'ይህን ልጥፍ ማጥፋት እርግጠኛ ነህ?',
    en: 'Its comments and likes go with it.',
    om: 'Yaadawwanii fi laayikiin isaas ni badu.',
    ti: 'ርእይቶታቱን ላይኩን እውን ክጠፍኡ እዮም።',
  },
  no: shared.no,
  deleted: { ...shared.signedDeleted, am: '✓ ተሰርዟል' },

  newPost: { am: 'አዲስ ልጥፍ', en: 'New post', om: 'Barreeffama haaraa', ti: 'ሓድሽ ጽሑፍ' },
  create: { am: 'አዲስ ልጥፍ ፍጠር', en: 'Create a new post', om: 'Barreeffama haaraa uumi', ti: 'ሓድሽ ጽሑፍ ፍጠር' },
  medium: { am: 'ፎቶ ወይም ቪድዮ *', en: 'Photo or video *', om: 'Suuraa yookaan viidiyoo *', ti: 'ስእሊ ወይ ቪድዮ *' },
  choosePhoto: { am: 'ፎቶ ምረጥ', en: 'Choose a photo', om: 'Suuraa filadhu', ti: 'ስእሊ ምረጽ' },
  chooseFilm: { am: 'ቪድዮ ምረጥ', en: 'Choose a video', om: 'Viidiyoo filadhu', ti: 'ቪድዮ ምረጽ' },
  postTitle: { am: 'የልጥፉ ርዕስ *', en: 'Title *', om: 'Mata duree *', ti: 'ኣርእስቲ *' },
  description: shared.description,
  badge: { am: 'አይነት', en: 'Badge', om: 'Gosa', ti: 'ዓይነት' },
  publish: { am: 'ልጥፉን ልቀቅ', en: 'Publish post', om: 'Maxxansi', ti: 'ዘርግሕ' },
  untitled: shared.titleNeeded,
  noMedium: {
    am: 'ፎቶ ወይም ቪድዮ ያስፈልጋል',
    en: 'A photo or video is needed',
    om: 'Suuraan yookaan viidiyoon barbaachisaadha',
    ti: 'ስእሊ ወይ ቪድዮ የድሊ',
  },
  published: {
    am: '🚀 ልጥፍ ተለቀቀ!',
    en: '🚀 Post published!',
    om: '🚀 Barreeffamni maxxanfameera!',
    ti: '🚀 ጽሑፍ ተዘርጊሑ!',
  },
});
