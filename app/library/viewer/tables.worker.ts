import { read, utils } from '@e965/xlsx';

export interface Sheet {
  name: string;
  /** Cells as they are shown. */
  rows: string[][];
  /** It has more rows than were read. */
  isCut: boolean;
}
export type SheetsAnswer = { sheets: Sheet[] } | { error: string };

const mostRows = 5000;

self.onmessage = async ({ data }: MessageEvent<Blob>) => {
  const answer = await sheetsOf(data).then(
    (sheets) => ({ sheets }),
    (error) => ({ error: String(error) }),
  );
  self.postMessage(answer satisfies SheetsAnswer);
};

async function sheetsOf(file: Blob): Promise<Sheet[]> {
  const book = read(await file.arrayBuffer(), { dense: true, sheetRows: mostRows });
  return book.SheetNames.map((name) => {
    const sheet = book.Sheets[name] ?? {};
    const rows = utils.sheet_to_json<string[]>(sheet, { header: 1, raw: false, defval: '' });
    return { name, rows, isCut: !!sheet['!fullref'] && sheet['!fullref'] !== sheet['!ref'] };
  });
}
