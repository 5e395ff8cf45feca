/** A code that is out of the camera's sight for so long has left: a single picture may be blurred. */
const gone = 1000;
/** So long it rests after it was read, however it is moved about. */
const rest = 4000;

/**
 * Which of the codes before the camera is to be read. One that is held there is read once: a second time would call a
 * ticket "used" that has just let its holder in. It is read again when it has left and four seconds have passed.
 */
export class ScannedCodes {
  private readonly read = new Map<string, { at: number; seenAt: number; hasLeft: boolean }>();

  /** Called with every picture. */
  next(texts: readonly string[], now: number): string | undefined {
    const codes = texts.map((text) => text.trim()).filter(Boolean);
    for (const [code, known] of this.read) {
      if (now - known.seenAt >= gone) known.hasLeft = true;
      if (codes.includes(code)) known.seenAt = now;
      else if (known.hasLeft && now - known.at >= rest) this.read.delete(code);
    }
    const [code] = codes;
    const known = code && this.read.get(code);
    return known && !(known.hasLeft && now - known.at >= rest) ? undefined : code;
  }

  /** It is on its way to the server. */
  sent(code: string, now: number): void {
    this.read.set(code, { at: now, seenAt: now, hasLeft: false });
  }

  /** No answer came: it need not leave before it is tried again. */
  failed(code: string): void {
    const known = this.read.get(code);
    if (known) known.hasLeft = true;
  }
}
