/**
 * Words that mean the same wherever they stand, said once for the app and the server, and taken from here as
 * `shared.cancel`. A place that means something else by the same English word has words of its own, and
 * `{ ...shared.cancel, am: '…' }` differs in one language only. Names follow the English: in capitals where it is, and
 * `signed…` where a sign stands in front.
 */

// What buttons do
export const cancel = { am: 'ተው', en: 'Cancel', om: 'Dhiisi', ti: 'ሕደግ' };
/**
 * Nothing in this module is declared as Words, so the shape of an entry is checked where it is
 * used as such, as `joined` is in buckets.ts, and not on its own line. Double quotes stand where
 * an Oromo word has an apostrophe, as here; within single quotes it would end the string.
 */
export const save = { am: 'አስቀምጥ', en: 'Save', om: "Olkaa'i", ti: 'ዓቅብ' };
/**
 * A constant cannot be called `delete`, a reserved word. The export at the end of the module adds
 * that name, so `shared.delete` and `shared.erase` are one object.
 */
export const erase = { am: 'አጥፋ', en: 'Delete', om: 'Haqi', ti: 'ደምስስ' };
/**
 * Oromo has the same word here as for `erase`. The other three tell taking something out of a
 * place from destroying it, so the two entries cannot stand in for each other.
 */
export const remove = { am: 'አውጣ', en: 'Remove', om: 'Haqi', ti: 'ኣወግድ' };
export const clear = { am: 'አጽዳ', en: 'Clear', om: 'Qulqulleessi', ti: 'ኣጽሪ' };
export const edit = { am: 'አስተካክል', en: 'Edit', om: 'Sirreessi', ti: 'ኣዐሪ' };
export const change = { am: 'ቀይር', en: 'Change', om: 'Jijjiiri', ti: 'ቀይር' };
export const add = { am: 'ጨምር', en: 'Add', om: 'Dabali', ti: 'ወስኽ' };
export const create = { am: 'ፍጠር', en: 'Create', om: 'Uumi', ti: 'ፍጠር' };
export const undo = { am: 'መልስ', en: 'Undo', om: 'Deebisi', ti: 'መልስ' };
/**
 * `open`, `close`, `name`, `history`, `performance` and `event` are also globals of the browser.
 * Imported by its bare name, such an entry hides the global in that file; through `shared.open`
 * both stay within reach.
 */
export const open = { am: 'ክፈት', en: 'Open', om: 'Bani', ti: 'ክፈት' };
export const close = { am: 'ዝጋ', en: 'Close', om: 'Cufi', ti: 'ዕጸው' };
export const send = { am: 'ላክ', en: 'Send', om: 'Ergi', ti: 'ስደድ' };
export const share = { am: 'አጋራ', en: 'Share', om: 'Qoodi', ti: 'ኣካፍል' };
/**
 * Amharic and Tigrinya are written without capitals, so these two texts equal those of `share`,
 * and a new wording there belongs in both entries.
 */
export const SHARE = { am: 'አጋራ', en: 'SHARE', om: 'QOODI', ti: 'ኣካፍል' };
/**
 * Stands to `change` as SHARE does to `share`: JIJJIIRI for Jijjiiri, with Amharic and Tigrinya as
 * they were.
 */
export const CHANGE = { am: 'ቀይር', en: 'CHANGE', om: 'JIJJIIRI', ti: 'ቀይር' };
export const copy = { am: 'ቅዳ', en: 'Copy', om: 'Garagalchi', ti: 'ቅዳሕ' };
/**
 * The Amharic needs both its words: the first alone is the text of `undo`.
 */
export const reply = { am: 'መልስ ስጥ', en: 'Reply', om: 'Deebii kenni', ti: 'መልሲ ሃብ' };
export const search = { am: 'ፈልግ', en: 'Search', om: 'Barbaadi', ti: 'ድለ' };
/**
 * `search` with an ellipsis in all four languages. It is the single character …, not three full
 * stops, so a test that looks for three dots does not match it.
 */
export const searchField = { am: 'ፈልግ…', en: 'Search…', om: 'Barbaadi…', ti: 'ድለ…' };
/**
 * Names what may be typed, a name or a phone number, so it fits a search that looks through both.
 * Amharic is polite here, where `search` has the short familiar form of a button.
 */
export const searchMembers = {
  am: 'በስም ወይም በስልክ ይፈልጉ…',
  en: 'Search by name or phone…',
  om: 'Maqaa yookaan bilbilaan barbaadi…',
  ti: 'ብስም ወይ ብስልኪ ድለዩ…',
};
export const refresh = { am: 'አድስ', en: 'Refresh', om: 'Haaromsi', ti: 'ሐድስ' };
/**
 * Oromo has one text for this and `again`; the other three add the verb. Buttons take the familiar
 * form, in Amharic ሞክር, while sentences such as `wentWrong` and `serverAway` take the polite ይሞክሩ.
 * New wording should follow the kind it belongs to.
 */
export const tryAgain = { am: 'እንደገና ሞክር', en: 'Try again', om: "Irra deebi'i", ti: 'እንደገና ፈትን' };
export const again = { am: 'እንደገና', en: 'Again', om: "Irra deebi'i", ti: 'እንደገና' };
export const start = { am: 'ጀምር', en: 'Start', om: 'Jalqabi', ti: 'ጀምር' };
export const play = { am: 'አጫውት', en: 'Play', om: 'Taphachiisi', ti: 'ኣጻውት' };
export const pause = { am: 'አቁም', en: 'Pause', om: 'Dhaabi', ti: 'ኣቋርጽ' };
/**
 * Oromo and Tigrinya have one text for this and `goOn`. English and Amharic keep them apart: the
 * next thing, as against carrying on.
 */
export const next = { am: 'ቀጣይ', en: 'Next', om: 'Itti fufi', ti: 'ቀጽል' };
export const back = { am: 'ወደ ኋላ', en: 'Back', om: "Deebi'i", ti: 'ንድሕሪት' };
/**
 * Exported as `continue` too, at the end of the module, because a constant cannot be declared by
 * that reserved word.
 */
export const goOn = { am: 'ቀጥል', en: 'Continue', om: 'Itti fufi', ti: 'ቀጽል' };
export const later = { am: 'በኋላ', en: 'Later', om: 'Booda', ti: 'ደሓር' };
export const approve = { am: 'አፅድቅ', en: 'Approve', om: 'Mirkaneessi', ti: 'ኣጽድቕ' };
export const decline = { am: 'ውድቅ አድርግ', en: 'Decline', om: 'Didi', ti: 'ንጸግ' };
/**
 * Differs from `decline` in English alone. As two entries, either can be reworded without touching
 * the other; `signedReject` repeats this one.
 */
export const reject = { am: 'ውድቅ አድርግ', en: 'Reject', om: 'Didi', ti: 'ንጸግ' };
export const join = { am: 'ተቀላቀል', en: 'Join', om: 'Makami', ti: 'ተጸንበር' };
export const leave = { am: 'ውጣ', en: 'Leave', om: "Ba'i", ti: 'ውጻእ' };
/**
 * Says the same as `leave` in Amharic, Oromo and Tigrinya, so in a place that offers both, readers
 * of those languages need more than the words to tell them apart.
 */
export const logOut = { am: 'ውጣ', en: 'Log out', om: "Ba'i", ti: 'ውጻእ' };
export const pin = { am: 'ሰካ', en: 'Pin', om: 'Gubbaatti qabi', ti: 'ኣብ ላዕሊ ሓዝ' };
export const unpin = { am: 'ንቀል', en: 'Unpin', om: 'Gadi lakkisi', ti: 'ፍታሕ' };
export const mute = { am: 'ድምፅ አጥፋ', en: 'Mute', om: 'Sagalee cufi', ti: 'ድምጺ ዕጸው' };
/**
 * Worded as a pair with `mute`: Oromo and Tigrinya open and shut the sound, Amharic turns it on
 * and off. Reword one together with the other.
 */
export const unmute = { am: 'ድምፅ አብራ', en: 'Unmute', om: 'Sagalee bani', ti: 'ድምጺ ክፈት' };
export const hide = { am: 'ደብቅ', en: 'Hide', om: 'Dhoksi', ti: 'ሕባእ' };
export const more = { am: 'ተጨማሪ', en: 'More', om: 'Dabalata', ti: 'ተወሳኺ' };
/**
 * Shares its English with `more` but not its meaning. This one adds, with `oneLess` as its
 * counterpart, and has the words of `add` in the other three languages; `more` in its place would
 * look right in English alone.
 */
export const oneMore = { am: 'ጨምር', en: 'More', om: 'Dabali', ti: 'ወስኽ' };
export const oneLess = { am: 'ቀንስ', en: 'Less', om: "Hir'isi", ti: 'ኣጉድል' };
/**
 * The verb, as a button says it, while `voiceCall` and `videoCall` have the noun. Amharic shows
 * the difference, ደውል against ጥሪ, where English says Call for both.
 */
export const call = { am: 'ደውል', en: 'Call', om: 'Bilbili', ti: 'ደውል' };
export const callToday = { am: 'ዛሬ ይደወልላቸው', en: 'Call today', om: "Har'a bilbili", ti: 'ሎሚ ደውሉሎም' };
export const raiseHand = { am: 'እጅ አውጣ', en: 'Raise hand', om: 'Harka ol kaasi', ti: 'ኢድ ኣልዕል' };
export const createLink = { am: 'ሊንክ ፍጠር', en: 'Create link', om: 'Liinkii uumi', ti: 'ሊንክ ፍጠር' };
export const saveToPhone = { am: 'ስልክ ላይ አስቀምጥ', en: 'Save to phone', om: "Bilbila irratti olkaa'i", ti: 'ኣብ ስልኪ ዓቅብ' };
export const openElsewhere = {
  am: 'በሌላ አፕ ክፈት',
  en: 'Open in another app',
  om: 'Appii biraatiin bani',
  ti: 'ብኻልእ ኣፕ ክፈት',
};
export const openPage = { am: 'ገጹን ክፈት', en: 'Open the page', om: 'Fuulicha bani', ti: 'ነቲ ገጽ ክፈት' };
/**
 * The Amharic and Tigrinya prepositions, በ and ብ, are joined to the name in front of it; a space
 * between them would break the word.
 */
