import { pieceSize } from '../../common/fileLimits';
import { enterEmail, waitsForInternet } from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { formWithout } from '../core/formWithout';
import { isHastyTap, soon } from '../core/hastyTaps';
import { holdFields } from '../core/holdFields';
import { keepScreenAwake } from '../platform/display';
import { isAway, nextTry } from '../platform/network';
import { pause } from '../platform/pause';
import type { Recording } from '../platform/recorder';

/**
 * For the site's pages, which work without it too: what a form sends is answered in place, voices can be recorded, and
 * pictures open large.
 */

const texts = {
  am: {
    missing: 'ይህ መስክ ያስፈልጋል',
    wholeName: 'ሙሉ ስም ያስገቡ',
    short: 'ይህ በጣም አጭር ነው፤ ሙሉውን ያስገቡ',
    copied: '✓ ተቀድቷል',
    sending: 'እየተላከ ነው…',
    failed: '⚠️ አልተላከም። ኢንተርኔትዎን ያረጋግጡና እንደገና ይሞክሩ።',
    record: '🎙 ቅዳ',
    stop: '⏹ አቁም',
    microphone: '⚠️ የማይክሮፎን ፈቃድ ያስፈልጋል',
    close: 'ዝጋ',
    comeBack: 'የጻፉት እዚሁ አለ፤ በሌላ መስኮት ገብተው ወደዚህ ይመለሱ።',
  },
  en: {
    missing: 'This field is required',
    wholeName: 'Enter the full name',
    short: 'This is too short: enter all of it',
    copied: '✓ Copied',
    sending: 'Sending…',
    failed: '⚠️ Not sent. Check your internet and try again.',
    record: '🎙 Record',
    stop: '⏹ Stop',
    microphone: '⚠️ Microphone permission needed',
    close: 'Close',
    comeBack: 'What you wrote stays here: log in in another window, then come back.',
  },
  om: {
    missing: 'Dirqama',
    wholeName: 'Maqaa guutuu galchi',
    short: "Kun baay'ee gabaabaadha; guutuu isaa galchi",
    copied: '✓ Garagalfameera',
    sending: 'Ergamaa jira…',
    failed: "⚠️ Hin ergamne. Interneetii kee ilaali, irra deebi'ii yaali.",
    record: '🎙 Waraabi',
    stop: '⏹ Dhaabi',
    microphone: '⚠️ Hayyamni maayikii barbaachisa',
    close: 'Cufi',
    comeBack: "Wanti barreessite asuma jira; foddaa biraa keessatti seeniitii asitti deebi'i.",
  },
  ti: {
    missing: 'እዚ መስክ ኣድላዪ እዩ',
    wholeName: 'ምሉእ ስም ኣእትዉ',
    short: 'እዚ ኣዝዩ ሓጺር እዩ፤ ምሉእ ኣእትዉ',
    copied: '✓ ተቐዲሑ',
    sending: 'ይስደድ ኣሎ…',
    failed: '⚠️ ኣይተሰደደን። ኢንተርነትኩም ኣረጋግጹ እሞ እንደገና ፈትኑ።',
    record: '🎙 ቅዳሕ',
    stop: '⏹ ኣቋርጽ',
    microphone: '⚠️ ፍቓድ ማይክሮፎን የድሊ',
    close: 'ዕጸው',
    comeBack: 'ዝጸሓፍኩምዎ ኣብዚ ኣሎ፤ ኣብ ካልእ መስኮት ኣቲኹም ናብዚ ተመለሱ።',
  },
};
const { lang } = document.documentElement;
const text = texts[lang as keyof typeof texts];

function make<Name extends keyof HTMLElementTagNameMap>(name: Name, more: Partial<HTMLElementTagNameMap[Name]>) {
  return Object.assign(document.createElement(name), more);
}

const hidden = (name: string) => Object.assign(document.createElement('input'), { type: 'hidden', name });

interface Answer {
  status: number;
  success: boolean;
  message?: string;
  /** What is wrong, by the names of the fields. */
  errors?: Record<string, string>;
  /** What somebody else has put there meanwhile. */
  stands?: Record<string, unknown>;
  /** Where it goes on. */
  page?: string;
  /** Of a file in pieces, the one that is wanted next. */
  next?: number;
}

/** How much has left the phone, from 0 to 1; nothing while there is no network for it. */
type Progress = (sent?: number) => void;

