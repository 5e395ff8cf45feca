/*
 * Chooses the advice that suits a leg's figures. Each rule pairs a condition with a type, a title
 * and a text in four languages, and `ruleFor` picks from them. The result carries the figures and
 * the leg's name along as values for the places in braces, so a text may only name a figure that
 * is among them.
 */
import * as shared from '../../../common/sharedWords';
import { type Advice, type AdviceRule, ruleFor } from '../AdviceCard';

/** What the advice about the hub, which counts as a leg, goes by; all of it stands beside it. */
export interface LegFigures {
  /**
   * At 0 the leg counts as empty, whatever the other figures say.
   */
  members: number;
  /** Of the chosen period. */
  reports: number;
  /** Below 0 while there are only newcomers. */
  performance: number;
  /**
   * Matters only from 60 up to below 80, where it decides between praise and a call to turn
   * prospects into sales.
   */
  prospects: number;
}

const good = { am: 'ጥሩ አፈጻጸም', en: 'Good performance', om: 'Raawwii gaarii', ti: 'ጽቡቕ ኣፈጻጽማ' };
/**
 * Shared by two rules, for 80 and more and for 60 and more without prospects; a change here shows
 * in both.
 */
const celebrate = {
  am: '{leg} በ{performance}% አፈጻጸም ላይ ነው። {reports} ሪፖርት ገብቷል። ቡድኑን ያመስግኑ!',
  en: '{leg} is at {performance}% performance. Reports: {reports}. Celebrate the team!',
  om: '{leg} raawwii {performance}% irra jira. Gabaasa {reports} ergameera. Garee kee baga gammaddan jedhi!',
  ti: '{leg} ኣብ {performance}% ኣፈጻጽማ ኣሎ። {reports} ሪፖርት ተሰዲዱ። ነታ ጉጅለ ኣመስግንዋ!',
};

/**
 * The conditions overlap, so their order carries meaning: a performance of 85 also meets those for
 * 60 and 40. Special cases stand first, then the bands from high to low.
 */
