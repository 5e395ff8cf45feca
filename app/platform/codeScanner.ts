import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill';
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url';

export interface CodeScanner {
  /** Turns the lamp beside the camera on and off; nothing where there is none. */
  light: ((on: boolean) => void) | undefined;
  /** The camera on the phone's other side; nothing where there is one only. */
  other: MediaTrackConstraints | undefined;
  stop(): void;
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/**
 * Shows what a camera sees, and tells the texts of the QR codes in it, several times a second, also when there are none.
 * Fails when there is no camera, or the member does not let the app use it.
 */
export async function scanCodes(
  view: HTMLVideoElement,
  seen: (texts: string[]) => void,
  camera: MediaTrackConstraints = { facingMode: 'environment' },
): Promise<CodeScanner> {
  const ready = prepareZXingModule({ overrides: { locateFile: () => reader }, fireImmediately: true });
  const size = { width: { ideal: 1280 }, height: { ideal: 720 } };
  const picture = navigator.mediaDevices.getUserMedia({ video: { ...size, ...camera } });
  const stopped = picture.then((stream) => () => {
    for (const track of stream.getTracks()) track.stop();
  });
  try {
    await Promise.all([ready, picture]);
  } catch (error) {
    stopped.then((stop) => stop()).catch(() => {});
    purgeZXingModule(); // or it would fail for good
    throw error;
  }

  const stream = await picture;
  view.srcObject = stream;
  await view.play().catch(() => {}); // closed meanwhile
  let isOpen = true;
  const look = async () => {
    const detector = new BarcodeDetector({ formats: ['qr_code'] });
    while (isOpen) {
      const codes = view.videoWidth ? await detector.detect(view).catch(() => []) : [];
      if (isOpen) seen(codes.map(({ rawValue }) => rawValue));
      await pause(60); // for everything else on the page
    }
  };
  void look();

  const track = stream.getVideoTracks()[0] as MediaStreamTrack;
  const { deviceId, facingMode } = track.getSettings();
  const cameras = (await navigator.mediaDevices.enumerateDevices()).filter(({ kind }) => kind === 'videoinput');
  const next = cameras[(cameras.findIndex((each) => each.deviceId === deviceId) + 1) % cameras.length];
  const hasLight = 'torch' in (track.getCapabilities?.() ?? {});
  return {
    light: hasLight
      ? (torch) => void track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] }).catch(() => {})
      : undefined,
    other:
      cameras.length < 2
        ? undefined
        : facingMode
          ? { facingMode: facingMode === 'user' ? 'environment' : 'user' }
          : { deviceId: { exact: next?.deviceId ?? '' } },
    stop() {
      isOpen = false;
      view.srcObject = null;
      for (const each of stream.getTracks()) each.stop();
    },
  };
}
