/*
 * Changes the signed-in member's photo and draws the button for it. `changePhoto` has a picture
 * chosen and runs the upload through the caller's `Saving`, which the button watches to swap its
 * camera for a spinner. The upload then fetches the member's record again and compares it with the
 * server's answer.
 */
import PhotoCamera from '~icons/ic/round-photo-camera';
import type { UserProfile } from '../../common/account/userProfile';
import { isObject } from '../../common/json';
import { ApiException, apiClient, apiPost } from '../core/api';
import { choosePicture } from '../core/choosePicture';
import { textOf, textTable } from '../core/language';
import type { Saving } from '../core/loading';
import { observer } from '../core/observer';
import { fetchMe } from '../core/session';
import { showFailure, showFloatingSnack } from '../core/snack';
import { Avatar } from '../ui/Avatar';
import { Spinner } from '../ui/Spinner';
import css from './ProfilePhoto.module.css';

export const photoText = textTable({
  change: { am: 'ፎቶ ቀይር', en: 'Change the photo', om: 'Suuraa jijjiiri', ti: 'ስእሊ ቀይር' },
  done: {
    am: '✓ ፎቶ በተሳካ ሁኔታ ተጭኗል!',
    en: '✓ The photo was uploaded!',
    om: "✓ Suuraan olkaa'ameera!",
    ti: '✓ ስእሊ ተጻዒኑ!',
  },
});

const photoNotKept = {
  am: 'ፎቶው አልተቀመጠም። እንደገና ይሞክሩ።',
  en: 'The photo was not saved. Please try again.',
  om: "Suuraan hin olkaa'amne. Irra deebi'ii yaali.",
  ti: 'እቲ ስእሊ ኣይተዓቀበን። እንደገና ፈትኑ።',
};

/** Done only when the member's own record then shows the new photo. */
export async function uploadProfilePhoto(photo: Blob, fileName: string): Promise<UserProfile> {
  // The blob also serves as the options, from which `File` reads the `type`; without it the media
  // type would be lost.
  const { data } = await apiPost('/v1/profile/upload_photo.php', { photo: new File([photo], fileName, photo) });
  const user = await fetchMe();
  // Fails if the record has no photo, the answer is no object, or the two name different photos: a
  // record still at `a.jpg` after an answer of `b.jpg` counts as not saved.
  if (!user.profile_photo || !isObject(data) || user.profile_photo !== data.profile_photo)
    throw new ApiException(textOf(photoNotKept));
  return user;
}

/** Lets the signed-in member choose a new photo, or take one, and says how it went. */
export async function changePhoto(page: { readonly shown: boolean }, uploading: Saving, camera = false) {
  const photo = await choosePicture({ width: 800, height: 800, quality: 85, camera });
  // Choosing nothing ends quietly, before `uploading` is touched.
  if (!photo) return;
  const done = await uploading.run(() => uploadProfilePhoto(photo, photo.name));
  // A failure is told even when the page has been left, success only while it is still shown.
  if (!done) showFailure(uploading.error);
  else if (page.shown) showFloatingSnack(photoText('done'), { gold: true, seconds: 3 });
}

interface Props {
  size: number;
  /**
   * The result is dropped, so a promise returned here has to deal with its own failure.
   */
  uploading: Saving;
  onClick: () => unknown;
}

/** The signed-in member's photo, which a tap changes. */
export const ProfilePhoto = observer(({ size, uploading, onClick }: Props) => (
  <button
    type="button"
    class={css.photo}
    aria-label={photoText('change')}
    aria-disabled={uploading.busy}
    onClick={() => void onClick()}
  >
    <Avatar name={apiClient.currentUser?.full_name ?? ''} photo={apiClient.currentUser?.profile_photo} size={size} />
    <span class={css.badge}>{uploading.busy ? <Spinner size={16} /> : <PhotoCamera />}</span>
  </button>
));
