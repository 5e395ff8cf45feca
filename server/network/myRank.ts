import { get } from '../core/http';
import { sql } from '../core/sql';
import { companyRanks, ladder, rankName } from './ranks';

/** Where the caller stands on the app's own ladder and on the company's. */
get('/v1/rank/me.php', async ({ db, me, language }) => {
  const own = await db.row(sql`select rank_level as level, company_rank from members where id = ${me.id}`);
  return {
    success: true,
    rank: { level: own?.level, emoji: ladder[own?.level - 1]?.emoji, name: rankName(own?.level, language) },
    company: companyRanks.find((rank) => rank.code === own?.company_rank) ?? null,
  };
});