const rules: AdviceRule<LegFigures>[] = [
  {
    when: ({ members }) => !members,
    type: 'warning',
    title: { am: 'ሌጉ ባዶ ነው', en: 'The leg is empty', om: 'Leg kun duwwaadha', ti: 'እዚ ሌግ ባዶ እዩ' },
    advice: {
      am: '{leg} ውስጥ አባል የለም። አዲስ ፕሮስፔክቶችን በመጋበዝ ግንባታውን ይጀምሩ።',
      en: 'Nobody is in {leg} yet. Invite new prospects and start building.',
      om: '{leg} keessa miseensi hin jiru. Prospectoota haaraa affeeruun ijaarsa jalqabi.',
      ti: 'ኣብ {leg} ኣባል የለን። ሓደስቲ ፕሮስፔክታት ብምዕዳም ምህናጽ ጀምሩ።',
    },
  },
  {
    // The state passes -1 when there is no average. Further down such a leg would fit none of the
    // bands and end as critical, with "-1%" in its text.
    when: ({ performance }) => performance < 0,
    type: 'info',
    title: { am: 'አዲስ ጅምር', en: 'A fresh start', om: 'Jalqabbii haaraa', ti: 'ሓድሽ ጅማሮ' },
    advice: {
      am: '{leg} ውስጥ ያሉት ሁሉም አዲስ ናቸው። የመጀመሪያ ሪፖርታቸውን ሲልኩ ያግዟቸው።',
      en: 'Everybody in {leg} is new. Help them send their first report.',
      om: '{leg} keessa kan jiran hundi haaraadha. Gabaasa isaanii jalqabaa akka ergan gargaari.',
      ti: 'ኣብ {leg} ዘለዉ ኩሎም ሓደስቲ እዮም። ነቲ ቀዳማይ ሪፖርቶም ክሰዱ ሓግዝዎም።',
    },
  },
  {
    // Stands before the bands so that a leg without reports is told so even at a good average: 12
    // members, 0 reports and 70% give this warning, not praise.
    when: ({ reports }) => !reports,
    type: 'warning',
    title: shared.noReports,
    advice: {
      am: '{members} አባል አለ ግን ሪፖርት አልገባም። የዕለት ሪፖርትን እንዲያስገቡ ያበረታቱ።',
      en: 'Members: {members}, and no report from any. Encourage them to send the daily report.',
      om: 'Miseensonni {members} jiru, garuu gabaasa hin ergine. Gabaasa guyyaa akka ergan jajjabeessi.',
      ti: '{members} ኣባል ኣሎ፣ ግን ሪፖርት ኣይሰደዱን። ዕለታዊ ሪፖርት ክሰዱ ኣተባብዕዎም።',
    },
  },
  {
    when: ({ performance }) => performance >= 80,
    type: 'excellent',
    title: {
      am: 'ምርጥ አፈጻጸም! 🌟',
      en: 'Excellent performance! 🌟',
      om: 'Raawwii olaanaa! 🌟',
      ti: 'ብሉጽ ኣፈጻጽማ! 🌟',
    },
    advice: celebrate,
  },
  {
    // Most trainees have none.
    when: ({ performance, prospects }) => performance >= 60 && !prospects,
    type: 'good',
    title: good,
    advice: celebrate,
  },
  {
    // The same band as the rule before it, for legs that do have prospects: 72% with 4 prospects
    // comes here, 72% with none is celebrated.
    when: ({ performance }) => performance >= 60,
    type: 'good',
    title: good,
    advice: {
      am: '{leg} በ{performance}% ላይ ነው። {prospects} ፕሮስፔክት አለ — ወደ ሽያጭ ለመቀየር ይስሩ።',
      en: '{leg} is at {performance}%. Prospects: {prospects}. Work on turning them into sales.',
      om: '{leg} {performance}% irra jira. Prospect {prospects} jiru — gara gurgurtaatti jijjiiruuf hojjedhu.',
      ti: '{leg} ኣብ {performance}% ኣሎ። {prospects} ፕሮስፔክት ኣለዉ — ናብ መሸጣ ንምቕያር ስርሑ።',
    },
  },
  {
    // In effect from 40 up to below 60, as higher values fit an earlier rule.
    when: ({ performance }) => performance >= 40,
    type: 'warning',
    title: { am: 'መካከለኛ አፈጻጸም', en: 'Medium performance', om: 'Raawwii giddugaleessa', ti: 'ማእከላይ ኣፈጻጽማ' },
    advice: {
      am: '{leg} በ{performance}% ላይ ነው። {reports} ሪፖርት ብቻ — አባላቱን ያነቃቁ።',
      en: '{leg} is at {performance}%, reports: {reports}. Get the members moving.',
      om: '{leg} {performance}% irra jira. Gabaasa {reports} qofa — miseensota kakaasi.',
      ti: '{leg} ኣብ {performance}% ኣሎ። {reports} ሪፖርት ጥራይ — ነቶም ኣባላት ኣበራብሩ።',
    },
  },
  {
    // Fits whatever is left, a performance from 0 to below 40, and makes sure that some rule holds
    // for all figures.
    when: () => true,
    type: 'critical',
    title: { am: 'ትኩረት ይፈልጋል 🚨', en: 'Needs attention 🚨', om: 'Xiyyeeffannoo barbaada 🚨', ti: 'ኣቓልቦ የድልዮ 🚨' },
    advice: {
      am: '{leg} በ{performance}% ብቻ ነው። {members} አባል አለ ግን {reports} ሪፖርት ብቻ። ወዲያውኑ እርምጃ ይውሰዱ።',
      en: '{leg} is only at {performance}%. Members: {members}, reports: {reports}. Act now.',
      om: '{leg} {performance}% qofa irra jira. Miseensonni {members} jiru, garuu gabaasa {reports} qofa. Ammuma tarkaanfii fudhadhu.',
      ti: '{leg} ኣብ {performance}% ጥራይ ኣሎ። {members} ኣባል ኣሎ፣ ግን {reports} ሪፖርት ጥራይ። ብኡንብኡ ስጉምቲ ውሰዱ።',
    },
  },
];

/**
 * `leg` is the name to be shown, not a number; it fills `{leg}` in the texts. A performance that
 * isn't known must come as a number below 0.
 */
export function legAdviceRule(leg: string, figures: LegFigures): Advice {
  const { type, title, advice } = ruleFor(rules, figures);
  return { type, title, advice, values: { ...figures, leg } };
}
