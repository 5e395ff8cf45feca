import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone, withoutAnswers } from '../core/testPhone';

const { address } = await startTestServer();
const phone = async () => {
  const one = await startPhone(address, 'ibo', async () => ({
    ...(await import('./legEdits')),
    ...(await import('./myLegs')),
    ...(await import('./legConfigs')),
  }));
  await one.myLegs().load();
  return one;
};

test('a leg keeps its new colour from the other phone, and another name is replaced only knowingly', async () => {
  const [here, there] = [await phone(), await phone()];
  const edit = (of: typeof here, changes: Parameters<ReturnType<typeof here.legEdits>['edit']>[1]) => {
    of.legEdits().edit(1, changes, 60_000);
    return of.legEdits().send(1);
  };
  expect(await edit(there, { name: 'Lions', color: '#10B981' })).toBe(true);
  expect(await edit(here, { name: 'Eagles' })).toBe(false);
  here.legEdits().sendUnasked(); // the phone goes into the pocket
  await vi.waitFor(() => expect(here.legEdits().saving).toBe(false));
  expect(await here.fetchLegConfigs()).toMatchObject({ 1: { name: 'Lions', color: '#10B981' } });
  here.legEdits().edit(1, { name: 'Hawks' }, 60_000); // whoever goes on has read that
  here.legEdits().sendUnasked();
  await vi.waitFor(async () =>
    expect(await there.fetchLegConfigs()).toMatchObject({ 1: { name: 'Hawks', color: '#10B981' } }),
  );

  // So, too, after a lost answer; the phone's own name, which has arrived, is no other phone's.
  const lost = (name: string) => withoutAnswers(() => edit(here, { name }));
  expect(await lost('Owl')).toBe(false);
  expect(await edit(here, { name: 'Owls' })).toBe(true);
  expect(await lost('Falcon')).toBe(false);
  await there.myLegs().load();
  expect(await edit(there, { name: 'Wolves' })).toBe(true);
  expect(await edit(here, { name: 'Falcons' })).toBe(false);
  expect(await edit(here, { name: 'Falcons' })).toBe(true);
});
