import type { Connection } from '../core/database';
import type { Language } from '../core/http';
import { everyDayAt } from '../core/jobs';
import { sql } from '../core/sql';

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

/** The company's own ranks, from the first to the last. A member's is stored by its code. */
export const companyRanks = [
  { id: 1, code: 'CT', name: 'Trainee' },
  { id: 2, code: 'MT', name: 'Member' },
  { id: 3, code: 'TT', name: 'Team' },
  { id: 4, code: 'NTB', name: 'Trainer' },
  { id: 5, code: 'IBB', name: 'Builder' },
  { id: 6, code: 'GEB', name: 'Elite' },
  { id: 7, code: 'CA', name: 'Associate' },
  { id: 8, code: 'AL', name: 'Leader' },
];

/** Moves everybody up who has earned it; nobody ever moves down. */
export async function raiseRanks(db: Connection): Promise<void> {
  for (let step = 1; step < ladder.length; step++) {
    await db.rows(sql`
      update members m set rank_level = ${step + 1}::int, rank_since = now()
      where rank_level = ${step}::int and role <> 'trainee' and (
        select count(distinct place.leg) from members b, unnest(b.upline, b.legs) place (above, leg)
        where b.upline @> array[m.id] and place.above = m.id and place.leg < 5
          and b.role <> 'trainee' and b.status = 'active' and b.rank_level >= ${step}::int) = 4`);
  }
}

everyDayAt('00:10', 'raise ranks', raiseRanks);
