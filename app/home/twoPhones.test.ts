/*
 * Two separate app instances, both started as 'admin', work against one test server on the same
 * content access request. Each loads its list before either decides, so the second decision comes
 * from an outdated copy. The test expects that decision to be turned down, then reads the list
 * again and revokes on purpose.
 */
import { expect, test } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
const admin = () =>
  startPhone(address, 'admin', async () => ({
    ...(await import('./ContentAccessRequestsPage.state')),
    ...(await import('../core/snack')),
  }));

test('access that one super admin has given is not taken back by another who only sees a request', async () => {
  const [one, other] = [await admin(), await admin()];
  const [here, there] = [
    await one.open(one.ContentAccessRequestsPageState, {}),
    await other.open(other.ContentAccessRequestsPageState, {}),
  ];
  const [shown] = there.list.items;
  if (!shown) throw new Error('the demo has one');
  await here.decideContentAccess(shown, true);
  // `there` passes the entry as it was before the approval on the line above; loading its list
  // again first would defeat the test.
  await there.decideContentAccess(shown, false);
  expect(other.snack.message).toContain('⚠️');
  expect(there.list.items).not.toContainEqual(shown);
  // Switching to 'all' brings the entry back into view, now with the status the first instance
  // gave it.
  await there.select('all');
  const now = there.list.items.find(({ key }) => key === shown.key);
  expect(now?.status).toBe('approved');
  // Who sees that it was given may take it back.
  await there.decideContentAccess(now as typeof shown, false);
  expect(there.list.items.find(({ key }) => key === shown.key)?.status).toBe('revoked');
});
