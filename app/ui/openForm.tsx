import type { ComponentChildren } from 'preact';
import { navigator } from '../core/navigator';
import look from './look.module.css';
import { SaveRow, type Props as SaveRowProps } from './SaveRow';

export interface FormSheet<Answer> extends Omit<SaveRowProps, 'close' | 'disabled'> {
  title: string;
  /** What stands there in place of the title. */
  head?: () => ComponentChildren;
  /** `close` is for what takes its place. */
  content: (close: () => void) => ComponentChildren;
  /** False while something is missing. */
  isReady?: () => boolean;
  save: () => Promise<Answer>;
  /** In the middle of the screen, for a word or two. */
  isSmall?: boolean;
}

/** What `save` has given, or true where that is nothing. */
export type Saved<Answer> = Answer extends void ? true : Answer;

/** Something to fill in, over a page. It stays open until the server has taken it; nothing comes of it when it is left. */
export function openForm<Answer>(form: FormSheet<Answer>): Promise<Saved<Answer> | undefined> {
  const { title, head = () => <h2>{title}</h2>, content, isReady = () => true, save, isSmall, ...row } = form;
  let answer: unknown;
  const keepAnswer = async () => {
    answer = (await save()) ?? true;
  };
  const Around = isSmall ? 'form' : 'div'; // Enter saves a word or two
  return navigator.open<any>(isSmall ? 'dialog' : 'sheet', title, (close) => (
    <Around class={look.dialog}>
      {head()}
      {content(close)}
      <SaveRow {...row} disabled={!isReady()} save={keepAnswer} close={() => close(answer)} />
    </Around>
  ));
}
