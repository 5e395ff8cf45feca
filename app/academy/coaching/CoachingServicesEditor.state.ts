import { type Json, toNumber, toText } from '../../../common/json';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { coachingText } from './coaching.texts';
import { SectionEditing } from './SectionEditing';

/** A service as it is being edited. */
export interface ServiceDraft {
  id?: number;
  title: string;
  description: string;
  duration: string;
  price: string;
  mode: string;
  active: boolean;
  errors: { duration?: string; price?: string };
}

const newDraft = (): ServiceDraft => ({
  title: '',
  description: '',
  duration: '60',
  price: '0',
  mode: 'online',
  active: true,
  errors: {},
});

const serviceDraftFromMap = (service: Json): ServiceDraft => ({
  ...(typeof service.id === 'number' && { id: Math.trunc(service.id) }),
  title: toText(service.title),
  description: toText(service.description),
  duration: toText(service.duration) || '60',
  price: String(toNumber(service.price)),
  mode: toText(service.mode) || 'online',
  active: service.active !== false,
  errors: {},
});

/** Empty is free; nothing when it cannot be read, so that no price is given away by a slip. */
const priceOf = (text: string): number | undefined =>
  text.trim() === '' ? 0 : /^\d+(\.\d+)?$/.test(text.trim()) ? Number(text) : undefined;
const minutesOf = (text: string): number => (/^\d+$/.test(text.trim()) ? Number(text) : 60);

export class CoachingServicesEditorState {
  drafts: ServiceDraft[];
  readonly editing: SectionEditing;

  constructor(readonly page: Page<{ services: Json[] }, true>) {
    const { services } = page.props;
    this.drafts = services.length ? services.map(serviceDraftFromMap) : [newDraft()];
    this.editing = new SectionEditing(page, () => this.body);
  }

  add() {
    this.drafts.push(newDraft());
  }
  remove(draft: ServiceDraft) {
    this.drafts = this.drafts.filter((each) => each !== draft);
  }

  /** What has no name is no service. */
  private get named(): ServiceDraft[] {
    return this.drafts.filter((draft) => draft.title.trim());
  }

  private get body(): Json {
    return {
      action: 'services',
      services: this.named.map(({ id, title, description, duration, price, mode, active }) => ({
        ...(id !== undefined && { id }),
        title: title.trim(),
        description: description.trim(),
        duration: minutesOf(duration),
        price: priceOf(price),
        mode,
        active,
      })),
    };
  }

  async save() {
    for (const draft of this.named) {
      const wrong = coachingText('wrongNumber');
      const minutes = minutesOf(draft.duration);
      draft.errors = {
        ...((minutes < 5 || minutes > 24 * 60) && { duration: wrong }),
        ...(priceOf(draft.price) === undefined && { price: wrong }),
      };
    }
    const wrong = this.named.find(({ errors }) => errors.duration || errors.price);
    if (wrong) return showFloatingSnack(`⚠️ ${wrong.title.trim()}: ${coachingText('wrongNumber')}`);
    await this.editing.postHubAction();
  }
}
