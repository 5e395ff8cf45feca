/*
 * Shows the sheet in which a member writes a question and chooses whether others may see it. Both
 * inputs write straight into the caller's form, so the text belongs to the caller and not to the
 * sheet.
 */
import { questionFields } from '../../../common/academy/question';
import { longestOf } from '../../../common/fields';
import type { Form } from '../../core/Form';
import { Field } from '../../ui/Field';
import { switchedIn, typedIn } from '../../ui/fieldsIn';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { openForm } from '../../ui/openForm';
import { qnaText } from './QnaScreen.texts';

/** Stays open until the server has taken the question; then there is an answer. */
export const showAskSheet = (
  form: Form<{ text: string; isPublic: boolean }>,
  send: () => Promise<unknown>,
): Promise<unknown> =>
  openForm({
    title: qnaText('ask_title'),
    // Only the greatest length is limited here; a question that is too short is refused by the
    // caller's send.
    content: () => (
      <>
        <Field
          label={qnaText('ask_hint')}
          lines={5}
          maxLength={longestOf(questionFields.question)}
          {...typedIn(form.fields, 'text')}
        />
        <GoldSwitchTile title={qnaText('public')} {...switchedIn(form.fields, 'isPublic')} />
      </>
    ),
    label: qnaText('ask_send'),
    save: send,
  });
