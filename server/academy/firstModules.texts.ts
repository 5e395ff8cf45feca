import type { FirstModule } from './firstModules';

/** What members read, hear and see in the trainings that come with the app. */
export const firstModules: FirstModule[] = [
  {
    code: 'first-steps',
    icon: '🌱',
    color: '#10B981',
    texts: {
      am: { title: 'የመጀመሪያ እርምጃዎች', subtitle: 'ከአፑ ጋር ይተዋወቁ', description: 'በመጀመሪያው ቀን የሚጠቅሙ ትምህርቶች።' },
      en: { title: 'First steps', subtitle: 'Get to know the app', description: 'Lessons for your first day.' },
      om: { title: 'Tarkaanfii jalqabaa', subtitle: 'Appicha baradhu', description: 'Barnoota guyyaa jalqabaaf.' },
      ti: { title: 'ፈለማ ስጉምትታት', subtitle: 'ምስቲ ኣፕ ተላለዩ', description: 'ንቀዳማይ መዓልቲ ዝጠቅሙ ትምህርትታት።' },
    },
    lessons: [
      {
        skip: true,
        texts: {
          am: {
            title: 'መነሻ ገፁ',
            description: 'ሁሉም ነገር ከየት ይጀምራል',
            duration: '2 MIN',
            content: '🏠 መነሻ ገፁ የዛሬ ስራዎን ያሳያል።\n• በየቀኑ ጠዋት ይክፈቱት።',
          },
          en: {
            title: 'The home page',
            description: 'Where everything begins',
            duration: '2 MIN',
            content: '🏠 The home page shows your work for today.\n• Open it every morning.',
          },
          om: {
            title: 'Fuula jalqabaa',
            description: 'Wanti hundi eessaa jalqaba',
            duration: '2 MIN',
            content: "🏠 Fuulli jalqabaa hojii kee kan har'aa agarsiisa.\n• Ganama ganama bani.",
          },
          ti: {
            title: 'መበገሲ ገጽ',
            description: 'ኩሉ ካበይ ይጅምር',
            duration: '2 MIN',
            content: '🏠 መበገሲ ገጽ ናይ ሎሚ ስራሕኩም የርኢ።\n• ንግሆ ንግሆ ክፈትዎ።',
          },
        },
      },
      {
        texts: {
          am: {
            title: 'የመጀመሪያ ሰዎችዎ',
            description: 'የሚያውቋቸውን ሰዎች ይመዝግቡ',
            duration: '2 MIN',
            content: '👥 አስር የሚያውቋቸውን ሰዎች ይመዝግቡ።',
          },
          en: {
            title: 'Your first prospects',
            description: 'Write down the people you know',
            duration: '2 MIN',
            content: '👥 Write down ten people you know.',
          },
          om: {
            title: 'Namoota kee jalqabaa',
            description: 'Namoota beektu galmeessi',
            duration: '2 MIN',
            content: '👥 Namoota beektu kudhan galmeessi.',
          },
          ti: {
            title: 'ናይ መጀመርታ ሰባትኩም',
            description: 'እትፈልጥዎም ሰባት መዝግቡ',
            duration: '2 MIN',
            content: '👥 ዓሰርተ እትፈልጥዎም ሰባት መዝግቡ።',
          },
        },
      },
    ],
  },
  {
    code: 'every-day',
    icon: '📅',
    color: '#3B82F6',
    daily: true,
    after: 'first-steps',
    texts: {
      am: { title: 'በየቀኑ አንድ እርምጃ', subtitle: 'ልማድ ይገንቡ', description: 'በቀን አንድ አጭር ትምህርት።' },
      en: { title: 'A step every day', subtitle: 'Build the habit', description: 'One short lesson a day.' },
      om: {
        title: 'Guyyaatti tarkaanfii tokko',
        subtitle: 'Amala ijaari',
        description: 'Guyyaatti barnoota gabaabaa tokko.',
      },
      ti: { title: 'መዓልቲ መዓልቲ ሓደ ስጉምቲ', subtitle: 'ልምዲ ህነጹ', description: 'ኣብ መዓልቲ ሓደ ሓጺር ትምህርቲ።' },
    },
    lessons: [1, 2].map((day) => ({
      texts: {
        am: { title: `ቀን ${day} — የቀኑ ሪፖርት`, description: '', duration: '1 MIN', content: '📝 የዛሬውን ሪፖርት ይላኩ።' },
        en: {
          title: `Day ${day} — Your daily report`,
          description: '',
          duration: '1 MIN',
          content: '📝 Send your report for today.',
        },
        om: {
          title: `Guyyaa ${day} — Gabaasa guyyaa`,
          description: '',
          duration: '1 MIN',
          content: "📝 Gabaasa kee kan har'aa ergi.",
        },
        ti: { title: `መዓልቲ ${day} — ጸብጻብ መዓልቲ`, description: '', duration: '1 MIN', content: '📝 ናይ ሎሚ ጸብጻብኩም ስደዱ።' },
      },
    })),
  },
];
