import * as shared from '../../../common/sharedWords';
import { ApiException } from '../../core/api';
import { ask } from '../../core/ask';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { keepScreenAwake } from '../../platform/display';
import { uploadLessonFile } from './calls';

/** Whoever has sent a file decides at once about what has come into its place meanwhile: it isn't sent again for that. */
async function knowingly<Answer>(save: () => Promise<Answer>): Promise<Answer> {
  try {
    return await save();
  } catch (error) {
    const isAsked = error instanceof ApiException && error.statusCode === 409;
    const answers = { no: textOf(shared.cancel), yes: textOf(shared.save) };
    if (isAsked && (await ask({ title: error.message, ...answers }))) return knowingly(save);
    throw error;
  }
}

/** Of the sheet for a training or lesson, which stays while something is saved there, or isn't saved yet. */
export function savingOn(page: Page<{ sheet: Page }>, hasUnsaved: () => boolean): Saving {
  const saving = new Saving();
  const { sheet } = page.props;
  page.onClose(saving.cancel);
  sheet.beforeBack = () => staysUnsaved(sheet, hasUnsaved(), saving);
  return saving;
}

interface Editor {
  readonly page: Page<{ sheet: Page }>;
  readonly saving: Saving;
}

/** True when the server has it, which the member is told. */
export async function saveHere({ page, saving }: Editor, done: string, work: () => Promise<unknown>): Promise<boolean> {
  const isSaved = await saving.run(work);
  if (isSaved && page.shown) showFloatingSnack(done);
  return isSaved;
}

/** The file that was sent last, and where the server has it. */
let arrived = { mark: '', address: '' };

/** Sends a file, if one was chosen, and then saves under which address the server has it. */
export async function sendHere(
  editor: Editor,
  done: string,
  file: File | undefined,
  save: (address: string) => Promise<unknown>,
): Promise<boolean> {
  if (!file || !editor.page.shown) return false;
  // An hour's film takes longer than a phone stays awake.
  const release = keepScreenAwake();
  const isSaved = await saveHere(editor, done, async () => {
    const mark = JSON.stringify([file.name, file.size, file.lastModified]);
    // Nor must it be sent again because the network was away when it had arrived.
    if (arrived.mark !== mark) arrived = { mark, address: await uploadLessonFile(file, editor.saving.way) };
    await knowingly(() => save(arrived.address));
  });
  if (!isSaved && editor.saving.status === 400) arrived.mark = ''; // the server has it no more, or not for this member
  release();
  return isSaved;
}
