import { pause } from './pause';
export interface CodeScanner {
  /** Turns the lamp beside the camera on and off; nothing where there is none. */
  light: ((on: boolean) => void) | undefined;
  /** The camera on the phone's other side; nothing where there is one only. */
  other: MediaTrackConstraints | undefined;
  stop(): void;
}

/** The middle of what the camera sees, which is also what the page shows of it. */
function middleOf(view: HTMLVideoElement): Promise<ImageBitmap> {
  const { videoWidth: width, videoHeight: height } = view;
  const side = Math.min(width, height);
  const size = Math.min(side, 640);
  return createImageBitmap(view, (width - side) / 2, (height - side) / 2, side, side, {
    resizeWidth: size,
    resizeHeight: size,
  });
}

/**
 * Shows what a camera sees, and tells the texts of the QR codes in it, several times a second, also when there are none.
 * Fails when there is no camera, or the member does not let the app use it.
 */
export async function scanCodes(
  view: HTMLVideoElement,
  seen: (texts: string[]) => void,
  camera: MediaTrackConstraints = { facingMode: 'environment' },
): Promise<CodeScanner> {
  const reader = new Worker(new URL('./codeScanner.worker.ts', import.meta.url), { type: 'module' });
  const answer = <Answer>() =>
    new Promise<Answer>((resolve, reject) => {
      reader.onmessage = ({ data }) => resolve(data);
      reader.onerror = reject;
    });
  const size = { width: { ideal: 1280 }, height: { ideal: 720 } };
  const [canRead, picture] = await Promise.allSettled([
    answer<boolean>(),
    navigator.mediaDevices.getUserMedia({ video: { ...size, ...camera } }),
  ]);
  let isOpen = true;
  const stop = () => {
    isOpen = false;
    reader.terminate();
    if (picture.status === 'fulfilled') for (const track of picture.value.getTracks()) track.stop();
  };
  if (picture.status === 'rejected' || canRead.status === 'rejected' || !canRead.value) {
    stop();
    throw new Error('No camera, or nothing that reads its pictures');
  }

  view.srcObject = picture.value;
  await view.play().catch(() => {}); // closed meanwhile
  const look = async () => {
    while (isOpen) {
      const shown = view.videoWidth ? await middleOf(view).catch(() => undefined) : undefined;
      if (shown && isOpen) {
        const read = answer<string[]>();
        reader.postMessage(shown, [shown]);
        seen(await read);
      }
      await pause(40);
    }
  };
  void look();

  const [track] = picture.value.getVideoTracks();
  const { deviceId, facingMode } = track?.getSettings() ?? {};
  const devices = await navigator.mediaDevices.enumerateDevices();
  const cameras = devices.filter(({ kind }) => kind === 'videoinput').map((device) => device.deviceId);
  const next = cameras[(cameras.indexOf(deviceId ?? '') + 1) % cameras.length] ?? '';
  const across = facingMode && { facingMode: facingMode === 'user' ? 'environment' : 'user' };
  return {
    light:
      track && 'torch' in (track.getCapabilities?.() ?? {})
        ? (torch) => void track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {})
        : undefined,
    other: cameras.length > 1 ? across || { deviceId: { exact: next } } : undefined,
    stop,
  };
}
