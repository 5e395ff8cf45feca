import { apiClient } from './api';
import { textOf } from './language';
import type { Saving } from './loading';
import { showFloatingSnack, snack } from './snack';

const words = { am: '⏳ በማስቀመጥ ላይ…', en: '⏳ Saving…', om: "⏳ Olkaa'amaa jira…", ti: '⏳ ይዕቀብ ኣሎ…' };
const stillWaits = {
  am: '⏳ ገና አልተቀመጠም። ለማቆም እንደገና ወደ ኋላ ይመለሱ።',
  en: '⏳ Not saved yet. Go back again to stop.',
  om: "⏳ Ammallee hin olkaa'amne. Dhaabuuf irra deebi'ii duubatti deebi'i.",
  ti: '⏳ ገና ኣይተዓቀበን። ንምቁራጽ መሊስኩም ንድሕሪት ተመለሱ።',
};

/**
 * For `beforeBack`: no page closes while it is saving, so that its text is still there if that fails. What takes long can
 * be stopped by going back twice; then the page is free.
 */
export function staysWhileSaving({ busy }: Pick<Saving, 'busy'>): boolean {
  if (!busy) return false;
  const save = apiClient.saves.at(-1);
  const isLong = save && Date.now() - save.since > 4000;
  if (isLong && snack.message === textOf(stillWaits)) {
    save.stop();
    snack.hide();
  } else showFloatingSnack(textOf(isLong ? stillWaits : words), { seconds: isLong ? 4 : 2 });
  return true;
}
