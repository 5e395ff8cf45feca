/*
 * Shows a spreadsheet as plain tables, one sheet at a time. The parsing runs in a worker, which
 * gets the file as a Blob and answers with either the sheets or an error text; a spinner stands
 * here until the sheets are in state. Choosing a sheet and asking for more rows only change what
 * is drawn from that one answer.
 */
import { useEffect, useState } from 'preact/hooks';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { Spinner } from '../../ui/Spinner';
import type { ContentProps } from './ContentProps';
import { viewerText as text } from './FileViewerScreen.texts';
import css from './TableSheets.module.css';
import type { Sheet, SheetsAnswer } from './tables.worker';
import TablesWorker from './tables.worker?worker';

/**
 * Rows drawn per tap: of 700 rows the table shows 300, then 600, then all, and the button goes.
 */
const step = 300;

/** The sheets of a table, one at a time. */
export default function TableSheets({ content, fail }: ContentProps) {
  const [sheets, setSheets] = useState<Sheet[]>();
  const [chosen, setChosen] = useState(0);
  const [shown, setShown] = useState(step);
  useEffect(() => {
    const worker = new TablesWorker();
    worker.onmessage = ({ data }: MessageEvent<SheetsAnswer>) =>
      'sheets' in data ? setSheets(data.sheets) : fail(new Error(data.error));
    worker.onerror = fail;
    worker.postMessage(content);
    // Ends the parsing when the screen closes or another file comes, so a late answer sets
    // nothing.
    return () => worker.terminate();
  }, [content]);
  const sheet = sheets?.[chosen];
  if (!sheets || !sheet)
    return (
      <div class={css.reading}>
        <Spinner size={62} />
      </div>
    );
  const choose = (place: number) => {
    setChosen(place);
    // A sheet begins with its first rows again, however far the one before was opened.
    setShown(step);
  };
  return (
    <>
      {sheets.length > 1 && (
        <div class={look.above}>
          <Pills options={sheets.map(({ name }, place) => [place, name] as const)} value={chosen} onValue={choose} />
        </div>
      )}
      <div class={css.sheet} key={chosen}>
        {sheet.rows.length ? (
          <table>
            <tbody>
              {sheet.rows.slice(0, shown).map((row, place) => (
                <tr key={place}>
                  {row.map((cell, column) => (
                    <td key={column}>{cell}</td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        ) : (
          <p>{text('empty')}</p>
        )}
        {sheet.rows.length > shown ? (
          <Button onClick={() => setShown(shown + step)}>{text('more_rows')}</Button>
        ) : (
          sheet.isCut && <p>{text('long')}</p>
        )}
      </div>
    </>
  );
}
