import Box from '~icons/ic/round-check-box-outline-blank';
import Checked from '~icons/ic/round-check-circle';
import PollIcon from '~icons/ic/round-poll';
import Circle from '~icons/ic/round-radio-button-unchecked';
import look from '../../ui/look.module.css';
import type { ContentProps } from './ChatRoomScreen.state';
import { chatText } from './ChatRoomScreen.texts';
import css from './Poll.module.css';

/** A question with its answers; how many chose each is shown to those who have voted. */
export function Poll({ state, message }: ContentProps) {
  const { options = [], multi = false, voters = 0 } = message.poll ?? {};
  const closed = message.poll?.closed || !state.votePollOption;
  const total = options.reduce((sum, { n }) => sum + n, 0);
  const isRevealed = closed || options.some(({ mine }) => mine);
  const Empty = multi ? Box : Circle;
  return (
    <div class={css.poll}>
      <small>
        <PollIcon /> {chatText('poll')}
      </small>
      <b>{message.text}</b>
      {options.map(({ t, n, mine }, index) => {
        const part = isRevealed && total ? Math.round((n * 100) / total) : 0;
        return (
          <button
            key={index}
            type="button"
            aria-pressed={mine}
            disabled={closed}
            onClick={() => void state.votePollOption?.(message, index)}
          >
            {mine ? <Checked /> : <Empty />}
            <span>{t}</span>
            {isRevealed && <span>{part}%</span>}
            <i class={look.meter} style={{ '--v': `${part}%` }} />
          </button>
        );
      })}
      <small>
        🗳 {voters} {chatText('voters')}
      </small>
    </div>
  );
}
