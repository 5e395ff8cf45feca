/*
 * Judges a leg by fixed rules: how far its figures of the last 30 days are from their goals, and
 * what to say about it. Goals come first, as monthGoal and goalsOfLeg break a leader's goals down
 * to one leg; percentOf then measures a result against its goal, and analyzeLeg looks the
 * percentage up in the tables of steps. A step without something to do is a strength, one with it
 * is a weakness plus an action. The summary is chosen last, since it depends on whether a weakness
 * was found. Everything is computed from the arguments, apart from the language, which textOf
 * supplies.
 */
import { type Json, toIntOrZero } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import * as shared from '../../../common/sharedWords';
import type { Words } from '../../../common/words';
import { textOf } from '../../core/language';
import type { Average } from '../../network/averages';
import type { ReportedMember } from '../legs/teamRecords';

/** A leg's figures of the last 30 days beside what the leader wants to reach in that time; a goal of 0 is none. */
export interface LegAnalysis {
  /**
   * Everybody in the leg, newcomers included. At 0 the leg is not judged at all.
   */
  members: number;
  /** Without newcomers, who have days to begin. */
  rated: number;
  /**
   * How many IBOs the leg has; newIbo, not this, is held against the recruiting goal.
   */
  ibo: number;
  /**
   * Measured against iboGoal, and printed with it as a pair such as 1/2.
   */
  newIbo: number;
  trainees: number;
  prospects: number;
  /** Of the last seven days. */
  reports: number;
  /**
   * Five for each rated member, so 0 while the leg has nobody but newcomers; reports are then not
   * judged.
   */
  reportsGoal: number;
  /**
   * In percent, and it may be missing. A missing value and 0 are treated alike: performance is
   * left out of the judgement.
   */
  performance: Average;
  /** In birr. */
  sales: number;
  salesGoal: number;
  iboGoal: number;
  /**
   * Follows the larger of the rated IBOs and the IBOs wanted, so a leg that has yet to recruit
   * still gets a goal for prospects.
   */
  prospectsGoal: number;
}

/**
 * What the screen and the document need beyond the rules. analyzeLeg takes the plain LegAnalysis,
 * so the judgement cannot depend on the score or on the people listed here.
 */
export interface AnalyzedLeg extends LegAnalysis {
  /** 1 to 4. */
  leg: number;
  /** Out of a hundred, as the home rates legs. */
  score: Average;
  /** Members of no other role. */
  leaders: number;
  /** With whom to begin. */
  lookAfter: ReportedMember[];
}

/** What a leader wants from all legs together in a month: the month's own goal, else a twelfth of the year's. */
export function monthGoal(goals: Json, key: 'sales_birr' | 'recruits'): number {
  // A month's goal of 0 or a missing one falls through to the year, because both become 0.
  // Rounding up keeps a small yearly goal from vanishing: 5 recruits a year are 1 a month, not 0.
  // A yearly 1,200,000 birr gives 100,000.
  return toIntOrZero(goals.monthly?.[key]) || Math.ceil(toIntOrZero(goals.yearly?.[key]) / 12);
}

/** A quarter of the goals for each leg, five prospects for each IBO, there or wanted, and five reports a week from each member; newcomers stay out. */
export const goalsOfLeg = (goals: Json, { rated, rated_ibo }: { rated: number; rated_ibo: number }) => {
  // Rounded up as well, so a monthly goal of 1 still asks 1 of each leg. The shares may therefore
  // add up to more than the whole: 6 recruits become 2 for each of four legs. It is worked out
  // ahead of the result because the goal for prospects uses it too.
  const iboGoal = Math.ceil(monthGoal(goals, 'recruits') / 4);
  return {
    salesGoal: Math.ceil(monthGoal(goals, 'sales_birr') / 4),
    iboGoal,
    prospectsGoal: 5 * Math.max(rated_ibo, iboGoal),
    reportsGoal: 5 * rated,
  };
};

/** A leg's figures against their goals, as the screen and the document list them. */
export const legGoals = (leg: LegAnalysis) =>
  [
    ['sales', leg.sales, leg.salesGoal],
    ['newIbo', leg.newIbo, leg.iboGoal],
    ['prospects', leg.prospects, leg.prospectsGoal],
    ['reports', leg.reports, leg.reportsGoal],
  ] as const;