/** The form with its files only named, as having come with the call of that key. */
const withoutFiles = (form: FormData, key: string) =>
  formWithout(
    [...form].flatMap(([field, value]) =>
      value instanceof File && value.name ? [{ field, name: value.name, key }] : [],
    ),
    form,
  );

/**
 * What finds no network is sent again as long as there is time; by its key the server knows that it is the same. It may
 * have arrived, all but the answer: files go again only when the server lacks them. Pieces of a film may come twice.
 */
async function post(address: string, data: FormData, key: string, progress: Progress): Promise<Answer> {
  // A network can die without a word. Slow ones get their time: 50 kbit/s is enough.
  const bytes = [...data.values()].reduce((sum, value) => sum + (value instanceof File ? value.size : 0), 0);
  const end = Date.now() + 60_000 + bytes / 6;
  const named = bytes && !data.has('upload_id') ? withoutFiles(data, key) : data;
  for (let attempt = 1, next = data; ; attempt++) {
    const answer = await postOnce(address, next, key, end - Date.now(), next === data ? progress : () => {});
    if (answer && (next === data || answer.status !== 410)) return answer;
    next = answer ? data : named;
    if (answer) continue;
    if (attempt > 2) progress();
    if (!(await nextTry(attempt, end))) throw new Error('No network');
  }
}

/** Resolves to nothing when the connection broke, or the server is away. */
function postOnce(address: string, data: FormData, key: string, time: number, progress: Progress) {
  return new Promise<Answer | undefined>((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('POST', address);
    request.setRequestHeader('accept', 'application/json');
    request.setRequestHeader('accept-language', lang);
    request.setRequestHeader('idempotency-key', key);
    request.responseType = 'json';
    request.timeout = time;
    request.upload.onprogress = ({ loaded, total }) => progress(loaded / total);
    request.onload = () => {
      const { response, status } = request;
      if (isAway(status)) resolve(undefined);
      else if (response) resolve({ ...response, status });
      else reject();
    };
    request.onerror = () => resolve(undefined);
    request.ontimeout = reject;
    request.send(data);
  });
}

/** A film goes in pieces, so that a broken connection costs one of them, also when it is sent again later. */
async function send(form: HTMLFormElement, key: string, refused: string, progress: Progress): Promise<Answer> {
  const all = [...new FormData(form)];
  const address = form.getAttribute('action') ?? ''; // `form.action` may be a field of that name
  const film = all.find((entry): entry is [string, File] => entry[1] instanceof File && entry[1].size > 2 * pieceSize);
  if (!film || refused) {
    const data = new FormData(form);
    const answer = await post(address, refused ? withoutFiles(data, refused) : data, key, progress);
    // The server has them no longer.
    return answer.status === 410 && refused ? send(form, key, '', progress) : answer;
  }
  const [field, file] = film;
  const total = Math.ceil(file.size / pieceSize);
  const sendPiece = (index?: number) => {
    const data = new FormData();
    // The other files come with the last piece.
    for (const [name, value] of all)
      if (typeof value === 'string' || (value !== file && index === total - 1)) data.append(name, value);
    const about = { field, file_name: file.name, upload_id: key, chunk_total: total, chunk_index: index ?? 0 };
    for (const [name, value] of Object.entries(about)) data.append(name, String(value));
    const start = (index ?? 0) * pieceSize;
    if (index !== undefined) data.append('chunk', file.slice(start, start + pieceSize), 'chunk');
    const part = (sent: number) => (index === undefined ? 0 : (index + sent) / total);
    return post(address, data, key, (sent) => progress(sent === undefined ? sent : part(sent)));
  };
  let answer = await sendPiece();
  for (let breaks = 0, setbacks = 0; answer.next !== undefined; ) {
    // The server may have lost what it had, but not again and again: that would use up the sender's data.
    if (setbacks > 3) throw new Error('No progress');
    try {
      const { next } = answer;
      answer = await sendPiece(next);
      breaks = 0;
      if (answer.next !== undefined && answer.next <= next) setbacks++;
    } catch (error) {
      if (++breaks === 4) throw error;
      await pause(2000 * breaks);
    }
  }
  return answer;
}

/** Nobody else has the same. */
const newKey = () => crypto.getRandomValues(new Uint32Array(4)).join('-');

/** As long as the tab: a browser that forbids it loses what was typed with the page. */
const drafts = (() => {
  try {
    return sessionStorage;
  } catch {
    return undefined;
  }
})();

