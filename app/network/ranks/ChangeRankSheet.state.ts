import { ApiException } from '../../core/api';
import { choosePicture, forReading } from '../../core/choosePicture';
import { KeptPicture } from '../../core/KeptPicture';
import type { Page } from '../../core/page';
import { apiPostFile } from '../../core/uploads';
import { changeRankText } from './ChangeRankSheet.texts';
import type { MyRank } from './ranks';

interface Props {
  rank: MyRank;
}

export class ChangeRankSheetState {
  /** A company rank's id: what was asked for last, else the next one. Empty until one is chosen. */
  chosen: string;
  readonly proof: KeptPicture;

  constructor(readonly page: Page<Props>) {
    const { company, company_options: options, company_pending, company_rejected } = page.props.rank;
    const asked = company_pending ?? company_rejected;
    const next = company && options[options.findIndex(({ id }) => id === company.id) + 1];
    this.chosen = String((asked?.rank ?? next ?? company)?.id || '');
    this.proof = new KeptPicture(page);
  }

  async pickCompanyProofImage() {
    const file = await choosePicture(forReading);
    if (file && this.page.shown) this.proof.show(file);
  }

  /** True when the change waits for approval. */
  async submitCompanyRankChange(): Promise<boolean> {
    const { file: proof } = this.proof;
    if (!this.chosen || !proof) throw new ApiException(changeRankText('ch_need'));
    const answer = await apiPostFile('/v1/rank/company.php', { rank_id: this.chosen, proof });
    return answer.pending !== false;
  }
}
