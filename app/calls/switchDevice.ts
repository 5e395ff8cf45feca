import { showFloatingSnack } from '../core/snack';
import type { MediaRoom } from '../platform/mediaRoom';
import { callText } from './call/CallScreen.texts';

export type Device = 'microphone' | 'camera';

/** Says so when the phone has no such device or the member doesn't let the app use it; they can still listen. */
export async function switchDevice(media: MediaRoom, device: Device, on: boolean): Promise<void> {
  const isCamera = device === 'camera';
  try {
    await (isCamera ? media.setCamera(on) : media.setMicrophone(on));
  } catch {
    // Whoever has left meanwhile has closed it.
    if (media.state !== 'ended') showFloatingSnack(callText(isCamera ? 'no_cam' : 'no_mic'));
  }
}
