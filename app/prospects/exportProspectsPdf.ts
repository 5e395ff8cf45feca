import { momentInWords } from '../core/dates';
import { textTable } from '../core/language';
import { sharePdf } from '../core/pdf/sharePdf';
import { showFloatingSnack } from '../core/snack';
import type { ProspectRecord } from './prospects';
import type { buildProspectsPdf, PrintedProspect } from './prospectsPdf';

const text = textTable({
  nothing: {
    am: '⚠️ ምንም ፕሮስፔክት የለም — ለማውረድ',
    en: '⚠️ There are no prospects to download',
    om: '⚠️ Prospect buufamu hin jiru',
    ti: '⚠️ ዝወርድ ፕሮስፔክት የለን',
  },
  ready: {
    am: '✓ PDF ተዘጋጅቷል ({n} ፕሮስፔክት)',
    en: '✓ The PDF is ready ({n} prospect{s})',
    om: "✓ PDF qophaa'eera (prospect {n})",
    ti: '✓ PDF ተዳልዩ ({n} ፕሮስፔክት)',
  },
});

const printed = (record: ProspectRecord): PrintedProspect => ({
  fullName: record.fullName,
  phone: record.phone,
  city: record.city,
  dream: record.dream,
  status: record.status,
  overdue: record.isAppointmentOverdue,
  appointment: record.appointmentDate ? momentInWords(record.appointmentDate) : '',
});

/** Makes a document of all these prospects and hands it to another app. */
export async function exportProspectsPdf(records: readonly ProspectRecord[]): Promise<void> {
  if (!records.length) return showFloatingSnack(text('nothing'), { seconds: 2 });
  const now = new Date();
  await sharePdf<typeof buildProspectsPdf>({
    worker: new Worker(new URL('./prospectsPdf.worker.ts', import.meta.url), { type: 'module' }),
    content: [records.map(printed), momentInWords(now)],
    fileName: `prospects_${Date.now()}.pdf`,
    ready: text('ready', { n: records.length }),
  });
}
