import type { FastifyReply, FastifyRequest } from 'fastify';
import { type Language, type Readable, say } from '../../common/words';
import { sendText } from './files';
import { formPolicy, plainPolicy } from './headers';
import { siteOf } from './settings';

/** Text that is HTML already. */
export class Html {
  constructor(readonly text: string) {}
}

const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);

type Value = string | number | Html | false | null | undefined | Value[];

function put(value: Value): string {
  if (Array.isArray(value)) return value.map(put).join('');
  return value instanceof Html ? value.text : escaped(String(value || value === 0 ? value : ''));
}

/** HTML in which every value is shown as text, unless it is `Html` itself. */
export const html = (strings: TemplateStringsArray, ...values: Value[]): Html =>
  new Html(strings.reduce((text, next, place) => text + put(values[place - 1]) + next));

const names: Record<Language, string> = { am: 'አማ', en: 'EN', ti: 'ትግ', om: 'OM' };

/** The language of a page on the site: chosen on it, or the browser's own, or Amharic. */
export function languageOf(request: FastifyRequest): Language {
  const { lang } = request.query as { lang?: unknown };
  const wanted = `${lang},${request.headers['accept-language']}`.split(',').map((each) => each.trim().slice(0, 2));
  return (wanted.find((each) => each in names) ?? 'am') as Language;
}

/** Text is as large as the reader has set it on the phone, as in the app. */
const style = `
html{font-size:min(max(100%,16px*env(preferred-text-scale,1)),100vw/15)}
*{box-sizing:border-box;margin:0}
body{min-height:100vh;padding:24px 20px;display:flex;flex-direction:column;align-items:center;gap:16px;color:#f4f1e8;
background:linear-gradient(#8b5cf640,#020617 60%) #020617;font:400 1rem/1.5 Roboto,"Noto Sans","Noto Sans Ethiopic",system-ui,sans-serif;text-align:center}
header,main{width:100%;max-width:420px}
header{display:flex;flex-wrap:wrap;align-items:center;gap:0 8px;font-size:0.9375rem;font-weight:800;white-space:nowrap}
header img{width:32px;height:32px;border-radius:8px}
nav{margin-left:auto;display:flex}
nav a{min-width:36px;padding:12px 4px;color:#a9b0c3;font-size:0.8125rem;text-decoration:none}
nav a[aria-current]{color:#ffd86b}
main{margin:auto;padding:28px 20px;display:flex;flex-direction:column;align-items:center;gap:14px;background:#0f1424;border:1px solid #ffffff14;border-radius:24px;overflow-wrap:anywhere}
h1{font-size:1.5rem;line-height:1.25}
.face{width:128px;height:128px;border-radius:50%;border:3px solid #d4af37;object-fit:cover;display:grid;place-items:center;background:#020617;color:#d4af37;font-size:3.25rem;font-weight:700}
.chip{padding:6px 16px;border-radius:99px;background:#d4af37;color:#1b1503;font-weight:700}
.leg{display:flex;align-items:center;gap:10px;padding:6px 18px 6px 6px;border:1px solid var(--c);border-radius:99px;font-weight:700;text-align:left}
.leg b{flex:none;display:grid;place-items:center;width:36px;height:36px;border-radius:50%;overflow:hidden;background:linear-gradient(#0004,#0004) var(--c)}
.leg img{width:36px;height:36px;object-fit:cover}
.soft{color:#a9b0c3}
.note{width:100%;padding:14px;border-radius:14px;background:#ffffff0d}
a.button{width:100%;padding:13px;border-radius:14px;border:1px solid #d4af3780;color:#ffd86b;font-weight:700;text-decoration:none}
a.main{background:#d4af37;color:#1b1503}
:focus-visible{outline:2px solid #ffd86b;outline-offset:2px}
@media(max-width:21.5625rem){header img{display:none}}`;

interface SitePage {
  language: Language;
  title: string;
  /** For the preview that messengers show of a link. */
  description: string;
  /** Path of an upload. */
  picture?: string | null;
  /** Styles of its own, after those that all pages have. */
  style?: string;
  /** It has forms, pictures to open or voices to record: a small script makes them better. */
  scripted?: boolean;
  /** For the one who is signed in: no browser keeps it. */
  personal?: boolean;
  body: Html;
}

