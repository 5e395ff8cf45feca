import type { ComponentChildren } from 'preact';
import { Card } from './Card';
import look from './look.module.css';

interface Props {
  icon?: ComponentChildren;
  title: string;
  /** What the section is for. */
  hint?: string;
  /** A small button at the end of the title's line. */
  action?: ComponentChildren;
  children: ComponentChildren;
}

/** One section of a page on which a lot is edited. */
export const SectionCard = ({ icon, title, hint, action, children }: Props) => (
  <Card icon={icon} title={title} end={action}>
    {hint && <p class={look.soft}>{hint}</p>}
    {children}
  </Card>
);
