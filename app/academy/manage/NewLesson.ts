/*
 * Asks for a lesson title in a one-line text sheet and creates the lesson in the given module. The
 * typed text lives in a form named after the module, and sending it through that form posts it
 * with saveNewLesson, whose id comes back together with the title.
 */
import { lessonFields } from '../../../common/academy/course';
import { longestOf } from '../../../common/fields';
import { Form } from '../../core/Form';
import { showTextSheet } from '../../ui/TextSheet';
import type { TrainingLesson } from '../journey';
import { academyText as text } from '../journey.texts';
import { saveNewLesson } from './calls';

type NewLesson = Pick<TrainingLesson, 'id' | 'title' | 'descriptions'>;

/** Asks for a title and makes the lesson; it still has to be filled. */
export function openNewLesson(moduleId: number): Promise<NewLesson | undefined> {
  const form = new Form(`new_lesson_${moduleId}`, { text: '' }, ({ text }) => ({ title: text.trim() }));
  const words = {
    title: text('v_new'),
    isSmall: true,
    label: text('v_new_title'),
    send: text('v_save'),
    longest: longestOf(lessonFields.title),
    lines: 1,
  };
  return showTextSheet(words, form, async () => {
    // Read before the save is awaited, so the result carries the title as it was when sent.
    const title = form.fields.text.trim();
    return { id: await form.add((lesson) => saveNewLesson(moduleId, lesson)), title, descriptions: {} };
  });
}
