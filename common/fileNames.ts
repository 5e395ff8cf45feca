import { documentKindKey } from './fileExtensions';

/** The last part of an address or a path, without what follows "?" or "#". */
const lastPart = (text: string) => text.replace(/[?#].*$/s, '').replace(/^.*\//s, '');

/** In lower case and without its point, whatever it is; empty when there is none. */
export const urlExtensionOf = (text: string): string => /\.([^.]*)$/.exec(lastPart(text))?.[1]?.toLowerCase() ?? '';

/** The same, if it looks like a file's: up to 5 letters and digits. */
export const fileExtensionOf = (text: string): string => /^[a-z0-9]{1,5}$/.exec(urlExtensionOf(text))?.[0] ?? '';

/** What tells how to open a file: its name's extension, unless that only looks like one, as in "Training 14.02.2027". */
export function extensionFor(name: string, address: string): string {
  const [own, stored] = [name, address].map(fileExtensionOf) as [string, string];
  const isKnown = (extension: string) => documentKindKey(extension) !== 'other';
  return own && (isKnown(own) || !isKnown(stored)) ? own : stored;
}

const mostBytes = 200;
const bytesIn = (text: string) => new TextEncoder().encode(text).length;

/** A name that every phone takes: Ethiopic letters are three bytes each, and 255 bytes are the most. Its ending stays. */
export function safeFileName(name: string, address = ''): string {
  let safe = name.trim() || nameIn(address) || 'file';
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what must go
  safe = safe.replace(/[\\/:*?"<>|\x00-\x1f]/g, '_');
  const ending = extensionFor(safe, address);
  const tail = ending && `.${ending}`;
  const letters = [...(fileExtensionOf(safe) === ending ? safe.slice(0, safe.length - tail.length) : safe)];
  while (bytesIn(letters.join('') + tail) > mostBytes) letters.pop();
  return letters.join('') + tail;
}

/** The last part of an address as people read it. */
export function nameIn(address: string): string {
  try {
    return decodeURIComponent(lastPart(address));
  } catch {
    return lastPart(address);
  }
}

const mega = 1_048_576;
/** "512 B", "2 KB", "1.5 MB", "15 MB", "1.20 GB" */
export function fileSizeText(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  if (bytes < mega) return `${Math.round(bytes / 1024)} KB`;
  if (bytes < 1024 * mega) return `${(bytes / mega).toFixed(bytes < 10 * mega ? 1 : 0)} MB`;
  return `${(bytes / mega / 1024).toFixed(2)} GB`;
}
