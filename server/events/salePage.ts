/*
 * Builds the page behind an event's link, where a stranger chooses tickets and then orders them.
 * The route loads the event and lets the type in the query decide between two views: the poster
 * with the choice, or the order form. The choice comes back to the same address with type and qty,
 * and the order form posts to the ticket API, with the event, the price and the member's ref in
 * hidden fields. No order is stored here. Some styles and small helpers are exported as well.
 */
import { randomBytes } from 'node:crypto';
import { hoursInWords, shortMonthDay, timeInWords } from '../../common/dates';
import { holderFields, holdHours, mostKept, mostTickets, paymentFields } from '../../common/events/order';
import { saleWords } from '../../common/events/saleWords';
import { free, signOf } from '../../common/events/words';
import { birrText } from '../../common/money';
import { receiptFile } from '../../common/sharedWords';
import { smallPicture } from '../../common/smallPicture';
import { type Language, say } from '../../common/words';
import profileStyle from '../account/publicProfile.css?raw';
import { story } from '../account/publicProfile.views';
import type { Row } from '../core/database';
import { momentInWords, momentWithWeekday } from '../core/days';
import { cleaned, idIn, type Sent, wholeIn } from '../core/fields';
import forms from '../core/forms.css?raw';
import { networkOf, nobody, site } from '../core/http';
import { siteOf } from '../core/settings';
import { type Html, html, languageOf, pageForm, sendBrokenLink, sendPage } from '../core/sitePage';
import { placesToKeep } from './buying';
import { offerOf } from './mine';
import ownStyle from './pages.css?raw';
import { texts } from './pages.texts';

/**
 * At equal weight the later rule wins in CSS, so the pages' own style comes last.
 */
export const pagesStyle = forms + profileStyle + ownStyle;

/** "Saturday · Mar 5, 9:00 AM" and the place. */
export function whenAndWhere(event: Row, language: Language): Html {
  return html`📅 ${say(momentWithWeekday(event.starts_at), language)}
${event.venue && html`<br>📍 ${event.venue}`}`;
}

/**
 * Cuts the clock time out of the text, "09:12" from "2026-03-05T09:12+03:00", without converting
 * zones: the moment must already be written in the event's local time.
 */
export const timeOf = (moment: string, language: Language) => timeInWords(moment.slice(11, 16))[language];
export const priceOf = (price: number, language: Language) => (price > 0 ? birrText(price, language) : free[language]);

/** At most so many at once, as in the app. */
const mostOf = ({ max_per_order }: Row, { available }: Row) => Math.min(mostTickets, max_per_order, available);

/**
 * Made once per request by the route and handed to both views.
 */
interface Sale {
  event: Row;
  language: Language;
  /** Whose link it is. */
  ref: string;
}

function poster({ event, language }: Sale, root: string): Html {
  // The address starts with the site's root, which is cut off to leave a path on this site; an
  // empty one stays empty and shows no picture.
  const cover = event.cover_url.slice(root.length);
  return html`
${cover && html`<a class="picture poster" href="${cover}"><img src="${smallPicture(cover, 640)}" alt="${event.title}"></a>`}
<section><h1>${signOf(event.kind)} ${event.title}</h1>
<p>${whenAndWhere(event, language)}<br>👤 ${event.host_name}</p>
${
  event.sessions.length > 1 &&
  html`<p class="soft">${event.sessions.map(
    ({ title, starts_at, ends_at }: Row, place: number) =>
      html`${place > 0 && html`<br>`}${title} · ${
        // Its day, where that isn't the event's first one.
        starts_at.slice(0, 10) !== event.starts_at.slice(0, 10) && `${shortMonthDay(new Date(starts_at), language)} · `
      }${hoursInWords(starts_at.slice(11, 16), ends_at.slice(11, 16), language)}`,
  )}</p>`
}
${story(event.description)}</section>`;
}

