import { mkdir, writeFile } from 'node:fs/promises';
import { createTransport } from 'nodemailer';
import { dataPath, settings } from './settings';

interface Mail {
  to: string;
  subject: string;
  text: string;
}

const smtp = settings.smtpUrl ? createTransport(settings.smtpUrl) : undefined;

/** Sends a mail, and tells whether it was taken; a line in the log says why not. */
export async function sendMail(mail: Mail): Promise<boolean> {
  try {
    await (smtp ? smtp.sendMail({ from: settings.mailFrom, ...mail }) : writeMail(mail));
    return true;
  } catch (error) {
    console.error(`A mail to ${mail.to} was not sent: ${(error as Error).message.replace(/\s+/g, ' ')}`);
    return false;
  }
}

/** Without a mail server it lands as a text file in the data folder's `outbox`. */
async function writeMail({ to, subject, text }: Mail): Promise<void> {
  const name = `${new Date().toISOString().replace(/[:.]/g, '-')} ${to.replace(/[^\w@.-]/g, '_')}.txt`;
  await mkdir(dataPath('outbox'), { recursive: true });
  await writeFile(dataPath('outbox', name), `To: ${to}\nSubject: ${subject}\n\n${text}\n`);
}
