/*
 * Builds the HTML of the presentation's pages from rows that are already loaded; nothing here asks
 * the database. A browser without a place gets registering; the other views return a content part,
 * which bodyOf puts into frame with the tabs, except that theOrder also stands alone on a closed
 * page. What visitors do goes out through form, which adds the browser's key, to the addresses
 * under /v1/public. Orders are worded by stateOf, which reduces their status to three states.
 */
import { randomBytes } from 'node:crypto';
import { longestOf } from '../../../common/fields';
import { birrText } from '../../../common/money';
import { askFields, purchaseFields, registrationFields } from '../../../common/outreach/visitor';
import { type Language, say, type Values } from '../../../common/words';
import { coachingStyle, timeChoice } from '../../academy/coachingPage';
import { freeTimes } from '../../academy/coachingTimes';
import { face, film, sayIn, story } from '../../account/publicProfile.views';
import type { Connection, Row } from '../../core/database';
import { momentInWords } from '../../core/days';
import type { Me } from '../../core/http';
import { asOpened } from '../../core/payments';
import { linkWith } from '../../core/privateFiles';
import { type Html, html, pageForm } from '../../core/sitePage';
import { addressOfFile } from './gallery';
import ownStyle from './page.css?raw';
import { texts } from './page.texts';
import { addressOf, isDecided, paths } from './place';

/**
 * The page's own rules come last, so they win over the coaching rules of equal weight.
 */
export const presentationStyle = coachingStyle + ownStyle;

export interface Page {
  db: Connection;
  member: Row;
  /** Nobody has registered with this browser yet where there is none. */
  place: Row | undefined;
  language: Language;
  /** Of the browser. */
  key: string;
}

/**
 * Every text can use the member's name without being given it; a `name` among the values would
 * replace it.
 */
const sayFor =
  ({ member, language }: Page) =>
  (key: keyof typeof texts, values: Values = {}) =>
    say(texts[key], language, { name: member.full_name, ...values });

/**
 * The cookie with the key is limited to /g and doesn't reach these paths, so each form brings the
 * key itself. placeIn finds the place and the visitor by it.
 */
const form = ({ language, key }: Page, path: `/v1/${string}`, fields: Html) =>
  pageForm(path, language, html`<input type="hidden" name="key" value="${key}">${fields}`);

/** Tells what is new from what comes again. */
const ownId = () => html`<input type="hidden" name="client_id" value="${randomBytes(16).toString('hex')}">`;

const field = (name: string, label: string, more: Html = html``) =>
  html`<label class="field">${label}<input name="${name}" ${more}></label>`;

/** The first thing that a stranger sees. */
export function registering(page: Page): Html {
  const { member, language } = page;
  // The key has no place yet that would lead to a member, so this form also names the member by
  // handle.
  const t = sayFor(page);
  const own = sayIn(language, member.full_name);
  return html`<main>
<div class="top invitation">
${face(member.full_name, member.profile_photo)}
<p class="gold">${t('invites')}</p>
<h1>${t('title')}</h1>
<p class="soft">${t('about')}</p>
</div>
${form(
  page,
  '/v1/public/gate_register.php',
  html`<input type="hidden" name="member" value="${member.handle}">
${field('full_name', own('fullName'), html`required maxlength="${longestOf(registrationFields.full_name)}" autocomplete="name"`)}
${field('phone', own('phone'), html`type="tel" required maxlength="${longestOf(registrationFields.phone)}" autocomplete="tel" placeholder="09…"`)}
${field('country', t('country'), html`maxlength="${longestOf(registrationFields.country)}" autocomplete="country-name"`)}
<button>${t('start')}</button>
<p class="soft small-print">${t('whoSees')}</p>`,
)}
</main>`;
}

/**
 * The order here is the order of the tabs. Each name is also the last part of the tab's address
 * and the key of its text; the empty one is the presentation itself, whose text is `presentation`.
 */
const signs = { '': '🎬', company: '🏢', prices: '🎓', talk: '💬' };
export type Tabs = Record<'company' | 'prices', boolean>;

/**
 * Whatever isn't decided counts as 'checking'. The three results are keys of texts, also with
 * `More` behind them, so a new state needs both texts.
 */
