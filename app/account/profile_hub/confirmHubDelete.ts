import { ask } from '../../core/ask';
import { hubItemLabel } from './hubItems.texts';

/** True when the member wants it gone. */
export const confirmHubDelete = async (question: string): Promise<boolean> =>
  (await ask({ title: question, no: hubItemLabel('cancel'), yes: hubItemLabel('delete') })) === true;
