/*
 * Serves the admin pages and takes their forms. Opening a page runs through page, which finds the
 * member by the cookie's token, offers the sign-in form to those who keep no table, and otherwise
 * wraps what the route's show function returns. Sending a form runs through take, which turns the
 * cookie into the authorization header and hands the request to answerCall, so a form ends in a
 * named call like those of the app. A session reaches the cookie in two ways: through the sign-in
 * form, or through a ticket that the app obtains and the browser uses up.
 */
import { randomBytes } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { say } from '../../common/words';
import type { Row } from '../core/database';
import { cleaned, cutTextIn, idIn, objectIn, type Sent, wholeIn } from '../core/fields';
import forms from '../core/forms.css?raw';
import { answerCall, hashOf, isPageForm, post, Refusal, send, site, whoCalls } from '../core/http';
import { siteOf } from '../core/settings';
import { type Html, html, languageOf, pageBefore, sendPage } from '../core/sitePage';
import { sql } from '../core/sql';
import style from './admin.css?raw';
import { texts } from './admin.texts';
import {
  callOf,
  forgetForm,
  foundIn,
  isFixed,
  listedRow,
  mayKeep,
  noteKnown,
  type Reader,
  rowOf,
  tables,
  tablesOf,
} from './tables';
import {
  askAgainPage,
  detailsPage,
  editPage,
  gonePage,
  homePage,
  listPage,
  menu,
  type Shown,
  signInForm,
} from './views';

/**
 * The name must stand at the start or after "; ", so a cookie whose name merely ends in admin is
 * not taken for it. For "lang=en; admin=3fa" this gives "3fa", and without the cookie an empty
 * text.
 */
const tokenOf = ({ headers }: FastifyRequest) => /(?:^|; )admin=([0-9a-f]+)/.exec(headers.cookie ?? '')?.[1] ?? '';

/** Scripts never see it, and no other site's link or form carries it. It goes with the browser's window. */
const cookie = ({ protocol }: FastifyRequest, token: string) =>
  `admin=${token}; Path=/admin/; HttpOnly; SameSite=Strict${protocol === 'https' ? '; Secure' : ''}${token ? '' : '; Max-Age=0'}`;

/** Browsers tell where a form was, and no page can make them lie. */
function isOurForm({ headers, host }: FastifyRequest): boolean {
  // Without this header the origin is compared instead, its scheme removed and its port kept, as
  // in host. A missing origin, or the word null, yields no match and so counts as foreign.
  const from = headers['sec-fetch-site'];
  return from ? from === 'same-origin' : /^https?:\/\/(.+)$/.exec(headers.origin ?? '')?.[1] === host;
}

/** For the app, which opens these pages in the browser: the session's own token stands in no address. */
post(
  '/v1/admin/ticket.php',
  async ({ db, tokenHash }) => {
    // This merely tidies up: entering checks the time for itself, so a ticket past its minute is
    // of no use even while its row is still there.
    await db.rows(sql`delete from admin_tickets where expires_at < now()`);
    const ticket = randomBytes(32).toString('hex');
    // Only the ticket's hash is stored, beside the hash of the session that asked for it. The
    // ticket itself leaves in this one answer and cannot be read back from the table.
    await db.rows(sql`
      insert into admin_tickets (ticket_hash, session_hash, expires_at)
      values (${hashOf(ticket)}, ${tokenHash}, now() + interval '1 minute')`);
    return { success: true, ticket };
  },
  { secret: true, may: (me) => tablesOf(me).length > 0 },
);

const rowsAtOnce = 100;

