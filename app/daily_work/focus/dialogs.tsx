/*
 * Puts the focus screen's questions and its closing message into dialogs; the state waits for each
 * answer before it goes on.
 */
import { ask } from '../../core/ask';
import { navigator } from '../../core/navigator';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import css from './DeepWorkScreen.module.css';
import { deepWorkText } from './DeepWorkScreen.texts';
import { focusLog } from './focusLog';

type Key = Parameters<typeof deepWorkText>[0];

const question = (title: Key, yes: Key, text?: Key) =>
  ask({
    title: deepWorkText(title),
    text: text && deepWorkText(text),
    no: deepWorkText('cancel'),
    yes: deepWorkText(yes),
    kind: 'primary',
  });

export const askToStopFocus = () => question('stop_q', 'stop', 'stop_b');
export const askToLeaveFocus = () => question('exit_q', 'exit', 'exit_b');

/**
 * The day's total comes from focusLog, with this session's minutes in its place while there are no
 * figures. The caller removes the notification only after this promise settles.
 */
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
