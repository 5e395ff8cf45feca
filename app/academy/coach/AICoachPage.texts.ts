/*
 * Holds the words of the coach chat in Amharic, English, Oromo and Tigrinya, and the topics
 * offered above it. Words used elsewhere too come from the shared list, so they are changed there.
 * A topic's label serves twice: as the caption of its button and as the text that a tap writes
 * into the question field. Its key picks the icon in the page, and "as const" keeps the keys exact
 * enough for the type check to notice one without an icon, while "satisfies" checks that each
 * topic has its label and colour.
 */
import * as shared from '../../../common/sharedWords';
import type { Words } from '../../../common/words';
import { textTable } from '../../core/language';

/** What members often ask about, with the colour of each. */
export const suggestionTopics = [
  {
    key: 'prospects',
    label: shared.prospects,
    color: '#D4AF37',
  },
  {
    key: 'objections',
    label: { am: 'የሚነሱ ጥያቄዎች', en: 'Objections', om: "Gaaffilee ka'an", ti: 'ዝለዓሉ ሕቶታት' },
    color: '#EF4444',
  },
  { key: 'scripts', label: shared.scripts, color: '#0EA5E9' },
  { key: 'closing', label: { am: 'ውሳኔ', en: 'Closing', om: 'Murtii', ti: 'ውሳነ' }, color: '#10B981' },
  {
    key: 'time',
    label: { am: 'የጊዜ አጠቃቀም', en: 'Time Mgmt', om: 'Itti fayyadama yeroo', ti: 'ኣጠቓቕማ ግዜ' },
    color: '#8B5CF6',
  },
] as const satisfies { key: string; label: Words; color: string }[];

/**
 * State and page look a text up by its key, some with values for the marks in braces. A mark must
 * be spelled alike in the four languages, as the caller passes one set of names: for two tasks
 * "synced" gets n = 2 and the listed tasks, and its English line ends in "to-do list: 2". The line
 * breaks in "synced" set the tasks apart as a block of their own. The tests compare some English
 * texts, such as the start of the greeting, the head of "synced", "feedback" and "noTasks", so a
 * change of those words has to be made there too.
 */
