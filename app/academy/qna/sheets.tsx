/*
 * Builds the two sheets in which a member writes a question or a leader writes an answer. Each
 * show function opens a sheet around a form, and the form writes what is typed straight into the
 * draft that the caller handed in. Saving goes through the caller's send, and the promise gives
 * what the sheet was closed with.
 */
import { answerFields, questionFields } from '../../../common/academy/question';
import { longestOf } from '../../../common/fields';
import type { Edit } from '../../core/Edit';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { Field } from '../../ui/Field';
import { GoldSwitchTile } from '../../ui/GoldSwitchTile';
import look from '../../ui/look.module.css';
import { SaveRow } from '../../ui/SaveRow';
import { qnaText } from './QnaScreen.texts';
import type { QnaQuestion } from './questions';

type Send = () => Promise<unknown>;
interface Props<Draft> {
  /**
   * Belongs to the caller and is changed in place, so the typed text is still there for the caller
   * after the sheet is gone.
   */
  draft: Draft;
  send: Send;
  close: (sent: true) => void;
}

interface Question {
  text: string;
  isPublic: boolean;
}

const AskForm = observer(({ draft, send, close }: Props<Question>) => (
  <>
    <Field
      label={qnaText('ask_hint')}
      lines={5}
      maxLength={longestOf(questionFields.question)}
      value={draft.text}
      onText={(text) => (draft.text = text)}
    />
    <GoldSwitchTile title={qnaText('public')} on={draft.isPublic} onSwitch={(on) => (draft.isPublic = on)} />
    <SaveRow label={qnaText('ask_send')} save={send} close={close} />
  </>
));

/**
 * The button stays disabled while the answer is blank: three spaces trim to nothing and count as
 * empty. The name in keptAs carries the question's id, answer_12 for question 12, so that the
 * answers to two questions never share one name.
 */
const AnswerForm = observer(
  ({ id, draft, send, edit, close }: Props<{ text: string }> & { id: number; edit: Edit }) => (
    <>
      <Field
        label={qnaText('answer_hint')}
        lines={5}
        maxLength={longestOf(answerFields.answer)}
        value={draft.text}
        onText={(text) => (draft.text = text)}
      />
      <SaveRow
        label={qnaText('answer_send')}
        disabled={!draft.text.trim()}
        draft={draft}
        keptAs={`answer_${id}`}
        edit={edit}
        save={send}
        close={close}
      />
    </>
  ),
);

/** Both sheets stay open until the server has taken what was written, and are true then. */
export const showAskSheet = (draft: Question, send: Send): Promise<true | undefined> =>
  navigator.sheet<true>(qnaText('ask_title'), (close) => (
    <div class={look.dialog}>
      <h2>{qnaText('ask_title')}</h2>
      <AskForm draft={draft} send={send} close={close} />
    </div>
  ));

/**
 * Needs just the id and the wording of the question: the wording is quoted above the field, the id
 * goes into the name of the draft.
 */
export const showAnswerSheet = (
  { id, question }: Pick<QnaQuestion, 'id' | 'question'>,
  draft: { text: string },
  send: Send,
  edit: Edit,
): Promise<true | undefined> =>
  navigator.sheet<true>(qnaText('answer_title'), (close) => (
    <div class={look.dialog}>
      <h2>{qnaText('answer_title')}</h2>
      <p>
        <i>{qnaText('q', { question })}</i>
      </p>
      <AnswerForm id={id} draft={draft} send={send} edit={edit} close={close} />
    </div>
  ));
