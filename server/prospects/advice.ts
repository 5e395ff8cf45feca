/*
 * Works out advice on one prospect: a short summary, the next step and a message to send.
 * situationOf reduces the prospect's row to a step and, for some steps, a ready message;
 * adviceOnProspect puts these into words in the wanted language. The route's prepare gathers facts
 * for an AI and hands this rule-based advice to written along with them, and the handler reads the
 * outcome as prepared.text and prepared.is_ai. The handler adds the next step to the timeline
 * unless the latest advice there says the same, then answers with the prospect's details and the
 * advice.
 */
import { dayOf } from '../../common/clock';
import { type Language, say, type Words } from '../../common/words';
import { written } from '../core/ai';
import type { Row } from '../core/database';
import { momentInWords } from '../core/days';
import { idIn } from '../core/fields';
import { post } from '../core/http';
import { sql } from '../core/sql';
import { detailOf, readableProspect } from './activity';
import { personalMessage, readyMessages, valuesFor } from './messages';
import { ownProspect } from './prospects';
import { closedStatuses, hasBought, isOpen, leadScore } from './rules';
import { addEntry, timelineOf } from './timeline';

/**
 * The message may be an empty string: steps such as unwanted, hold and joined come without a text
 * to send.
 */
interface Advice {
  summary: string;
  next_step: string;
  message: string;
}

/**
 * Words in braces are filled from the values built in adviceOnProspect, so a placeholder has to
 * keep the same name there and in all four languages.
 */
const summaries = {
  fresh: {
    am: 'ከ{name} ጋር ገና አልተገናኛችሁም።',
    en: 'You have not contacted {name} yet.',
    om: '{name} waliin ammallee wal hin quunnamne.',
    ti: 'ምስ {name} ገና ኣይተራኸብኩምን።',
  },
  known: {
    am: 'ከ{name} ጋር {count} ጊዜ ተገናኝታችኋል፤ የመጨረሻው {last}።',
    en: 'You have contacted {name} {count}×, last on {last}.',
    om: '{name} waliin yeroo {count} wal quunnamtaniittu; kan dhumaa {last}.',
    ti: 'ምስ {name} {count} ግዜ ተራኺብኩም፤ እቲ ናይ መወዳእታ {last}።',
  },
  watched: {
    am: 'ገለፃውን {progress}% አይተዋል።',
    en: 'The presentation was watched to {progress}%.',
    om: 'Dhiyeessi {progress}% ilaalameera.',
    ti: 'መግለጺ {progress}% ተራእዩ።',
  },
} satisfies Record<string, Words>;

/**
 * The keys are the steps that situationOf may return, so a new situation needs its words here as
 * well. {progress} is set in adviceOnProspect, while {when} is not and has to come from valuesFor.
 */
