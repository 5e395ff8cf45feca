/*
 * Asks for a lesson title in a small form and creates the lesson in the given module. The field
 * writes into the form, whose fields are read for the ready check and the result, while the form
 * itself passes them to saveNewLesson and yields the new id.
 */
import { lessonFields } from '../../../common/academy/course';
import { longestOf } from '../../../common/fields';
import { Form } from '../../core/Form';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import { openForm } from '../../ui/openForm';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveNewLesson } from './calls';

type NewLesson = Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>;

/** Asks for a title and makes the lesson; it still has to be filled. */
export function openNewLesson(moduleId: number): Promise<NewLesson | undefined> {
  const form = new Form(`new_lesson_${moduleId}`, { title: '' });
  const { fields } = form;
  return openForm({
    title: text('v_new'),
    isSmall: true,
    content: () => (
      <Field
        label={text('v_new_title')}
        {...typedIn(form.fields, 'title')}
        maxLength={longestOf(lessonFields.title)}
        autocomplete="off"
      />
    ),
    label: text('v_save'),
    // A title of blanks alone counts as empty, since the saved title is trimmed too.
    isReady: () => fields.title.trim() !== '',
    form,
    save: async () => {
      const title = fields.title.trim();
      return { id: await form.add((lesson) => saveNewLesson(moduleId, lesson)), title, descriptions: {} };
    },
  });
}