/** How many in a hundred of a goal are reached; a hundred only when all of it is. */
export const percentOf = (part: number, goal: number): number =>
  goal > 0 ? Math.min(100, Math.floor((100 * part) / goal)) : 0;

/** What is said from so many percent on; where there is something to do, it is not good yet. */
interface Step {
  /**
   * The lower edge, itself included. Steps must stand from high to low and end with 0, because the
   * first one that fits is taken.
   */
  from: number;
  /**
   * May contain {n}, {goal}, {p} and {rest}, which analyzeLeg fills in.
   */
  says: Words;
  /**
   * Its presence decides more than the advice: it sends the sentence to the areas to improve
   * instead of the strengths.
   */
  todo?: Words;
}

/**
 * The edges 90 and 60 are also those of summaryOf. Moving one here without the other would let the
 * summary contradict the sentence beneath it.
 */
const sales: Step[] = [
  {
    from: 100,
    says: {
      am: 'የሽያጭ ግቡ ተሳክቷል ({n} ብር)',
      en: 'The sales goal is reached ({n} ETB)',
      om: "Kaayyoon gurgurtaa milkaa'eera (Qr. {n})",
      ti: 'ዕላማ መሸጣ ተዓዊቱ ({n} ብር)',
    },
  },
  {
    from: 90,
    says: {
      am: 'ሽያጭ ከግብ አንፃር በጣም ጥሩ ነው ({p}%) — ግቡን ሊደርስ ተቃርቧል',
      en: 'Sales are very good ({p}% of the goal): almost there',
      om: "Gurgurtaan baay'ee gaariidha (kaayyoo keessaa {p}%) — ga'uuf dhiyaateera",
      ti: 'መሸጣ ምስ ዕላማ ክነጻጸር ኣዝዩ ጽቡቕ እዩ ({p}%) — ዕላማ ክበጽሕ ቀሪቡ ኣሎ',
    },
  },
  {
    from: 60,
    says: {
      am: 'ሽያጭ ወደ ግብ እየተቃረበ ነው ({p}%) — ግን አሁንም ክፍተት አለ',
      en: 'Sales are nearing the goal ({p}%), but a gap remains',
      om: 'Gurgurtaan gara kaayyootti dhiyaachaa jira ({p}%) — garuu ammallee hanqinni jira',
      ti: 'መሸጣ ናብ ዕላማ ይቐርብ ኣሎ ({p}%) — ግን ገና ክፍተት ኣሎ',
    },
    todo: {
      am: 'የቀረውን {rest}% ለማሟላት ተጨማሪ የሽያጭ ስልቶችን ተከተል',
      en: 'For the remaining {rest}%, try more ways of selling',
      om: 'Isa hafe {rest}% guutuuf tooftaalee gurgurtaa dabalataa fayyadami',
      ti: 'ነቲ ዝተረፈ {rest}% ንምምላእ ተወሳኺ ስልትታት መሸጣ ተጠቐሙ',
    },
  },
  {
    from: 0,
    says: {
      am: 'ሽያጭ ከግብ በጣም ዝቅተኛ ነው ({p}%) — አስቸኳይ እርምጃ ያስፈልጋል',
      en: 'Sales are far below the goal ({p}%): act now',
      om: "Gurgurtaan kaayyoo irraa baay'ee gadi aanaa dha ({p}%) — tarkaanfii ariifachiisaa barbaachisa",
      ti: 'መሸጣ ካብ ዕላማ ኣዝዩ ትሑት እዩ ({p}%) — ህጹጽ ስጉምቲ የድሊ',
    },
    todo: {
      am: 'የሽያጭ ስልጠና ያስፈልጋል — ተጨማሪ የሽያጭ ዘዴዎችን ተከተል',
      en: 'Train selling together, and try more ways of doing it',
      om: 'Leenjiin gurgurtaa barbaachisa — maloota gurgurtaa dabalataa fayyadami',
      ti: 'ስልጠና መሸጣ የድሊ — ተወሳኺ ኣገባባት መሸጣ ተጠቐሙ',
    },
  },
];