/** Answers with a page for people without the app: a few kilobytes, which need no script. */
export function sendPage(
  request: FastifyRequest,
  reply: FastifyReply,
  page: SitePage,
  status = 200,
): Promise<FastifyReply> {
  const root = siteOf(request);
  const languages = Object.entries(names).map(
    ([code, name]) =>
      html`<a href="?${String(new URLSearchParams({ ...(request.query as object), lang: code }))}" lang="${code}" ${code === page.language && new Html('aria-current="true"')}>${name}</a>`,
  );
  const { text } = html`<!doctype html>
<html lang="${page.language}">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="text-scale" content="scale">
<meta name="theme-color" content="#020617">
<title>${page.title} · Quorvella Pro</title>
<meta name="description" content="${page.description}">
<meta property="og:site_name" content="Quorvella Pro">
<meta property="og:title" content="${page.title}">
<meta property="og:description" content="${page.description}">
<meta property="og:image" content="${root}${page.picture || '/icon-512.png'}">
<link rel="icon" href="/favicon.svg">
${page.scripted && html`<script type="module" src="/site.js"></script>`}
<style>${new Html(style + (page.style ?? ''))}</style>
</head>
<body>
<header><img src="/icon-192.png" alt="">Quorvella Pro<nav>${languages}</nav></header>
${page.body}
</body>
</html>`;
  const policy = page.scripted ? formPolicy : plainPolicy;
  reply.code(status).type('text/html; charset=utf-8');
  reply.headers({ 'cache-control': page.personal ? 'no-store' : 'no-cache', 'content-security-policy': policy });
  return sendText(request, reply, text);
}

/**
 * A form on a page, for a call that strangers may make. They are told the `message` that it answers with: in place where
 * scripts run, otherwise on a page of its own. An answer with a `page` of this site leads there instead.
 */
export const pageForm = (path: `/v1/${string}`, language: Language, fields: Html): Html => html`
<form method="post" enctype="multipart/form-data" action="/api${path}?lang=${language}">
${fields}
</form>`;

const back = {
  am: 'ወደ ገጹ ተመለስ',
  en: 'Back to the page',
  om: "Gara fuulaatti deebi'i",
  ti: 'ናብቲ ገጽ ተመለስ',
};

/** The page of this site that a form was sent from. */
export function pageBefore({ headers, host }: FastifyRequest): string {
  const [, site, path = ''] = /^https?:\/\/([^/]+)(\/.*)/.exec(headers.referer ?? '') ?? [];
  return site === host ? path : '';
}

/** A page that only says something. */
export function sendNote(
  request: FastifyRequest,
  reply: FastifyReply,
  status: number,
  words: Readable,
  more: Readable = '',
): Promise<FastifyReply> {
  const language = languageOf(request);
  const [title, description] = [say(words, language), say(more, language)];
  const before = request.method === 'POST' && pageBefore(request);
  const body = html`<main>
<h1>${title}</h1>
<p class="soft">${description}</p>
${before && html`<a class="button" href="${before}">← ${back[language]}</a>`}
</main>`;
  return sendPage(request, reply, { language, title, description, body }, status);
}

const broken = {
  title: {
    am: 'ይህ ሊንክ አይሰራም',
    en: 'This link does not work',
    om: 'Liinkiin kun hin hojjetu',
    ti: 'እዚ ሊንክ ኣይሰርሕን',
  },
  askAgain: {
    am: 'ሊንኩን የላከልዎትን ሰው አዲስ ሊንክ ይጠይቁ።',
    en: 'Ask the person who sent it to you for a new one.',
    om: 'Nama siif erge liinkii haaraa gaafadhu.',
    ti: 'ነቲ ዝሰደደልኩም ሰብ ሓድሽ ሊንክ ሕተቱ።',
  },
};

/** For a link that leads to nobody. */
export const sendBrokenLink = (request: FastifyRequest, reply: FastifyReply): Promise<FastifyReply> =>
  sendNote(request, reply, 404, broken.title, broken.askAgain);
