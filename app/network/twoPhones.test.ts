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
  const edit = (of: typeof here, changes: Parameters<typeof here.editLeg>[1]) => {
    of.editLeg(1, changes, 60_000);
    return of.sendLeg(1);
  };
  expect(await edit(there, { team_name: 'Lions', color: '#10B981' })).toBe(true);
  expect(await edit(here, { team_name: 'Eagles' })).toBe(false);
  here.sendTyped(); // the phone goes into the pocket
  await vi.waitFor(() => expect(here.myLegs().isSending).toBe(false));
  expect(await here.fetchLegConfigs()).toMatchObject({ 1: { name: 'Lions', color: '#10B981' } });
  here.editLeg(1, { team_name: 'Hawks' }, 60_000); // whoever goes on has read that
  here.sendTyped();
  await vi.waitFor(async () =>
    expect(await there.fetchLegConfigs()).toMatchObject({ 1: { name: 'Hawks', color: '#10B981' } }),
  );

  // So, too, after a lost answer; the phone's own name, which has arrived, is no other phone's.
  const lost = (team_name: string) => withoutAnswers(() => edit(here, { team_name }));
  expect(await lost('Owl')).toBe(false);
  expect(await edit(here, { team_name: 'Owls' })).toBe(true);
  expect(await lost('Falcon')).toBe(false);
  await there.myLegs().load();
  expect(await edit(there, { team_name: 'Wolves' })).toBe(true);
  expect(await edit(here, { team_name: 'Falcons' })).toBe(false);
  expect(await edit(here, { team_name: 'Falcons' })).toBe(true);
});
