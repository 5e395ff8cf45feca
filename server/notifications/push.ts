import { lookup } from 'node:dns';
import http from 'node:http';
import https from 'node:https';
import { isIP, type LookupFunction } from 'node:net';
import { generateRequestDetails, generateVAPIDKeys } from 'web-push';
import { type Language, type Readable, say } from '../../common/words';
import type { Connection, Database, Row } from '../core/database';
import { cut, cutTextIn, flagIn, objectIn, type Sent, textIn } from '../core/fields';
import { get, post, Refusal } from '../core/http';
import { isInside } from '../core/insideNetwork';
import { soon } from '../core/jobs';
import { settings } from '../core/settings';
import { sql } from '../core/sql';

/** What a phone shows while it is locked: nothing in it may be a secret. */
export interface PushMessage {
  /** The member whose phones get it. */
  to: number;
  type: string;
  title: Readable;
  body?: Readable;
  link_type?: string;
  link_id?: number;
  msg_id?: number;
  /** The member's inbox line, where there is one. */
  id?: number;
  /** The call that is over, and whether nobody answered it. */
  call_id?: number;
  missed?: boolean;
  /** Of no use later than this after it was sent; a day unless told otherwise. */
  seconds?: number;
  /** Wakes a sleeping phone. */
  urgent?: boolean;
  /** Takes the place of an older message of this topic that has not reached the phone yet. Push services keep only a few. */
  topic?: string;
}

/** This server's keys towards push services, made when they are first needed. */
async function pushKeys(db: Connection): Promise<{ public_key: string; private_key: string }> {
  const stored = () => db.row<{ public_key: string; private_key: string }>(sql`select * from push_keys`);
  const known = await stored();
  if (known) return known;
  const { publicKey, privateKey } = generateVAPIDKeys();
  await db.rows(
    sql`insert into push_keys (public_key, private_key) values (${publicKey}, ${privateKey}) on conflict do nothing`,
  );
  return (await stored()) as { public_key: string; private_key: string };
}

/** Sends each message to every phone of its member, in the language read there. Phones that are gone are forgotten. */
export async function sendPush(database: Database, messages: PushMessage[]): Promise<void> {
  if (!messages.length) return;
  const phones = await database.rows(sql`
    select t.endpoint, t.p256dh, t.auth, t.live_alerts_disabled, t.member_id, m.language
    from push_tokens t join members m on m.id = t.member_id
    where t.member_id = any(${messages.map(({ to }) => to)}::int[]) and m.status <> 'blocked'`);
  if (!phones.length) return;
  const keys = await pushKeys(database);
  const subject = `mailto:${/[^\s<>]+@[^\s<>]+/.exec(settings.mailFrom)?.[0]}`;
  const gone = new Set<string>();
  const deliver = async ({ endpoint, p256dh, auth, language }: Row, message: PushMessage) => {
    const { title, body = '', seconds = 86_400, urgent, topic, ...data } = message;
    const text = (words: Readable) => cut(say(words, language as Language), 500);
    const payload = JSON.stringify({ ...data, title: text(title), body: text(body) });
    const request = generateRequestDetails({ endpoint, keys: { p256dh, auth } }, payload, {
      vapidDetails: { subject, publicKey: keys.public_key, privateKey: keys.private_key },
      TTL: seconds,
      urgency: urgent ? 'high' : 'normal',
      ...(topic && { topic }),
    });
    const status = await postTo(new URL(endpoint), request.headers, request.body as Buffer);
    if (status === 404 || status === 410) gone.add(endpoint);
    else if (status >= 300) throw new Error(`answered ${status}`);
  };
  const phonesOf = new Map<number, Row[]>();
  for (const phone of phones) phonesOf.set(phone.member_id, [...(phonesOf.get(phone.member_id) ?? []), phone]);
  const wanted = (phone: Row, { type, link_type }: PushMessage) =>
    !phone.live_alerts_disabled || !(type.startsWith('live') || link_type === 'live');
  type Delivery = { phone: Row; message: PushMessage };
  const deliverAll = async (deliveries: Delivery[], isLast = false) => {
    const queue = deliveries.values();
    const failed: Delivery[] = [];
    // Twenty take from it, so that a slow phone holds up none but itself.
    const work = async () => {
      for (const delivery of queue)
        await deliver(delivery.phone, delivery.message).catch((error) => {
          // The path of the address is what entitles to send there, so it stays out of the log.
          console.error(`Push to ${new URL(delivery.phone.endpoint).host}:`, error.message);
          // Nothing else tells of those while the app is closed.
          if (delivery.message.type === 'planned') failed.push(delivery);
        });
    };
    await Promise.all(Array.from({ length: 20 }, work));
    if (failed.length && !isLast) soon(20_000, 'Push once more', () => deliverAll(failed, true));
  };
  await deliverAll(
    messages
      .flatMap((message) => (phonesOf.get(message.to) ?? []).map((phone) => ({ phone, message })))
      .filter(({ phone, message }) => wanted(phone, message)),
  );
  if (gone.size) await database.rows(sql`delete from push_tokens where endpoint = any(${[...gone]})`);
}

