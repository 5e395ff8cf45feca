import regularFont from '@expo-google-fonts/noto-sans-ethiopic/400Regular/NotoSansEthiopic_400Regular.ttf?url';
import boldFont from '@expo-google-fonts/noto-sans-ethiopic/700Bold/NotoSansEthiopic_700Bold.ttf?url';
import { shareFile } from '../../platform/sharing';
import look from '../../ui/look.module.css';
import { Spinner } from '../../ui/Spinner';
import { textTable } from '../language';
import { navigator } from '../navigator';
import { showFloatingSnack } from '../snack';
import type { PdfAnswer, PdfBuild } from './document';

const text = textTable({
  busy: { am: 'PDF በመዘጋጀት ላይ…', en: 'Preparing the PDF…', om: "PDF qophaa'aa jira…", ti: 'PDF ይዳሎ ኣሎ…' },
  ready: { am: '✓ PDF ተዘጋጅቷል', en: '✓ The PDF is ready', om: "✓ PDF qophaa'eera", ti: '✓ PDF ተዳልዩ' },
  failed: { am: '⚠️ PDF ማዘጋጀት አልተቻለም፦ ', en: '⚠️ PDF error: ', om: '⚠️ Dogoggora PDF: ', ti: '⚠️ ጌጋ PDF፦ ' },
  offline: {
    am: 'ለመጀመሪያ ጊዜ ኢንተርኔት ያስፈልጋል',
    en: 'the first time needs the internet',
    om: 'yeroo jalqabaaf interneetiin barbaachisa',
    ti: 'ንቀዳማይ ግዜ ኢንተርነት የድሊ',
  },
});

async function fetchFont(address: string): Promise<ArrayBuffer> {
  const answer = await fetch(address).catch(() => undefined);
  if (!answer?.ok) throw new Error(text('offline'));
  return answer.arrayBuffer();
}

interface Order<Content extends unknown[]> {
  /** Runs `buildHere` with this kind of document; it is ended here. */
  worker: Worker;
  content: Content;
  fileName: string;
  /** Said when it is done. */
  ready?: string;
}

/** Makes a document and hands it to another app. Leaving the progress dialog stops it. */
export async function sharePdf<Build extends PdfBuild<any>>({
  worker,
  content,
  fileName,
  ready = text('ready'),
}: Order<Build extends PdfBuild<infer Content> ? Content : never>): Promise<void> {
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
  const make = async (): Promise<File> => {
    const [regular, bold] = await Promise.all([regularFont, boldFont].map(fetchFont));
    const answer = await new Promise<PdfAnswer>((resolve) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = ({ message }) => resolve({ error: message || text('offline') });
      worker.postMessage([{ regular, bold }, ...content]);
    });
    if ('error' in answer) throw new Error(answer.error);
    return new File([answer.bytes], fileName, { type: 'application/pdf' });
  };
  try {
    const file = await Promise.race([make(), left]);
    if (!file) return;
    closeProgress();
    await left;
    await shareFile(file);
    showFloatingSnack(ready, { seconds: 2 });
  } catch (error) {
    closeProgress();
    showFloatingSnack(`${text('failed')}${(error as Error).message}`);
  } finally {
    worker.terminate();
  }
}
