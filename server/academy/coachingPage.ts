/*
 * Shows what a leader offers for coaching and lets a visitor book it: first a section on the
 * leader's profile, then a page for one service, then the post that writes the booking. Page and
 * post both go through serviceOf, so they apply the same checks and work out free times alike. The
 * form's client_id is made with the page and becomes the key of the booking, which is why sending
 * one form again changes that booking and adds no second one. The post locks the leader's bookings
 * before it reads the free times, or two visitors could be given the same hour.
 */
import { randomBytes } from 'node:crypto';
import { coachingWords, weekdayShortName } from '../../common/academy/coaching';
import { holdHours, requestFields } from '../../common/academy/coachingBooking';
import type { CoachingMode } from '../../common/academy/coachingOffer';
import { toDate } from '../../common/clock';
import { shortMonth, timeInWords } from '../../common/dates';
import { dateOfDay } from '../../common/dayNames';
import { longestOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { birrText } from '../../common/money';
import { isPhone, normalizePhone } from '../../common/phones';
import { inAddisAbaba } from '../../common/sharedWords';
import { type Language, say } from '../../common/words';
import { hostOf, profileSection } from '../account/publicProfile';
import style from '../account/publicProfile.css?raw';
import { face, sayIn, section, story } from '../account/publicProfile.views';
import { crowd } from '../core/crowds';
import type { Connection, Row } from '../core/database';
import { momentInWords } from '../core/days';
import { idIn, oneOfIn, recordIn, type Sent, textIn, wrongField } from '../core/fields';
import forms from '../core/forms.css?raw';
import { hashOf, type Me, networkOf, post, Refusal, site, tooOften, withinLimit } from '../core/http';
import { ownerOfPage } from '../core/memberPages';
import { refuseUnseenPrice } from '../core/payments';
import { settings } from '../core/settings';
import { type Html, html, languageOf, pageForm, sendBrokenLink, sendPage } from '../core/sitePage';
import { putInto, sql } from '../core/sql';
import { notifyOfStranger } from '../notifications/notify';
import { refusals } from '../prospects/prospects';
import { keepsTime, lockBookings } from './coaching';
import ownStyle from './coachingPages.css?raw';
import { notices, texts } from './coachingPages.texts';
import { freeTimes, type Offer } from './coachingTimes';

/**
 * The order matters: among CSS rules of equal weight the later one wins, so the coaching styles
 * come last and can override the shared ones.
 */
export const coachingStyle = forms + style + ownStyle;

/** "60 minutes · 🌐 Online · 500 ETB" */
export function factsOf(language: Language, { duration, mode, price }: Row): string {
  // A price of 0 reads as the word for free and not as an amount.
  const cost = price > 0 ? birrText(price, language) : say(coachingWords.free, language);
  const where = say(coachingWords[mode as CoachingMode], language);
  return [say(texts.minutes, language, { n: duration }), where, cost].join(' · ');
}

/** What a member offers on their page at the moment. */
async function offerOf(db: Connection, member: Row) {
  // The role is asked first, because an offer can still be marked enabled in the database after
  // its member has stopped being a leader.
  if (!isLeader(member as Me)) return undefined;
  return db.row<Offer & Row>(sql`select * from coaching_offers where member_id = ${member.id} and enabled`);
}

const linkOf = ({ handle }: Row) => `/u/${handle}`;

profileSection('coaching', async ({ db, member, language }) => {
  const offer = await offerOf(db, member);
  if (!offer) return undefined;
  const services = await db.rows(sql`
    select * from coaching_services where member_id = ${member.id} and active order by place, id`);
  // An offer without an active service gives no section either, as there would be nothing to book
  // in it.
  if (!services.length) return undefined;
  return section(
    'coaching',
    say(texts.coaching, language),
    offer.topic && html`<h3>${offer.topic}</h3>`,
    html`<p class="gold">${say(coachingWords[offer.mode as CoachingMode], language)}</p>`,
    story(offer.description),
    services.map(
      (service) => html`
<a class="service" href="${linkOf(member)}/coaching/${service.id}?lang=${language}">
<b>${service.title}</b> <span>${factsOf(language, service)}</span></a>`,
    ),
    html`<style>${ownStyle}</style>`,
  );
});

/** The service that a visitor is looking at, with its leader and when they are free, but for the booking that they change. */
async function serviceOf(db: Connection, id: number, but = 0) {
  // The handle is joined in because hostOf finds the leader by it. A service that is switched off
  // is refused just like one that does not exist.
  const service = await db.row(sql`
    select s.*, m.handle from coaching_services s join members m on m.id = s.member_id where s.id = ${id} and s.active`);
  if (!service) throw new Refusal(404, texts.notOffered);
  // The condition asks that the leader has not hidden the coaching section on their page, since a
  // service can also be reached by its direct address.
  const leader = await hostOf(db, service.handle, (page) => !page.hidden_sections.includes('coaching'));
  const offer = await offerOf(db, leader);
  if (!offer) throw new Refusal(404, texts.notOffered);
  // The booking being changed is left out, so its own hour still counts as free and can be chosen
  // again; 0 leaves out none. Bookings that have ended cannot clash with a coming time and are not
  // read.
  const taken = await db.rows<{ starts_at: string; ends_at: string }>(sql`
    select starts_at, ends_at from coaching_bookings b where leader_id = ${leader.id} and id <> ${but} and ${keepsTime}
      and ends_at > now()`);
  return { service, leader, offer, times: freeTimes(offer, service.duration, taken) };
}

/** "Thu", of "2026-03-05". */
export const weekdayOf = (day: string, language: Language): string =>
  weekdayShortName(dateOfDay(day).getDay() || 7, language);

/** "Mar 5", beside that weekday. */
const monthDayOf = (day: string, language: Language): string =>
  `${shortMonth(dateOfDay(day), language)} ${Number(day.slice(8))}`;

/** A row of days, and below it the times of the one that is chosen. */
export function timeChoice(language: Language, times: string[]): Html {
  // Times look like "2026-03-05T09:00", and the first ten characters are the day. The set drops
  // repeats but keeps the order, so the days appear as `times` lists them.
  const days = [...new Set(times.map((time) => time.slice(0, 10)))];
  // Each day has its own group of radio buttons, named "time" and the day, so a choice on one day
  // does not undo that on another. The style at the end hides each group whose day is not checked;
  // day0 and times0 belong together by their number, so both loops must run over the same list.
  return html`
<fieldset class="days">${days.map(
    (day, place) => html`
<input type="radio" name="day" value="${day}" id="day${place}" ${place === 0 && html`checked`}>
<label for="day${place}"><small>${weekdayOf(day, language)}</small>${monthDayOf(day, language)}</label>`,
  )}</fieldset>
${days.map(
  (day, place) => html`
<fieldset class="times" id="times${place}"><legend>${weekdayOf(day, language)} · ${monthDayOf(day, language)}</legend>${times
    .filter((time) => time.startsWith(day))
    .map((time) => time.slice(11))
    .map(
      (time) => html`
<input type="radio" name="time ${day}" value="${time}" id="${day}T${time}">
<label for="${day}T${time}">${timeInWords(time)[language]}</label>`,
    )}</fieldset>`,
)}
<style>${days.map((_, place) => `form:not(:has(#day${place}:checked)) #times${place}{display:none}`).join('')}</style>`;
}

/** What was chosen there, "2026-03-05T09:00". */
export function chosenTimeIn(body: Sent): string {
  const day = textIn(body, 'day', 10);
  // The chosen day tells which group counts: with day "2026-03-05" the field "time 2026-03-05" is
  // read, and "09:00" there gives "2026-03-05T09:00". Times picked under other days are ignored.
  const at = `${day}T${textIn(body, `time ${day}`, 5)}`;
  // A day without a time fails here. Only the shape is checked, and "2026-13-45T99:99" would pass,
  // so a caller still has to compare the result with the free times.
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d$/.test(at)) throw wrongField('time', texts.chooseTime);
  return at;
}

/**
 * The first choice is checked from the start, so the form sends a mode even if the visitor touches
 * nothing.
 */
const modeChoice = (language: Language) => html`
<fieldset class="kinds two">${(['online', 'in_person'] as const).map(
  (mode, place) => html`
<input type="radio" name="mode" value="${mode}" id="${mode}" ${place === 0 && html`checked`}>
<label for="${mode}">${say(coachingWords[mode], language)}</label>`,
)}</fieldset>`;

site((server, database) => {
  server.get<{ Params: { handle: string; id: string } }>('/u/:handle/coaching/:id', async (request, reply) => {
    const language = languageOf(request);
    const { service, leader, offer, times } = await serviceOf(database, idIn(request.params, 'id'));
    const owner = await ownerOfPage(database, request, request.params.handle);
    // The handle in the address must belong to the leader of the service; otherwise a service
    // could be shown under somebody else's name.
    if (owner?.id !== leader.id) return sendBrokenLink(request, reply);
    const t = sayIn(language, leader.full_name);
    // The phone is not known yet, so only the network counts here. The post asks again with the
    // phone, and it is that answer which decides whether the hour is kept.
    const isKept = await mayKeep(database, leader.id, { id: 0, phone: '', sent_from: networkOf(request.ip) });
    // The hidden fields go back to the post: the handle is compared with the service's leader, and
    // the price is the one the visitor has seen. Sixteen random bytes make 32 hex digits, which is
    // exactly what the post demands of client_id.
    const fields = html`
<input type="hidden" name="service" value="${service.id}">
<input type="hidden" name="handle" value="${leader.handle}">
<input type="hidden" name="price" value="${service.price}">
<input type="hidden" name="client_id" value="${randomBytes(16).toString('hex')}" data-page="/booking/">
<h2>${say(texts.when, language)}</h2>
${timeChoice(language, times)}
<p class="soft">${say(inAddisAbaba, language)}</p>
${service.mode === 'both' && modeChoice(language)}
<input name="full_name" required maxlength="${longestOf(requestFields.full_name)}" autocomplete="name" aria-label="${t('fullName')}" placeholder="${t('fullName')}">
<input name="phone" type="tel" required maxlength="${longestOf(requestFields.phone)}" autocomplete="tel" aria-label="${t('phone')}" placeholder="${t('phone')}">
<textarea name="message" rows="3" maxlength="${longestOf(requestFields.message)}" aria-label="${say(texts.about, language)}" placeholder="${say(texts.about, language)}"></textarea>
<p class="soft">${say(isKept ? texts.keeps : texts.notKept, language, { n: holdHours })} ${service.price > 0 && say(texts.payLater, language)}</p>
<button>${say(texts.book, language)}</button>`;
    return sendPage(request, reply, {
      language,
      title: service.title,
      description: [leader.full_name, factsOf(language, service)].join(' · '),
      picture: leader.profile_photo,
      style: coachingStyle,
      scripted: true,
      // Whoever comes back to book another time gets a new form: the same one would move the first booking.
      personal: true,
      body: html`<main>
<a class="coach" href="${linkOf(leader)}?lang=${language}">${face(leader.full_name, leader.profile_photo, 'small')} ${leader.full_name}</a>
<section><h1>${service.title}</h1>
<p class="gold" data-price>${factsOf(language, service)}</p>
${story(service.description)}
${service.mode !== 'online' && offer.location && html`<p class="soft">📍 ${offer.location}</p>`}</section>
${times.length > 0 ? pageForm('/v1/public/coaching_book.php', language, fields) : html`<p>${say(texts.noTime, language)}</p>`}
</main>`,
    });
  });
});

/** So many hours of a leader are kept at once for one visitor, or one network. */
const fewHours = 3;

/** Nobody's hours are all taken by bookings that somebody has invented. */
async function mayKeep(db: Connection, leader: number, { id, phone, sent_from }: Row): Promise<boolean> {
  // Despite its name, the column counts bookings, whatever their length. A match by phone or by
  // network is enough, and bookings that are not kept do not count, since a null held_until is
  // never later than now.
  const kept = await db.row(sql`
    select count(*)::int as hours from coaching_bookings b
    where leader_id = ${leader} and id <> ${id} and b.status = 'pending' and b.held_until > now()
      and (b.phone = ${phone} or b.sent_from = ${sent_from})`);
  // With two kept bookings the next one is kept as well. With three it is still taken down, but
  // without a hold.
  return kept?.hours < fewHours;
}

/**
 * A visitor takes one of the free times. The form's id opens their page of the booking, which is theirs alone; it comes
 * again when nobody has seen the answer, and its last words count until the leader has decided or money has come.
 */
post(
  '/v1/public/coaching_book.php',
  async (call) => {
    const { db, body, language, from } = call;
    const at = chosenTimeIn(body);
    const { full_name, message, ...sent } = recordIn(body, requestFields);
    if (full_name.length < 2) throw wrongField('full_name', refusals.name);
    // The number is brought into one form before it is checked and stored, so that mayKeep can
    // match bookings by phone with a plain comparison.
    const phone = normalizePhone(sent.phone);
    if (!isPhone(phone)) throw wrongField('phone', refusals.phone);
    const key = textIn(body, 'client_id', 40);
    // The key is the only thing that opens the page of the booking, so nothing but the 32 digits
    // the form was given is accepted.
    if (!/^[0-9a-f]{32}$/.test(key)) throw wrongField('client_id', texts.outdated);

    const serviceId = idIn(body, 'service');
    // This read only tells whose bookings to lock; serviceOf looks the service up again under the
    // lock. An unknown one locks under 0 and is refused there.
    const owner = await db.row(sql`select member_id from coaching_services where id = ${serviceId}`);
    await lockBookings(db, owner?.member_id ?? 0);
    const answer = { success: true, page: `/booking/${key}?lang=${language}` };
    const before = await db.row(sql`select * from coaching_bookings where key_hash = ${hashOf(key)} for update`);
    // Once the leader has decided, or the visitor has told of a payment, the hour and price must
    // not move any more. The visitor is simply led to their page, and what they sent is not
    // written.
    if (before && !(before.status === 'pending' && ['free', 'unpaid'].includes(before.pay_status))) return answer;

    // A new booking goes by 0, an id that no row is expected to have: serviceOf and mayKeep then
    // leave out nothing.
    const id: number = before?.id ?? 0;
    const { service, leader, offer, times } = await serviceOf(db, serviceId, id);
    // By numbers alone, all who offer something could be counted through.
    if (leader.handle !== textIn(body, 'handle', 60)) throw new Refusal(404, texts.notOffered);
    // A booking stays with its leader, whose hours and prices are others.
    if (before && before.leader_id !== leader.id) throw wrongField('client_id', texts.outdated);
    // The list was made under the lock, so an hour found in it cannot go to another visitor before
    // this booking is written.
    if (!times.includes(at)) throw new Refusal(409, texts.taken);
    const starts = toDate(at) as Date;
    const ends = new Date(starts.getTime() + service.duration * 60_000);
    // What was agreed holds for that hour. Another one, or what the leader has made of the service since, costs what it says now.
    const isSame =
      before?.service_id === service.id &&
      before?.service === service.title &&
      before?.starts_at === starts.toISOString() &&
      before?.ends_at === ends.toISOString();
    // Booked for 500 and raised to 600 by the leader since, the same hour still costs 500, while a
    // move to another hour costs 600. The comparison above relies on rows carrying their times as
    // strings in the form that toISOString gives.
    const price = isSame ? before?.price : service.price;
    // Whatever comes back is the answer to the visitor, and nothing has been written by then.
    const otherPrice = await refuseUnseenPrice(call, `coaching ${service.id}`, price);
    if (otherPrice) return otherPrice;
    // Only new bookings are limited, so a visitor can change their own as often as they like.
    // Leader and network are both in the name of the limit: bookings with one leader do not use up
    // those with another.
    if (!before && !(await withinLimit(db, `bookings ${leader.id} ${from}`, 20, 24 * 60)))
      throw new Refusal(429, tooOften);
    // The visitor's choice is read only if the service leaves it open. Otherwise the service
    // decides, whatever the form says.
    const mode = service.mode === 'both' ? oneOfIn(body, 'mode', ['online', 'in_person'], 'online') : service.mode;
    const isKept = await mayKeep(db, leader.id, { id, phone, sent_from: from });
    // The hold runs from when the booking was first made. One made at 09:00 and moved at 11:00 is
    // still kept only for holdHours from 09:00, so nobody can keep an hour for good by sending the
    // form again.
    const since = before?.created_at ?? new Date();
    // These columns are written anew each time, so they follow the latest choice. A fee is rounded
    // to a whole number: at a rate of 10, a price of 505 gives 50.5 and so 51. The pay_status is
    // set to one of the two values that let the form come again; any other would close the booking
    // to changes.
    const wanted = {
      full_name,
      phone,
      message,
      service_id: service.id,
      service: service.title,
      mode,
      starts_at: starts,
      ends_at: ends,
      price,
      platform_fee: Math.round((price * settings.coachingFee) / 100),
      pay_status: price > 0 ? 'unpaid' : 'free',
      meet_link: mode === 'online' ? offer.meet_link : '',
      held_until: isKept ? sql`${since}::timestamptz + ${holdHours}::int * interval '1 hour'` : null,
      sent_from: from,
    };
    // Leader and key are handed over apart from the rest, as they identify the booking and do not
    // change with the visitor's words.
    const own = { leader_id: leader.id, key_hash: hashOf(key) };
    const booking = await db.row(putInto('coaching_bookings', id, own, wanted));
    // The leader reads the last words in the list; another time is news.
    if (before?.starts_at !== starts.toISOString())
      await notifyOfStranger(call, leader.id, {
        type: 'coaching_booked',
        title: notices.booked,
        message: price > 0 ? notices.toBePaid : notices.answer,
        values: { name: full_name, service: service.title, time: momentInWords(starts.toISOString()) },
        link_type: 'booking',
        link_id: booking?.id,
        icon: 'event',
      });
    return answer;
  },
  // Many phones share one address.
  { open: true, secret: true, limit: crowd(40) },
);