/**
 * Goals for one leg are small, so few percentages occur: with a goal of 2 there are just 0, 50 and
 * 100, and 1 of 2 lands on the middle step.
 */
const recruiting: Step[] = [
  {
    from: 90,
    says: {
      am: 'IBO ምልመላ በጥሩ ሁኔታ ላይ ነው ({n}/{goal})',
      en: 'IBO recruiting is going well ({n}/{goal})',
      om: 'IBO affeeruun haala gaarii irra jira ({n}/{goal})',
      ti: 'ምልመላ IBO ኣብ ጽቡቕ ኩነታት ኣሎ ({n}/{goal})',
    },
  },
  {
    from: 50,
    says: {
      am: 'IBO ምልመላ ወደ ግብ እየተቃረበ ነው ({n}/{goal})',
      en: 'IBO recruiting is nearing the goal ({n}/{goal})',
      om: 'IBO affeeruun gara kaayyootti dhiyaachaa jira ({n}/{goal})',
      ti: 'ምልመላ IBO ናብ ዕላማ ይቐርብ ኣሎ ({n}/{goal})',
    },
    todo: {
      am: 'ተጨማሪ IBOዎችን ለመመልመል የሪፈራል ስርዓትን ተጠቀም',
      en: 'Invite more IBOs with the referral links',
      om: "Liinkii riferaalaatiin IBO'wwan dabalataa affeeri",
      ti: 'ተወሳኺ IBOታት ንምምልማል ሪፈራል ሊንክ ተጠቐሙ',
    },
  },
  {
    from: 0,
    says: {
      am: 'IBO ምልመላ በጣም ዝቅተኛ ነው ({n}/{goal})',
      en: 'IBO recruiting is very low ({n}/{goal})',
      om: "IBO affeeruun baay'ee gadi aanaa dha ({n}/{goal})",
      ti: 'ምልመላ IBO ኣዝዩ ትሑት እዩ ({n}/{goal})',
    },
    todo: {
      am: 'የፕሮስፔክት ስርዓትን ተጠቅመህ አዲስ IBOዎችን ቀጥር',
      en: 'Go through the prospects and win new IBOs among them',
      om: "Prospectoota keessaa IBO'wwan haaraa argadhu",
      ti: 'ካብቶም ፕሮስፔክታት ሓደስቲ IBOታት መልምሉ',
    },
  },
];

/**
 * Nothing short of the full goal counts as a strength: 14 of 15 is 93% and still asks for more
 * prospects. 7 of 15 is 46% and falls to the lowest step.
 */
const prospects: Step[] = [
  {
    from: 100,
    says: {
      am: 'የፕሮስፔክት ቁጥር ጥሩ ነው ({n}/{goal})',
      en: 'There are enough prospects ({n}/{goal})',
      om: "Baay'inni prospectootaa gaariidha ({n}/{goal})",
      ti: 'ብዝሒ ፕሮስፔክታት ጽቡቕ እዩ ({n}/{goal})',
    },
  },
  {
    from: 50,
    says: {
      am: 'የፕሮስፔክት ቁጥር መካከለኛ ነው ({n}/{goal})',
      en: 'There could be more prospects ({n}/{goal})',
      om: "Baay'inni prospectootaa giddugaleessa dha ({n}/{goal})",
      ti: 'ብዝሒ ፕሮስፔክታት ማእከላይ እዩ ({n}/{goal})',
    },
    todo: {
      am: 'በየቀኑ ቢያንስ 2 አዲስ ፕሮስፔክቶችን ለመመዝገብ ግብ አድርግ',
      en: 'Aim for at least 2 new prospects a day',
      om: 'Guyyaa guyyaan yoo xiqqaate prospect haaraa 2 galmeessi',
      ti: 'መዓልታዊ እንተወሓደ 2 ሓድሽ ፕሮስፔክት ንምምዝጋብ ዕላማ ግበሩ',
    },
  },
  {
    from: 0,
    says: {
      am: 'የፕሮስፔክት ቁጥር በጣም ዝቅተኛ ነው ({n}/{goal})',
      en: 'There are far too few prospects ({n}/{goal})',
      om: "Baay'inni prospectootaa baay'ee gadi aanaa dha ({n}/{goal})",
      ti: 'ብዝሒ ፕሮስፔክታት ኣዝዩ ትሑት እዩ ({n}/{goal})',
    },
    todo: {
      am: 'ተጨማሪ ፕሮስፔክቶችን ለመመዝገብ የማህበራዊ ሚዲያ ስልቶችን ተጠቀም',
      en: 'Find more prospects through social media',
      om: 'Miidiyaa hawaasaatiin prospectoota dabalataa argadhu',
      ti: 'ተወሳኺ ፕሮስፔክታት ንምምዝጋብ ሶሻል ሚድያ ተጠቐሙ',
    },
  },
];

