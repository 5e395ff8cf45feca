import { saveFile } from './sharing';

/** A browser has no installer, and runs the build that the server hands out: there a package can only be offered. */
export const installsPackages: boolean = false;

/** Only there over HTTPS; without it the package is held in memory. */
const keptFiles = () => navigator.storage?.getDirectory?.().catch(() => undefined);

/** Packages of earlier updates: they lie among the downloads as well, and would only fill the phone here. */
export async function forgetPackages(): Promise<void> {
  const folder = await keptFiles();
  for await (const name of folder?.keys() ?? []) if (name.endsWith('.apk')) await folder?.removeEntry(name);
}

interface Package {
  url: string;
  fileName: string;
  /** 0 when it is not known. */
  size: number;
}

/** Gives the package, from an earlier download if that was whole. Fails unless every byte has arrived. */
export async function downloadPackage(
  { url, fileName, size }: Package,
  onProgress: (part: number) => void,
  signal: AbortSignal,
): Promise<File> {
  const folder = await keptFiles();
  const kept = size
    ? await folder?.getFileHandle(fileName).then(
        (handle) => handle.getFile(),
        () => undefined,
      )
    : undefined;
  if (kept?.size === size) return kept;

  const response = await fetch(url, { signal });
  if (!response.ok || !response.body) throw new Error(`Status ${response.status}`);
  const total = size || Number(response.headers.get('content-length'));
  let received = 0;
  const counted = response.body.pipeThrough(
    new TransformStream<Uint8Array, Uint8Array>({
      transform(bytes, next) {
        received += bytes.length;
        if (total) onProgress(Math.min(1, received / total));
        next.enqueue(bytes);
      },
    }),
  );
  let file: File;
  if (folder) {
    const handle = await folder.getFileHandle(fileName, { create: true });
    await counted.pipeTo(await handle.createWritable());
    file = await handle.getFile();
  } else file = new File([await new Response(counted).blob()], fileName);
  if (!file.size || (size && file.size !== size)) throw new Error(`${file.size} of ${size} bytes`);
  return file;
}

/** Hands the package to the phone's installer. A browser has none: it saves the file among the downloads. */
export async function openPackage(file: File): Promise<'opened' | 'saved' | 'refused'> {
  saveFile(new File([file], file.name, { type: 'application/vnd.android.package-archive' }));
  return 'saved';
}
