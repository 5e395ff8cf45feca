/*
 * Turns a prospect's record into ready texts in four languages, for one route and for callers of
 * its exported functions. One table holds wording for recurring moments. The other holds wording
 * about what the prospect has told, and its keys double as column names of the prospect's row, so
 * one key finds both the answer and the message that quotes it. The route first makes sure that
 * the caller may read the prospect, then gathers the placeholder values once and writes each
 * fitting message with them. Order matters in the answer: personal texts come first, then the
 * reminder, then the general ones.
 */
import { firstName } from '../../common/names';
import { presentationMessage } from '../../common/prospects/contactWords';
import * as shared from '../../common/sharedWords';
import { type Language, languages, say, type Words } from '../../common/words';
import type { Row } from '../core/database';
import { momentInWords } from '../core/days';
import { idIn, oneOfIn } from '../core/fields';
import { get } from '../core/http';
import { presentationLink, readableProspect } from './activity';

interface Message {
  /**
   * Written without any values, so a placeholder such as {name} would not be filled here;
   * placeholders belong in the text.
   */
  title: Words;
  text: Words;
}

/** Ready messages to a prospect, for the moments that come again and again. */
export const readyMessages = {
  hello: {
    title: { am: '👋 የመጀመሪያ ሰላምታ', en: '👋 First hello', om: '👋 Nagaa jalqabaa', ti: '👋 ቀዳማይ ሰላምታ' },
    text: {
      am: 'ሰላም {name}! {me} ነኝ። ተጨማሪ ገቢ ሊያስገኝ የሚችል አንድ ሀሳብ ላካፍልዎ እፈልጋለሁ። ለ10 ደቂቃ መቼ እንነጋገር?',
      en: 'Hello {name}, this is {me}. I have an idea that could bring you an extra income. When do you have 10 minutes to talk?',
      om: "Akkam {name}! Ani {me}. Yaada galii dabalataa argamsiisuu danda'u tokko siif qooduun barbaada. Yoom daqiiqaa 10 haasofna?",
      ti: 'ሰላም {name}! {me} እየ። ተወሳኺ እቶት ከምጽእ ዝኽእል ሓደ ሓሳብ ከካፍለኩም ደልየ። ን10 ደቒቕ መዓስ ንዘራረብ?',
    },
  },
  presentation: {
    title: shared.presentationLink,
    text: presentationMessage,
  },
  watched: {
    title: { am: '💬 ከገለፃው በኋላ', en: '💬 After the presentation', om: '💬 Dhiyeessa booda', ti: '💬 ድሕሪ መግለጺ' },
    text: {
      am: 'ሰላም {name}! ገለፃውን አዩት? ከሁሉም በላይ የወደዱት ምን ነበር?',
      en: 'Hello {name}! Did you watch the presentation? What did you like most?',
      om: 'Akkam {name}! Dhiyeessicha ilaaltee? Maal caalaatti jaallatte?',
      ti: 'ሰላም {name}! ነቲ መግለጺ ርኢኹምዎ ዶ? ካብ ኩሉ ንላዕሊ እንታይ ፈቲኹም?',
    },
  },
  missed: {
    title: {
      am: '📵 ስልክ ካልተነሳ',
      en: '📵 After a missed call',
      om: '📵 Bilbila hin kaafamne booda',
      ti: '📵 ስልኪ ምስ ዘይለዓል',
    },
    text: {
      am: 'ሰላም {name}! ደውዬልዎ ነበር። ለመነጋገር መቼ ይመችዎታል?',
      en: 'Hello {name}! I tried to call you. When is a good time to talk?',
      om: 'Akkam {name}! Siif bilbileen ture. Haasofuuf yoom siif mijata?',
      ti: 'ሰላም {name}! ደዊለልኩም ነይረ። ንምዝርራብ መዓስ ይጥዕመኩም?',
    },
  },
  thinking: {
    title: {
      am: '🤔 እያሰቡበት ከሆነ',
      en: '🤔 While they think it over',
      om: '🤔 Yoo itti yaadaa jiraatan',
      ti: '🤔 ይሓስቡሉ እንተልዮም',
    },
    text: {
      am: 'ሰላም {name}! ጊዜ ወስደው ማሰብዎ ጥሩ ነው። ግልጽ ያልሆነ ነገር ካለ በደስታ እመልስልዎታለሁ።',
      en: 'Hello {name}! It is good that you take your time. If anything is still unclear, I am happy to answer.',
      om: 'Akkam {name}! Yeroo fudhattee yaaduun kee gaariidha. Waan ifa hin taane yoo jiraate gammachuudhaan siif deebisa.',
      ti: 'ሰላም {name}! ግዜ ወሲድኩም ምሕሳብኩም ጽቡቕ እዩ። ንጹር ዘይኮነ ነገር እንተሃልዩ ብሓጎስ ክምልሰልኩም እየ።',
    },
  },
  reminder: {
    title: shared.appointmentReminder,
    text: {
      am: 'ሰላም {name}! ቀጠሯችን {when} ነው። አሁንም ይመችዎታል?',
      en: 'Hello {name}! Our appointment is {when}. Does it still suit you?',
      om: 'Akkam {name}! Beellamni keenya {when}. Ammas siif mijataa?',
      ti: 'ሰላም {name}! ቆጸራና {when} እዩ። ሕጂ እውን ይጥዕመኩም ዶ?',
    },
  },
} satisfies Record<string, Message>;