export const openInYouTube = {
  am: 'በYouTube ክፈት',
  en: 'Open in YouTube',
  om: 'YouTube irratti bani',
  ti: 'ብYouTube ክፈት',
};
/**
 * Here the preposition is a word of its own, ወደ and ናብ, so the space before the name belongs
 * there, unlike in `openInYouTube`.
 */
export const sendToWhatsApp = {
  am: 'ወደ WhatsApp ላክ',
  en: 'Send to WhatsApp',
  om: 'Gara WhatsApp ergi',
  ti: 'ናብ WhatsApp ስደድ',
};
export const buyTicket = { am: 'ትኬት ግዛ', en: 'Buy a ticket', om: 'Tikeetii biti', ti: 'ቲኬት ግዛእ' };

// Answers and questions
export const yes = { am: 'አዎ', en: 'Yes', om: 'Eeyyee', ti: 'እወ' };
export const no = { am: 'አይ', en: 'No', om: 'Lakki', ti: 'ኣይፋል' };
export const ok = { am: 'እሺ', en: 'OK', om: 'Tole', ti: 'ሕራይ' };
/**
 * Does not say what is at stake, so that has to stand beside it. The Oromo asks whether the reader
 * really wants it; `yes` and `no` answer that question as well.
 */
export const areYouSure = { am: 'እርግጠኛ ነዎት?', en: 'Are you sure?', om: 'Dhuguma barbaaddaa?', ti: 'ርግጸኛ ዲኹም?' };
export const when = { am: 'መቼ?', en: 'When?', om: 'Yoom?', ti: 'መዓስ?' };

// Buttons with a sign
export const signedSave = { am: '💾 አስቀምጥ', en: '💾 Save', om: "💾 Olkaa'i", ti: '💾 ዓቅብ' };
/**
 * Repeats `erase` behind a sign. The texts are written out and not built from the plain entry, so
 * rewording `erase` leaves this one as it was. The same holds for `signedEdit`, `signedSend`,
 * `signedCall`, `signedReject` and `signedPin` with theirs.
 */
export const signedDelete = { am: '🗑 አጥፋ', en: '🗑 Delete', om: '🗑 Haqi', ti: '🗑 ደምስስ' };
export const signedEdit = { am: '✏️ አስተካክል', en: '✏️ Edit', om: '✏️ Sirreessi', ti: '✏️ ኣዐሪ' };
export const signedSend = { am: '💬 ላክ', en: '💬 Send', om: '💬 Ergi', ti: '💬 ስደድ' };
export const signedCall = { am: '📞 ደውል', en: '📞 Call', om: '📞 Bilbili', ti: '📞 ደውል' };
/**
 * The Oromo is that of `approve` behind a sign. Amharic and Tigrinya have another verb here, so
 * confirming and approving are two things to their readers.
 */
export const signedConfirm = { am: '✅ አረጋግጥ', en: '✅ Confirm', om: '✅ Mirkaneessi', ti: '✅ ኣረጋግጽ' };
export const signedReject = { am: '❌ ውድቅ አድርግ', en: '❌ Reject', om: '❌ Didi', ti: '❌ ንጸግ' };
export const signedPin = { am: '📌 ሰካ', en: '📌 Pin', om: '📌 Gubbaatti qabi', ti: '📌 ኣብ ላዕሊ ሓዝ' };

// What became of it
export const signedSaved = { am: '✓ ተቀምጧል', en: '✓ Saved', om: "✓ Olkaa'ameera", ti: '✓ ተዓቂቡ' };
export const signedCopied = { am: '✓ ተቀድቷል', en: '✓ Copied', om: '✓ Garagalfameera', ti: '✓ ተቐዲሑ' };
/**
 * The ✓ is part of the text, so a caller that puts a mark of its own in front would show two.
 */
export const linkCopied = { am: '✓ ሊንኩ ተቀድቷል', en: '✓ Link copied', om: '✓ Liinkiin garagalfameera', ti: '✓ ሊንክ ተቐዲሑ' };
/**
 * Amharic and Oromo have this same text for `cancelled`, English and Tigrinya do not. Choose by
 * what happened, a thing erased or a thing called off, and not by how it reads in one language.
 */
export const deleted = { am: 'ተሰርዟል', en: 'Deleted', om: 'Haqameera', ti: 'ተደምሲሱ' };
export const signedDeleted = { am: '✓ ተሰርዟል', en: '✓ Deleted', om: '✓ Haqameera', ti: '✓ ተደምሲሱ' };
export const signedDone = { am: '✓ ተከናውኗል', en: '✓ Done', om: '✓ Xumurameera', ti: '✓ ተወዲኡ' };
/**
 * Speaks of a person who has finished, where `signedDone` says that the thing was done. Outside
 * English the verb forms differ, so one cannot replace the other.
 */
export const signedFinished = { am: '✅ ጨርሷል', en: '✅ Finished', om: '✅ Xumuraniiru', ti: '✅ ወዲኦም' };
/**
 * Said in the first person, so it belongs where readers speak of what they did themselves, not in
 * a report on somebody else.
 */
export const signedAnswered = { am: '✓ መልሻለሁ', en: '✓ I have answered', om: '✓ Deebiseera', ti: '✓ መሊሰ ኣለኹ' };
/**
 * The state of one thing. `approvedOnes` is the heading over several, with a plural in Amharic and
 * ✅ in place of ✓.
 */
export const signedApproved = { am: '✓ ፀድቋል', en: '✓ Approved', om: "✓ Mirkanaa'eera", ti: '✓ ጸዲቑ' };
export const signedRejected = { am: '❌ ውድቅ ተደርጓል', en: '❌ Rejected', om: '❌ Didameera', ti: '❌ ተነጺጉ' };
export const signedClosed = { am: '🔒 ተዘግቷል', en: '🔒 Closed', om: '🔒 Cufameera', ti: '🔒 ተዓጽዩ' };
export const saved = { am: 'ተቀምጧል', en: 'Saved', om: "Olkaa'ameera", ti: 'ተዓቂቡ' };
/**
 * The ellipsis marks what is still going on; `sent` says that it is over and has none. `loading`,
 * `downloading` and `typing` are written in the same way.
 */
export const sending = { am: 'እየተላከ ነው…', en: 'Sending…', om: 'Ergamaa jira…', ti: 'ይስደድ ኣሎ…' };
export const sent = { am: 'ተልኳል', en: 'Sent', om: 'Ergameera', ti: 'ተሰዲዱ' };
/**
 * Begins small in English and Oromo, unlike `saved` and `sent`, and so reads as a remark after
 * other text, not as the start of a line.
 */
export const edited = { am: 'ተስተካክሏል', en: 'edited', om: 'sirreeffameera', ti: 'ተዓርዩ' };
export const cancelled = { am: 'ተሰርዟል', en: 'Cancelled', om: 'Haqameera', ti: 'ተሰሪዙ' };
/**
 * buckets.ts takes this very object as the label of its group, so a change here shows in leaders'
 * reports. The status in words.ts has the same words behind a sign, written out there, and does
 * not follow.
 */
export const joined = { am: 'ተቀላቅሏል', en: 'Joined', om: 'Itti makameera', ti: 'ተጸንቢሩ' };
/**
 * buckets.ts spreads this entry and puts a shorter Amharic text over it. A change to the English,
 * Oromo or Tigrinya reaches the reports; one to the Amharic does not.
 */
export const inProgress = { am: 'በሂደት ላይ', en: 'In progress', om: 'Adeemsa irra', ti: 'ኣብ መስርሕ' };
export const waiting = { am: 'በመጠባበቅ ላይ', en: 'Waiting', om: 'Eegaa jira', ti: 'ይጽበ ኣሎ' };
/**
 * Repeats `waiting` behind an hourglass, written out by hand, so the two are to be reworded
 * together.
 */
export const signedWaiting = { am: '⏳ በመጠባበቅ ላይ', en: '⏳ Waiting', om: '⏳ Eegaa jira', ti: '⏳ ይጽበ ኣሎ' };
export const loading = { am: 'በመጫን ላይ…', en: 'Loading…', om: "Fe'amaa jira…", ti: 'ይጽዓን ኣሎ…' };
export const downloading = { am: 'በማውረድ ላይ…', en: 'Downloading…', om: 'Buufamaa jira…', ti: 'ይወርድ ኣሎ…' };
/**
 * Begins small in English, as `online` does, and so reads on after a name. The Oromo of this one
 * has a capital, that of `online` has none.
 */
export const typing = { am: 'እየፃፈ ነው…', en: 'typing…', om: 'Barreessaa jira…', ti: 'ይጽሕፍ ኣሎ…' };
export const online = { am: 'መስመር ላይ', en: 'online', om: 'toora irra', ti: 'ኣብ መስመር' };
/**
 * The Oromo ending is joined to the abbreviation by an apostrophe, AI'n, as it is in `ibos` with
 * IBO'wwan.
 */
