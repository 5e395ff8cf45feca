import { reaction } from 'mobx';
import { textIncludes } from '../../../common/letters';
import { messageFields } from '../../../common/messenger/message';
import { formatThousands } from '../../../common/money';
import { ask } from '../../core/ask';
import { Draft } from '../../core/Draft';
import { Edit } from '../../core/Edit';
import { messageOf, Saving } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { VoiceRecorder } from '../../core/VoiceRecorder';
import { type ChatMessage, type GroupMember, isGroup, previewOf } from '../chatRecords';
import type { ChatRoomScreenState } from '../conversation/ChatRoomScreen.state';
import { chatText } from '../conversation/ChatRoomScreen.texts';
import { editMessage, sendTyping } from '../messengerApi';
import { outbox, type Written } from '../outbox';
import { composerText } from './Composer.texts';

/** What stands in the field and was not sent, with the ids of those whom it mentions. */
interface Begun {
  text: string;
  mentions: Record<string, number>;
}
const nothing: Begun = { text: '', mentions: {} };

export class ComposerState {
  static readonly replaced = ['field'] as const;
  text = '';
  /** Where the writing goes on, as the field last said. */
  caret = 0;
  panelOpen = false;
  /** The assistant is writing. */
  thinking = false;
  readonly saving = new Saving();
  readonly voice = new VoiceRecorder((file, duration) => this.send({ type: 'voice', file, duration }));
  field: HTMLTextAreaElement | null = null;
  private mentions: Record<string, number> = {};
  /** Of the message that is being changed. */
  private edit: Edit | undefined = undefined;
  private signalledAt = Number.NEGATIVE_INFINITY;
  private phraseAt = Number.NEGATIVE_INFINITY;

  constructor(readonly page: Page<{ chat: ChatRoomScreenState }>) {}

  get chat(): ChatRoomScreenState {
    return this.page.props.chat;
  }

  start() {
    const { chat, page } = this;
    this.takeDraft();
    const stepBack = chat.page.beforeBack;
    chat.page.beforeBack = () =>
      this.closePanel() || this.staysForRecording() || this.staysForChange() || stepBack?.() === true;
    page.onClose(() => {
      chat.page.beforeBack = stepBack;
      this.voice.close();
    });
    page.onClose(
      reaction(
        () => chat.editing,
        (message) => {
          if (message) this.put(message.text);
          else this.takeDraft();
          this.edit = new Edit(() => ({ text: this.text.trim() }));
        },
      ),
    );
    page.onClose(
      reaction(
        () => chat.replyTo,
        (message) => message && this.endIdleEdit(),
      ),
    );
    page.onClose(
      reaction(
        () => chat.editing ?? chat.replyTo,
        // The menu from which it was chosen gives the focus back to where it was, first.
        (message) => message && setTimeout(() => this.field?.focus(), 100),
      ),
    );
  }

  /** A text that was begun waits here, also while another message is being changed, or the app is closed. */
  private get drafts() {
    const { id, peer_id } = this.chat.room;
    const draftOf = (room: number) => new Draft<Begun>('chat_draft', room);
    return { draft: draftOf(id), before: draftOf(-peer_id) }; // the chat may have been begun before the server had it
  }
  private takeDraft() {
    const { draft, before } = this.drafts;
    const { text, mentions } = draft.read() ?? before.read() ?? nothing;
    this.mentions = mentions;
    this.put(text);
  }
  private keepDraft() {
    if (this.chat.editing) return;
    const { text, mentions } = this;
    const { draft, before } = this.drafts;
    before.forget();
    if (text) draft.keep({ text, mentions });
    else draft.forget();
  }

  /** Puts a text into the field, with the caret behind it, or where it is wanted. */
  put(text: string, caret = text.length) {
    this.text = text;
    this.caret = caret;
    this.keepDraft();
    const { field } = this;
    if (!field) return;
    field.value = text;
    field.setSelectionRange(caret, caret);
  }

  onDraftChanged(text: string) {
    const { longest } = messageFields.text;
    // The field takes no more: what was pasted has lost its end.
    if (text.length === longest && text.length - this.text.length > 1)
      showFloatingSnack(composerText('cut', { n: formatThousands(longest) }));
    this.text = text;
    this.keepDraft();
    if (!text) this.chat.smartReplies = [];
    if (!text.trim() || this.chat.editing || Date.now() - this.signalledAt < 4000) return;
    this.signalledAt = Date.now();
    void sendTyping(this.chat.room.id);
  }

  get isBlank(): boolean {
    return !this.text.trim();
  }

  sendDraft() {
    const { chat } = this;
    const text = this.text.trim();
    if (!text) return;
    if (chat.editing) return void this.saveEdit(chat.editing, text);
    const mentions = Object.entries(this.mentions).flatMap(([name, id]) => (text.includes(name) ? [id] : []));
    this.mentions = {};
    this.put('');
    this.send({ text, mentions });
    this.voice.rest();
  }

