import { makeAutoObservable } from 'mobx';

/** What is known of the member's inbox everywhere: whoever asks the server for notifications says how many are unread. */
export const inbox = makeAutoObservable({ unread: 0 });
