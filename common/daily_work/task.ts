import { choice, type FieldsOf, moment, text } from '../fields';

export const taskFields = {
  title: text(300),
  description: text(5000),
  priority: choice(['high', 'normal', 'low'], 'normal'),
  due_date: moment(),
};

/** A task as lists hold it. */
export interface ListedTask extends FieldsOf<typeof taskFields> {
  id: number;
  status: 'pending' | 'done';
  is_completed: boolean;
  completed: boolean;
  /** When it was completed, or else last changed. */
  updated_at: string;
}
