import { makeAutoObservable } from 'mobx';
import type { ComponentChildren } from 'preact';
import Send from '~icons/ic/round-send';
import * as shared from '../../common/sharedWords';
import { newKey } from '../core/api';
import { textOf } from '../core/language';
import { Saving } from '../core/loading';
import { observer } from '../core/observer';
import { showFailure } from '../core/snack';
import css from './Line.module.css';
import { Spinner } from './Spinner';

const send = shared.send;

/** Something short that is typed and sent. It stays where it was typed until the server has it. */
export class Line {
  text = '';
  readonly sending = new Saving();

  /** What was sent last, until it is answered: the same words again are the same line, and others are another one. */
  private sent = { text: '', client_id: '' };

  constructor(private readonly post: (text: string, client_id: string) => Promise<unknown>) {
    makeAutoObservable<this, 'post' | 'sent'>(this, { post: false, sent: false });
  }

  async send(): Promise<void> {
    const text = this.text.trim();
    if (!text || this.sending.busy) return;
    if (text !== this.sent.text) this.sent = { text, client_id: newKey() };
    const { client_id } = this.sent;
    if (!(await this.sending.run(() => this.post(text, client_id)))) return showFailure(this.sending.error);
    this.sent = { text: '', client_id: '' };
    // Whoever has typed on behind it has begun the next one.
    const now = this.text.trimStart();
    if (now.startsWith(text)) this.text = now.slice(text.length).trimStart();
  }
}

interface Props {
  line: Line;
  hint: string;
  maxLength: number;
  /** What stands in the send button's place while nothing is typed. */
  children?: ComponentChildren;
}

export const LineField = observer(({ line, hint, maxLength, children }: Props) => (
  <form
    class={css.line}
    onSubmit={(event) => {
      event.preventDefault();
      void line.send();
    }}
  >
    <input
      value={line.text}
      onInput={({ currentTarget }) => (line.text = currentTarget.value)}
      aria-label={hint}
      placeholder={hint}
      maxLength={maxLength}
      enterKeyHint="send"
      autocomplete="off"
    />
    {line.text || !children ? (
      <button type="submit" class={css.send} aria-label={textOf(send)} aria-busy={line.sending.busy}>
        {line.sending.busy ? <Spinner size={20} /> : <Send />}
      </button>
    ) : (
      children
    )}
  </form>
));
