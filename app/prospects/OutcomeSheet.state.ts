import { wallClock } from '../../common/clock';
import type { Channel } from '../../common/phones';
import type { Outcome } from '../../common/prospects/contactWords';
import { Edit } from '../core/Edit';
import type { Page } from '../core/page';
import { preferences } from '../platform/preferences';
import { futureOf, noMoment, stillAhead } from '../ui/MomentChoice';
import { postProspectActivity } from './prospects';

export interface RecordedOutcome {
  result: Outcome;
  next: Date;
}

/** One for each prospect: told once more in another sheet, because no answer came, an outcome is still the same one. */
const edits = new Map<number, Edit>();
/** The newest sheet of each. */
const sheets = new Map<number, OutcomeSheetState>();

interface Props {
  id: number;
  /** How they were in touch, when that has just happened. */
  channel: Channel | undefined;
  close: (recorded?: RecordedOutcome) => void;
}

export class OutcomeSheetState {
  static readonly replaced = ['recorded'] as const;
  /** What is entered, by the names under which its draft is kept. */
  readonly entered = { result: undefined as Outcome | undefined, next: noMoment, note: '' };
  recorded: RecordedOutcome | undefined;
  readonly edit: Edit;

  constructor(readonly page: Page<Props>) {
    const { id } = page.props;
    sheets.set(id, this);
    this.edit = edits.get(id) ?? new Edit(() => ({ ...sheets.get(id)?.entered }));
    edits.set(id, this.edit);
    if (this.isMessage) this.entered.result = 'msg_sent';
  }

  get isMessage(): boolean {
    return ![undefined, 'call'].includes(this.page.props.channel);
  }

  /** Nobody is left without a next appointment. */
  get isComplete(): boolean {
    return this.entered.result !== undefined && futureOf(this.entered.next) !== undefined;
  }

  async submitOutcome(): Promise<void> {
    const { result } = this.entered;
    if (!result) return;
    const next = stillAhead(this.entered.next);
    const note = this.entered.note.trim();
    const { id } = this.page.props;
    preferences.remove('contact_under_way'); // the next start asks for it no more: it sends this
    const fields = { ...(note && { note }), next_at: wallClock(next), result };
    await this.edit.add((sent) => postProspectActivity({ action: 'outcome', id, ...sent }), fields);
    this.recorded = { result, next };
  }
}
