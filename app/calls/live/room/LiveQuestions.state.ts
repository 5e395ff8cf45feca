/*
 * Keeps the question list of one live session and sends questions, answers and votes to the
 * server. Nothing is added or counted locally: each action posts first and then calls
 * reloadQuestions, whose reply replaces the whole list. The same reload runs every five seconds
 * while the page is open.
 */
import { type Json, toObjects } from '../../../../common/json';
import { apiGet, apiPost } from '../../../core/api';
import { Loading } from '../../../core/loading';
import type { Page } from '../../../core/page';
import { Line } from '../../../ui/Line';
import { type LiveQuestion, readLiveQuestion } from '../liveSessions';

const path = '/v1/live/questions.php';

export class LiveQuestionsState {
  static readonly replaced = ['questions'] as const;
  /** Those with the most votes first. */
  questions: LiveQuestion[] = [];
  readonly loading: Loading;
  readonly line = new Line((text, client_id) => this.askQuestion({ text, client_id }));

  constructor(readonly page: Page<{ sessionId: number; isHost: boolean }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    // The timer and its clean-up are in place before the first await, so closing the page during
    // the first load still stops the polling.
    const timer = setInterval(this.reloadQuestions, 5000);
    this.page.onClose(() => clearInterval(timer));
    await this.reloadQuestions();
  }

  async reloadQuestions(): Promise<void> {
    const { sessionId } = this.page.props;
    await this.loading.run(
      () => apiGet(path, { action: 'list', session_id: sessionId, sort: 'top' }),
      ({ questions }) => (this.questions = toObjects(questions).map(readLiveQuestion)),
    );
  }

  private async askQuestion(question: Json): Promise<void> {
    await apiPost(path, { action: 'ask', session_id: this.page.props.sessionId, ...question }, { passing: true });
    void this.reloadQuestions();
  }

  async answerQuestion({ id }: LiveQuestion, answer: Json): Promise<void> {
    await apiPost(path, { action: 'answer', ...answer, id }, { passing: true });
    void this.reloadQuestions();
  }

  async voteQuestion({ id }: LiveQuestion): Promise<void> {
    // A failed vote is swallowed, and the reload then shows the count the server really holds.
    await apiPost(path, { action: 'vote', id, delta: 1 }, { background: true }).catch(() => {});
    await this.reloadQuestions();
  }
}
