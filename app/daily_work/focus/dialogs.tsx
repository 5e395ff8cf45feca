import { Button } from '../../core/Button';
import look from '../../core/look.module.css';
import { navigator } from '../../core/navigator';
import css from './DeepWorkScreen.module.css';
import { deepWorkText } from './DeepWorkScreen.texts';
import { focusLog } from './focusLog';

type Key = Parameters<typeof deepWorkText>[0];

/** True when the member wants it. */
const ask = (question: Key, answer: Key, explained?: Key): Promise<true | undefined> =>
  navigator.dialog<true>(deepWorkText(question), (close) => (
    <div class={look.dialog}>
      <h2>{deepWorkText(question)}</h2>
      {explained && <p>{deepWorkText(explained)}</p>}
      <div class={look.answers}>
        <Button onClick={() => close()}>{deepWorkText('cancel')}</Button>
        <Button kind="primary" onClick={() => close(true)}>
          {deepWorkText(answer)}
        </Button>
      </div>
    </div>
  ));

export const askToStopFocus = () => ask('stop_q', 'stop', 'stop_b');
export const askToLeaveFocus = () => ask('exit_q', 'exit');

export const showFocusDone = (minutes: number): Promise<void> =>
  navigator.dialog(deepWorkText('done_t'), (close) => (
    <div class={`${look.dialog} ${css.done}`}>
      <h2>{deepWorkText('done_t')}</h2>
      <p>{deepWorkText('done_b', { minutes, today: focusLog.figures?.minutes ?? minutes })}</p>
      <Button kind="primary" onClick={() => close()}>
        {deepWorkText('ok')}
      </Button>
    </div>
  ));
