import { each, type FieldsOf, flag, text } from '../fields';
import { traineeTasks } from './traineeTasks';

export const traineeReportFields = { ...each(traineeTasks, flag), workbook_note: text(5000), question: text(5000) };
export type TraineeReportFields = FieldsOf<typeof traineeReportFields>;

/** A trainee's day as lists hold it. */
export interface ListedTraineeReport extends TraineeReportFields {
  report_date: string;
  /** How many of the tasks are done. */
  done_count: number;
}
