import { pictureWidths, smallPicture } from '../../common/smallPicture';
import { preferences } from '../platform/preferences';
import { apiClient, newKey, serverRootUrl } from './api';

export const localHosts = ['localhost', '127.0.0.1', '10.0.2.2'];
const oldFolder = '/AI-Tessaryn';
const privateFiles = '/api/v1/files/';

function addressOf(text: string): URL | undefined {
  try {
    return new URL(text);
  } catch {
    return undefined;
  }
}

const withField = (address: string, field: string) => `${address}${address.includes('?') ? '&' : '?'}${field}`;

/**
 * The address of a file that is for some only. The phone finds what it has read there again after the next sign-in, but not
 * after a logout, nor for another member: they have another mark.
 */
export function markedAddress(address: string): string {
  if (!apiClient.token) return address;
  let mark = preferences.text('files_mark');
  if (!mark) preferences.set('files_mark', (mark = newKey().slice(0, 12)));
  return withField(address, `for=${mark}`);
}

/** Turns what the server stored for a photo, film or sound into an address that loads; empty when there is nothing. */
export function resolveMediaUrl(stored: string | null | undefined): string {
  const text = (stored ?? '').trim();
  if (!text || text === 'null') return '';
  if (/^(file:\/\/|blob:)/.test(text)) return text;
  const root = serverRootUrl();
  let path = text;
  if (/^https?:\/\//.test(text)) {
    const address = addressOf(text);
    if (!address) return text;
    const fromDevelopment = localHosts.includes(address.hostname) && !root.includes(address.hostname);
    const fromOldFolder =
      addressOf(root)?.hostname === address.hostname &&
      address.pathname.startsWith(`${oldFolder}/`) &&
      !root.endsWith(oldFolder);
    if (!fromDevelopment && !fromOldFolder) return text;
    path = address.pathname + address.search;
  }
  if (!path.startsWith('/')) path = `/${path}`;
  if (path.startsWith(`${oldFolder}/`) && !root.endsWith(oldFolder)) path = path.slice(oldFolder.length);
  return path.startsWith(privateFiles) && !path.includes('?') ? markedAddress(root + path) : root + path;
}

/** The same for a picture that is shown about so many pixels wide: a small version, sharp on phones. */
export function smallPictureUrl(stored: string | null | undefined, shown: number): string {
  const address = resolveMediaUrl(stored);
  const width = pictureWidths.find((each) => each >= 2 * shown) ?? 960;
  const root = serverRootUrl();
  if (!address.startsWith(root)) return address;
  const path = address.slice(root.length);
  return path.startsWith(privateFiles) && width <= 320
    ? withField(address, 'thumb=1')
    : root + smallPicture(path, width);
}