/** Messages about what this prospect has told; each needs its field. */
const personalMessages = {
  dream: {
    title: { am: '⭐ ስለ ህልማቸው', en: '⭐ About the dream', om: "⭐ Waa'ee abjuu", ti: '⭐ ብዛዕባ ሕልሚ' },
    text: {
      am: 'ሰላም {name}! ስለ ህልምዎ ነግረውኝ ነበር፦ «{value}»። ወደዚያ የሚወስድ አንድ መንገድ ላሳይዎ እፈልጋለሁ። መቼ እንገናኝ?',
      en: 'Hello {name}! You told me about your dream: “{value}”. I would like to show you a way there. When can we meet?',
      om: "Akkam {name}! Waa'ee abjuu keetii natti himteetta: “{value}”. Karaa achi si geessu tokko si agarsiisuun barbaada. Yoom wal argina?",
      ti: 'ሰላም {name}! ብዛዕባ ሕልምኹም ነጊርኩምኒ ነይርኩም፦ «{value}»። ናብኡ ዝወስድ ሓደ መንገዲ ከርእየኩም ደልየ። መዓስ ንራኸብ?',
    },
  },
  challenge: {
    title: { am: '🧩 ስለ ፈተናቸው', en: '🧩 About the challenge', om: "🧩 Waa'ee rakkoo", ti: '🧩 ብዛዕባ ዕንቅፋት' },
    text: {
      am: 'ሰላም {name}! «{value}» ብለውኝ ነበር። ብዙዎቻችን የጀመርነው ከዚያው ነው። እንዴት እንደተወጣነው ልንገርዎ?',
      en: 'Hello {name}! You said: “{value}”. Many of us began right there. May I tell you how we got out of it?',
      om: "Akkam {name}! “{value}” jettee turte. Baay'een keenya achumaa jalqabne. Akkamitti akka keessaa baane sitti himuu?",
      ti: 'ሰላም {name}! «{value}» ኢልኩምኒ ነይርኩም። መብዛሕትና ካብኡ ኢና ጀሚርና። ከመይ ጌርና ከም ዝወጻእና ክነግረኩም ዶ?',
    },
  },
  need: {
    title: { am: '🎯 ስለ ፍላጎታቸው', en: '🎯 About the need', om: "🎯 Waa'ee fedhii", ti: '🎯 ብዛዕባ ድሌት' },
    text: {
      am: 'ሰላም {name}! አሁን የሚያስፈልግዎትን ነግረውኛል፦ «{value}»። ለዚያ የሚረዳ ነገር አለኝ። ለ15 ደቂቃ እንነጋገር?',
      en: 'Hello {name}! You told me what you need now: “{value}”. I know something that helps with it. Shall we talk for 15 minutes?',
      om: 'Akkam {name}! Waan amma si barbaachisu natti himteetta: “{value}”. Waan sanaaf gargaaru qaba. Daqiiqaa 15 haa haasofnuu?',
      ti: 'ሰላም {name}! ሕጂ ዘድልየኩም ነጊርኩምኒ፦ «{value}»። ንዕኡ ዝሕግዝ ነገር ኣለኒ። ን15 ደቒቕ ንዘራረብ ዶ?',
    },
  },
  want: {
    title: { am: '❤️ ስለሚፈልጉት', en: '❤️ About the wish', om: "❤️ Waa'ee hawwii", ti: '❤️ ብዛዕባ ዝደልይዎ' },
    text: {
      am: 'ሰላም {name}! የሚፈልጉትን ነግረውኛል፦ «{value}»። የመጀመሪያው እርምጃ ትንሽ ነው። ላሳይዎ?',
      en: 'Hello {name}! You told me what you want: “{value}”. The first step there is a small one. May I show you?',
      om: 'Akkam {name}! Waan barbaaddu natti himteetta: “{value}”. Tarkaanfiin jalqabaa xiqqaadha. Si agarsiisuu?',
      ti: 'ሰላም {name}! እትደልይዎ ነጊርኩምኒ፦ «{value}»። እቲ ቀዳማይ ስጉምቲ ንእሽቶ እዩ። ከርእየኩም ዶ?',
    },
  },
} satisfies Record<string, Message>;
/**
 * `satisfies` checks the table without widening it, so this is the union of its four keys and not
 * just `string`. Each key must also be a column of the prospect's row, because the code below
 * reads `prospect[key]`.
 */
