import { companyRanks } from '../../common/network/companyRanks';
import { inEach, type Language } from '../../common/words';
import type { Call } from '../core/http';
import { asCall, everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';

/** The app's own ladder. A member moves up when each of the four legs has an IBO of the member's level. */
export const ladder: { emoji: string; name: Record<Language, string> }[] = [
  { emoji: '🌱', name: { am: 'ጀማሪ', en: 'Starter', om: 'Jalqabaa', ti: 'ጀማሪ' } },
  { emoji: '🧱', name: { am: 'ገንቢ', en: 'Builder', om: 'Ijaaraa', ti: 'ሃናጺ' } },
  { emoji: '⭐', name: { am: 'ኮከብ', en: 'Star', om: 'Urjii', ti: 'ኮኾብ' } },
  { emoji: '🦅', name: { am: 'ንስር', en: 'Eagle', om: 'Risaa', ti: 'ንስሪ' } },
  { emoji: '🦁', name: { am: 'አንበሳ', en: 'Lion', om: 'Leenca', ti: 'ኣንበሳ' } },
  { emoji: '👑', name: { am: 'ዘውድ', en: 'Crown', om: 'Gonfoo', ti: 'ዘውዲ' } },
];

export const rankName = (level: number, language: Language): string => ladder[level - 1]?.name[language] ?? '';

/** "🧱 Builder" */
export const rankLabel = (level: number, language: Language): string =>
  `${ladder[level - 1]?.emoji} ${rankName(level, language)}`;

export const companyRank = (code: string | null | undefined) => companyRanks.find((rank) => rank.code === code) ?? null;

const risen = {
  am: '🏆 እንኳን ደስ አለዎት! አሁን {rank} ነዎት።',
  en: '🏆 Congratulations! You are now {rank}.',
  om: '🏆 Baga gammadde! Amma {rank} taateetta.',
  ti: '🏆 እንቋዕ ደስ በለኩም! ሕጂ {rank} ኮይንኩም ኣለኹም።',
};

/** Ranks rise in the database, by themselves; this tells the members. */
export async function tellWhoHasRisen(call: Pick<Call, 'db' | 'later'>): Promise<void> {
  const levels = await call.db.rows(sql`
    with risen as (update members set rank_told = rank_level where rank_told < rank_level returning id, rank_level)
    select rank_level as level, array_agg(id) as members from risen group by rank_level`);
  for (const { level, members } of levels) {
    const rank = inEach((language) => rankLabel(level, language));
    await notify(call, members, { type: 'rank', title: risen, values: { rank }, link_type: 'rank' });
  }
}

everyMinutes(1, 'tell who has risen', (database) => asCall(database, tellWhoHasRisen));
