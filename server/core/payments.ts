import type { Described, FieldsOf } from '../../common/fields';
import { birrText } from '../../common/money';
import { free } from '../../common/sharedWords';
import { filled, inEach, type Language, say, type Words } from '../../common/words';
import type { Call, Me } from './call';
import { changesOn, refuseUnseen } from './changes';
import type { Row } from './database';
import { momentInWords } from './days';
import { cut, decimalIn, recordIn, type Sent, textIn } from './fields';
import { Refusal } from './refusal';
import { type Html, html } from './sitePage';
import { columns, joined, type Sql, sql } from './sql';

/**
 * Payments of which buyers have told the number, whatever they were for. Each feature names its own, as rows of `kind`,
 * `id`, `pay_key`, `payer` and `payee` (members), `name` (the buyer's), `title` and `created_at`; without what was refused.
 */
const payments: Sql[] = [];
export const tellsPayments = (rows: Sql): void => void payments.push(rows);
const allPayments = () => joined(payments, ' union all ');

/** A payment's number however it was typed, as in the column `pay_key`. */
export const payKey = (number: string): string => number.replace(/[\s-]/g, '').toUpperCase();

/** In a form that corrects a payment: how that stood when the page was opened, by the names of the form's fields. */
export const asOpened = (payment: Row): Html =>
  html`<input type="hidden" name="was" value="${JSON.stringify(payment)}">`;

/**
 * What such a form says. Its page may be open twice: what it has not changed stays as the other one has put it right. All
 * the rest is the buyer's own, so nothing is refused.
 */
export const corrected = <Fields extends Described>(now: Row, body: Sent, fields: Fields): FieldsOf<Fields> =>
  recordIn(changesOn(now, { ...body, seen: now }, fields), fields);

/** "🎟️ 3 · 750 ETB · DFG45H78K" */
export const paymentInWords = ({ qty, amount, pay_method, pay_ref }: Row): Words =>
  inEach((language) =>
    [qty && `🎟️ ${qty}`, birrText(amount, language), pay_method, pay_ref].filter(Boolean).join(' · '),
  );

const correctedSince: Words = {
  am: 'ይህ ክፍያ በዚህ መካከል ተቀይሯል። አሁን፦ {now}። አረጋግጠው ይወስኑ።',
  en: 'This payment was changed meanwhile. It is now: {now}. Check it, then decide.',
  om: 'Kaffaltiin kun gidduutti jijjiirameera. Amma: {now}. Mirkaneessiitii murteessi.',
  ti: 'እዚ ክፍሊት ኣብዚ መንጎ ተቐይሩ። ሕጂ፦ {now}። ኣረጋግጹ እሞ ወስኑ።',
};

/** Whoever decides about a payment does so as they have read it: else they are told how it is `now`. */
export const refuseUnseenPayment = (body: Sent, now: Row): void =>
  refuseUnseen(now, body, filled(correctedSince, { now: paymentInWords(now) }), now);

/** So many others are named: an invented number may stand in hundreds. */
const mostNamed = 3;

/** Others with the same number as the payment in the row `of`, as JSON: for `usedIn`. */
export const sameNumber = (me: Me, kind: string, of: string): Sql => sql`
  (select coalesce(json_agg(json_build_object('created_at', p.created_at, 'title', p.title,
      -- Who has paid somebody else is not told.
      'name', case when ${me.role === 'super_admin'} or p.payee = ${me.id} then p.name end) order by p.created_at), '[]')
    from (
      select * from (${allPayments()}) p
      where p.pay_key = ${columns(['pay_key'], of)} and (p.kind, p.id) <> (${kind}, ${columns(['id'], of)})
      order by p.created_at limit ${mostNamed + 1}) p)`;

const standsHere: Words = {
  am: 'ይህ የግብይት ቁጥር እዚህም አለ፦ {where}',
  en: 'This transaction number stands here, too: {where}',
  om: 'Lakkoofsi daddabarsaa kun asittis jira: {where}',
  ti: 'እዚ ቁጽሪ ምልውዋጥ ኣብዚ እውን ኣሎ፦ {where}',
};

/** The same in words, for the one who decides; nothing where there is no other. */
export function usedIn(others: Row[], language: Language): string {
  const shown = others
    .slice(0, mostNamed)
    .map(({ name, title, created_at }) =>
      [name, title, say(momentInWords(created_at), language)].filter(Boolean).join(' · '),
    );
  const more = others.length > mostNamed ? ['…'] : [];
  return others.length ? say(standsHere, language, { where: [...shown, ...more].join('; ') }) : '';
}