export const writtenByAi = { am: 'በAI የተጻፈ', en: 'Written by AI', om: "AI'n kan barreeffame", ti: 'ብAI ዝተጻሕፈ' };
/**
 * Being sold, not reduced in price: that is what the other three languages say, whatever the
 * English might suggest.
 */
export const onSale = { am: 'ሽያጭ ላይ ነው', en: 'On sale', om: 'Gurgurtaa irra jira', ti: 'ኣብ መሸጣ ኣሎ' };

// What went wrong, and what is missing
export const wentWrong = {
  am: 'ስህተት ተፈጥሯል። እንደገና ይሞክሩ።',
  en: 'Something went wrong. Please try again.',
  om: "Dogoggorri uumameera. Irra deebi'ii yaali.",
  ti: 'ጌጋ ኣጋጢሙ። እንደገና ፈትኑ።',
};
/**
 * For a state that ends by itself once there is a connection, hence the ellipsis and no request to
 * do anything.
 */
export const waitsForInternet = {
  am: 'ኢንተርኔት በመጠበቅ ላይ…',
  en: 'Waiting for the internet…',
  om: 'Interneetii eegaa jira…',
  ti: 'ኢንተርነት ይጽበ ኣሎ…',
};
/**
 * Asks for a little patience before the next try, where `wentWrong` invites one at once. It also
 * lays the cause with the server, so it is untrue when the phone has no connection;
 * `waitsForInternet` is for that.
 */
export const serverAway = {
  am: 'ሰርቨሩ ለጊዜው አይሰራም። ትንሽ ቆይተው ይሞክሩ።',
  en: 'The server cannot answer just now. Please wait a little and try again.',
  om: "Sarvariin yeroof hin hojjetu. Xiqqoo turii irra deebi'ii yaali.",
  ti: 'ሰርቨር ንግዚኡ ኣይሰርሕን ኣሎ። ቁሩብ ጸኒሕኩም ፈትኑ።',
};
/**
 * Gives no cause. `contactsNotOpened` is made to have one added behind it.
 */
export const notOpened = {
  am: '⚠️ መክፈት አልተቻለም',
  en: '⚠️ Could not open',
  om: '⚠️ Banuu hin dandeenye',
  ti: '⚠️ ምኽፋት ኣይተኻእለን',
};
export const notCopied = {
  am: '⚠️ መቅዳት አልተቻለም',
  en: '⚠️ Could not copy',
  om: '⚠️ Garagalchuu hin dandeenye',
  ti: '⚠️ ምቕዳሕ ኣይተኻእለን',
};
export const signInAgain = {
  am: 'እባክዎ እንደገና ይግቡ።',
  en: 'Please sign in again.',
  om: "Maaloo irra deebi'ii seeni.",
  ti: 'በጃኹም እንደገና እተዉ።',
};
/**
 * The warnings with ⚠️ end without a full stop, while a plain sentence such as `signInAgain`
 * closes with one, which in Amharic and Tigrinya is ።.
 */
export const microphoneNeeded = {
  am: '⚠️ የማይክሮፎን ፈቃድ ያስፈልጋል',
  en: '⚠️ Microphone permission needed',
  om: '⚠️ Hayyamni maayikii barbaachisa',
  ti: '⚠️ ፍቓድ ማይክሮፎን የድሊ',
};
/**
 * For a search that matched nothing. A list that has not been filled so far has `nothingYet`, and
 * a text that is empty `nothingWritten`.
 */
export const nothingFound = { am: 'ምንም አልተገኘም', en: 'Nothing found', om: 'Homtuu hin argamne', ti: 'ዋላ ሓንቲ ኣይተረኽበን' };
export const nothingYet = {
  am: 'እስካሁን ምንም የለም',
  en: 'Nothing yet',
  om: 'Hanga ammaatti homaa hin jiru',
  ti: 'ገና ዋላ ሓንቲ የለን',
};
export const nothingWritten = {
  am: 'ምንም አልተጻፈም።',
  en: 'Nothing is written here.',
  om: 'Homtuu hin barreeffamne.',
  ti: 'ዋላ ሓንቲ ኣይተጻሕፈን።',
};
/**
 * An empty list that is good news, so it has ✅, unlike `noReports` and `noProspects`.
 */
export const noRequests = {
  am: '✅ የሚጠብቅ ጥያቄ የለም',
  en: '✅ No pending requests',
  om: '✅ Gaaffiin eeggatu hin jiru',
  ti: '✅ ዝጽበ ሕቶ የለን',
};
export const noReports = { am: 'ሪፖርት የለም', en: 'No reports', om: 'Gabaasni hin jiru', ti: 'ሪፖርት የለን' };
export const noProspects = { am: 'ፕሮስፔክት የለም', en: 'No prospects', om: 'Prospect hin jiru', ti: 'ፕሮስፔክት የለን' };
/**
 * English and Tigrinya say that there are none yet, Amharic and Oromo just that there are none.
 */
export const noDreams = { am: 'ምንም ህልም የለም', en: 'No dreams yet', om: 'Abjuun hin jiru', ti: 'ገና ሕልሚ የለን' };
/**
 * To be shown where a name is absent, not stored as one: a stored copy would stay in one language
 * whatever the reader chooses later.
 */
export const noName = { am: 'ስም የለም', en: 'No name', om: 'Maqaa hin qabu', ti: 'ስም የብሉን' };
/**
 * Does not say which field, so it has to stand beside it. `titleNeeded`, `enterFullName` and
 * `enterAppointment` name theirs and can stand elsewhere, in a message for instance.
 */
export const required = { am: 'ይህ መስክ ያስፈልጋል', en: 'This field is required', om: 'Dirqama', ti: 'እዚ መስክ ኣድላዪ እዩ' };
export const titleNeeded = {
  am: 'ርዕስ ያስፈልጋል',
  en: 'A title is needed',
  om: 'Mata dureen barbaachisaadha',
  ti: 'ኣርእስቲ የድሊ',
};
/**
 * Tells the reader what to do, where `titleNeeded` states what is lacking.
 */
export const enterTitle = { am: 'ርዕስ ያስገቡ', en: 'Enter a title', om: 'Mata duree galchi', ti: 'ኣርእስቲ ኣእትዉ' };
export const enterText = { am: 'ጽሑፍ ያስገቡ', en: 'Enter text', om: 'Barreeffama galchi', ti: 'ጽሑፍ ኣእትዉ' };
export const enterMessage = { am: 'መልእክት ይጻፉ', en: 'Write a message', om: 'Ergaa barreessi', ti: 'መልእኽቲ ጽሓፉ' };
/**
 * For a number of no particular kind; `enterPhone` names a phone number and `enterPaid` an amount
 * of money.
 */
export const enterNumber = {
  am: 'ትክክለኛ ቁጥር ያስገቡ',
  en: 'Enter a valid number',
  om: 'Lakkoofsa sirrii galchi',
  ti: 'ቅኑዕ ቁጽሪ ኣእትዉ',
};
/**
 * Asks for what was in fact paid and not for the price, since the two can differ.
 */
export const enterPaid = {
  am: 'በትክክል የተከፈለውን መጠን ያስገቡ',
  en: 'Enter what was really paid',
  om: 'Hamma dhugumaan kaffalame galchi',
  ti: 'ብሓቂ ዝተኸፍለ መጠን ኣእትዉ',
};
export const enterPhone = {
  am: 'ትክክለኛ ስልክ ቁጥር ያስገቡ',
  en: 'Enter a valid phone number',
  om: 'Lakkoofsa bilbilaa sirrii galchi',
  ti: 'ቅኑዕ ቁጽሪ ስልኪ ኣእትዉ',
};
export const enterEmail = {
  am: 'ትክክለኛ ኢሜይል ያስገቡ',
  en: 'Enter a valid email',
  om: 'Imeeyilii sirrii galchi',
  ti: 'ቅኑዕ ኢመይል ኣእትዉ',
};
/**
 * Turns a time down and says at once what to choose instead, while `beginsAtNight` leaves the
 * decision to the reader.
 */
export const timeHasPassed = {
  am: 'ይህ ሰዓት አልፏል — የሚመጣ ሰዓት ይምረጡ',
  en: 'That time has passed — choose a future time',
  om: 'Yeroon kun darbeera — yeroo dhufu filadhu',
  ti: 'እዚ ሰዓት ሓሊፉ — ዝመጽእ ሰዓት ምረጹ',
};
/** Whoever types three o'clock and means the morning, as Ethiopians count the hours, is asked before it counts. */
export const beginsAtNight = {
  am: '🌙 የሚጀምረው {time} ነው። ትክክል ነው?',
  en: '🌙 It begins at {time}, in the night. Is that right?',
  om: '🌙 {time} jalqaba. Sirriidhaa?',
  ti: '🌙 {time} ይጅምር። ቅኑዕ ድዩ?',
};
/**
 * Offers another time in answer to `beginsAtNight`. With 07:00 in {time}, English gives "Make it
 * 07:00" and Oromo "07:00 godhi". The time is last in English and first in the other three, so it
 * has to be put in its place and cannot be added at the end.
 */
export const makeIt = { am: '{time} አድርገው', en: 'Make it {time}', om: '{time} godhi', ti: '{time} ግበሮ' };
export const chooseDay = { am: 'ቀን ይምረጡ', en: 'Choose a day', om: 'Guyyaa filadhu', ti: 'መዓልቲ ምረጹ' };
export const unknownChoice = {
  am: 'ይህ ምርጫ አይታወቅም።',
  en: 'This choice is not known.',
  om: 'Filannoon kun hin beekamu.',
  ti: 'እዚ ምርጫ ኣይፍለጥን።',
};
export const unknownColour = {
  am: 'ይህ ቀለም አይታወቅም።',
  en: 'This colour is not known.',
  om: 'Halluun kun hin beekamu.',
  ti: 'እዚ ሕብሪ ኣይፍለጥን።',
};
/**
 * Names no limit, so a limit can change without new words here, but the reader does not learn it
 * from this text.
 */
