import type { Language } from '../../common/words';
import type { Connection, Database } from './database';
import type { Sent } from './fields';
import type { FileKind } from './fileKinds';

/** The member who calls, or `nobody`. */
export interface Me {
  id: number;
  role: 'trainee' | 'ibo' | 'leader' | 'admin' | 'super_admin' | '';
  full_name: string;
}
export const nobody: Me = { id: 0, role: '', full_name: '' };

export interface Upload extends FileKind {
  field: string;
  size: number;
  /** A temporary file, gone after the call unless it is kept. */
  path: string;
  kept?: boolean;
  /** Of its content; a file that came in pieces is known by their common id. */
  hash: string;
  /** Of a picture: see `firstLook`. */
  firstLook?: string;
  /** Where it waits when the call was not done, so that the next try need not bring it again. */
  waitsAt?: string;
}

export interface Call<Prepared = undefined> {
  db: Connection;
  me: Me;
  query: Sent;
  body: Sent;
  files: Upload[];
  language: Language;
  /**
   * The address that the call comes from, by which strangers' calls are counted; of an IPv6 address only the part that
   * one customer's have in common.
   */
  from: string;
  /** The address of this server as the caller sees it, without a final slash. */
  site: string;
  tokenHash: Buffer | undefined;
  /** Does this when the caller doesn't wait for the answer any more; returns how to forget it. */
  whenGone: (then: () => void) => () => void;
  /** The same words have been stored by this call before, and come again: see `writtenOnce`. */
  isRepeated?: boolean;
  /** What `prepare` returned. */
  prepared: Prepared;
  /**
   * Work for after the answer is stored: mail, push, whatever may take long. The call's own `db` has ended by then, so
   * it is given the database. Its failures are logged.
   */
  later: (work: (database: Database) => Promise<unknown>) => void;
}

/**
 * At most so many calls in so many minutes, counted for each caller, or for each value of `by`. With `refused` only
 * refused calls count: for guessing passwords and codes. `after` counts only once it is known how a call has ended, so that
 * those of a crowd don't hold up each other.
 */
export interface Limit {
  times: number;
  minutes: number;
  by?: (call: Call) => string;
  refused?: boolean;
  after?: 'done' | 'refused';
  /** Asked when there were too many, and how many: true lets the call pass all the same. */
  unless?: (call: Call, tooMany: number) => Promise<unknown>;
}
