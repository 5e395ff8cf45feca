import { expect, test } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone, withoutAnswers } from '../core/testPhone';

const { address } = await startTestServer();
const phone = async () => {
  const { open, ...parts } = await startPhone(address, 'ibo', async () => ({
    ...(await import('./LegSettingsScreen.state')),
    ...(await import('./myLegs')),
  }));
  const state = await open(parts.LegSettingsScreenState, {});
  const { server, nameOf, of } = parts.myLegs;
  /** True when nothing of it is left to be saved. */
  const rename = async (name: string) => {
    state.typeName(name);
    await state.save();
    return !parts.myLegs.isSending && !state.isUnsaved;
  };
  const stored = async () => {
    await server.load();
    return [nameOf(1), of(1).color];
  };
  return { state, rename, stored, load: server.load };
};

test('a leg keeps its new colour from the other phone, and another name is replaced only knowingly', async () => {
  const [here, there] = [await phone(), await phone()];
  there.state.chooseColor('#10B981');
  expect(await there.rename('Lions')).toBe(true);
  expect(await here.rename('Eagles')).toBe(false);
  here.state.page.closed(); // nobody has tapped again
  expect(await there.stored()).toEqual(['Lions', '#10B981']);
  expect(await here.rename('Hawks')).toBe(true); // whoever goes on has read that
  expect(await there.stored()).toEqual(['Hawks', '#10B981']);

  // So, too, after a lost answer; the phone's own name, which has arrived, is no other phone's.
  const lost = (name: string) => withoutAnswers(() => here.rename(name));
  expect(await lost('Owl')).toBe(false);
  await here.rename('Owls');
  expect((await there.stored())[0]).toBe('Owls');
  expect(await lost('Falcon')).toBe(false);
  await there.load();
  expect(await there.rename('Wolves')).toBe(true);
  expect(await here.rename('Falcons')).toBe(false);
  expect((await there.stored())[0]).toBe('Wolves');
  await here.rename('Falcons');
  expect((await there.stored())[0]).toBe('Falcons');
});
