/*
 * Answers a member's question by rules, from their own records and fixed advice. standingOf
 * gathers those records once, and answerByRules takes them along with the question. It looks first
 * for an objection or the name of a prospect; failing both, topicOf picks the topic whose answer
 * is given. Recognition is by word beginnings in four languages, with question and patterns both
 * put through plainSpelling so that variants of a letter meet. Each answer adds paragraphs to one
 * list, which is joined at the end.
 */
import { wallClock } from '../../common/clock';
import { totalOf, type Work, workNames, works } from '../../common/daily_work/reportRules';
import { timeInWords } from '../../common/dates';
import { plainSpelling } from '../../common/letters';
import { formatDollars } from '../../common/money';
import { firstName, titles } from '../../common/names';
import { say, type Values, type Words } from '../../common/words';
import type { Row } from '../core/database';
import { today } from '../core/days';
import type { Call } from '../core/http';
import { spelledPlainly } from '../core/search';
import { sql } from '../core/sql';
import { actualData } from '../daily_work/iboReports';
import { goalsOf } from '../growth/goals/goals';
import { readableProspect, waitingProspects } from '../prospects/activity';
import { adviceOnProspect } from '../prospects/advice';
import { closedStatuses, isSilent, leadScore } from '../prospects/rules';
import { inTeam } from '../team_reports/legReport';
import { peopleIn, statsOf } from '../team_reports/people';
import { adviceOnTeam, firstOf } from '../team_reports/teamAdvice';
import { advice, lines, objections } from './coachWords';
import { journeyOf } from './journey';

/** Where a member's own work stands: what the coach knows, whoever writes the answer. */
export async function standingOf(call: Call<any>) {
  const { db, me, language } = call;
  // The six reads do not depend on each other and run together. The names on the left follow the
  // order of the array, so a new read has to be added at the same place in both.
  const [waiting, own, { data: goals, actuals }, reports, dream, { next, summary }] = await Promise.all([
    waitingProspects(db, me),
    peopleIn(db, me, sql`m.id = ${me.id}`),
    goalsOf(call),
    db.rows(sql`
      select day = ${today} as is_today, performance, plan_data, ${actualData} as actual_data
      from daily_reports where member_id = ${me.id} and day > ${today} - 7 and day <= ${today}`),
    db.row(sql`
      select title from dreams where member_id = ${me.id} and completed_at is null order by created_at desc limit 1`),
    journeyOf(db, me, language),
  ]);
  // A kind of work missing from a report counts as 0.
  const sum = (data: 'plan_data' | 'actual_data', work: Work) =>
    reports.reduce((all, report) => all + (report[data][work] ?? 0), 0);
  const counts = (data: 'plan_data' | 'actual_data') =>
    Object.fromEntries(works.map((work) => [work, sum(data, work)])) as Record<Work, number>;
  // performance is the average over reports sent, not over seven days: two reports with 80 and 60
  // give 70. Dividing by at least 1 gives 0 instead of NaN in a week without reports.
  return {
    waiting,
    prospects: statsOf(own),
    goals,
    actuals,
    week: {
      reports: reports.length,
      is_today_sent: reports.some((report) => report.is_today),
      performance: Math.round(reports.reduce((all, report) => all + report.performance, 0) / (reports.length || 1)),
      planned: counts('plan_data'),
      done: counts('actual_data'),
    },
    dream: dream?.title as string | undefined,
    lessons: { next: next && { id: next.lesson_id, title: next.title as string }, ...summary },
  };
}
export type Standing = Awaited<ReturnType<typeof standingOf>>;

/** Beginnings of words, for Latin letters; in Ethiopic ones prefixes stand before them. */
const anyOf = (words: string) => new RegExp(plainSpelling(words).replace(/(^|\|)(?=[a-z])/g, '$1\\b'), 'i');

/**
 * What follows the greeting must not be a letter or an apostrophe, so "hi" is not cut off the
 * front of "history".
 */
const greeting = anyOf(
  "^(hi|hello|hey|good (morning|afternoon|evening)|selam|ሰላም|ጤና ይስጥልኝ|እንደምን|akkam|nagaa|ከመይ)(?=[^a-z']|$)",
);
/**
 * Signs that somebody else's words are being reported: verbs of saying, agreeing and forbidding,
 * the word objection itself, or an opening quotation mark.
 */