/** Who pays leaves the page for it, and the phone may close it meanwhile. Returns how to forget what was typed. */
function keepTyped(form: HTMLFormElement): () => void {
  const key = `${location.pathname} ${form.getAttribute('action')?.replace(/\?.*/, '')}`;
  const fields = [
    ...form.querySelectorAll<HTMLInputElement>('textarea, input:is(:not([type]), [type=tel], [type=email])'),
  ];
  const kept = JSON.parse(drafts?.getItem(key) ?? '{}');
  const forget = () => drafts?.removeItem(key);
  for (const field of fields) field.value ||= kept[field.name] ?? '';
  // What was sent and not answered is known again by its id.
  const id = form.elements.namedItem('client_id');
  if (id instanceof HTMLInputElement) {
    // It has arrived, though nobody saw the answer: a booking has a page of its own by this id.
    if (kept.client_id && id.dataset.page) void showMade(id.dataset.page + kept.client_id, forget);
    // Where the page is the same for everybody, it comes without one.
    id.value = kept.client_id || id.value || newKey();
    fields.push(id);
  }
  form.addEventListener('input', () =>
    drafts?.setItem(key, JSON.stringify(Object.fromEntries(fields.map(({ name, value }) => [name, value])))),
  );
  return forget;
}

async function showMade(page: string, forget: () => void) {
  const address = `${page}?lang=${lang}`;
  if (!(await fetch(address).catch(() => undefined))?.ok) return;
  forget();
  location.replace(address);
}

/** This page as it would open now; empty when it would not. */
async function fetchPage(): Promise<Document> {
  const answer = await fetch(location.href).catch(() => undefined);
  return new DOMParser().parseFromString(answer?.ok ? await answer.text() : '', 'text/html');
}

/** The next tap agrees to what the page shows. */
async function renewPrices() {
  const now = (await fetchPage()).querySelectorAll('[data-price]');
  for (const [place, shown] of document.querySelectorAll('[data-price]').entries())
    shown.textContent = now[place]?.textContent ?? shown.textContent;
}

/** What a field asks for, by what is wrong with it. */
function wrongIn({ validity, name, type }: HTMLInputElement): string {
  if (validity.valueMissing) return text.missing;
  if (type === 'email') return enterEmail[lang as Language];
  return name.startsWith('name') ? text.wholeName : text.short;
}

/** Ends the voice that is being recorded for a form. */
const recordings = new Map<HTMLFormElement | null, () => Promise<void>>();

