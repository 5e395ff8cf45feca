/**
 * Screens that members can already find in menus, tiles and notifications, and whose feature comes later: all open one
 * page that says so. A screen that is built moves from here into its feature's `screens.ts`.
 */
export const notBuiltYet = [] as const;