/** First, which tickets and how many. */
function choice({ event, language }: Sale, types: Row[]): Html {
  const t = (key: keyof typeof saleWords, n = 0) => say(saleWords[key], language, { n });
  // The first type that still has tickets is the one ticked at the start. If there is none, or the
  // event isn't open, a sentence with the reason takes the place of the form.
  const first = types.find(({ available }) => available > 0);
  if (!event.open || !first)
    return html`<p class="closed">${t(event.open ? 'noneLeft' : event.status === 'cancelled' ? 'off' : 'closed')}</p>`;
  // One row of numbers serves all types, so it goes up to the largest. With 3 and 8 left and at
  // most 5 per order it offers 5, and whoever picks 5 of the first type is dealt with in order().
  const most = Math.max(...types.map((type) => mostOf(event, type)));
  // The form names no action and no method, so the browser returns to the same path with a new
  // query, and the code and ref in the path are kept.
  return html`
<form><input type="hidden" name="lang" value="${language}">
<h2>${t('type')}</h2>
<fieldset class="times types">${types.map(
    (type) => html`
<input type="radio" name="type" value="${type.id}" id="type${type.id}" ${type === first && html`checked`} ${type.available < 1 && html`disabled`}>
<label for="type${type.id}"><b>${type.name}</b> <strong>${priceOf(type.price, language)}</strong>
<small>${type.description} ${type.available < 1 ? t('soldOut') : type.available <= 10 && t('fewLeft', type.available)}</small></label>`,
  )}</fieldset>
${
  most > 1 &&
  html`<h2>${t('quantity')}</h2>
<fieldset class="days">${Array.from(
    { length: most },
    (_, place) => html`
<input type="radio" name="qty" value="${place + 1}" id="qty${place}" ${place === 0 && html`checked`}><label for="qty${place}">${place + 1}</label>`,
  )}</fieldset>`
}
<button>🎟️ ${say(texts.next, language)}</button></form>`;
}

/** How the payment is found: its number, and a picture, of which there is one where the number is `known`. */
export const paymentInputs = (language: Language, known = ''): Html => html`
<label class="field">${say(saleWords.reference, language)}<input name="pay_ref" value="${known}" required minlength="4" maxlength="${paymentFields.pay_ref.longest}" autocomplete="off"
autocapitalize="characters" spellcheck="false" placeholder="DFG45H78K"></label>
<label class="file">${say(known ? receiptFile : saleWords.receipt, language)}<input type="file" name="receipt" accept="image/*,application/pdf" data-width="1800"></label>`;

const isOnSale = (event: Row, { is_active, available }: Row): boolean => event.open && is_active && available > 0;

