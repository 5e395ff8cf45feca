import { ApiException } from '../../core/api';
import { choosePicture, forReading } from '../../core/choosePicture';
import { KeptPicture } from '../../core/KeptPicture';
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
  readonly proof: KeptPicture;
  pending = true;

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

  async submitCompanyRankChange() {
    const { file } = this.proof;
    if (!this.chosen || !file) throw new ApiException(changeRankText('ch_need'));
    const sent = { rank_id: this.chosen };
    const answer = await uploadFile('/v1/rank/company.php', 'proof', file, sent);
    this.pending = answer.pending !== false;
  }
}
