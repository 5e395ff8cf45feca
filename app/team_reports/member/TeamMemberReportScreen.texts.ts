import { textTable } from '../../core/language';

export const memberReportText = textTable({
  summary: { am: 'ማጠቃለያ', en: 'Summary', om: 'Cuunfaa', ti: 'ጽማቝ' },
  team: { am: 'ቡድን', en: 'Team', om: 'Garee', ti: 'ጉጅለ' },
  reports: { am: 'ሪፖርቶች', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርታት' },
  prospects: { am: 'ፕሮስፔክቶች', en: 'Prospects', om: 'Prospectoota', ti: 'ፕሮስፔክታት' },

  own: { am: 'የራሱ', en: 'Own', om: 'Kan ofii', ti: 'ናይ ባዕሉ' },
  below: { am: 'የቡድኑ', en: 'Of the team', om: 'Kan garee', ti: 'ናይ ጉጅለ' },
  streak: { am: 'ቀን ተከታታይ', en: 'day streak', om: 'guyyaa walitti aanaa', ti: 'ተኸታታሊ መዓልቲ' },

  performanceTitle: { am: '📊 አፈጻጸም', en: '📊 Performance', om: '📊 Raawwii', ti: '📊 ኣፈጻጽማ' },
  last30: { am: 'ያለፉት 30 ቀናት', en: 'last 30 days', om: 'guyyoota 30 darban', ti: 'ዝሓለፉ 30 መዓልታት' },
  performance: { am: 'አፈጻጸም', en: 'Performance', om: 'Raawwii', ti: 'ኣፈጻጽማ' },
  sales: { am: 'ሽያጭ (ብር)', en: 'Sales (ETB)', om: 'Gurgurtaa (Qr.)', ti: 'መሸጣ (ብር)' },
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
  handle: { am: 'የተጠቃሚ ስም', en: 'Username', om: 'Maqaa fayyadamaa', ti: 'ስም ተጠቃሚ' },
  rank: { am: 'ማዕረግ', en: 'Rank', om: 'Sadarkaa', ti: 'ደረጃ' },
  phone: { am: 'ስልክ', en: 'Phone', om: 'Bilbila', ti: 'ስልኪ' },
  email: { am: 'ኢሜይል', en: 'Email', om: 'Imeeyilii', ti: 'ኢመይል' },
  city: { am: 'ከተማ', en: 'City', om: 'Magaalaa', ti: 'ከተማ' },
  country: { am: 'ሀገር', en: 'Country', om: 'Biyya', ti: 'ሃገር' },
  inviter: { am: 'ጋባዥ', en: 'Inviter', om: 'Affeeraa', ti: 'ዓዳሚ' },
  joined: { am: 'የተቀላቀሉበት', en: 'Joined', om: 'Guyyaa itti makame', ti: 'ዝተጸንበሩሉ' },

  wholeTeam: { am: '👥 አጠቃላይ ቡድን', en: '👥 Whole team', om: '👥 Garee waliigalaa', ti: '👥 ሓፈሻዊ ጉጅለ' },
  direct: { am: 'ቀጥተኛ አባላት', en: 'Direct members', om: 'Miseensota kallattii', ti: 'ቀጥታዊ ኣባላት' },
  ibos: { am: 'IBOዎች', en: 'IBOs', om: "IBO'wwan", ti: 'IBOታት' },
  trainees: { am: 'ሰልጣኞች', en: 'Trainees', om: 'Leenjifamtoota', ti: 'ተመሃሮ' },
  noTeam: {
    am: 'ከስሩ ገና አባል የለም',
    en: 'Nobody in this team yet',
    om: 'Ammallee miseensi isa jala hin jiru',
    ti: 'ኣብ ትሕቲኦም ገና ኣባል የለን',
  },

  range1: { am: 'ዛሬ', en: 'Today', om: "Har'a", ti: 'ሎሚ' },
  range7: { am: '7 ቀን', en: '7 days', om: 'Guyyaa 7', ti: '7 መዓልቲ' },
  range30: { am: 'ወር', en: 'Month', om: "Ji'a", ti: 'ወርሒ' },
  range365: { am: 'አመት', en: 'Year', om: 'Waggaa', ti: 'ዓመት' },
  noReports: { am: 'ምንም ሪፖርት የለም', en: 'No reports', om: 'Gabaasni hin jiru', ti: 'ዋላ ሓደ ሪፖርት የለን' },
});