const stateOf = ({ status }: Row) =>
  (isDecided({ status }) ? status : 'checking') as 'approved' | 'rejected' | 'checking';

/** What every further page has: whose it is, and where else one can go. */
export function frame(page: Page, tabs: Tabs, current: string, content: Html | Html[], order: Row | undefined): Html {
  const { member, language } = page;
  const t = sayFor(page);
  // `tabs` speaks only of company and prices; the presentation and talk are missing there and so
  // stay shown.
  const shown = Object.entries(signs).filter(([tab]) => tabs[tab as keyof Tabs] ?? true);
  return html`<main>
<a class="coach" href="/u/${member.handle}?lang=${language}">${face(member.full_name, member.profile_photo, 'small')} ${member.full_name}</a>
${order && current !== 'order' && html`<a class="service" href="${addressOf(member, language, 'order')}"><b>${t(stateOf(order))}</b> <span>${order.item[language]} · ${order.ref}</span></a>`}
${content}
<a class="quiet" href="${addressOf(member, language, 'new')}">${t('somebodyElse')}</a>
</main>
<nav class="tabs">${shown.map(
    ([tab, sign]) => html`
<a href="${addressOf(member, language, tab)}" ${tab === current && html`aria-current="page"`}><i aria-hidden="true">${sign}</i>${t((tab || 'presentation') as keyof typeof texts)}</a>`,
  )}</nav>`;
}

export function choosing(page: Page): Html {
  const t = sayFor(page);
  return html`<section class="choices"><h1>${t('interest')}</h1>
${paths.map((path) =>
  form(
    page,
    '/v1/public/gate_path.php',
    html`<input type="hidden" name="path" value="${path}"><button>${t(path)}<small>${t(`${path}More`)}</small></button>`,
  ),
)}</section>`;
}

export function showing(page: Page, steps: Row[], step: Row, seen: number): Html {
  const { member, language } = page;
  const t = sayFor(page);
  // Found by identity, so `step` must be the very object from `steps`; a copy would give -1. As
  // pages count from 1, `at` is also the page before: the third step has `at` 2, is shown as part
  // 3 and leads back to page 2. The first has 0 and leads back to the choice of a path.
  const at = steps.indexOf(step);
  // The bar shows how many steps were seen, not where this one stands: back on part 1 after three
  // of five, it still shows 3 of 5.
  return html`<section class="step">
<p class="soft">${t('part', { n: at + 1, of: steps.length })}${step.duration && ` · 🎬 ${step.duration}`}</p>
<progress max="${steps.length}" value="${seen}"></progress>
<h1>${step.title}</h1>
${step.film && html`<div class="screen" data-watched="/api/v1/public/gate_film.php">${film(sayIn(language, member.full_name), step.film, '', 'metadata')}</div>`}
${step.content && html`<p class="story">${step.content}</p>`}
${form(page, '/v1/public/gate_step.php', html`<input type="hidden" name="step" value="${step.id}"><button>${t('next')}</button>`)}
<a class="quiet" href="${addressOf(member, language, at || 'interest')}">${t('back')}</a>
</section>`;
}

export function ending(page: Page, steps: Row[], tabs: Tabs): Html {
  const { member, language, place } = page;
  const t = sayFor(page);
  const ways = (['talk', 'prices', 'company'] as const).filter((tab) => tab === 'talk' || tabs[tab]);
  // Without steps the heading is another one and the list for watching again is left out. In that
  // list `place` is the index of a step, not the visitor's place: index 0 links to page 1.
  return html`<section class="choices"><h1>${t(steps.length ? 'thanks' : 'inPerson')}</h1>
<p class="soft">${t('whatNow')}</p>
${ways.map((tab) => html`<a class="button" href="${addressOf(member, language, tab)}">${signs[tab]} ${t(tab)}</a>`)}
${place?.path && place.path !== 'both' && form(page, '/v1/public/gate_path.php', html`<input type="hidden" name="path" value="both"><button>${t('others')}</button>`)}
</section>
${
  steps.length > 0 &&
  html`<section><h2>${t('again')}</h2>
<ol class="parts">${steps.map(({ title }, place) => html`<li><a href="${addressOf(member, language, place + 1)}">${title}</a></li>`)}</ol></section>`
}`;
}

