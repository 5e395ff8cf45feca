export interface PdfFonts {
  regular: ArrayBuffer;
  bold: ArrayBuffer;
}

/** An empty document on A4 pages, whose fonts hold Ethiopic and Latin letters. */
export async function startPdf(fonts: PdfFonts, margin: number) {
  // Imported like this, it becomes one file that the workers of all kinds of documents share.
  const { default: PDFDocument } = await import('pdfkit');
  const doc = new PDFDocument({ size: 'A4', margin, bufferPages: true, font: fonts.regular as never });
  doc.registerFont('regular', fonts.regular);
  doc.registerFont('bold', fonts.bold);
  return doc;
}
export type Pdf = Awaited<ReturnType<typeof startPdf>>;

const emoji = /\p{Extended_Pictographic}|\p{Emoji_Modifier}|\p{Regional_Indicator}|\u{FE0F}|\u{200D}|\u{20E3}/gu;
const otherScripts = /[^\p{Script=Ethiopic}\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]/gu;

/** Without emoji, letters and blanks that the fonts lack: they would be printed as boxes. */
export const printable = (text: string): string =>
  text
    .replace(emoji, '')
    .replace(otherScripts, '')
    .replace(/[^\S\n]+/g, ' ')
    .trim();

/** Writes "Page n / m" on each page, with this word, and gives the file's bytes. */
export async function finishPdf(doc: Pdf, word = 'Page'): Promise<Uint8Array> {
  const { count } = doc.bufferedPageRange();
  for (let page = 0; page < count; page++) {
    doc.switchToPage(page);
    const { width, height, margins } = doc.page;
    margins.bottom = 0; // otherwise writing in the margin begins another page
    doc.font('regular').fontSize(8).fillColor('#757575');
    doc.text(`${word} ${page + 1} / ${count}`, margins.left, height - margins.left - 8, {
      width: width - 2 * margins.left,
      align: 'right',
      lineBreak: false,
    });
  }
  const chunks: Uint8Array[] = [];
  doc.on('data', (chunk: Uint8Array) => chunks.push(chunk));
  const done = new Promise((resolve) => doc.on('end', resolve));
  doc.end();
  await done;
  const bytes = new Uint8Array(chunks.reduce((sum, chunk) => sum + chunk.length, 0));
  let offset = 0;
  for (const chunk of chunks) {
    bytes.set(chunk, offset);
    offset += chunk.length;
  }
  return bytes;
}

/** What a document is made by. */
export type PdfBuild<Content extends unknown[]> = (fonts: PdfFonts, ...content: Content) => Promise<Uint8Array>;
export type PdfAnswer = { bytes: Uint8Array<ArrayBuffer> } | { error: string };

/** For the worker of one kind of document: thousands of cards take seconds on a small phone, and the app stays awake. */
export function buildHere<Content extends unknown[]>(build: PdfBuild<Content>): void {
  self.onmessage = async ({ data }: MessageEvent<[PdfFonts, ...Content]>) => {
    const answer = await build(...data).then(
      (bytes) => ({ bytes }),
      (error) => ({ error: String(error) }),
    );
    self.postMessage(answer);
  };
}