const steps = {
  unwanted: {
    am: 'ጥሪም መልእክትም አይፈልጉም። ራሳቸው እስኪያነጋግሩዎት ድረስ በሰላም ይተዉዋቸው።',
    en: 'They want no calls and messages. Leave them in peace until they get in touch themselves.',
    om: 'Bilbila fi ergaa hin barbaadan. Hanga ofii isaaniitiin si quunnamanitti nagaan dhiisi.',
    ti: 'ጻውዒትን መልእኽትን ኣይደልዩን። ባዕሎም ክሳብ ዘዘራርቡኹም ብሰላም ግደፍዎም።',
  },
  joined: {
    am: 'በመጀመሪያዎቹ ቀናት አብረዋቸው ይሁኑ፦ ስልጠናውን አብራችሁ ጀምሩና የመጀመሪያ ግባቸውን አስቀምጡ።',
    en: 'Stay close in the first days: begin the training together and set a first goal.',
    om: "Guyyoota jalqabaa cina dhaabbadhu: leenjii waliin jalqabaatii kaayyoo jalqabaa kaa'aa.",
    ti: 'ኣብተን ቀዳሞት መዓልታት ኣብ ጎኖም ኩኑ፦ ስልጠና ብሓባር ጀምሩ እሞ ቀዳማይ ዕላማ ኣቐምጡ።',
  },
  refused: {
    am: 'በሩን ክፍት ይተዉት፦ ከአንድ ወር በኋላ ስለ ስራ ሳያነሱ ሰላም ይበሉ።',
    en: 'Leave the door open: say hello in a month, without talking business.',
    om: "Balbala banaa dhiisi: ji'a tokko booda waa'ee hojii osoo hin kaasin nagaa gaafadhu.",
    ti: 'ነቲ ማዕጾ ክፉት ግደፍዎ፦ ድሕሪ ሓደ ወርሒ ብዛዕባ ስራሕ ከየልዓልኩም ሰላም በሉ።',
  },
  hold: {
    am: 'ይህ ፕሮስፔክት ቆሟል፤ ዛሬ የሚጠበቅ ነገር የለም። ጊዜው ሲደርስ አዲስ ቀጠሮ ይያዙ፤ ያኔ በራሱ ይቀጥላል።',
    en: 'On hold: nothing is due. When the time is right, make a new appointment, and it goes on automatically.',
    om: "Dhaabbateera: wanti har'a hojjetamu hin jiru. Yeroon isaa yoo ga'e beellama haaraa qabadhu; ofumaan itti fufa.",
    ti: 'ደው ኢሉ ኣሎ፤ ሎሚ ዝግበር የለን። ግዜኡ ምስ በጽሐ ሓድሽ ቆጸራ ሓዙ፤ ሽዑ ባዕሉ ክቕጽል እዩ።',
  },
  bought: {
    am: 'ክፍያው ተረጋግጧል። ዛሬ ደውለው ይመዝግቡ።',
    en: 'The payment is confirmed: call and register them today.',
    om: "Kaffaltiin mirkanaa'eera. Har'a bilbiliitii galmeessi.",
    ti: 'እቲ ክፍሊት ተረጋጊጹ። ሎሚ ደውሉ እሞ መዝግቡ።',
  },
  overdue: {
    am: 'የ{when} ቀጠሮ አልፏል። ዛሬ ደውለው አዲስ ሰዓት ይያዙ።',
    en: 'The appointment of {when} has passed. Call today and agree on a new time.',
    om: "Beellamni {when} darbeera. Har'a bilbiliitii yeroo haaraa qabadhu.",
    ti: 'ናይ {when} ቆጸራ ሓሊፉ። ሎሚ ደዊልኩም ሓድሽ ግዜ ሓዙ።',
  },
  first: {
    am: 'ዛሬ የመጀመሪያውን ስልክ ይደውሉ፤ ከመናገር ይልቅ ስለ ህይወታቸውና ህልማቸው ይጠይቁ።',
    en: 'Make the first call today, and ask about life and dreams more than you tell.',
    om: "Har'a bilbila jalqabaa bilbili; dubbachuu caalaa waa'ee jireenyaafi abjuu gaafadhu.",
    ti: 'ሎሚ ነቲ ቀዳማይ ስልኪ ደውሉ፤ ካብ ምዝራብ ብዛዕባ ህይወቶምን ሕልሞምን ሕተቱ።',
  },
  watched: {
    am: 'ገለፃውን እስከ መጨረሻ አይተዋል። ከሁሉም በላይ የወደዱትን ይጠይቁና ወደ ዝግጅት ይጋብዙ።',
    en: 'The presentation was watched to the end. Ask what was best in it, and invite to an event.',
    om: 'Dhiyeessicha hanga dhumaatti ilaaleera. Maal akka caalaatti jaallate gaafadhuutii gara sagantaatti affeeri.',
    ti: 'ነቲ መግለጺ ክሳብ መወዳእታ ርእዮምዎ። እንታይ ከም ዝፈተዉ ሕተቱ እሞ ናብ መደብ ዓድሙ።',
  },
  stopped: {
    am: 'ገለፃው {progress}% ላይ ቆሟል። እንዲጨርሱት ሊንኩን እንደገና ይላኩና ነገ ይደውሉ።',
    en: 'The presentation stopped at {progress}%. Send the link again, and call tomorrow.',
    om: "Dhiyeessichi {progress}% irratti dhaabbate. Liinkii irra deebi'ii ergiitii boru bilbili.",
    ti: 'መግለጺ ኣብ {progress}% ደው ኢሉ። ሊንክ ደጊምኩም ስደዱ እሞ ጽባሕ ደውሉ።',
  },
  silent: {
    am: 'ስልክ እያነሱ አይደለም። አጭር መልእክት ይላኩና በሌላ ሰዓት ይሞክሩ።',
    en: 'Calls are not answered. Send a short message, and try at another time of day.',
    om: 'Bilbilli hin kaafamu. Ergaa gabaabaa ergiitii yeroo biraa yaali.',
    ti: 'ስልኪ ኣየልዕሉን ኣለዉ። ሓጺር መልእኽቲ ስደዱ እሞ ኣብ ካልእ ሰዓት ፈትኑ።',
  },
  thinking: {
    am: 'እስካሁን ያልተመለሰላቸው ጥያቄ ምን እንደሆነ ይጠይቁና እሱን ብቻ ይመልሱ።',
    en: 'Ask which question is still open, and answer only that one.',
    om: "Gaaffiin hanga ammaatti hin deebine kam akka ta'e gaafadhuutii isuma qofa deebisi.",
    ti: 'ክሳብ ሕጂ ዘይተመለሰ ሕቶ እንታይ ምዃኑ ሕተቱ እሞ ንዕኡ ጥራይ መልሱ።',
  },
  today: {
    am: 'ቀጠሮው ዛሬ ነው፦ {when}። አሁን በአጭር መልእክት ያረጋግጡ።',
    en: 'The appointment is today: {when}. Confirm it now with a short message.',
    om: "Beellamni har'a: {when}. Amma ergaa gabaabaan mirkaneessi.",
    ti: 'ቆጸራ ሎሚ እዩ፦ {when}። ሕጂ ብሓጺር መልእኽቲ ኣረጋግጹ።',
  },
  ahead: {
    am: 'ቀጣዩ ቀጠሮ {when} ነው። አንድ ቀን ቀድመው ያረጋግጡ።',
    en: 'The next appointment is {when}. Confirm it a day before.',
    om: 'Beellamni itti aanu {when}. Guyyaa tokko dursii mirkaneessi.',
    ti: 'ዝቕጽል ቆጸራ {when} እዩ። ሓደ መዓልቲ ኣቐዲምኩም ኣረጋግጹ።',
  },
  none: {
    am: 'ቀጠሮ አልተያዘም። ግንኙነቱ ሳይቀዘቅዝ ዛሬ ቀን ይያዙ።',
    en: 'No appointment is set. Agree on a day now, while the contact is warm.',
    om: "Beellamni hin qabamne. Osoo walitti dhufeenyi hin qabbanaa'in har'a guyyaa qabadhaa.",
    ti: 'ቆጸራ ኣይተታሕዘን። እቲ ርክብ ከይዘሓለ ሎሚ መዓልቲ ሓዙ።',
  },
} satisfies Record<string, Words>;

