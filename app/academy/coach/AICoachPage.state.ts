/*
 * Keeps the chat with the AI coach: the messages, the question being written, the one awaiting its
 * answer and the daily quota. A question goes from the input through askCoach, which stores it and
 * sends it, to follow, which shows it as asked and then adds the answer or the failure. The
 * request lives outside the page object, so a page opened anew can follow it instead of asking
 * again. History is merged with what the page already has, where ids remove doubles and keep the
 * order. After an await the code checks that the page is still shown before it touches the chat.
 */
import { reaction } from 'mobx';
import { wallClock } from '../../../common/clock';
import { type Json, toText } from '../../../common/json';
import { ApiException, apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { Loading, messageOf, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { preferences } from '../../platform/preferences';
import { copyText } from '../../platform/sharing';
import { coachText } from './AICoachPage.texts';
import { fetchCredits, fetchHistory, generatePlan, sendChat, sendThumb } from './AICoachService';

/**
 * A message without an id exists only in this page: a plan, a failed question with its reason, or
 * an answer for which the server gave no id. It cannot be judged, and eachOnce never takes it for
 * a double.
 */
export interface ShownMessage {
  role: string;
  content: string;
  /** Of those that the server has. */
  id?: number | undefined;
  /**
   * Either "up", "down" or empty for no opinion.
   */
  thumb?: string;
  /** A question that was not answered, and why: both go when it is sent again. */
  failed?: boolean;
}

const showGoldSnackBar = (message: string) => showFloatingSnack(message, { seconds: 2, gold: true });

/** What is being written, or was asked and not yet answered, waits here, also when the app is closed. */
const draftKey = () => `coach_question_${apiClient.currentUser?.id}`;

/** The question that the coach is thinking about, also while the page is closed. */
let underWay: { key: string; question: string; answer: Promise<Json> } | undefined;

/**
 * Sends a question once and leaves it where any page of the same member can find it. The draft is
 * stored before sending and removed only on success, so a failure or a closed app leaves it to be
 * tried again.
 */
function askCoach(question: string) {
  const key = draftKey();
  preferences.set(key, question);
  // The callback cannot run before the current code has finished, so underWay is set below first
  // and cleared afterwards.
  const answer = sendChat(question).finally(() => (underWay = undefined));
  // The empty second handler keeps this side branch from raising an unhandled rejection; the
  // failure itself reaches whoever awaits the answer in follow.
  answer.then(
    () => preferences.remove(key),
    () => {},
  );
  underWay = { key, question, answer };
  return underWay;
}

/** The history and an answer that comes at the same time may bring the same messages. */
const eachOnce = (messages: ShownMessage[]) =>
  messages.filter(({ id }, place) => !id || messages.findIndex((message) => message.id === id) === place);

/** What only this phone has, a plan or what failed, stays before the message that it stood before. */
function inOrder(messages: ShownMessage[]): ShownMessage[] {
  // Finds the id of the nearest following message that has one. A local message between 4 and 5 is
  // sorted at 4.5; one with nothing behind it goes to the end. Local messages with the same value
  // keep their order, because the sort is stable.
  const next = (place: number) => messages.slice(place).find(({ id }) => id)?.id ?? Number.MAX_SAFE_INTEGER;
  return messages
    .map((message, place) => ({ message, at: message.id ?? next(place) - 0.5 }))
    .sort((one, other) => one.at - other.at)
    .map(({ message }) => message);
}

export class AICoachPageState {
  static readonly replaced = ['list'] as const;
  messages: ShownMessage[] = [];
  input = '';
  /** The question that waits for its answer. */
  asked = '';
  /** Nothing was said before: the coach speaks first. */
  isNew = false;
  /**
   * Counts up with each answer, and loadQuota never lowers it; only a new day sets it back.
   */
  sentToday = 0;
  /**
   * Holds until the quota is loaded, and remains when the server names no limit above 0.
   */
  dailyLimit = 9999;
  /**
   * The element that holds the rows, set by the view; null while it is not on the page.
   */
  list: HTMLElement | null = null;
  readonly quota: Loading;
  readonly history: Loading;
  readonly sync = new Saving();

  constructor(readonly page: Page) {
    this.quota = new Loading(page);
    this.history = new Loading(page);
  }

  /**
   * A question still under way for this member is followed and not put into the input; otherwise
   * the stored draft returns to it. Quota and history are then loaded in both cases.
   */
  start() {
    if (underWay?.key === draftKey()) void this.follow(underWay);
    else this.input = preferences.text(draftKey()) ?? '';
    // The reaction runs when the day changes, not at once. It returns the function that stops it,
    // which is handed to onClose so that it ends with the page.
    this.page.onClose(reaction(today, this.beginDay));
    onSeenAgain(this.page, this.loadCoachPage);
    return this.loadCoachPage();
  }

  private beginDay() {
    // Must come before the load: loadQuota keeps the larger count, so yesterday's would otherwise
    // stay.
    this.sentToday = 0;
    return this.loadQuota();
  }

  private loadQuota() {
    return this.quota.run(fetchCredits, ({ daily_limit, sent_today }) => {
      this.dailyLimit = daily_limit > 0 ? daily_limit : 9999;
      // A quota read before the latest answer was counted must not lower the count: with 3 here
      // and 2 from the server it stays 3.
      this.sentToday = Math.max(this.sentToday, sent_today);
    });
  }

  async loadCoachPage() {
    // Started first and awaited last, so that quota and history load side by side.
    const quota = this.loadQuota();
    // What was asked meanwhile stays behind it.
    const { input, messages: before } = this;
    await this.history.run(fetchHistory, (messages) => {
      // Asked when the app was closed or its answer was lost, and answered by now; what was answered before is asked again.
      const last = messages.findLast(({ role }) => role === 'user');
      // If this page already shows the last question, the same words in the input are a new wish
      // to ask and must stay.
      const isNews = !this.messages.some(({ id }) => id === last?.id);
      // The input is cleared only if it was not touched during the load and its trimmed text
      // equals the last stored question.
      if (isNews && input && input === this.input && input.trim() === last?.content) {
        this.write('');
        this.messages = this.messages.filter(({ failed }) => !failed);
      }
      this.isNew = !messages.length;
      // The server's messages come first, so of two with the same id its copy is kept.
      this.messages = eachOnce(inOrder([...messages, ...this.messages]));
    });
    // Scrolls only if the end of the chat has changed; a reload that brings nothing new leaves the
    // reader in place.
    if (this.messages.at(-1)?.id !== before.at(-1)?.id) this.scrollCoachToBottom();
    await quota;
  }

  get left(): number {
    // Stays between 0 and the limit: a limit of 5 with 7 sent gives 0, not -2.
    return Math.min(this.dailyLimit, Math.max(0, this.dailyLimit - this.sentToday));
  }

  get isSending(): boolean {
    // An empty string can mean "nothing asked" because sendCoachMessage refuses an empty question.
    return this.asked !== '';
  }

  /**
   * Adds to the stored messages what is only shown: a greeting before them and the waiting
   * question after them. Until the first load has ended there is no greeting; after it a new chat
   * gets the usual one, and a failed first load the offline one.
   */
  get shownMessages(): ShownMessage[] {
    const { done, error } = this.history;
    const greeting = done ? this.isNew && 'greeting' : error && 'offline';
    return [
      ...(greeting ? [{ role: 'assistant', content: coachText(greeting) }] : []),
      ...this.messages,
      ...(this.asked ? [{ role: 'user', content: this.asked }] : []),
    ];
  }

  /**
   * Keeps input and stored draft in step; text of nothing but spaces removes the draft.
   */
  write(text: string) {
    this.input = text;
    if (text.trim()) preferences.set(draftKey(), text);
    else preferences.remove(draftKey());
  }

  async sendCoachMessage() {
    const question = this.input.trim();
    if (!question) return;
    if (this.isSending) return showGoldSnackBar(coachText('thinking'));
    await this.follow(askCoach(question));
  }

  /**
   * Shows a question and waits for its answer, whether it was sent from here or by an earlier
   * page.
   */
  private async follow({ question, answer }: NonNullable<typeof underWay>) {
    this.messages = this.messages.filter(({ failed }) => !failed);
    this.asked = question;
    // Set directly and not through write, which would remove the stored draft before the answer is
    // there.
    this.input = '';
    this.scrollCoachToBottom();
    const say = (asked: Partial<ShownMessage>, coach: Partial<ShownMessage>) => {
      // The question now moves into messages; left here as well, it would be shown twice.
      this.asked = '';
      const both = [
        { role: 'user', content: question, ...asked },
        { role: 'assistant', content: '', ...coach },
      ];
      // A history that came in the meantime may already hold both messages, and eachOnce then
      // keeps those.
      this.messages = eachOnce([...this.messages, ...both]);
    };
    try {
      // Without a count from the server, this answer adds one to the count held here.
      const { reply, id, question_id, sent_today = this.sentToday + 1 } = await answer;
      if (!this.page.shown) return;
      this.sentToday = sent_today;
      say({ id: question_id }, { id, content: toText(reply) || coachText('noReply') });
    } catch (error) {
      if (!this.page.shown) return;
      const isSignedOut = error instanceof ApiException && error.statusCode === 401;
      const reason = isSignedOut ? coachText('login') : messageOf(error);
      say({ failed: true }, { failed: true, content: `❌ ${reason}` });
      // The stored draft is still there after a failure, so only the field needs filling.
      this.input = question;
    }
    this.scrollCoachToBottom();
  }

  /** Brings the last message into view, a long one with its beginning. */
  scrollCoachToBottom() {
    // The delay lets the new row be drawn; the last element is looked up only after it.
    setTimeout(() => this.list?.lastElementChild?.scrollIntoView({ behavior: 'smooth', block: 'start' }), 50);
  }

  async runStrategicSync() {
    if (this.sync.busy) return;
    // Declared outside the callback because run only tells whether it succeeded, not what it
    // brought.
    let plan: Awaited<ReturnType<typeof generatePlan>> = [];
    const done = await this.sync.run(async () => (plan = await generatePlan()));
    if (!this.page.shown) return;
    if (!done) return showGoldSnackBar(coachText('notSynced'));
    if (!plan.length) return showGoldSnackBar(coachText('noTasks'));
    // Each task takes a title line and one line of detail, with line breaks turned into dots. A
    // task "Call" without detail becomes just "• Call", as trimEnd cuts the empty second line.
    const tasks = plan
      .map(({ title, detail }) => `• ${title}\n  ${detail.replaceAll('\n', ' · ')}`.trimEnd())
      .join('\n\n');
    const content = coachText('synced', { n: plan.length, tasks });
    this.messages = [...this.messages, { role: 'assistant', content }];
    this.scrollCoachToBottom();
    showGoldSnackBar(coachText('added', { n: plan.length }));
  }

  /** Stored with the answer; a second tap takes it back. */
  async judge(message: ShownMessage, thumb: string) {
    // The new thumb shows at once, and this value is put back if the server cannot be reached.
    const before = message.thumb ?? '';
    message.thumb = before === thumb ? '' : thumb;
    try {
      await sendThumb(message.id as number, message.thumb);
      showGoldSnackBar(coachText('feedback'));
    } catch (error) {
      message.thumb = before;
      showGoldSnackBar(`⚠️ ${messageOf(error)}`);
    }
  }

  async copy(text: string, copied = coachText('copied')) {
    showGoldSnackBar((await copyText(text)) ? copied : coachText('notCopied'));
  }

  /**
   * Written from shownMessages, so greeting, plans and a waiting question are included. Any role
   * but "user" is headed as the coach.
   */
  get transcript(): string {
    const [thick, thin] = ['═'.repeat(50), '─'.repeat(50)];
    const said = this.shownMessages.flatMap(({ role, content }) => [
      `${role === 'user' ? `👤 ${coachText('you')}` : `🧠 ${coachText('coach')}`}:`,
      content,
      thin,
    ]);
    const date = `${coachText('date')}: ${wallClock(new Date()).replace('T', ' ')}`;
    return [thick, '🌟 QUORVELLA PRO · AI COACH', thick, date, '', ...said, ''].join('\n');
  }

  async exportCoachTranscript() {
    // Taken before the dialog opens, so the copied text matches the number of messages named there
    // even if an answer arrives meanwhile.
    const { transcript } = this;
    const wanted = await ask({
      title: coachText('export'),
      text: coachText('ready', { n: this.shownMessages.length }),
      no: coachText('cancel'),
      yes: coachText('copyAll'),
      kind: 'primary',
    });
    if (wanted) await this.copy(transcript, coachText('kept'));
  }
}