site((server, database) => {
  /** A page for those who keep a table. All others, and those whose session has ended, are asked to sign in. */
  const page = (
    path: string,
    show: (
      shown: Shown,
      sent: Sent,
      reader: Reader,
    ) => Promise<{ title: string; body: Html; scripted?: boolean; personal?: boolean; status?: number }>,
  ) =>
    server.get(path, async (request, reply) => {
      const language = languageOf(request);
      const me = await whoCalls(database, hashOf(tokenOf(request)));
      // The path's values are spread last, so a table or id in the query cannot take the place of
      // the one in the path.
      const sent = cleaned({ ...(request.query as Row), ...(request.params as Row) }) as Sent;
      const place = { search: cutTextIn(sent, 'search', 100), from: wholeIn(sent, 'from') ?? 0 };
      const shown = { language, me, place, t: (key: keyof typeof texts) => say(texts[key] as never, language) };
      const common = { language, description: '', style: forms + style, personal: true };
      // The form is shown at the address that was asked for, without a redirect, so signing in can
      // lead back to that page.
      if (!tablesOf(me).length)
        return sendPage(
          request,
          reply,
          { ...common, title: shown.t('title'), body: signInForm(shown), scripted: true },
          401,
        );
      const reader = { db: database, me, site: siteOf(request), language };
      const { body, status, ...more } = await show(shown, sent, reader);
      const all = html`${menu(shown, String(sent.table ?? ''))}<main>${body}</main>`;
      // What show returned comes after the common values and can override them, as a new row's
      // form does with personal.
      return sendPage(request, reply, { ...common, ...more, body: all }, status);
    });

  // An unknown table and one the member may not keep get the same answer, so it does not tell
  // which names exist. The table's begin step runs only after that check, and before any row is
  // read.
  const tableIn = async (sent: Sent, { db, me }: Reader) => {
    const name = String(sent.table);
    const table = tables.get(name);
    if (!table || !mayKeep(table, me)) throw new Refusal(404, texts.gone);
    await table.begin?.(db, me);
    return { name, table };
  };

  // Without the slash it is the app's own dashboard.
  page('/admin/', async (shown) => ({ title: shown.t('title'), body: homePage(shown) }));

  page('/admin/:table', async (shown, sent, reader) => {
    const { name, table } = await tableIn(sent, reader);
    // The address a save answers with carries the form's id. Opening it shows that the answer
    // arrived, so the id need no longer be kept for a repeat.
    if (sent.form) await forgetForm(database, reader.me, name, cutTextIn(sent, 'form', 100));
    const { search, from } = shown.place;
    // One row more than is shown is asked for, to learn whether others follow without counting
    // them.
    const found = await database.rows(
      sql`${foundIn(name, table, reader, search, idIn(sent, 'saved'))} limit ${rowsAtOnce + 1} offset ${from}`,
    );
    const rows = found.slice(0, rowsAtOnce);
    // With from at 100 and 101 rows found, 100 are shown and next is 200; with 100 or fewer found
    // it stays 0. Going back stops at 0, so from 50 the page before begins at 0 and not at -50.
    const next = found.length > rows.length ? from + rowsAtOnce : 0;
    return {
      title: say(table.title, shown.language),
      body: listPage(shown, name, table, rows, { next, before: Math.max(0, from - rowsAtOnce) }),
    };
  });

  page('/admin/:table/:id', async (shown, sent, reader) => {
    const { name, table } = await tableIn(sent, reader);
    const listed = table.details && (await listedRow(reader, name, table, idIn(sent, 'id')));
    const details = listed && (await table.details?.(reader, listed));
    // A table with details but no fields can be looked at and not changed, so it ends here without
    // a form.
    if (details && !table.fields)
      return { title: say(table.title, shown.language), body: detailsPage(shown, name, table, listed, details) };
    const isNew = sent.id === 'new' && !isFixed(table);
    // A new row is an empty object, which still counts as present in the check below; a row that
    // was not found does not. In a fixed table the word new is looked up like any other id.
    const row = isNew ? {} : table.fields && (await rowOf(reader, name, table, idIn(sent, 'id')));
    if (!row || !table.fields)
      return { title: say(table.title, shown.language), body: gonePage(shown, name, table), status: 404 };
    // Every opening gets an id of its own, by which a repeated sending can be told from a second
    // form for the same table.
    const form = randomBytes(16).toString('hex');
    // The row is noted under the form's id as it was when shown. A new row has no id and nothing
    // to compare with.
    if (row.id) await noteKnown(reader, name, form, row);
    const body = await editPage(reader, shown, name, table, row, form, details);
    // Without a script, who goes back to a new row's form after a broken connection finds the same one, with its id.
    return { title: say(table.title, shown.language), body, scripted: true, personal: sent.id !== 'new' };
  });

  // Not for HEAD, with which others look at an address first: a ticket is used up by its first opening.
  server.get('/admin/enter', { exposeHeadRoute: false }, async (request, reply) => {
    const { ticket } = request.query as Row;
    const token = randomBytes(32).toString('hex');
    // Using the ticket and opening the session are one statement, so two openings at once cannot
    // both succeed. A late ticket is deleted too but yields no row. The browser gets a token of
    // its own, and opened_by keeps the hash of the app's session.
    const entered = await database.row(sql`
      with used as (delete from admin_tickets where ticket_hash = ${hashOf(String(ticket))} returning *)
      insert into sessions (token_hash, member_id, device_name, opened_by)
      select ${hashOf(token)}, s.member_id, 'Web admin', s.token_hash
      from used join sessions s on s.token_hash = used.session_hash where expires_at > now() returning member_id`);
    if (entered) reply.header('set-cookie', cookie(request, token));
    // The redirect is the same whether or not the ticket was good: without a new session, the home
    // page decides by whatever cookie the browser already has. It also takes the ticket out of the
    // address.
    return reply.header('cache-control', 'no-store').redirect(`/admin/?lang=${languageOf(request)}`, 303);
  });

  /** Takes a form for a call, with the cookie in place of the app's token. */
  const take = (path: string, call: string, respond?: typeof send) =>
    server.post(path, (request, reply) => {
      // This has to come before the next line: the browser adds the cookie by itself, so its
      // presence does not tell whose form was sent.
      if (!isOurForm(request)) throw new Refusal(403, texts.otherSite);
      request.headers.authorization = `Bearer ${tokenOf(request)}`;
      return answerCall(database, `POST ${call}`, request, reply, respond).catch((error) => {
        const typed = request.body as Sent | undefined;
        // Only a refusal that brings along how things now stand is turned into a question, and
        // only for a form sent by a page. Everything else goes on as an ordinary error.
        if (!(error instanceof Refusal && error.stands && typed && isPageForm(request))) throw error;
        const language = languageOf(request);
        const title = say(error.words, language);
        // What was seen earlier is kept and newer values win: a count of 2 seen before and 3
        // standing now gives 3. The form then carries this along with all that was typed.
        const seen = JSON.stringify({ ...objectIn(typed, 'seen'), ...error.stands });
        const body = askAgainPage(language, path.replace('/admin/', ''), title, { ...typed, seen });
        const about = { language, title, description: '', style: forms + style, personal: true };
        return sendPage(request, reply, { ...about, body }, error.status);
      });
    });

  for (const name of tables.keys()) take(`/admin/${name}`, callOf(name));

  take('/admin/sign-in', '/v1/auth/login.php', async (request, reply, status, text) => {
    const { token, user } = JSON.parse(text);
    // A login that gave no token is passed on unchanged, with its own status and message.
    if (!token) return send(request, reply, status, text);
    if (!tablesOf(user).length) {
      // The login has already opened a session by now. It is deleted before refusing, or it would
      // live on with nobody holding its token.
      await database.rows(sql`delete from sessions where token_hash = ${hashOf(token)}`);
      throw new Refusal(403, texts.onlyAdmins);
    }
    reply.header('set-cookie', cookie(request, token));
    // The token goes into the cookie alone and is left out of this answer, so the page's script
    // does not get to see it.
    return send(request, reply, status, JSON.stringify({ success: true, page: pageBefore(request) || '/admin/' }));
  });

  take('/admin/sign-out', '/v1/auth/logout.php', (request, reply, status) => {
    // An empty token makes cookie add Max-Age=0, which has the browser drop it. The session itself
    // is the logout call's concern, and that has run before this.
    reply.header('set-cookie', cookie(request, ''));
    return send(request, reply, status, JSON.stringify({ success: true, page: '/admin/' }));
  });
});
