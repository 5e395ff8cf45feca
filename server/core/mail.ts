import { mkdir, writeFile } from 'node:fs/promises';
import { createTransport } from 'nodemailer';
import { dataPath, settings } from './settings';

interface Mail {
  to: string;
  subject: string;
  text: string;
}

const smtp = settings.smtpUrl ? createTransport(settings.smtpUrl) : undefined;

/** Sends a mail; without a mail server it lands as a text file in the data folder's `outbox`. */
export async function sendMail({ to, subject, text }: Mail): Promise<void> {
  if (smtp) {
    await smtp.sendMail({ from: settings.mailFrom, to, subject, text });
    return;
  }
  const name = `${new Date().toISOString().replace(/[:.]/g, '-')} ${to.replace(/[^\w@.-]/g, '_')}.txt`;
  await mkdir(dataPath('outbox'), { recursive: true });
  await writeFile(dataPath('outbox', name), `To: ${to}\nSubject: ${subject}\n\n${text}\n`);
}
