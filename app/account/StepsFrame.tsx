import type { ComponentChildren } from 'preact';
import ChevronLeft from '~icons/ic/round-chevron-left';
import { textOf } from '../core/language';
import { back } from '../ui/PageFrame';
import css from './StepsFrame.module.css';

interface Props {
  /** How many there are; the last one is followed by the end, which is green. */
  steps: number;
  step: number;
  title: string;
  line?: string | undefined;
  /** Beside the way back. */
  head?: ComponentChildren;
  foot?: ComponentChildren;
  onBack: () => void;
  onSubmit: () => unknown;
  children: ComponentChildren;
}

/** A form for people who are not signed in yet, one step at a time. */
export function StepsFrame({ steps, step, title, line, head, foot, onBack, onSubmit, children }: Props) {
  const done = step === steps;
  return (
    <div class={css.page}>
      <div class={css.column}>
        <div class={css.head}>
          {!done && (
            <button type="button" class={css.back} aria-label={textOf(back)} onClick={onBack}>
              <ChevronLeft />
            </button>
          )}
          {head}
        </div>
        <div class={css.bars} aria-hidden="true">
          {Array.from({ length: steps }, (_, bar) => (
            <i key={bar} class={done ? css.green : bar <= step ? css.gold : ''} />
          ))}
        </div>
        {/* A new one for each step: the focus goes to it. */}
        <h1 key={step}>{title}</h1>
        {line && <p class={css.line}>{line}</p>}
        <form
          class={done ? css.cardDone : css.card}
          noValidate
          onSubmit={(event) => {
            event.preventDefault();
            void onSubmit();
          }}
        >
          {children}
        </form>
        {foot && <footer class={css.foot}>{foot}</footer>}
      </div>
    </div>
  );
}
