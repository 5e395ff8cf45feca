/*
 * Lays out a leg's report as a PDF: a dark header, a table of figures, the summary in a box, the
 * lists and a closing line. The whole layout hangs on one position, y, which the inner functions
 * move down the page and reset when they start a new one. What is drawn is measured first, then
 * given room, then painted, because a page break after painting would tear a box from its text.
 * The words arrive finished, so nothing is translated or calculated here.
 */
import { finishPdf, type PdfFonts, startPdf } from '../../core/pdf/document';

/** A leg's report in the words in which it is printed. */
export interface PrintedLeg {
  title: string;
  subtitle: string;
  made: string;
  /** The first row is the table's head. */
  figures: string[][];
  figuresTitle: string;
  summaryTitle: string;
  summary: string;
  /**
   * A list without texts is skipped together with its title.
   */
  lists: { title: string; colour: string; texts: string[] }[];
  closing: string;
  /** The word before a page's number. */
  page: string;
}

const margin = 28;
const [dark, gold] = ['#0F172A', '#D4AF37'];

/** One leg's figures against its goals, and what they say. */
export async function buildLegPdf(fonts: PdfFonts, leg: PrintedLeg): Promise<Uint8Array> {
  const doc = await startPdf(fonts, margin);
  const width = doc.page.width - 2 * margin;
  // Keeps a strip of 16 free above the lower margin, which the content does not enter.
  const bottom = doc.page.height - margin - 16;
  let y = margin;

  /** Moves on by so much, and to the next page where the following does not fit. */
  const leave = (space: number, height: number) => {
    // The space comes before the check. If the content then moves to a new page, y starts at the
    // margin again and the space is dropped, so no page begins with a gap.
    y += space;
    if (y + height <= bottom) return;
    doc.addPage();
    y = margin;
  };
  interface Line {
    text: string;
    size: number;
    bold?: boolean;
    colour?: string;
  }
  // Font, size and colour are settings of the document, not of a text, and stay until changed.
  // They are therefore set before each measuring as well as each writing; otherwise a height would
  // be that of the line handled before.
  const use = ({ size, bold, colour = '#000000' }: Line) =>
    doc
      .font(bold ? 'bold' : 'regular')
      .fontSize(size)
      .fillColor(colour);
  const heightOf = (line: Line, room = width) => use(line).heightOfString(line.text, { width: room });
  const write = (line: Line, space: number) => {
    const height = heightOf(line);
    leave(space, height);
    use(line).text(line.text, margin, y, { width });
    y += height;
  };

  /** Lines in a box with an inner space on all sides. */
  const box = (lines: Line[], inner: number, gap: number, paint: (height: number) => void) => {
    const room = width - 2 * inner;
    const heights = lines.map((line) => heightOf(line, room));
    // One gap is added for each line, though gaps lie only between lines, so the start value takes
    // one off. Three lines with an inner space of 16 and a gap of 4 need their own heights + 32 +
    // 8.
    const height = heights.reduce((sum, each) => sum + each + gap, 2 * inner - gap);
    // May change y, so it precedes paint, which reads y. The box moves to the next page as a
    // whole.
    leave(0, height);
    // The background goes first, or it would cover the text.
    paint(height);
    let at = y + inner;
    for (const [place, line] of lines.entries()) {
      use(line).text(line.text, margin + inner, at, { width: room });
      at += (heights[place] as number) + gap;
    }
    y += height;
  };

  box(
    [
      { text: leg.title, size: 20, bold: true, colour: gold },
      { text: leg.subtitle, size: 10, colour: '#FFFFFF' },
      { text: leg.made, size: 8, colour: '#94A3B8' },
    ],
    16,
    4,
    (height) => {
      doc.rect(margin, y, width, height).fill(dark);
      doc.rect(margin, y + height - 3, width, 3).fill(gold);
    },
  );

  write({ text: leg.figuresTitle, size: 12, bold: true }, 20);
  y += 8;
  // Four equal columns, which is why each row of figures must have four cells.
  const cell = width / 4;
  for (const [place, row] of leg.figures.entries()) {
    const isHead = !place;
    const lines = row.map((text) => ({ text, size: 9, bold: isHead, colour: isHead ? gold : '#000000' }));
    // The tallest cell sets the height of the row. The 12 is 6 above and 6 below the text, just as
    // 6 is left free on either side of it.
    const height = 12 + Math.max(...lines.map((line) => heightOf(line, cell - 12)));
    leave(0, height);
    for (const [column, line] of lines.entries()) {
      const x = margin + column * cell;
      doc.rect(x, y, cell, height).lineWidth(0.5);
      // Odd rows are white and even ones light grey, below the dark head. This also changes the
      // fill colour, so the text has to set its own again before it is written.
      doc.fillAndStroke(isHead ? dark : place % 2 ? '#FFFFFF' : '#F8FAFC', '#000000');
      use(line).text(line.text, x + 6, y + 6, { width: cell - 12, align: isHead ? 'center' : 'left' });
    }
    y += height;
  }

  write({ text: leg.summaryTitle, size: 12, bold: true }, 20);
  y += 6;
  box([{ text: leg.summary, size: 10 }], 10, 0, (height) => {
    doc.rect(margin, y, width, height).lineWidth(1).fillAndStroke('#FEFCE8', '#FDE047');
  });

  for (const { title, colour, texts } of leg.lists.filter(({ texts }) => texts.length)) {
    write({ text: title, size: 11, bold: true, colour }, 14);
    // Entries are written one by one, so a long list can break between any two of them. The first
    // stands 4 below the title, the others 3 apart.
    for (const [place, text] of texts.entries()) write({ text: `• ${text}`, size: 9 }, place ? 3 : 4);
  }

  // Asks for room for the closing words along with the rule, so that the line is not left alone at
  // the foot of a page.
  leave(24, 20);
  doc
    .moveTo(margin, y)
    .lineTo(margin + width, y)
    .lineWidth(0.5)
    .strokeColor('#E2E8F0')
    .stroke();
  write({ text: leg.closing, size: 7, colour: '#94A3B8' }, 4);
  return finishPdf(doc, leg.page);
}
