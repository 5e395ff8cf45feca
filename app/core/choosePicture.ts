import { pickFiles, pickPicture, scalePicture } from '../platform/pictures';
import { textOf } from './language';
import { showFloatingSnack, snack } from './snack';

const unreadable = {
  am: '⚠️ ይህን ፎቶ መክፈት አልተቻለም። ሌላ ይምረጡ።',
  en: '⚠️ This picture cannot be opened. Choose another one.',
  om: "⚠️ Suuraa kana banuun hin danda'amne. Kan biraa filadhu.",
  ti: '⚠️ ነዚ ስእሊ ምኽፋት ኣይተኻእለን። ካልእ ምረጹ።',
};

const preparing = {
  am: '⏳ ፎቶው እየተዘጋጀ ነው…',
  en: '⏳ Preparing the picture…',
  om: "⏳ Suurichi qophaa'aa jira…",
  ti: '⏳ እቲ ስእሊ ይዳሎ ኣሎ…',
};

/** Fills any phone's screen, and a page that was photographed can be read. */
export const forReading = { width: 1600, height: 1600, quality: 75 };

/** Lets the member choose one picture, scaled down; nothing when none is chosen, or when it cannot be read. */
export async function choosePicture(limits: Parameters<typeof pickPicture>[0]): Promise<File | undefined> {
  // For callers that show nothing themselves: a large one takes a slow phone seconds.
  const said = textOf(preparing);
  const chosen = () => showFloatingSnack(said, { seconds: 60 });
  try {
    const picture = await pickPicture({ chosen, ...limits });
    if (snack.message === said) snack.hide();
    return picture;
  } catch {
    showFloatingSnack(textOf(unreadable));
    return undefined;
  }
}

/**
 * The same for several at once, of which at most so many are taken: each is handed on as soon as it is scaled down. Tells
 * how many were chosen.
 */
export async function choosePictures(
  limits: Parameters<typeof pickPicture>[0],
  most: number,
  take: (picture: File) => unknown,
): Promise<number> {
  const chosen = await pickFiles('image/*');
  if (chosen.length) limits.chosen?.();
  for (const file of chosen.slice(0, most))
    try {
      take(await scalePicture(file, limits));
    } catch {
      showFloatingSnack(textOf(unreadable));
    }
  return chosen.length;
}
