/*
 * Turns a week's goals and figures into a short analysis in the member's language, made of a
 * summary, some recommendations and a diagnosis. The same shape comes about in two ways:
 * parseGoalAnalysis reads it from JSON, and buildLocalGoalAnalysis puts it together from fixed
 * sentences by simple thresholds. The local way first works out percentages and formatted figures,
 * then picks sentences by which goals are set, and lets `say` fill the figures in. It keeps no
 * state, so the same figures and language give the same choice of sentences.
 */
import { type Json, toText } from '../json';
import { type Language, say, type Words } from '../words';
import type { GoalTargets, PeriodActuals } from './goals';

export interface GoalAnalysis {
  summary: string;
  /**
   * The local analysis gives one to three of these; a parsed one may have none.
   */
  recommendations: string[];
  /**
   * When no goal is set, the local analysis puts the week's bare figures here instead of a
   * judgement.
   */
  diagnosis: string;
}

/**
 * Anything but an array under `recommendations` becomes an empty list, so callers can go through
 * it without a check.
 */
export const parseGoalAnalysis = (json: Json): GoalAnalysis => ({
  summary: toText(json.summary),
  recommendations: Array.isArray(json.recommendations) ? json.recommendations.map(toText) : [],
  diagnosis: toText(json.diagnosis),
});

/**
 * The names in braces must match the keys of `values` in buildLocalGoalAnalysis, in all four
 * languages. `satisfies` checks that each entry is a Words and still keeps the exact keys, so
 * `text` accepts only sentences that exist here.
 */