const said = anyOf(
  'say|says|said|against|agree|forbid|tells? me|አልተስማማ|አይስማማ|አይስማሙ|ከለከ|አልፈቀደ|dhorke|dhorka|hin deeggar|walii hin gal|ኣይተሰማም|ኣይሰማም|ከልኪ|ሲሉ|ሲል|ካሉኝ|ካለኝ|ቢሉ|ይላሉ|ይላል|ትላለች|jedh|ይብሉ|ይብል|ትብል|እንተበሉ|ምስ በሉ|ምስ በለ|objection|ተቃውሞ|mormii|ተቓውሞ|«|“|"',
);

/** What is said against it. The last two are objections only where somebody is said to say them. */
const objectionsHeard: [keyof typeof objections, RegExp][] = [
  ['pyramid', anyOf('pyramid|scam|fraud|ፒራሚድ|ማጭበርበር|piraamid|gowwoms|ምትላል')],
  ['money', anyOf("no money|expensive|afford|ገንዘብ የለ|ብር የለ|ውድ ነው|qarshii hin qab|mi'aa|qaali|ገንዘብ የብ|ክቡር እዩ")],
  ['think', anyOf('think about|think it over|ላስብበት|ያስብበት|itti yaad|ክሓስበሉ|ይሓስበሉ')],
  ['selling', anyOf("can ?not sell|can't sell|መሸጥ አል|gurguruu hin|ምሻጥ ኣይ")],
  ['people', anyOf("know(s)? nobody|don't know any|ሰው አላውቅ|nama hin beek|ሰብ ኣይፈልጥ")],
  ['time', anyOf('no time|busy|ጊዜ የለ|yeroo hin qab|ግዜ የብ')],
  [
    'family',
    anyOf('husband|wife|family|ባለቤ|ባሌ|ሚስት|ቤተሰ|abbaan? manaa|haadha manaa|haati manaa|maatii|በዓል ቤት|ሰብኣይ|ሰበይት|ስድራ'),
  ],
];

/** What a question is about: the first that fits. */
const topics = {
  courage: anyOf(
    'no to me|(say|says|said) no\\b|reject|refuse|እምቢ|እንቢ|አይ አሉ|አይ ይሉ|ሰለቸ|ሰልች|lakki (na |naan )?jedh|na did|nuffi|ኣይፋል|ኣብዮም|ኣብዩኒ|ሰልክዩ|give up|quit\\b|tired|discourag|afraid|scared|laugh|motivat|ተስፋ ቆ|ማቆም እፈል|ላቆም|መተው|ልተወ|ይስቁ|ደከመ|ደክሞ|ፈራሁ|እፈራ|ፈርቻ|ፍርሃት|አበረታ|abdii kut|dhaabuu|dhiisuu|kolf|dadhab|sodaa|ደኪመ|ደኺመ|ደኺሙ|ክገድፎ|ከቋርጾ|ፈሪሀ|ፍርሒ',
  ),
  scripts: anyOf(
    'script|what (do|should|shall|can) i (say|write)|message|invit|convince|persuade|how (do|can|should) i tell|ስክሪፕ|ልንገ|እንዴት ልነግ|አሳም|ላሳም|ምን ልበል|ምን ልጻፍ|መልእክ|ጋብዝ|ግብዣ|iskiriipt|amansiis|akkamitt(an|i) (itti )?him|maal jedh|maal barreess|ergaa|affeer|እንታይ ክብል|ክነግሮ|ክነግራ|ከእም|እንታይ ክጽሕፍ|መልእኽቲ|ክዕድም',
  ),
  closing: anyOf('clos|decid|decision|ውሳኔ|ይወስን|መዝጋት|murt|ውሳነ|ክውስን'),
  objections: anyOf("objection|ተቃውሞ|የሚነሱ ጥያቄ|mormii|gaaffilee ka'an|ተቓውሞ|ዝለዓሉ ሕቶ"),
  lessons: anyOf('lesson|training|course|learn|academy|use (this|the) app|ትምህር|ስልጠና|አካዳሚ|barnoot|leenji|akkaadaamii'),
  reports: anyOf('report|performance|ሪፖር|አፈጻጸም|gabaas|raawwii|ኣፈጻጽማ'),
  goals: anyOf(
    'goal|target|sales|income|earn|money|rank|ግብ|ግቦ|ግቤ|ዒላማ|ሽያ|ገቢ|ገንዘብ|ደረጃ|kaayyoo|galma|gurgurtaa|galii|maallaq|qarshii|sadarkaa|ዕላማ|ሸቶ|መሸጣ|እቶት',
  ),
  team: anyOf('team|legs?\\b|downline|ቡድ|ሌግ|ሌጎ|ሌጌ|አባላት|garee|miseens|ጉጅለ'),
  today: anyOf(
    "today|what (do|should|shall|can|must) i do|where (do|should) i (start|begin)|ዛሬ|ምን ላድርግ|ምን ልስራ|ምን ማድረግ|ልጀምር|har'a|eessaa jalqab|maal hojj|maal godh|maal gochuu|ሎሚ|እንታይ ክገብር|እንታይ ክሰርሕ|ክጅምር",
  ),
  time: anyOf('time|busy|schedule|(?<!compensation |marketing |pay )\\bplan|ጊዜ|ሰዓት|ዕቅድ|yeroo|karoor|ግዜ|ውጥን'),
  prospects: anyOf(
    'prospect|follow|call|contact|people|appointment|meeting|ፕሮስፔክ|ክትትል|ደውል|ስልክ|ቀጠሮ|ሰው|hordoff|bilbil|beellam|nama|ድውል|ስልኪ|ቆጸራ|ሰብ',
  ),
  thanks: anyOf('thank|አመሰግናለሁ|galatoom|የቐንየለይ|🙏'),
};
export type Topic = keyof typeof topics;

