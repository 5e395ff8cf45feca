/*
 * Gives the side menu its section titles and many of its item labels in four languages, through
 * one lookup function. The menu mixes these with homeText and buttonNames, and a good part of the
 * words here is taken from sharedWords.
 */
import * as shared from '../../common/sharedWords';
import { same } from '../../common/words';
import { textTable } from '../core/language';

/**
 * The menu uses these texts as list keys as well, the title for a section and the label for an
 * item. In each language, therefore, no two sections shown together may read alike, nor two items
 * within one section. Names given to same have a single wording instead of one per language.
 */
export const menuText = textTable({
  main: { am: 'ዋና', en: 'MAIN', om: 'IJOO', ti: 'ቀንዲ' },
  premium: { am: 'ፕሪሚየም', en: 'PREMIUM', om: 'PIRIIMIYEEMII', ti: 'ፕሪሚየም' },
  other: { am: 'ሌላ', en: 'OTHER', om: 'KAN BIRAA', ti: 'ካልእ' },
  learning: { am: 'ትምህርትና እድገት', en: 'LEARNING & GROWTH', om: 'BARNOOTA FI GUDDINA', ti: 'ትምህርትን ዕቤትን' },
  network: { am: '📊 ኔትወርክ', en: '📊 NETWORK', om: '📊 NETWORK', ti: '📊 ኔትወርክ' },
  tools: { am: 'መሳሪያዎች', en: 'TOOLS', om: 'MEESHAALEE', ti: 'መሳርሒታት' },
  admin: { am: 'አስተዳደር', en: 'ADMIN', om: 'BULCHIINSA', ti: 'ምሕደራ' },
  files: { am: 'ዶኩመንቶች', en: 'DOCUMENTS', om: 'SANADOOTA', ti: 'ሰነዳት' },
  profile: shared.myProfile,
  training: shared.training,
  tickets: shared.tickets,
  profileHub: same('Profile Hub'),
  zentrova: same('Zentrova'),
  qAndA: { am: 'ጥያቄና መልስ', en: 'Q&A', om: 'Gaaffii fi deebii', ti: 'ሕቶን መልስን' },
  knowledgeLibrary: {
    am: 'የእውቀት ቤተ መጻሕፍት',
    en: 'Knowledge Library',
    om: 'Mana kitaabaa beekumsaa',
    ti: 'ቤተ መጻሕፍቲ ፍልጠት',
  },
  deepWork: shared.deepWork,
  hallOfFame: shared.hallOfFame,
  habitTracker: shared.habitBuilding,
  viralEngineMenu: shared.viralEngine,
  journey90: { am: 'የ90 ቀን ጉዞ', en: '90-Day Journey', om: 'Imala guyyaa 90', ti: 'ጉዕዞ 90 መዓልቲ' },
  calendar: shared.calendar,
  networkTree: { am: 'የኔትወርክ ዛፍ', en: 'Network Tree', om: 'Muka network', ti: 'ገረብ ኔትወርክ' },
  teamReports: { am: 'የቡድን ሪፖርቶች', en: 'Team Reports', om: 'Gabaasa garee', ti: 'ሪፖርታት ጉጅለ' },
  socialMedia: shared.socialMediaPage,
  communicationHub: { am: 'የግንኙነት ማዕከል', en: 'Communication Hub', om: 'Giddugala quunnamtii', ti: 'ማእከል ርክብ' },
  adminDashboard: {
    am: 'የአስተዳዳሪ ዳሽቦርድ',
    en: 'Admin Dashboard',
    om: 'Daashboordii bulchaa',
    ti: 'ዳሽቦርድ ኣመሓዳሪ',
  },
  documents: shared.documents,
  infoCenter: shared.infoCenter,
});
