import { showFloatingSnack, snack } from '../core/snack';
import type { MediaRoom } from '../platform/mediaRoom';
import { callText } from './call/CallScreen.texts';

export type Device = 'microphone' | 'camera';

/** Says so when the phone has no such device or the member doesn't let the app use it; they can still listen. */
export async function switchDevice(media: MediaRoom, device: Device | 'screen', on: boolean): Promise<void> {
  try {
    if (device === 'microphone') await media.setMicrophone(on);
    else if (device === 'camera') await media.setCamera(on);
    else await media.setScreen(on);
  } catch {
    // Whoever has left meanwhile has closed it.
    const failure = { microphone: 'no_mic', camera: 'no_cam', screen: 'share_fail' } as const;
    if (media.state === 'ended') return;
    const text = callText(failure[device]);
    // What has just been said of the microphone is still being read.
    showFloatingSnack(device === 'camera' && snack.message === callText('no_mic') ? `${snack.message}\n${text}` : text);
  }
}
