import { type AdviceFields, adviceFields, iboReportFields } from '../../common/daily_work/iboReport';
import { type Counts, totalOf, type Work, workNames, works } from '../../common/daily_work/reportRules';
import { formatDollars } from '../../common/money';
import { type Language, say, type Words } from '../../common/words';
import { written } from '../core/ai';
import type { Connection } from '../core/database';
import { cut, recordIn } from '../core/fields';
import { post } from '../core/http';
import { sql } from '../core/sql';
import { daysBack } from './iboReports';
import { reportDayIn } from './reportDays';

const texts = {
  empty: {
    am: 'ለዚህ ቀን ገና ምንም አልተሞላም። ያቀዱትንና የሰሩትን ያስገቡ፤ ውጤቱ ወዲያውኑ ይታያል።',
    en: 'Nothing is filled in for this day yet. Enter what you planned and what you did, and the score follows.',
    om: "Guyyaa kanaaf ammallee homtuu hin guutamne. Waan karoorsiteefi hojjette galchi; qabxiin achumaan mul'ata.",
    ti: 'ነዚ መዓልቲ ገና ዋላ ሓንቲ ኣይተመልአን። ዝወጠንኩምዎን ዝሰራሕኩምዎን ኣእትዉ፤ ውጽኢት ብኡንብኡ ክርአ እዩ።',
  },
  unfilled: {
    am: 'ያቀዱትና የሰሩት አልተሞላም፤ ግማሹ ውጤት የሚመጣው ከእሱ ነው።',
    en: 'What you planned and did is not filled in: half of the score comes from it.',
    om: 'Wanti karoorsitee fi hojjette hin guutamne: walakkaan qabxii isa irraa dhufa.',
    ti: 'ዝወጠንኩምዎን ዝሰራሕኩምዎን ኣይተመልአን፤ ፍርቂ ውጽኢት ካብኡ እዩ ዝመጽእ።',
  },
  strong: {
    am: '{score}%፦ ጠንካራ ቀን ነበር።',
    en: '{score}%: a strong day.',
    om: '{score}%: guyyaa cimaa ture.',
    ti: '{score}%፦ ብርቱዕ መዓልቲ ነይሩ።',
  },
  fair: {
    am: '{score}%፦ ጥሩ ጅምር ነው።',
    en: '{score}%: a fair day.',
    om: '{score}%: jalqabbii gaariidha.',
    ti: '{score}%፦ ጽቡቕ ጅማሮ እዩ።',
  },
  hard: {
    am: '{score}%፦ ከባድ ቀን ነበር፤ ነገ አዲስ ቀን ነው።',
    en: '{score}%: a hard day; tomorrow is a new one.',
    om: '{score}%: guyyaa ulfaataa ture; boru guyyaa haaraadha.',
    ti: '{score}%፦ ከቢድ መዓልቲ ነይሩ፤ ጽባሕ ሓድሽ መዓልቲ እዩ።',
  },
  /** Without a plan the score says little about the day. */
  score: {
    am: 'የቀኑ ውጤት {score}% ነው።',
    en: 'The score of the day is {score}%.',
    om: 'Qabxiin guyyaa {score}% dha.',
    ti: 'ውጽኢት መዓልቲ {score}% እዩ።',
  },
  all: {
    am: 'ያቀዱትን ሁሉ ሰርተዋል ({plan})።',
    en: 'You did all that you planned ({plan}).',
    om: 'Waan karoorsite hunda hojjetteetta ({plan}).',
    ti: 'ዝወጠንኩምዎ ኩሉ ሰሪሕኩም ({plan})።',
  },
  part: {
    am: 'ካቀዱት {plan} ውስጥ {done} ሰርተዋል።',
    en: 'You did {done} of the {plan} things that you planned.',
    om: 'Waan karoorsite {plan} keessaa {done} hojjetteetta.',
    ti: 'ካብቲ ዝወጠንኩምዎ {plan}፣ {done} ሰሪሕኩም።',
  },
  none: {
    am: 'ካቀዱት ውስጥ ምንም አልተሰራም።',
    en: 'Nothing of what you planned is done.',
    om: 'Waan karoorsite keessaa homtuu hin hojjetamne.',
    ti: 'ካብቲ ዝወጠንኩምዎ ዋላ ሓንቲ ኣይተሰርሐን።',
  },
  others: {
    am: 'ካቀዱት ሌላ ነገር ሰርተዋል ({more})።',
    en: 'You did other things than you planned ({more}).',
    om: "Waan karoorsite irraa kan adda ta'e hojjetteetta ({more}).",
    ti: 'ካብቲ ዝወጠንኩምዎ ካልእ ነገር ሰሪሕኩም ({more})።',
  },
  more: {
    am: 'ከዕቅድዎ በላይ፦ {more}።',
    en: 'Beyond your plan: {more}.',
    om: 'Karoora keetii ol: {more}.',
    ti: 'ልዕሊ ውጥንኩም፦ {more}።',
  },
  unplanned: {
    am: 'ያለ ዕቅድ ሰርተዋል ({done})። ነገን ዕቅድዎን እዚህ በመጻፍ ይጀምሩ፤ ግማሹ ውጤት የሚመጣው ከዕቅዱ ነው።',
    en: 'You worked without a plan ({done} done). Begin tomorrow by entering your plan here: half of the score comes from it.',
    om: 'Karoora malee hojjette ({done}). Boru karoora kee asitti barreessuun jalqabi: walakkaan qabxii isa irraa dhufa.',
    ti: 'ብዘይ ውጥን ሰሪሕኩም ({done})። ንጽባሕ ውጥንኩም ኣብዚ ብምጽሓፍ ጀምሩ፤ ፍርቂ ውጽኢት ካብኡ እዩ ዝመጽእ።',
  },
  above: {
    am: 'ካለፉት ቀናት አማካይ ({average}%) በላይ ነው።',
    en: 'That is above your average of the days before ({average}%).',
    om: 'Kun giddugaleessa guyyoota darbanii ({average}%) ol.',
    ti: 'እዚ ካብ ማእከላይ ናይ ዝሓለፉ መዓልታት ({average}%) ልዕሊ እዩ።',
  },
  below: {
    am: 'ካለፉት ቀናት አማካይ ({average}%) በታች ነው።',
    en: 'That is below your average of the days before ({average}%).',
    om: 'Kun giddugaleessa guyyoota darbanii ({average}%) gadi.',
    ti: 'እዚ ካብ ማእከላይ ናይ ዝሓለፉ መዓልታት ({average}%) ትሕቲ እዩ።',
  },
  gap: {
    am: 'በብዛት የቀረው፦ {work} ({done}/{plan})።',
    en: 'The biggest gap: {work} ({done}/{plan}).',
    om: "Kan baay'inaan hafe: {work} ({done}/{plan}).",
    ti: 'ዝበዝሐ ዝተረፈ፦ {work} ({done}/{plan})።',
  },
  open: {
    am: '{left} ያቀዱት ነገር ቀርቷል፤ ነገ ከሁሉም አስፈላጊውን በመጀመሪያ ይስሩ።',
    en: 'Still open: {left}. Do the most important of them first thing tomorrow.',
    om: "Kan hafe: {left}. Boru isa barbaachisaa ta'e dursii hojjedhu.",
    ti: 'ዝተረፈ፦ {left}። ጽባሕ ነቲ ዝያዳ ኣድላዪ ቀዲምኩም ስርሑ።',
  },
  rituals: {
    am: 'የዕለት ልምዶችና ፖስቶች የውጤቱ ግማሽ ናቸው፤ ጊዜ አይወስዱም፣ ነገ በእነሱ ይጀምሩ።',
    en: 'Rituals and posts make half of the score and take only minutes: begin tomorrow with them.',
    om: 'Amaloonni guyyaafi maxxansi walakkaa qabxiiti, daqiiqaa muraasa qofa fudhatu: boru isaaniin jalqabi.',
    ti: 'መዓልታዊ ልምድታትን ጽሑፋትን ፍርቂ ውጽኢት እዮም፤ ደቓይቕ ጥራይ ይወስዱ፣ ጽባሕ ብኦም ጀምሩ።',
  },
  sold: {
    am: 'የሽያጭ ዒላማዎን መትተዋል ({actual})። 👏',
    en: 'You reached your sales target ({actual}). 👏',
    om: 'Galma gurgurtaa keetii geesseetta ({actual}). 👏',
    ti: 'ሸቶ መሸጣኹም በጺሕኩምዎ ({actual})። 👏',
  },
  sale: {
    am: 'የቀኑ ሽያጭ፦ {actual}። 👏',
    en: 'Sales of the day: {actual}. 👏',
    om: 'Gurgurtaa guyyaa: {actual}. 👏',
    ti: 'መሸጣ መዓልቲ፦ {actual}። 👏',
  },
  unsold: {
    am: 'ከሽያጭ ዒላማዎ {left} ይቀራል፤ ነገ ሁለት ደንበኛ ይጠይቁ።',
    en: 'You are {left} short of your sales target: ask two customers tomorrow.',
    om: 'Galma gurgurtaa keetiif {left} hafa: boru maamila lama gaafadhu.',
    ti: 'ንሸቶ መሸጣኹም {left} ይተርፍ፤ ጽባሕ ክልተ ዓሚል ሕተቱ።',
  },
  challenge: {
    am: 'ስለጻፉት ችግር ነገ ከሊደርዎ ጋር ይነጋገሩ።',
    en: 'Talk with your leader tomorrow about the challenge that you wrote down.',
    om: "Waa'ee rakkoo barreessite boru hogganaa kee waliin mari'adhu.",
    ti: 'ብዛዕባ ዝጸሓፍኩምዎ ጸገም ጽባሕ ምስ መራሒኹም ተዘራረቡ።',
  },
} satisfies Record<string, Words>;

