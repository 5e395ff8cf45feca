import { getDocument, PDFDataRangeTransport, type PDFDocumentProxy, PDFWorker } from 'pdfjs-dist/legacy/build/pdf.mjs';
import Worker from 'pdfjs-dist/legacy/build/pdf.worker.mjs?worker';

/** Fonts that documents may leave out, letters of East Asian scripts, and what reads scanned pages: fetched when needed. */
const extras = import.meta.glob<string>(
  '../../../node_modules/pdfjs-dist/{cmaps,standard_fonts,wasm}/*.{bcmap,pfb,ttf,wasm}',
  { query: '?url&no-inline', import: 'default', eager: true },
);
const addresses = new Map(Object.entries(extras).map(([path, address]) => [path.split('/').at(-1), address]));

class Extras {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const answer = await fetch(addresses.get(filename) ?? '');
    if (!answer.ok) throw new Error(`${filename}: ${answer.status}`);
    return new Uint8Array(await answer.arrayBuffer());
  }
}

/** Reads of a file only what its shown pages need. */
class Parts extends PDFDataRangeTransport {
  constructor(private readonly content: Blob) {
    super(content.size, null);
  }
  override requestDataRange(begin: number, end: number): void {
    void this.content
      .slice(begin, end)
      .arrayBuffer()
      .then((part) => this.onDataRange(begin, new Uint8Array(part)));
  }
}

/** `close` ends it and gives back its memory. */
export function openPdf(content: Blob): { document: Promise<PDFDocumentProxy>; close: () => void } {
  const port = new Worker();
  const task = getDocument({
    worker: PDFWorker.create({ port }),
    range: new Parts(content),
    disableAutoFetch: true,
    disableStream: true,
    isEvalSupported: false,
    BinaryDataFactory: Extras,
    useWorkerFetch: false,
  });
  const close = () => void task.destroy().finally(() => port.terminate());
  return { document: task.promise, close };
}