export const textTooLong = {
  am: 'ይህ ጽሑፍ በጣም ረጅም ነው።',
  en: 'This text is too long.',
  om: "Barreeffamni kun baay'ee dheeraadha.",
  ti: 'እዚ ጽሑፍ ኣዝዩ ነዊሕ እዩ።',
};
/**
 * Nothing was found, as against `orderDecided`, where the order is there and has been settled
 * before. With two texts, the second of two people who decide on one order learns that it was too
 * late, not that the order is lost.
 */
export const orderGone = {
  am: 'ይህ ትዕዛዝ አልተገኘም።',
  en: 'This order was not found.',
  om: 'Ajajni kun hin argamne.',
  ti: 'እዚ ትእዛዝ ኣይተረኽበን።',
};
export const orderDecided = {
  am: 'ይህ ትዕዛዝ አስቀድሞ ተወስኗል።',
  en: 'This order has been decided already.',
  om: "Ajajni kun duraan murtaa'eera.",
  ti: 'እዚ ትእዛዝ ኣቐዲሙ ተወሲኑ።',
};
/**
 * Says that the post was there once, which `messageNotFound` leaves open about a message.
 */
export const postGone = {
  am: 'ይህ ልጥፍ አሁን የለም።',
  en: 'This post is no longer there.',
  om: 'Barreeffamni kun kana booda hin jiru.',
  ti: 'እዚ ጽሑፍ ሕጂ የለን።',
};
/**
 * Sends people back tomorrow, so it is true just for a limit that is counted by the day; one over
 * another span needs other words.
 */
export const linkUsedUp = {
  am: 'ዛሬ በዚህ ሊንክ ብዙ ሰው ገብቷል። ነገ ይሞክሩ።',
  en: 'Many people have used this link today. Please try again tomorrow.',
  om: "Har'a namoonni baay'een liinkii kana fayyadamaniiru. Boru yaali.",
  ti: 'ሎሚ ብዙሓት ሰባት በዚ ሊንክ ኣትዮም። ጽባሕ ፈትኑ።',
};
export const paymentChecked = {
  am: '⏳ ክፍያዎ እየተረጋገጠ ነው',
  en: '⏳ Your payment is being checked',
  om: "⏳ Kaffaltiin kee mirkanaa'aa jira",
  ti: '⏳ ክፍሊትኩም ይረጋገጽ ኣሎ',
};
/**
 * Promises in all four languages that a PDF will do as well as a photo, so what the field accepts
 * has to match.
 */
export const receiptFile = {
  am: '📷 የደረሰኝ ፎቶ ወይም PDF',
  en: '📷 Photo or PDF of the receipt',
  om: '📷 Suuraa yookaan PDF nagahee',
  ti: '📷 ስእሊ ወይ PDF ቅብሊት',
};
/**
 * The four do not say the same. Amharic tells that hours are counted the Ethiopian way, in which
 * 07:00 is one o'clock; Oromo and Tigrinya tell that dates follow the European calendar; English
 * mentions neither. All name Addis Ababa time. Each has to agree with how dates and times are
 * written for its readers, so translating one from another could make it untrue.
 */
export const inAddisAbaba = {
  am: 'ሰዓቶቹ በኢትዮጵያ አቆጣጠር፣ በአዲስ አበባ ሰዓት ናቸው።',
  en: 'Times are in Addis Ababa time.',
  om: "Guyyoonni akka lakkoofsa Awurooppaatti, sa'aatiiwwan kan Finfinneeti.",
  ti: 'ዕለታት ብኣቆጻጽራ ፈረንጂ፣ ሰዓታት ናይ ኣዲስ ኣበባ እዮም።',
};
/**
 * The number comes last in all four, behind a colon, which in Amharic and Tigrinya is ፦.
 */
export const paymentNumber = {
  am: 'የግብይት ቁጥር፦ {number}',
  en: 'Transaction number: {number}',
  om: 'Lakkoofsa daddabarsaa: {number}',
  ti: 'ቁጽሪ ምልውዋጥ፦ {number}',
};
/**
 * "Here" means the place where this text stands, so it has to be shown right where the correction
 * is made.
 */
export const correctPayment = {
  am: 'ቁጥሩ ወይም ፎቶው ተሳስቷል? እዚህ ያስተካክሉ',
  en: 'Wrong number or photo? Put it right here',
  om: 'Lakkoofsi yookaan suuraan dogoggoraa? Asitti sirreessi',
  ti: 'ቁጽሪ ወይ ስእሊ ተጋግዩ? ኣብዚ ኣዐርዩ',
};
/**
 * {name} opens the English sentence and stands inside the others, so the name has to be filled in
 * and cannot be put in front of a fixed text. The Amharic verb has the respectful form, which fits
 * a man and a woman alike.
 */
export const tellsHowToPay = {
  am: 'እንዴት እንደሚከፍሉ {name} ይነግሩዎታል።',
  en: '{name} will tell you how to pay.',
  om: 'Akkamitti akka kaffaltu {name} sitti himu.',
  ti: 'ብኸመይ ከም እትኸፍሉ {name} ክነግሩኹም እዮም።',
};

// Filters and headings
export const all = { am: 'ሁሉም', en: 'All', om: 'Hunda', ti: 'ኩሉ' };
export const other = { am: 'ሌላ', en: 'Other', om: 'Kan biraa', ti: 'ካልእ' };
/**
 * `new` is a reserved word, so the export at the end adds that name and `shared.new` gives this
 * object. The status `new` in words.ts has the same words behind a sign.
 */
export const fresh = { am: 'አዲስ', en: 'New', om: 'Haaraa', ti: 'ሓድሽ' };
/**
 * A heading over several that wait, plural in Amharic; `waiting` is the state of a single one.
 */
export const pending = { am: 'የሚጠብቁ', en: 'Pending', om: 'Eeggataa', ti: 'ዝጸንሑ' };
export const upcoming = { am: 'የሚመጡ', en: 'Upcoming', om: 'Kan dhufan', ti: 'ዝመጹ' };
export const approvedOnes = { am: '✅ የፀደቁ', en: '✅ Approved', om: "✅ Kan mirkanaa'an", ti: '✅ ዝጸደቑ' };
export const total = { am: 'ጠቅላላ', en: 'Total', om: 'Waliigala', ti: 'ድምር' };
/**
 * Oromo has the same word here as for `total`, while Amharic, English and Tigrinya tell a general
 * view from a sum.
 */
export const overview = { am: 'አጠቃላይ', en: 'Overview', om: 'Waliigala', ti: 'ሓፈሻዊ' };
export const summary = { am: 'ማጠቃለያ', en: 'Summary', om: 'Cuunfaa', ti: 'ጽማቝ' };
export const history = { am: 'ታሪክ', en: 'History', om: 'Seenaa', ti: 'ታሪኽ' };
export const performance = { am: 'አፈጻጸም', en: 'Performance', om: 'Raawwii', ti: 'ኣፈጻጽማ' };
/**
 * The noun, for a heading. The group `progress` in buckets.ts has its label from `inProgress` and
 * not from here, in spite of the equal key.
 */
export const progress = { am: 'ሂደት', en: 'Progress', om: 'Adeemsa', ti: 'ገስጋስ' };
export const menu = { am: 'ሜኑ', en: 'Menu', om: 'Menuu', ti: 'ሜኑ' };
export const settings = { am: 'ቅንብር', en: 'Settings', om: "Qindaa'ina", ti: 'ቅጥዕታት' };
export const support = { am: 'ድጋፍ', en: 'Support', om: 'Deeggarsa', ti: 'ደገፍ' };
export const speed = { am: 'ፍጥነት', en: 'Speed', om: 'Saffisa', ti: 'ቅልጣፈ' };
export const fullScreen = { am: 'ሙሉ ስክሪን', en: 'Full screen', om: 'Iskiriinii guutuu', ti: 'ምሉእ ስክሪን' };

// Fields of a form
export const name = { am: 'ስም', en: 'Name', om: 'Maqaa', ti: 'ስም' };
export const fullName = { am: 'ሙሉ ስም', en: 'Full name', om: 'Maqaa guutuu', ti: 'ምሉእ ስም' };
export const username = { am: 'የተጠቃሚ ስም', en: 'Username', om: 'Maqaa fayyadamaa', ti: 'ስም ተጠቃሚ' };
export const password = { am: 'የይለፍ ቃል', en: 'Password', om: 'Jecha darbii', ti: 'መሕለፊ ቃል' };
export const phone = { am: 'ስልክ', en: 'Phone', om: 'Bilbila', ti: 'ስልኪ' };
/**
 * `phone` with the star of a field that has to be filled in. The star is part of the text, so a
 * form that marks such fields by itself should take `phone`.
 */
export const phoneNeeded = { am: 'ስልክ *', en: 'Phone *', om: 'Bilbila *', ti: 'ስልኪ *' };
export const phoneNumber = { am: 'ስልክ ቁጥር', en: 'Phone number', om: 'Lakkoofsa bilbilaa', ti: 'ቁጽሪ ስልኪ' };
export const email = { am: 'ኢሜይል', en: 'Email', om: 'Imeeyilii', ti: 'ኢመይል' };
/**
 * Bare of the 🌍 that prospectFields has for this field; `city`, `age` and `education` are without
 * their signs too.
 */
