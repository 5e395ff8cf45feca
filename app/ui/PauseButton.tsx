/*
 * Flips one shared flag, `moving.on`, and takes its own icon and label from that flag, keeping no
 * state of its own.
 */
import Pause from '~icons/ic/round-pause';
import Play from '~icons/ic/round-play-arrow';
import { textOf } from '../core/language';
import { moving } from '../core/moving';
import { observer } from '../core/observer';
import css from './PauseButton.module.css';

/**
 * They name what a tap will do: `stop` is the label while `moving.on` is true, `move` while it is
 * false.
 */
const words = {
  stop: {
    am: 'ተንቀሳቃሽ ካርዶችን አቁም',
    en: 'Stop the moving cards',
    om: "Kaardota socho'an dhaabi",
    ti: 'ዝንቀሳቐሳ ካርድታት ደው ኣብል',
  },
  move: { am: 'ካርዶቹን አንቀሳቅስ', en: 'Let the cards move', om: 'Kaardota sochoosi', ti: 'ነተን ካርድታት ኣንቀሳቕስ' },
};

/** Stops all cards that change by themselves, and lets them go on. */
export const PauseButton = observer(() => (
  <button
    type="button"
    class={css.pause}
    aria-label={textOf(moving.on ? words.stop : words.move)}
    onClick={() => (moving.on = !moving.on)}
  >
    {moving.on ? <Pause /> : <Play />}
  </button>
));
