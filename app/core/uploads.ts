import { pieceSize } from '../../common/fileLimits';
import { type Json, toIntOrZero, toText } from '../../common/json';
import { preferences } from '../platform/preferences';
import { ApiException, apiPost, call, formOf, mayPass, newKey, type Sending } from './api';
import { textOf } from './language';
import { markOf, sentFiles } from './sendFile';

export const unreadable = {
  am: 'ፋይሉን አሁን ማንበብ አልተቻለም። እባክዎ እንደገና ይምረጡት።',
  en: 'The file can no longer be read. Please choose it again.',
  om: "Faayilichi dubbifamuu hin dandeenye. Maaloo irra deebi'ii filadhu.",
  ti: 'እቲ ፋይል ሕጂ ክንበብ ኣይከኣለን። በጃኹም እንደገና ምረጽዎ።',
};

export const notKept = {
  am: 'ፋይሉ አልተቀመጠም። እንደገና ይሞክሩ።',
  en: 'The file was not kept. Please try again.',
  om: "Faayilichi hin olkaa'amne. Irra deebi'ii yaali.",
  ti: 'እቲ ፋይል ኣይተዓቀበን። እንደገና ፈትኑ።',
};

/**
 * As `apiPost`, where one of the fields may be a file, as large as the call takes. While the network is away it waits, if
 * there is a way to end it. Above 4 MB it goes in pieces that are read one by one. After a break it goes on where it was,
 * also after a new start of the app: when the same file is sent with the same call again.
 */
export async function apiPostFile(path: string, fields: Json, sending: Sending = {}): Promise<Json> {
  const [field, file] = Object.entries(fields).find(([, value]) => value instanceof File) ?? [];
  if (!field) return apiPost(path, fields, sending);
  sending.progress?.(0);
  const answer = await (file.size > 2 * pieceSize
    ? postPieces(path, fields, field, sending)
    : apiPost(path, fields, sending));
  sending.progress?.(1);
  return answer;
}

/** The same where the answer only says under which address the file is stored. */
export async function storeFile(path: string, fields: Json, sending?: Sending): Promise<string> {
  const answer = await apiPostFile(path, fields, { ...sending, passing: true });
  const address = toText(answer.path ?? answer.url);
  if (!address) throw new ApiException(textOf(notKept), 500);
  return address;
}

async function postPieces(path: string, fields: Json, field: string, sending: Sending) {
  const { [field]: file, ...others } = fields;
  const { progress, cancel } = sending;
  const { name, size, lastModified } = file;
  const whole = { ...others, field, file_name: name };
  const { id, isNew, forget } = idFor([path, whole, size, lastModified]);
  const form = { ...whole, upload_id: id, chunk_total: Math.ceil(size / pieceSize) };
  const mark = markOf(path, field, file);
  const earlier = sentFiles.get(mark)?.key;
  /** Which piece the server wants next, or its answer to the call when it has them all. */
  const ask = () => {
    const arrived = earlier && [{ field, name, key: earlier }];
    return call(path, formOf({ ...form, arrived }), sending);
  };
  const sendPiece = async (index: number) => {
    const start = index * pieceSize;
    const piece = file.slice(start, start + pieceSize);
    // Reads one byte first: sending a file that was deleted meanwhile fails just like a broken connection.
    await piece
      .slice(0, 1)
      .arrayBuffer()
      .catch(() => {
        throw new ApiException(textOf(unreadable));
      });
    return apiPost(
      path,
      { ...form, chunk_index: index, chunk: new File([piece], 'chunk.bin') },
      {
        ...sending,
        passing: true,
        progress: (sent) => progress?.((start + sent * piece.size) / file.size),
      },
    );
  };
  running.add(id);
  try {
    let answer: Json = isNew && !earlier ? { done: false, next: 0 } : await ask();
    for (let before = -1, setbacks = 0; answer.done === false; ) {
      const next = toIntOrZero(answer.next);
      // The server may have lost what it had, but not again and again: that would use up the member's data.
      if (next <= before && ++setbacks > 3) throw new ApiException(textOf(notKept));
      before = next;
      if (next) progress?.(next / form.chunk_total);
      answer = await sendPiece(next);
    }
    forget();
    sentFiles.delete(mark);
    return answer;
  } catch (error) {
    if (!mayPass(error as ApiException) && !cancel?.aborted) {
      forget();
      sentFiles.set(mark, { key: id, isRefused: true });
    }
    throw error;
  } finally {
    running.delete(id);
  }
}

/** The uploads that are running on this page: the same file, sent twice at the same time, counts as two. */
const running = new Set<string>();

/** Each upload has an id, which this phone remembers until the upload ends: sent again after a break, it goes on. */
function idFor(what: unknown[]) {
  const mark = JSON.stringify(what);
  const stored = (): [mark: string, id: string][] => JSON.parse(preferences.text('unfinished_uploads') ?? '[]');
  const store = (all: [string, string][]) => preferences.set('unfinished_uploads', JSON.stringify(all.slice(0, 20)));
  const known = stored().find(([other, id]) => other === mark && !running.has(id))?.[1];
  const id = known ?? newKey();
  if (!known) store([[mark, id], ...stored()]);
  return { id, isNew: !known, forget: () => store(stored().filter(([, other]) => other !== id)) };
}