/** What to do tomorrow where most of the plan was left open. */
const steps: Record<Work, Words> = {
  prospect: {
    am: 'ነገ ጠዋት ከሁሉም በፊት ሁለት አዲስ ስም ይጻፉ።',
    en: 'Write down two new names tomorrow morning, before anything else.',
    om: 'Boru ganama waan hunda dura maqaa haaraa lama barreessi.',
    ti: 'ጽባሕ ንግሆ ቅድሚ ኩሉ ክልተ ሓድሽ ስም ጽሓፉ።',
  },
  invitation: {
    am: 'ነገ ከቀትር በፊት ሁለት ሰው በስልክ ይጋብዙ።',
    en: 'Invite two people by phone tomorrow, before noon.',
    om: 'Boru waaree dura nama lama bilbilaan affeeri.',
    ti: 'ጽባሕ ቅድሚ ቀትሪ ክልተ ሰብ ብስልኪ ዓድሙ።',
  },
  presentation: {
    am: 'ነገ ገለፃውን ለአንድ ሰው ያሳዩ፤ ሊንኩን መላክም ይበቃል።',
    en: 'Show the presentation to one person tomorrow; sending the link is enough.',
    om: "Boru dhiyeessa nama tokkotti agarsiisi; liinkii erguunis ga'aadha.",
    ti: 'ጽባሕ ነቲ መግለጺ ንሓደ ሰብ ኣርእዩ፤ ሊንክ ምስዳድ እውን ይኣክል።',
  },
  followUp: {
    am: 'ነገ በመጀመሪያ ክትትል ለሚጠብቁ ሰዎች ይደውሉ፤ ገና ያስታውሱዎታል።',
    en: 'Call those who wait for a follow-up first tomorrow, while they remember you.',
    om: 'Boru dursii warra hordoffii eeganiif bilbili, osoo si yaadatanuu.',
    ti: 'ጽባሕ ቀዲምኩም ነቶም ክትትል ዝጽበዩ ደውሉ፤ ገና ይዝክሩኹም እዮም።',
  },
  enabling: {
    am: 'ነገ ለአንድ የቡድንዎ አባል ግማሽ ሰዓት ይስጡ።',
    en: 'Give one member of your team half an hour tomorrow.',
    om: "Boru miseensa garee keetii tokkoof sa'aatii walakkaa kenni.",
    ti: 'ጽባሕ ንሓደ ኣባል ጉጅለኹም ፍርቂ ሰዓት ሃቡ።',
  },
  events: {
    am: 'ቀጣዩን ዝግጅት ይምረጡና አንድ እንግዳ ይጋብዙ።',
    en: 'Choose the next event, and invite one guest to it.',
    om: 'Sagantaa itti aanu filadhuutii keessummaa tokko affeeri.',
    ti: 'ነቲ ዝቕጽል መደብ ምረጹ እሞ ሓደ ጋሻ ዓድሙ።',
  },
};