export function company(page: Page, files: Row[]): Html {
  const show = (file: Row) => {
    // `&thumb=1` is appended below, so this address must already have a query.
    const address = addressOfFile(file);
    // Takes off just the last ending: "office.front.jpg" becomes "office.front".
    const title = file.name.replace(/\.\w+$/, '');
    return file.kind === 'pdf'
      ? html`<a class="paper" href="${address}" target="_blank"><i aria-hidden="true">📄</i>${title}</a>`
      : html`<figure><a class="picture" href="${address}"><img src="${address}&thumb=1" alt="${title}" loading="lazy"></a>
<figcaption>${title}</figcaption></figure>`;
  };
  // A Set keeps the order in which folders first appear, so the order of `files` decides: files in
  // A, B, A give the headings A, B.
  const folders = [...new Set(files.map(({ folder }) => folder as string))];
  return html`<section><h1>${sayFor(page)('company')}</h1></section>
${folders.map(
  (name) => html`<section><h2>${name}</h2>
<div class="gallery">${files.filter(({ folder }) => folder === name).map(show)}</div></section>`,
)}`;
}

export function prices(page: Page, offers: Row[]): Html {
  const t = sayFor(page);
  // Training comes before packages whatever the order of the offers, and a kind without offers
  // gets no heading. An offer of a third kind would not appear until it is added here.
  const kinds = (['training', 'package'] as const).filter((kind) => offers.some((offer) => offer.kind === kind));
  return html`<section><h1>${t('prices')}</h1></section>
${kinds.map(
  (kind) =>
    html`<section><h2>${t(kind)}</h2>${offers
      .filter((offer) => offer.kind === kind)
      .map(
        ({ id, title, description, price }) => html`<article class="offer"><h3>${title}</h3>
<p class="price">${birrText(price, page.language)}</p>
${story(description)}
${form(page, '/v1/public/gate_choose.php', html`<input type="hidden" name="offer" value="${id}"><button>${t('buy')}</button>`)}</article>`,
      )}</section>`,
)}`;
}

/**
 * Not required: the form can go out without a file, and theOrder offers the field again.
 */
const receiptField = (label: string) =>
  html`<label class="file">${label}<input type="file" name="receipt" accept="image/*,application/pdf" data-width="1200"></label>`;

const numberField = (label: string, known = '') =>
  field(
    'pay_ref',
    label,
    html`value="${known}" maxlength="${longestOf(purchaseFields.pay_ref)}" autocomplete="off" autocapitalize="characters" spellcheck="false" placeholder="DFG45H78K"`,
  );

export function buying(page: Page, offer: Row, accounts: Row[]): Html {
  const t = sayFor(page);
  // The form carries the price that the buyer saw beside the offer's id. ownId is drawn anew each
  // time the page is built, so sending the same page twice repeats the id, while a page loaded
  // again has a new one. The first account is chosen beforehand; without accounts no `paid_to` is
  // sent.
  return html`<section><h1>${offer.title}</h1></section>
${form(
  page,
  '/v1/public/gate_pay.php',
  html`<input type="hidden" name="offer" value="${offer.id}"><input type="hidden" name="price" value="${offer.price}">${ownId()}
<h2 data-price>${t('payFirst', { price: birrText(offer.price, page.language) })}</h2>
${
  accounts.length > 0
    ? html`<fieldset class="accounts"><legend>${t('payTo')}</legend>${accounts.map(
        ({ name, number, holder }, place) => html`
<input type="radio" name="paid_to" value="${name} ${number}" id="account${place}" ${place === 0 && html`checked`}>
<label for="account${place}"><b>${name}</b> <strong>${number}</strong> <small>${holder}</small></label>`,
      )}</fieldset>`
    : html`<p>${t('noAccount')}</p>`
}
<h2>${t('thenReceipt')}</h2>
${receiptField(t('receipt'))}
${numberField(t('payRef'))}
${field('email', t('email'), html`type="email" maxlength="${longestOf(purchaseFields.email)}" autocomplete="email"`)}
<button>${t('havePaid')}</button>
<p class="soft small-print">${t('later')}</p>`,
)}`;
}

