import { documentKindKey, viewerKind } from '../../common/fileExtensions';
import { extensionFor, fileExtensionOf, safeFileName } from '../../common/fileNames';
import * as shared from '../../common/sharedWords';
import { openFile } from '../platform/files';
import { openLink } from '../platform/links';
import { saveFile, shareFile } from '../platform/sharing';
import { Button } from '../ui/Button';
import look from '../ui/look.module.css';
import { progress, Spinner } from '../ui/Spinner';
import { Unreached } from './api';
import { downloadStateFor, isOwnCall } from './downloads';
import { textTable } from './language';
import { navigator } from './navigator';
import { showFailure, showFloatingSnack } from './snack';

const text = textTable({
  notFound: {
    am: '⚠️ ፋይሉ አልተገኘም',
    en: '⚠️ The file was not found',
    om: '⚠️ Faayilichi hin argamne',
    ti: '⚠️ እቲ ፋይል ኣይተረኽበን',
  },
  notOpened: shared.notOpened,
  busy: shared.downloading,
  cancel: shared.cancel,
  ready: { am: '✓ ፋይሉ ወርዷል', en: '✓ The file is here', om: "✓ Faayilichi bu'eera", ti: '✓ እቲ ፋይል ወሪዱ' },
  open: shared.open,
  saved: {
    am: '✓ ፋይሉ ስልክዎ ላይ በ“Downloads” ውስጥ ተቀምጧል',
    en: '✓ Saved on your phone, in “Downloads”',
    om: "✓ Bilbila kee irratti “Downloads” keessa olkaa'ameera",
    ti: '✓ ኣብ ስልክኹም ኣብ ውሽጢ “Downloads” ተዓቂቡ ኣሎ',
  },
});

interface Options {
  /** The screen shows by itself how the download goes; otherwise a dialog does. */
  track?: boolean;
  /** What is done with the file; it is opened unless told otherwise. */
  use?: (file: File) => unknown;
}

/**
 * Opens a file, from this phone if it was opened before: in the app where it can show it, else in another one. Pages and
 * films of other sites open in the browser. A second tap while it arrives ends the download.
 */
export async function openFileOrUrl(url: string, name: string, { track = false, use = open }: Options = {}) {
  const address = url.trim();
  if (!address) return showFloatingSnack(text('notFound'));
  const give = (content: Blob) => void use(new File([content], safeFileName(name, address), { type: content.type }));
  if (address.startsWith('blob:')) return give(await (await fetch(address)).blob()); // just made on this phone
  if (!/^https?:\/\//i.test(address)) return showFloatingSnack(text('notOpened'));
  if (!isOwnCall(address) && documentKindKey(extensionFor(name, address)) === 'other') return openInBrowser(address);

  const download = downloadStateFor(address);
  if (download.status === 'downloading') {
    const isDoubleTap = Date.now() - download.startedAt < 500;
    return isDoubleTap ? undefined : download.cancel();
  }
  const { top } = navigator;
  const content = await (track ? download.fetch() : fetchInDialog(download, name));
  if (navigator.top !== top) return; // the member has gone elsewhere
  if (content) return give(content);
  const { error } = download;
  if (!error) return;
  showFailure(error.message);
  if (!isOwnCall(address) && !(error instanceof Unreached) && !error.statusCode) openInBrowser(address);
}

function openInBrowser(address: string): void {
  if (!openLink(address)) showFloatingSnack(text('notOpened'));
}

function open(file: File): void {
  if (viewerKind(fileExtensionOf(file.name))) void navigator.push('library/FileViewerScreen', { content: file });
  else openWithPhone(file);
}

/** Leaves it to the browser, and what that cannot show to the phone's other apps. */
export function openWithPhone(file: File): void {
  const outcome = openFile(file, file.name);
  if (outcome === 'saved') showFloatingSnack(text('saved'));
  if (outcome === 'refused') offerAgain(() => openWithPhone(file));
}

/** Lets the member choose the app that is given the file. Where the phone cannot, it is saved for all of them. */
export async function openWithOtherApp(file: File, words?: string): Promise<void> {
  if (isTapOver()) return offerAgain(() => openWithOtherApp(file, words));
  if ((await shareFile(file, file.name, words)) === 'saved') showFloatingSnack(text('saved'));
}

export function saveToPhone(file: File): void {
  saveFile(file);
  showFloatingSnack(text('saved'));
}

/** Browsers open and share nothing when the member's tap was too long ago. */
export const isTapOver = (): boolean => globalThis.navigator.userActivation?.isActive === false;
export const offerAgain = (run: () => unknown) =>
  showFloatingSnack(text('ready'), { seconds: 8, action: { label: text('open'), run } });

async function fetchInDialog(download: ReturnType<typeof downloadStateFor>, name: string) {
  const kept = await download.kept();
  if (kept) return kept;
  const fetched = download.fetch();
  let drawn = (_close: () => void) => {};
  const closing = new Promise<() => void>((resolve) => (drawn = resolve));
  const left = navigator.dialog(text('busy'), (close) => {
    drawn(close);
    const { part } = download;
    return (
      <div class={look.dialog} style={{ justifyItems: 'center', textAlign: 'center' }}>
        {part ? (
          <span class={look.ring} style={{ '--part': part, '--c': 'var(--gold)', width: '74px' }} {...progress()}>
            {Math.round(part * 100)}%
          </span>
        ) : (
          <Spinner size={74} />
        )}
        <b class={look.lines}>{name}</b>
        <small class={look.soft}>{download.text || text('busy')}</small>
        <Button onClick={() => close()}>{text('cancel')}</Button>
      </div>
    );
  });
  void left.then(() => {
    download.cancel();
    drawn(() => {});
  });
  const file = await fetched;
  (await closing)();
  await left;
  return file;
}
