/*
 * Keeps what the questions screen shows and does: the chosen tab, the search, the list they lead
 * to and the count of waiting questions. Tab and search are turned into a list address, and a new
 * list replaces the shown one when that address differs. Asking and answering go through forms and
 * reload the questions afterwards.
 */
import { answerFields, questionFields } from '../../../common/academy/question';
import { longestOf } from '../../../common/fields';
import { toIntOrZero } from '../../../common/json';
import { leads } from '../../../common/leaders';
import { ApiException, apiClient, apiGet, apiPost } from '../../core/api';
import { Form } from '../../core/Form';
import { messageOf } from '../../core/loading';
import { PagedList } from '../../core/PagedList';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { fetchMe } from '../../core/session';
import { showFloatingSnack } from '../../core/snack';
import { onTyped } from '../../core/typing';
import { showTextSheet } from '../../ui/TextSheet';
import { showAskSheet } from './AskSheet';
import { qnaText } from './QnaScreen.texts';
import { isQuestionPending, parseQnaQuestions, type QnaQuestion } from './questions';

export type QnaTab = 'my' | 'incoming' | 'all';

export class QnaScreenState {
  tab: QnaTab;
  searchText = '';
  list: PagedList<QnaQuestion>;
  /** How many questions wait for the member's answer. */
  waiting = 0;
  /** What was typed and not sent stays until the page closes. */
  private readonly asking = new Form('question', { text: '', isPublic: true }, ({ text, isPublic }) => ({
    question: text.trim(),
    is_public: isPublic,
  }));
  readonly question = this.asking.fields;

  /** Notifications lead to their question, which stands first then. */
  constructor(readonly page: Page<{ tab?: QnaTab; questionId?: number | undefined }>) {
    // The tab has to be set before the list is made, because listOf reads it for the scope.
    this.tab = page.props.tab ?? this.tabs[0];
    this.list = this.listOf('');
  }

  /** Who leads has others' questions to answer before their own. */
  get tabs(): [QnaTab, QnaTab, QnaTab] {
    return leads(apiClient) ? ['incoming', 'my', 'all'] : ['my', 'incoming', 'all'];
  }

  start() {
    // Waits for a pause of 500 ms, so a quickly typed word is searched once.
    onTyped(this.page, () => this.searchText, this.loadList, 500);
    onSeenAgain(this.page, this.loadQuestions);
    if (this.asking.keepOn(this.page).isBack) void this.askQuestion();
    fetchMe().catch(() => {}); // the role may have changed since the app was opened
    return this.loadQuestions();
  }

  private listOf(search: string): PagedList<QnaQuestion> {
    const { questionId } = this.page.props;
    // An empty search or a missing question id is left out. Tab my with the search who gives
    // scope=my&status=all&search=who.
    const query = new URLSearchParams({
      scope: this.tab,
      status: 'all',
      ...(search && { search }),
      ...(questionId && { first: String(questionId) }),
    });
    const tell = (error: unknown) => qnaText('error', { error: messageOf(error) });
    return new PagedList(this.page, `/v1/qna/list.php?${query}`, parseQnaQuestions, tell);
  }

  loadQuestions() {
    void this.countWaiting();
    return this.loadList();
  }

  /** A late answer of another tab or search finds a list that is no longer shown. */
  private loadList() {
    const list = this.listOf(this.searchText.trim());
    // With the same address the present list is kept and loaded anew, so its items are not thrown
    // away for a refresh.
    if (list.path !== this.list.path) this.list = list;
    return this.list.load();
  }

  private async countWaiting() {
    if (!leads(apiClient)) return;
    // Only the total is read, so one row is enough.
    const query = { scope: 'incoming', status: 'pending', limit: 1 };
    const answer = await apiGet('/v1/qna/list.php', query).catch(() => undefined); // the list says what went wrong
    if (answer) this.waiting = toIntOrZero(answer.total);
  }

  switchTab(tab: QnaTab) {
    if (tab === this.tab) return;
    this.tab = tab;
    void this.loadList();
  }

  canAnswer(question: QnaQuestion): boolean {
    // Nobody answers their own question, even a leader.
    return isQuestionPending(question) && question.userId !== apiClient.currentUser?.id && leads(apiClient);
  }

  async askQuestion() {
    const { question } = this;
    const asked = await showAskSheet(this.asking, async () => {
      // Thrown before the form is used, so a question that is too short is never posted.
      if (question.text.trim().length < questionFields.question.shortest) throw new ApiException(qnaText('ask_short'));
      await this.asking.add((fields) => apiPost('/v1/qna/ask.php', { ...fields, category: 'general' }));
    });
    if (!asked) return;
    showFloatingSnack(qnaText('ask_sent'));
    // Has to come before the reload, which takes its scope from the tab.
    this.tab = 'my';
    await this.loadQuestions();
  }

  async answerQuestion({ id, question }: QnaQuestion) {
    // Named after the question, so each question has its own draft.
    const form = new Form(`answer_${id}`, { text: '' }, ({ text }) => ({ answer: text.trim() }));
    const send = async () => {
      try {
        await form.send((answer) => apiPost('/v1/qna/answer.php', { question_id: id, ...answer }));
      } catch (error) {
        // Not awaited, so the sheet gets the error without waiting for the reload.
        void this.loadQuestions(); // somebody else may have answered it
        throw error;
      }
    };
    const words = {
      title: qnaText('answer_title'),
      about: qnaText('q', { question }),
      label: qnaText('answer_hint'),
      send: qnaText('answer_send'),
      longest: longestOf(answerFields.answer),
    };
    const answered = await showTextSheet(words, form, send);
    if (!answered) return;
    showFloatingSnack(qnaText('answer_sent'));
    await this.loadQuestions();
  }
}
