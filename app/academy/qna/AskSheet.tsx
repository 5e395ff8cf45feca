import { questionFields } from '../../../common/academy/question';
import { longestOf } from '../../../common/fields';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { qnaText } from './QnaScreen.texts';

interface Props {
  draft: { text: string; isPublic: boolean };
  send: () => Promise<unknown>;
  close: (sent: true) => void;
}

const AskForm = observer(({ draft, send, close }: Props) => (
  <div class={look.dialog}>
    <h2>{qnaText('ask_title')}</h2>
    <Field
      label={qnaText('ask_hint')}
      lines={5}
      maxLength={longestOf(questionFields.question)}
      value={draft.text}
      onText={(text) => (draft.text = text)}
    />
    <GoldSwitchTile title={qnaText('public')} on={draft.isPublic} onSwitch={(on) => (draft.isPublic = on)} />
    <SaveRow label={qnaText('ask_send')} save={send} close={close} />
  </div>
));

/** Stays open until the server has taken the question, and is true then. */
export const showAskSheet = (draft: Props['draft'], send: Props['send']): Promise<true | undefined> =>
  navigator.sheet<true>(qnaText('ask_title'), (close) => <AskForm draft={draft} send={send} close={close} />);
