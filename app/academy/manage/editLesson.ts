/*
 * Lets a leader pick an action for one lesson and carries it out. The chosen key decides whether
 * an editor opens, the lesson moves by one place or it is deleted, and an error from any of these
 * ends up in one place as a failure message.
 */
import { ask } from '../../core/ask';
import { showChoices } from '../../core/choices';
import { messageOf } from '../../core/loading';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import type { TrainingLesson, TrainingModule } from '../journey';
import { academyText } from '../journey.texts';
import { deleteLesson, fetchLessonWords, moveLesson } from './calls';
import { openLessonMediaEditor } from './LessonMediaEditor';
import { openLessonWordsEditor } from './LessonWordsEditor';
import { lessonText as text } from './lesson.texts';

async function removeLesson({ id, title }: TrainingLesson): Promise<void> {
  const { learners } = await fetchLessonWords(id);
  // With 3 learners this gives two paragraphs; with 0 the first entry is false and is filtered
  // out, so no empty paragraph leads.
  const lost = [learners > 0 && text('learners', { n: learners }), text('lost')].filter(Boolean).join('\n\n');
  if (!(await ask({ title: text('sure', { title }), text: lost, no: text('cancel'), yes: text('delete') }))) return;
  await deleteLesson(id);
  showFloatingSnack(text('removed'));
}

/** What a leader can do with a lesson of their own: its words, its media, its place, and its end. */
export async function editLesson(lesson: TrainingLesson, { lessons }: TrainingModule): Promise<void> {
  const { id, title } = lesson;
  // The first lesson cannot go up nor the last one down. They are compared by identity, so the
  // lesson must be the very object held in the module's list.
  const chosen = await showChoices(title, [
    { key: 'words', label: text('words') },
    { key: 'media', label: academyText('v_title') },
    ...(lesson === lessons[0] ? [] : [{ key: 'up', label: text('up') } as const]),
    ...(lesson === lessons.at(-1) ? [] : [{ key: 'down', label: text('down') } as const]),
    { key: 'remove', label: text('remove'), colour: 'var(--red-light)' },
  ]);
  try {
    if (chosen === 'words') await openLessonWordsEditor(id, (await fetchLessonWords(id)).words);
    else if (chosen === 'media') await openLessonMediaEditor(lesson, (await fetchLessonWords(id)).media);
    else if (chosen === 'remove') await unlessGone(removeLesson(lesson));
    else if (chosen) await moveLesson(id, chosen === 'up' ? -1 : 1);
  } catch (error) {
    // Closing the choices without a pick matches no branch and ends quietly.
    showFailure(messageOf(error));
  }
}
