import * as shared from '../../common/sharedWords';
import { shareText } from '../platform/sharing';
import { textOf } from './language';
import { showFloatingSnack } from './snack';

const copied = shared.signedCopied;

/** Opens the phone's share sheet. Where there is none, the text is copied, and the member told so. */
export async function share(text: string): Promise<void> {
  if ((await shareText(text)) === 'copied') showFloatingSnack(textOf(copied));
}
