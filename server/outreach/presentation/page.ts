/*
 * Answers the addresses under /g: finds the member or group invitation that the name stands for,
 * reads from the cookie where this browser is, and sends the matching page. Control runs from the
 * routes through answer, which settles member, key, place and language, to bodyOf, which picks a
 * view by the page's name. For a member who isn't active, answer turns to showOrders before a key
 * is made or a visit counted.
 */
import { randomBytes } from 'node:crypto';
import type { FastifyReply, FastifyRequest } from 'fastify';
import { type Language, say } from '../../../common/words';
import { closed } from '../../account/publicProfile';
import type { Connection, Database, Row } from '../../core/database';
import { site } from '../../core/http';
import { ownerOfPage } from '../../core/memberPages';
import { whoIsInCharge } from '../../core/members';
import { type Html, html, languageOf, sendBrokenLink, sendNote, sendPage } from '../../core/sitePage';
import { sql } from '../../core/sql';
import { showProgress } from './funnel';
import { galleryOf } from './gallery';
import { texts } from './page.texts';
import {
  buying,
  choosing,
  company,
  ending,
  frame,
  type Page,
  presentationStyle,
  prices,
  registering,
  showing,
  talking,
  theOrder,
} from './page.views';
import { isDecided, offersFor, ordersOf, placeOf, stepsFor } from './place';

const cookieOf = ({ id }: Row) => `visitor_${id}`;

/**
 * The keys in this member's cookie, the newest first: none, one or two. With A and B for 32 hex
 * digits each, `visitor_7=A.B` gives [A, B] and `visitor_7=A` gives [A], as filter drops the group
 * that is missing. A value of any other form counts as no cookie.
 */
const keysIn = ({ headers }: FastifyRequest, member: Row) =>
  new RegExp(`(?:^|; )${cookieOf(member)}=([0-9a-f]{32})(?:\\.([0-9a-f]{32}))?(?:;|$)`)
    .exec(headers.cookie ?? '')
    ?.slice(1)
    .filter(Boolean) ?? [];

/**
 * The browser keeps its place for a year, by a key that it gets before there is one. The key is in no address: whoever
 * passes on a link gives nobody their own place, and takes nobody's away. Phones are handed on: the key `before` holds
 * until somebody else has registered with the new one.
 */
function newKey(request: FastifyRequest, reply: FastifyReply, member: Row, before = ''): string {
  const key = randomBytes(16).toString('hex');
  const secure = request.protocol === 'https' ? '; Secure' : '';
  const keys = [key, before].filter(Boolean).join('.');
  // Path=/g keeps the cookie away from the form addresses under /v1, and HttpOnly hides it from
  // scripts. That is why the pages repeat the key in a hidden field.
  reply.header('set-cookie', `${cookieOf(member)}=${keys}; Path=/g; Max-Age=31536000; HttpOnly; SameSite=Lax${secure}`);
  return key;
}

/** Who comes back after half an hour comes once more. */
async function countVisit(db: Connection, place: Row, language: Language) {
  // The inner select keeps the old last_seen, which the update overwrites, and locks the row, so
  // that two requests at once don't both count. Seen 20 seconds ago, nothing moves; 10 minutes
  // ago, the time moves but `again` is false; 40 minutes ago, it is a new visit.
  const moved = await db.row(sql`
    update presentation_places p set last_seen = now() from (
      select key_hash, last_seen from presentation_places where key_hash = ${place.key_hash} for update) before
    where p.key_hash = before.key_hash and before.last_seen < now() - interval '1 minute'
    returning before.last_seen < now() - interval '30 minutes' as again`);
  // A changed language is written even within the minute in which nothing else moves; `visits`
  // then stays as it is.
  if (moved || place.lang !== language)
    await db.rows(sql`
      update presentation_visitors set last_seen = now(), lang = ${language}, visits = visits + ${moved?.again ? 1 : 0}::int
      where id = ${place.visitor_id}`);
  if (moved?.again) await showProgress(db, place.visitor_id);
}

