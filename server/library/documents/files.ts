import type { ListedDocument } from '../../../common/library/document';
import { idIn, textIn } from '../../core/fields';
import { fileWords } from '../../core/files';
import { get, type Me, Refusal, signInAgain } from '../../core/http';
import { everyMinutes } from '../../core/jobs';
import { holderOf, isStored, privateAnswer, privateFile, smallPrivateAnswer } from '../../core/privateFiles';
import { sql } from '../../core/sql';
import { documentFor, isExternal } from './folders';
import { documentsFor } from './lists';

/**
 * A document's content, or with `thumb` a small picture of it. Pictures, players and other apps send no session: they come
 * with the `ticket` that lists have for each document.
 */
get(
  '/v1/documents/download.php',
  async ({ db, me: caller, query }) => {
    const id = idIn(query, 'id');
    const ticket = textIn(query, 'ticket', 100);
    let me: Me = caller;
    if (!caller.id) {
      if (!ticket) throw new Refusal(401, signInAgain);
      const stored = await db.row(sql`select path from documents where id = ${id}`);
      me = await holderOf(db, await privateFile(db, stored?.path ?? ''), ticket);
    }
    const document = await documentFor(db, me, id);
    if (isExternal(document)) throw new Refusal(404, fileWords.notFound);
    if (!isStored(document.path)) {
      await db.rows(sql`update documents set is_missing = true where id = ${id}`);
      throw new Refusal(404, fileWords.notFound);
    }
    if (textIn(query, 'thumb', 1)) return smallPrivateAnswer(document.path);
    return privateAnswer(db, document.path, document.name);
  },
  { open: true },
);

export const addressOf = ({ url, ticket }: ListedDocument): string => (ticket ? `${url}&ticket=${ticket}` : url);

/** An address of the document for a browser or another app, which ends after some hours. */
get('/v1/documents/share.php', async (call) => {
  const { id } = await documentFor(call.db, call.me, idIn(call.query, 'id'));
  const [file] = await documentsFor(call, sql`f.id = ${id}`);
  return { success: true, url: file && addressOf(file), bytes: file?.bytes };
});

everyMinutes(60, 'look whether documents are still there', async (database) => {
  for (const { id, path, is_missing } of await database.rows(sql`
    select id, path, is_missing from documents where path like '/%'`))
    if (isStored(path) === is_missing)
      await database.rows(sql`update documents set is_missing = ${!is_missing} where id = ${id}`);
});
