import { type FieldsOf, flag, text, whole } from '../fields';

/** A session that is over, as the phone tells of it. */
export const sessionFields = {
  /** However often it is sent, the server counts it once. */
  key: text(50),
  task: text(200),
  planned_min: whole(5, 180),
  actual_min: whole(1, 240),
  /** False when it was finished early. */
  completed: flag(),
};
export type SessionFields = FieldsOf<typeof sessionFields>;

/** What a member's sessions add up to. */
export interface FocusFigures {
  today: { minutes: number; sessions: number };
  week: { minutes: number };
  streak: number;
  /** The last seven. */
  days: { date: string; minutes: number; sessions: number }[];
  recent: (Pick<SessionFields, 'task' | 'actual_min' | 'completed'> & { started_at: string })[];
}
