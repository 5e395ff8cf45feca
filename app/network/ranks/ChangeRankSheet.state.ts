import { ApiException } from '../../core/api';
import { choosePicture, forReading } from '../../core/choosePicture';
import type { Page } from '../../core/page';
import { uploadFile } from '../../core/uploads';
import { changeRankText } from './ChangeRankSheet.texts';
import type { MyRank } from './ranks';

interface Props {
  rank: MyRank;
  /** Told whether the change waits for approval. */
  close: (pending: boolean) => void;
}

export class ChangeRankSheetState {
  /** A company rank's id: what was asked for last, else the next one. Empty until one is chosen. */
  chosen: string;
  proof: File | undefined = undefined;
  /** The address under which the page shows it. */
  picture = '';
  pending = true;

  constructor(readonly page: Page<Props>) {
    const { company, company_options: options, company_pending, company_rejected } = page.props.rank;
    const asked = company_pending ?? company_rejected;
    const next = company && options[options.findIndex(({ id }) => id === company.id) + 1];
    this.chosen = String((asked?.rank ?? next ?? company)?.id || '');
    page.onClose(() => URL.revokeObjectURL(this.picture));
  }

  async pickCompanyProofImage() {
    const file = await choosePicture(forReading);
    if (!file || !this.page.shown) return;
    URL.revokeObjectURL(this.picture);
    this.proof = file;
    this.picture = URL.createObjectURL(file);
  }

  async submitCompanyRankChange() {
    if (!this.chosen || !this.proof) throw new ApiException(changeRankText('ch_need'));
    const sent = { rank_id: this.chosen };
    const answer = await uploadFile('/v1/rank/company.php', 'proof', this.proof, this.proof.name, sent);
    this.pending = answer.pending !== false;
  }
}
