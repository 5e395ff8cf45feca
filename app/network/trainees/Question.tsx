import { cut } from '../../../common/letters';
import { daysSince } from '../../core/today';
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

/** The answer begins with the question, so that both know what it is about. */
export const answerTo = (question: string) => `❓ ${question.length > 200 ? `${cut(question, 200)}…` : question}\n\n`;
