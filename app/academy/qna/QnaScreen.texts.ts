/*
 * Holds the wording of the questions screen, its cards and its sheets in Amharic, English, Oromo
 * and Tigrinya. Some keys are not written out where they are used but are built or passed on from
 * data, so a search for a key may find no use of it. Role names and a few common words come from
 * shared tables.
 */
import { roleWords } from '../../../common/roles';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The keys my, incoming and all equal the tab names, and years down to minutes equal the units in
 * QuestionCard. A status is looked up with st_ before it, so pending reads st_pending, and leader,
 * ibo and super_admin are roles as the server names them. Renaming one of these means changing the
 * code that forms it. The 5 in ask_short is written out, while the check takes its limit from
 * questionFields, so the two have to be changed together. The tests compare several of the English
 * texts word for word.
 */
export const qnaText = textTable({
  title: { am: 'ጥያቄና መልስ', en: 'Q & A', om: 'Gaaffii fi deebii', ti: 'ሕቶን መልስን' },
  my: { am: 'የእኔ ጥያቄዎች', en: 'MY ASKS', om: 'Kan koo', ti: 'ሕቶታተይ' },
  incoming: { am: 'ለእኔ የመጡ', en: 'INCOMING', om: 'Kan naaf dhufan', ti: 'ዝመጹኒ' },
  all: { am: 'ለሁሉም', en: 'PUBLIC', om: 'Kan hundaa', ti: 'ናይ ኩሉ' },
  ask: { am: 'ጠይቅ', en: 'ASK', om: 'Gaafadhu', ti: 'ሕተት' },
  search: {
    am: 'ጥያቄ ወይም ምድብ ይፈልጉ…',
    en: 'Search questions or categories...',
    om: 'Gaaffii yookaan ramaddii barbaadi…',
    ti: 'ሕቶ ወይ ምድብ ድለዩ…',
  },
  total: { am: 'ጠቅላላ የተገኙ፦ {n}', en: 'Total found: {n}', om: 'Waliigala kan argaman: {n}', ti: 'ጠቕላላ ዝተረኽቡ፦ {n}' },
  error: { am: 'ስህተት፦ {error}', en: 'Error: {error}', om: 'Dogoggora: {error}', ti: 'ጌጋ፦ {error}' },
  none_found: {
    am: 'ለ«{search}» ምንም አልተገኘም',
    en: 'No results found for "{search}"',
    om: '“{search}” hin argamne',
    ti: 'ን«{search}» ዝተረኽበ የለን',
  },
  none: {
    am: 'እዚህ ገና ጥያቄ የለም።',
    en: 'No questions here yet.',
    om: 'Asitti ammallee gaaffiin hin jiru.',
    ti: 'ኣብዚ ገና ሕቶ የለን።',
  },
  anonymous: { am: 'ስም የለሽ', en: 'Anonymous', om: 'Maqaa malee', ti: 'ስም ኣልቦ' },

  st_pending: { am: 'በመጠባበቅ ላይ', en: 'PENDING', om: 'Eegaa jira', ti: 'ይጽበ ኣሎ' },
  st_answered: { am: 'ተመልሷል', en: 'ANSWERED', om: "Deebi'eera", ti: 'ተመሊሱ' },
  st_closed: { am: 'ተዘግቷል', en: 'CLOSED', om: 'Cufameera', ti: 'ተዓጽዩ' },

  leader: roleWords.leader,
  ibo: roleWords.ibo,
  super_admin: shared.admin,
  team: shared.team,

  answer_this: { am: 'መልስ ስጥ', en: 'ANSWER THIS', om: 'Deebii kenni', ti: 'መልሲ ሃብ' },
  answer_title: { am: 'ጥያቄውን ይመልሱ', en: 'Answer Question', om: 'Gaafficha deebisi', ti: 'ነቲ ሕቶ መልሱ' },
  q: { am: 'ጥያቄ፦ {question}', en: 'Q: {question}', om: 'Gaaffii: {question}', ti: 'ሕቶ፦ {question}' },
  answer_hint: {
    am: 'መልስዎን ይጻፉ…',
    en: 'Type your answer...',
    om: 'Deebii kee barreessi…',
    ti: 'መልስኹም ጽሓፉ…',
  },
  answer_send: { am: 'መልሱን ላክ', en: 'SEND ANSWER', om: 'Deebii ergi', ti: 'መልሲ ስደድ' },
  answer_sent: { am: '✓ መልሱ ተልኳል!', en: 'Answer sent!', om: '✓ Deebiin ergameera!', ti: '✓ መልሲ ተሰዲዱ!' },

  ask_title: { am: 'ጥያቄ ይጠይቁ', en: 'Ask a Question', om: 'Gaaffii gaafadhu', ti: 'ሕቶ ሕተቱ' },
  ask_hint: {
    am: 'ጥያቄዎን እዚህ ይጻፉ…',
    en: 'Type your question here...',
    om: 'Gaaffii kee asitti barreessi…',
    ti: 'ሕቶኹም ኣብዚ ጽሓፉ…',
  },
  public: {
    am: 'ለሁሉም ይታይ (ሌሎችም ያዩታል)',
    en: 'Make it public (Others can see)',
    om: "Hundaaf haa mul'atu (warri kaan ni argu)",
    ti: 'ንኹሉ ይረአ (ካልኦት ይርእይዎ)',
  },
  ask_send: { am: 'ጥያቄውን ላክ', en: 'SUBMIT QUESTION', om: 'Gaaffii ergi', ti: 'ሕቶ ስደድ' },
  ask_short: {
    am: 'ጥያቄው ቢያንስ 5 ፊደል ሊኖረው ይገባል',
    en: 'Question must be at least 5 characters',
    om: 'Gaaffichi yoo xiqqaate qubee 5 qabaachuu qaba',
    ti: 'እቲ ሕቶ እንተወሓደ 5 ፊደል ክህልዎ ኣለዎ',
  },
  ask_sent: {
    am: '✓ ጥያቄዎ ተልኳል!',
    en: 'Question submitted successfully!',
    om: '✓ Gaaffiin kee ergameera!',
    ti: '✓ ሕቶኹም ተሰዲዱ!',
  },

  now: shared.justNow,
  minutes: { am: 'ከ{n} ደቂቃ በፊት', en: '{n}m ago', om: 'daqiiqaa {n} dura', ti: 'ቅድሚ {n} ደቒቕ' },
  hours: { am: 'ከ{n} ሰዓት በፊት', en: '{n}h ago', om: "sa'aatii {n} dura", ti: 'ቅድሚ {n} ሰዓት' },
  days: { am: 'ከ{n} ቀን በፊት', en: '{n}d ago', om: 'guyyaa {n} dura', ti: 'ቅድሚ {n} መዓልቲ' },
  weeks: { am: 'ከ{n} ሳምንት በፊት', en: '{n}w ago', om: 'torban {n} dura', ti: 'ቅድሚ {n} ሰሙን' },
  months: { am: 'ከ{n} ወር በፊት', en: '{n}mo ago', om: "ji'a {n} dura", ti: 'ቅድሚ {n} ወርሒ' },
  years: { am: 'ከ{n} ዓመት በፊት', en: '{n}y ago', om: 'waggaa {n} dura', ti: 'ቅድሚ {n} ዓመት' },
});
