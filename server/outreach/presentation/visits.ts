import { isEmail } from '../../../common/account/accountRules';
import { toDate } from '../../../common/clock';
import { askFields, purchaseFields, registrationFields } from '../../../common/outreach/visitor';
import { isPhone, normalizePhone, phoneMatchKey } from '../../../common/phones';
import { languages, say } from '../../../common/words';
import { chosenTimeIn } from '../../academy/coachingPage';
import { isCorrected, isSomebodyElse } from '../../core/corrected';
import { crowd } from '../../core/crowds';
import type { Connection, Row } from '../../core/database';
import { momentInWords } from '../../core/days';
import { cut, idIn, oneOfIn, recordIn, type Sent, textIn, unreadable, wrongField } from '../../core/fields';
import { uploadOf } from '../../core/files';
import { type Call, hashOf, nobody, post, Refusal, tooOften, withinLimit } from '../../core/http';
import { memberOfLink } from '../../core/members';
import { corrected, payKey, refuseUnseenPrice, refuseUsedNumber } from '../../core/payments';
import { dropPrivate, keepPrivate } from '../../core/privateFiles';
import { assigned, putInto, sql } from '../../core/sql';
import { receiptFile } from '../../core/uploads';
import { unnumbered } from '../../core/writtenOnce';
import { type Notice, notify, notifyOfStranger } from '../../notifications/notify';
import { changeProspect, correctStranger, dropStranger, refusals } from '../../prospects/prospects';
import { isOpen } from '../../prospects/rules';
import { priceWords, prospectOf, raiseProspect, showProgress, source, tellProspect } from './funnel';
import { endOrder, heldOn, holdMinutes, receiptOwner, undecided } from './orders';
import { notices, texts } from './page.texts';
import { addressOf, isDecided, offersFor, paths, placeIn, placeOf, stepsFor } from './place';

/** What strangers do on a member's presentation page. */
const open = { open: true, limit: crowd(3000) };
/** For what reaches the member each time: one visitor has less to say than a crowd. */
const seldom = {
  open: true,
  limit: [...crowd(200), { times: 30, minutes: 24 * 60, by: ({ body }: Call) => textIn(body, 'key', 40) }],
};

/** A browser's key is quickly had anew, so what one place tells a member in a day is counted, too. */
async function countNews({ db, from }: Call, { member_id }: Row) {
  if (!(await withinLimit(db, `gate news ${member_id} ${from}`, 1000, 24 * 60))) throw new Refusal(429, tooOften);
}

const noticeOf = (visitor: Row, notice: Omit<Notice, 'type'>, type = 'presentation'): Notice => ({
  type,
  link_type: type,
  link_id: visitor.id,
  ...notice,
  values: { name: cut(visitor.full_name, 80), ...notice.values },
});
const tellMember = (call: Call, visitor: Row, ...notice: [Omit<Notice, 'type'>, string?]) =>
  notifyOfStranger(call, visitor.member_id, noticeOf(visitor, ...notice));

const arrivalOf = (visitor: Row) => ({ title: notices.came, message: visitor.phone });
const questionOf = (question: string) => ({ title: notices.asks, message: '{question}', values: { question } });

const tellOrder = (call: Call, visitor: Row, { id, item, amount, receipt }: Row, title = notices.ordered) => {
  const values = { item, price: priceWords(amount) };
  const message = receipt ? notices.forward : notices.noReceipt;
  return tellMember(call, visitor, { title, message, values, link_id: id }, 'pres_order');
};

/** The visitor of this number: who comes again, or with another phone, is no second one. */
async function visitorWith(db: Connection, memberId: number, fields: Row): Promise<Row> {
  const { full_name, phone, country, lang } = fields;
  const visitor = await db.row(sql`
    insert into presentation_visitors (member_id, full_name, phone, country, lang)
    values (${memberId}, ${full_name}, ${phone}, ${country}, ${lang})
    on conflict (member_id, phone_key) do update set visits = presentation_visitors.visits + 1, last_seen = now(),
      lang = excluded.lang, country = coalesce(nullif(presentation_visitors.country, ''), excluded.country)
    returning *`);
  return visitor as Row;
}

