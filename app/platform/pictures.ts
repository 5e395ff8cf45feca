import { prepare } from './preparing';

interface Limits {
  width: number;
  height?: number;
  /** 0 to 100, as JPEG counts it. */
  quality: number;
  /** Opens the camera at once, where there is one. */
  camera?: boolean;
  /** One is chosen; a large one takes some seconds to scale down. */
  chosen?: () => void;
}

/** Lets the member choose one picture, and scales it down. Nothing when none is chosen. */
export async function pickPicture(limits: Limits): Promise<File | undefined> {
  const file = await pickFile('image/*', limits.camera);
  if (file) limits.chosen?.();
  return file && scalePicture(file, limits);
}

let openedAt = Number.NEGATIVE_INFINITY;

export const pickFile = async (accept: string, camera = false): Promise<File | undefined> =>
  (await pick({ accept, ...(camera && { capture: 'environment' }) }))[0];

export const pickFiles = (accept: string): Promise<File[]> => pick({ accept, multiple: true });

function pick(what: { accept: string; capture?: string; multiple?: boolean }): Promise<File[]> {
  const now = performance.now();
  if (now - openedAt < 1000) return Promise.resolve([]); // a double tap
  openedAt = now;
  const input = document.createElement('input');
  Object.assign(input, { type: 'file', ...what });
  return new Promise((resolve) => {
    input.onchange = () => resolve([...(input.files ?? [])]);
    input.oncancel = () => resolve([]);
    input.click();
  });
}

export const scalePicture = (file: File, limits: Limits): Promise<File> => prepare(scale(file, limits));
async function scale(file: File, { width, height = Number.POSITIVE_INFINITY, quality }: Limits): Promise<File> {
  const picture = await createImageBitmap(file);
  const part = Math.min(1, width / picture.width, height / picture.height);
  const canvas = new OffscreenCanvas(Math.round(picture.width * part), Math.round(picture.height * part));
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.fillStyle = '#fff'; // behind transparent pictures
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 });
  return new File([blob], `${file.name.replace(/\.\w+$/, '') || 'photo'}.jpg`, { type: 'image/jpeg' });
}

/** How long a film or sound is; 0 when the phone cannot tell, nothing when it cannot play it. */
export const mediaSeconds = (file: File): Promise<number | undefined> => prepare(secondsOf(file));
async function secondsOf(file: File): Promise<number | undefined> {
  const player = document.createElement('video');
  player.preload = 'metadata';
  const address = URL.createObjectURL(file);
  const plays = await new Promise((resolve) => {
    player.onloadedmetadata = () => resolve(true);
    player.onerror = () => resolve(false);
    player.src = address;
  });
  URL.revokeObjectURL(address);
  if (!plays) return undefined;
  return Number.isFinite(player.duration) ? player.duration : 0;
}
