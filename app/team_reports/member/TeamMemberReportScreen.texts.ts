/*
 * Holds the words of the member's report in four languages, behind the lookup that textTable
 * builds. Labels that other screens use too are taken from shared; the remaining ones belong to
 * this report, and {n} in appointmentList is filled by the caller.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Some keys are put together or passed on by the screen, so a search for their name won't find
 * each use. The tabs take theirs from memberTabs, the pills of the reports build range1 to
 * range365 from reportRanges, and the personal rows look up handle to joined by the names of their
 * own fields. A new tab, range or row needs its key here. Where a shared text is spread, am
 * follows it so that this wording wins.
 */
export const memberReportText = textTable({
  summary: shared.summary,
  team: shared.team,
  reports: { am: 'ሪፖርቶች', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርታት' },
  prospects: shared.prospects,

  own: { am: 'የራሱ', en: 'Own', om: 'Kan ofii', ti: 'ናይ ባዕሉ' },
  below: { am: 'የቡድኑ', en: 'Of the team', om: 'Kan garee', ti: 'ናይ ጉጅለ' },
  streak: { am: 'ቀን ተከታታይ', en: 'day streak', om: 'guyyaa walitti aanaa', ti: 'ተኸታታሊ መዓልቲ' },

  performanceTitle: { am: '📊 አፈጻጸም', en: '📊 Performance', om: '📊 Raawwii', ti: '📊 ኣፈጻጽማ' },
  last30: { am: 'ያለፉት 30 ቀናት', en: 'last 30 days', om: 'guyyoota 30 darban', ti: 'ዝሓለፉ 30 መዓልታት' },
  performance: shared.performance,
  sales: shared.salesInBirr,
  activityTitle: {
    am: '📞 የፕሮስፔክት እንቅስቃሴ',
    en: '📞 Prospect activity',
    om: '📞 Sochii prospectootaa',
    ti: '📞 ምንቅስቓስ ፕሮስፔክት',
  },
  called: { am: 'የተደወሉ ፕሮስፔክቶች', en: 'Prospects called', om: 'Prospectoota bilbilaman', ti: 'ዝተደወሉ ፕሮስፔክታት' },
  appointments: { am: 'ቀጠሮ', en: 'Appointments', om: 'Beellama', ti: 'ቆጸራ' },
  tasks: { am: 'ተግባሮች', en: 'Open tasks', om: 'Hojii hafe', ti: 'ዝተረፈ ዕማም' },

  appointmentList: {
    am: '📅 የቀጠሮ ዝርዝር ({n})',
    en: '📅 Appointments ({n})',
    om: '📅 Tarree beellamaa ({n})',
    ti: '📅 ዝርዝር ቆጸራ ({n})',
  },
  overdue: { am: 'ያለፈበት', en: 'Overdue', om: 'Yeroon darbeera', ti: 'ግዜኡ ሓሊፉ' },
  booked: { am: 'የተያዘ', en: 'Booked', om: 'Qabameera', ti: 'ዝተታሕዘ' },

  personal: { am: '👤 የግል መረጃ', en: '👤 Personal information', om: '👤 Odeeffannoo dhuunfaa', ti: '👤 ውልቃዊ ሓበሬታ' },
  handle: shared.username,
  rank: { ...shared.rank, am: 'ማዕረግ' },
  phone: shared.phone,
  email: shared.email,
  city: shared.city,
  country: shared.country,
  inviter: shared.inviter,
  joined: { am: 'የተቀላቀሉበት', en: 'Joined', om: 'Guyyaa itti makame', ti: 'ዝተጸንበሩሉ' },

  wholeTeam: { ...shared.wholeTeam, am: '👥 አጠቃላይ ቡድን' },
  direct: { am: 'ቀጥተኛ አባላት', en: 'Direct members', om: 'Miseensota kallattii', ti: 'ቀጥታዊ ኣባላት' },
  ibos: shared.ibos,
  trainees: shared.trainees,
  noTeam: {
    am: 'ከስሩ ገና አባል የለም',
    en: 'Nobody in this team yet',
    om: 'Ammallee miseensi isa jala hin jiru',
    ti: 'ኣብ ትሕቲኦም ገና ኣባል የለን',
  },

  range1: shared.today,
  range7: shared.sevenDays,
  range30: shared.month,
  range365: { ...shared.year, am: 'ዓመት' },
  noReports: { ...shared.noReports, am: 'ምንም ሪፖርት የለም' },
});
