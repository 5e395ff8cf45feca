import type { Words } from '../words';

/** What a covenant still lacks, said by the form and by the server. */
export const covenantWords = {
  fill_goals: {
    am: 'እባክዎ ግቦችን በትክክል ይሙሉ!',
    en: 'Please fill in both goals with whole numbers!',
    om: 'Maaloo kaayyoo lamaan lakkoofsa guutuun guuti!',
    ti: 'በጃኹም ክልቲኡ ዕላማታት ብምሉእ ቁጽሪ ምልኡ!',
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
} satisfies Record<string, Words>;
