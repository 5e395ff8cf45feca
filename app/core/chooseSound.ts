import { mediaSeconds, pickFile } from '../platform/pictures';
import { textOf } from './language';
import { showFloatingSnack } from './snack';

const silent = {
  am: '⚠️ ይህ ኦዲዮ በአፑ ውስጥ አይጫወትም። MP3 ወይም M4A ፋይል ይምረጡ።',
  en: '⚠️ The app cannot play this sound. Choose an MP3 or M4A file.',
  om: '⚠️ Sagaleen kun appicha keessatti hin taphatu. Faayilii MP3 yookaan M4A filadhu.',
  ti: '⚠️ እዚ ኦድዮ ኣብቲ ኣፕ ኣይጻወትን እዩ። ፋይል MP3 ወይ M4A ምረጹ።',
};

/** Lets the member choose one sound; nothing when there is none, or when nobody could hear it, as old phones' AMR. */
export async function chooseSound(): Promise<File | undefined> {
  const sound = await pickFile('audio/*');
  if (!sound || (await mediaSeconds(sound)) !== undefined) return sound;
  showFloatingSnack(textOf(silent));
  return undefined;
}
