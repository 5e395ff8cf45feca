import { useRef, useState } from 'preact/hooks';
import { answerFields, questionFields } from '../../../../common/calls/liveRoom';
import { Edit } from '../../../core/Edit';
import { navigator } from '../../../core/navigator';
import { observer } from '../../../core/observer';
import { block } from '../../../core/page';
import { Button } from '../../../ui/Button';
import { Field } from '../../../ui/Field';
import { LineField } from '../../../ui/Line';
import { Loaded } from '../../../ui/Loaded';
import look from '../../../ui/look.module.css';
import { SaveRow } from '../../../ui/SaveRow';
import { liveText } from '../live.texts';
import type { LiveQuestion } from '../liveSessions';
import css from './LiveQuestions.module.css';
import { LiveQuestionsState } from './LiveQuestions.state';

interface Props {
  state: LiveQuestionsState;
  question: LiveQuestion;
}

const AnswerForm = ({ state, question, close }: Props & { close: () => void }) => {
  const [text, setText] = useState('');
  const entered = useRef('');
  entered.current = text.trim();
  // The host may have answered on another phone.
  const [edit] = useState(() => new Edit(() => ({ answer_text: entered.current })));
  return (
    <div class={look.dialog}>
      <h2>{question.text}</h2>
      <Field
        label={liveText('answer')}
        value={text}
        onText={setText}
        lines={3}
        maxLength={answerFields.answer_text.longest}
      />
      <SaveRow
        label={liveText('answer')}
        disabled={!text.trim()}
        draft={{ text }}
        save={() => edit.send((answer) => state.answerQuestion(question, answer))}
        close={close}
      />
    </div>
  );
};

const Question = observer(({ state, question }: Props) => {
  const { displayName, votes, text, isAnswered, answerText } = question;
  return (
    <article class={look.card}>
      <div class={look.row}>
        <span class={`${look.soft} ${look.grow}`}>{displayName}</span>
        <button type="button" class={css.vote} onClick={() => void state.voteQuestion(question)}>
          👍 {votes}
        </button>
      </div>
      <b>{text}</b>
      {isAnswered && <p class={css.answer}>✅ {answerText}</p>}
      {state.page.props.isHost && !isAnswered && (
        <Button
          kind="link"
          class={css.reply}
          onClick={() =>
            void navigator.dialog(question.text, (close) => (
              <AnswerForm state={state} question={question} close={close} />
            ))
          }
        >
          {liveText('answer')}
        </Button>
      )}
    </article>
  );
});

const LiveQuestions = block(LiveQuestionsState, ({ state }) => (
  <div class={css.sheet}>
    {/* Not the field, whose keyboard would cover the questions. */}
    <h2 tabIndex={-1} autofocus>
      {liveText('qa')}
    </h2>
    <div class={css.list}>
      <Loaded of={state.loading} retry={state.reloadQuestions}>
        {state.questions.map((question) => (
          <Question key={question.id} state={state} question={question} />
        ))}
      </Loaded>
    </div>
    <LineField line={state.line} hint={liveText('ask')} maxLength={questionFields.text.longest} />
  </div>
));

export const openQuestions = (sessionId: number, isHost: boolean): Promise<void> =>
  navigator.sheet(liveText('qa'), () => <LiveQuestions sessionId={sessionId} isHost={isHost} />);
