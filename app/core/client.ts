import { configure, makeAutoObservable, observableRef } from 'mobx';
import type { UserProfile } from '../../common/account/userProfile';
import type { Json } from '../../common/json';

// MobX would warn of every observed field that is changed after an `await`, as all states do.
configure({ enforceActions: 'never' });

/** The one error of every call: its message is shown to the member as it stands. */
export class ApiException extends Error {
  constructor(
    message: string,
    readonly statusCode?: number,
    readonly errors?: Json,
    /** By field, what somebody else has made of it meanwhile. */
    readonly stands?: Json,
  ) {
    super(message);
  }
  override toString() {
    return `ApiException(${this.statusCode ?? null}): ${this.message}`;
  }
}

/** No answer came: the network is away or too slow. */
export class Unreached extends ApiException {}

/** True when the same may be accepted later. */
export const mayPass = ({ statusCode = 500 }: ApiException): boolean =>
  statusCode >= 500 || statusCode === 401 || statusCode === 429;

/** What is being saved while somebody waits for it. */
interface Waiting {
  since: number;
  /** Gives up: as if the network had ended it, for it may have arrived. */
  stop: () => void;
}

/** Holds the session: the token, and the member as last read from the server. */
class ApiClient {
  token = '';
  /** Lets somebody without an account into one room. */
  guestToken = '';
  currentUser: UserProfile | undefined = undefined;
  /** False from when no call gets through, or the phone has no network, until one does or the phone finds one. */
  reachable = true;
  /** The newest is the last. */
  saves: Waiting[] = [];
  /** How many of them, and of the app's own parts, don't get through yet: the app says so. */
  held = 0;
  /** Without a page that says so, nobody waits longer than for what is read. */
  holdsOut = typeof location !== 'undefined';
  /** The address of the API; relative to the page in a browser. */
  base = typeof location === 'undefined' ? '' : `${location.origin}/api`;

  constructor() {
    makeAutoObservable(this, { saves: observableRef });
  }
  get isLoggedIn() {
    return this.token !== '';
  }
  get isHeld() {
    return this.held > 0;
  }
  /** The member's; empty while nobody is signed in. */
  get role() {
    return this.currentUser?.role.toLowerCase() ?? '';
  }
}
export const apiClient = new ApiClient();

/** Told that it doesn't get through, or that it does. */
export type Hold = (isHeld?: boolean) => void;

/** For one thing that somebody waits for. */
export function newHold(): Hold {
  let wasHeld = false;
  return (isHeld = true) => {
    if (isHeld !== wasHeld) apiClient.held += isHeld ? 1 : -1;
    wasHeld = isHeld;
  };
}

/** The server's root: the API's address without its final "/api". */
export const serverRootUrl = (): string => apiClient.base.replace(/\/+$/, '').replace(/\/api$/, '');
