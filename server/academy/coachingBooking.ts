/*
 * Serves the page on which a visitor follows one coaching booking, and takes their word that they
 * have paid for it. The key in the address is hashed and looked up as key_hash, so the page and
 * the payment form find the same row. The page first works out stands, keeps and is_taken; the
 * sentence, the payment form and the links follow from these. The post reads the same facts again
 * under a lock before it writes, since its form may have been opened long ago. Paying is only
 * claimed here: the post sets pay_status to 'pending', and no code below sets 'paid'.
 */
import { coachingWords } from '../../common/academy/coaching';
import { holdHours, paymentFields } from '../../common/academy/coachingBooking';
import { longestOf } from '../../common/fields';
import { birrText } from '../../common/money';
import { whatsAppLink } from '../../common/phones';
import { correctPayment, inAddisAbaba, paymentNumber, send } from '../../common/sharedWords';
import { inEach, type Language, say } from '../../common/words';
import { face } from '../account/publicProfile.views';
import { crowd } from '../core/crowds';
import type { Row } from '../core/database';
import { momentInWords, momentWithWeekday } from '../core/days';
import { textIn, wrongField } from '../core/fields';
import { uploadOf } from '../core/files';
import { hashOf, post, Refusal, site } from '../core/http';
import { stillLeads, whoIsInCharge } from '../core/members';
import { asOpened, corrected, refuseUsedNumber } from '../core/payments';
import { dropPrivate, keepPrivate } from '../core/privateFiles';
import { siteOf } from '../core/settings';
import { type Html, html, languageOf, pageForm, sendBrokenLink, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import { receiptFile } from '../core/uploads';
import { notifyOfStranger } from '../notifications/notify';
import { keepsTime, lockBookings, otherAt, stands } from './coaching';
import { coachingStyle, factsOf } from './coachingPage';
import { notices, texts } from './coachingPages.texts';

/** As `stands`, for a booking `b` with `l`: whoever leads no more is paid nothing. */
const stillStands = sql`(${stands} and ${stillLeads})`;

/** How the visitor has paid, by the names of the form's fields. */
const told = ({ pay_method: method, pay_ref }: Row) => ({ method, pay_ref });
/** Until the leader has decided, what tells of the payment can be put right. */
const isChecked = ({ status, pay_status }: Row) => status === 'pending' && pay_status === 'pending';
/**
 * A rejected payment counts like one that was never made, so the visitor can tell of it again. A
 * price of 0 is not to be paid whatever pay_status says: 500 with 'rejected' gives true, 0 with
 * 'unpaid' gives false.
 */
const isToPay = ({ price, pay_status }: Row) => price > 0 && ['unpaid', 'rejected'].includes(pay_status);

/** Nobody has called it off, but its leader coaches no more. */
const isLeft = ({ stands, status }: Row) => !stands && ['pending', 'confirmed'].includes(status);

/** Whether the time waits for the visitor, too; it does so no longer than until it comes. */
function keptText({ keeps, pay_status, held_until, starts_at }: Row, language: Language): string {
  // With the money confirmed, neither sentence about keeping the time is shown.
  if (pay_status === 'paid') return '';
  // The earlier of the two moments is named: a hold until 18:00 for a meeting at 09:00 on the same
  // day reads "until 09:00", as the hold means nothing once the meeting has begun.
  const until = new Date(held_until) < new Date(starts_at) ? held_until : starts_at;
  return keeps ? say(texts.keptUntil, language, { time: momentInWords(until) }) : say(texts.notKept, language);
}

/** What happens next, in a sentence. */
function nextStep(booking: Row, language: Language): string {
  // Name and price go along with every sentence, so a new text here may use {name} and {price}
  // without a change to this line.
  const t = (words: keyof typeof texts) =>
    say(texts[words], language, { name: booking.leader, price: birrText(booking.price, language) });
  // A booking that no longer stands gets a sentence only if its leader has stopped coaching. In
  // the other cases the state at the top of the page says enough, and the empty string leaves the
  // paragraph blank.
  if (!booking.stands) return isLeft(booking) ? t('notOffered') : '';
  if (booking.status !== 'pending') return '';
  // This comes before the payment cases, so that nobody is asked to pay for an hour that another
  // has. An unpaid booking of 500 with is_taken set gives 'taken' and not 'toPay'.
  if (booking.is_taken) return t('taken');
  if (booking.pay_status === 'rejected') return t('notArrived');
  if (booking.pay_status === 'pending') return t('checked');
  // What is left is unpaid, free or already paid. Only the first has something to do; the others
  // wait for the leader to confirm.
  return t(isToPay(booking) ? 'toPay' : 'waits');
}

/** The leader's accounts, and what tells that one of them was paid to. */
function payment(booking: Row, key: string, language: Language): Html {
  const t = (words: keyof typeof texts) => say(texts[words], language, { name: booking.leader });
  // The accounts are null when the leader has no row in coaching_offers, because the page reads it
  // with a left join. An account without a number is dropped, since nobody could pay to it.
  const accounts = (booking.accounts ?? []).filter(({ number }: Row) => number);
  if (!accounts.length) return html`<p>${t('noAccount')}</p>`;
  // The account is found by `name || method`, the same expression that fills the radio buttons
  // below, so the two must change together. If pay_method names the second account, this gives 1;
  // if it is empty or names an account that has since been removed, findIndex gives -1 and the
  // first one is checked.
  const chosen = Math.max(
    0,
    accounts.findIndex(({ method, name }: Row) => (name || method) === booking.pay_method),
  );
  // The field names are a contract with the post below: it reads key, method, pay_ref and receipt.
  // The values of told() are put in here and taken again from the row there, so both sides must
  // use the same names.
  return pageForm(
    '/v1/public/coaching_pay.php',
    language,
    html`
<input type="hidden" name="key" value="${key}">${asOpened(told(booking))}
<fieldset class="accounts"><legend>${t('payTo')}</legend>${accounts.map(
      ({ method, name, number, holder }: Row, place: number) => html`
<input type="radio" name="method" value="${name || method}" id="account${place}" ${place === chosen && html`checked`}>
<label for="account${place}"><b>${name || method}</b> <strong>${number}</strong> <small>${holder}</small></label>`,
    )}</fieldset>
<input name="pay_ref" value="${booking.pay_ref}" maxlength="${longestOf(paymentFields.pay_ref)}" autocomplete="off" aria-label="${t('payRef')}" placeholder="${t('payRef')}">
<label class="file">${t('receipt')}<input type="file" name="receipt" accept="image/*" data-width="1200"></label>
<button>${isChecked(booking) ? say(send, language) : t('havePaid')}</button>`,
  );
}

/** How a booking stands, for whoever has made it: nobody else knows the key in its address. */
site((server, database) => {
  server.get<{ Params: { key: string } }>('/booking/:key', async (request, reply) => {
    const { key } = request.params;
    const language = languageOf(request);
    // The length is worked out from the two times: 10:00 to 10:45 is 2700 seconds, and divided by
    // 60 that is 45 minutes. The left join keeps the page alive for a booking whose leader has no
    // offer row; accounts and location are null then.
    const booking = await database.row(sql`
      select b.*, extract(epoch from ends_at - starts_at)::int / 60 as duration, ${stillStands} as stands, ${keepsTime} as keeps,
        l.full_name as leader, l.profile_photo, l.handle, o.accounts, o.location
      from coaching_bookings b join members l on l.id = b.leader_id left join coaching_offers o on o.member_id = l.id
      where key_hash = ${hashOf(key)}`);
    if (!booking) return sendBrokenLink(request, reply);
    const { id, leader, leader_id, starts_at, ends_at, status, mode, meet_link, location } = booking;
    const waits = booking.stands && status === 'pending';
    // Another booking at this time is looked for only while this one waits and is no longer kept;
    // otherwise is_taken is false without a query. It is stored on the row because nextStep reads
    // it there.
    booking.is_taken = waits && !booking.keeps && (await otherAt(database, leader_id, id, starts_at, ends_at));
    // A payment that the visitor has only told of counts as well: their money may be gone already,
    // so the link below speaks of it.
    const hasPaid = ['pending', 'paid'].includes(booking.pay_status);
    // When the leader coaches no more, the visitor is pointed to whoever is in charge now.
    // Undefined leaves that link out.
    const next = isLeft(booking) ? await whoIsInCharge(database, leader_id) : undefined;
    const when = say(momentWithWeekday(booking.starts_at), language);
    const address = `${siteOf(request)}/booking/${key}`;
    // The status becomes part of the key, 'confirmed' giving st_confirmed. The cast only satisfies
    // the type checker, so a new status needs its own entry in coachingWords.
    const state = say(coachingWords[`st_${status}` as 'st_pending'], language);
    // The meeting link and the place are shown only once the leader has confirmed and the booking
    // still stands.
    const isSet = booking.stands && status === 'confirmed';
    // The payment form stands open while something is to be paid, and folded up while the leader
    // checks a payment. The two exclude each other, because isToPay and isChecked ask for
    // different values of pay_status.
    return sendPage(request, reply, {
      language,
      title: booking.service,
      description: when,
      style: coachingStyle,
      scripted: true,
      body: html`<main>
<a class="coach" href="/u/${booking.handle}?lang=${language}">${face(leader, booking.profile_photo, 'small')} ${say(texts.with, language, { name: leader })}</a>
<section class="top ${status}" ${waits && 'data-waits'}><p class="chip">${state}</p>
<h1>${when}</h1>
<p class="soft">${say(inAddisAbaba, language)}</p>
<p><b>${booking.service}</b></p>
<p class="gold">${factsOf(language, booking)}</p>
<p>${nextStep(booking, language)}</p>
${next && html`<p><a class="gold" href="/u/${next.handle}?lang=${language}">${say(hasPaid ? texts.askForMoney : texts.askNow, language, { name: next.full_name })}</a></p>`}
${isChecked(booking) && booking.pay_ref && html`<p class="soft">${say(paymentNumber, language, { number: booking.pay_ref })}</p>`}
${waits && !booking.is_taken && html`<p class="soft">${keptText(booking, language)}</p>`}
${isSet && meet_link && html`<a class="button main" href="${meet_link}" rel="noopener">${say(texts.join, language)}</a>`}
${isSet && mode === 'in_person' && location && html`<p>📍 ${location}</p>`}</section>
${booking.stands && !booking.is_taken && isToPay(booking) && payment(booking, key, language)}
${booking.stands && isChecked(booking) && html`<details><summary class="quiet">${say(correctPayment, language)}</summary>${payment(booking, key, language)}</details>`}
<section><p class="soft">${say(texts.keep, language)}</p>
<a class="button" href="${whatsAppLink('', `${booking.service}: ${address}`)}" rel="noopener">${say(texts.toWhatsApp, language)}</a></section>
</main>`,
    });
  });
});

/** A visitor tells the leader that they have paid, and how to find the payment. */
post(
  '/v1/public/coaching_pay.php',
  async (call) => {
    const { db, body, language } = call;
    const key = textIn(body, 'key', 40);
    // This first read only tells whose bookings to lock. The row can change until the lock is
    // held, so it is read again in full afterwards. An unknown key locks under 0 and is refused
    // further down.
    const whose = await db.row(sql`select leader_id from coaching_bookings where key_hash = ${hashOf(key)}`);
    await lockBookings(db, whose?.leader_id ?? 0);
    const booking = await db.row(sql`
      select b.*, ${stillStands} as stands, ${keepsTime} as keeps
      from coaching_bookings b join members l on l.id = leader_id
      where key_hash = ${hashOf(key)} for update of b`);
    const done = { success: true, page: `/booking/${key}?lang=${language}` };
    // The form comes again when nobody has seen the answer: its last words count until the leader has decided.
    if (booking?.pay_status === 'paid') return done;
    // The visitor has told of this payment before, so what comes now is a correction.
    const isSent = booking?.pay_status === 'pending';
    if (!booking?.stands || !(isSent || isToPay(booking))) throw new Refusal(409, texts.changed);
    const { id, leader_id, starts_at, ends_at } = booking;
    // Once the hold has run out, another visitor may have got the hour. This is asked before
    // anything is written, so that no payment is noted for a time that is gone.
    if (!booking.keeps && (await otherAt(db, leader_id, id, starts_at, ends_at))) throw new Refusal(409, texts.taken);
    const { method, pay_ref } = corrected(told(booking), body, paymentFields);
    const receipt = uploadOf(call, 'receipt');
    // The same words sent twice, without a new picture, succeed without touching the row or its
    // receipt.
    if (isSent && !receipt && method === booking.pay_method && pay_ref === booking.pay_ref) return done;
    // Some proof is needed: a number, a new picture, or the picture kept from the earlier message.
    // A correction may thus empty the number if a receipt is stored, but after a rejection the old
    // receipt no longer counts.
    if (!pay_ref && !receipt && !(isSent && booking.receipt)) throw wrongField('pay_ref', texts.proof);
    // This stands before the old receipt is dropped, so that a refused number leaves the stored
    // picture in place.
    const usedNumber = await refuseUsedNumber(call, pay_ref, { kind: 'coaching', id: booking.id });
    if (usedNumber) return usedNumber;
    // Only a correction without a new picture keeps the old one. In every other case the old file
    // is dropped and the column gets the new file, or an empty string.
    const isKept = isSent && !receipt;
    if (!isKept) await dropPrivate(call, booking.receipt);
    // Whoever has paid is not sent away before the leader had time to look.
    await db.rows(sql`
      update coaching_bookings set pay_status = 'pending', pay_method = ${method}, pay_ref = ${pay_ref},
        receipt = ${receipt ? await keepPrivate(call, 'coaching receipt', receipt) : isKept ? booking.receipt : ''},
        held_until = case when pay_status = 'pending' then held_until else now() + ${holdHours}::int * interval '1 hour' end
      where id = ${id}`);
    // A correction does not notify the leader again, nor does it lengthen the hold. In an SQL
    // update the case reads the row as it was, so held_until stays if pay_status was 'pending'
    // already, although the same statement sets it.
    if (isSent) return done;
    // The price is worded in each language, because the leader may read another one than the
    // visitor. The inner `language` hides the one of the call.
    const price = inEach((language) => birrText(booking.price, language));
    await notifyOfStranger(call, booking.leader_id, {
      type: 'coaching_booked',
      title: notices.paid,
      message: notices.check,
      values: { name: booking.full_name, price },
      link_type: 'booking',
      link_id: booking.id,
      icon: 'event',
    });
    return done;
  },
  {
    open: true,
    secret: true,
    files: { receipt: { ...receiptFile, kinds: ['image'] } },
    limit: crowd(40),
  },
);
