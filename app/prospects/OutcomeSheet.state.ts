import { wallClock } from '../../common/clock';
import type { Json } from '../../common/json';
import type { Channel } from '../../common/phones';
import type { Outcome } from '../../common/prospects/contactWords';
import { Edit } from '../core/Edit';
import type { Page } from '../core/page';
import { futureOf, noMoment, stillAhead } from '../ui/MomentChoice';
import { postProspectActivity } from './prospects';

export interface RecordedOutcome {
  /** The prospect's detail as it is then. */
  detail: Json;
  result: Outcome;
  next: Date;
}

/** Told once more in another sheet, because no answer came, an outcome is still the same one. */
const unanswered = new Map<string, Edit>();

interface Props {
  id: number;
  /** How they were in touch, when that has just happened. */
  channel: Channel | undefined;
  close: (recorded?: RecordedOutcome) => void;
}

export class OutcomeSheetState {
  static readonly replaced = ['recorded'] as const;
  result: Outcome | undefined;
  next = noMoment;
  note = '';
  recorded: RecordedOutcome | undefined;
  private edit = new Edit();

  constructor(readonly page: Page<Props>) {
    if (this.isMessage) this.result = 'msg_sent';
  }

  get isMessage(): boolean {
    return ![undefined, 'call'].includes(this.page.props.channel);
  }

  /** Nobody is left without a next appointment. */
  get isComplete(): boolean {
    return this.result !== undefined && futureOf(this.next) !== undefined;
  }

  async submitOutcome(): Promise<void> {
    const { result } = this;
    if (!result) return;
    const next = stillAhead(this.next);
    const note = this.note.trim();
    const { id } = this.page.props;
    const fields = { next_at: wallClock(next), ...(note && { note }) };
    const told = JSON.stringify([id, result, fields]);
    this.edit = unanswered.get(told) ?? this.edit;
    unanswered.set(told, this.edit);
    const detail = await this.edit.add(
      (sent) => postProspectActivity({ action: 'outcome', id, result, ...sent }),
      fields,
    );
    unanswered.delete(told);
    this.recorded = { detail, result, next };
  }
}
