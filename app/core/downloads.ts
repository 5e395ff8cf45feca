import { makeAutoObservable } from 'mobx';
import { fileSizeText } from '../../common/fileNames';
import * as shared from '../../common/sharedWords';
import { forgetAllFiles, forgetFile, keepFile, keptFile, keptPart } from '../platform/files';
import { inTurn } from '../platform/inTurn';
import { isAway, isOffline, pauseForNetwork } from '../platform/network';
import { preferences } from '../platform/preferences';
import { ApiException, apiClient, decodeApiResponse, Unreached } from './api';
import { appLanguage, textTable } from './language';
import { onOtherMember } from './session';
import { hasDied, watchMoving } from './watchMoving';

const text = textTable({
  failed: { am: 'ማውረድ አልተሳካም', en: 'Download failed', om: 'Buusuun hin milkoofne', ti: 'ምውራድ ኣይሰለጠን' },
  offline: {
    am: 'ማውረድ አልተሳካም — ኢንተርኔትዎን ያረጋግጡ',
    en: 'Download failed — check your internet',
    om: 'Buusuun hin milkoofne — interneetii kee ilaali',
    ti: 'ምውራድ ኣይሰለጠን — ኢንተርነትኩም ኣረጋግጹ',
  },
  waits: shared.waitsForInternet,
  full: {
    am: 'ስልክዎ ላይ በቂ ቦታ የለም',
    en: 'There is not enough room on your phone',
    om: 'Bilbila kee irratti iddoon gahaan hin jiru',
    ti: 'ኣብ ስልክኹም እኹል ቦታ የለን',
  },
});

/** Whether an address is a call of our own server: only those are sent the member's token. */
export const isOwnCall = (address: string): boolean => address.startsWith(`${apiClient.base}/`);

