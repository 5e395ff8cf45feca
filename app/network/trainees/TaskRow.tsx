import { traineeTasks } from '../../../common/daily_work/traineeTasks';
import type { Json } from '../../../common/json';
import { taskIcons } from '../../daily_work/taskIcons';
import { isTruthy } from '../../daily_work/traineeReports';
import { traineesText } from './MyTraineesScreen.texts';
import css from './TaskRow.module.css';

/** Which of a day's six tasks are done, in few elements: long lists hold many of them. */
export const TaskRow = ({ report }: { report: Json }) => (
  <span class={css.row}>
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
      return (
        <li key={task} class={isTruthy(report[task]) ? css.done : css.open}>
          <Icon />
          {traineesText(task)}
        </li>
      );
    })}
  </ul>
);
