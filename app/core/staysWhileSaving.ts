import { textOf } from './language';
import type { Saving } from './loading';
import { showFloatingSnack } from './snack';

const words = { am: '⏳ በማስቀመጥ ላይ…', en: '⏳ Saving…', om: "⏳ Olkaa'amaa jira…", ti: '⏳ ይዕቀብ ኣሎ…' };

/** For `beforeBack`: a failure must find what was typed, so nothing is left while the server is asked. */
export function staysWhileSaving({ busy }: Pick<Saving, 'busy'>): boolean {
  if (busy) showFloatingSnack(textOf(words), { seconds: 2 });
  return busy;
}
