import { makeAutoObservable, observableRef, reaction, when } from 'mobx';
import { talkUntil } from './talk';

/** The call that this phone is in: nobody has two at once. Whatever else sounds or records follows it. */
export const phoneCall = makeAutoObservable(
  {
    /** From its first ring, here or with the other one, until it is over. */
    isOpen: false,
    /** What carries it, once it was answered: only then do other open rooms fall silent. */
    room: undefined as object | undefined,
    /** In a live or a voice chat, also behind other pages: no alarm rings into it. */
    inRoom: false,
    get isTalking(): boolean {
      return this.isOpen || this.inRoom;
    },
  },
  { room: observableRef },
);
reaction(
  () => phoneCall.isTalking,
  (isTalking) => isTalking && talkUntil(() => when(() => !phoneCall.isTalking)),
);

/** What plays here rests while the phone is in a call. To be given to an element as its `ref`, or called with it. */
export function restInCalls(media: HTMLMediaElement | null): () => void {
  const rest = () => {
    if (!phoneCall.isOpen) return;
    media?.pause();
    if (document.fullscreenElement) document.exitFullscreen().catch(() => {}); // the call's buttons would lie behind it
  };
  media?.addEventListener('play', rest);
  return reaction(() => phoneCall.isOpen, rest);
}
