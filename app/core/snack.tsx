import { makeAutoObservable, when } from 'mobx';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { pause } from '../platform/pause';
import { onSaved } from './api';
import { observer } from './observer';
import css from './snack.module.css';

interface Options {
  seconds?: number;
  /** With a gold border, as celebrations have. */
  gold?: boolean;
  action?: { label: string; run: () => unknown };
  /** True once its reason has passed: then it goes by itself. */
  until?: () => boolean;
}

class Snack {
  message = '';
  options: Options = {};
  turn = 0;
  constructor() {
    makeAutoObservable(this);
  }
  say(message: string, options: Options) {
    this.message = message;
    this.options = options;
    const turn = ++this.turn;
    const hide = () => void (turn === this.turn && this.hide());
    if (options.until) when(options.until, hide);
    const time = pause((options.seconds ?? 4) * 1000);
    if (!/^(⚠️|❌)/.test(message) || !globalThis.document) return void time.then(hide);
    // A failure may come long after the tap: who has looked away meanwhile finds it, until they tap again. It goes at once
    // when that tap has saved something.
    const seen = () => {
      void time.then(hide);
      const stop = onSaved(() => {
        stop();
        hide();
      });
    };
    addEventListener('click', seen, { once: true, capture: true });
  }
  hide() {
    this.message = '';
  }
}
export const snack = new Snack();

/** A short message at the lower edge, over everything else, for 4 seconds unless told otherwise; "⚠️" and "❌" stay. */
export const showFloatingSnack = (message: string, options: Options = {}): void => snack.say(message, options);

/** What has failed, and why: it stays until the next tap, on whatever page the member is by then. */
export const showFailure = (message: string, options?: Options): void => showFloatingSnack(`⚠️ ${message}`, options);

/** Above the buttons that stay at the lower edge of the page or sheet in view, where these need more room than usual. */
function lift(element: HTMLElement) {
  const layer = [...document.querySelectorAll('main:not([inert]), dialog[open]')].at(-1);
  const foot = [...(layer?.querySelectorAll('footer') ?? [])].at(-1)?.getBoundingClientRect();
  const isAtEdge = foot && foot.bottom > innerHeight - 8 && foot.top > innerHeight / 2;
  element.style.marginBottom = '';
  const over = isAtEdge ? element.getBoundingClientRect().bottom + 8 - foot.top : 0;
  if (over > 0) element.style.marginBottom = `${over}px`;
}

export const SnackHost = observer(() => {
  const element = useRef<HTMLDivElement>(null);
  const { message, options, turn } = snack;
  // Opened anew for each message, so that it lies over a dialog that came later.
  useLayoutEffect(() => {
    element.current?.hidePopover?.();
    if (!message || !element.current) return;
    element.current.showPopover?.();
    lift(element.current);
  }, [turn, message]);
  return (
    <div ref={element} popover="manual" class={options.gold ? css.gold : css.snack} role="status">
      <span>{message}</span>
      {message && options.action && (
        <button
          type="button"
          onClick={() => {
            void options.action?.run();
            snack.hide();
          }}
        >
          {options.action.label}
        </button>
      )}
    </div>
  );
});