/**
 * Judged against a goal of 100, so {n} is itself the percentage. The edge of 80 is printed as the
 * goal of performance in the leg's document.
 */
const performance: Step[] = [
  {
    from: 80,
    says: {
      am: 'አፈጻጸም በጣም ጥሩ ነው ({n}%)',
      en: 'Performance is very good ({n}%)',
      om: "Raawwiin baay'ee gaariidha ({n}%)",
      ti: 'ኣፈጻጽማ ኣዝዩ ጽቡቕ እዩ ({n}%)',
    },
  },
  {
    from: 60,
    says: {
      am: 'አፈጻጸም መካከለኛ ነው ({n}%)',
      en: 'Performance is moderate ({n}%)',
      om: 'Raawwiin giddugaleessa dha ({n}%)',
      ti: 'ኣፈጻጽማ ማእከላይ እዩ ({n}%)',
    },
    todo: {
      am: 'የዕለት ተግባራትን በየቀኑ ማጠናቀቅ ያስፈልጋል',
      en: 'Finish the daily tasks every day',
      om: 'Hojiin guyyaa guyyaa guyyuu xumuramuu qaba',
      ti: 'መዓልታዊ ዕማማት መዓልታዊ ክውዳእ ኣለዎ',
    },
  },
  {
    from: 0,
    says: {
      am: 'አፈጻጸም በጣም ዝቅተኛ ነው ({n}%)',
      en: 'Performance is very low ({n}%)',
      om: "Raawwiin baay'ee gadi aanaa dha ({n}%)",
      ti: 'ኣፈጻጽማ ኣዝዩ ትሑት እዩ ({n}%)',
    },
    todo: {
      am: 'የመሠረታዊ ተግባራት ስልጠና ያስፈልጋል',
      en: 'Train the basic activities together',
      om: "Leenjiin hojiiwwan bu'uuraa barbaachisa",
      ti: 'ስልጠና መሰረታዊ ዕማማት የድሊ',
    },
  },
];

/**
 * Tolerates some missing days, unlike the prospects: 12 of 15 reports are 80% and good, 11 of 15
 * are 73% and too few. There is no step between.
 */
const reports: Step[] = [
  {
    from: 80,
    says: {
      am: 'የዕለት ሪፖርት ቁጥር ጥሩ ነው ({n}/{goal})',
      en: 'Daily reports come in well ({n}/{goal})',
      om: "Baay'inni gabaasa guyyaa gaariidha ({n}/{goal})",
      ti: 'ብዝሒ ዕለታዊ ሪፖርት ጽቡቕ እዩ ({n}/{goal})',
    },
  },
  {
    from: 0,
    says: {
      am: 'የዕለት ሪፖርት ቁጥር ዝቅተኛ ነው ({n}/{goal})',
      en: 'Too few daily reports come in ({n}/{goal})',
      om: "Baay'inni gabaasa guyyaa gadi aanaa dha ({n}/{goal})",
      ti: 'ብዝሒ ዕለታዊ ሪፖርት ትሑት እዩ ({n}/{goal})',
    },
    todo: {
      am: 'ሁሉም አባላት በየቀኑ ሪፖርት ማስገባት አለባቸው',
      en: 'Everybody should send a report every day',
      om: 'Miseensonni hundi guyyaa guyyaan gabaasa erguu qabu',
      ti: 'ኩሎም ኣባላት መዓልታዊ ሪፖርት ክሰዱ ኣለዎም',
    },
  },
];

