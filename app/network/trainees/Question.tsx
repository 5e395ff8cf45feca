import { observable } from 'mobx';
import { cut } from '../../../common/letters';
import * as shared from '../../../common/sharedWords';
import { apiPost } from '../../core/api';
import { textOf } from '../../core/language';
import { observer } from '../../core/observer';
import { oneTap } from '../../core/oneTap';
import { daysSince } from '../../core/today';
import { Button } from '../../ui/Button';
import { traineesText } from './MyTraineesScreen.texts';
import css from './Question.module.css';

function whenAsked(day: string): string {
  const days = daysSince(day) ?? 0;
  return days < 2 ? traineesText(days ? 'asked_yesterday' : 'asked_today') : traineesText('asked_before', { n: days });
}

/** What a trainee asks in a report, until it is some days old. */
export const Question = ({ text, day }: { text: string; day: string }) => (
  <p class={css.question}>
    ❓ {text} <small>{whenAsked(day)}</small>
  </p>
);

interface AnsweredProps {
  of: { id: number; full_name: string; question: string };
  day: string;
}
const answering = observable.set<string>();
const answered = observable.set<string>();

/**
 * Ticks a trainee's question off, for all above them. It stays until it is read anew: a second tap would hit the next
 * trainee's if the list moved up.
 */
export const Answered = observer(({ of: { id, full_name, question }, day }: AnsweredProps) => {
  const key = `${id} ${day} ${question}`;
  const tickOff = async () => {
    await apiPost('/v1/trainee/my_trainees.php', { action: 'answered', trainee_id: id, question });
    answered.add(key);
  };
  return (
    <Button
      busy={answering.has(key)}
      disabled={answered.has(key)}
      onClick={() => void oneTap(answering, key, full_name, tickOff)}
    >
      {textOf(answered.has(key) ? shared.signedDone : shared.signedAnswered)}
    </Button>
  );
});

/** The answer begins with the question, so that both know what it is about. */
export const answerTo = (question: string) => `❓ ${question.length > 200 ? `${cut(question, 200)}…` : question}\n\n`;
