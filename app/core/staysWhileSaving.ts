import { textOf } from './language';
import type { Saving } from './loading';
import { showFloatingSnack } from './snack';

const words = { am: '⏳ በማስቀመጥ ላይ…', en: '⏳ Saving…', om: "⏳ Olkaa'amaa jira…", ti: '⏳ ይዕቀብ ኣሎ…' };

/** For `beforeBack`: no page closes while it is saving, so that its text is still there if that fails. */
export function staysWhileSaving({ busy }: Pick<Saving, 'busy'>): boolean {
  if (busy) showFloatingSnack(textOf(words), { seconds: 2 });
  return busy;
}
