import { isObject, toText } from '../../common/json';
import { apiGet, apiPost } from '../core/api';
import { Form } from '../core/Form';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { showTextSheet } from '../ui/TextSheet';
import { contentAccessText as text } from './ContentAccessCard.texts';

export type ContentArea = 'academy' | 'presentation' | 'docs';

export class ContentAccessCardState {
  /** Where the leader's request stands; empty until the server has said that there is something to ask for. */
  status = '';
  masterName = '';

  constructor(readonly page: Page<{ area: ContentArea }>) {}

  /** Whose team has the main content already sees no card. */
  get isShown(): boolean {
    return !['', 'owner', 'approved'].includes(this.status);
  }

  start() {
    onSeenAgain(this.page, this.loadContentAreas);
    return this.loadContentAreas();
  }

  async loadContentAreas() {
    const answer = await apiGet('/v1/content_access/index.php').catch(() => undefined);
    if (!this.page.shown || answer?.is_leader !== true || answer.ready !== true) return;
    this.masterName = toText(answer.master_name);
    this.status = isObject(answer.areas) ? toText(answer.areas[this.page.props.area]) : '';
  }

  /** With a few words about it, if the leader likes. */
  async askForContent() {
    const form = new Form(undefined, { text: '' });
    const words = {
      title: text('ask'),
      isSmall: true,
      label: text('note'),
      send: text('send'),
      longest: 1000,
      shortest: 0,
      lines: 3,
    };
    await showTextSheet(words, form, () => this.requestContentAccess(form.fields.text.trim()));
  }

  /** Throws when the server did not take it. */
  async requestContentAccess(note: string) {
    const { area } = this.page.props;
    const { status } = await apiPost('/v1/content_access/index.php', {
      action: 'request',
      area,
      ...(note && { note }),
    });
    if (!this.page.shown) return;
    this.status = toText(status) || 'requested';
    showFloatingSnack(text('sent'));
  }
}
