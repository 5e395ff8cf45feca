import { apiClient } from '../../core/api';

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
/**
 * The role is read anew at each call; all but 'trainee' get the ibo paths.
 */
export const todoPath = (call: keyof typeof paths.ibo) => paths[apiClient.role === 'trainee' ? 'trainee' : 'ibo'][call];
