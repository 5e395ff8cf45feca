/*
 * Turns the services that come with the page into drafts whose duration and price are free text,
 * and back into the JSON that is posted. Both `save` and `entered` read that text through
 * minutesOf and readSum, so what is checked is also what is sent. Drafts without a title are
 * neither checked nor sent. SectionEditing asks for the entered value by a callback and keeps the
 * drafts once `start` has run.
 */
import { type CoachingService, serviceFields } from '../../../common/academy/coachingOffer';
import { type Json, type JsonOf, toNumber, toText } from '../../../common/json';
import { readSum } from '../../../common/sums';
import type { Page } from '../../core/page';
import { showFailure } from '../../core/snack';
import { coachingText } from './coaching.texts';
import { SectionEditing } from './SectionEditing';

/** A service as it is being edited: all but `active` is typed or chosen. */
export interface ServiceDraft extends Record<Exclude<keyof typeof serviceFields, 'active'>, string> {
  id?: number;
  active: boolean;
  errors: { duration?: string; price?: string };
}

const { least, most, usual } = serviceFields.duration;

const newDraft = (): ServiceDraft => ({
  title: '',
  description: '',
  duration: `${usual}`,
  price: '0',
  mode: 'online',
  active: true,
  errors: {},
});

/**
 * A service without a numeric id becomes a draft without one, just like a new draft. A missing
 * `active` counts as active, since only false itself switches it off.
 */
const serviceDraftFromMap = (service: JsonOf<CoachingService>): ServiceDraft => ({
  ...(typeof service.id === 'number' && { id: Math.trunc(service.id) }),
  title: toText(service.title),
  description: toText(service.description),
  duration: toText(service.duration) || `${usual}`,
  price: String(toNumber(service.price)),
  mode: toText(service.mode) || 'online',
  active: service.active !== false,
  errors: {},
});

/**
 * Text that isn't all digits, such as "" or "1h", gives the usual duration instead of an error. So
 * `save` can only complain of whole numbers outside least to most.
 */
const minutesOf = (text: string): number => (/^\d+$/.test(text.trim()) ? Number(text) : usual);

export class CoachingServicesEditorState {
  drafts: ServiceDraft[];
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ services: JsonOf<CoachingService>[] }, true>) {
    const { services } = page.props;
    // An empty list shows one blank draft, which isn't sent until it has a title.
    this.drafts = services.length ? services.map(serviceDraftFromMap) : [newDraft()];
    this.editing = new SectionEditing(page, 'services', () => this.entered);
  }

  start() {
    this.editing.keep(this, ['drafts']);
  }

  add() {
    this.drafts.push(newDraft());
  }
  remove(draft: ServiceDraft) {
    // Compared by identity, so two blank drafts are still told apart.
    this.drafts = this.drafts.filter((each) => each !== draft);
  }

  /** What has no name is no service. */
  private get named(): ServiceDraft[] {
    return this.drafts.filter((draft) => draft.title.trim());
  }

  private get entered(): Json {
    return {
      services: this.named.map(
        ({ id, title, description, duration, price, mode, active }) =>
          ({
            ...(id !== undefined && { id }),
            title: title.trim(),
            description: description.trim(),
            duration: minutesOf(duration),
            price: readSum(price),
            mode,
            active,
          }) satisfies Record<keyof typeof serviceFields, unknown>,
      ),
    };
  }

  async save() {
    for (const draft of this.named) {
      const wrong = coachingText('wrongNumber');
      const minutes = minutesOf(draft.duration);
      draft.errors = {
        ...((minutes < least || minutes > most) && { duration: wrong }),
        ...(readSum(draft.price) === undefined && { price: wrong }),
      };
    }
    // The first wrong draft is named in the snack and nothing is posted, while the others carry
    // their own errors.
    const wrong = this.named.find(({ errors }) => errors.duration || errors.price);
    if (wrong) return showFailure(`${wrong.title.trim()}: ${coachingText('wrongNumber')}`);
    await this.editing.postHubAction();
  }
}
