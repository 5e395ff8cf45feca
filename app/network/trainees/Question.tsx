import { observable } from 'mobx';
import { cut } from '../../../common/letters';
import { signedAnswered } from '../../../common/sharedWords';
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
  renew: () => unknown;
}
const answering = observable.set<number>();

/** Ticks a trainee's question off, for all above them. */
export const Answered = observer(({ of: { id, full_name, question }, renew }: AnsweredProps) => {
  const tickOff = () => apiPost('/v1/trainee/my_trainees.php', { action: 'answered', trainee_id: id, question });
  return (
    <Button
      kind="outline"
      busy={answering.has(id)}
      onClick={() => void oneTap(answering, id, full_name, tickOff, renew)}
    >
      {textOf(signedAnswered)}
    </Button>
  );
});

/** The answer begins with the question, so that both know what it is about. */
export const answerTo = (question: string) => `❓ ${question.length > 200 ? `${cut(question, 200)}…` : question}\n\n`;
