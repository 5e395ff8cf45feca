import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';
import { daysSince } from '../../core/today';
import type { TeamMember } from './members';

export const membersText = textTable({
  title: { am: 'የኔትወርክ ዛፍ', en: 'Network tree', om: 'Muka network', ti: 'ገረብ ኔትወርክ' },
  sub: {
    am: 'ቡድንዎና አፈጻጸሙ',
    en: 'Your team and how it does',
    om: 'Garee kee fi raawwii isaa',
    ti: 'ጉጅለኹምን ኣፈጻጽማኡን',
  },
  ibos: shared.ibos,
  trainees: shared.traineesInTile,
  leaders: shared.leaders,
  call: shared.callToday,
  sales: { am: 'ጠቅላላ ሽያጭ', en: 'Total sales', om: 'Gurgurtaa waliigalaa', ti: 'ድምር መሸጣ' },
  all: shared.all,
  search: shared.searchMembers,
  none: {
    am: 'ለ«{q}» ምንም አልተገኘም።',
    en: 'Nothing found for “{q}”.',
    om: '“{q}” jedhuuf homtuu hin argamne.',
    ti: 'ን«{q}» ዋላ ሓንቲ ኣይተረኽበን።',
  },
  none_here: {
    am: 'እዚህ ገና አባል የለም',
    en: 'No members here yet',
    om: 'Ammallee miseensi as hin jiru',
    ti: 'ኣብዚ ገና ኣባል የለን',
  },
  none_to_call: {
    am: '✓ ሁሉም በስራ ላይ ናቸው',
    en: '✓ Everybody is at work',
    om: '✓ Hundi hojii irra jiru',
    ti: '✓ ኩሎም ኣብ ስራሕ ኣለዉ',
  },
  none_yet: {
    am: 'ገና ቡድን የለዎትም። የመጀመሪያውን ሰው ይጋብዙ።',
    en: 'You have no team yet. Invite the first person.',
    om: 'Ammallee garee hin qabdu. Nama jalqabaa affeeri.',
    ti: 'ገና ጉጅለ የብልኩምን። ነቲ ቀዳማይ ሰብ ዓድሙ።',
  },
  no_name: shared.noName,

  pending: shared.waiting,
  inactive: shared.inactive,

  silent: {
    am: '⚠️ ለ{n} ቀን ሪፖርት አልላኩም',
    en: '⚠️ No report for {n} day{s}',
    om: '⚠️ Guyyaa {n} gabaasa hin ergine',
    ti: '⚠️ ን{n} መዓልቲ ሪፖርት ኣይሰደዱን',
  },
  never: {
    am: '⚠️ ገና ሪፖርት ልከው አያውቁም',
    en: '⚠️ Has never sent a report',
    om: '⚠️ Ammallee gabaasa ergee hin beeku',
    ti: '⚠️ ገና ሪፖርት ሰዲዶም ኣይፈልጡን',
  },
  idle: {
    am: '⚠️ በዚህ ሳምንት ምንም አልሰሩም',
    en: '⚠️ Nothing done this week',
    om: '⚠️ Torban kana homaa hin hojjenne',
    ti: '⚠️ እዚ ሰሙን ዋላ ሓንቲ ኣይሰርሑን',
  },
  new: { am: 'አዲስ አባል', en: 'New member', om: 'Miseensa haaraa', ti: 'ሓድሽ ኣባል' },
  today: { am: '✓ ዛሬ ሪፖርት ልከዋል', en: '✓ Reported today', om: "✓ Har'a gabaasa erganiiru", ti: '✓ ሎሚ ሪፖርት ሰዲዶም' },
  yesterday: {
    am: 'ትናንት ሪፖርት ልከዋል',
    en: 'Reported yesterday',
    om: 'Kaleessa gabaasa erganiiru',
    ti: 'ትማሊ ሪፖርት ሰዲዶም',
  },
  days_ago: {
    am: 'ከ{n} ቀን በፊት ሪፖርት ልከዋል',
    en: 'Reported {n} day{s} ago',
    om: 'Guyyaa {n} dura gabaasa erganiiru',
    ti: 'ቅድሚ {n} መዓልቲ ሪፖርት ሰዲዶም',
  },

  n_ibos: shared.countedIbos,
  n_trainees: { am: '{n} ሰልጣኝ', en: '{n} trainee{s}', om: 'Leenjifamaa {n}', ti: '{n} ተመሃራይ' },
  n_prospects: shared.countedProspects,
  n_reports: shared.countedReports,
});

/** What there is to know of somebody's reports, and above all whether a call is due. */
export function reportingText({
  last_report,
  call_for,
  status,
}: Pick<TeamMember, 'last_report' | 'call_for' | 'status'>): string {
  const days = daysSince(last_report);
  if (call_for === 'work') return membersText('idle');
  if (call_for) return days === undefined ? membersText('never') : membersText('silent', { n: days });
  if (days === undefined) return status === 'active' ? membersText('new') : '';
  return days < 2 ? membersText(days ? 'yesterday' : 'today') : membersText('days_ago', { n: days });
}
