import { wallClock } from '../../common/clock';
import type { Json } from '../../common/json';
import type { Channel } from '../../common/phones';
import type { Outcome } from '../../common/prospects/contactWords';
import { Form } from '../core/Form';
import type { Page } from '../core/page';
import { preferences } from '../platform/preferences';
import { futureOf, noMoment, stillAhead } from '../ui/MomentChoice';
import { postProspectActivity } from './prospects';

const nothing = { result: undefined as Outcome | undefined, next: noMoment, note: '' };
/** One for each prospect: told once more in another sheet, because no answer came, an outcome is still the same one. */
const forms = new Map<number, Form<typeof nothing>>();

function outcomeOf({ result, next, note }: typeof nothing): Json {
  const date = futureOf(next);
  return { ...(note.trim() && { note: note.trim() }), ...(date && { next_at: wallClock(date) }), result };
}

interface Props {
  id: number;
  /** How they were in touch, when that has just happened. */
  channel: Channel | undefined;
}

export class OutcomeSheetState {
  readonly form: Form<typeof nothing>;
  readonly entered: typeof nothing;

  constructor(readonly page: Page<Props>) {
    const { id } = page.props;
    this.form = forms.get(id) ?? new Form(`outcome_${id}`, nothing, outcomeOf);
    forms.set(id, this.form);
    this.entered = Object.assign(this.form.fields, nothing, this.isMessage && { result: 'msg_sent' });
  }

  get isMessage(): boolean {
    return ![undefined, 'call'].includes(this.page.props.channel);
  }

  /** Nobody is left without a next appointment. */
  get isComplete(): boolean {
    return this.entered.result !== undefined && futureOf(this.entered.next) !== undefined;
  }

  async submitOutcome() {
    const { result } = this.entered;
    const next = stillAhead(this.entered.next);
    const { id } = this.page.props;
    preferences.remove('contact_under_way'); // the next start asks for it no more: it sends this
    await this.form.add((sent) => postProspectActivity({ action: 'outcome', id, ...sent }));
    return { result, next };
  }
}