export const country = { am: 'ሀገር', en: 'Country', om: 'Biyya', ti: 'ሃገር' };
export const city = { am: 'ከተማ', en: 'City', om: 'Magaalaa', ti: 'ከተማ' };
export const gender = { am: 'ፆታ', en: 'Gender', om: 'Saala', ti: 'ጾታ' };
export const male = { am: 'ወንድ', en: 'Male', om: 'Dhiira', ti: 'ተባዕታይ' };
export const female = { am: 'ሴት', en: 'Female', om: 'Dubartii', ti: 'ኣንስተይቲ' };
export const age = { am: 'ዕድሜ', en: 'Age', om: 'Umurii', ti: 'ዕድመ' };
/**
 * In Amharic, Oromo and Tigrinya this asks for the level of schooling, not for a subject.
 */
export const education = { am: 'የትምህርት ደረጃ', en: 'Education', om: 'Sadarkaa barnootaa', ti: 'ደረጃ ትምህርቲ' };
export const occupation = { am: 'ስራ', en: 'Occupation', om: 'Hojii', ti: 'ስራሕ' };
export const title = { am: 'ርዕስ', en: 'Title', om: 'Mata duree', ti: 'ኣርእስቲ' };
export const description = { am: 'መግለጫ', en: 'Description', om: 'Ibsa', ti: 'መግለጺ' };
/**
 * `description` with a remark that it may stay empty, the opposite of the star in `phoneNeeded`.
 */
export const descriptionOptional = {
  am: 'መግለጫ (አማራጭ)',
  en: 'Description (optional)',
  om: 'Ibsa (filannoo)',
  ti: 'መግለጺ (ኣማራጺ)',
};
export const category = { am: 'ምድብ', en: 'Category', om: 'Ramaddii', ti: 'ምድብ' };
export const type = { am: 'አይነት', en: 'Type', om: 'Gosa', ti: 'ዓይነት' };
/**
 * The key has the British spelling and the English text the American one, so look for both when
 * searching the code.
 */
export const colour = { am: 'ቀለም', en: 'Color', om: 'Halluu', ti: 'ሕብሪ' };
export const language = { am: 'ቋንቋ', en: 'Language', om: 'Afaan', ti: 'ቋንቋ' };
export const priority = { am: 'ቅድሚያ', en: 'Priority', om: 'Dursa', ti: 'ቀዳምነት' };
/**
 * FAIR has the same word in Amharic, Tigrinya and, in capitals, Oromo. Just the English sets the
 * two apart, so they are not to be merged.
 */
export const medium = { am: 'መካከለኛ', en: 'Medium', om: 'Giddugaleessa', ti: 'ማእከላይ' };
export const low = { am: 'ዝቅተኛ', en: 'Low', om: 'Gadi aanaa', ti: 'ትሑት' };
export const reason = { am: 'ምክንያት', en: 'Reason', om: 'Sababa', ti: 'ምኽንያት' };
export const source = { am: 'ምንጭ', en: 'Source', om: 'Madda', ti: 'ምንጪ' };
export const quantity = { am: 'ብዛት', en: 'Quantity', om: "Baay'ina", ti: 'ብዝሒ' };
/**
 * The Amharic says no more than the owner's name, so it has to be clear from what stands around it
 * that an account is meant.
 */
export const accountHolder = { am: 'የባለቤቱ ስም', en: 'Account holder', om: 'Maqaa abbaa herregaa', ti: 'ስም ዋና ኣካውንት' };
export const receipt = { am: 'ደረሰኝ', en: 'Receipt', om: 'Nagahee', ti: 'ቅብሊት' };
export const signedReceipt = { am: '🧾 ደረሰኝ', en: '🧾 Receipt', om: '🧾 Nagahee', ti: '🧾 ቅብሊት' };
export const link = { am: 'ሊንክ', en: 'Link', om: 'Liinkii', ti: 'ሊንክ' };
export const signedLink = { am: '🔗 ሊንክ', en: '🔗 Link', om: '🔗 Liinkii', ti: '🔗 ሊንክ' };
export const inviteLink = { am: '🔗 የግብዣ ሊንክ', en: '🔗 Invite link', om: '🔗 Liinkii affeerraa', ti: '🔗 ሊንክ ዕድመ' };
export const workingHours = { am: 'የስራ ሰዓት', en: 'Working hours', om: "Sa'aatii hojii", ti: 'ሰዓታት ስራሕ' };
export const free = { am: 'ነፃ', en: 'Free', om: 'Bilisaan', ti: 'ነጻ' };

// People
export const you = { am: 'እርስዎ', en: 'You', om: 'Ati', ti: 'ንስኹም' };
/**
 * For people. `all` leaves open what is counted, and `allMembers` and `allUsers` name the circle.
 */
export const everyone = { am: 'ሁሉም ሰው', en: 'Everyone', om: 'Nama hunda', ti: 'ኩሉ ሰብ' };
export const team = { am: 'ቡድን', en: 'Team', om: 'Garee', ti: 'ጉጅለ' };
export const myTeam = { am: 'ቡድኔ', en: 'My team', om: 'Garee koo', ti: 'ጉጅለይ' };
export const wholeTeam = { am: '👥 የቡድኑ በሙሉ', en: '👥 Whole team', om: '👥 Garee guutuu', ti: '👥 ምሉእ ጉጅለ' };
export const members = { am: 'አባላት', en: 'Members', om: 'Miseensota', ti: 'ኣባላት' };
/**
 * The 4 is written into all four texts. If newcomers are to count from another day, change it in
 * each of them along with the rule itself.
 */
export const newcomersLater = {
  am: 'አዲስ አባላት ከ4ኛ ቀናቸው ጀምሮ ይቆጠራሉ።',
  en: 'New members count from their 4th day on.',
  om: "Miseensonni haaraan guyyaa isaanii 4ffaa irraa eegalee lakkaa'amu.",
  ti: 'ሓደስቲ ኣባላት ካብ 4ይ መዓልቶም ጀሚሮም ይቑጸሩ።',
};
export const inactive = { am: 'ንቁ ያልሆነ', en: 'Inactive', om: 'Hin sochoone', ti: 'ዘይንጡፍ' };
export const allMembers = { am: 'ሁሉም አባላት', en: 'All members', om: 'Miseensota hunda', ti: 'ኩሎም ኣባላት' };
/**
 * {n} is the place for the number. English alone has {s}, the place for the plural's ending: 1
 * gives "1 member" and 3 gives "3 members". The others have one form for any number, and Oromo
 * puts the number behind the noun. `countedIbos`, `countedProspects` and `countedReports` are made
 * alike.
 */
export const countedMembers = { am: '{n} አባል', en: '{n} member{s}', om: 'Miseensa {n}', ti: '{n} ኣባል' };
export const admin = { am: 'አስተዳዳሪ', en: 'Admin', om: 'Bulchaa', ti: 'ኣመሓዳሪ' };
export const countedIbos = { am: '{n} IBO', en: '{n} IBO{s}', om: 'IBO {n}', ti: '{n} IBO' };
export const ibos = { am: 'IBOዎች', en: 'IBOs', om: "IBO'wwan", ti: 'IBOታት' };
export const leaders = { am: 'ሊደሮች', en: 'Leaders', om: 'Hoggantoota', ti: 'መራሕቲ' };
/**
 * `traineesInTile` copies this and puts its own Oromo over it. A change to the other three reaches
 * that entry; one to the Oromo has to be made there as well, with its places to break.
 */
export const trainees = { am: 'ሰልጣኞች', en: 'Trainees', om: 'Leenjifamtoota', ti: 'ተመሃሮ' };
/** Where the word has little room: it may break. */
export const traineesInTile = { ...trainees, om: 'Leenji\u00adfam\u00adtoota' };
export const inviter = { am: 'ጋባዥ', en: 'Inviter', om: 'Affeeraa', ti: 'ዓዳሚ' };
/**
 * The Amharic verb has the respectful form, so it does not tell whether a man or a woman invites
 * and no second text is needed.
 */
export const invitesYou = {
  am: '{name} ጋብዘውዎታል',
  en: '{name} invites you',
  om: '{name} si affeeraniiru',
  ti: '{name} ዓዲሞምኹም ኣለዉ',
};
export const rank = { am: 'ደረጃ', en: 'Rank', om: 'Sadarkaa', ti: 'ደረጃ' };
/**
 * The English word serves in all four, spelled ሌግ in Amharic and Tigrinya. `inNoLeg` and
 * `legsFromLinks` use it too, so a translation would have to go into all three.
 */
export const leg = { am: 'ሌግ', en: 'Leg', om: 'Leg', ti: 'ሌግ' };
/**
 * In Amharic and Tigrinya the preposition is a prefix, so no space stands between it and {name}.
 * Adding one for the look of it would be a spelling mistake.
 */
export const via = { am: 'በ{name}', en: 'via {name}', om: 'karaa {name}', ti: 'ብ{name}' };

// Days and times
export const today = { am: 'ዛሬ', en: 'Today', om: "Har'a", ti: 'ሎሚ' };
export const tomorrow = { am: 'ነገ', en: 'Tomorrow', om: 'Boru', ti: 'ጽባሕ' };
export const yesterday = { am: 'ትናንት', en: 'Yesterday', om: 'Kaleessa', ti: 'ትማሊ' };
export const now = { am: 'አሁን', en: 'now', om: 'amma', ti: 'ሕጂ' };
/**
 * Differs from `now` in English alone.
 */
export const justNow = { am: 'አሁን', en: 'just now', om: 'amma', ti: 'ሕጂ' };
export const date = { am: 'ቀን', en: 'Date', om: 'Guyyaa', ti: 'ዕለት' };
export const time = { am: 'ሰዓት', en: 'Time', om: "Sa'aatii", ti: 'ሰዓት' };
/**
 * A unit to stand after a number, shortened in English and Oromo. `countedMinutes` has the number
 * in it and shortens the English further, to m.
 */
