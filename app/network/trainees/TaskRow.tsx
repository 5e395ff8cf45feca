import CheckCircle from '~icons/ic/round-check-circle';
import { traineeTasks } from '../../../common/daily_work/traineeTasks';
import type { Json } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { textOf } from '../../core/language';
import { taskIcons } from '../../daily_work/taskIcons';
import { isTruthy } from '../../daily_work/traineeReports';
import look from '../../ui/look.module.css';
import { traineesText } from './MyTraineesScreen.texts';
import css from './TaskRow.module.css';

/** For those who don't see their colours. */
function doneText(report: Json): string {
  const done = traineeTasks.filter((task) => isTruthy(report[task]));
  return `${done.length}/${traineeTasks.length}: ${done.map((task) => traineesText(task)).join(', ')}`;
}

/** Which of a day's six tasks are done, in few elements: long lists hold many of them. */
export const TaskRow = ({ report }: { report: Json }) => (
  <span class={css.row} role="img" aria-label={doneText(report)}>
    {traineeTasks.map((task) => {
      const Icon = taskIcons[task];
      return <Icon key={task} class={isTruthy(report[task]) ? css.done : css.open} />;
    })}
  </span>
);

/** Each by its name. */
export const NamedTasks = ({ report, tasks }: { report: Json; tasks: readonly (keyof typeof taskIcons)[] }) => (
  <ul class={css.named}>
    {tasks.map((task) => {
      const Icon = taskIcons[task];
      const done = isTruthy(report[task]);
      return (
        <li key={task} class={done ? css.done : css.open}>
          {done ? <CheckCircle /> : <Icon />}
          {traineesText(task)}
          {done && <span class={look.unseen}>{textOf(shared.signedDone)}</span>}
        </li>
      );
    })}
  </ul>
);
