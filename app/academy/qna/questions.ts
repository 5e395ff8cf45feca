/*
 * Turns an untyped answer into the QnaQuestion records that the question pages work with. Rows
 * with an unreadable id are dropped first, then gaps are filled, so that a row without a status
 * counts as pending, which is what isQuestionPending looks for.
 */
import type { ListedQuestion } from '../../../common/academy/question';
import { toDate } from '../../../common/clock';
import { type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';

export interface QnaQuestion {
  id: number;
  userId: number;
  question: string;
  /** Empty until there is one. */
  answer: string;
  status: string;
  createdAt: Date | undefined;
  askerName: string;
  answererName: string;
  answererRole: string;
}

export const isQuestionPending = ({ status }: QnaQuestion): boolean => status === 'pending';

const ids = ['id', 'user_id', 'leader_id', 'answered_by'] as const;
/**
 * A missing or null id counts as 0 and passes, while an id of 7 written as the text '7' drops its
 * whole row.
 */
const isReadable = (json: JsonOf<ListedQuestion>) => ids.every((id) => typeof (json[id] ?? 0) === 'number');

/** The questions of an answer; what cannot be read is left out. */
export const parseQnaQuestions = (data: unknown): QnaQuestion[] =>
  toObjects(data)
    .filter(isReadable)
    .map((json: JsonOf<ListedQuestion>) => ({
      id: toIntOrZero(json.id),
      userId: toIntOrZero(json.user_id),
      question: toText(json.question),
      answer: toText(json.answer).trim(),
      status: toText(json.status ?? 'pending'),
      createdAt: toDate(json.created_at),
      askerName: toText(json.asker_name).trim(),
      answererName: toText(json.answerer_name),
      answererRole: toText(json.answerer_role).toLowerCase(),
    }));
