import type { ComponentChildren } from 'preact';
import look from './look.module.css';

/** Why something was not done, which screen readers say at once; nothing while there is no fault. */
export const ErrorNote = ({ children }: { children: ComponentChildren }) =>
  children ? (
    <p class={look.note} role="alert">
      {children}
    </p>
  ) : null;
