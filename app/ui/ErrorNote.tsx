import type { ComponentChildren } from 'preact';
import Clock from '~icons/ic/round-schedule';
import { networkFailureIn } from '../core/networkFailures';
import { FailureText } from './FailureText';
import look from './look.module.css';

interface Props {
  /** Empty while there is no fault. */
  children: string | false | undefined;
  /** Stands before it. */
  icon?: ComponentChildren;
  /** A button behind it. */
  end?: ComponentChildren;
  class?: string;
}

/**
 * Why something was not done, which screen readers say at once. Red is for what was refused, a clock for what only waits
 * for the network.
 */
export const ErrorNote = ({ children: message, icon, end, class: more = '' }: Props) => {
  if (!message) return null;
  const waits = !!networkFailureIn(message);
  return (
    <div class={`${look.note} ${waits ? look.waits : ''} ${more}`} role="alert">
      {waits ? <Clock /> : icon}
      <FailureText>{message}</FailureText>
      {end}
    </div>
  );
};
