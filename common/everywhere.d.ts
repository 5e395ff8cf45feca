/** What browsers and Node both have, beside the language itself: all that `common/` may use. */

declare class URL {
  constructor(address: string, base?: string);
  static canParse(address: string, base?: string): boolean;
  readonly href: string;
  readonly origin: string;
  readonly hostname: string;
  readonly pathname: string;
  readonly searchParams: { get(name: string): string | null };
}

declare class TextEncoder {
  encode(text: string): Uint8Array;
}
