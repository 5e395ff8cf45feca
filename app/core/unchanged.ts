interface Answer {
  /** The server's own, of exactly these words. */
  mark: string;
  text: string;
}
/** The newest answers by who asked for what, as long as the app is open. */
const newest = new Map<string, Answer>();
const most = 40;
/** A longer one would take too much of a small phone's memory. */
const longest = 1_000_000;

/** As `fetch`, for what pages read again and again: where nothing has changed, the server says only that. */
export async function fetchChanged(address: string | URL, request: RequestInit): Promise<Response> {
  const name = JSON.stringify([address, request.headers]);
  const before = newest.get(name);
  const headers = { ...request.headers, ...(before && { 'if-none-match': before.mark }) };
  const response = await fetch(address, { ...request, headers });
  if (response.status === 304 && before) return new Response(before.text, { headers: response.headers });
  const mark = response.headers.get('etag');
  if (!mark) return response;
  const text = await response.text();
  newest.delete(name); // it is the last again
  if (text.length <= longest) newest.set(name, { mark, text });
  for (const oldest of newest.keys()) if (newest.size > most) newest.delete(oldest);
  return new Response(text, response);
}

/** They are not for the next member. */
export const forgetAnswers = (): void => newest.clear();
