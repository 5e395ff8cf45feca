import { choice, type FieldsOf, text } from '../fields';
import type { CompanyRank } from './companyRanks';

/** What a leader answers to somebody who asks for a rank of the company. */
export const decisionFields = {
  decision: choice(['approve', 'reject']),
  note: text(200),
};

/** A change of somebody's company rank, as who decides on it sees it. */
export interface ListedRankRequest extends Pick<FieldsOf<typeof decisionFields>, 'note'> {
  id: number;
  user: { name: string; photo: string; role: string };
  old: CompanyRank | null;
  new: CompanyRank | null;
  /** The picture that proves it. */
  image: string;
  at: string;
  status: 'pending' | 'approved' | 'rejected';
  reviewer: string;
  reviewed_at: string | null;
}
