import { makeAutoObservable, reaction } from 'mobx';
import type { Json } from '../../common/json';
import { apiClient } from '../core/api';

/** What is known of the member's inbox everywhere: whoever reads or marks notifications says how many are left unread. */
export const inbox = makeAutoObservable({
  unread: 0,
  /** By reminder: whether there is nothing left today that it would ring for, done on whichever phone. */
  doneToday: {} as Json,
  /** By type, the newest notification: what shows such a thing reads it again when this changes. */
  newest: {} as Record<string, number>,
  /** The newest message that waits in a chat. */
  message: {} as Json,
  /** The newest message that has come since the app was opened. */
  newMessage: 0,
  /** A call that rings for the member, 0 without one. */
  call: 0,
  /** A live of the member's own that goes on, 0 without one. */
  live: 0,
  /** Another one when the member was changed: by an administrator, or on another phone. */
  member: '',
});
reaction(
  () => apiClient.currentUser?.id,
  () =>
    Object.assign(inbox, {
      unread: 0,
      doneToday: {},
      newest: {},
      message: {},
      newMessage: 0,
      call: 0,
      live: 0,
      member: '',
    }),
);
