import { pickPicture } from '../platform/pictures';
import { say } from './language';
import { showFloatingSnack } from './snack';

const unreadable = {
  am: '⚠️ ይህን ፎቶ መክፈት አልተቻለም። ሌላ ይምረጡ።',
  en: '⚠️ This picture cannot be opened. Choose another one.',
  om: "⚠️ Suuraa kana banuun hin danda'amne. Kan biraa filadhu.",
  ti: '⚠️ ነዚ ስእሊ ምኽፋት ኣይተኻእለን። ካልእ ምረጹ።',
};

/** Lets the member choose one picture, scaled down; nothing when none is chosen, or when it cannot be read. */
export async function choosePicture(limits: Parameters<typeof pickPicture>[0]): Promise<File | undefined> {
  try {
    return await pickPicture(limits);
  } catch {
    showFloatingSnack(say(unreadable));
    return undefined;
  }
}
