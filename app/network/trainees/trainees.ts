import { isObject, type Json, toIntOrZero, toText } from '../../../common/json';
import type { Average } from '../averages';

/** A trainee of the member's network, as the list of trainees has them. */
export interface TraineeRecord {
  id: number;
  full_name: string;
  phone: string;
  photo: string;
  status: string;
  sponsor_name: string;
  /** Invited by the member, not by somebody below. */
  is_direct: boolean;
  reports_30: number;
  /** Percent, of the reports that were sent. */
  avg_30: number;
  /** Days in a row. */
  streak: number;
  /** Today's report, when it was sent. */
  today: Json | undefined;
  /** The last one of these days, and the day on which it was asked. */
  question: string;
  question_date: string;
}

export const parseTraineeRecord = (json: Json): TraineeRecord => ({
  id: toIntOrZero(json.id),
  full_name: toText(json.full_name).trim(),
  phone: toText(json.phone),
  photo: toText(json.photo),
  status: toText(json.status),
  sponsor_name: toText(json.sponsor_name),
  is_direct: json.is_direct === true,
  reports_30: toIntOrZero(json.reports_30),
  avg_30: toIntOrZero(json.avg_30),
  streak: toIntOrZero(json.streak),
  today: isObject(json.today) ? json.today : undefined,
  question: toText(json.question).trim(),
  question_date: toText(json.question_date),
});

/** The colour of a share of a hundred. */
export const bandColour = (percent: Average): string =>
  percent === undefined ? '#a9b0c3' : percent >= 80 ? '#10b981' : percent >= 50 ? '#f59e0b' : '#ef4444';
