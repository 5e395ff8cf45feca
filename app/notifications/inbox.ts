import { makeAutoObservable } from 'mobx';

/** What is known of the member's inbox everywhere: whoever reads or marks notifications says how many are left unread. */
export const inbox = makeAutoObservable({ unread: 0 });