/** The first that fits decides the next step, and which ready message goes with it. */
function situationOf(prospect: Row): [step: keyof typeof steps, message?: keyof typeof readyMessages] {
  // Without a presentation this is Number(undefined), which is NaN; the fallback turns it into 0,
  // so both comparisons with progress below fail.
  const progress = Number(prospect.presentation?.progress) || 0;
  // Stands first so that neither a payment nor a missed appointment can bring up a call or a
  // message for somebody who wants no contact.
  if (prospect.is_silent) return ['unwanted'];
  // Comes before the check for a passed appointment: a prospect on hold is not reported as
  // overdue.
  if (prospect.status === 'hold') return ['hold'];
  // A payment asks for action only until the prospect is registered or closed. With status 'nbo'
  // it gives 'bought'; with 'registered' the checks below decide.
  if (hasBought(prospect) && ![...closedStatuses, 'registered'].includes(prospect.status)) return ['bought', 'hello'];
  // This is asked before the closed statuses, so a closed prospect with an open appointment in the
  // past is still overdue.
  if (isOpen(prospect) && Date.parse(prospect.next_at) < Date.now()) return ['overdue', 'missed'];
  // A closed status counts only without an open appointment; with one ahead, the checks below go
  // on. Every closed status other than 'not_joined' gets the advice for those who joined.
  if (closedStatuses.includes(prospect.status) && !isOpen(prospect))
    return [prospect.status === 'not_joined' ? 'refused' : 'joined'];
  // A count of 0 and a missing count both mean that nobody has been in touch yet.
  if (!prospect.contact_count) return ['first', 'hello'];
  // From 90 percent on, the presentation counts as watched to the end: 92 gives 'watched', 40
  // gives 'stopped'. Both come before the statuses below, so a prospect with 40 percent who does
  // not answer calls is still sent the link again.
  if (progress >= 90) return ['watched', 'watched'];
  if (progress > 0) return ['stopped', 'presentation'];
  if (prospect.status === 'no_answer') return ['silent', 'missed'];
  if (prospect.status === 'progress') return ['thinking', 'thinking'];
  if (!isOpen(prospect)) return ['none', 'hello'];
  // Here the appointment is open and has not passed, as the earlier checks have returned
  // otherwise. Comparing days rather than hours makes one at five this afternoon 'today' and one
  // early tomorrow 'ahead'.
  return [dayOf(new Date(prospect.next_at)) === dayOf() ? 'today' : 'ahead', 'reminder'];
}