export function topicOf(question: string): Topic | undefined {
  const text = plainSpelling(question);
  const topic = (Object.keys(topics) as Topic[]).find((each) => topics[each].test(text));
  // A leader asks why the team doesn't report, or has grown tired.
  return (topic === 'reports' || topic === 'courage') && topics.team.test(text) ? 'team' : topic;
}

/** The own prospect whom a question names, by the first name, also with the endings that it takes in a sentence. */
async function namedIn({ db, me }: Call, question: string): Promise<Row | undefined> {
  // Splits the question into words; combining marks and apostrophes stay part of a word.
  const words = plainSpelling(question).match(/[\p{L}\p{M}'’]+/gu) ?? [];
  // Offers three forms of each word, since names take prefixes and endings in a sentence.
  // "tolaatti" is tried as it stands, as "tolaa" without the ending and as "tola" with the last
  // vowel single. The word itself stays in the list for names like "hasan", which would lose their
  // n. A one-letter prefix goes only if two characters follow it.
  const forms = words.flatMap((word) => {
    const bare = word.replace(/^(ስለ|[ለከየበን](?=..))/, '').replace(/(['’]s|tti|[fnንም])$/, '');
    return [word, bare, bare.replace(/([aeiou])\1$/, '$1')];
  });
  // Stored names lose their title and are spelled like the question's words, otherwise the two
  // would not match.
  const name = spelledPlainly(sql`regexp_replace(trim(full_name), ${titles.source}, '', 'i')`);
  // One letter is too short for a name. If several share the first name, one whose whole name
  // stands in the question comes first, then open prospects before closed ones, then the one
  // updated last.
  const found = await db.row(sql`
    select id from (select *, ${name} as name from prospects where owner_id = ${me.id}) p
    where length(name) > 1 and split_part(name, ' ', 1) = any(${forms}::text[])
    order by position(name in ${plainSpelling(question)}) > 0 desc, status = any(${closedStatuses}::text[]), updated_at desc limit 1`);
  return found && readableProspect(db, me, found.id);
}

/** Who has been spoken with and is nearest to joining. */
async function closestOf({ db, me }: Call): Promise<Row | undefined> {
  // Leaves out prospects on hold, closed, silent or never contacted. Just the 200 updated last are
  // scored.
  const open = await db.rows(sql`
    select * from prospects p where owner_id = ${me.id} and contact_count > 0 and status <> 'hold'
      and status <> all(${closedStatuses}::text[]) and not ${isSilent}
    order by updated_at desc limit 200`);
  // toSorted keeps the order of equal scores, so of two with the same score the one updated later
  // wins.
  const [first] = open.toSorted((one, other) => leadScore(other) - leadScore(one));
  return first && readableProspect(db, me, first.id);
}

const dollars = (sum: number) => formatDollars(Math.round(sum));

/** The answer that the member's own records and what is known about this work give, without a model. */
export async function answerByRules(call: Call, question: string, standing: Standing): Promise<string> {
  const { db, me, language, site } = call;
  const { waiting, prospects, goals, actuals, week, dream, lessons } = standing;
  const parts: string[] = [];
  // Adds one paragraph. Each text can use {me} for the member's first name, and values given by
  // the caller win over it.
  const add = (words: Words, values: Values = {}) =>
    parts.push(say(words, language, { me: firstName(me.full_name), ...values }));

  const addWaiting = () => {
    for (const [line, { rows, total }] of [
      ['overdue', waiting.overdue],
      ['due', waiting.due_today],
      ['uncalled', waiting.uncalled],
    ] as const) {
      // Takes the hours and minutes, characters 11 to 15 of the wall clock's text, and puts them
      // into words.
      const clock = (at: string) => say(timeInWords(wallClock(new Date(at)).slice(11, 16)), language);
      // Just appointments due today carry their time; for the other two lists the name is enough.
      const names = rows.map(({ full_name, next_followup_at: at }) =>
        line === 'due' ? `${clock(at)} ${full_name}` : full_name,
      );
      if (total) add(lines[line], { names: firstOf(names, language, total) });
    }
    // Trainees have no page where they could add somebody.
    const nobody = !waiting.overdue.total && !waiting.due_today.total && !waiting.uncalled.total;
    if (nobody && me.role !== 'trainee') add(lines.nobodyWaits);
  };
  // A missing goal is tested first, because sales of 0 would otherwise reach a goal of 0. With a
  // goal of 500 and sales of 320, 180 are left; exactly 500 counts as reached.
  const addGoal = () => {
    const goal = goals.weekly?.sales ?? 0;
    const sales = actuals.weekly?.sales ?? 0;
    const values = { goal: dollars(goal), sales: dollars(sales), left: dollars(goal - sales) };
    add(!goal ? lines.noGoal : sales >= goal ? lines.goalReached : lines.goal, values);
  };
  const addReport = () => add(week.is_today_sent ? lines.reportSent : lines.reportMissing);
  const addLesson = () => {
    const { next, lessons: all, completed } = lessons;
    add(next ? lines.lesson : lines.noLesson, { lesson: next?.title, completed, all });
  };
  const addWeek = () => {
    add(week.reports ? lines.week : lines.noReports, { reports: week.reports, performance: week.performance });
    // Sorts by how far each kind of work is behind its plan: 4 done of 10 is a gap of 6 and comes
    // before 1 of 5, a gap of 4. The line is added only if something was planned and the first is
    // really behind.
    const [most] = works.toSorted(
      (one, other) => week.planned[other] - week.done[other] - (week.planned[one] - week.done[one]),
    );
    if (most && totalOf(week.planned) && week.planned[most] > week.done[most])
      add(lines.gap, { work: workNames[most], done: week.done[most], plan: week.planned[most] });
  };
  // step is also passed by itself, so that a line can use the next step without the summary. The
  // message to send gets its own paragraph, if there is one.
  const addProspect = (prospect: Row, line: 'about' | 'closest' = 'about') => {
    const { summary, next_step, message } = adviceOnProspect(prospect, language, site);
    add(lines[line], { name: prospect.full_name, summary: `${summary}\n→ ${next_step}`, step: next_step });
    if (message) add(lines.send, { name: firstName(prospect.full_name), message });
  };

  const text = plainSpelling(question.trim());
  // After the greeting, punctuation and symbols at the start go too, so "Hello!" leaves nothing
  // and gets the greeting in return.
  const asked = text.replace(greeting, '').replace(/^[\s\p{P}\p{S}]+/u, '');
  const heard = objectionsHeard.find(
    ([objection, words]) => words.test(text) && (!['time', 'family'].includes(objection) || said.test(text)),
  )?.[0];
  // When a name is looked for below, asked must not be empty: slice(-0) would return the whole
  // question with its greeting. Cutting by asked.length also relies on plainSpelling keeping the
  // number of characters.
  const topic = topicOf(asked);
  // Names as they were typed, without the greeting.
  const named = asked && topic !== 'courage' ? await namedIn(call, question.trim().slice(-asked.length)) : undefined;
  // An objection is answered before the prospect is described, and either one ends the answer
  // here, without the topic.
  if (heard) add(objections[heard]);
  if (named) addProspect(named);
  if (heard || named) return parts.join('\n\n');

  // The type demands an answer for each topic. They are functions, so that only the chosen one
  // runs its queries and adds its paragraphs.
  const answers: Record<Topic, () => unknown> = {
    async courage() {
      add(advice.courage);
      if (dream) add(lines.dream, { dream });
      // Picks one person to begin with: a missed appointment first, then one due today, then
      // somebody not yet called.
      const [first] = waiting.overdue.rows.concat(waiting.due_today.rows, waiting.uncalled.rows);
      if (first) addProspect(await readableProspect(db, me, first.id));
    },
    async scripts() {
      // Unlike under courage, somebody not yet called comes before an appointment of today.
      const [first] = waiting.overdue.rows.concat(waiting.uncalled.rows, waiting.due_today.rows);
      if (first) addProspect(await readableProspect(db, me, first.id));
      add(advice.scripts);
    },
    async closing() {
      const closest = await closestOf(call);
      if (closest) addProspect(closest, 'closest');
      add(advice.closing);
    },
    async objections() {
      add(advice.objections);
      add(objections.think);
      // Finds the prospect updated last who is neither closed nor silent and has a challenge
      // noted, so that the advice can end with a real case.
      const told = await db.row(sql`
        select full_name, challenge from prospects p where owner_id = ${me.id} and challenge <> ''
          and status <> all(${closedStatuses}::text[]) and not ${isSilent} order by updated_at desc limit 1`);
      if (told) add(lines.challenge, { name: told.full_name, challenge: told.challenge });
    },
    lessons: addLesson,
    reports() {
      addWeek();
      addReport();
    },
    goals() {
      addGoal();
      // Without figures for the month, the line shows zeros.
      const { sales = 0, points = 0, recruits = 0 } = actuals.monthly ?? {};
      add(lines.month, { sales: dollars(sales), points, recruits });
      addWaiting();
    },
    async team() {
      // adviceOnTeam already returns text in the member's language, so it goes straight into parts
      // and not through add.
      parts.push(adviceOnTeam(await peopleIn(db, me, inTeam(call)), language));
    },
    today() {
      add(lines.today);
      addWaiting();
      // Trainees learn first: a sales goal comes later.
      if (me.role !== 'trainee' || goals.weekly?.sales) addGoal();
      if (lessons.next) addLesson();
      addReport();
    },
    time() {
      addWeek();
      // The waiting lists appear here only if an appointment was missed, but then all that are not
      // empty are shown.
      if (waiting.overdue.total) addWaiting();
      add(advice.time);
    },
    async prospects() {
      add(lines.list, { prospects: prospects.prospects, called: prospects.called_total, joined: prospects.joined });
      addWaiting();
      const closest = await closestOf(call);
      if (closest) addProspect(closest, 'closest');
      add(advice.prospects);
    },
    thanks: () => add(lines.thanks),
  };
  // Some answers read from the database before they add a paragraph; without await, parts would be
  // joined too early.
  if (topic) await answers[topic]();
  else if (!asked) {
    add(lines.hello);
    // A bare greeting is followed by the plan for today. That answer runs without waiting, so it
    // needs no await as long as it stays synchronous.
    answers.today();
  } else add(lines.unknown);
  return parts.join('\n\n');
}
