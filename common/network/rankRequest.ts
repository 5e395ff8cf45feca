import { choice, type FieldsOf, text } from '../fields';
import type { Words } from '../words';
import type { CompanyRank } from './companyRanks';

/** What a leader answers to somebody who asks for a rank of the company. */
export const decisionFields = {
  decision: choice(['approve', 'reject']),
  note: text(200),
};

/** In place of a proof. */
export const saidAtSignUp: Words = {
  am: 'ሲመዘገቡ ያሉት ነው፤ ማረጋገጫ የለም። ጠይቀዋቸው ይወስኑ።',
  en: 'They said so at sign-up, without a proof. Ask them, and decide.',
  om: "Yeroo galmaa'an akkas jedhan; ragaan hin jiru. Gaafadhuutii murteessi.",
  ti: 'ክምዝገቡ ከለዉ ዝበልዎ እዩ፤ መረጋገጺ የለን። ሓቲትኩም ወስኑ።',
};

/** A change of somebody's company rank, as who decides on it sees it. */
export interface ListedRankRequest extends Pick<FieldsOf<typeof decisionFields>, 'note'> {
  id: number;
  user: { name: string; photo: string; role: string };
  old: CompanyRank | null;
  new: CompanyRank | null;
  /** The picture that proves it; empty where a newcomer has only said so. */
  image: string;
  at: string;
  status: 'pending' | 'approved' | 'rejected';
  reviewer: string;
  reviewed_at: string | null;
}