export const minutes = { am: 'ደቂቃ', en: 'min', om: 'daq', ti: 'ደቒቕ' };
/**
 * Amharic and Oromo have one word for this and `date`; Tigrinya and English have two. A field in
 * which a date is chosen should take `date`.
 */
export const day = { am: 'ቀን', en: 'Day', om: 'Guyyaa', ti: 'መዓልቲ' };
/**
 * Not the same as `countedDays` filled with 7: that gives "7d" in English and a small first letter
 * in Oromo, while Amharic and Tigrinya come out alike.
 */
export const sevenDays = { am: '7 ቀን', en: '7 days', om: 'Guyyaa 7', ti: '7 መዓልቲ' };
export const month = { am: 'ወር', en: 'Month', om: "Ji'a", ti: 'ወርሒ' };
export const year = { am: 'ዓመት', en: 'Year', om: 'Waggaa', ti: 'ዓመት' };
/**
 * English has one letter without a space, 5m, and so needs no place for a plural's ending. Oromo
 * puts the number behind, daqiiqaa 5. `countedHours` and `countedDays` follow the same pattern.
 */
export const countedMinutes = { am: '{n} ደቂቃ', en: '{n}m', om: 'daqiiqaa {n}', ti: '{n} ደቒቕ' };
export const countedHours = { am: '{n} ሰዓት', en: '{n}h', om: "sa'aatii {n}", ti: '{n} ሰዓት' };
export const countedDays = { am: '{n} ቀን', en: '{n}d', om: 'guyyaa {n}', ti: '{n} መዓልቲ' };

// Prospects, appointments and reports
export const prospects = { am: 'ፕሮስፔክቶች', en: 'Prospects', om: 'Prospectoota', ti: 'ፕሮስፔክታት' };
export const countedProspects = { am: '{n} ፕሮስፔክት', en: '{n} prospect{s}', om: 'Prospect {n}', ti: '{n} ፕሮስፔክት' };
/**
 * The plain noun. The outcome of the same key in contactWords.ts says that an appointment was
 * made, so it is no label for a field.
 */
export const appointment = { am: 'ቀጠሮ', en: 'Appointment', om: 'Beellama', ti: 'ቆጸራ' };
export const appointmentReminder = {
  am: '📅 የቀጠሮ አስታዋሽ',
  en: '📅 Appointment reminder',
  om: '📅 Yaadachiisa beellamaa',
  ti: '📅 መዘኻኸሪ ቆጸራ',
};
/**
 * The status in words.ts has the same words behind a sign, but its key is 'follow-up' with a
 * hyphen, so neither is found by the other's name.
 */
export const followUp = { am: 'ክትትል', en: 'Follow-up', om: 'Hordoffii', ti: 'ክትትል' };
export const nextFollowUp = { am: 'ቀጣይ ክትትል', en: 'Next follow-up', om: 'Hordoffii itti aanu', ti: 'ዝቕጽል ክትትል' };
export const note = { am: 'ማስታወሻ', en: 'Note', om: 'Yaadannoo', ti: 'መዘኻኸሪ' };
/**
 * Differs from `note` in English alone; the other three have one form for a single note and for
 * several.
 */
export const notes = { am: 'ማስታወሻ', en: 'Notes', om: 'Yaadannoo', ti: 'መዘኻኸሪ' };
export const question = { am: 'ጥያቄ', en: 'Question', om: 'Gaaffii', ti: 'ሕቶ' };
export const option = { am: 'አማራጭ', en: 'Option', om: 'Filannoo', ti: 'ኣማራጺ' };
export const presentation = { am: 'ገለፃ', en: 'Presentation', om: 'Dhiyeessa', ti: 'መግለጺ' };
export const presentationLink = {
  am: '🎬 የገለፃ ሊንክ',
  en: '🎬 Presentation link',
  om: '🎬 Liinkii dhiyeessaa',
  ti: '🎬 ሊንክ መግለጺ',
};
export const presentationOrders = {
  am: '🛒 የገለፃ ትዕዛዞች',
  en: '🛒 Presentation orders',
  om: '🛒 Ajajoota dhiyeessaa',
  ti: '🛒 ትእዛዛት መግለጺ',
};
export const presentationCenter = {
  am: 'የገለፃ ማዕከል',
  en: 'Presentation center',
  om: 'Giddugala dhiyeessaa',
  ti: 'ማእከል መግለጺ',
};
export const dailyReport = { am: 'የዕለት ሪፖርት', en: 'Daily Report', om: 'Gabaasa guyyaa', ti: 'ዕለታዊ ሪፖርት' };
export const countedReports = { am: '{n} ሪፖርት', en: '{n} report{s}', om: 'Gabaasa {n}', ti: '{n} ሪፖርት' };
/**
 * The currency is in the label, so the figure beside it can stand bare; with birr written after
 * the figure as well it would be said twice.
 */
export const salesInBirr = { am: 'ሽያጭ (ብር)', en: 'Sales (ETB)', om: 'Gurgurtaa (Qr.)', ti: 'መሸጣ (ብር)' };
/**
 * A unit for after a number, hence the small first letter and the short English form.
 */
export const points = { am: 'ነጥብ', en: 'pts', om: 'qabxii', ti: 'ነጥቢ' };
export const FAIR = { am: 'መካከለኛ', en: 'FAIR', om: 'GIDDUGALEESSA', ti: 'ማእከላይ' };
export const todaysTasks = { am: 'የዛሬ ተግባሮች', en: "Today's tasks", om: "Hojiiwwan har'aa", ti: 'ናይ ሎሚ ዕማማት' };

// Growth and life
export const goal = { am: 'ግብ', en: 'Goal', om: 'Kaayyoo', ti: 'ዕላማ' };
export const dream = { am: 'ህልም', en: 'Dream', om: 'Abjuu', ti: 'ሕልሚ' };
export const challenge = { am: 'ፈተና', en: 'Challenge', om: 'Rakkoo', ti: 'ዕንቅፋት' };
export const need = { am: 'ፍላጎት', en: 'Need', om: 'Fedhii', ti: 'ድሌት' };
/**
 * The field in prospect.ts is called `want`, without the s, so looking up a label by the field's
 * name does not find this entry, though it works for `dream`, `challenge` and `need`.
 */
export const wants = { am: 'የሚፈልገው', en: 'Want', om: 'Kan barbaadu', ti: 'ዝደልዮ' };
export const family = { am: 'ቤተሰብ', en: 'Family', om: 'Maatii', ti: 'ስድራ' };
export const health = { am: 'ጤና', en: 'Health', om: 'Fayyaa', ti: 'ጥዕና' };
export const business = { am: 'ቢዝነስ', en: 'Business', om: 'Daldala', ti: 'ንግዲ' };
export const sport = { am: 'ስፖርት', en: 'Sport', om: 'Ispoortii', ti: 'ስፖርት' };
export const prayer = { am: 'ፀሎት', en: 'Prayer', om: 'Kadhannaa', ti: 'ጸሎት' };
export const reading = { am: 'ንባብ', en: 'Reading', om: 'Dubbisa', ti: 'ንባብ' };
export const affirmation = { am: 'አፈርሜሽን', en: 'Affirmation', om: 'Mirkaneeffannoo', ti: 'ኣፈርሜሽን' };
export const identity = { am: 'ማንነት', en: 'Identity', om: 'Eenyummaa', ti: 'መንነት' };
export const foundation = { am: 'መሰረት', en: 'Foundation', om: "Bu'uura", ti: 'መሰረት' };

// Messages, calls and media
export const message = { am: 'መልእክት', en: 'Message', om: 'Ergaa', ti: 'መልእኽቲ' };
export const messages = { am: 'መልእክቶች', en: 'Messages', om: 'Ergaawwan', ti: 'መልእኽትታት' };
export const notifications = { am: 'ማሳወቂያዎች', en: 'Notifications', om: 'Beeksisoota', ti: 'መፍለጢታት' };
export const voiceMessage = { am: '🎤 የድምፅ መልእክት', en: '🎤 Voice message', om: '🎤 Ergaa sagalee', ti: '🎤 መልእኽቲ ድምጺ' };
/**
 * Stands in the place of a message that is gone, so it has no full stop. `messageNotFound` is the
 * answer to a request that failed, and closes as a sentence.
 */
export const messageDeleted = {
  am: 'ይህ መልእክት ጠፍቷል',
  en: 'This message was deleted',
  om: 'Ergaan kun haqameera',
  ti: 'እዚ መልእኽቲ ተደምሲሱ',
};
export const messageNotFound = {
  am: 'ይህ መልእክት አልተገኘም።',
  en: 'This message was not found.',
  om: 'Ergaan kun hin argamne.',
  ti: 'እዚ መልእኽቲ ኣይተረኽበን።',
};
export const voiceCall = { am: 'የድምፅ ጥሪ', en: 'Voice call', om: 'Bilbila sagalee', ti: 'ናይ ድምጺ ጻውዒት' };
export const videoCall = { am: 'የቪድዮ ጥሪ', en: 'Video call', om: 'Bilbila viidiyoo', ti: 'ናይ ቪድዮ ጻውዒት' };
export const camera = { am: 'ካሜራ', en: 'Camera', om: 'Kaameraa', ti: 'ካሜራ' };
export const photo = { am: 'ፎቶ', en: 'Photo', om: 'Suuraa', ti: 'ስእሊ' };
export const video = { am: 'ቪድዮ', en: 'Video', om: 'Viidiyoo', ti: 'ቪድዮ' };
/**
 * Oromo has the same form for one video and for several.
 */
