import {
  type courseFields,
  type LessonWords,
  type lessonFields,
  lessonParts,
  type lessonPicture,
} from '../../../common/academy/course';
import { each, type FieldsOf } from '../../../common/fields';
import { type Json, toIntOrZero, toObject, toText } from '../../../common/json';
import { type Language, languages } from '../../../common/words';
import { ApiException, apiGet, apiPost, newKey } from '../../core/api';
import { textOf } from '../../core/language';
import { notKept, uploadFile } from '../../core/uploads';

const path = '/v1/academy/manage.php';

/** Makes an empty lesson at a module's end; resolves to its id. */
export async function saveNewLesson(module_id: number, fields: Json): Promise<number> {
  return toIntOrZero((await apiPost(path, { action: 'lesson_save', module_id, ...fields, no_skip: true })).id);
}

/** Only what is given changes. */
export const saveModuleMedia = (id: number, changes: Partial<FieldsOf<typeof courseFields>>): Promise<Json> =>
  apiPost(path, { action: 'module_media', id, ...changes });

export const saveLessonMedia = (
  id: number,
  lang: Language,
  changes: Partial<FieldsOf<typeof lessonFields & typeof lessonPicture>>,
): Promise<Json> => apiPost(path, { action: 'lesson_media', id, lang, ...changes });

export const saveLessonVideoUrl = (id: number, lang: Language, changes: Json): Promise<Json> =>
  apiPost(path, { action: 'lesson_video', id, lang, ...changes });

/** In every language, as the server has them now. */
export async function fetchLessonWords(id: number): Promise<LessonWords> {
  const { words, media, learners } = await apiGet(path, { action: 'lesson', id });
  const read = <Name extends string>(all: unknown, names: readonly Name[]) =>
    each(languages, (code) => each(names, (name) => toText(toObject(toObject(all)[code])[name])));
  return {
    words: read(words, ['title', 'content']),
    media: read(media, lessonParts),
    learners: toIntOrZero(learners),
  };
}

/** Each tap counts, also after one whose answer was lost: it is meant for the order that is seen. */
export const moveLesson = (id: number, by: -1 | 1): Promise<Json> =>
  apiPost(path, { action: 'lesson_move', id, by }, { key: newKey(), passing: true });

export const deleteLesson = (id: number): Promise<Json> => apiPost(path, { action: 'lesson_delete', id });

/** Resolves to the address under which the server has the file. */
export async function uploadLessonFile(file: File, watching?: Parameters<typeof uploadFile>[4]): Promise<string> {
  const answer = await uploadFile(path, 'file', file, { action: 'upload_chunk' }, { ...watching, passing: true });
  const address = toText(answer.url);
  if (!address) throw new ApiException(textOf(notKept));
  return address;
}
