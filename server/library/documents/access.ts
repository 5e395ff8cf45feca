/*
 * Tells a leader whether the organisation's own documents are open to them and how many there are,
 * and takes their request for access. Both routes put the stored status into the caller's words
 * through `told`; the first answers approved whenever access is open, whatever status is stored.
 */
import { get, post } from '../../core/http';
import { sql } from '../../core/sql';
import { askForMainContent, mainContentIsOpen } from '../../home/contentAccess';
import { isAskedFor, isMeantFor } from './folders';

/**
 * No request at all, which leaves the status undefined or null, is told as "none".
 */
const told = (status: string | undefined) => (status === 'rejected' ? 'revoked' : (status ?? 'none'));

/** How a leader stands with the organisation's own library, and what there is for them. */
get('/v1/documents/library.php', async ({ db, me }) => {
  // The join repeats a folder for each of its files, hence the distinct: folders with 3 files and
  // 1 file give 4 rows, counted as 2 folders and 4 files. A folder without files is not counted.
  // With no match the aggregate still gives one row, with zeros.
  const answer = await db.row(sql`
    select ${mainContentIsOpen(me, 'docs')} as is_open,
      (select status from content_access where leader_id = ${me.id} and area = 'docs') as status,
      count(distinct d.id)::int as folders, count(f.id)::int as files
    from members m join document_folders d on ${isAskedFor} and ${isMeantFor} join documents f on f.folder_id = d.id
    where m.id = ${me.id}`);
  const { is_open, status, folders, files } = answer ?? {};
  return {
    success: true,
    status: is_open ? 'approved' : told(status),
    is_leader: me.role === 'leader',
    folders,
    files,
  };
});

post('/v1/documents/library.php?action=request', async (call) => ({
  success: true,
  status: told(await askForMainContent(call, 'docs')),
}));