async function bodyOf(page: Page, name: string) {
  const { db, member, place, language } = page;
  if (!place) return registering(page);
  const orders = await ordersOf(db, place);
  const [order] = orders;
  const isWaiting = order && !isDecided(order);
  const offers = await offersFor(db, language);
  const photos = await galleryOf(db, member);
  // While an order waits, the tab for prices is gone, and below an offer's own page shows the
  // orders instead of a second form to pay.
  const tabs = { company: photos.length > 0, prices: offers.length > 0 && !isWaiting };
  const framed = (tab: string, content: Html | Html[]) => frame(page, tabs, tab, content, order);

  if (name === 'talk') return framed('talk', talking(page));
  if (name === 'company') return framed('company', company(page, photos));
  if (name === 'order' && order)
    return framed(
      'order',
      orders.map((each) => theOrder(page, each)),
    );
  if (name === 'prices') return framed('prices', prices(page, offers));
  const offer = offers.find(({ id }) => name === `buy-${id}`);
  if (offer && isWaiting)
    return framed(
      'order',
      orders.map((each) => theOrder(page, each)),
    );
  if (offer) {
    const accounts = await db.rows(sql`select * from order_accounts order by place, id`);
    return framed('prices', buying(page, offer, accounts));
  }
  const steps = await stepsFor(db, member.id, place.path || 'both', language);
  // The path falls back to 'both' above just to learn whether there are steps at all. Without any
  // there is nothing to choose between, and the visitor gets to the ending.
  if (steps.length && (!place.path || name === 'interest')) return framed('', choosing(page));
  const seen = steps.filter(({ id }) => place.seen.includes(id)).length;
  // Pages count from 1: "2" is steps[1]. An empty name gives steps[-1] and a word gives
  // steps[NaN], both undefined, so the first step not yet seen follows, or the ending when all are
  // seen.
  const step = steps[Number(name) - 1] ?? steps.find(({ id }) => !place.seen.includes(id));
  return framed('', step ? showing(page, steps, step, seen) : ending(page, steps, tabs));
}

/** On a closed page buyers still see what they have ordered, and who calls them now: the leader above. */
async function showOrders(db: Database, request: FastifyRequest, reply: FastifyReply, owner: Row, place?: Row) {
  const orders = place ? await ordersOf(db, place) : [];
  const member = await whoIsInCharge(db, owner.id);
  if (!orders.length || !member) return sendNote(request, reply, 403, closed.title, closed.askThem);
  const language = languageOf(request);
  const page = { db, member, place, language, key: '' };
  return sendPage(request, reply, {
    language,
    title: say(texts.title, language),
    description: '',
    style: presentationStyle,
    scripted: true,
    personal: true,
    body: html`<main>${orders.map((order) => theOrder(page, order, false))}</main>`,
  });
}

async function answer(db: Database, request: FastifyRequest, reply: FastifyReply, name: string, page: string) {
  const isLikeCode = /^[0-9a-f]{16}$/.test(name);
  const isCode = isLikeCode && (await db.row(sql`select from chat_rooms where invite_code = ${name}`));
  const member = isCode ? undefined : await ownerOfPage(db, request, name);
  // An invitation to a group opens in the app, which also tells when it has ended.
  if (!member && isLikeCode) return reply.redirect(`/join-group?c=${name}`);
  if (!member) return sendBrokenLink(request, reply);
  const asked = languageOf(request);
  const keys = keysIn(request, member);
  const places = await Promise.all(keys.map((each) => placeOf(db, each)));
  // A key counts only if its place belongs to this member. Without one `at` is -1, and places[at]
  // and keys[at] are undefined.
  const at = places.findIndex((found) => found?.member_id === member.id);
  if (member.status !== 'active') return showOrders(db, request, reply, member, places[at]);
  const isSomebodyElse = page === 'new';
  const place = isSomebodyElse ? undefined : places[at];
  // A key without a place is used again, so reloading the first form doesn't make another. With
  // the cookie "OLD", the page `new` sets "NEW.OLD"; until NEW has a place, `at` is 1 and OLD goes
  // on. Once somebody registers with NEW, `at` is 0 and theirs comes first.
  const key = (!isSomebodyElse && keys[Math.max(at, 0)]) || newKey(request, reply, member, keys[at]);
  const language = place && !('lang' in (request.query as Row)) ? place.lang : asked;
  if (place) await countVisit(db, place, language);
  return sendPage(request, reply, {
    language,
    title: say(texts.title, language),
    description: say(texts.invites, language, { name: member.full_name }),
    picture: member.profile_photo,
    style: presentationStyle,
    scripted: true,
    personal: true,
    body: await bodyOf({ db, member, place, language, key }, page),
  });
}

/** Two kinds of links begin so: a member's presentation, and the invitation to a group. */
site((server, database) => {
  server.get<{ Params: { name: string } }>('/g/:name', (request, reply) =>
    answer(database, request, reply, request.params.name, ''),
  );
  server.get<{ Params: { name: string; page: string } }>('/g/:name/:page', (request, reply) =>
    answer(database, request, reply, request.params.name, request.params.page),
  );
});
