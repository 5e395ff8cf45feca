import { badgeWords } from '../../common/outreach/badges';
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/** What the home's strips say around members, posts and dreams. */
export const stripText = textTable({
  rank: { am: 'ደረጃ #{n}', en: 'RANK #{n}', om: 'SADARKAA #{n}', ti: 'ደረጃ #{n}' },
  topPerformer: { am: 'ምርጥ አፈጻጸም', en: 'TOP PERFORMER', om: 'RAAWWII OLAANAA', ti: 'ብሉጽ ኣፈጻጽማ' },
  applauded: {
    am: '👏 ለ{name} አጨብጭበዋል! (በአጠቃላይ {n})',
    en: '👏 Applaud sent to {name}! ({n} total)',
    om: '👏 {name}f harka rukutteetta! (waliigala {n})',
    ti: '👏 ን{name} ኣጣቒዕኩም! (ድምር {n})',
  },
  applaudedBefore: {
    am: '✓ ዛሬ ለ{name} አስቀድመው አጨብጭበዋል (በአጠቃላይ {n})',
    en: '✓ Already applauded {name} today ({n} total)',
    om: "✓ Har'a {name}f duraan harka rukutteetta (waliigala {n})",
    ti: '✓ ሎሚ ን{name} ኣቐዲምኩም ኣጣቒዕኩም (ድምር {n})',
  },
  nobody: {
    am: 'የዛሬ ጀግና ማን ይሆን?',
    en: "Who will be today's hero?",
    om: "Gootni har'aa eenyu ta'a?",
    ti: 'ናይ ሎሚ ጅግና መን ክኸውን እዩ?',
  },
  nobodyHint: {
    am: 'የዕለት ሪፖርትዎን ያስገቡ፣ ፕሮስፔክቶችን ይጨምሩ እና በስኬት መድረክ ላይ ይታዩ!',
    en: 'Send your daily report, add prospects, and stand on the wall!',
    om: "Gabaasa guyyaa kee ergi, prospectoota dabali, waltajjii milkaa'inaa irratti mul'adhu!",
    ti: 'ዕለታዊ ሪፖርትኩም ስደዱ፣ ፕሮስፔክታት ወስኹ፣ ኣብ መድረኽ ዓወት ተራኣዩ!',
  },
  nobodyTraineeHint: {
    am: 'የዕለት ሪፖርትዎን ያስገቡ፣ የዛሬ ተግባሮችዎን ይጨርሱ እና በስኬት መድረክ ላይ ይታዩ!',
    en: "Send your daily report, do today's tasks, and stand on the wall!",
    om: "Gabaasa guyyaa kee ergi, hojii har'aa xumuri, waltajjii milkaa'inaa irratti mul'adhu!",
    ti: 'ዕለታዊ ሪፖርትኩም ስደዱ፣ ናይ ሎሚ ዕማማትኩም ወድኡ፣ ኣብ መድረኽ ዓወት ተራኣዩ!',
  },
  reportNow: { am: 'አሁን ሪፖርት አድርግ', en: 'Report now', om: 'Amma gabaasi', ti: 'ሕጂ ሪፖርት ግበር' },

  viral: { am: 'ቫይራል', en: 'VIRAL', om: 'VAAYIRAALII', ti: 'ቫይራል' },
  views: { am: 'እይታ', en: 'VIEWS', om: 'ILAALAME', ti: 'ርእየት' },
  likes: { am: 'ላይክ', en: 'LIKES', om: 'LAAYIKII', ti: 'ላይክ' },
  comments: { am: 'አስተያየት', en: 'COMMENTS', om: 'YAADA', ti: 'ርእይቶ' },
  noPosts: { am: 'ምንም ልጥፍ የለም', en: 'No posts yet', om: 'Barreeffamni hin jiru', ti: 'ገና ጽሑፍ የለን' },
  noPostsHint: {
    am: 'ሊደሩ አዲስ ልጥፍ እስኪያስገባ ይጠብቁ',
    en: 'Your leaders have not posted anything yet',
    om: 'Hanga hogganaan barreeffama haaraa galchutti eegi',
    ti: 'መራሒ ሓድሽ ጽሑፍ ክሳብ ዘእቱ ተጸበዩ',
  },
  postFirst: {
    am: 'ለሁሉም አባላት የመጀመሪያውን ይጻፉ',
    en: 'Write the first one for all members',
    om: 'Isa jalqabaa miseensota hundaaf barreessi',
    ti: 'ነቲ ናይ መጀመርታ ንኩሎም ኣባላት ጽሓፉ',
  },
  viralEngine: shared.viralEngine,

  dream: { am: 'ህልም', en: 'DREAM', om: 'ABJUU', ti: 'ሕልሚ' },
  completed: { am: 'ተሳክቷል', en: 'COMPLETED', om: "MILKAA'EERA", ti: 'ተዓዊቱ' },
  inProgress: { am: 'በሂደት ላይ', en: 'IN PROGRESS', om: 'ADEEMSA IRRA', ti: 'ኣብ መስርሕ' },
  target: {
    am: 'ዒላማ፦ {month} {year}',
    en: 'TARGET {month} {year}',
    om: 'GALMA: {month} {year}',
    ti: 'ሸቶ፦ {month} {year}',
  },
  noDreams: shared.noDreams,
  noDreamsHint: {
    am: 'የመጀመሪያውን ህልምዎን ይፍጠሩ',
    en: 'Create your first one',
    om: 'Abjuu kee isa jalqabaa uumi',
    ti: 'ናይ መጀመርታ ሕልምኹም ፍጠሩ',
  },
});

/** The kinds of posts, by the word that the server has for them. */
export const badgeText = textTable(badgeWords);
