import { join } from 'node:path';

const dataFolder = process.env.DATA_DIR || 'data';
/** Where one of these is set, real members come, even if the name of another is mistyped. */
const isForMembers = ['DATABASE_URL', 'PUBLIC_URL', 'ADMIN_EMAIL'].some((name) => process.env[name]);

/** Everything that can be set from outside, by environment variables; each has a value that works. */
export const settings = {
  port: Number(process.env.PORT ?? 8080),
  host: process.env.HOST ?? '127.0.0.1',
  /** How many web servers stand in front, one behind the other: so many are believed who has called them. */
  proxies: Number(process.env.PROXIES ?? 1),
  dataFolder,
  databaseUrl: process.env.DATABASE_URL ?? '',
  /** Demo accounts, whose password everybody knows, never come among real members by themselves. */
  demo: (process.env.DEMO ?? (isForMembers ? '0' : '1')) === '1',
  demoPassword: process.env.DEMO_PASSWORD ?? 'demo1234',
  /** The first member of an empty database, a super admin: everybody else joins below. */
  adminEmail: process.env.ADMIN_EMAIL ?? '',
  adminPassword: process.env.ADMIN_PASSWORD ?? '',
  /** The address that members reach the server at, for links in mails and notifications. */
  publicUrl: (process.env.PUBLIC_URL ?? '').replace(/\/+$/, ''),
  /** For trying things out: push messages also go to a push service on this machine, over plain HTTP too. */
  pushToLocal: process.env.PUSH_TO_LOCAL === '1',
  /** Reports are in dollars, a team's sales are shown in birr. */
  birrPerDollar: Number(process.env.BIRR_PER_DOLLAR ?? 150),
  /** What the platform keeps of a coaching appointment's price, in percent. */
  coachingFee: Number(process.env.COACHING_FEE ?? 10),
  /** Questions that a member may ask the AI coach in a day; 0 is without a limit. */
  coachQuestions: Number(process.env.COACH_QUESTIONS ?? 20),
  /** The site of the outside training platform that the app leads to. */
  zentrovaUrl: process.env.ZENTROVA_URL ?? '',
  /** Minutes of sound and picture that all people in live sessions have together in a month; 0 is without a limit. */
  liveMinutes: Number(process.env.LIVE_MINUTES ?? 0),
  smtpUrl: process.env.SMTP_URL ?? '',
  mailFrom: process.env.MAIL_FROM ?? 'Quorvella Pro <no-reply@example.org>',
  /** A LiveKit server for calls and rooms; without it a small one that comes along carries them. */
  livekitUrl: (process.env.LIVEKIT_URL ?? '').replace(/\/+$/, ''),
  livekitKey: process.env.LIVEKIT_KEY ?? '',
  livekitSecret: process.env.LIVEKIT_SECRET ?? '',
  aiUrl: process.env.AI_URL ?? '',
  aiKey: process.env.AI_KEY ?? '',
  aiModel: process.env.AI_MODEL ?? 'default',
};

/** What whoever runs the server can put right: they read one line, and no list of functions. */
export class CannotStart extends Error {}

/** The address of this site, as it is set or as the caller knows it; without a slash at its end. */
export const siteOf = ({ protocol, host }: { protocol: string; host: string }): string =>
  settings.publicUrl || `${protocol}://${host}`;

export const dataPath = (...parts: string[]) => join(settings.dataFolder, ...parts);