/** Then who comes, and the payment: also of who was paying as the last tickets went, and comes back to the page. */
function order({ event, language, ref }: Sale, type: Row, wanted: number, kept: number): Html {
  // Counts as nothing left when the event or the type is off sale, whatever number is still
  // available.
  const left = isOnSale(event, type) ? type.available : 0;
  // For a paid type the wanted number stands in for what is available, because the money may
  // already be sent; a free one is cut to what is left. With 3 wanted and 1 left, a paid order
  // stays at 3 and is late, a free one becomes 1 and isn't.
  const quantity = Math.min(wanted, mostOf(event, { available: type.price > 0 ? wanted : left }));
  // When late, the account to pay to and the promise about the places are left out, but the fields
  // for the payment stay, so that someone who has paid can still send it.
  const isLate = left < quantity;
  const t = (key: keyof typeof saleWords, price = '') => say(saleWords[key], language, { price });
  const total = priceOf(type.price * quantity, language);
  // The buyer's fields are "name" and "phone", the others' "name 2", "phone 2" and so on; the
  // server reads them by these names.
  const field = (name: 'name' | 'phone', nth: number, label: string, more: Html) =>
    html`<input name="${nth > 1 ? `${name} ${nth}` : name}" aria-label="${label}" placeholder="${label}" maxlength="${holderFields[name].longest}" ${more}>`;
  // Numbers of the further holders: a quantity of 3 gives 2 and 3, a quantity of 1 gives none.
  const others = Array.from({ length: quantity - 1 }, (_, place) => place + 2);
  // Time, place and price go along as they stood when this page was made. The client_id is new for
  // each page, so a form sent twice carries the same one and a page loaded again a different one.
  const fields = html`
<input type="hidden" name="e" value="${event.code}"><input type="hidden" name="ref" value="${ref}">
<input type="hidden" name="type_id" value="${type.id}"><input type="hidden" name="qty" value="${quantity}">
<input type="hidden" name="for_time" value="${event.starts_at}"><input type="hidden" name="for_venue" value="${event.venue}">
<input type="hidden" name="price" value="${type.price}"><input type="hidden" name="client_id" value="${randomBytes(16).toString('hex')}">
<h2>${say(texts.buyer, language)}</h2>
${field('name', 1, t('name'), html`required minlength="2" autocomplete="name"`)}
${field('phone', 1, t('phone'), html`required type="tel" autocomplete="tel"`)}
${others.length > 0 && html`<h2>${say(texts.others, language)}</h2><p class="soft">${t('holders_h')}</p>`}
${others.map(
  (nth) => html`<fieldset class="other"><legend>🎫 ${nth}</legend>
${field('name', nth, t('name'), html`required minlength="2" autocomplete="off"`)}
${field('phone', nth, say(texts.otherPhone, language), html`type="tel" autocomplete="off"`)}</fieldset>`,
)}
${
  type.price > 0 &&
  html`<h2>${t('pay')}</h2>
${
  !isLate &&
  html`<fieldset class="accounts"><legend>${t('sendHere')}</legend>
<label><b data-price>${total}</b> <strong>${event.pay_phone}</strong> <small>${event.pay_name && `👤 ${event.pay_name}`}</small>
<span>📋 ${t('copy')}</span></label></fieldset>
${event.pay_note && html`<p class="soft story">${event.pay_note}</p>`}`
}
${paymentInputs(language)}`
}
<button><span data-price>${type.price > 0 ? t('send', total) : t('take')}</span></button>
${type.price > 0 && !isLate && html`<p class="soft">${say(texts.here, language, { host: event.host_name })} ${quantity <= kept ? say(saleWords.keepsFew, language, { n: holdHours, most: mostKept.phone }) : t('notKept')}</p>`}`;
  return html`
<section><h1>${event.title}</h1>
<p>${whenAndWhere(event, language)}</p>
<p class="gold"><b data-price>🎟️ ${quantity} × ${type.name} · ${total}</b>
${quantity < wanted && html`<br>${say(saleWords.fewLeft, language, { n: quantity })}`}</p>
<a class="quiet" href="?lang=${language}">${say(texts.change, language)}</a></section>
${isLate && html`<p class="closed">${say(saleWords[left ? 'tooFew' : 'tooLate'], language, { n: left, host: event.host_name })}</p>`}
${isLate && left > 0 && html`<a class="quiet" href="?lang=${language}&type=${type.id}&qty=${left}">🎟️ ${left} × ${type.name} · ${priceOf(type.price * left, language)}</a>`}
${pageForm('/v1/tickets/public.php', language, fields)}`;
}

/** Where an event's links lead: strangers buy here, and the member whose link it is has sold it. */
site((server, database) => {
  server.get<{ Params: { code: string; ref?: string }; Querystring: Sent }>(
    '/event/:code/:ref?',
    async (request, reply) => {
      const { query } = request;
      const { code, ref = '' } = cleaned(request.params) as typeof request.params;
      const language = languageOf(request);
      const root = siteOf(request);
      const event = await offerOf({ db: database, me: nobody, site: root }, code);
      // An unknown code ends here, and so does a draft.
      if (!event) return sendBrokenLink(request, reply);
      const sale = { event, language, ref };
      const types: Row[] = event.types.filter((type: Row) => type.is_active);
      // Searched among all types, not just the active ones: a paid type taken off sale must still
      // open for someone who is in the middle of paying.
      const chosen: Row | undefined = event.types.find(({ id }: Row) => id === idIn(query, 'type'));
      // A free type that can't be had falls back to the choice, since no money can be on its way
      // for it; a paid one opens the order form in any case.
      const type = chosen && (isOnSale(event, chosen) || chosen.price > 0) ? chosen : undefined;
      // Counted per event and network, and needed by the order form alone: up to this quantity it
      // says that the places are kept for a while.
      const kept = type ? await placesToKeep(database, { event_id: event.id, sent_from: networkOf(request.ip) }) : 0;
      return sendPage(request, reply, {
        language,
        title: event.title,
        description: [say(momentInWords(event.starts_at), language), event.venue].filter(Boolean).join(' · '),
        picture: event.cover_url.slice(root.length),
        style: pagesStyle,
        scripted: true,
        // Whoever comes back to buy more gets a new form: the same one would change the first order.
        personal: type !== undefined,
        body: html`<main>${type ? order(sale, type, wholeIn(query, 'qty', 1) ?? 1, kept) : [poster(sale, root), choice(sale, types)]}</main>`,
      });
    },
  );
});
