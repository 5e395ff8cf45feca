import { questionFields } from '../../../common/academy/question';
import { longestOf } from '../../../common/fields';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import { openForm } from '../../ui/openForm';
import { qnaText } from './QnaScreen.texts';

/** Stays open until the server has taken the question; then there is an answer. */
export const showAskSheet = (
  draft: { text: string; isPublic: boolean },
  send: () => Promise<unknown>,
): Promise<unknown> =>
  openForm({
    title: qnaText('ask_title'),
    content: () => (
      <>
        <Field
          label={qnaText('ask_hint')}
          lines={5}
          maxLength={longestOf(questionFields.question)}
          value={draft.text}
          onText={(text) => (draft.text = text)}
        />
        <GoldSwitchTile title={qnaText('public')} on={draft.isPublic} onSwitch={(on) => (draft.isPublic = on)} />
      </>
    ),
    label: qnaText('ask_send'),
    save: send,
  });