/**
 * Stands in for an empty list of weaknesses when the leg has members. It brings no action with it.
 */
const noWeakness = {
  am: 'ምንም ጉልህ ደካማ ጎን አልተገኘም',
  en: 'No weak side stands out',
  om: "Dadhabbiin mul'atu hin jiru",
  ti: 'ዝርአ ድኹም ሸነኽ የለን',
};

/**
 * The choice is made in summaryOf. {leg} takes the name passed to analyzeLeg, {n} the sales in
 * birr and {p} the percentage of the sales goal; the sentence for a leg without a goal uses {n},
 * as there is no percentage to tell.
 */
const summaries = {
  nobody: {
    am: '{leg} እስካሁን አባላት የሉትም።',
    en: '{leg} has no members yet.',
    om: '{leg} hanga ammaatti miseensa hin qabu.',
    ti: '{leg} ክሳብ ሕጂ ኣባላት የብሉን።',
  },
  noGoal: {
    am: '{leg} በ30 ቀን የ{n} ብር ሽያጭ አድርጓል። ከግብ አንፃር ለማየት የሽያጭ ግብ ያስቀምጡ።',
    en: '{leg} has sold for {n} ETB in 30 days. Set a sales goal to see how far that is.',
    om: "{leg} guyyaa 30 keessatti Qr. {n} gurgureera. Hammam akka gahe arguuf kaayyoo gurgurtaa kaa'i.",
    ti: '{leg} ኣብ 30 መዓልቲ ናይ {n} ብር መሸጣ ገይሩ። ምስ ዕላማ ንምንጽጻር ዕላማ መሸጣ ኣቐምጡ።',
  },
  good: {
    am: '{leg} በጣም ጥሩ አፈጻጸም አሳይቷል። ከግብ አንፃር {p}% ደርሷል። ቡድኑ በትክክለኛው መንገድ ላይ ነው።',
    en: '{leg} does very well: {p}% of the sales goal. The team is on the right track.',
    om: "{leg} raawwii baay'ee gaarii agarsiiseera. Kaayyoo keessaa {p}% ga'eera. Gareen karaa sirrii irra jira.",
    ti: '{leg} ኣዝዩ ጽቡቕ ኣፈጻጽማ ኣርእዩ። ካብ ዕላማ {p}% በጺሑ። እታ ጉጅለ ኣብ ቅኑዕ መንገዲ ኣላ።',
  },
  sold: {
    am: '{leg} ከሽያጭ ግብ {p}% ደርሷል። ቀሪው ስራ ከታች አለ።',
    en: '{leg} has reached {p}% of the sales goal. What is still missing stands below.',
    om: "{leg} kaayyoo gurgurtaa keessaa {p}% ga'eera. Hojiin hafe armaan gadi jira.",
    ti: '{leg} ካብ ዕላማ መሸጣ {p}% በጺሑ። ዝተረፈ ስራሕ ኣብ ታሕቲ ኣሎ።',
  },
  fair: {
    am: '{leg} መካከለኛ አፈጻጸም አሳይቷል። ከግብ አንፃር {p}% ደርሷል — ተጨማሪ ጥረት ያስፈልጋል።',
    en: '{leg} has reached {p}% of the sales goal: more effort is needed.',
    om: "{leg} raawwii giddugaleessa agarsiiseera. Kaayyoo keessaa {p}% ga'eera — carraaqqiin dabalataa barbaachisa.",
    ti: '{leg} ማእከላይ ኣፈጻጽማ ኣርእዩ። ካብ ዕላማ {p}% በጺሑ — ተወሳኺ ጻዕሪ የድሊ።',
  },
  low: {
    am: '{leg} ዝቅተኛ አፈጻጸም አሳይቷል። ከግብ አንፃር {p}% ብቻ ደርሷል — አስቸኳይ እርምጃ ያስፈልጋል።',
    en: '{leg} has reached only {p}% of the sales goal: act now.',
    om: "{leg} raawwii gadi aanaa agarsiiseera. Kaayyoo keessaa {p}% qofa ga'eera — tarkaanfii ariifachiisaa barbaachisa.",
    ti: '{leg} ትሑት ኣፈጻጽማ ኣርእዩ። ካብ ዕላማ {p}% ጥራይ በጺሑ — ህጹጽ ስጉምቲ የድሊ።',
  },
};

