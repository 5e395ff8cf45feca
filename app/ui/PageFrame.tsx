import type { ComponentChildren } from 'preact';
import ArrowBack from '~icons/ic/round-arrow-back';
import { textOf } from '../core/language';
import { Fab } from './Fab';
import look from './look.module.css';
import css from './PageFrame.module.css';
import { PullToRefresh } from './PullToRefresh';

interface Props {
  title: ComponentChildren;
  /** A small line below the title. */
  subtitle?: ComponentChildren;
  /** The icon of the back button, where going back leaves something running. */
  arrow?: ComponentChildren;
  /** Buttons at the bar's end. */
  actions?: ComponentChildren;
  /** Stays at the lower edge, over the content: a save button, a row of tabs. */
  foot?: ComponentChildren;
  /** A button that floats over the lower right corner: an icon, perhaps with a `<span>` of words. */
  fab?: ComponentChildren;
  /** The content scrolls by itself, as long lists do. */
  fills?: boolean;
  /** Runs when the content is pulled down at its top. */
  refresh?: () => Promise<unknown>;
  children: ComponentChildren;
}

export const back = { am: 'ተመለስ', en: 'Back', om: "Deebi'i", ti: 'ተመለስ' };

/** A page below the home: its bar with the way back, its scrolling content and what floats over it. */
export function PageFrame({
  title,
  subtitle,
  arrow = <ArrowBack />,
  actions,
  foot,
  fab,
  fills,
  refresh,
  children,
}: Props) {
  const content = <div class={`${fills ? css.fills : css.content} ${fab ? css.underFab : ''}`}>{children}</div>;
  return (
    <>
      <header class={css.bar}>
        <button type="button" class={look.tool} aria-label={textOf(back)} onClick={() => history.back()}>
          {arrow}
        </button>
        <div class={css.title}>
          <h1>{title}</h1>
          {subtitle && <small>{subtitle}</small>}
        </div>
        <div class={css.actions}>{actions}</div>
      </header>
      {refresh ? <PullToRefresh refresh={refresh}>{content}</PullToRefresh> : content}
      {foot && <footer class={css.foot}>{foot}</footer>}
      {fab && <Fab>{fab}</Fab>}
    </>
  );
}
