import { makeAutoObservable } from 'mobx';
import { forgetFile, keepFile, keptFile } from '../platform/files';
import { isOffline } from '../platform/network';
import { ApiException, apiClient, decodeApiResponse, Unreached } from './api';
import { fileSizeText } from './fileNames';
import { appLanguage, textTable } from './language';
import { onBeforeLogout } from './session';

const text = textTable({
  failed: { am: 'ማውረድ አልተሳካም', en: 'Download failed', om: 'Buusuun hin milkoofne', ti: 'ምውራድ ኣይሰለጠን' },
  offline: {
    am: 'ማውረድ አልተሳካም — ኢንተርኔትዎን ያረጋግጡ',
    en: 'Download failed — check your internet',
    om: 'Buusuun hin milkoofne — interneetii kee ilaali',
    ti: 'ምውራድ ኣይሰለጠን — ኢንተርነትኩም ኣረጋግጹ',
  },
  full: {
    am: 'ስልክዎ ላይ በቂ ቦታ የለም',
    en: 'There is not enough room on your phone',
    om: 'Bilbila kee irratti iddoon gahaan hin jiru',
    ti: 'ኣብ ስልክኹም እኹል ቦታ የለን',
  },
});

/** True for what only members may read: it is asked for with the session, and nothing else ever is. */
export const isOwnCall = (address: string): boolean => address.startsWith(`${apiClient.base}/`);

/** Pictures and players carry the session in their address; what is kept or passed on does not. */
function withoutToken(address: string): string {
  if (!isOwnCall(address)) return address;
  const clean = new URL(address);
  clean.searchParams.delete('t');
  return clean.href;
}

/** The store's name for an address. Without HTTPS there is neither a store nor a way to count it. */
async function keyOf(address: string): Promise<string> {
  if (!globalThis.crypto?.subtle) return address;
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(address));
  return Array.from(new Uint8Array(digest, 0, 16), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/** A file of the network and its copy on this phone. */
class Download {
  status: 'none' | 'downloading' | 'done' | 'error' = 'none';
  /** From 0 to 1; 0 also while the whole size is not known. */
  part = 0;
  /** How much has arrived, how large it is, or why it failed. */
  text = '';
  /** The last failure may lie with this address alone: the network and the server were there. */
  error: ApiException | undefined = undefined;
  startedAt = 0;
  private ending: AbortController | undefined = undefined;

  constructor(private readonly address: string) {
    makeAutoObservable<this, 'ending' | 'address'>(this, { ending: false, startedAt: false, address: false });
    void this.kept().catch(() => {});
  }

  /** The copy, if there is one. */
  async kept(): Promise<Blob | undefined> {
    const file = await keptFile(await keyOf(this.address));
    if (file && this.status !== 'downloading') this.become('done', fileSizeText(file.size));
    return file;
  }

  cancel(): void {
    this.ending?.abort();
  }

  /** Removes the copy: the file is no longer for this member. */
  async forget(): Promise<void> {
    this.cancel();
    await forgetFile(await keyOf(this.address));
    this.become('none');
  }

  /** The file, from this phone if it was here before. Nothing when it failed or was cancelled. */
  async fetch(): Promise<Blob | undefined> {
    if (this.status === 'downloading') return undefined;
    const ending = new AbortController();
    this.ending = ending;
    this.startedAt = Date.now();
    this.error = undefined;
    try {
      const file = (await this.kept()) ?? (await this.load(ending));
      this.become('done', fileSizeText(file.size));
      return file;
    } catch (error) {
      if (ending.signal.aborted && ending.signal.reason.name === 'AbortError') this.become('none');
      else {
        this.error = this.reasonOf(error as Error);
        this.become('error', this.error.message);
      }
      return undefined;
    }
  }

  private become(status: Download['status'], about = '', part = 0) {
    this.status = status;
    this.text = about;
    this.part = part;
  }

  private reasonOf(error: Error): ApiException {
    if (error instanceof ApiException) return error;
    if (error.name === 'QuotaExceededError') return new ApiException(text('full'), 507);
    // Another site may refuse to be read by an app and still open in the browser.
    const isAway = isOffline() || this.address.startsWith(new URL(apiClient.base).origin);
    return isAway ? new Unreached(text('offline')) : new ApiException(text('failed'));
  }

  private async load(ending: AbortController): Promise<Blob> {
    this.become('downloading');
    const token = isOwnCall(this.address) ? apiClient.token : '';
    let silence: ReturnType<typeof setTimeout> | undefined;
    const wait = () => {
      clearTimeout(silence);
      silence = setTimeout(() => ending.abort(new Unreached(text('offline'))), 60_000);
    };
    wait();
    try {
      const response = await fetch(this.address, {
        signal: ending.signal,
        cache: 'no-store', // it is kept here already
        referrerPolicy: 'no-referrer',
        headers: token ? { authorization: `Bearer ${token}`, 'accept-language': appLanguage.code } : {},
      });
      if (!response.ok && token) decodeApiResponse(response.status, await response.text(), token);
      if (!response.ok || !response.body)
        throw new ApiException(`${text('failed')} (${response.status})`, response.status);
      const total = Number(response.headers.get('content-length'));
      return await keepFile(await keyOf(this.address), response.body, (received) => {
        wait();
        const part = total && Math.min(1, received / total);
        this.become('downloading', fileSizeText(received) + (total ? ` / ${fileSizeText(total)}` : ''), part);
      });
    } finally {
      clearTimeout(silence);
    }
  }
}

const downloads = new Map<string, Download>();
onBeforeLogout(async () => {
  for (const download of downloads.values()) download.cancel();
  downloads.clear();
});

/** What all screens that show this address share: how its download goes, and whether it is on the phone. */
export function downloadStateFor(address: string): Download {
  const clean = withoutToken(address);
  const known = downloads.get(clean) ?? new Download(clean);
  downloads.set(clean, known);
  return known;
}