/**
 * Looks at sales alone, except that isWell, which says that no rule found a weakness, decides
 * between the two sentences from 90% on. The checks run from the most basic lack to the finest
 * difference, and the first that applies wins.
 */
function summaryOf(leg: LegAnalysis, isWell: boolean): Words {
  // Must come before the next check, since a leg without members has nobody rated either and would
  // be described as one of newcomers.
  if (!leg.members) return summaries.nobody;
  if (!leg.rated) return shared.newcomersLater;
  // Without this, percentOf would return 0 for the missing goal and the leg would be told that it
  // is far behind.
  if (!leg.salesGoal) return summaries.noGoal;
  const percent = percentOf(leg.sales, leg.salesGoal);
  // With 95% of the sales goal but 11 of 15 reports, praise for the whole leg would clash with the
  // weakness listed below, so the sentence stays with what was sold.
  if (percent >= 90) return isWell ? summaries.good : summaries.sold;
  return percent >= 60 ? summaries.fair : summaries.low;
}

/**
 * Finished sentences in the language set when analyzeLeg ran; another language needs a new call.
 * Sentences keep the order in which the rules are applied: sales, recruiting, prospects,
 * performance, reports.
 */
export interface LegAdvice {
  summary: string;
  strengths: string[];
  areasToImprove: string[];
  recommendedActions: string[];
}

/** What a leg's figures say, by rules, in the member's language. */
export function analyzeLeg(leg: LegAnalysis, name: string): LegAdvice {
  const advice: LegAdvice = { summary: '', strengths: [], areasToImprove: [], recommendedActions: [] };
  // Applies one table to one figure and adds at most one sentence to the strengths or to the areas
  // to improve, with an action in the second case.
  const judge = (steps: Step[], n: number, goal: number) => {
    const p = percentOf(n, goal);
    // Because percentOf rounds down, 89.9% is 89 here and belongs to the step from 60, not to the
    // one from 90.
    const step = steps.find(({ from }) => p >= from);
    // No goal, no verdict. In a leg of newcomers alone a weakness is passed over, since they still
    // have days to begin, but a strength is told all the same.
    if (!step || !goal || !leg.members || (step.todo && !leg.rated)) return;
    // With 89,900 of 100,000 sold, p is 89 and rest is 11. A result beyond its goal has p at 100
    // and rest at 0, while n keeps the true figure.
    const values = { n: formatThousands(n), goal: formatThousands(goal), p, rest: 100 - p };
    advice[step.todo ? 'areasToImprove' : 'strengths'].push(textOf(step.says, values));
    // Pushed together with the weakness, so up to this point both lists have the same length.
    if (step.todo) advice.recommendedActions.push(textOf(step.todo, values));
  };
  judge(sales, leg.sales, leg.salesGoal);
  judge(recruiting, leg.newIbo, leg.iboGoal);
  judge(prospects, leg.prospects, leg.prospectsGoal);
  // Without any performance nobody has reported, which is the next rule's.
  judge(performance, leg.performance ?? 0, leg.performance ? 100 : 0);
  judge(reports, leg.reports, leg.reportsGoal);
  // Has to stand after the last rule and before the line on missing weaknesses is added: that line
  // would make the list non-empty, and a leg that does well would get the cooler summary.
  advice.summary = textOf(summaryOf(leg, !advice.areasToImprove.length), {
    leg: name,
    n: formatThousands(leg.sales),
    p: percentOf(leg.sales, leg.salesGoal),
  });
  // An empty leg is left without this sentence, for nothing was examined there. A leg of newcomers
  // does get it.
  if (leg.members && !advice.areasToImprove.length) advice.areasToImprove.push(textOf(noWeakness));
  return advice;
}