/** Where the day stands, how it compares, and the one thing to do next, each with its own figures. */
function adviceByRules(figures: AdviceFields, plan: Counts, done: Counts, average: number | null, language: Language) {
  const { performance: score, plan_total, actual_total, sales_target, sales_actual, challenges } = figures;
  const others = [challenges, figures.points, figures.bonus_target, figures.bonus_actual];
  const lines: string[] = [];
  const add = (words: Words, values: Record<string, string | number> = {}) =>
    lines.push(say(words, language).replace(/\{(\w+)\}/g, (_, name: string) => String(values[name])));

  // What was done beyond the plan for one kind of work makes up for no other.
  const kept = totalOf(plan)
    ? works.reduce((sum, work) => sum + Math.min(plan[work], done[work]), 0)
    : Math.min(plan_total, actual_total);
  const more = actual_total - kept;
  if (plan_total) add(score >= 70 ? texts.strong : score >= 40 ? texts.fair : texts.hard, { score });
  else if (score) add(texts.score, { score });
  if (score && average !== null && Math.abs(score - average) >= 5)
    add(score > average ? texts.above : texts.below, { average });

  if (plan_total) {
    const isOther = !kept && more > 0;
    const how = kept >= plan_total ? texts.all : kept ? texts.part : isOther ? texts.others : texts.none;
    add(how, { plan: plan_total, done: kept, more });
    if (more > 0 && !isOther) add(texts.more, { more });
  } else if (actual_total) add(texts.unplanned, { done: actual_total });
  else add(score || sales_target || sales_actual || others.some(Boolean) ? texts.unfilled : texts.empty);

  const [most] = works.toSorted((one, other) => plan[other] - done[other] - (plan[one] - done[one]));
  const left = plan_total - kept;
  if (most && plan[most] > done[most]) {
    add(texts.gap, { work: say(workNames[most], language), done: done[most], plan: plan[most] });
    add(steps[most]);
  } else if (left > 0) add(texts.open, { left });
  else if (plan_total && score < 80) add(texts.rituals);

  const actual = formatDollars(sales_actual);
  if (sales_target > sales_actual)
    add(texts.unsold, { left: formatDollars(Math.round(100 * (sales_target - sales_actual)) / 100) });
  else if (sales_actual) add(sales_target ? texts.sold : texts.sale, { actual });
  if (challenges) add(texts.challenge);
  return lines.join(' ');
}

