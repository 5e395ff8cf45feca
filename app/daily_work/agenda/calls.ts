import { apiClient, apiGet } from '../../core/api';
import type { Json } from '../../core/json';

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
export const todoPath = (call: keyof typeof paths.ibo) =>
  paths[apiClient.currentUser?.role.toLowerCase() === 'trainee' ? 'trainee' : 'ibo'][call];

const fetchAnswer = () => apiGet(todoPath('list'), { status: 'all' });
let early: Promise<Json> | undefined;

/** Asks for the agenda while its screen's script arrives. */
export function askForAgenda(): void {
  early = fetchAnswer();
  early.catch(() => {});
}
/** What was asked for early, once; a new answer after that. */
export function takeAnswer(): Promise<Json> {
  const answer = early ?? fetchAnswer();
  early = undefined;
  return answer;
}
