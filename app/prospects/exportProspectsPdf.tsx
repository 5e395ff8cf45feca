import regularFont from '@expo-google-fonts/noto-sans-ethiopic/400Regular/NotoSansEthiopic_400Regular.ttf?url';
import boldFont from '@expo-google-fonts/noto-sans-ethiopic/700Bold/NotoSansEthiopic_700Bold.ttf?url';
import { dateText, formatClockTime, formatShortDate, timeText } from '../core/dates';
import { textTable } from '../core/language';
import look from '../core/look.module.css';
import { navigator } from '../core/navigator';
import { Spinner } from '../core/Spinner';
import { showFloatingSnack } from '../core/snack';
import { shareFile } from '../platform/sharing';
import type { PrintedProspect } from './prospectsPdf';
import type { PdfAnswer, PdfOrder } from './prospectsPdf.worker';
import type { ProspectRecord } from './records';

const text = textTable({
  nothing: {
    am: '⚠️ ምንም ፕሮስፔክት የለም — ለማውረድ',
    en: '⚠️ There are no prospects to download',
    om: '⚠️ Prospect buufamu hin jiru',
    ti: '⚠️ ዝወርድ ፕሮስፔክት የለን',
  },
  busy: { am: 'PDF በመዘጋጀት ላይ…', en: 'Preparing the PDF…', om: "PDF qophaa'aa jira…", ti: 'PDF ይዳሎ ኣሎ…' },
  ready: {
    am: '✓ PDF ተዘጋጅቷል ({n} ፕሮስፔክቶች)',
    en: '✓ The PDF is ready ({n} prospects)',
    om: "✓ PDF qophaa'eera (prospect {n})",
    ti: '✓ PDF ተዳልዩ ({n} ፕሮስፔክት)',
  },
  failed: { am: '⚠️ PDF ማዘጋጀት አልተቻለም፦ ', en: '⚠️ PDF error: ', om: '⚠️ Dogoggora PDF: ', ti: '⚠️ ጌጋ PDF፦ ' },
  offline: {
    am: 'ለመጀመሪያ ጊዜ ኢንተርኔት ያስፈልጋል',
    en: 'the first time needs the internet',
    om: 'yeroo jalqabaaf interneetiin barbaachisa',
    ti: 'ንቀዳማይ ግዜ ኢንተርነት የድሊ',
  },
});

const printed = (record: ProspectRecord): PrintedProspect => ({
  fullName: record.fullName,
  phone: record.phone,
  city: record.city,
  dream: record.dream,
  status: record.status,
  overdue: record.isAppointmentOverdue,
  appointment: record.appointmentDate
    ? `${formatShortDate(record.appointmentDate)} · ${formatClockTime(record.appointmentDate)}`
    : '',
});

async function fetchFont(address: string): Promise<ArrayBuffer> {
  const answer = await fetch(address).catch(() => undefined);
  if (!answer?.ok) throw new Error(text('offline'));
  return answer.arrayBuffer();
}

/** Makes a document of all these prospects and hands it to another app. Leaving the progress dialog stops it. */
export async function exportProspectsPdf(records: readonly ProspectRecord[]): Promise<void> {
  if (!records.length) return showFloatingSnack(text('nothing'), { seconds: 2 });
  let closeProgress = () => {};
  const left = navigator.dialog(text('busy'), (close) => {
    closeProgress = close;
    return (
      <div class={look.dialog} style={{ justifyItems: 'center' }}>
        <Spinner />
        <p role="status">{text('busy')}</p>
      </div>
    );
  });
  const worker = new Worker(new URL('./prospectsPdf.worker.ts', import.meta.url), { type: 'module' });
  const make = async (): Promise<File> => {
    const [regular, bold] = await Promise.all([regularFont, boldFont].map(fetchFont));
    const now = new Date();
    const order = [records.map(printed), { regular, bold }, `${dateText(now)} ${timeText(now)}`] as PdfOrder;
    const answer = await new Promise<PdfAnswer>((resolve) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = ({ message }) => resolve({ error: message || text('offline') });
      worker.postMessage(order);
    });
    if ('error' in answer) throw new Error(answer.error);
    return new File([answer.bytes], `prospects_${Date.now()}.pdf`, { type: 'application/pdf' });
  };
  try {
    const file = await Promise.race([make(), left]);
    if (!file) return;
    closeProgress();
    await left;
    await shareFile(file);
    showFloatingSnack(text('ready', { n: records.length }), { seconds: 2 });
  } catch (error) {
    closeProgress();
    showFloatingSnack(`${text('failed')}${(error as Error).message}`);
  } finally {
    worker.terminate();
  }
}
