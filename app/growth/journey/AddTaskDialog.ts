/*
 * Asks for the name of an own task in a small one-line text sheet, limited to the length a
 * routine's name may have.
 */
import { routineFields } from '../../../common/growth/routines';
import { Form } from '../../core/Form';
import { showTextSheet } from '../../ui/TextSheet';
import { journeyText } from './Journey90Screen.texts';

/** What the member calls an own task; nothing when none is added. */
export function askForCustomTask(): Promise<string | undefined> {
  const form = new Form('own_routine', { text: '' });
  const words = {
    title: journeyText('add_task'),
    isSmall: true,
    label: journeyText('add_task_hint'),
    send: journeyText('add'),
    longest: routineFields.name.longest,
    lines: 1,
  };
  // The send step only trims the text; storing it is left to the caller.
  return showTextSheet(words, form, async () => form.fields.text.trim());
}
