/*
 * Defines the fields of a question and of its answer. A listed question takes `question` and
 * `is_public` from the same definitions, so a change to those changes its type too.
 */
import { type FieldsOf, flag, text } from '../fields';

/** What members ask their leaders. */
export const questionFields = {
  question: { ...text(2000), shortest: 5 },
  is_public: flag(),
};
export const answerFields = { answer: text(5000) };

export interface ListedQuestion extends FieldsOf<typeof questionFields> {
  id: number;
  user_id: number;
  category: string;
  status: 'pending' | 'answered' | 'closed';
  /** Whom it is addressed to. */
  leader_id: number | null;
  answer: string | null;
  answered_by: number | null;
  answered_at: string | null;
  created_at: string;
  asker_name: string;
  answerer_name: string | null;
  answerer_role: string | null;
}
