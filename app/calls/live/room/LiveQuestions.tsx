/*
 * Draws the question sheet of a live session: the list, a vote button on each question, an answer
 * link for the host and a field for asking. openQuestions passes the session and the host flag as
 * props, from which LiveQuestionsState loads and polls. Votes, answers and new questions go
 * through that state, and the cards change when a reload has replaced its list.
 */
import { answerFields, questionFields } from '../../../../common/calls/liveRoom';
import { Form } from '../../../core/Form';
import { navigator } from '../../../core/navigator';
import { observer } from '../../../core/observer';
import { block } from '../../../core/page';
import { Button } from '../../../ui/Button';
import { LineField } from '../../../ui/Line';
import { Loaded } from '../../../ui/Loaded';
import look from '../../../ui/look.module.css';
import { showTextSheet } from '../../../ui/TextSheet';
import { liveText } from '../live.texts';
import type { LiveQuestion } from '../liveSessions';
import css from './LiveQuestions.module.css';
import { LiveQuestionsState } from './LiveQuestions.state';

interface Props {
  state: LiveQuestionsState;
  question: LiveQuestion;
}

/**
 * The form is named after the question, so question 7 gives live_answer_7 and two questions have
 * different forms. What is typed is trimmed into answer_text, which answerQuestion spreads into
 * its request.
 */
const answerLiveQuestion = ({ state, question }: Props) => {
  // The host may have answered on another phone.
  const form = new Form(`live_answer_${question.id}`, { text: '' }, ({ text }) => ({ answer_text: text.trim() }));
  const words = {
    title: question.text,
    isSmall: true,
    label: liveText('answer'),
    send: liveText('answer'),
    longest: answerFields.answer_text.longest,
    lines: 3,
  };
  return showTextSheet(words, form, () => form.send((answer) => state.answerQuestion(question, answer)));
};

/**
 * Only the host gets the answer link, and only until a reload brings the question back as
 * answered.
 */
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
        <Button kind="link" class={css.reply} onClick={() => void answerLiveQuestion({ state, question })}>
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

/**
 * isHost only decides whether answer links are drawn; the state sends it with none of its
 * requests.
 */
export const openQuestions = (sessionId: number, isHost: boolean): Promise<void> =>
  navigator.sheet(liveText('qa'), () => <LiveQuestions sessionId={sessionId} isHost={isHost} />);
