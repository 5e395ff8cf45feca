/*
 * Gives the words for handling orders in four languages: why an action is refused, what a member
 * is notified of, and the labels of the message to a branch. Words used elsewhere too come from
 * the shared lists, so changing those here means changing them for other screens. Placeholders
 * such as {ref}, {name}, {branch} and {n} must be spelled alike in each language, or the value
 * finds no place. orders.test.ts compares the English `expired` and `buyersWait` texts word for
 * word, icon included, so they change together with the test.
 */
import { roleWords } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
/**
 * `code` and `reason` ask for what a decision needs: in the demo data the approved order carries a
 * secret code and the rejected one a reason. `sentBefore` is less a refusal than a question, since
 * its words promise that a second tap sends the order again. Of the texts written out here it
 * alone has a placeholder, and the Oromo one joins its ending directly to {branch}, so no space
 * belongs between them.
 */
export const refusals = {
  notFound: shared.orderGone,
  decided: shared.orderDecided,
  code: {
    am: 'ኩባንያው የላከውን ኮድ ያስገቡ',
    en: 'Enter the code that the company has sent',
    om: 'Koodii dhaabbatichi erge galchi',
    ti: 'እቲ ትካል ዝሰደዶ ኮድ ኣእትዉ',
  },
  reason: { am: 'ምክንያቱን ይጻፉ', en: 'Write the reason', om: 'Sababa barreessi', ti: 'ምኽንያት ጽሓፉ' },
  sentBefore: {
    am: 'ይህ ትዕዛዝ አስቀድሞ ወደ {branch} ተልኳል። እንደገና ለመላክ ደግመው ይንኩ።',
    en: 'This order was already sent to {branch}. To send it again, tap once more.',
    om: "Ajajni kun duraan gara {branch}tti ergameera. Irra deebi'ii erguuf ammas tuqi.",
    ti: 'እዚ ትእዛዝ ኣቐዲሙ ናብ {branch} ተላኢኹ። እንደገና ንምስዳድ ደጊምኩም ጠውቑ።',
  },
  noBranch: {
    am: 'ይህ ቅርንጫፍ አልተገኘም።',
    en: 'This branch was not found.',
    om: 'Dameen kun hin argamne.',
    ti: 'እዚ ጨንፈር ኣይተረኽበን።',
  },
};

/** What the member is told about orders. */
export const notices = {
  approved: {
    am: '✅ ትዕዛዝ {ref} ፀድቋል፦ {name}',
    en: '✅ Order {ref} was approved: {name}',
    om: "✅ Ajajni {ref} mirkanaa'eera: {name}",
    ti: '✅ ትእዛዝ {ref} ጸዲቑ፦ {name}',
  },
  callNow: {
    am: 'አሁን ይደውሉና ይመዝግቡ።',
    en: 'Call and register them now.',
    om: 'Amma bilbiliitii galmeessi.',
    ti: 'ሕጂ ደውሉ እሞ መዝግቡ።',
  },
  rejected: {
    am: '❌ ትዕዛዝ {ref} ውድቅ ተደርጓል፦ {name}',
    en: '❌ Order {ref} was rejected: {name}',
    om: '❌ Ajajni {ref} didameera: {name}',
    ti: '❌ ትእዛዝ {ref} ተነጺጉ፦ {name}',
  },
  withdrawnOrder: {
    am: '↩️ ትዕዛዝ {ref} ተሰርዟል፦ {name}',
    en: '↩️ Order {ref} was withdrawn: {name}',
    om: '↩️ Ajajni {ref} haqameera: {name}',
    ti: '↩️ ትእዛዝ {ref} ተሰሪዙ፦ {name}',
  },
  reopened: {
    am: '↩️ ትዕዛዝ {ref} እንደገና ውሳኔ ይጠብቃል፦ {name}',
    en: '↩️ Order {ref} waits for a decision again: {name}',
    om: "↩️ Ajajni {ref} irra deebi'ee murtii eegaa jira: {name}",
    ti: '↩️ ትእዛዝ {ref} እንደገና ውሳነ ይጽበ ኣሎ፦ {name}',
  },
  expired: {
    am: '⏰ የትዕዛዝ {ref} ጊዜ አልቋል፦ {name}',
    en: '⏰ Time is up for order {ref}: {name}',
    om: '⏰ Yeroon ajaja {ref} dhumateera: {name}',
    ti: '⏰ ግዜ ትእዛዝ {ref} ኣብቂዑ፦ {name}',
  },
  buyersWait: {
    am: '⏰ ገዢዎች እርስዎን ይጠብቃሉ፦ {n}',
    en: '⏰ Buyers waiting for you: {n}',
    om: '⏰ Bitattoonni si eegaa jiru: {n}',
    ti: '⏰ ገዛእቲ ይጽበዩኹም ኣለዉ፦ {n}',
  },
  stillPossible: {
    am: 'ገዢው እየጠበቁ ነው። አሁንም ማፅደቅ ይችላሉ።',
    en: 'The buyer is waiting. You can still approve it.',
    om: 'Bitataan eegaa jira. Ammas mirkaneessuu dandeessa.',
    ti: 'ገዛኢ ይጽበዩ ኣለዉ። ሕጂ እውን ከተጽድቑ ትኽእሉ።',
  },
};

/** The text for the company's branch. */
export const forwarded = {
  item: { am: 'የተገዛው', en: 'Item', om: 'Kan bitame', ti: 'ዝተገዝአ' },
  amount: { am: 'መጠን', en: 'Amount', om: 'Hanga', ti: 'መጠን' },
  paidTo: { am: 'የተከፈለበት', en: 'Paid to', om: 'Kan itti kaffalame', ti: 'ዝተኸፍለሉ' },
  payRef: { am: 'የግብይት ቁጥር', en: 'Transaction number', om: 'Lakkoofsa daddabarsaa', ti: 'ቁጽሪ ምልውዋጥ' },
  buyer: { am: 'ገዢ', en: 'Buyer', om: 'Bitataa', ti: 'ገዛኢ' },
  phone: shared.phone,
  email: shared.email,
  country: shared.country,
  ibo: roleWords.ibo,
  receipt: shared.receipt,
  code: {
    am: 'ክፍያው መድረሱን ካረጋገጡ በኋላ ሚስጥራዊ ኮዱን ይላኩልን።',
    en: 'Once you have found the payment, please send us its secret code.',
    om: "Kaffaltiin akka ga'e erga mirkaneessitanii booda, koodii icciitii nuuf ergaa.",
    ti: 'እቲ ክፍሊት ከም ዝበጽሐ ምስ ኣረጋገጽኩም፣ ምስጢራዊ ኮድ ስደዱልና።',
  },
};
