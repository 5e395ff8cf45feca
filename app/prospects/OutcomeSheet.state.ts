import { type Json, wallClock } from '../core/json';
import { Saving } from '../core/loading';
import type { Page } from '../core/page';
import { futureOf, noMoment } from './MomentChoice';
import { postProspectActivity } from './records';
import type { Channel, Outcome } from './words';

export interface OutcomeSheetProps {
  id: number;
  /** How they were in touch, when that has just happened. */
  channel: Channel | undefined;
  close: (answer?: { detail: Json; result: Outcome; next: Date }) => void;
}

export class OutcomeSheetState {
  result: Outcome | undefined;
  next = noMoment;
  note = '';
  readonly saving = new Saving();

  constructor(readonly page: Page<OutcomeSheetProps>) {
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
    const { id, close } = this.page.props;
    const { result } = this;
    const next = futureOf(this.next);
    if (!result || !next) return;
    await this.saving.run(async () => {
      const note = this.note.trim();
      const outcome = { action: 'outcome', id, result, next_at: wallClock(next), ...(note && { note }) };
      close({ detail: await postProspectActivity(outcome), result, next });
    });
  }
}