for (const form of document.querySelectorAll<HTMLFormElement>('form[method=post]')) {
  const button = form.querySelector('button:not([type=button])') as HTMLButtonElement;
  const label = [...button.childNodes];
  const outcome = make('p', { className: 'outcome', role: 'alert' });
  button.after(outcome);
  // A record's own form begins with what stands there.
  const forgetTyped =
    !form.matches('.edit') && form.querySelector('.accounts, [name=client_id]') ? keepTyped(form) : undefined;
  // What the form has shown of the server's doubts, or of others' changes, goes along when it is sent again.
  const [told, seen] = [hidden('told'), hidden('seen')];
  form.append(told, seen);
  // The same for each try of the same words, so that they arrive once.
  let key = '';
  /** The key of the last try when it was refused, or its answer lost: its files may be with the server. */
  let refused = '';
  form.addEventListener('input', ({ target }) => {
    key = '';
    if (target === form || (target as HTMLInputElement).type === 'file') refused = '';
    outcome.textContent = '';
    if (target !== form) (target as HTMLInputElement).setCustomValidity('');
  });
  // What the server has refused is the sender's to send again: it may need only a second look.
  button.addEventListener('click', () => {
    for (const field of form.elements) if (field instanceof HTMLInputElement) field.setCustomValidity('');
  });
  // The browser would say it in its own language, and not at all where the field is folded away.
  form.addEventListener(
    'invalid',
    ({ target }) => {
      const field = target as HTMLInputElement;
      if (!field.validity.customError) field.setCustomValidity(wrongIn(field));
      field.closest('details')?.setAttribute('open', '');
    },
    true,
  );
  /** Where it is seen, also when the form is longer than the screen. */
  const tellWrong = (words: string, errors: Answer['errors'] = {}) => {
    outcome.textContent = words;
    outcome.scrollIntoView({ block: 'nearest' });
    const [[name = '', wrong = ''] = []] = Object.entries(errors);
    const field = form.elements.namedItem(name);
    if (!(field instanceof HTMLInputElement && field.offsetParent)) return;
    field.setCustomValidity(wrong);
    field.reportValidity();
  };
  form.addEventListener('submit', async (event) => {
    event.preventDefault();
    if (button.ariaDisabled) return;
    button.ariaDisabled = 'true'; // `disabled` would drop the focus
    button.textContent = text.sending;
    outcome.textContent = '';
    await recordings.get(form)?.();
    const release = holdFields(form);
    key ||= newKey();
    try {
      const sending = send(form, key, refused, (sent) => {
        if (sent === undefined) button.textContent = waitsForInternet[lang as Language];
        else if (sent < 1) button.textContent = `${text.sending} ${Math.floor(sent * 100)}%`;
      });
      // Many people tap twice: the second tap must not agree to an answer that nobody has read, nor hit the next page.
      const [{ status, success, message = '✓', errors = {}, stands, page }] = await Promise.all([
        sending,
        pause(soon),
      ]).finally(release);
      if (success) {
        forgetTyped?.();
        // The same form may stand on the page twice: what is sent next is another thing.
        const same = `form[action="${form.getAttribute('action')}"] [data-fresh]`;
        for (const id of document.querySelectorAll<HTMLInputElement>(same)) id.value = newKey();
      }
      // Answered: the same words sent again are another try, by somebody who has read why.
      else [refused, key] = [key, ''];
      told.value = errors.told ?? told.value;
      if (stands) seen.value = JSON.stringify({ ...JSON.parse(seen.value || '{}'), ...stands });
      if (errors.price) void renewPrices();
      if (page) location.assign(page);
      else if (success) form.replaceWith(make('p', { className: 'outcome', role: 'status', textContent: message }));
      else tellWrong(`⚠️ ${message}`, errors);
      if (status === 401) {
        // Whoever signs in again beside this page goes on here, with all that is written.
        const signIn = { href: location.href, target: '_blank', textContent: outcome.textContent };
        outcome.replaceChildren(make('a', signIn), ` ${text.comeBack}`);
        outcome.scrollIntoView({ block: 'nearest' });
      }
    } catch {
      refused = key;
      tellWrong(text.failed);
    }
    button.ariaDisabled = null;
    button.replaceChildren(...label);
  });
}

/** Back from what a form has ordered: another one would be a new order, with a new id. */
window.addEventListener('pageshow', ({ persisted }) => {
  if (persisted && document.querySelector('[name=client_id]:not([data-fresh])')) location.reload();
});

/** Whoever comes back to a page on which they wait for an answer sees it once it is there, unless they are using a form. */
let usesForm = false;
document.addEventListener('click', ({ target }) => {
  usesForm ||= (target as Element).closest('form') !== null;
});
document.addEventListener('visibilitychange', async () => {
  const waiting = document.querySelector('[data-waits]');
  if (document.hidden || !waiting) return;
  const now = await fetchPage();
  const isSame = now.querySelector('[data-waits]')?.textContent === waiting.textContent;
  if (now.querySelector('main') && !isSame && !usesForm) location.reload();
});

/** A chosen file is told by its name, beside a button in the page's own language. */
for (const input of document.querySelectorAll<HTMLInputElement>('.file input')) {
  const name = make('small', {});
  input.hidden = true;
  input.after(name);
  const show = async () => {
    const [file] = input.files ?? [];
    name.textContent = file ? `✓ ${file.name}` : '';
    if (file?.type.startsWith('image/') && input.dataset.width) {
      const { scalePicture } = await import('../platform/pictures');
      // What cannot be made smaller is sent as it is.
      const smaller = await scalePicture(file, { width: Number(input.dataset.width), quality: 85 }).catch(() => file);
      if (input.files?.[0] === file) put(input, smaller);
    }
  };
  input.addEventListener('change', show);
  void show(); // one may have been chosen before this script came
  if (input.accept === 'audio/*') input.closest('label')?.before(recorderFor(input, name));
}

function put(input: HTMLInputElement, file: File) {
  const files = new DataTransfer();
  files.items.add(file);
  input.files = files.files;
}

