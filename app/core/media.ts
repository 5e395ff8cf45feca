import { apiClient, serverRootUrl } from './api';

export const localHosts = ['localhost', '127.0.0.1', '10.0.2.2'];
const oldFolder = '/AI-Tessaryn';

function addressOf(text: string): URL | undefined {
  try {
    return new URL(text);
  } catch {
    return undefined;
  }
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
  // Pictures and players send no headers, and some files are for some members only.
  const isPrivate = path.startsWith('/api/v1/files/') && !path.includes('?');
  return root + path + (isPrivate && apiClient.token ? `?t=${encodeURIComponent(apiClient.token)}` : '');
}