/** Of the week before that day; none while there are too few reports to compare with. */
async function averageBefore(db: Connection, member: number, day: string): Promise<number | null> {
  const row = await db.row(sql`
    select round(avg(performance))::int as average from daily_reports
    where member_id = ${member} and form = 'ibo' and day < ${day}::date and day >= ${day}::date - 7 having count(*) >= 3`);
  return row?.average ?? null;
}

const work = { plan_data: iboReportFields.plan_data, actual_data: iboReportFields.actual_data };

interface Prepared {
  day: string;
  figures: AdviceFields;
  answer: { text: string; is_ai: boolean };
}

post<Prepared>(
  '/v1/ibo/ai_advice.php',
  async ({ db, me, language, prepared: { day, figures, answer } }) => {
    await db.rows(sql`
      insert into report_advice (member_id, day, about, advice, is_ai)
      values (${me.id}, ${day}, ${JSON.stringify({ ...figures, language })}, ${answer.text}, ${answer.is_ai})
      on conflict (member_id, day) do update set about = excluded.about, advice = excluded.advice, is_ai = excluded.is_ai`);
    return { success: true, advice: answer.text, is_ai: answer.is_ai };
  },
  {
    limit: { times: 60, minutes: 60 },
    async prepare({ db, me, body, language }) {
      const day = await reportDayIn({ db, me, body }, daysBack);
      const figures = recordIn(body, adviceFields);
      const { plan_data: plan, actual_data: done } = recordIn(body, work);
      const average = await averageBefore(db, me.id, day);
      const answer = await written(
        {
          instructions:
            'You coach a member of a network-marketing team on the daily report. Field: "advice" (at most four short sentences: what the figures of the day say, and one concrete step for tomorrow; no promises of income).',
          facts: { day, ...figures, plan, done, average_of_the_week_before: average },
          language,
          read: ({ advice }) => (typeof advice === 'string' && advice.trim() ? cut(advice.trim(), 2000) : undefined),
        },
        adviceByRules(figures, plan, done, average, language),
      );
      return { day, figures, answer };
    },
  },
);
