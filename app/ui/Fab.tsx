import type { ComponentChildren } from 'preact';
import css from './Fab.module.css';

/** Holds a button that floats over the lower right corner: an icon, perhaps with a `<span>` of words. */
export const Fab = ({ children }: { children: ComponentChildren }) => <div class={css.fab}>{children}</div>;
