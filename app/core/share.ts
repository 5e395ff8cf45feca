import { shareText } from '../platform/sharing';
import { textOf } from './language';
import { showFloatingSnack } from './snack';

const copied = { am: '✓ ተቀድቷል', en: '✓ Copied', om: '✓ Garagalfameera', ti: '✓ ተቐዲሑ' };

/** Opens the phone's share sheet. Where there is none, the text is copied, and the member told so. */
export async function share(text: string): Promise<void> {
  if ((await shareText(text)) === 'copied') showFloatingSnack(textOf(copied));
}
