/*
 * Reads a spreadsheet away from the page's thread and posts one answer, the sheets as rows of text
 * or an error as text.
 */
import { read, utils } from '@e965/xlsx';
import { checkUnpacked } from './checkUnpacked';

export interface Sheet {
  name: string;
  /** Cells as they are shown. */
  rows: string[][];
  /** It has more than was read. */
  isCut: boolean;
}
export type SheetsAnswer = { sheets: Sheet[] } | { error: string };

const mostRows = 5000;
const mostColumns = 100;

self.onmessage = async ({ data }: MessageEvent<Blob>) => {
  const answer = await sheetsOf(data).then(
    (sheets) => ({ sheets }),
    (error) => ({ error: String(error) }),
  );
  self.postMessage(answer satisfies SheetsAnswer);
};

async function sheetsOf(file: Blob): Promise<Sheet[]> {
  await checkUnpacked(file);
  // Parsing stops after this many rows; the library then notes the whole range in `!fullref`,
  // which `isCut` compares with `!ref`.
  const book = read(await file.arrayBuffer(), { dense: true, sheetRows: mostRows });
  return book.SheetNames.map((name) => {
    const sheet = book.Sheets[name] ?? {};
    const range = utils.decode_range(sheet['!ref'] ?? 'A1');
    // One stray value far to the right makes every row as long.
    const isWide = range.e.c - range.s.c >= mostColumns;
    // Both ends count: from column 0 the last one is 99, which makes 100 columns.
    if (isWide) range.e.c = range.s.c + mostColumns - 1;
    const rows = utils.sheet_to_json<string[]>(sheet, { header: 1, raw: false, defval: '', range });
    return { name, rows, isCut: isWide || (!!sheet['!fullref'] && sheet['!fullref'] !== sheet['!ref']) };
  });
}