export const coachText = textTable({
  title: shared.aiCoach,
  online: {
    am: 'መስመር ላይ · የስራ አማካሪ',
    en: 'ONLINE · STRATEGIC ENGINE',
    om: 'Toora irra · Motora tarsiimoo',
    ti: 'ኣብ መስመር · ኣማኻሪ ስራሕ',
  },
  export: { am: 'ውይይቱን አውርድ', en: 'Download transcript', om: 'Haasaa buusi', ti: 'ዕላል ኣውርድ' },
  sync: { am: 'የክትትል ተግባራት አውጣ', en: 'Plan my follow-up', om: 'Hordoffii koo karoorsi', ti: 'ክትትለይ ወጥን' },
  left: { am: 'ቀርቷል', en: 'left', om: 'hafe', ti: 'ተሪፉ' },
  loading: { am: 'ታሪክ በመጫን ላይ...', en: 'Loading history…', om: "Seenaan fe'amaa jira…", ti: 'ታሪኽ ይጽዓን ኣሎ…' },
  greeting: {
    am: 'ሰላም መሪ! እኔ የ Quorvella AI ቢዝነስ ኮችዎ ነኝ። የቡድንዎን ጤና ለመመርመር እና ስልታዊ ምክሮችን ለመስጠት ዝግጁ ነኝ።',
    en: 'Hello, leader! I am your Quorvella AI business coach. I am ready to look at how your team is doing and to give you strategic advice.',
    om: 'Akkam, hogganaa! Ani koochii daldalaa AI Quorvella keeti. Fayyummaa garee keetii qorachuufi gorsa tarsiimoo siif kennuuf qophiidha.',
    ti: 'ሰላም መራሒ! ኣነ ናይ Quorvella AI ናይ ንግዲ ኮችኩም እየ። ጥዕና ጉጅለኹም ንምምርማርን ስትራተጂያዊ ምኽሪ ንምሃብን ድሉው እየ።',
  },
  offline: {
    am: 'ሰላም መሪ! እኔ የ Quorvella AI ቢዝነስ ኮችዎ ነኝ። (አሁን ከሰርቨሩ ጋር መገናኘት አልቻልኩም።)',
    en: 'Hello, leader! I am your Quorvella AI business coach. (I cannot reach the server right now.)',
    om: "Akkam, hogganaa! Ani koochii daldalaa AI Quorvella keeti. (Amma sarvaricha bira ga'uu hin dandeenye.)",
    ti: 'ሰላም መራሒ! ኣነ ናይ Quorvella AI ናይ ንግዲ ኮችኩም እየ። (ሕጂ ምስ ሰርቨር ክራኸብ ኣይከኣልኩን።)',
  },
  you: { am: 'እርስዎ', en: 'YOU', om: 'ATI', ti: 'ንስኹም' },
  coach: shared.AI_COACH,
  good: { am: 'ጠቃሚ ነው', en: 'Helpful', om: 'Na gargaareera', ti: 'ጠቓሚ እዩ' },
  bad: { am: 'ጠቃሚ አይደለም', en: 'Not helpful', om: 'Na hin gargaarre', ti: 'ጠቓሚ ኣይኮነን' },
  copy: shared.copy,
  feedback: { am: 'Feedback ተመዝግቧል', en: 'Feedback recorded', om: "Yaadni kee galmaa'eera", ti: 'ርእይቶኹም ተመዝጊቡ' },
  copied: shared.signedCopied,
  hint: {
    am: 'ኮችዎን ማንኛውንም ነገር ይጠይቁ…',
    en: 'Ask your coach anything...',
    om: 'Koochii kee gaafadhu…',
    ti: 'ንኮችኩም ዝደለኹምዎ ሕተቱ…',
  },
  send: shared.send,
  thinking: {
    am: 'AI እያሰበ ነው... እባክዎ ይጠብቁ።',
    en: 'The AI is thinking… Please wait.',
    om: 'AI yaadaa jira… Maaloo eegi.',
    ti: 'AI ይሓስብ ኣሎ… በጃኹም ተጸበዩ።',
  },
  noReply: { am: 'ምላሽ አልተገኘም።', en: 'There was no answer.', om: 'Deebiin hin argamne.', ti: 'መልሲ ኣይተረኽበን።' },
  login: shared.signInAgain,
  noTasks: { am: 'አዲስ ተግባር አልተገኘም', en: 'No new tasks found', om: 'Hojiin haaraan hin argamne', ti: 'ሓድሽ ዕማም ኣይተረኽበን' },
  synced: {
    am: '✓ ዕቅዱ ተዘጋጅቷል!\n\n{n} አዲስ የክትትል ተግባር ወደ To-Do ዝርዝር ተጨምሯል፦\n\n{tasks}',
    en: '✓ Strategic Sync Complete!\n\nNew follow-up tasks in your to-do list: {n}\n\n{tasks}',
    om: '✓ Karoorri tarsiimoo xumurameera!\n\nHojiiwwan hordoffii haaraa To-Do keetti dabalaman: {n}\n\n{tasks}',
    ti: '✓ ስትራተጂያዊ ውጥን ተዛዚሙ!\n\nናብ To-Do ዝተወሰኹ ሓደስቲ ዕማማት ክትትል፦ {n}\n\n{tasks}',
  },
  added: {
    am: '✓ {n} የክትትል ተግባር ተጨምሯል',
    en: '✓ Follow-up tasks added: {n}',
    om: '✓ Hojiiwwan hordoffii dabalaman: {n}',
    ti: '✓ ዝተወሰኹ ዕማማት ክትትል፦ {n}',
  },
  notSynced: {
    am: '❌ እቅዱ አልተዘጋጀም። እባክዎ እንደገና ይሞክሩ።',
    en: '❌ Sync failed. Please try again.',
    om: "❌ Karoorsuun hin danda'amne. Maaloo irra deebi'ii yaali.",
    ti: '❌ ምውጣን ኣይተኻእለን። በጃኹም እንደገና ፈትኑ።',
  },
  ready: {
    am: 'የ{n} መልእክት ጽሑፍ ተዘጋጅቷል።\n\nClipboard ላይ እናስቀምጠው?',
    en: 'The text of {n} message{s} is ready.\n\nCopy it to the clipboard?',
    om: "Barreeffamni ergaawwan {n} qophaa'eera.\n\nGara clipboard'itti haa garagalfamuu?",
    ti: 'ጽሑፍ ናይ {n} መልእኽቲ ተዳልዩ።\n\nናብ clipboard ክንቀድሖ ዶ?',
  },
  cancel: { am: 'ተው', en: 'CANCEL', om: 'Dhiisi', ti: 'ሕደግ' },
  copyAll: { am: 'ቅዳ', en: 'COPY', om: 'Garagalchi', ti: 'ቅዳሕ' },
  kept: {
    am: '✓ ጽሑፉ ወደ Clipboard ተቀድቷል',
    en: '✓ The text is on the clipboard',
    om: "✓ Barreeffamni clipboard'itti garagalfameera",
    ti: '✓ እቲ ጽሑፍ ናብ clipboard ተቐዲሑ',
  },
  notCopied: shared.notCopied,
  date: shared.date,
});