/** Whether whoever names nothing that they were `told` has heard of it; the second half of a double tap was not read yet. */
async function wasTold({ db, me, from }: Call, what: string): Promise<boolean> {
  const key = cut(`told ${me.id || from} ${what}`, 300);
  const told = await db.row(sql`
    insert into tries (key) values (${key}) on conflict (key) do update set count = tries.count + 1
    returning count > 1 and since < now() - interval '2 seconds' as before`);
  return told?.before;
}

/**
 * What only needs a second look is refused once, at its field. The form sends back as `told` what it has shown, so that an
 * answer which was lost counts for nothing. A page without a script can't: for it the server notes that it has answered,
 * in a refusal that is returned.
 */
export async function pointOut(
  call: Call,
  field: string,
  what: string,
  words: Words,
  form = '',
  stands?: Row,
): Promise<Refusal | undefined> {
  const mark = `${field}:${what}`.replace(/\s/g, '_');
  const told = textIn(call.body, 'told', 2000);
  if (told.split(' ').includes(mark)) return undefined;
  if (!('told' in call.body) && (await wasTold(call, `${mark} ${form}`))) return undefined;
  return new Refusal(409, words, { [field]: words, told: `${told} ${mark}`.trim() }, stands);
}

const costsNow: Words = {
  am: 'ዋጋው አሁን {price} ነው፤ ቀድሞ ያዩት {before} ነበር። ከተስማሙ እንደገና ይላኩ።',
  en: 'It now costs {price}; you had seen {before}. If you agree, send again.',
  om: "Gatiin isaa amma {price} dha; kan duraan argite {before} ture. Yoo waliigalte irra deebi'ii ergi.",
  ti: 'ዋጋኡ ሕጂ {price} እዩ፤ ቅድሚ ሕጂ ዝረኣኹምዎ {before} ነይሩ። እንተተሰማሚዕኩም ደጊምኩም ስደዱ።',
};

/** What a buyer has read on the form is what they pay: another price is told first, and is theirs to accept. */
export async function refuseUnseenPrice(
  call: Call,
  what: string,
  price: number,
  say = costsNow,
): Promise<Refusal | undefined> {
  const seen = decimalIn(call.body, 'price');
  if (seen === null || seen === price) return undefined;
  const inBirr = (sum: number) => inEach((language) => (sum > 0 ? birrText(sum, language) : free[language]));
  const words = filled(say, { price: inBirr(price), before: inBirr(seen) });
  return pointOut(call, 'price', `${what} ${price}`, words, textIn(call.body, 'client_id', 100), { price });
}

const used: Words = {
  am: 'ይህ የግብይት ቁጥር አስቀድሞ ጥቅም ላይ ውሏል{where}። እባክዎ ያረጋግጡ። ትክክል ከሆነ እንደገና ይላኩ።',
  en: 'This transaction number was used before{where}. Please check it. If it is right, send again.',
  om: "Lakkoofsi daddabarsaa kun duraan itti fayyadamameera{where}. Maaloo mirkaneessi. Sirrii yoo ta'e irra deebi'ii ergi.",
  ti: 'እዚ ቁጽሪ ምልውዋጥ ኣቐዲሙ ኣገልጊሉ{where}። በጃኹም ኣረጋግጹ። ቅኑዕ እንተዀይኑ ደጊምኩም ስደዱ።',
};

/**
 * Points out once that a payment's number was used before: people mistype, so whoever was paid decides. Only what the
 * buyer has ordered themselves is named.
 */
export async function refuseUsedNumber(
  call: Call,
  number: string,
  but: { kind: string; id: number },
): Promise<Refusal | undefined> {
  const { db, me } = call;
  if (!number) return undefined;
  const other = await db.row(sql`
    select p.pay_key, case when p.payer = ${me.id} then p.title end as title, p.created_at from (${allPayments()}) p
    where p.pay_key = ${payKey(number)} and (p.kind, p.id) <> (${but.kind}, ${but.id})
    order by p.payer = ${me.id} desc nulls last, p.created_at desc limit 1`);
  // Strangers without a script come back with a new form, and its new id.
  const form = me.id ? textIn(call.body, 'client_id', 100) : '';
  if (!other) return undefined;
  const where = inEach((language) =>
    other.title ? ` (${other.title} · ${say(momentInWords(other.created_at), language)})` : '',
  );
  const words = inEach((language) => say(used, language, { where }));
  return pointOut(call, 'pay_ref', other.pay_key, words, form);
}
