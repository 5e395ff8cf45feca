/*
 * Asks for the name of an own task in a small form and hands it back trimmed, without storing it.
 */
import { observable } from 'mobx';
import { routineFields } from '../../../common/growth/routines';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import { openForm } from '../../ui/openForm';
import { journeyText } from './Journey90Screen.texts';

/** What the member calls an own task; nothing when none is added. */
export function askForCustomTask(): Promise<string | undefined> {
  // Made anew at each call, so every dialog opens empty. It is observable so that the field can
  // follow what is typed.
  const fields = observable({ name: '' });
  return openForm({
    title: journeyText('add_task'),
    isSmall: true,
    content: () => (
      <Field
        label={journeyText('add_task_hint')}
        {...typedIn(fields, 'name')}
        maxLength={routineFields.name.longest}
        autocomplete="off"
      />
    ),
    label: journeyText('add'),
    save: async () => fields.name.trim(),
  });
}
