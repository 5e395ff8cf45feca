import type { Connection, Row } from '../../core/database';
import { idIn, textIn } from '../../core/fields';
import { fileWords } from '../../core/files';
import { get, Refusal } from '../../core/http';
import { privateAnswer, smallPrivateAnswer } from '../../core/privateFiles';
import { sql } from '../../core/sql';

/** Photos and PDFs in folders that their owners show to strangers; nothing of a leader who is blocked. */
const shown = sql`
  select f.*, d.name as folder, d.owner_id, d.is_global and o.role = 'super_admin' as is_for_all
  from documents f join document_folders d on d.id = f.folder_id join members o on o.id = d.owner_id
  where d.show_in_pres and f.kind in ('image', 'pdf') and f.path like '/%' and not f.is_missing
    and (o.status <> 'blocked' or o.role = 'super_admin')`;

/**
 * Those for a member's page: of the organisation, of the leaders above, and their own. What another team's leader has
 * opened to all members is not put before this one's visitors.
 */
export const galleryOf = (db: Connection, { id, upline }: Row): Promise<Row[]> =>
  db.rows(sql`
    select id, name, kind, folder from (${shown}) f where is_for_all or owner_id = any(${[...upline, id]}::int[])
    order by folder_id, created_at desc, id desc limit 100`);

export const addressOfFile = ({ id }: Row): string => `/api/v1/public/gate_file.php?id=${id}`;

get(
  '/v1/public/gate_file.php',
  async ({ db, query }) => {
    const file = await db.row(sql`select * from (${shown}) f where id = ${idIn(query, 'id')}`);
    if (!file) throw new Refusal(404, fileWords.notFound);
    return textIn(query, 'thumb', 1) ? smallPrivateAnswer(file.path) : privateAnswer(db, file.path, file.name);
  },
  { open: true },
);
