import type { ComponentChildren } from 'preact';
import css from './Card.module.css';
import look from './look.module.css';

interface Props {
  icon?: ComponentChildren;
  title: ComponentChildren;
  /** At the end of the title's line: a button, a figure. */
  end?: ComponentChildren;
  children?: ComponentChildren;
}

/** A block of a page under its own title. */
export const Card = ({ icon, title, end, children }: Props) => (
  <section class={`${look.card} ${look.column}`}>
    <header class={css.head}>
      {icon}
      <h2>{title}</h2>
      {end}
    </header>
    {children}
  </section>
);
