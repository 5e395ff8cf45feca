import Chat from '~icons/ic/round-chat-bubble';
import Flag from '~icons/ic/round-flag';
import Info from '~icons/ic/round-info';
import Link from '~icons/ic/round-link';
import { formatThousands } from '../../common/money';
import { loadPart } from '../core/loadPart';
import { navigator } from '../core/navigator';
import { observer } from '../core/observer';
import { percentText } from '../network/averages';
import { RankBadgeTile } from '../network/ranks/RankBadgeTile';
import { CountBadge } from '../ui/CountBadge';
import { Figure, Fitted, figureText } from './Figure';
import css from './HeaderCard.module.css';
import type { HomeScreenState } from './HomeScreen.state';
import { buttonNames } from './HomeScreen.texts';
import home from './home.module.css';
import { homeText } from './home.texts';
import { OwnAvatar } from './OwnAvatar';

const explain = async (state: HomeScreenState) =>
  (await loadPart(() => import('./sheets')))?.showPerformanceDialog(state);

export const HeaderCard = observer(({ state }: { state: HomeScreenState }) => {
  const { homeUser: user, stats, networkStats } = state;
  return (
    <section class={css.card}>
      <div class={css.who}>
        <OwnAvatar state={state} onClick={state.uploadHomeAvatar} />
        <div>
          <h2>{user?.full_name || homeText('user')}</h2>
          <p>
            {state.roleLabel} · {user?.email}
          </p>
          <RankBadgeTile onLight />
        </div>
      </div>
      <div class={css.chips}>
        <button type="button" class={css.goals} onClick={() => void navigator.push('growth/GoalsScreen')}>
          <Flag /> {homeText('goals')}
        </button>
        <button type="button" class={css.invite} onClick={() => void state.loadPublicProfileLink()}>
          <Link /> {homeText('invite')}
        </button>
        <button
          type="button"
          class={css.chat}
          aria-label={`${buttonNames('messages')} ${state.messengerUnread || ''}`}
          onClick={() => void navigator.push('messenger/ChatListScreen')}
        >
          <Chat />
          <CountBadge count={state.messengerUnread} green />
        </button>
      </div>
      <div class={`${home.figures} ${css.figures}`}>
        <button type="button" onClick={() => void explain(state)}>
          <Figure of={stats}>{percentText(networkStats.activity)}</Figure>
          <small>
            {homeText('performance')} <Info />
          </small>
        </button>
        <div>
          <Fitted room={84} size={20}>
            {figureText(stats, formatThousands(networkStats.ibo))}
          </Fitted>
          <small>{homeText('totalIbo')}</small>
        </div>
        <button type="button" onClick={() => void navigator.push('prospects/ProspectsScreen')}>
          <Fitted room={84} size={20}>
            {figureText(stats, formatThousands(networkStats.prospect))}
          </Fitted>
          <small>{homeText('teamProspects')}</small>
          {stats.done && <small>{homeText('yours', { n: formatThousands(networkStats.ownProspects) })}</small>}
        </button>
      </div>
    </section>
  );
});