/** The member may call at this time. It stands in their agenda, beside what they had planned themselves. */
async function planCall(db: Connection, visitor: Row, at: string): Promise<void> {
  const prospect = await db.row(sql`select * from prospects where id = ${await prospectOf(db, visitor)} for update`);
  if (!prospect) return;
  const isPlanned = isOpen(prospect) && Date.parse(prospect.next_at) > Date.now();
  // The member may have planned the very time that the visitor has chosen before.
  const isOwn = isPlanned && (prospect.next_at !== visitor.appointment_at || prospect.alt_at === prospect.next_at);
  await changeProspect({ db, me: nobody }, prospect, isOwn ? { alt_at: at } : { next_at: at });
}

/** Whom the member knows by the wrong number has asked for no call. */
async function unplanCall(db: Connection, { prospect_id, appointment_at }: Row): Promise<void> {
  const prospect = await db.row(sql`select * from prospects where id = ${prospect_id} for update`);
  if (!prospect) return;
  if (prospect.alt_at === appointment_at) await changeProspect({ db, me: nobody }, prospect, { alt_at: null });
  else if (prospect.next_at === appointment_at)
    await changeProspect({ db, me: nobody }, prospect, { next_at: null, alt_at: null });
}

/** One more visit of who came before: the browser's place goes to them, with what it has left under the wrong number. */
async function joinEarlier({ db, language }: Call, wrong: Row, told: Row): Promise<Row> {
  const earlier = await visitorWith(db, wrong.member_id, { ...told, lang: language });
  await db.rows(sql`update presentation_places set visitor_id = ${earlier.id} where visitor_id = ${wrong.id}`);
  await db.rows(sql`
    update presentation_visitors v set question = right(concat_ws(chr(10), nullif(v.question, ''), nullif(w.question, '')), 3000),
      path = coalesce(nullif(w.path, ''), v.path), email = coalesce(nullif(w.email, ''), v.email),
      step_id = case when w.progress > v.progress then w.step_id else coalesce(v.step_id, w.step_id) end,
      progress = greatest(w.progress, v.progress), completed = w.completed or v.completed,
      films_watched = greatest(w.films_watched, v.films_watched),
      training_id = coalesce(w.training_id, v.training_id), package_id = coalesce(w.package_id, v.package_id),
      decision = case when v.decision = 'buy' or w.decision = '' then v.decision else w.decision end,
      appointment_at = coalesce(w.appointment_at, v.appointment_at),
      pay_status = case when 'pending' in (v.pay_status, w.pay_status) then 'pending'
        when 'paid' in (v.pay_status, w.pay_status) then 'paid' else 'none' end,
      pay_amount = coalesce(w.pay_amount, v.pay_amount), paid_at = coalesce(w.paid_at, v.paid_at),
      before_paid = case w.pay_status when 'none' then v.before_paid end
    from presentation_visitors w where v.id = ${earlier.id} and w.id = ${wrong.id}`);
  await db.rows(sql`update presentation_visitors set question = '', appointment_at = null where id = ${wrong.id}`);
  return earlier;
}

/** What stands with the prospect of the wrong number goes to the right one's. */
async function moveStory(db: Connection, wrong: Row, visitor: Row): Promise<void> {
  const prospect = await prospectOf(db, visitor);
  if (prospect === wrong.prospect_id) return; // the member has put it right
  await db.rows(sql`
    update prospect_entries set prospect_id = ${prospect}
    where prospect_id = ${wrong.prospect_id} and type = 'presentation' and created_at >= ${wrong.created_at}`);
  if (wrong.appointment_at) {
    await planCall(db, visitor, wrong.appointment_at);
    await unplanCall(db, wrong);
  }
  if (wrong.decision || wrong.completed) await raiseProspect(db, visitor, 'progress');
  await db.rows(sql`update prospects set presentation = null where id = ${wrong.prospect_id}`);
  await dropStranger(db, wrong.prospect_id, { ...wrong, source });
  await showProgress(db, visitor.id);
}