export const videos = { am: 'ቪድዮዎች', en: 'Videos', om: 'Viidiyoo', ti: 'ቪድዮታት' };
export const audio = { am: 'ኦዲዮ', en: 'Audio', om: 'Sagalee', ti: 'ኦድዮ' };
export const signedPhoto = { am: '📷 ፎቶ', en: '📷 Photo', om: '📷 Suuraa', ti: '📷 ስእሊ' };
export const signedVideo = { am: '🎬 ቪድዮ', en: '🎬 Video', om: '🎬 Viidiyoo', ti: '🎬 ቪድዮ' };
/**
 * The Oromo word is also that of `option`, a single choice, so there the sign helps to show that
 * the whole poll is meant.
 */
export const signedPoll = { am: '📊 ምርጫ', en: '📊 Poll', om: '📊 Filannoo', ti: '📊 ምርጫ' };
export const newPost = { am: '📣 አዲስ ልጥፍ', en: '📣 A new post', om: '📣 Barreeffama haaraa', ti: '📣 ሓድሽ ጽሑፍ' };

// Documents
export const allUsers = { am: '🌍 ሁሉም ተጠቃሚዎች', en: '🌍 All users', om: '🌍 Fayyadamtoota hunda', ti: '🌍 ኩሎም ተጠቀምቲ' };
/**
 * The sign stands behind the words, so the name does without `signed`.
 */
export const showInPresentation = {
  am: 'በገለፃ ላይ አሳይ 🎥',
  en: 'Show on presentation 🎥',
  om: 'Dhiyeessa irratti agarsiisi 🎥',
  ti: 'ኣብ መግለጺ ኣርኢ 🎥',
};
/**
 * The same globe stands before `allUsers`, so the words have to say what is meant: languages here,
 * people there.
 */
export const forAllLanguages = {
  am: '🌍 ለሁሉም ቋንቋዎች',
  en: '🌍 For all languages',
  om: '🌍 Afaan hundaaf',
  ti: '🌍 ንኩሎም ቋንቋታት',
};

// The parts of the app
export const academy = { am: 'አካዳሚ', en: 'Academy', om: 'Akkaadaamii', ti: 'ኣካዳሚ' };
export const training = { am: 'ስልጠና', en: 'Training', om: 'Leenjii', ti: 'ስልጠና' };
export const signedTraining = { am: '🎓 ስልጠና', en: '🎓 Training', om: '🎓 Leenjii', ti: '🎓 ስልጠና' };
export const signedCoaching = { am: '🎯 ኮቺንግ', en: '🎯 Coaching', om: '🎯 Koochingii', ti: '🎯 ኮቺንግ' };
/**
 * Oromo keeps the English word as it is, while Amharic and Tigrinya write its sound in their own
 * letters.
 */
export const workbook = { am: 'ወርክቡክ', en: 'Workbook', om: 'Workbook', ti: 'ወርክቡክ' };
export const aiCoach = { am: 'AI ኮች', en: 'AI Coach', om: 'Koochii AI', ti: 'AI ኮች' };
/**
 * Amharic and Tigrinya equal those of `aiCoach`, since they have no capitals; reword both entries
 * together.
 */
export const AI_COACH = { am: 'AI ኮች', en: 'AI COACH', om: 'KOOCHII AI', ti: 'AI ኮች' };
export const todoList = { am: 'የTo-Do ዝርዝር', en: 'To-Do List', om: 'Tarree To-Do', ti: 'ዝርዝር To-Do' };
export const live = { am: 'ላይቭ', en: 'Live', om: 'Live', ti: 'ላይቭ' };
export const calendar = { am: 'ካላንደር', en: 'Calendar', om: 'Kaalaan\u00addarii', ti: 'ካለንደር' };
export const deepWork = { am: 'ዲፕ ወርክ', en: 'Deep Work', om: 'Hojii gadi fagoo', ti: 'ዲፕ ወርክ' };
export const mentalBank = { am: 'ሜንታል ባንክ', en: 'Mental Bank', om: 'Baankii Sammuu', ti: 'ሜንታል ባንክ' };
export const habitBuilding = { am: 'የልማድ ግንባታ', en: 'Habit building', om: 'Amala ijaaruu', ti: 'ምህናጽ ልምዲ' };
export const dreamBoard = { am: 'የህልም ሰሌዳ', en: 'Dream Board', om: 'Gabatee abjuu', ti: 'ሰሌዳ ሕልሚ' };
export const goalSetting = { am: 'ጎል ሴቲንግ', en: 'Goal setting', om: "Kaayyoo kaa'uu", ti: 'ዕላማ ምቕማጥ' };
export const hallOfFame = { am: 'የስኬት መድረክ', en: 'Hall of Fame', om: "Waltajjii milkaa'inaa", ti: 'መድረኽ ዓወት' };
export const events = { am: 'ዝግጅቶች', en: 'Events', om: 'Sagantaalee', ti: 'መደባት' };
export const event = { am: 'ዝግጅት', en: 'Event', om: 'Sagantaa', ti: 'መደብ' };
export const tickets = { am: '🎟️ ትኬቶች', en: '🎟️ Tickets', om: '🎟️ Tikeetota', ti: '🎟️ ቲኬታት' };
/**
 * Bare of a sign, where `tickets` has one in its text.
 */
export const myTickets = { am: 'የኔ ትኬቶች', en: 'My tickets', om: 'Tikeetota koo', ti: 'ቲኬታተይ' };
export const documents = { am: 'ዶኩመንቶች', en: 'Documents', om: 'Sanadoota', ti: 'ሰነዳት' };
export const books = { am: 'መጻሕፍት', en: 'Books', om: 'Kitaabota', ti: 'መጻሕፍቲ' };
export const scripts = { am: 'ስክሪፕቶች', en: 'Scripts', om: 'Iskiriiptii', ti: 'ስክሪፕታት' };
export const infoCenter = { am: 'የመረጃ ማዕከል', en: 'Info Center', om: 'Giddugala odeeffannoo', ti: 'ማእከል ሓበሬታ' };
export const viralEngine = { am: 'ቫይራል ኢንጅን', en: 'Viral Engine', om: 'Injinii vaayiraalii', ti: 'ቫይራል ኢንጅን' };
export const socialMedia = { am: 'ሶሻል ሚዲያ', en: 'Social media', om: 'Miidiyaa hawaasaa', ti: 'ሶሻል ሚድያ' };
/**
 * Differs from `socialMedia` by one capital in the English, Social Media, as a title has it.
 */
export const socialMediaPage = { am: 'ሶሻል ሚዲያ', en: 'Social Media', om: 'Miidiyaa hawaasaa', ti: 'ሶሻል ሚድያ' };
export const myProfile = { am: 'የኔ ፕሮፋይል', en: 'My Profile', om: 'Piroofaayilii koo', ti: 'ፕሮፋይለይ' };
export const webAdmin = { am: 'የዌብ አስተዳደር', en: 'Web admin', om: 'Bulchiinsa weebii', ti: 'ምሕደራ ወብ' };
export const accessRequests = {
  am: '🔐 የፈቃድ ጥያቄዎች',
  en: '🔐 Access requests',
  om: '🔐 Gaaffii hayyamaa',
  ti: '🔐 ሕቶታት ፍቓድ',
};

// Prospects
export const paymentTakenBack = {
  am: '↩️ የክፍያው ማረጋገጫ ተመልሷል',
  en: '↩️ Payment confirmation taken back',
  om: "↩️ Mirkaneessi kaffaltii deebi'eera",
  ti: '↩️ መረጋገጺ ክፍሊት ተመሊሱ',
};
/**
 * Says the same as `edit` in Amharic, Oromo and Tigrinya. Only the English tells what is edited.
 */
export const editInfo = { am: 'አስተካክል', en: 'Edit info', om: 'Sirreessi', ti: 'ኣዐሪ' };
/**
 * The Amharic speaks of the type of presentation, the English of a meeting. An appointment's own
 * type, in appointmentMarker.ts, may be empty, and then this label has no value to go with it.
 */
export const meetingType = { am: 'የገለፃ አይነት', en: 'Meeting type', om: "Gosa walga'ii", ti: 'ዓይነት ርክብ' };
export const enterFullName = {
  am: 'ሙሉ ስም ያስፈልጋል',
  en: 'Full name is required',
  om: 'Maqaan guutuun dirqama',
  ti: 'ምሉእ ስም ኣድላዪ እዩ',
};
export const enterAppointment = {
  am: 'የቀጠሮ ቀን ያስፈልጋል',
  en: 'Appointment date is required',
  om: 'Guyyaan beellamaa dirqama',
  ti: 'ዕለት ቆጸራ ኣድላዪ እዩ',
};
/**
 * Names no range, so the limits set for age in prospect.ts can change without new words here.
 */
export const enterAge = {
  am: 'ትክክለኛ ዕድሜ ያስገቡ',
  en: 'Enter a valid age',
  om: 'Umurii sirrii galchi',
  ti: 'ቅኑዕ ዕድመ ኣእትዉ',
};
/**
 * Ends in a space after the colon because the cause is to be added behind it. There is no place to
 * fill, so this works just with the cause at the very end, and trimming the text would make the
 * two run together.
 */
export const contactsNotOpened = {
  am: 'ኮንታክት መክፈት አልተቻለም፦ ',
  en: 'Could not open contacts: ',
  om: 'Kontaaktii banuu hin dandeenye: ',
  ti: 'ኮንታክት ምኽፋት ኣይተኻእለን፦ ',
};
/**
 * Speaks of the buttons above, so it has to be shown below them; moved elsewhere on the page, it
 * would need other words.
 */