const texts = {
  noGoal: {
    am: 'ለዚህ ሳምንት ገና ግብ አላስቀመጡም።',
    en: 'You have not set a goal for this week yet.',
    om: 'Torban kanaaf ammallee kaayyoo hin keenye.',
    ti: 'ንዚ ሰሙን ገና ዕላማ ኣየቐመጥኩምን።',
  },
  setGoal: {
    am: 'ከታች ባለው «የሳምንቱ ግብ» ላይ የሽያጭና የገቢ ዒላማ ያስቀምጡ። ከዚያ ምን ያህል እንደቀረዎት ያያሉ።',
    en: 'Set a target for sales and income in the weekly goal below. Then you see how far you still have to go.',
    om: "Kaayyoo torbanii armaan gadii keessatti galma gurgurtaa fi galii kaa'i. Achiis hammam akka siif hafe ni argita.",
    ti: 'ኣብቲ ኣብ ታሕቲ ዘሎ ዕላማ ሰሙን ሸቶ መሸጣን እቶትን ኣቐምጡ። ሽዑ ክንደይ ከም ዝተረፈኩም ክትርእዩ ኢኹም።',
  },
  soFar: {
    am: 'በዚህ ሳምንት እስካሁን፦ {sales} ሽያጭ፣ {points} ነጥብ፣ {prospects} ፕሮስፔክት።',
    en: 'So far this week: {sales} in sales. Points: {points}. Prospects: {prospects}.',
    om: 'Torban kana hanga ammaatti: gurgurtaa {sales}, qabxii {points}, prospect {prospects}.',
    ti: 'ኣብዚ ሰሙን ክሳብ ሕጂ፦ {sales} መሸጣ፣ {points} ነጥቢ፣ {prospects} ፕሮስፔክት።',
  },
  summary: {
    am: 'በዚህ ሳምንት ባሳየኸው አፈጻጸም መሰረት የሽያጭ ግብህን በ {salesPart}% አሳክተሃል። የተገኘው ነጥብ ደግሞ የሳምንቱን ግብ በ {pointsPart}% መድረሱን ያሳያል።',
    en: 'This week you have reached {salesPart}% of your sales goal and {pointsPart}% of your points goal.',
    om: 'Torban kana galma gurgurtaa keetii keessaa {salesPart}%, galma qabxii keetii keessaa immoo {pointsPart}% geesseetta.',
    ti: 'ኣብዚ ሰሙን ካብ ሸቶ መሸጣኹም {salesPart}%፣ ካብ ሸቶ ነጥብኹም ድማ {pointsPart}% በጺሕኩም።',
  },
  salesOnly: {
    am: 'በዚህ ሳምንት የሽያጭ ግብዎን {salesPart}% አሳክተዋል።',
    en: 'This week you have reached {salesPart}% of your sales goal.',
    om: 'Torban kana galma gurgurtaa keetii keessaa {salesPart}% geesseetta.',
    ti: 'ኣብዚ ሰሙን ካብ ሸቶ መሸጣኹም {salesPart}% በጺሕኩም።',
  },
  pointsOnly: {
    am: 'በዚህ ሳምንት የነጥብ ግብዎን {pointsPart}% አሳክተዋል።',
    en: 'This week you have reached {pointsPart}% of your points goal.',
    om: 'Torban kana galma qabxii keetii keessaa {pointsPart}% geesseetta.',
    ti: 'ኣብዚ ሰሙን ካብ ሸቶ ነጥብኹም {pointsPart}% በጺሕኩም።',
  },
  behind: {
    am: 'ሽያጭህ ከግብህ በኋላ ነው። በቀጣዮቹ ቀናት ተጨማሪ ፕሮስፔክቶችን በማምጣት ሽያጭህን ከፍ አድርግ።',
    en: 'Your sales are behind your goal. Bring in more prospects over the next days to raise them.',
    om: 'Gurgurtaan kee galma kee duuba jira. Guyyoota itti aananitti prospectoota dabalataa fiduun gurgurtaa kee guddisi.',
    ti: 'መሸጣኹም ካብ ሸቶኹም ድሒሩ ኣሎ። ኣብ ዝቕጽላ መዓልታት ተወሳኺ ፕሮስፔክታት ብምምጻእ መሸጣኹም ኣዕብዩ።',
  },
  onTrack: {
    am: 'ሽያጭህ በጥሩ ሁኔታ ላይ ነው! በዚህ ፍጥነት ብትቀጥል ሳምንታዊ ግብህን ታሳካለህ።',
    en: 'Your sales are going well! At this pace you will reach your weekly goal.',
    om: 'Gurgurtaan kee haala gaarii irra jira! Saffisa kanaan yoo itti fufte galma kee kan torbanii ni geessa.',
    ti: 'መሸጣኹም ጽቡቕ ይኸይድ ኣሎ! በዚ ቅልጣፈ እንተቐጺልኩም ሰሙናዊ ሸቶኹም ክትበጽሑ ኢኹም።',
  },
  manyProspects: {
    am: 'የፕሮስፔክት ፍሰትህ ጥሩ ነው ({prospects})። እነሱን ወደ IBO ለመቀየር ተከታታይ ጥሪዎችን አድርግ።',
    en: 'Your flow of prospects is good ({prospects}). Keep calling them, so that they become IBOs.',
    om: "Dhufaatiin prospectoota keetii gaariidha ({prospects}). Akka IBO ta'aniif walitti fufiinsaan bilbiliif.",
    ti: 'ዋሕዚ ፕሮስፔክታትኩም ጽቡቕ እዩ ({prospects})። IBO ንክኾኑ ብቐጻሊ ደውሉሎም።',
  },
  fewProspects: {
    am: 'የፕሮስፔክት ቁጥርህ ዝቅተኛ ነው ({prospects})። ግብህን ለማሳካት በየቀኑ ቢያንስ 2 አዲስ ፕሮስፔክቶችን መመዝገብ አለብህ።',
    en: 'You have few prospects ({prospects}). To reach your goal, add at least 2 new ones every day.',
    om: "Lakkoofsi prospectoota keetii xiqqaadha ({prospects}). Galma kee ga'uuf guyyaa guyyaan yoo xiqqaate prospect haaraa 2 galmeessi.",
    ti: 'ቁጽሪ ፕሮስፔክታትኩም ትሑት እዩ ({prospects})። ሸቶኹም ንምብጻሕ መዓልታዊ እንተወሓደ 2 ሓድሽ ፕሮስፔክት መዝግቡ።',
  },
  nextWeek: {
    am: 'አሁን ያለህን ነጥብ ({points}) ገምግመህ በቀጣዩ ሳምንት የ {goal} ነጥብ ግብህን ለማሳካት ተጨማሪ ስራዎችን አቅድ።',
    en: 'Build on the points that you have now ({points}): plan more work for next week to reach your goal of {goal} points.',
    om: "Qabxii amma qabdu ({points}) irratti ijaari: galma kee qabxii {goal} ga'uuf torban itti aanuuf hojii dabalataa karoorsi.",
    ti: 'ኣብ ልዕሊ እቲ ሕጂ ዘለኩም ነጥቢ ({points}) ህነጹ፦ ኣብ ዝቕጽል ሰሙን ሸቶኹም {goal} ነጥቢ ንምብጻሕ ተወሳኺ ስራሕ ወጥኑ።',
  },
  diagnosis: {
    am: 'ይህ ትንተና በእውነተኛው የዕለት ሪፖርትህ ላይ ተመስርቷል። በዚህ ሳምንት ባገኘኸው {sales} የሽያጭ መጠን እና {points} ነጥብ ላይ በመመስረት የሳምንቱ ግብህ ላይ የት እንደራስህ በትክክል እያየን ነው። ትኩረትህን በፕሮስፔክት ማምጣትና በሽያጭ ላይ አድርግ።',
    en: 'This analysis rests on your own daily reports: {sales} in sales and {points} points this week show where you stand with your weekly goal. Put your focus on bringing in prospects and on sales.',
    om: "Xiinxalli kun gabaasa guyyaa guyyaa kee irratti hundaa'a: gurgurtaan {sales} fi qabxiin {points} kan torban kanaa galma torbanii irraa eessa akka jirtu agarsiisu. Xiyyeeffannoo kee prospect fiduu fi gurgurtaa irra godhi.",
    ti: 'እዚ ትንተና ኣብ መዓልታዊ ሪፖርትኩም ዝተመስረተ እዩ፦ ናይዚ ሰሙን መሸጣ {sales}ን {points} ነጥብን ኣብ ሰሙናዊ ሸቶኹም ኣበይ ከም ዘለኹም የርኢ። ትኹረትኩም ኣብ ምምጻእ ፕሮስፔክትን መሸጣን ግበሩ።',
  },
} satisfies Record<string, Words>;

