import { makeAutoObservable, reaction } from 'mobx';
import { apiClient } from '../core/api';

/** What is known of the member's inbox everywhere: whoever reads or marks notifications says how many are left unread. */
export const inbox = makeAutoObservable({ unread: 0 });
reaction(
  () => apiClient.currentUser?.id,
  () => (inbox.unread = 0),
);