/** The form has come again: what was put right since the first answer was lost counts, so that nobody calls a wrong number. */
async function correctVisitor(call: Call, visitor: Row, told: Row): Promise<void> {
  const { db } = call;
  const { id, member_id, phone } = visitor;
  if (visitor.visits > 1) return;
  const isKnown = await db.row(sql`
    select from presentation_visitors
    where member_id = ${member_id} and phone_key = ${phoneMatchKey(told.phone)} and id <> ${id}`);
  const now = isKnown
    ? await joinEarlier(call, visitor, told)
    : await db.row(sql`
        update presentation_visitors set ${assigned(told)}
        where id = ${id} and (full_name, phone, country) <> (${told.full_name}, ${told.phone}, ${told.country})
        returning *`);
  if (!now) return;
  if (isKnown) await moveStory(db, visitor, now);
  else if (!(await correctStranger(db, member_id, { ...visitor, source }, told)))
    await moveStory(db, visitor, { ...now, prospect_id: null });
  await notify(call, member_id, noticeOf(now, arrivalOf(now)), noticeOf(visitor, arrivalOf(visitor)));
  // Appointments and orders name the number, too.
  await db.rows(sql`
    update notifications set link_id = ${now.id}, message = replace(message::text, ${phone}, ${now.phone})::jsonb
    where member_id = ${member_id} and link_type = 'presentation' and link_id = ${id}`);
  await db.rows(
    sql`update presentation_orders set visitor_id = ${now.id}, phone = ${now.phone} where visitor_id = ${id}`,
  );
  // Unless the member has written something there.
  if (isKnown) await db.rows(sql`delete from presentation_visitors where id = ${id} and status = 'new' and notes = ''`);
}

post(
  '/v1/public/gate_register.php',
  async (call) => {
    const { db, body, from, language } = call;
    const key = textIn(body, 'key', 40);
    if (!/^[0-9a-f]{32}$/.test(key)) throw wrongField('key', unreadable);
    const { full_name, country, ...sent } = recordIn(body, registrationFields);
    if (full_name.length < 2) throw wrongField('full_name', refusals.name);
    const phone = normalizePhone(sent.phone);
    if (!isPhone(phone)) throw wrongField('phone', refusals.phone);
    const answerFor = (member: Row) => ({ success: true, page: addressOf(member, language) });
    const known = (await placeOf(db, key)) && (await placeIn(db, body));
    if (known && !isSomebodyElse(known.visitor, { full_name, phone })) {
      await correctVisitor(call, known.visitor, { full_name, phone, country });
      return answerFor(known.member);
    }
    const member = await memberOfLink(db, textIn(body, 'member', 60));
    if (member?.status !== 'active') throw new Refusal(404, texts.lost);
    // One place alone cannot use up what a link takes in a day.
    const within = (whose: string, times: number) => withinLimit(db, `gate ${member.id}${whose}`, times, 24 * 60);
    if (!((await within(` ${from}`, 300)) && (await within('', 1000)))) throw new Refusal(429, texts.tooMany);

    const visitor = await visitorWith(db, member.id, { full_name, phone, country, lang: language });
    if (known) await db.rows(sql`delete from presentation_places where key_hash = ${hashOf(key)}`);
    await db.rows(sql`
      insert into presentation_places (key_hash, visitor_id) values (${hashOf(key)}, ${visitor.id}) on conflict do nothing`);
    if (visitor.visits === 1) {
      await tellProspect(db, visitor, 'registered');
      await tellMember(call, visitor, arrivalOf(visitor));
    } else await showProgress(db, visitor.id);
    return answerFor(member);
  },
  { open: true, limit: crowd(300) },
);

post(
  '/v1/public/gate_path.php',
  async ({ db, body, language }) => {
    const { place, visitor, member } = await placeIn(db, body);
    const path = oneOfIn(body, 'path', paths);
    const [first] = await stepsFor(db, member.id, path, language);
    await db.rows(sql`update presentation_places set path = ${path} where key_hash = ${place.key_hash}`);
    await db.rows(sql`
      update presentation_visitors set path = ${path}, step_id = coalesce(step_id, ${first?.id ?? null}) where id = ${visitor.id}`);
    return { success: true, page: addressOf(member, language) };
  },
  open,
);

/** One entry in the timeline for each visit, however many steps that has. */
async function tellWatched(db: Connection, visitor: Row, progress: number) {
  const id = await prospectOf(db, visitor);
  const told = await db.row(sql`
    update prospect_entries set detail = detail || ${JSON.stringify({ progress })}::jsonb, created_at = now()
    where prospect_id = ${id} and type = 'presentation' and detail->>'event' = 'watched'
      and (detail->>'visit')::int = ${visitor.visits}
    returning id`);
  if (told) await showProgress(db, visitor.id);
  else await tellProspect(db, visitor, 'watched', { progress, visit: visitor.visits });
}

