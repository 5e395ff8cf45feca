/*
 * Checks over HTTP which document folders and files different members get from the list, against
 * the sample documents of a test server. The members sign in once and are shared by the checks,
 * which only read. A table of member, query and expected folder names comes first, then the counts
 * and the fallback for one language.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { startTestServer } from '../core/testServer';

const { signIn } = await startTestServer();
const admin = await signIn('admin@example.org');
const leader = await signIn('leader@example.org');
const second = await signIn('leader2@example.org');
const ibo = await signIn('ibo@example.org');
const trainee = await signIn('trainee@example.org');
type Member = typeof admin;

const list = (member: Member, query: string) => member.get(`/documents/list.php?${query}`);
/**
 * Sorted, as the expected names are, so the order of the answer plays no part.
 */
const foldersOf = async (member: Member, query = 'lang=all') =>
  (await list(member, `type=folders&${query}`)).data.folders.map((folder: Row) => folder.name).sort() as string[];

const [first, film, tools, garee] = ['የመጀመሪያ ቀናት · First days', 'የአመራር ቀን', 'የIBO መሣሪያዎች', 'Garee koo'] as const;

// The member's id and the query stand on both sides of the comparison, so a failure shows which
// row of the table it was.
test('each member finds the folders that are meant for them, in their language or else in Amharic', async () => {
  const main = ['ለሊደሮች ብቻ', 'ዋና የስልጠና ሰነዶች'];
  for (const [member, query, names] of [
    [admin, 'lang=all', [...main, first, film, tools, garee]],
    [leader, 'lang=all', [first, film, tools]],
    [second, 'lang=all', [garee]],
    [ibo, 'lang=en', [first, film, tools]],
    [ibo, 'lang=en&mode=only', [first, film]],
    [trainee, 'lang=am', [first, film]],
  ] as const)
    expect([member.id, query, await foldersOf(member, query)]).toEqual([member.id, query, [...names].sort()]);

  const { data, coverage } = await list(ibo, 'type=folders&lang=en');
  // The folder of tools holds Amharic files only, so it counts for am but not for en: 3 against 2.
  expect(coverage).toMatchObject({ total: 3, am: { folders: 3 }, en: { folders: 2 } });
  const { id } = data.folders.find((folder: Row) => folder.name === tools);
  const files = await list(ibo, `type=files&folder_id=${id}&lang=en`);
  expect([files.fallback, files.data.files.length]).toEqual([true, 2]);
  // With mode=only nothing stands in for the missing English files, so the same folder comes back
  // empty and without fallback.
  const alone = await list(ibo, `type=files&folder_id=${id}&lang=en&mode=only`);
  expect([alone.fallback, alone.data.files]).toEqual([false, []]);
});
