import type { Words } from '../words';

/** What a post of the viral feed can be marked with. */
export const badgeWords = {
  'VIP EVENT': { am: 'VIP ዝግጅት', en: 'VIP EVENT', om: 'SAGANTAA VIP', ti: 'መደብ VIP' },
  RECOGNITION: { am: 'እውቅና', en: 'RECOGNITION', om: 'BEEKAMTII', ti: 'ኣፍልጦ' },
  TRAINING: { am: 'ስልጠና', en: 'TRAINING', om: 'LEENJII', ti: 'ስልጠና' },
  ANNOUNCEMENT: { am: 'ማስታወቂያ', en: 'ANNOUNCEMENT', om: 'BEEKSISA', ti: 'ምልክታ' },
  WINNER: { am: 'አሸናፊ', en: 'WINNER', om: 'INJIFATAA', ti: 'ተዓዋቲ' },
} satisfies Record<string, Words>;
