/**
 * Loads the update page's module only when UpdatePage is called.
 */
export const screens = {
  UpdatePage: () => import('./UpdatePage'),
};
