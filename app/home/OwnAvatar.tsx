/*
 * Draws the member's photo as one button, whose badge changes from a camera to a spinner while an
 * avatar upload runs. The upload itself is left to the onClick that the caller passes in.
 */
import PhotoCamera from '~icons/ic/round-photo-camera';
import { observer } from '../core/observer';
import { Avatar } from '../ui/Avatar';
import { Spinner } from '../ui/Spinner';
import type { HomeScreenState } from './HomeScreen.state';
import { buttonNames } from './HomeScreen.texts';
import css from './OwnAvatar.module.css';

interface Props {
  state: HomeScreenState;
  /**
   * May return a promise. The button discards it, so failures must be dealt with inside.
   */
  onClick: () => unknown;
}

/** The member's photo, which a tap changes. */
export const OwnAvatar = observer(({ state, onClick }: Props) => (
  <button type="button" class={css.avatar} aria-label={buttonNames('changePhoto')} onClick={() => void onClick()}>
    <Avatar name={state.homeUser?.full_name ?? ''} photo={state.homeUser?.profile_photo} size={64} />
    <span>{state.avatarUploading ? <Spinner size={14} /> : <PhotoCamera />}</span>
  </button>
));
