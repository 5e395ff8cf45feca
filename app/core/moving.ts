import { makeAutoObservable } from 'mobx';

/** Cards that change by themselves stand still for members who want their phone calm, and while they are paused. */
export const moving = makeAutoObservable({
  on: !globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches,
});
