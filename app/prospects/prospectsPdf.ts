import { finishPdf, type PdfFonts, printable, startPdf } from '../core/pdf/document';

/** A prospect as the document prints it. */
export interface PrintedProspect {
  fullName: string;
  phone: string;
  city: string;
  dream: string;
  status: string;
  overdue: boolean;
  /** As text; empty when there is none. */
  appointment: string;
}

interface Item {
  label: string;
  value: string;
  x: number;
  width: number;
}

const margin = 24;
const grey = '#616161';
const none = '—';

function chipColour({ status, overdue }: PrintedProspect): string {
  if (status === 'new') return '#BBDEFB';
  if (overdue) return '#FFCDD2';
  return status === 'converted' || status === 'registered' ? '#C8E6C9' : '#EEEEEE';
}

/** One card for each prospect, with a header on each page. */
export async function buildProspectsPdf(
  fonts: PdfFonts,
  prospects: PrintedProspect[],
  timestamp: string,
): Promise<Uint8Array> {
  const doc = await startPdf(fonts, margin);
  const right = doc.page.width - margin;
  const bottom = doc.page.height - margin - 16;

  const drawHeader = () => {
    doc.font('bold').fontSize(18).fillColor('#0D47A1').text('Quorvella Pro — Prospects', margin, margin);
    doc.font('regular').fontSize(9).fillColor(grey);
    doc.text(`${prospects.length} total · ${timestamp}`, margin, doc.y + 4);
    const line = doc.y + 10;
    doc.moveTo(margin, line).lineTo(right, line).lineWidth(2).strokeColor('#1976D2').stroke();
    return line + 12;
  };

  const indents = new Map<string, number>();
  const indentOf = (label: string): number => {
    const indent = indents.get(label) ?? doc.font('bold').fontSize(8.5).widthOfString(`${label}: `);
    indents.set(label, indent);
    return indent;
  };
  const oneLine = doc.font('regular').fontSize(8.5).currentLineHeight(true);
  const longest = 500;

  /** The height of a value beside its label. Most fit on one line, which is much quicker to lay out. */
  const measure = ({ label, value, width }: Item): number => {
    const room = width - indentOf(label);
    doc.font('regular').fontSize(8.5);
    if (!value.includes('\n') && doc.widthOfString(value) <= room) return oneLine;
    return Math.min(longest, doc.heightOfString(value, { width: room }));
  };
  const draw = ({ label, value, x, width }: Item, y: number, height: number) => {
    const indent = indentOf(label);
    doc.font('bold').fontSize(8.5).fillColor(grey).text(`${label}:`, x, y, { lineBreak: false });
    const options =
      height === oneLine ? { lineBreak: false } : { width: width - indent, height: longest, ellipsis: true };
    doc
      .font('regular')
      .fillColor('#000000')
      .text(value, x + indent, y, options);
  };

  let y = drawHeader();
  const inside = margin + 10;
  const width = right - margin - 20;
  for (const prospect of prospects) {
    const status = prospect.status.toUpperCase();
    const chipWidth = doc.font('bold').fontSize(7).widthOfString(status) + 16;
    const name = printable(prospect.fullName) || '(no name)';
    const nameOptions = { width: width - chipWidth - 8 };
    const nameHeight = doc.fontSize(12).heightOfString(name, nameOptions);
    const half = width / 2;
    const lines: Item[][] = [
      [
        { label: 'Phone', value: prospect.phone || none, x: inside, width: half - 6 },
        { label: 'City', value: printable(prospect.city) || none, x: inside + half, width: half },
      ],
      prospect.dream ? [{ label: 'Dream', value: printable(prospect.dream), x: inside, width }] : [],
      [{ label: 'Appointment', value: prospect.appointment || none, x: inside, width }],
    ].filter((line) => line.length);
    const heights = lines.map((line) => line.map(measure));
    const height = 20 + nameHeight + 2 + heights.reduce((sum, each) => sum + Math.max(...each) + 4, 0);
    if (y + height > bottom) {
      doc.addPage();
      y = drawHeader();
    }
    doc
      .roundedRect(margin, y, right - margin, height, 6)
      .lineWidth(0.5)
      .strokeColor('#BDBDBD')
      .stroke();
    doc
      .font('bold')
      .fontSize(12)
      .fillColor('#000000')
      .text(name, inside, y + 10, nameOptions);
    doc.roundedRect(right - 10 - chipWidth, y + 10, chipWidth, 15, 4).fill(chipColour(prospect));
    doc
      .fontSize(7)
      .fillColor('#212121')
      .text(status, right - 2 - chipWidth, y + 12.5, { lineBreak: false });
    let at = y + 10 + nameHeight + 6;
    lines.forEach((line, place) => {
      const own = heights[place] as number[];
      for (const [index, item] of line.entries()) draw(item, at, own[index] as number);
      at += Math.max(...own) + 4;
    });
    y += height + 10;
  }

  return finishPdf(doc);
}