/** Records into the field of a form, for five minutes at most. */
function recorderFor(input: HTMLInputElement, name: HTMLElement) {
  const button = make('button', { type: 'button', className: 'file audio', textContent: text.record });
  let recording: Recording | undefined;
  let ticker: ReturnType<typeof setInterval>;
  const finish = async () => {
    clearInterval(ticker);
    recordings.delete(input.form);
    const ended = recording;
    recording = undefined;
    button.textContent = text.record;
    const file = await ended?.stop();
    if (!file) return;
    put(input, file);
    name.replaceChildren(make('audio', { controls: true, src: URL.createObjectURL(file) }));
    input.form?.dispatchEvent(new Event('input'));
  };
  const begin = async () => {
    const { startRecording } = await import('../platform/recorder');
    recording = await startRecording();
    if (!recording) throw new Error();
    recordings.set(input.form, finish);
    const startedAt = Date.now();
    ticker = setInterval(() => {
      const seconds = Math.floor((Date.now() - startedAt) / 1000);
      button.textContent = `${text.stop} · ${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
      if (seconds >= 300) void finish();
    }, 250);
  };
  button.addEventListener('click', async () => {
    if (recording) return finish();
    if (button.ariaDisabled) return;
    button.ariaDisabled = 'true';
    await begin().catch(() => {
      button.textContent = text.microphone;
    });
    button.ariaDisabled = null;
  });
  return button;
}

/** Tells the server, with the fields of the form that goes on from it, that a film was watched or opened elsewhere. */
for (const screen of document.querySelectorAll<HTMLElement>('[data-watched]')) {
  const form = document.querySelector<HTMLFormElement>('form[method=post]');
  let isTold = false;
  const tell = () => {
    if (form && !isTold) isTold = navigator.sendBeacon(screen.dataset.watched as string, new FormData(form));
  };
  screen.querySelector('a')?.addEventListener('click', tell);
  const film = screen.querySelector('video');
  film?.addEventListener('timeupdate', () => {
    if (film.currentTime > film.duration * 0.9) tell();
  });
}

/** A picture opens over the page, and closes with a tap or the phone's back button. */
for (const link of document.querySelectorAll<HTMLAnchorElement>('a.picture'))
  link.addEventListener('click', (event) => {
    event.preventDefault();
    const alt = link.querySelector('img')?.alt ?? '';
    const dialog = make('dialog', { ariaLabel: alt });
    dialog.append(make('img', { src: link.href, alt }), make('button', { ariaLabel: text.close, textContent: '✕' }));
    dialog.addEventListener('click', () => dialog.close());
    dialog.addEventListener('close', () => dialog.remove());
    document.body.append(dialog);
    dialog.showModal();
  });

/** Who chooses an account to pay to has its number at hand in the app that pays. */
for (const account of document.querySelectorAll<HTMLElement>('.accounts label')) {
  const [name, number] = account.children as unknown as HTMLElement[];
  account.addEventListener('click', async () => {
    if (!name || !number) return;
    await navigator.clipboard.writeText(number.textContent);
    name.dataset.copied = text.copied;
    setTimeout(() => delete name.dataset.copied, 2000);
  });
}

/** A ticket is shown at a crowded door: the screen stays on, and the page opens again without a network. */
if (document.querySelector('.ticket')) {
  keepScreenAwake();
  if ('serviceWorker' in navigator) void keepPage('/ticket/worker.js', ['/site.js', '/icon-192.png']);
}

/** Whoever joins later finds in the app what they have bought on this phone: see `fetchMyTickets`. */
const [, ticket] = /^\/ticket\/(\w{1,26})$/.exec(location.pathname) ?? [];
if (ticket)
  try {
    const opened = new Set([ticket, ...(localStorage.opened_tickets ?? '').split(',')]);
    localStorage.opened_tickets = [...opened].slice(0, 30).join();
  } catch {} // a browser that keeps nothing

async function keepPage(worker: string, files: string[]) {
  void navigator.serviceWorker.register(worker);
  const kept = await caches.open('tickets');
  // As they have just come.
  for (const path of [location.pathname + location.search, ...files])
    await kept.put(path.replace(/\?.*/, ''), await fetch(path, { cache: 'force-cache' }));
}

/** Pictures from other sites that are no longer there. */
for (const picture of document.querySelectorAll<HTMLImageElement>('.film img')) {
  const drop = () => picture.remove();
  picture.addEventListener('error', drop);
  if (picture.complete && !picture.naturalWidth) drop();
}

/** As in the app, a second tap closes no picture that the first has opened. */
document.addEventListener(
  'click',
  (event) => {
    if (!isHastyTap(event)) return;
    event.preventDefault();
    event.stopPropagation();
  },
  true,
);

/** One voice at a time. */
document.addEventListener(
  'play',
  ({ target }) => {
    for (const player of document.querySelectorAll<HTMLMediaElement>('audio, video'))
      if (player !== target) player.pause();
  },
  true,
);
