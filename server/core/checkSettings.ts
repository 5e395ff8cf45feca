import { accessSync, constants, existsSync, mkdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { dataPath, settings } from './settings';

// Loaded before all else: a wrong setting is told in a line that says what to do, and not by what fails of it later.

const wrong: string[] = [];

/** How each address begins, and what one looks like. None is shown as it is set: there may be a password in it. */
const addresses: Record<string, [begins: RegExp, example: string]> = {
  DATABASE_URL: [/^postgres(ql)?:/, 'postgresql://user:password@127.0.0.1:5432/quorvella'],
  PUBLIC_URL: [/^https?:/, 'https://app.example.org'],
  SMTP_URL: [/^smtps?:/, 'smtps://user:password@mail.example.org'],
  AI_URL: [/^https?:/, 'https://ai.example.org/v1'],
  LIVEKIT_URL: [/^(ws|http)s?:/, 'wss://media.example.org'],
  ZENTROVA_URL: [/^https?:/, 'https://training.example.org'],
};
for (const [name, [begins, example]] of Object.entries(addresses)) {
  const value = process.env[name];
  if (!value) continue;
  // Such signs end the part where the password stands: what follows them would be taken for something else.
  if (/^\w+:\/\/[^@]*[/?#].*@/.test(value))
    wrong.push(`${name}: in a password, write % as %25, / as %2F, ? as %3F, # as %23 and @ as %40.`);
  else if (!begins.test(value) || !URL.canParse(value)) wrong.push(`${name} has to be an address like ${example}`);
}

for (const name of ['PORT', 'PROXIES', 'BIRR_PER_DOLLAR', 'COACHING_FEE', 'COACH_QUESTIONS', 'LIVE_MINUTES'])
  if (!/^\d+(\.\d+)?$/.test(process.env[name] ?? '0')) wrong.push(`${name} has to be a number.`);
if (settings.port > 65535) wrong.push('PORT has to be at most 65535.');

if (settings.coachingFee > 100) wrong.push('COACHING_FEE is in percent: at most 100.');

if (!/[^\s<>@]+@[^\s<>@]+/.test(settings.mailFrom))
  wrong.push('MAIL_FROM needs an address, as in: Quorvella Pro <no-reply@example.org>');
if (!settings.adminEmail !== !settings.adminPassword)
  wrong.push('ADMIN_EMAIL and ADMIN_PASSWORD belong together: set both, or none.');
if (settings.livekitUrl && !(settings.livekitKey && settings.livekitSecret))
  wrong.push('LIVEKIT_URL needs LIVEKIT_KEY and LIVEKIT_SECRET beside it.');

try {
  mkdirSync(settings.dataFolder, { recursive: true });
  for (const folder of [dataPath(), dataPath('database')]) if (existsSync(folder)) accessSync(folder, constants.W_OK);
} catch (error) {
  const { code } = error as NodeJS.ErrnoException;
  wrong.push(
    `DATA_DIR: nothing can be stored in ${resolve(dataPath())} (${code}). Give that folder to the user who runs the server, or set another.`,
  );
}

if (wrong.length) {
  console.error(wrong.join('\n'));
  process.exit(1);
}
