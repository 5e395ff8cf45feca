import { useEffect, useState } from 'preact/hooks';
import { appLanguage } from '../../core/language';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { inbox } from '../../notifications/inbox';
import css from './RankBadgeTile.module.css';
import { parseCompanyRank, parseRankLevel, rankLevelColor, rankService } from './rankService';

/** The member's rank, which leads to all about it. It takes no space where it cannot be had. */
export const RankBadgeTile = observer(({ onLight }: { onLight?: boolean }) => {
  const [failed, setFailed] = useState(false);
  const { answer } = rankService;
  // Its name comes in the member's language; a new rank is announced.
  useEffect(() => void rankService.fetchMyRank().catch(() => setFailed(true)), [appLanguage.code, inbox.newest.rank]);
  if (!answer) return failed ? null : <span class={css.tile} />;
  const rank = parseRankLevel(answer.rank);
  const company = parseCompanyRank(answer.company);
  return (
    <button type="button" class={css.tile} onClick={() => void navigator.push('network/MyRankScreen')}>
      <span class={css.pill} style={{ '--c': rankLevelColor(rank.level) }}>
        {rank.emoji} {rank.name}
      </span>
      {company && <span class={onLight ? css.companyOnLight : css.company}>🏢 {company.code}</span>}
    </button>
  );
});