/** What is kept goes with a logout by itself, and needs no mark. */
function withoutMark(address: string): string {
  if (!isOwnCall(address)) return address;
  const clean = new URL(address);
  clean.searchParams.delete('for');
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
  /** Why the last try failed: an `Unreached` when the network or the server was away. */
  error: ApiException | undefined = undefined;
  startedAt = 0;
  private ending: AbortController | undefined = undefined;
  private running: Promise<Blob | undefined> | undefined = undefined;
  /** In bytes, so far. */
  private received = 0;

  constructor(private readonly address: string) {
    makeAutoObservable<this, 'ending' | 'running' | 'received' | 'address'>(this, {
      ending: false,
      running: false,
      received: false,
      startedAt: false,
      address: false,
    });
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
  /** Cancels, and waits until nothing of the file is being written any more. */
  async end(): Promise<void> {
    this.cancel();
    await this.running;
  }

  /** The file itself, which this phone has just sent. One that is too full for it fetches it when it is opened. */
  async keep(file: Blob): Promise<void> {
    const key = await keyOf(this.address);
    await inTurn(`file ${key}`, () => keepFile(key, file.stream(), false, () => {})).catch(() => {});
    await this.kept();
  }

  /** Removes the copy: the file is no longer for this member. */
  async forget(): Promise<void> {
    await this.end();
    await forgetFile(await keyOf(this.address));
    this.become('none');
  }

  /** The file, from this phone if it was here before. Nothing when it failed or was cancelled. */
  async fetch(): Promise<Blob | undefined> {
    if (this.status === 'downloading') return undefined;
    this.running ??= this.run().finally(() => (this.running = undefined));
    return this.running;
  }

  private async run(): Promise<Blob | undefined> {
    const ending = new AbortController();
    this.ending = ending;
    this.startedAt = Date.now();
    this.error = undefined;
    try {
      const file = (await this.kept()) ?? (await this.loadInTurn(ending));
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

  /** On our own server, where a file never changes and can be read from any byte on. */
  private get isOurs(): boolean {
    return new URL(this.address).origin === new URL(apiClient.base).origin;
  }

  private reasonOf(error: Error): ApiException {
    if (error instanceof ApiException) return error;
    if (error.name === 'QuotaExceededError') return new ApiException(text('full'), 507);
    // Another site may refuse to be read by an app and still open in the browser.
    return isOffline() || this.isOurs ? new Unreached(text('offline')) : new ApiException(text('failed'));
  }

  /** Another window may be bringing the same file. */
  private async loadInTurn(ending: AbortController): Promise<Blob> {
    this.become('downloading');
    const load = async () => (await this.kept()) ?? this.load(ending);
    return inTurn(`file ${await keyOf(this.address)}`, load, ending.signal);
  }

  /**
   * After a broken connection it goes on where it was; it gives up after three tries in a row that bring nothing new.
   */
  private async load(ending: AbortController): Promise<Blob> {
    this.received = 0;
    for (let most = 0, vain = 0; ; ) {
      try {
        return await this.loadRest(ending.signal);
      } catch (error) {
        const { statusCode } = this.reasonOf(error as Error);
        const isBreak = !statusCode || isAway(statusCode);
        vain = this.received > most ? 0 : vain + 1;
        most = Math.max(most, this.received);
        const isOver = error === hasDied; // it goes on at once, over another one
        if (ending.signal.aborted || !isBreak || !this.isOurs || !(most || isOver) || vain > 2) throw error;
        if (isOver) continue;
        this.become('downloading', text('waits'), this.part);
        await pauseForNetwork(isOffline() ? 2 ** 31 - 1 : 1000 * 2 ** vain, ending.signal);
      }
    }
  }

  private async loadRest(ending: AbortSignal): Promise<Blob> {
    const token = isOwnCall(this.address) ? apiClient.token : '';
    const key = await keyOf(this.address);
    const here = this.isOurs ? await keptPart(key) : 0;
    const attempt = new AbortController();
    const end = () => attempt.abort(ending.reason);
    if (ending.aborted) end();
    ending.addEventListener('abort', end);
    const { moved, stop } = watchMoving((why) => attempt.abort(why), undefined, this.isOurs ? undefined : 60_000);
    try {
      const response = await fetch(this.address, {
        signal: attempt.signal,
        cache: 'no-store', // it is kept here already
        referrerPolicy: 'no-referrer',
        headers: {
          ...(token && { authorization: `Bearer ${token}`, 'accept-language': appLanguage.code }),
          ...(here && { range: `bytes=${here}-` }),
        },
      });
      if (response.status === 416 && here) {
        await forgetFile(key); // the server has nothing beyond what is kept here: begin anew
        return await this.loadRest(ending);
      }
      if (!response.ok && token) decodeApiResponse(response.status, await response.text(), token);
      if (!response.ok || !response.body)
        throw new ApiException(`${text('failed')} (${response.status})`, response.status);
      const isRest = response.status === 206;
      const length = Number(response.headers.get('content-length'));
      const total = length && length + (isRest ? here : 0);
      return await keepFile(key, response.body, isRest, (received) => {
        moved();
        this.received = received;
        const part = total && Math.min(1, received / total);
        this.become('downloading', fileSizeText(received) + (total ? ` / ${fileSizeText(total)}` : ''), part);
      });
    } finally {
      stop();
      ending.removeEventListener('abort', end);
    }
  }
}

const downloads = new Map<string, Download>();
async function forgetDownloads(): Promise<void> {
  const ended = [...downloads.values()].map((download) => download.end());
  downloads.clear();
  await Promise.all(ended);
  await forgetAllFiles(); // also the parts that the cancelled ones had written
}
onOtherMember(forgetDownloads);
// A logout in another window empties the store, but cannot stop what this window is still writing into it.
preferences.onOtherWindow((key, value) => {
  if (key !== 'auth_token' || value) return;
  for (const download of downloads.values()) if (download.status === 'downloading') void download.forget();
});

/** What all screens that show this address share: how its download goes, and whether it is on the phone. */
export function downloadStateFor(address: string): Download {
  const clean = withoutMark(address);
  const known = downloads.get(clean) ?? new Download(clean);
  downloads.set(clean, known);
  return known;
}