/** The visitor goes on from a step. */
post(
  '/v1/public/gate_step.php',
  async (call) => {
    const { db, body, language } = call;
    const { place, visitor, member } = await placeIn(db, body);
    const steps = await stepsFor(db, member.id, place.path, language);
    const at = steps.findIndex(({ id }) => id === idIn(body, 'step'));
    const next = addressOf(member, language, steps[at + 1] ? at + 2 : '');
    if (at < 0) return { success: true, page: addressOf(member, language) };
    const step = steps[at] as Row;
    if (place.seen.includes(step.id)) return { success: true, page: next };

    const seen = [...place.seen, step.id];
    await db.rows(sql`update presentation_places set seen = ${seen}::int[] where key_hash = ${place.key_hash}`);
    const ahead = steps.filter(({ id }) => !seen.includes(id));
    const progress = Math.round((100 * (steps.length - ahead.length)) / steps.length);
    // On another phone they may have come further.
    if (progress > visitor.progress) {
      await db.rows(sql`
        update presentation_visitors set progress = ${progress}, completed = ${!ahead.length},
          step_id = ${ahead[0]?.id ?? step.id}, last_seen = now()
        where id = ${visitor.id}`);
      await tellWatched(db, visitor, progress);
      if (!ahead.length) {
        await raiseProspect(db, visitor, 'progress');
        await tellMember(call, visitor, { title: notices.finished, message: notices.callNow });
      }
    }
    return { success: true, page: next };
  },
  open,
);

/** The page's script tells that the film of a step was watched. */
post(
  '/v1/public/gate_film.php',
  async ({ db, body }) => {
    const { place, visitor } = await placeIn(db, body);
    const step = await db.row(sql`select id from presentation_steps where id = ${idIn(body, 'step')}`);
    if (step && !place.watched.includes(step.id)) {
      const watched = [...place.watched, step.id];
      await db.rows(sql`update presentation_places set watched = ${watched}::int[] where key_hash = ${place.key_hash}`);
      await db.rows(sql`
        update presentation_visitors set films_watched = greatest(films_watched, ${watched.length}::int), last_seen = now()
        where id = ${visitor.id}`);
    }
    return { success: true };
  },
  open,
);

async function questionIn(call: Call) {
  const { db, body, language } = call;
  const { visitor, member } = await placeIn(db, body);
  const { question } = recordIn(body, askFields);
  if (!question) throw wrongField('question', texts.question);
  const message = say(texts.asked, language, { name: member.full_name });
  return { visitor, question, answer: (id: number) => unnumbered(id, { success: true, message }) };
}

/** What the visitor asks stands with them, line by line, until the member has answered it. */
const storeQuestions = (db: Connection, visitor: Row, questions: string) =>
  db.rows(sql`
    update presentation_visitors set question = right(${questions}::text, 3000), last_seen = now() where id = ${visitor.id}`);

async function ask(call: Call) {
  const { db } = call;
  const { visitor, question, answer } = await questionIn(call);
  await countNews(call, visitor);
  await storeQuestions(db, visitor, [visitor.question, question].filter(Boolean).join('\n'));
  const id = await tellProspect(db, visitor, 'asked', { body: question });
  await tellMember(call, visitor, questionOf(question));
  return answer(id);
}

/** Until the member has answered it, a question can be put right; another one is asked beside it. */
async function askAnew(call: Call) {
  const { db, body, isRepeated } = call;
  const { visitor, question, answer } = await questionIn(call);
  const id = idIn(body, 'id');
  // The same form may come from a browser that is another visitor's by now.
  const entry = await db.row(sql`
    select body from prospect_entries where id = ${id} and prospect_id = ${visitor.prospect_id} for update`);
  if (entry && isRepeated) return answer(id);
  const before: string = entry?.body ?? '';
  const [asked, line] = [`\n${visitor.question}\n`, `\n${before}\n`];
  const at = asked.lastIndexOf(line);
  if (!before || at < 0 || !isCorrected(before, question)) return ask(call);
  await storeQuestions(db, visitor, `${asked.slice(0, at)}\n${question}\n${asked.slice(at + line.length)}`.trim());
  await db.rows(sql`update prospect_entries set body = ${question} where id = ${id}`);
  const [now, told] = [question, before].map((words) => noticeOf(visitor, questionOf(words))) as [Notice, Notice];
  await notify(call, visitor.member_id, now, told);
  return answer(id);
}

post('/v1/public/gate_ask.php', ask, { ...seldom, makes: { id: ({ id }) => id, change: askAnew } });

