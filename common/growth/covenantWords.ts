import type { Words } from '../words';

/** What a covenant still lacks, said by the form and by the server. */
export const covenantWords = {
  fill_goals: {
    am: 'እባክዎ ግቦችን በትክክል ይሙሉ!',
    en: 'Please fill in both goals with numbers!',
    om: 'Maaloo kaayyoo lamaan lakkoofsaan guuti!',
    ti: 'በጃኹም ክልቲኡ ዕላማታት ብቁጽሪ ምልኡ!',
  },
  fill_activities: {
    am: 'እባክዎን ሁሉንም ሰባቱን (7) ተግባራት ይሙሉ!',
    en: 'Please fill in all seven activities!',
    om: 'Maaloo hojiiwwan torban hunda guuti!',
    ti: 'በጃኹም ንኹሎም ሸውዓተ ዕማማት ምልኡ!',
  },
  fill_name: {
    am: 'እባክዎ ሙሉ ስምዎን ያስገቡ',
    en: 'Please enter your full name',
    om: 'Maaloo maqaa kee guutuu galchi',
    ti: 'በጃኹም ምሉእ ስምኩም ኣእትዉ',
  },
  tick_agreement: {
    am: 'እባክዎ የስምምነት ሳጥኑን ይጫኑ',
    en: 'Please tick that you agree',
    om: 'Maaloo saanduqa waliigaltee tuqi',
    ti: 'በጃኹም ነቲ ናይ ስምምዕ ሳጹን ጠውቑ',
  },
  day_hours: {
    am: 'አንድ ቀን 24 ሰዓት ብቻ ነው። ሰዓቶቹን ያስተካክሉ።',
    en: 'A day has only 24 hours. Please correct the hours.',
    om: "Guyyaan tokko sa'aatii 24 qofa. Sa'aatiiwwan sirreessi.",
    ti: 'ሓንቲ መዓልቲ 24 ሰዓት ጥራይ እያ። ነቶም ሰዓታት ኣዐርዩ።',
  },
} satisfies Record<string, Words>;
