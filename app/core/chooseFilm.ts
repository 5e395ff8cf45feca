import { filmSeconds, pickFile } from '../platform/pictures';
import { say } from './language';
import { showFloatingSnack } from './snack';

const long = {
  am: '⚠️ ቪድዮው ከ{n} ደቂቃ በላይ ነው።',
  en: '⚠️ The video is longer than {n} minutes.',
  om: '⚠️ Viidiyoon kun daqiiqaa {n} ol dheerata.',
  ti: '⚠️ እቲ ቪድዮ ካብ {n} ደቒቕ ንላዕሊ እዩ።',
};

/** Lets the member choose one film; nothing when none is chosen, or when it is longer than this. */
export async function chooseFilm(minutes = Number.POSITIVE_INFINITY): Promise<File | undefined> {
  const film = await pickFile('video/*');
  if (!film || (await filmSeconds(film)) <= minutes * 60) return film;
  showFloatingSnack(say(long, { n: minutes }));
  return undefined;
}
