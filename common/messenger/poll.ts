import { flag, list, text } from '../fields';

export const pollFields = {
  question: text(300),
  options: list(10, text(100)),
  /** More than one may be chosen. */
  multi: flag(),
};

/** A poll with its votes. Its question is the message's text. */
export interface ListedPoll {
  multi: boolean;
  closed: boolean;
  voters: number;
  options: { t: string; n: number; mine: boolean }[];
}
