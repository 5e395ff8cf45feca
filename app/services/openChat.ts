import { observable } from 'mobx';

/** The conversation that is open on the screen, 0 without one: the messenger says so, and its messages only sound. */
export const openChat = observable({ roomId: 0 });
