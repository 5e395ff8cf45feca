import { amount, choice, type FieldsOf, text } from '../fields';

/** What a leader has spent on an event. */
export const expenseFields = {
  category: choice(['hall', 'food', 'print', 'transport', 'ads', 'gift', 'staff', 'other'], 'other'),
  title: text(200),
  amount: amount(1e9),
  note: text(1000),
};

export interface ListedExpense extends FieldsOf<typeof expenseFields> {
  id: number;
  /** The day in words. */
  spent_at: string;
}
