import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import * as shared from '../../common/sharedWords';
import { textOf } from '../core/language';
import { moving } from '../core/moving';
import { observer } from '../core/observer';
import css from './PauseButton.module.css';

/** Stops all cards that change by themselves, and lets them go on. */
export const PauseButton = observer(() => (
  <button
    type="button"
    class={css.pause}
    aria-label={textOf(moving.on ? shared.pause : shared.continue)}
    onClick={() => (moving.on = !moving.on)}
  >
    {moving.on ? <Pause /> : <Play />}
  </button>
));
