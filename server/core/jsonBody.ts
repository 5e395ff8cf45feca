import type { FastifyRequest } from 'fastify';
import { unreadable } from './fields';
import { Refusal } from './refusal';

export const tooLarge = {
  am: 'ይህ ለመላክ በጣም ትልቅ ነው።',
  en: 'This is too large to send.',
  om: "Kun erguuf baay'ee guddaadha.",
  ti: 'እዚ ንምስዳድ ኣዝዩ ዓቢ እዩ።',
};

/** How much the words of a call may take. */
export interface Most {
  bytes: number;
  values: number;
}
/** Plenty for every form. Hundreds of such calls may wait for their turn, with all that they hold in memory. */
export const mostOfStrangers: Most = { bytes: 64_000, values: 1000 };

/** Whether there may be more values than that: each has at most one of these signs before and one behind it. */
function holdsTooMany(json: Buffer, most: number): boolean {
  let signs = 0;
  let isText = false;
  for (let at = 0; at < json.length; at++) {
    const sign = json[at];
    if (sign === 0x5c) at++;
    else if (sign === 0x22) isText = !isText;
    else if (!isText && (sign === 0x2c || sign === 0x5b || sign === 0x7b) && ++signs > 2 * most) return true;
  }
  return false;
}

/** Receives the words of a call. What would take long to read is refused before: nobody else is answered meanwhile. */
export async function receiveJson({ raw }: FastifyRequest, most: Most): Promise<unknown> {
  // In one piece from the start: what comes byte by byte would take a hundred times its size.
  const received = Buffer.allocUnsafe(Math.min(Number(raw.headers['content-length'] ?? most.bytes), most.bytes));
  let size = 0;
  for await (const chunk of raw) {
    chunk.copy(received, size);
    size += chunk.length;
  }
  if (size > most.bytes) throw new Refusal(413, tooLarge);
  const json = received.subarray(0, size);
  if (holdsTooMany(json, most.values)) throw new Refusal(400, unreadable);
  try {
    return size === 0 ? {} : JSON.parse(json.toString());
  } catch {
    throw new Refusal(400, unreadable);
  }
}