export function theOrder(page: Page, order: Row, canCorrect = true): Html {
  const { language, member } = page;
  const t = sayFor(page);
  // `link_key` is worked out by the query in ordersOf, so an order loaded in another way would
  // lack it.
  const { id, ref, item, amount, paid, status, receipt, pay_ref, link_key, hold_minutes, reject_reason } = order;
  // Names the order by its id, where the form in buying names an offer and a price. Both forms
  // below are built in any case; the last lines decide whether they are shown.
  const adding = form(
    page,
    '/v1/public/gate_pay.php',
    html`<input type="hidden" name="order_id" value="${id}">${asOpened({ pay_ref })}
${receiptField(t('receipt'))}
${numberField(t('payRef'), pay_ref)}
<button>${t('send')}</button>`,
  );
  const withdrawing = form(
    page,
    '/v1/public/gate_withdraw.php',
    html`<input type="hidden" name="order_id" value="${id}"><p class="soft">${t('withdrawMore')}</p><button class="quiet">${t('withdraw')}</button>`,
  );
  const sent = linkWith({ me: member as Me, site: '' }, receipt, link_key);
  const state = stateOf(order);
  // Once `held_until` has passed without a decision, the text `slow` replaces the promise in
  // hours. Hours are rounded up: 90 minutes become 2. A missing time parses to NaN, which is not
  // less than now, so the order doesn't count as late.
  const isLate = state === 'checking' && Date.parse(order.held_until) < Date.now();
  // What the member found to be paid goes before the amount ordered. With `canCorrect`, a rejected
  // order shows the form openly, as does a waiting one without a receipt; a waiting one with a
  // receipt folds it away, and an approved one has none. Withdrawing is offered only while the
  // order waits.
  return html`<section class="top ${status}" ${state === 'checking' && 'data-waits'}><h1>${t(state)}</h1>
<p><b>${item[language]}</b></p>
<p class="gold">${birrText(paid ?? amount, language)} · ${ref}</p>
<p>${isLate ? t('slow') : t(`${state}More`, { hours: Math.ceil(hold_minutes / 60) })}</p>
${state === 'rejected' && reject_reason && html`<p>💬 ${reject_reason}</p>`}
${pay_ref && html`<p class="soft">${t('number', { number: pay_ref })}</p>`}
${
  sent &&
  state === 'checking' &&
  html`<p class="soft">${t('hasReceipt')}</p>
${receipt.endsWith('.pdf') ? '📄' : html`<img class="receipt" src="${sent}&thumb=1" alt="">`}`
}</section>
${canCorrect && state !== 'approved' && (sent && state === 'checking' ? html`<details><summary class="quiet">${t('correct')}</summary>${adding}</details>` : adding)}
${canCorrect && state === 'checking' && html`<details><summary class="quiet">${t('withdraw')}</summary>${withdrawing}</details>`}`;
}

/** Any hour of the next days, by day. */
const allDay = {
  hours: [1, 2, 3, 4, 5, 6, 7].map((weekday) => ({ weekday, start: '08:00', end: '21:00' })),
  days_off: [],
  notice_hours: 1,
  days_ahead: 7,
};

export function talking(page: Page): Html {
  const { place, language } = page;
  const t = sayFor(page);
  const at = place?.appointment_at;
  // An appointment that has passed is no longer announced. The form for choosing a time stays in
  // either case, so a booked visitor can choose again.
  const isAhead = at && Date.parse(at) > Date.now();
  // The times on offer come from allDay, which is the same on every member's page.
  return html`${isAhead && html`<section class="top"><h1>${t('booked', { time: momentInWords(at) })}</h1><p>${t('willCall')}</p></section>`}
<section><h2>${t('ask')}</h2>
${form(page, '/v1/public/gate_ask.php', html`${ownId()}<textarea name="question" rows="3" required maxlength="${longestOf(askFields.question)}" aria-label="${t('question')}" placeholder="${t('question')}"></textarea><button>${t('send')}</button>`)}</section>
<section><h2>${t('when')}</h2>
${form(
  page,
  '/v1/public/gate_book.php',
  html`${timeChoice(language, freeTimes(allDay, 60, []))}
<p class="soft small-print">${t('zone')}</p><button>${t('book')}</button>`,
)}</section>`;
}