type Told = keyof typeof personalMessages;
/**
 * Keeps the order in which the table is written: dream, challenge, need, want. That order decides
 * which message `personalMessage` picks and how the personal templates are sorted, so moving an
 * entry in the table changes both.
 */
const told = Object.keys(personalMessages) as Told[];

/** What the messages to this prospect are filled with. */
export const valuesFor = (prospect: Row, site: string) => ({
  name: firstName(prospect.full_name),
  me: firstName(prospect.owner_name),
  link: presentationLink(site, prospect),
  when: prospect.next_at && momentInWords(prospect.next_at),
});

/**
 * False without an appointment and for one that has passed. The reminder speaks of {when}, so it
 * is offered only while this is true.
 */
const isAhead = ({ next_at }: Row) => next_at !== null && Date.parse(next_at) > Date.now();

/** The message that speaks of what the prospect has told, if anything. */
export function personalMessage(prospect: Row, language: Language, site: string): string {
  // The first answer that is not empty wins. With an empty dream and challenge but a need of
  // “training”, the need is chosen, even if a want is filled too.
  const field = told.find((each) => prospect[each]);
  // Here {me} stays the owner's first name from `valuesFor`, whoever asks; the route below
  // replaces it with the caller's.
  const values = { ...valuesFor(prospect, site), value: field ? prospect[field] : '' };
  // An empty string tells the caller that the prospect has told nothing that a message could
  // quote.
  return field ? say(personalMessages[field].text, language, values) : '';
}

// Answers with all messages that fit this prospect now, already filled in, and with the questions
// that are still open. A personal message is left out while its field is empty, as its text would
// quote nothing.
get('/v1/prospect/activity.php?action=templates', async ({ db, me, query, language, site }) => {
  const prospect = await readableProspect(db, me, idIn(query, 'id'));
  // The language can be asked for by itself, since the prospect may read another one than the
  // member; without `lang` it is the caller's own.
  const asked = oneOfIn(query, 'lang', languages, language);
  // `me` has to stand after the spread, or the owner's name would overwrite the caller's.
  const values = { ...valuesFor(prospect, site), me: firstName(me.full_name) }; // those above the owner write too
  // `value` is added for each message, because {value} is a different answer in each personal
  // text; the general texts do without it.
  const write = ({ title, text }: Message, personal: boolean, value = '') => ({
    title: say(title, asked),
    text: say(text, asked, { ...values, value }),
    personal,
  });
  // Taken out of the others because it alone depends on a condition; left among them it would be
  // sent a second time, and also without an appointment.
  const { reminder, ...others } = readyMessages;
  return {
    success: true,
    templates: [
      ...told.filter((field) => prospect[field]).map((field) => write(personalMessages[field], true, prospect[field])),
      ...(isAhead(prospect) ? [write(reminder, false)] : []),
      ...Object.values(others).map((message) => write(message, false)),
    ],
    // What the form asks for: nobody can add a wish there.
    missing: told.filter((field) => field !== 'want' && !prospect[field]),
  };
});