/**
 * Needs no AI: the result follows from the row, the language, the site and the present time.
 */
export function adviceOnProspect(prospect: Row, language: Language, site: string): Advice {
  const [step, message] = situationOf(prospect);
  const progress = Number(prospect.presentation?.progress) || 0;
  // The fields after the spread win over fields of the same name from valuesFor. Without a last
  // contact, momentInWords is not called.
  const values = {
    ...valuesFor(prospect, site),
    progress,
    count: prospect.contact_count,
    last: prospect.last_contact_at && momentInWords(prospect.last_contact_at),
  };
  // A count of 0 picks the sentence without {count} and {last}, which would have nothing to show.
  const summary = [say(prospect.contact_count ? summaries.known : summaries.fresh, language, values)];
  if (progress) summary.push(say(summaries.watched, language, values));
  // Only where a conversation has to be started is a personal message tried. If it comes back
  // empty, the ready message of the step takes its place, which is 'hello' for both of these
  // steps.
  const personal = step === 'first' || step === 'none' ? personalMessage(prospect, language, site) : '';
  return {
    summary: summary.join(' '),
    next_step: say(steps[step], language, values),
    message: personal || (message ? say(readyMessages[message].text, language, values) : ''),
  };
}

// The limit allows 60 requests in 60 minutes. The handler works with the advice that prepare has
// made and does not compute it again.
post<{ text: Advice; is_ai: boolean }>(
  '/v1/prospect/activity.php?action=ai',
  async (call) => {
    const { db, me, body, prepared } = call;
    const { id } = await ownProspect(db, me, idIn(body, 'id'));
    const { next_step } = prepared.text;
    // Asking again while nothing has changed gives the same advice, which stands in the timeline already.
    const last = await db.row(
      sql`select body from prospect_entries where prospect_id = ${id} and type = 'ai' order by id desc limit 1`,
    );
    // Only the latest advice is compared, so advice that changes and later changes back is written
    // down again.
    if (last?.body !== next_step) await addEntry(call, id, 'ai', { body: next_step });
    return { ...(await detailOf(call, id)), ai: prepared.text, is_ai: prepared.is_ai };
  },
  {
    limit: { times: 60, minutes: 60 },
    // Looks the prospect up through ownProspect before any facts are collected from it.
    async prepare({ db, me, body, language, site }) {
      const { id } = await ownProspect(db, me, idIn(body, 'id'));
      const prospect = await readableProspect(db, me, id);
      // The facts are picked by name, so a column added to prospects does not reach the AI by
      // itself. The phone number is not among them.
      const { full_name, owner_name, status, dream, challenge, need, want, profession, notes, next_at, presentation } =
        prospect;
      // The history is limited to the first 20 entries and is asked for in English whatever the
      // reader's language; language applies to the answer.
      return written(
        {
          instructions:
            'You advise a member of a network-marketing team on one prospect. Fields: "summary" (where things stand, at most two sentences), "next_step" (one concrete step for today), "message" (a short, honest text to send to the prospect, without promises of income).',
          facts: {
            prospect: { full_name, status, dream, challenge, need, want, profession, notes, next_at, presentation },
            wants_no_contact: prospect.is_silent,
            member: owner_name,
            lead_score: leadScore(prospect),
            presentation_link: valuesFor(prospect, site).link,
            history: (await timelineOf(db, me, prospect.id, 'en'))
              .slice(0, 20)
              .map(({ created_at, body, next_at }) => ({ created_at, body, next_at })),
          },
          language,
          // Accepts an answer only with a summary in text and a next step that is not empty. A
          // missing message becomes an empty string, but null does not get the default and rejects
          // the whole answer, as any other wrong type does.
          read: ({ summary, next_step, message = '' }) =>
            typeof summary === 'string' && typeof next_step === 'string' && next_step && typeof message === 'string'
              ? { summary, next_step, message }
              : undefined,
        },
        adviceOnProspect(prospect, language, site),
      );
    },
  },
);