post(
  '/v1/public/gate_book.php',
  async (call) => {
    const { db, body, language } = call;
    const { place, visitor, member } = await placeIn(db, body);
    const at = toDate(chosenTimeIn(body))?.toISOString() ?? '';
    if (!(Date.parse(at) > Date.now() && Date.parse(at) < Date.now() + 30 * 24 * 3_600_000))
      throw wrongField('time', refusals.past);
    const answer = { success: true, page: addressOf(member, language, 'talk') };
    if (place.appointment_at === at) return answer; // the form has come twice
    await countNews(call, visitor);
    await db.rows(sql`update presentation_places set appointment_at = ${at} where key_hash = ${place.key_hash}`);
    await db.rows(sql`
      update presentation_visitors set appointment_at = ${at}, last_seen = now(),
        decision = case decision when 'buy' then 'buy' else 'later' end
      where id = ${visitor.id}`);
    await planCall(db, visitor, at);
    await tellProspect(db, visitor, 'booked', { next_at: at });
    await tellMember(call, visitor, {
      title: notices.booked,
      message: visitor.phone,
      values: { time: momentInWords(at) },
    });
    return answer;
  },
  seldom,
);

const chosen = ({ kind, id }: Row) => (kind === 'training' ? sql`training_id = ${id}` : sql`package_id = ${id}`);

/** They want to buy this: the member learns it, also if they go no further. */
post(
  '/v1/public/gate_choose.php',
  async ({ db, body, language }) => {
    const { visitor, member } = await placeIn(db, body);
    const [offer] = await offersFor(db, language, idIn(body, 'offer') || -1);
    if (!offer) throw new Refusal(409, texts.notSold);
    await db.rows(sql`
      update presentation_visitors set decision = 'buy', ${chosen(offer)}, last_seen = now() where id = ${visitor.id}`);
    await raiseProspect(db, visitor, 'progress');
    await showProgress(db, visitor.id);
    return { success: true, page: addressOf(member, language, `buy-${offer.id}`) };
  },
  open,
);

/** SQL for an order that the visitor has put right: it waits again when its time was over, or when it was refused. */
const waitsOn = sql`
  status = case when status in ('expired', 'rejected') then 'pending' else status end, held_until = ${heldOn},
  reject_reason = '', decided_by = null, decided_at = null`;

/** What was forgotten or mistyped on an order: its receipt, or the payment's number. */
async function correctOrder(call: Call, visitor: Row, order: Row): Promise<Refusal | undefined> {
  const { db, body } = call;
  const receipt = uploadOf(call, 'receipt');
  const { pay_ref } = corrected(order, body, purchaseFields);
  const isRight = !pay_ref || pay_ref === order.pay_ref;
  if (!receipt && isRight) throw wrongField('receipt', texts.chooseReceipt);
  const doubt = isRight ? undefined : await refuseUsedNumber(call, pay_ref, { kind: 'presentation', id: order.id });
  if (doubt) return doubt;
  if (receipt) await dropPrivate(call, order.receipt);
  const path = receipt ? await keepPrivate(call, receiptOwner, receipt) : order.receipt;
  await db.rows(sql`
    update presentation_orders set receipt = ${path}, pay_ref = ${pay_ref || order.pay_ref}, ${waitsOn}
    where id = ${order.id}`);
  if (order.status === 'rejected')
    await db.rows(sql`
      update presentation_visitors set pay_status = 'pending', pay_amount = ${order.amount}, before_paid = null
      where id = ${visitor.id}`);
  if (receipt || order.status === 'rejected')
    await tellOrder(call, visitor, { ...order, receipt: path }, receipt ? notices.receipt : notices.ordered);
  return undefined;
}

/** The order that a form names: it must be of the same browser. */
const ownOrder = (db: Connection, place: Row, body: Sent) =>
  db.row(sql`
    select * from presentation_orders where id = ${idIn(body, 'order_id')} and key_hash = ${place.key_hash} for update`);

