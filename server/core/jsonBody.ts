import type { FastifyRequest } from 'fastify';
import { mostValues, unreadable } from './fields';
import { Refusal } from './refusal';

export const tooLarge = {
  am: 'ይህ ለመላክ በጣም ትልቅ ነው።',
  en: 'This is too large to send.',
  om: "Kun erguuf baay'ee guddaadha.",
  ti: 'እዚ ንምስዳድ ኣዝዩ ዓቢ እዩ።',
};

/** So many bytes of words come from who isn't signed in, which is plenty for every form. */
export const mostOfStrangers = 64_000;

/** Whether there may be more values than any call needs: each has at most one of these signs before and one behind it. */
function holdsTooMany(json: Buffer): boolean {
  let signs = 0;
  let isText = false;
  for (let at = 0; at < json.length; at++) {
    const sign = json[at];
    if (sign === 0x5c) at++;
    else if (sign === 0x22) isText = !isText;
    else if (!isText && (sign === 0x2c || sign === 0x5b || sign === 0x7b) && ++signs > 2 * mostValues) return true;
  }
  return false;
}

/** Receives the words of a call. What would take long to read is refused before: nobody else is answered meanwhile. */
export async function receiveJson(request: FastifyRequest, atMost: number): Promise<unknown> {
  let chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request.raw) {
    size += chunk.length;
    if (size > atMost) chunks = [];
    else chunks.push(chunk);
  }
  if (size > atMost) throw new Refusal(413, tooLarge);
  const json = Buffer.concat(chunks);
  if (holdsTooMany(json)) throw new Refusal(400, unreadable);
  try {
    return json.length === 0 ? {} : JSON.parse(json.toString());
  } catch {
    throw new Refusal(400, unreadable);
  }
}
