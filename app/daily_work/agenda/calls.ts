import type { Json } from '../../../common/json';
import { apiClient, apiGet } from '../../core/api';

const paths = {
  trainee: {
    list: '/v1/trainee/todo_list.php',
    create: '/v1/trainee/todo_create.php',
    update: '/v1/trainee/todo_update.php',
    toggle: '/v1/trainee/todo_toggle.php',
    delete: '/v1/trainee/todo_delete.php',
  },
  ibo: {
    list: '/v1/ibo/todo_list.php',
    create: '/v1/ibo/todo_create.php',
    update: '/v1/ibo/todo_update.php',
    toggle: '/v1/ibo/todo_toggle.php',
    delete: '/v1/ibo/todo_delete.php',
  },
};
export const todoPath = (call: keyof typeof paths.ibo) => paths[apiClient.role === 'trainee' ? 'trainee' : 'ibo'][call];

const fetchAnswer = () => apiGet(todoPath('list'), { status: 'all' });
let early: { token: string; at: number; answer: Promise<Json> } | undefined;

/** Asks for the agenda while its screen's script arrives. */
export function askForAgenda(): void {
  early = { token: apiClient.token, at: Date.now(), answer: fetchAnswer() };
  early.answer.catch(() => {});
}
/** What was asked for early, once; a new answer after that, or when the screen came late or to another member. */
export function takeAnswer(): Promise<Json> {
  const isFresh = early?.token === apiClient.token && Date.now() - early.at < 30_000;
  const answer = early && isFresh ? early.answer : fetchAnswer();
  early = undefined;
  return answer;
}