/**
 * A whole percentage as text. A target below 1 gives "0", which avoids dividing by zero. Unlike
 * percentReached in goals.ts it has no upper limit: 600 of 500 reads "120".
 */
const percentText = (actual: number, target: number) => (target < 1 ? '0' : ((actual / target) * 100).toFixed(0));

/** What the figures of the week say by themselves: on the server without a model, on the phone without the server. */
export function buildLocalGoalAnalysis(
  { income: goal, sales: salesGoal }: Pick<GoalTargets, 'income' | 'sales'>,
  { sales, points, prospects }: PeriodActuals,
  language: Language,
): GoalAnalysis {
  // Kept apart from `values` because it also decides between `behind` and `onTrack`. That choice
  // uses the rounded figure, so it agrees with the percentage shown: 496 of 1000 is 49.6%, reads
  // "50" and counts as on track.
  const salesPart = percentText(sales, salesGoal);
  // One set of figures serves every sentence; each uses only those it names. The income goal is
  // also the goal for points, so `points` is measured against `goal`, while `sales` has a target
  // of its own. Sales of 200 read "$200.00".
  const values = {
    salesPart,
    pointsPart: percentText(points, goal),
    sales: `$${sales.toFixed(2)}`,
    points,
    prospects,
    goal,
  };
  const text = (key: keyof typeof texts) => say(texts[key], language, values);
  // Both goals must be zero to end here; with only one set, the summary speaks of that one alone.
  // Example: an income goal of 100 with 40 points, a sales goal of 500 with sales of 200, and 5
  // prospects give 40% twice, then `behind`, `manyProspects` (from 5 upwards) and `nextWeek`, as
  // 100 is more than 40.
  if (!goal && !salesGoal)
    return { summary: text('noGoal'), recommendations: [text('setGoal')], diagnosis: text('soFar') };
  // Nobody is behind a goal that they never set, or have reached.
  return {
    summary: text(!goal ? 'salesOnly' : salesGoal ? 'summary' : 'pointsOnly'),
    recommendations: [
      ...(salesGoal ? [text(Number(salesPart) < 50 ? 'behind' : 'onTrack')] : []),
      text(prospects > 4 ? 'manyProspects' : 'fewProspects'),
      ...(goal > points ? [text('nextWeek')] : []),
    ],
    diagnosis: text('diagnosis'),
  };
}
