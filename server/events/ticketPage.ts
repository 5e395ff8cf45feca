import { paymentFields } from '../../common/events/order';
import { qrSquares } from '../../common/events/qrSquares';
import { saleWords } from '../../common/events/saleWords';
import { howToShow, inFours, ticketWords, typedCode } from '../../common/events/ticketWords';
import { type AttendanceStatus, attendanceWords } from '../../common/events/words';
import { whatsAppLink } from '../../common/phones';
import { correctPayment, paymentNumber, send } from '../../common/sharedWords';
import { type Language, say } from '../../common/words';
import { strangersWait } from '../core/crowds';
import type { Row } from '../core/database';
import { momentInWords } from '../core/days';
import { cleaned, textIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { nobody, post, Refusal, site } from '../core/http';
import { asOpened, corrected, payKey, refuseUsedNumber } from '../core/payments';
import { dropPrivate, keepPrivate } from '../core/privateFiles';
import { siteOf } from '../core/settings';
import { type Html, html, languageOf, pageForm, sendBrokenLink, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import { receiptFile } from '../core/uploads';
import { receiptOwner } from './buying';
import { eventColumns } from './events';
import { refusals } from './events.texts';
import { isLate, owed } from './figures';
import { isMoved } from './holders';
import { ticketsFor } from './mine';
import { texts } from './pages.texts';
import { pagesStyle, paymentInputs, priceOf, timeOf, whenAndWhere } from './salePage';
import worker from './ticketWorker.js?raw';

const holderOf = ({ type_name, holder_name, status }: Row, language: Language) =>
  html`<small>🎟️ ${type_name}</small> <b>${holder_name}</b>${status === 'void' && html` <b>${attendanceWords.void[language]}</b>`}`;

/** The code, as large as the phone allows, and what the door and its holder want to know. */
function code({ qr, code, status, event, attendance }: Row, language: Language): Html {
  const { size, path } = qrSquares(qr);
  const state: AttendanceStatus = attendance.status;
  return html`<p>${event.title}</p>
${
  status !== 'void' &&
  html`<svg viewBox="0 0 ${size} ${size}" shape-rendering="crispEdges" role="img" aria-label="QR"><path d="${path}"/></svg>
<p class="code"><b>${typedCode(code)}</b><br>${inFours(code.slice(8))}</p>`
}
${
  state !== 'not_arrived' &&
  state !== 'void' &&
  html`<p><b>${attendanceWords[state][language]}</b>${attendance.sessions.map(
    ({ title, in_at, out_at }: Row) =>
      html`<br>${title} · ⬆ ${timeOf(in_at, language)}${out_at && html` · ⬇ ${timeOf(out_at, language)}`}`,
  )}</p>`
}
<p>${whenAndWhere(event, language)}</p>`;
}

/** Several stand below each other, one open at a time: a scanner must not see the wrong one. */
function ticketList(tickets: Row[], order: Row, language: Language): Html | Html[] {
  const [first] = tickets;
  if (first && tickets.length === 1)
    return html`<div class="ticket"><h1>${holderOf(first, language)}</h1>${code(first, language)}</div>`;
  const opened = tickets.find(({ status }) => status === 'valid') ?? first;
  return tickets.map((ticket) => {
    const { holder_name: name, holder_phone, ticket_url: link, event, status } = ticket;
    const words = say(ticketWords.yours, language, { name, title: event.title, link });
    const phone = holder_phone === order.buyer_phone ? '' : holder_phone;
    return html`
<details class="ticket" name="ticket" ${ticket === opened && html`open`}><summary>${holderOf(ticket, language)}</summary>${code(ticket, language)}
${name !== order.buyer_name && status !== 'void' && html`<a class="button" href="${whatsAppLink(phone, words)}" rel="noopener">${say(ticketWords.sendTo, language, { name })}</a>`}</details>`;
  });
}

const refusedInWords = ({ pays_back, owed }: Row, language: Language) =>
  pays_back
    ? `↩️ ${say(ticketWords[owed > 0 ? 'paysBack' : 'paidBack'], language)}`
    : `❌ ${say(ticketWords.refused, language)}`;

const keptInWords = ({ held_until }: Row, language: Language) =>
  held_until && Date.parse(held_until) > Date.now()
    ? say(saleWords.keptUntil, language, { time: momentInWords(held_until) })
    : say(saleWords.notKept, language);

/** People mistype: what tells of the payment can be put right until somebody has decided. */
const correcting = ({ key, pay_ref }: Row, language: Language) => html`
<details><summary class="quiet">${say(correctPayment, language)}</summary>${pageForm(
  '/v1/public/ticket_payment.php',
  language,
  html`<input type="hidden" name="key" value="${key}">${asOpened({ pay_ref })}
${paymentInputs(language, pay_ref)}
<button>${say(send, language)}</button>`,
)}</details>`;

/** What has become of the event since it was ordered. */
function news(order: Row, event: Row, language: Language): Html | false {
  const { for_time, for_venue, price, host_name: host, status, pays_back, paid_back, owed } = order;
  if (event.status === 'cancelled') {
    const isPaid = price > 0 && (status !== 'rejected' || pays_back);
    if (!isPaid || (paid_back > 0 && !owed))
      return html`<p class="closed">${say(saleWords.off, language)}${isPaid && html`<br>${say(ticketWords.paidBack, language)}`}</p>`;
    return html`<p class="closed">${say(saleWords.offAsPaid, language, { host })}</p>`;
  }
  if (!for_time || !isMoved({ starts_at: for_time, venue: for_venue }, event)) return false;
  const before = [say(momentInWords(for_time), language), for_venue].filter(Boolean).join(' · ');
  return html`<p class="closed">${say(texts.moved, language)}<br>${say(texts.before, language, { before })}</p>`;
}

/** Of tickets that were cancelled while the event takes place: whom to ask, and for the buyer what becomes of the money. */
function aboutCancelled({ owed, paid_back, host_name: host }: Row, language: Language, isBuyer: boolean): Html {
  const money = isBuyer && (owed > 0 ? 'paysBack' : paid_back > 0 && 'paidBack');
  return html`<p class="closed">${attendanceWords.void[language]}${money && html`<br>↩️ ${say(ticketWords[money], language)}`}
<br>${say(texts.ask, language, { host })}</p>`;
}

/** What a buyer sees until the payment is found, or when it is not. */
function undecided(order: Row, event: Row, language: Language): Html {
  const isRefused = order.status === 'rejected';
  const t = (key: keyof typeof texts) => say(texts[key], language, { host: order.host_name });
  return html`
<section class="top" ${!isRefused && 'data-waits'}><h1>${isRefused ? refusedInWords(order, language) : t('waits')}</h1>
${isRefused && html`<p class="story">${order.reject_reason}</p>`}
${!isRefused && event.status !== 'cancelled' && (order.is_late ? html`<p class="story">${say(saleWords.late, language, { host: order.host_name })}</p>` : html`<p class="story">${t('thenHere')}</p><p>${keptInWords(order, language)}</p>`)}
<p class="gold"><b>🎟️ ${order.quantity} × ${order.type_name} · ${priceOf(order.price * order.quantity, language)}</b></p>
<p><b>${event.title}</b><br>${whenAndWhere(event, language)}</p>
${order.pay_ref && html`<p class="soft">${say(paymentNumber, language, { number: order.pay_ref })}</p>`}
${
  isRefused
    ? html`<a class="button main" href="/event/${event.code}${order.seller ? `/${order.seller}` : ''}?lang=${language}">${t('again')}</a>`
    : html`<a class="button main" href="">${t('look')}</a>`
}</section>
${!isRefused && correcting(order, language)}`;
}

/** The page of one ticket, by its code, or of all that were bought together, by the order's key. */
site((server, database) => {
  server.get<{ Params: { key: string } }>('/ticket/:key', async (request, reply) => {
    const key = (cleaned(request.params.key) as string).toUpperCase();
    const language = languageOf(request);
    const root = siteOf(request);
    const order = await database.row(sql`
      select o.*, ${isLate} as is_late, ${owed} as owed, y.name as type_name, l.full_name as host_name, (select handle from members where id = o.ref_id) as seller,
        (select count(*)::int from tickets where order_id = o.id) as quantity,
        (select row_to_json(e) from (select ${eventColumns(root)}) e) as event
      from ticket_orders o join events e on e.id = o.event_id join ticket_types y on y.id = o.type_id
      join members l on l.id = e.leader_id
      where o.id = coalesce((select id from ticket_orders where key = ${key}), (
        select order_id from tickets where code = ${key}))`);
    if (!order) return sendBrokenLink(request, reply);
    const { event } = order;
    const isReady = order.status === 'approved';
    const which = order.key === key ? sql`o.id = ${order.id}` : sql`t.code = ${key}`;
    const tickets = isReady ? await ticketsFor({ db: database, me: nobody, site: root }, which) : [];
    const isValid = tickets.some(({ status }) => status !== 'void');
    const address = `🎟️ ${event.title}\n${root}/ticket/${key}`;
    return sendPage(request, reply, {
      language,
      title: event.title,
      description: say(momentInWords(event.starts_at), language),
      style: pagesStyle,
      scripted: true,
      body: html`<main>
${news(order, event, language)}
${event.status !== 'cancelled' && tickets.some(({ status }) => status === 'void') && aboutCancelled(order, language, order.key === key)}
${isReady ? [ticketList(tickets, order, language), isValid && html`<p class="soft">${say(howToShow(event.sessions), language)}</p>`] : undecided(order, event, language)}
${
  (isReady ? isValid : order.status !== 'rejected') &&
  html`<section><p class="soft">${say(texts.keep, language)}</p>
<a class="button" href="${whatsAppLink('', address)}" rel="noopener">${say(texts.toWhatsApp, language)}</a></section>`
}
</main>`,
    });
  });

  server.get('/ticket/worker.js', (_request, reply) =>
    reply.type('text/javascript; charset=utf-8').header('cache-control', 'no-cache').send(worker),
  );
});

/** A buyer puts right how they have paid. */
post(
  '/v1/public/ticket_payment.php',
  async (call) => {
    const { db, body, language } = call;
    const key = textIn(body, 'key', 40).toUpperCase();
    const order = await db.row(sql`select * from ticket_orders where key = ${key} for no key update`);
    if (!order) throw new Refusal(404, refusals.noOrder);
    const done = { success: true, page: `/ticket/${key}?lang=${language}` };
    if (order.status !== 'pending') return done; // the page says what was decided
    const pay_ref = corrected(order, body, paymentFields).pay_ref.toUpperCase();
    if (pay_ref.length < 4) throw wrongField('pay_ref', refusals.payRef);
    const isNew = payKey(pay_ref) !== order.pay_key;
    const usedNumber = isNew && (await refuseUsedNumber(call, pay_ref, { kind: 'ticket', id: order.id }));
    if (usedNumber) return usedNumber;
    const receipt = uploadOf(call, 'receipt');
    if (receipt) await dropPrivate(call, order.receipt);
    const path = receipt ? await keepPrivate(call, receiptOwner, receipt) : order.receipt;
    await db.rows(sql`update ticket_orders set pay_ref = ${pay_ref}, receipt = ${path} where id = ${order.id}`);
    return done;
  },
  {
    open: true,
    files: { receipt: receiptFile },
    limit: { times: 60, minutes: 10, unless: strangersWait },
  },
);
