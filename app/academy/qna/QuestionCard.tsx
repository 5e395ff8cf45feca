/*
 * Draws one question with its asker, age, status and answer, or a button for answering where the
 * member may do so. The helpers turn raw values into words: an age from two times, and texts for
 * roles and statuses. Whether the button is offered is decided by the screen's state, which also
 * opens the answer sheet.
 */
import AdminPanel from '~icons/ic/round-admin-panel-settings';
import Reply from '~icons/ic/round-reply';
import { observer } from '../../core/observer';
import { savedAbout } from '../../core/unsent';
import { Avatar } from '../../ui/Avatar';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { OnItsWay } from '../../ui/OnItsWay';
import type { QnaScreenState } from './QnaScreen.state';
import { qnaText } from './QnaScreen.texts';
import css from './QuestionCard.module.css';
import { isQuestionPending, type QnaQuestion } from './questions';

/**
 * In minutes, like all sizes below.
 */
const day = 24 * 60;
/**
 * Largest first, because ageText takes the first unit that fits. The names are also keys of
 * qnaText.
 */
const units = { years: 365 * day, months: 30 * day, weeks: 7 * day, days: day, hours: 60, minutes: 1 };

/** "5m ago", "3w ago". */
export function ageText(createdAt: Date, now = Date.now()): string {
  // 45 days are 64800 minutes: less than a year, but at least a month of 43200, and 1.5 is rounded
  // down to "1mo ago".
  const minutes = Math.floor((now - createdAt.getTime()) / 60_000);
  for (const [unit, size] of Object.entries(units))
    if (minutes >= size) return qnaText(unit as keyof typeof units, { n: Math.floor(minutes / size) });
  // Reached below one full minute, and also when the date lies ahead of this device's clock.
  return qnaText('now');
}

/**
 * Any other role, an unknown one too, reads as team.
 */
export const roleText = (role: string): string =>
  qnaText(role === 'leader' || role === 'ibo' || role === 'super_admin' ? role : 'team');

/**
 * A status without a text of its own is shown as it came, in capitals.
 */
const statusText = (status: string) =>
  ['pending', 'answered', 'closed'].includes(status) ? qnaText.any(`st_${status}`) : status.toUpperCase();

const Answer = ({ question: { answer, answererName, answererRole } }: { question: QnaQuestion }) => (
  <div class={css.answer}>
    <b>
      <AdminPanel />
      {answererName || qnaText('leader')}
      {answererRole && ` (${roleText(answererRole)})`}
    </b>
    <p>{answer}</p>
  </div>
);

export const QuestionCard = observer(({ state, question }: { state: QnaScreenState; question: QnaQuestion }) => {
  const { askerName, createdAt, status } = question;
  const about = { question_id: question.id };
  // The server's answer goes first; an empty one gives way to what is saved here for the same
  // question. Either one takes the place of the answer button.
  const answer = question.answer || savedAbout('/v1/qna/answer.php', about).answer;
  return (
    <article class={status === 'answered' ? css.answered : css.card}>
      <header class={look.row}>
        <Avatar name={askerName} size={40} />
        <div class={look.grow}>
          <h2 class={look.lines}>{askerName || qnaText('anonymous')}</h2>
          {createdAt && <small class={look.soft}>{ageText(createdAt)}</small>}
        </div>
        <span class={look.state} style={{ '--c': isQuestionPending(question) ? 'var(--amber)' : 'var(--green)' }}>
          {statusText(status)}
        </span>
      </header>
      <p>{question.question}</p>
      <OnItsWay path="/v1/qna/answer.php" about={about} />
      {answer ? (
        <Answer question={{ ...question, answer }} />
      ) : (
        state.canAnswer(question) && (
          <Button kind="outline" icon={<Reply />} onClick={() => void state.answerQuestion(question)}>
            {qnaText('answer_this')}
          </Button>
        )
      )}
    </article>
  );
});
