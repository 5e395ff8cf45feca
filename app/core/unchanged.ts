/** What a call reads of a `Response`. */
export type Reply = Pick<Response, 'status' | 'headers' | 'text'>;

interface Answer {
  /** The server's own, of exactly these words. */
  mark: string;
  text: string;
}
/** By who asked for what, as long as the app is open; what was read last is the last. */
const known = new Map<string, Answer>();
/** So many letters of them a small phone's memory can hold. */
const most = 2_000_000;

function keep(name: string, answer: Answer): void {
  known.delete(name);
  if (answer.text.length > most / 4) return; // it would take the place of too many others
  known.set(name, answer);
  let letters = 0;
  for (const [each, { text }] of [...known].reverse()) if ((letters += text.length) > most) known.delete(each);
}

/** As `fetch`, for what pages read again and again: where nothing has changed, the server says only that. */
export async function fetchChanged(address: URL, request: RequestInit): Promise<Reply> {
  const name = JSON.stringify([address, request.headers]);
  const before = known.get(name);
  const headers = { ...request.headers, ...(before && { 'if-none-match': before.mark }) };
  const response = await fetch(address, { ...request, headers });
  const same = response.status === 304 ? before : undefined;
  const mark = same?.mark ?? (response.ok && response.headers.get('etag'));
  if (!mark) return response;
  const read = async () => {
    const text = same?.text ?? (await response.text());
    keep(name, { mark, text });
    return text;
  };
  return { status: 200, headers: response.headers, text: read };
}

/** They are not for the next member. */
export const forgetAnswers = (): void => known.clear();