export const nothingRecorded = {
  am: 'ገና ምንም አልተመዘገበም — ከላይ ያሉትን ቁልፎች ሲነኩ በራሱ ይመዘገባል',
  en: 'Nothing recorded yet — what you do with the buttons above is noted automatically',
  om: "Ammallee homtuu hin galmoofne — furtuulee olii yeroo tuqxu ofumaan galmaa'a",
  ti: 'ገና ዝተመዝገበ የለን — ኣብ ላዕሊ ዘለዉ መጠወቒታት ክትጥውቑ ከለኹም ባዕሉ ይምዝገብ',
};
export const moreAboutProspect = {
  am: 'ስለዚህ ፕሮስፔክት ተጨማሪ…',
  en: 'More about this prospect…',
  om: "Waa'ee prospect kanaa dabalata…",
  ti: 'ተወሳኺ ብዛዕባ እዚ ፕሮስፔክት…',
};

// The messenger
export const ownTeamOnly = {
  am: '🔒 መጻፍ የሚችሉት ለቡድንዎ አባላት ብቻ ነው',
  en: '🔒 You can only message members of your team',
  om: '🔒 Miseensota garee keetii qofaaf barreessuu dandeessa',
  ti: '🔒 ክትጽሕፉ እትኽእሉ ንኣባላት ጉጅለኹም ጥራይ እዩ',
};
/**
 * The words in brackets matter: they tell the reader that the others keep their history. Without
 * them the text would promise more than that.
 */
export const clearHistory = {
  am: 'ታሪኩን አጽዳ (ለእኔ)',
  en: 'Clear history (for me)',
  om: 'Seenaa haqi (anaaf)',
  ti: 'ታሪኽ ኣጽሪ (ንዓይ)',
};
/**
 * The number comes first in all four, and English needs no plural's ending: 1 online, 5 online.
 * `countedSelected` is alike.
 */
export const countedOnline = { am: '{n} መስመር ላይ', en: '{n} online', om: '{n} toora irra', ti: '{n} ኣብ መስመር' };
export const countedSelected = { am: '{n} ተመርጧል', en: '{n} selected', om: '{n} filatameera', ti: '{n} ተመሪጹ' };
export const pinnedMessage = {
  am: '📌 የተሰካ መልእክት',
  en: '📌 Pinned message',
  om: '📌 Ergaa gubbaatti qabame',
  ti: '📌 ኣብ ላዕሊ ዝተታሕዘ መልእኽቲ',
};
export const aboutGroup = { am: 'ስለ ግሩፑ', en: 'Group info', om: "Waa'ee garee", ti: 'ብዛዕባ ግሩፕ' };
/**
 * The two is written out as a word in each language, so a search for the digit does not find it
 * when the shortest length changes.
 */
export const groupNameTooShort = {
  am: 'የግሩፑ ስም ቢያንስ ሁለት ፊደል ይኑረው',
  en: 'The name needs at least two letters',
  om: 'Maqaan yoo xiqqaate qubee lama haa qabaatu',
  ti: 'ስም እቲ ግሩፕ እንተወሓደ ክልተ ፊደል ይሃልዎ',
};
export const groupOfOtherTeam = {
  am: 'ይህ ግሩፕ የሌላ ቡድን ነው',
  en: 'This group belongs to another team',
  om: 'Gareen kun kan garee biraati',
  ti: 'እዚ ግሩፕ ናይ ካልእ ጉጅለ እዩ',
};

// Calls and live sessions
export const callEnded = { am: 'ጥሪው አልቋል', en: 'Call ended', om: 'Bilbilli xumurame', ti: 'ጻውዒት ተዛዚሙ' };
export const voiceChatEnded = {
  am: 'ቮይስ ቻቱ ተጠናቋል',
  en: 'The voice chat has ended',
  om: 'Haasaan sagalee xumurameera',
  ti: 'ድምጺ ዕላል ተወዲኡ',
};
/**
 * The Oromo says no more than that it has ended, so unlike `callEnded` and `voiceChatEnded` it
 * leaves to its surroundings what is over.
 */
export const liveEnded = { am: 'ስርጭቱ ተጠናቅቋል', en: 'This live has ended', om: 'Xumurameera', ti: 'ተወዲኡ' };
/**
 * Names the host as the one who did it, so it does not suit a lost connection, nor a live that is
 * over for everyone, which has `liveEnded`.
 */
export const removedFromLive = {
  am: 'አዘጋጁ ከዚህ ላይቭ አውጥተውዎታል።',
  en: 'The host has removed you from this live.',
  om: 'Qopheessaan live kana keessaa si baaseera.',
  ti: 'እቲ ኣዳላዊ ካብዚ ላይቭ ኣውጺኦምኹም ኣለዉ።',
};
/**
 * Says "first", so it belongs to an action that cannot go on before a member is chosen.
 */
export const chooseMember = {
  am: '⚠️ መጀመሪያ አባል ይምረጡ',
  en: '⚠️ Choose a member first',
  om: '⚠️ Dura miseensa filadhu',
  ti: '⚠️ መጀመርታ ኣባል ምረጹ',
};

// The academy and growth
export const lessonNotes = { am: 'የትምህርቱ ማስታወሻ', en: 'Lesson notes', om: 'Yaadannoo barnootaa', ti: 'መዘኻኸሪ ትምህርቲ' };
export const attachment = { am: 'ተጨማሪ ፋይል', en: 'Attachment', om: 'Faayilii dabalataa', ti: 'ተወሳኺ ፋይል' };
export const writeGoal = { am: 'ግቡን ይጻፉ', en: 'Write the goal', om: 'Kaayyicha barreessi', ti: 'ነቲ ዕላማ ጽሓፉ' };
/**
 * One is enough, according to all four. The Amharic keeps routine in Latin letters, while Oromo
 * and Tigrinya speak of daily work.
 */
export const chooseRoutine = {
  am: 'ቢያንስ አንድ routine ይምረጡ',
  en: 'Choose at least one routine',
  om: 'Yoo xiqqaate hojii guyyaa tokko filadhu',
  ti: 'እንተወሓደ ሓደ መዓልታዊ ዕማም ምረጹ',
};

// Profiles, legs and presentations
export const voiceIntro = { am: '🎧 የድምፅ መግቢያ', en: '🎧 Voice intro', om: '🎧 Seensa sagalee', ti: '🎧 መእተዊ ድምጺ' };
export const experience = { am: 'ልምድ', en: 'Experience', om: 'Muuxannoo', ti: 'ተሞክሮ' };
export const works = { am: 'ስራዎች', en: 'Works', om: 'Hojiiwwan', ti: 'ስራሓት' };
export const gallery = { am: 'ጋለሪ', en: 'Gallery', om: 'Gaalarii', ti: 'ጋለሪ' };
export const testimonials = { am: 'ምስክርነቶች', en: 'Testimonials', om: 'Ragaalee', ti: 'ምስክርነታት' };
/**
 * With the number last, behind a colon, one text does for 0, 1 and many, and English needs no
 * plural's ending.
 */
export const inNoLeg = {
  am: 'በሌግ ውስጥ ያልሆኑ፦ {n}',
  en: 'Not in any leg: {n}',
  om: 'Leg keessa kan hin jirre: {n}',
  ti: 'ኣብ ሌግ ዘየለዉ፦ {n}',
};
export const legsFromLinks = {
  am: 'የሊደሩ ሌጎች ከምዝገባ ሊንኩ በራሳቸው ይመደባሉ።',
  en: "A leader's legs come from the signup links automatically.",
  om: 'Legoonni hogganaa liinkii galmee irraa ofumaan ramadamu.',
  ti: 'ሌግታት መራሒ ካብ ሊንክ ምዝገባ ብባዕሎም ይምደቡ።',
};
export const signedGrowth = {
  am: '🌱 የግል እድገት',
  en: '🌱 Personal growth',
  om: '🌱 Guddina dhuunfaa',
  ti: '🌱 ውልቃዊ ዕብየት',
};
/**
 * Repeats `business` behind a sign, written out by hand, so a new word for it has to go into both.
 */
export const signedBusiness = { am: '💼 ቢዝነስ', en: '💼 Business', om: '💼 Daldala', ti: '💼 ንግዲ' };
/**
 * Does not say which two, so it makes sense just beside the choices it sums up, such as
 * `signedGrowth` and `signedBusiness`.
 */
export const signedBoth = { am: '✨ ሁለቱም', en: '✨ Both', om: '✨ Lamaanuu', ti: '✨ ክልቲኡ' };
export const signedPackage = { am: '📦 ፓኬጅ', en: '📦 Package', om: '📦 Paakeejii', ti: '📦 ፓኬጅ' };

// Tickets
export const scanAtDoor = {
  am: 'በር ላይ ማስካን',
  en: 'Scan at the door',
  om: 'Balbala irratti iskaan godhi',
  ti: 'ኣብ ኣፍ ደገ ስካን ግበር',
};
/**
 * English has no {s} here because the verb is the same for one and for many: 1 came in, 5 came in.
 */
export const cameIn = { am: '✅ {n} ገብተዋል', en: '✅ {n} came in', om: '✅ {n} seenaniiru', ti: '✅ {n} ኣትዮም' };
export const ticketReady = {
  am: '🎉 ትኬትዎ ዝግጁ ነው!',
  en: '🎉 Your ticket is ready!',
  om: "🎉 Tikeetiin kee qophaa'eera!",
  ti: '🎉 ቲኬትኩም ድሉው እዩ!',
};

// The languages, on small buttons
export const languageMarks = { am: 'አማ', en: 'EN', om: 'OR', ti: 'ትግ' };

// These three names are words of the language itself.
export { erase as delete, fresh as new, goOn as continue };
