import type { Upload } from './call';
import type { Connection } from './database';
import { wrongField } from './fields';
import { dropUpload, fileWords, keepUpload } from './files';
import { everyMinutes } from './jobs';
import { Sql, sql } from './sql';

/**
 * Files for everybody that come before what names them, as a cover before its book, and go when nothing does any more. A
 * feature has them in a table with `path`, `member_id` and `named_at`, and tells with `named` which paths are in use.
 */
export function namedFiles(table: string, named: Sql) {
  const files = new Sql([table], []);
  everyMinutes(60, `forget ${table} that nothing names`, async (database) => {
    // A file that is being named at this moment has a new `named_at`, and stays.
    const gone = await database.rows(sql`
      delete from ${files} f
      where named_at < now() - interval '2 days' and not exists (select from (${named}) named (path) where named.path = f.path)
      returning path`);
    for (const { path } of gone) await dropUpload(path);
  });
  return {
    async keep(db: Connection, memberId: number, upload: Upload | undefined): Promise<string> {
      const path = await keepUpload(upload);
      await db.rows(sql`insert into ${files} (path, member_id) values (${path}, ${memberId})`);
      return path;
    },
    /** For a path that came in this field: refuses what was not kept for this member. */
    async name(db: Connection, memberId: number, field: string, path: string): Promise<string> {
      const known = await db.row(sql`
        update ${files} set named_at = now() where path = ${path} and member_id = ${memberId} returning path`);
      if (!known) throw wrongField(field, fileWords.notFound);
      return path;
    },
  };
}
