/*
 * Draws the app's button and ties two effects to its `busy` state: one holds the fields around a
 * primary button while it works, the other reports when the work has ended. Being disabled is told
 * through `aria-disabled` and not the native attribute, which would take the focus away.
 */
import type { ButtonHTMLAttributes, ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { hasWorked } from '../core/hastyTaps';
import { holdFields } from '../core/holdFields';
import css from './Button.module.css';
import { Spinner } from './Spinner';

interface Props extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'type' | 'icon'> {
  /** `primary` is the one gold button of a page. */
  kind?: 'primary' | 'quiet' | 'outline' | 'danger' | 'link';
  /**
   * Left out, it is `button`, so a form is submitted only by a button that asks for it.
   */
  type?: 'button' | 'submit';
  /** Shows that the work goes on, and takes no second tap; the focus stays. */
  busy?: boolean | undefined;
  icon?: ComponentChildren;
  children?: ComponentChildren;
}

export function Button({
  kind = 'quiet',
  type = 'button',
  busy,
  icon,
  children,
  disabled,
  class: more,
  ...rest
}: Props) {
  const element = useRef<HTMLButtonElement>(null);
  const isSaving = kind === 'primary' && busy;
  // What `holdFields` returns serves as the effect's cleanup, run when the saving ends or the
  // button goes. Only the nearest dialog or main is held.
  useLayoutEffect(() => (isSaving ? holdFields(element.current?.closest('dialog, main')) : undefined), [isSaving]);
  // Does nothing when `busy` begins; only the returned cleanup calls `hasWorked`, once the work is
  // over.
  useLayoutEffect(() => (busy ? () => element.current && hasWorked(element.current) : undefined), [busy]);
  return (
    <button
      {...rest}
      ref={element}
      type={type}
      class={`${css.button} ${css[kind]} ${more ?? ''}`}
      aria-disabled={disabled || busy}
      aria-busy={busy || undefined}
    >
      {busy ? <Spinner size={20} aria-hidden /> : icon}
      {children}
    </button>
  );
}
