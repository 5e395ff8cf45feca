import { mediaSeconds, pickFile } from '../platform/pictures';
import { textOf } from './language';
import { showFloatingSnack } from './snack';

const large = {
  am: '⚠️ ቪድዮው ከ{n} MB በላይ ነው።',
  en: '⚠️ The video is larger than {n} MB.',
  om: '⚠️ Viidiyoon kun MB {n} caala.',
  ti: '⚠️ እቲ ቪድዮ ካብ {n} MB ንላዕሊ እዩ።',
};

const long = {
  am: '⚠️ ቪድዮው ከ{n} ደቂቃ በላይ ነው።',
  en: '⚠️ The video is longer than {n} minutes.',
  om: '⚠️ Viidiyoon kun daqiiqaa {n} caala.',
  ti: '⚠️ እቲ ቪድዮ ካብ {n} ደቒቕ ንላዕሊ እዩ።',
};

const picture = {
  am: '⚠️ ይህ ፎቶ ነው። ቪድዮ ይምረጡ።',
  en: '⚠️ This is a photo. Choose a video.',
  om: '⚠️ Kun suuraadha. Viidiyoo filadhu.',
  ti: '⚠️ እዚ ስእሊ እዩ። ቪድዮ ምረጹ።',
};

/** Lets the member choose or record one film; nothing when there is none, or when it is longer or larger than this. */
export async function chooseFilm(
  minutes = Number.POSITIVE_INFINITY,
  megabytes = Number.POSITIVE_INFINITY,
  camera = false,
): Promise<File | undefined> {
  const film = await pickFile('video/*', camera);
  if (!film) return undefined;
  // Some phones offer all their files, whatever is asked for.
  if (film.type.startsWith('image/')) {
    showFloatingSnack(textOf(picture));
    return undefined;
  }
  const isLarge = film.size > megabytes * 1024 * 1024;
  if (!isLarge && ((await mediaSeconds(film)) ?? 0) <= minutes * 60) return film;
  showFloatingSnack(isLarge ? textOf(large, { n: megabytes }) : textOf(long, { n: minutes }));
  return undefined;
}