/** Members say where to post, so a name that leads into the server's own network is not followed. */
const outsideOnly: LookupFunction = (host, options, done) =>
  lookup(host, { ...options, all: true }, (error, found) => {
    const addresses = (found ?? []).filter(({ address }) => !isInside(address));
    const [first] = addresses;
    if (error || !first) done(error ?? new Error('leads into the own network'), '');
    else if (options.all) done(null, addresses);
    else done(null, first.address, first.family);
  });

const isLocal = ({ hostname }: URL) => settings.pushToLocal && ['localhost', '127.0.0.1'].includes(hostname);

function mayPostTo(address: URL): boolean {
  if (isLocal(address)) return true;
  const host = address.hostname.replace(/^\[|\]$/g, '');
  return address.protocol === 'https:' && !address.username && !(isIP(host) && isInside(host));
}

function postTo(address: URL, headers: http.OutgoingHttpHeaders, body: Buffer): Promise<number> {
  return new Promise((resolve, reject) => {
    if (!mayPostTo(address)) throw new Error('not allowed');
    const send = address.protocol === 'http:' ? http.request : https.request;
    const options = { method: 'POST', headers, timeout: 10_000, ...(!isLocal(address) && { lookup: outsideOnly }) };
    const request = send(address, options, (response) => {
      response.resume();
      resolve(response.statusCode ?? 0);
    });
    request.on('timeout', () => request.destroy(new Error('no answer')));
    request.on('error', reject);
    request.end(body);
  });
}

const noPhone = {
  am: 'ይህ ስልክ ማሳወቂያ ሊቀበል አይችልም።',
  en: 'This phone cannot receive notifications.',
  om: "Bilbila kanatti beeksisa erguun hin danda'amu.",
  ti: 'ናብዚ ስልኪ መፍለጢ ክስደድ ኣይከኣልን እዩ።',
};

/** A browser's push subscription, as its JSON text. */
function subscriptionIn(body: Sent) {
  const token = objectIn(body, 'token');
  const endpoint = textIn(token, 'endpoint', 1000);
  const keys = objectIn(token, 'keys');
  const p256dh = textIn(keys, 'p256dh', 200);
  const auth = textIn(keys, 'auth', 200);
  const bytes = (key: string) => Buffer.from(key, 'base64url').length;
  const usable = bytes(p256dh) === 65 && bytes(auth) === 16 && URL.canParse(endpoint) && mayPostTo(new URL(endpoint));
  if (!usable) throw new Refusal(400, noPhone);
  return { endpoint, p256dh, auth };
}

/** The key that a browser wants before it subscribes. */
get('/v1/notifications/register_token.php', async ({ db }) => ({
  success: true,
  public_key: (await pushKeys(db)).public_key,
}));

/** Says where to reach the phone that this session is on, or with `delete` that it is not to be reached any more. */
post('/v1/notifications/register_token.php', async ({ db, me, tokenHash, body }) => {
  if (flagIn(body, 'delete')) {
    await db.rows(sql`delete from push_tokens where session_hash = ${tokenHash}`);
    return { success: true };
  }
  const phone = subscriptionIn(body);
  // Whoever had this phone before gets nothing there any more.
  await db.rows(sql`delete from push_tokens where endpoint = ${phone.endpoint} or session_hash = ${tokenHash}`);
  await db.rows(sql`
    insert into push_tokens (session_hash, member_id, platform, device_name, endpoint, p256dh, auth, live_alerts_disabled)
    values (${tokenHash}, ${me.id}, ${cutTextIn(body, 'platform', 20)},
      ${cutTextIn(body, 'device_name', 90)}, ${phone.endpoint}, ${phone.p256dh}, ${phone.auth},
      ${flagIn(body, 'live_alerts_disabled')})`);
  // Nobody has more phones than ten, but anybody could name that many addresses.
  await db.rows(sql`
    delete from push_tokens where session_hash in (
      select session_hash from push_tokens where member_id = ${me.id} order by created_at desc offset 10)`);
  return { success: true };
});
