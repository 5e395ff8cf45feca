import Psychology from '~icons/ic/round-psychology';
import Refresh from '~icons/ic/round-refresh';
import { block } from '../../core/page';
import { Card } from '../../ui/Card';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { Spinner } from '../../ui/Spinner';
import { legText } from './legReport.texts';
import css from './TeamAdvice.module.css';
import { type About, TeamAdviceState } from './TeamAdvice.state';
import type { CallsDue, TeamStats } from './teamRecords';

const Advice = block(TeamAdviceState, ({ state }) => {
  const { loading, advice, isAi } = state;
  return (
    <Card
      icon={<Psychology />}
      title={legText('adviser')}
      end={
        <>
          {loading.done && <span class={look.state}>{isAi ? 'AI' : 'SMART'}</span>}
          <button
            type="button"
            class={look.tool}
            aria-label={legText('new_advice')}
            aria-disabled={loading.busy}
            onClick={() => void state.loadLegAiAdvice(true)}
          >
            {loading.busy ? <Spinner size={20} /> : <Refresh />}
          </button>
        </>
      }
    >
      <Loaded of={loading} retry={() => state.loadLegAiAdvice()}>
        <div class={css.advice} aria-live="polite">
          {advice.split('\n').map((line) => (
            <p key={line}>{line}</p>
          ))}
        </div>
      </Loaded>
    </Card>
  );
});

/**
 * What to do today about all legs, one leg, or one member and the people below. `beside` are the figures and the calls
 * that stand beside it: when they change, the advice is read anew.
 */
export const TeamAdvice = ({ beside, ...about }: About & { beside: [TeamStats, CallsDue] }) => (
  <Advice key={JSON.stringify([beside, about.atHand])} {...about} />
);