  /** A ready phrase goes out by itself, once for a double tap, and what is being written stays. */
  sendPhrase(text: string) {
    if (performance.now() - this.phraseAt < 500) return;
    this.phraseAt = performance.now();
    this.endIdleEdit();
    this.send({ text });
  }

  send(written: Omit<Written, 'room'>) {
    const { chat } = this;
    outbox.send({ ...written, room: chat.room, reply_to: chat.replyTo && previewOf(chat.replyTo) });
    chat.replyTo = undefined;
    chat.smartReplies = [];
    if (written.text) chat.congratulate(written.text);
    chat.scrollToNewest();
  }

  /** The text stays in the field until the server has taken it. */
  private async saveEdit(message: ChatMessage, text: string) {
    const { chat } = this;
    const { edit } = this;
    const send = () => edit?.send((changes) => editMessage(message.id, changes)) ?? Promise.resolve();
    const saved = text === message.text || (await this.saving.run(send));
    if (!saved) {
      if (this.saving.error) showFailure(this.saving.error);
      return;
    }
    if (chat.editing === message && this.text.trim() === text) chat.editing = undefined;
    await chat.syncTick();
  }

  private get isCorrected(): boolean {
    const { editing } = this.chat;
    return editing !== undefined && this.text.trim() !== editing.text;
  }
  /** Whoever goes on to something else keeps the correction that they are typing. */
  private endIdleEdit() {
    if (!this.isCorrected) this.chat.editing = undefined;
  }

  /** The "@" that is being written, with what follows it up to the caret. */
  private get mentionQuery(): string | undefined {
    if (!isGroup(this.chat.room)) return undefined;
    return /(?:^|\s)@([^\s@]*)$/.exec(this.text.slice(0, this.caret))?.[1];
  }
  get mentionCandidates(): GroupMember[] {
    const query = this.mentionQuery;
    if (query === undefined) return [];
    return this.chat.members.filter(({ name }) => textIncludes(name, query)).slice(0, 8);
  }
  insertMention({ id, name }: GroupMember) {
    const mention = `@${name}`;
    const at = this.text.lastIndexOf('@', this.caret - 1);
    this.mentions = { ...this.mentions, [mention]: id };
    this.put(`${this.text.slice(0, at)}${mention} ${this.text.slice(this.caret)}`, at + mention.length + 1);
  }

  insertAtCursor(text: string) {
    const { selectionStart: start = this.caret, selectionEnd: end = this.caret } = this.field ?? {};
    this.put(this.text.slice(0, start) + text + this.text.slice(end), start + text.length);
  }

  /** As the keyboard's own key would: what is selected, or the whole emoji before the caret. */
  async deleteEmojiBackward() {
    const { splitEmojiClusters } = await import('./emoji');
    const { selectionStart: start = this.caret, selectionEnd: end = this.caret } = this.field ?? {};
    const last = start === end ? (splitEmojiClusters(this.text.slice(0, start)).at(-1) ?? '') : '';
    this.put(this.text.slice(0, start - last.length) + this.text.slice(end), start - last.length);
  }

  useSmartReply(text: string) {
    this.chat.smartReplies = [];
    this.put(text);
    this.field?.focus();
  }

  togglePanel() {
    this.panelOpen = !this.panelOpen;
    if (this.panelOpen) this.field?.blur();
    else this.field?.focus();
  }
  /** True when it was open. */
  closePanel(): boolean {
    const was = this.panelOpen;
    this.panelOpen = false;
    return was;
  }

  private staysForRecording(): boolean {
    const { voice, chat } = this;
    if (!voice.recording) return false;
    const question = { title: composerText('discard'), no: chatText('no'), yes: chatText('yes') };
    void ask(question).then((yes) => {
      if (!yes) return;
      voice.cancel();
      chat.page.close();
    });
    return true;
  }

  /** A draft waits here for the next time; what shall replace a message's text does not. */
  private staysForChange(): boolean {
    const { page, editing } = this.chat;
    return editing !== undefined && staysUnsaved(page, this.isCorrected, this.saving);
  }

  /** The assistant's text takes the place of the draft, which can be had back. */
  async openAiRewriteMenu() {
    const before = this.text;
    const part = await loadPart(() => import('./RewriteSheet'));
    const rewrite = await part?.chooseRewriting(before.trim());
    if (!rewrite) return;
    this.thinking = true;
    try {
      const text = await rewrite();
      // Who has written on meanwhile keeps that.
      if (!text || !this.page.shown || this.text !== before || this.chat.editing) return;
      this.put(text);
      const undo = { label: composerText('undo'), run: () => this.text === text && this.put(before) };
      showFloatingSnack(composerText('rewritten'), { action: undo, seconds: 6 });
    } catch (error) {
      if (this.page.shown) showFailure(messageOf(error));
    } finally {
      this.thinking = false;
    }
  }
}
