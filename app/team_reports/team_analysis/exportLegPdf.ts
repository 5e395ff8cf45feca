/*
 * Turns an analysed leg into finished text and has it printed and shared. The wording, number
 * formats and language are settled here, on the page's side; the layout is left to the worker,
 * which receives plain strings and arrays. The PDF builder is imported as a type alone, so its
 * code is not pulled in with the screen.
 */
import { dateText } from '../../../common/dates';
import { formatThousands } from '../../../common/money';
import { legLetter } from '../../../common/network/legWords';
import { momentInWords } from '../../core/dates';
import { printable } from '../../core/pdf/document';
import { sharePdf } from '../../core/pdf/sharePdf';
import { percentText } from '../../network/averages';
import { legLabel, myLegs } from '../../network/myLegs';
import { legText } from '../legs/legReport.texts';
import { type AnalyzedLeg, analyzeLeg, legGoals, percentOf } from './legAnalysis';
import type { buildLegPdf, PrintedLeg } from './legPdf';
import { analysisText as text } from './TeamReportsScreen.texts';

function printedLeg(leg: AnalyzedLeg, now: Date): PrintedLeg {
  const label = legLabel(leg.leg);
  // The fonts cannot draw every character a leg may be named with. A name of emoji alone leaves
  // nothing printable, and the label takes its place; the title then shows the label once instead
  // of twice.
  const name = printable(myLegs.nameOf(leg.leg)) || label;
  // Judged anew with the printable name, because the summary puts the name inside its sentence.
  const advice = analyzeLeg(leg, name);
  // Used for goals, where 0 means that none is set and a dash is printed. Results go to
  // formatThousands directly, as a result of 0 is a real figure.
  const figure = (value: number) => (value ? formatThousands(value) : '—');
  // Each row of figures has four cells, to match the four columns that buildLegPdf draws. The 80%
  // printed as the goal of performance repeats the step in legAnalysis from which performance is
  // good; the two must change together.
  return {
    title: name === label ? label : `${label} — ${name}`,
    subtitle: `${text('title')} · ${text('period')}`,
    made: text('made', { at: momentInWords(now) }),
    page: text('page'),
    figuresTitle: text('figures'),
    figures: [
      [text('figure'), text('goal'), text('result'), text('reached')],
      ...legGoals(leg).map(([key, result, goal]) => [
        text(key),
        figure(goal),
        formatThousands(result),
        goal ? `${percentOf(result, goal)}%` : '—',
      ]),
      [text('ibo'), '—', formatThousands(leg.ibo), '—'],
      [text('trainees'), '—', formatThousands(leg.trainees), '—'],
      ...(leg.leaders ? [[text('leaders'), '—', formatThousands(leg.leaders), '—']] : []),
      [text('performance'), '80%', percentText(leg.performance), '—'],
    ],
    summaryTitle: text('summary'),
    summary: advice.summary,
    lists: [
      { title: text('strengths'), colour: '#16A34A', texts: advice.strengths },
      { title: text('improve'), colour: '#B45309', texts: advice.areasToImprove },
      { title: text('actions'), colour: '#DC2626', texts: advice.recommendedActions },
    ],
    closing: [
      label,
      legText('n_members', { n: formatThousands(leg.members) }),
      `${text('ibo')} ${formatThousands(leg.ibo)}`,
      `${text('trainees')} ${formatThousands(leg.trainees)}`,
    ].join(' • '),
  };
}

/** Makes a document of a leg's analysis and hands it to another app. */
export function exportLegPdf(leg: AnalyzedLeg): Promise<void> {
  // One moment serves both the printed time and the file name, so they cannot fall on different
  // days around midnight.
  const now = new Date();
  // The worker's address is written out inside the call because bundlers recognise a worker file
  // by this very form.
  return sharePdf<typeof buildLegPdf>({
    worker: new Worker(new URL('./legPdf.worker.ts', import.meta.url), { type: 'module' }),
    content: [printedLeg(leg, now)],
    fileName: `Team-Report-Leg-${legLetter(leg.leg)}-${dateText(now)}.pdf`,
  });
}