/** The visitor has paid. Until somebody has decided, the last words count; another payment is another order. */
async function takePayment(call: Call) {
  const { db, body, language } = call;
  const { place, visitor, member } = await placeIn(db, body);
  const answer = (id = 0) => ({ success: true, id, page: addressOf(member, language, 'order') });
  await countNews(call, visitor);
  // What this form has made already, when nobody saw the answer.
  const own = await ownOrder(db, place, body);
  // Whoever types the same number in another browser may be somebody else: theirs is another payment.
  const waiting = await db.rows(sql`
    select * from presentation_orders
    where visitor_id = ${visitor.id} and key_hash = ${place.key_hash} and ${undecided} order by id desc for update`);
  // The receipt may come after the decision.
  if (own?.status === 'approved') return answer(own.id);
  if (!('offer' in body)) {
    const order = own ?? waiting[0];
    return (order && (await correctOrder(call, visitor, order))) ?? answer(order?.id);
  }
  const [offer] = await offersFor(db, language, idIn(body, 'offer') || -1);
  if (!offer) throw new Refusal(409, texts.notSold);
  // A form that comes again brings no number back that was put right on the order's page.
  const { email, paid_to, pay_ref } = own ? corrected(own, body, purchaseFields) : recordIn(body, purchaseFields);
  if (email && !isEmail(email)) throw wrongField('email', texts.wrongEmail);
  // The page may be open twice, and tell of the same payment.
  const isSame = (order: Row) =>
    order.offer_id === offer.id && (!pay_ref || !order.pay_key || payKey(pay_ref) === order.pay_key);
  const before = own ?? waiting.find(isSame);
  // Another browser tells of it once more: there they read how it stands, and nothing else of the order.
  const told = await db.row(sql`
    select status from presentation_orders
    where ${!before && pay_ref !== ''}::boolean and visitor_id = ${visitor.id} and offer_id = ${offer.id}
      and pay_key = ${payKey(pay_ref)} and status <> 'rejected'`);
  if (told) throw wrongField('pay_ref', told.status === 'approved' ? texts.approved : texts.checking);
  const amount = before?.offer_id === offer.id ? before?.amount : offer.price;
  const doubt =
    (await refuseUnseenPrice(call, `offer ${offer.id}`, amount)) ??
    (await refuseUsedNumber(call, pay_ref, { kind: 'presentation', id: before?.id ?? 0 }));
  if (doubt) return doubt;

  const number = pay_ref || (own ? '' : (before?.pay_ref ?? ''));
  const words = { offer_id: offer.id, paid_to, pay_ref: number, email: email || visitor.email };
  const receipt = uploadOf(call, 'receipt');
  const isAgain = before && before.status !== 'rejected' && !receipt;
  if (isAgain && Object.entries(words).every(([name, value]) => before[name] === value)) return answer(before.id);
  const item: Row = {};
  for (const each of languages) item[each] = (await offersFor(db, each, offer.id))[0]?.title;
  if (receipt && before) await dropPrivate(call, before.receipt);
  const path = receipt ? await keepPrivate(call, receiptOwner, receipt) : (before?.receipt ?? '');
  const goesOn = before && before.status !== 'rejected';
  const open = {
    status: goesOn && before.status !== 'expired' ? before.status : 'pending',
    held_until: goesOn ? heldOn : sql`now() + ${holdMinutes}::int * interval '1 minute'`,
    reject_reason: '',
    decided_by: null,
    decided_at: null,
  };
  const { full_name, phone, country, id: visitor_id } = visitor;
  const { key_hash } = place;
  const made = { member_id: member.id, visitor_id, key_hash, full_name, phone, country, hold_minutes: holdMinutes };
  const wanted = { ...words, item: JSON.stringify(item), amount, receipt: path, ...open };
  const order = (await db.row(putInto('presentation_orders', before?.id, {}, wanted, made))) as Row;
  await db.rows(sql`
    update presentation_visitors set pay_status = 'pending', pay_amount = ${amount}, before_paid = null, decision = 'buy',
      ${chosen(offer)}, email = coalesce(nullif(${email}, ''), email), last_seen = now()
    where id = ${visitor.id}`);
  if (before?.offer_id !== offer.id)
    await tellProspect(db, visitor, 'ordered', { item: order.item, price: priceWords(amount) });
  // Who corrects the payment's number says nothing new: the member reads that with the order.
  const isTold = before?.status === 'pending' && before.offer_id === offer.id && !before.receipt === !order.receipt;
  if (!isTold) await tellOrder(call, visitor, order);
  return answer(order.id);
}

post('/v1/public/gate_pay.php', takePayment, {
  open: true,
  limit: seldom.limit,
  files: { receipt: receiptFile },
  makes: { id: ({ id }) => id, as: 'order_id' },
});

/** They have not paid after all, or ask for their money back: the member reads it, and the page forgets the order. */
post(
  '/v1/public/gate_withdraw.php',
  async (call) => {
    const { db, body, language } = call;
    const { place, member } = await placeIn(db, body);
    const order = await ownOrder(db, place, body);
    if (order && !isDecided(order))
      await endOrder(call, order, {
        status: 'rejected',
        reject_reason: say(notices.withdrawn, member.language ?? 'am'),
      });
    return { success: true, page: addressOf(member, language, 'prices') };
  },
  seldom,
);
